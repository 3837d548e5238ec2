using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>Shows what the rules report about a fighter, as soon as the blow lands that has brought it.</summary>
sealed class FighterReports(FighterBody body) : IFighterLook
{
    const float CounterDelay = .25f;

    /// <summary>A stun has taken a turn since the spirit was full.</summary>
    bool _hasLostTurn;

    /// <summary>How lost HP are shown that no attack has taken.</summary>
    static readonly Dictionary<IFighterLook.LossKind, (TextStyle Style, string Cause, string Effect, string Sound, string OwnSound)> Losses = new()
    {
        [IFighterLook.LossKind.Poison] = (BattleText.Poison, $"{Sign(Buff.BuffType.Poisoned)}Poison", "poison", "GAME_BLOODSTAB", "Status/Poisoned"),
        [IFighterLook.LossKind.Bleed] = (BattleText.Bleed, $"{Sign(Buff.BuffType.Bled)}Bleeding", "bleed", "GAME_BLOODSTAB", "Status/Bled"),
        [IFighterLook.LossKind.Counter] = (BattleText.Damage, $"{Sign(Buff.BuffType.Counter)}Counter", "hit", "GAME_HIT", ""),
        [IFighterLook.LossKind.Other] = (BattleText.Damage, "", "hit", "GAME_HIT", ""),
    };

    BattleWorld World => body.World;
    Character Fighter => body.Fighter;

    /// <summary>First the blow is seen and heard, then the buff that it brings.</summary>
    float AfterBlow => World.Star is { Part: FighterPart.Strikes } ? BattleSound.AfterBlow : 0;

    /// <summary>The icon of a buff, to be written before its name.</summary>
    public static string Sign(Buff.BuffType type) => BuffKind.Of(type).Glyph is { } glyph ? $"<sprite={glyph}> " : "";

    static string Small(string text) => text.Length == 0 ? "" : $"<size={BattleText.Cause.Size}>{text}</size>";

    /// <summary>Shows something once it has happened on the field, unless the fighter has fallen by then, or the fight is decided.</summary>
    void Land(float delay, Action show) => World.After(World.UntilLanding + delay, () =>
    {
        if (!body.IsDown && !body.HasLeft && !World.IsDecided) show();
    });

    public void SetAnimation(Pose pose, float delay = 0) => World.After(delay, () =>
    {
        // A fighter who draws back for a great move keeps that pose.
        if (body.IsDown || body.Mood.HasWon || body.IsGathering) return;
        if (pose == Pose.Damaged) body.Victim.Cringe();
        else body.Figure.Animation.Play((FigurePose)pose, holds: pose == Pose.OneFrameIdle);
    });

    public void Refresh()
    {
        body.Changes++;
        World.After(World.UntilLanding, body.State.Refresh);
    }

    public void ShowSkill(SkillCore.Skill skill, bool received)
    {
        if (received) body.Victim.BecomeTarget(skill);
        else body.Striker.SetOut(skill);
    }

    public void GatherForce(SkillCore.Skill skill) => body.ShowEffects(skill, VFXCore.VFXType.Skill, since: 0);

    public void ShowHit(IFighterLook.Hit hit) => body.Victim.PlanHit(hit);

    public void Speak(string text)
    {
        if (text.Length > 0) body.Texts.Speak(TextMarkup.Plain(text));
    }

    public void ShowLoss(int amount, IFighterLook.LossKind kind)
    {
        if (amount < 1) return;
        if (!Losses.TryGetValue(kind, out var loss))
        {
            // An open wound halves healing. That is no damage, so only the word is shown.
            body.Texts.Popup("Opened wound", BattleText.Harm);
            return;
        }
        World.After(kind == IFighterLook.LossKind.Counter ? World.UntilLanding + CounterDelay : 0, () =>
        {
            body.Shine(Color.White * .6f);
            body.Posture.Push(18);
            body.Texts.Show($"{Small(loss.Cause)} -{amount}", loss.Style, FighterTexts.CauseTime, FighterTexts.NumberHeight);
            World.Films.Play(loss.Effect, body);
            World.Game.Sound.PlaySFX(loss.Sound, touch: World.Blows.Touch(body, body.Victim.WeightOf(amount)));
            World.Game.Sound.PlaySFXFromPath(loss.OwnSound);
        });
    }

    public void ShowHeal(int amount)
    {
        if (amount < 1) return;
        // A heal can give back more HP than the fighter can have.
        amount = Math.Min(amount, Fighter.maxHP);
        var isSaved = body.IsInLastStand && !Fighter.lastStand;
        // The bar may have had less room than the number says, or none.
        var isFull = Fighter.HP == Fighter.maxHP;
        var gain = (isFull && body.SeenHealth >= 1 ? "" : $"+{amount}") + Small(isFull ? $" {FighterBody.FullHealth}" : "");
        World.After(World.UntilLanding, () =>
        {
            if (isSaved) body.LastStand.End();
            var isDrained = body == World.Star && body.Part == FighterPart.Strikes && Fighter.IsHasBuff(Buff.BuffType.Drain);
            var cause = isDrained ? $"{Sign(Buff.BuffType.Drain)}Drain " : isSaved ? "SAVED! " : "";
            body.Texts.Show(Small(cause) + gain, World.IsOwn(Fighter) ? BattleText.Heal : BattleText.EnemyHeal, 1.5f, FighterTexts.NumberHeight, isSaved ? 1.5f : 1);
            World.Films.Play("heal", body);
            World.Game.Sound.PlaySFX("GAME_HEAL");
            if (isDrained) return;
            body.Reaction.Revive();
            if (World.Star is not null) World.CameraWork.Linger(.7f);
        });
    }

    public void ShowResistance(Buff.BuffType type)
    {
        var unmarked = NoteResistance(type);
        Land(AfterBlow, () =>
        {
            body.Texts.Popup($"{Sign(type)}RESISTED!{unmarked}", BattleText.Resisted);
            World.Films.Play("shield", body);
            World.Game.Sound.PlaySFX("GAME_GUARD");
        });
    }

    /// <returns>What to add to the word for it, if that would have marked the fighter for a team combination.</returns>
    string NoteResistance(Buff.BuffType type)
    {
        if (!IsMark(type)) return "";
        body.HasResistedMark = true;
        return " (not marked)";
    }

    bool IsMark(Buff.BuffType type) => !Fighter.Core.IsLesson && Combination.IsMark(Fighter, type);

    public void ShowBuff(Buff.BuffType type)
    {
        if (type == Buff.BuffType.Disarm) body.Weapon.PrepareToLose(FigurePose.Tired, FigurePose.Damaged, FigurePose.Idle);
        var (wait, isMark) = (AfterBlow, IsMark(type));
        if (isMark) body.HasResistedMark = false;
        Land(wait, () =>
        {
            var kind = BuffKind.Of(type);
            body.Texts.Popup(Sign(type) + FighterWords.NameOf(type) + (isMark ? " (marked)" : ""), kind.IsDebuff ? BattleText.Harm : BattleText.Gain);
            World.Films.Play(kind.Effect, body);
            if (type == Buff.BuffType.Disarm) LoseGrip();
            World.Game.Sound.PlaySFX(kind.IsDebuff ? "GAME_DEBUFF" : "GAME_BUFF", BattleSound.AfterBlow - wait);
            // Most conditions can also be told apart by ear.
            World.Game.Sound.PlaySFXFromPath($"Status/{type}", BattleSound.AfterBlow - wait);
        });
    }

    /// <summary>Throws the weapon away. That takes no HP, so nothing bursts that would hide the weapon.</summary>
    void LoseGrip()
    {
        if (body.Part is not (FighterPart.Strikes or FighterPart.Casts)) body.Figure.Animation.Play(FigurePose.Damaged);
        body.Shine(Color.White);
        body.Posture.Push(130, .16f);
        body.Weapon.Lose();
        World.Films.Play("hit", body, .7f);
        World.Camera.Shake(12);
        World.Game.Sound.PlaySFX("GAME_HIT_HEAVY", touch: BattleSound.Aside);
    }

    public void ShowTrait(Trait.TraitType trait, Buff.BuffType? resisted = null)
    {
        var (name, color, _) = TraitData.traitNames[trait];
        if (resisted is { } debuff) name += NoteResistance(debuff);
        if (trait != Trait.TraitType.SHIELD || !body.Victim.NameShield(name)) body.Texts.Popup(name, BattleText.OfTrait(color));
        if (trait is Trait.TraitType.SHIELD or Trait.TraitType.GUARDED) World.After(World.UntilLanding, () => body.Victim.Parry(holds: trait == Trait.TraitType.GUARDED));
    }

    // Something newly put on may act while its name is shown anyway.
    public void ShowNote(string text) => Land(AfterBlow, () =>
    {
        if (!body.Texts.Has(text)) body.Tell(text);
    });

    public void ShowLostTurn()
    {
        _hasLostTurn = true;
        // Replaces the word of a stun that has just come. The stars around the head stay.
        var sign = Sign(Buff.BuffType.Stunned);
        body.Texts.Remove(sign);
        body.Texts.Show(sign + "STUNNED", BattleText.LostTurn);
        body.Mood.Stagger();
        World.Game.Sound.PlaySFXFromPath("Status/Stunned");
    }

    public void ShowCounter(bool striking)
    {
        var landing = World.UntilLanding + CounterDelay;
        if (striking) body.Striker.Strike(FigurePose.AtkLight, landing, FigureMotion.HitSeconds);
        World.After(landing, () =>
        {
            if (striking) World.Game.Sound.PlaySFX("GAME_ROCKTHROWING");
            else body.Shine(Color.White);
        });
    }

    public void ChangeBody(string monsterId) => body.Figure.ChangeLook(World.Cast.IsLeader(Fighter) ? FigureLooks.ForMonster(monsterId).AsLeader() : FigureLooks.ForMonster(monsterId));

    public void EnterRage()
    {
        _hasLostTurn = false;
        body.Picture.IsRaging = true;
        body.Figure.Animation.Play(FigurePose.Taunt);
        World.Particles.Throw("rage", body.Middle, 1.5f);
        World.Camera.Shake(16);
        body.Texts.Popup("FULL SPIRIT", BattleText.Trait, stays: true);
        World.Moments.ShowRage(body);
    }

    public void LeaveRage() => body.Picture.IsRaging = false;

    public void ShowBurnOut()
    {
        body.Texts.Show($"{Sign(Buff.BuffType.FightingSpiritDown)}SPIRIT BURNED OUT{(_hasLostTurn ? $"\n<size={BattleText.Reason}><color=white>STUNNED, SO NO TURN TO USE IT" : "")}", BattleText.Harm, FighterTexts.CauseTime);
        World.Particles.Throw("rage", body.Middle, .8f);
        World.Game.Sound.PlaySFX("GAME_BURNOUT");
        body.Bars.BurnOut();
    }

    public void Appear()
    {
        body.HasLeft = false;
        body.Picture.Appear();
        // A fighter who gets up from the floor was here all the time.
        if (body.Fall.Way > 0) return;
        World.Films.Play("summon", body);
        if (Fighter.isDummy || World.Star is not { } host || host.LooksRight != body.LooksRight) return;
        body.Tell(body.Name);
        host.Mood.Shout();
    }

    public void Dying() => World.After(.2f, body.Collapse);

    public void Remove()
    {
        body.HasLeft = true;
        body.Texts.Clear();
    }
}
