using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using DV;

namespace Dorvane.Client.Battle;

// Shows what the rules report about a fighter, and when.
public sealed partial class FighterBody
{
    const float FallDelay = .2f;

    /// <summary>Seconds from a blow to the counter.</summary>
    const float CounterDelay = .25f;

    /// <summary>Seconds in which nobody acts because a fighter has called others.</summary>
    const float GuestsTime = 2.2f;

    /// <summary>How long the words about a stronger fighter are to be read.</summary>
    const float ProgressTime = 2;

    /// <summary>How long the damage of a team combination is read before the victim's last stand is shown.</summary>
    const float AfterCombination = 1.8f;

    /// <summary>How long restored HP are shown if nobody is named as the healer.</summary>
    const float HealTime = 1.5f;

    /// <summary>How long the player sees that somebody is healed out of a last stand.</summary>
    const float RescueTime = 1.4f;

    /// <summary>How lost HP are shown that no attack has taken.</summary>
    static readonly Dictionary<IFighterLook.LossKind, (TextStyle Style, string Cause, string Effect, string Sound, string OwnSound)> Losses = new()
    {
        [IFighterLook.LossKind.Poison] = (BattleText.Poison, $"{Sign(Buff.BuffType.Poisoned)}Poison", "poison", "GAME_BLOODSTAB", "Status/Poisoned"),
        [IFighterLook.LossKind.Bleed] = (BattleText.Bleed, $"{Sign(Buff.BuffType.Bled)}Bleeding", "bleed", "GAME_BLOODSTAB", "Status/Bled"),
        [IFighterLook.LossKind.Counter] = (BattleText.Damage, $"{Sign(Buff.BuffType.Counter)}Counter", "hit", "GAME_HIT", ""),
        [IFighterLook.LossKind.Other] = (BattleText.Damage, "", "hit", "GAME_HIT", ""),
    };

    /// <summary>The effects that are shown with the name of a trait.</summary>
    static readonly Dictionary<Trait.TraitType, string> TraitEffects = new()
    {
        [Trait.TraitType.PROVOKED] = "shockwave",
        [Trait.TraitType.BROKEN_SHIELD] = "heavy",
        [Trait.TraitType.BLEED] = "bleed",
    };

    /// <summary>Who heals the fighter outside of an action.</summary>
    public FighterBody? Helper { private get; set; }

    /// <summary>"from Thug Girl". Empty if the fighter heals itself, or if its whole team is healed, where the names would cover each other.</summary>
    string SayWhoHeals() => (Helper ?? (_blow is { IsArea: false } && _world.Star is { Part: FighterPart.Gains } star ? star : null)) is { } healer && healer != this && healer.LooksRight == LooksRight
        ? $"from {healer.Name}" : "";

    /// <summary>Tells who has healed the fighter out of its last stand, and by how much. Empty if nobody has.</summary>
    string _rescue = "";

    void IFighterLook.ShowLoss(int amount, IFighterLook.LossKind kind)
    {
        if (amount < 1) return;
        if (!Losses.TryGetValue(kind, out var loss))
        {
            // An open wound halves healing. That is no damage, so only the word is shown.
            Popup("Opened wound", BattleText.Harm);
            return;
        }
        _world.After(kind == IFighterLook.LossKind.Counter ? _world.UntilLanding + CounterDelay : 0, () =>
        {
            Shine(Color.White, strength: .6f);
            _push = 18;
            // The text stays when the next choice begins, so that the player can read the cause.
            _texts.Add(new($"<size={BattleText.Cause.Size}>{loss.Cause}</size> -{amount}", WithSigns(loss.Style), Over(NumberHeight), 0, CauseTime, Rise) { Stays = true });
            _world.Films.Play(loss.Effect, this);
            _world.Game.Sound.PlaySFX(loss.Sound, touch: BattleSound.Blow(WeightOf(amount), _world.PlaceOf(Fighter).X));
            _world.Game.Sound.PlaySFXFromPath(loss.OwnSound);
        });
    }

    /// <summary>A heal gives back all that is missing.</summary>
    public const string FullHealth = "FULL HP";

    void IFighterLook.ShowHeal(int amount)
    {
        if (amount < 1) return;
        // A strong heal can be worth more than anybody has.
        amount = Math.Min(amount, Fighter.maxHP);
        var isSaved = _isDesperate && !Fighter.lastStand;
        // The bar may have had less room than the number says, or none.
        var (isFull, wasFull) = (Fighter.HP == Fighter.maxHP, _target >= 1);
        var (gain, fills) = (isFull && wasFull ? "" : $"+{amount}", isFull ? $" {FullHealth}" : "");
        _world.After(_world.UntilLanding, () =>
        {
            var isDrained = this == _world.Star && Part == FighterPart.Strikes && Fighter.IsHasBuff(Buff.BuffType.Drain);
            if (isSaved) TellRescue(amount);
            var healer = SayWhoHeals();
            var cause = isDrained ? $"{Sign(Buff.BuffType.Drain)}Drain " : isSaved ? "SAVED! " : "";
            // Stays, because it explains the fuller bar, and the next fighter may act at once.
            // Below the number, because a name above the head would seem to be that of the fighter.
            var source = healer.Length > 0 ? $"\n<size={BattleText.Cause.Size}>{healer}" : "";
            _texts.Add(new($"<size={BattleText.Cause.Size}>{cause}</size>{gain}<size={BattleText.Cause.Size}>{fills}</size>{source}", WithSigns(BattleText.Heal), Over(NumberHeight), 0, healer.Length > 0 ? CauseTime : HealTime, Rise, isSaved ? HeavyNumber : 1) { Stays = true });
            _world.Films.Play("heal", this);
            _world.Game.Sound.PlaySFX("GAME_HEAL");
        });
    }

    /// <summary>Shows who has healed the fighter out of its last stand, and gives the player time to see it.</summary>
    void TellRescue(int amount)
    {
        var healer = _world.Star is { } other && other != this ? other : null;
        healer?.Speak(healer._look.HasJaws ? "Woof!" : "You're not done yet!");
        _world.Enjoy(RescueTime);
        _world.Particles.Throw("victory", Middle, .6f);
        _rescue = $"{(healer is null ? $"{FullName} got" : $"{healer.FullName} gave {FullName}")} {amount} HP back, so one hit won't be enough now.";
    }

    /// <summary>First the blow is seen and heard, then the buff that it brings.</summary>
    float AfterBlow => _world.Star is { Part: FighterPart.Strikes } ? BattleSound.AfterBlow : 0;

    void IFighterLook.ShowResistance(Buff.BuffType type) => _world.After(_world.UntilLanding + AfterBlow, () =>
    {
        if (IsDown || HasLeft) return;
        Popup(Sign(type) + "RESISTED!", WithSigns(BattleText.Resisted));
        _world.Films.Play("shield", this);
        _world.Game.Sound.PlaySFX("GAME_GUARD");
    });

    void IFighterLook.ShowBuff(Buff.BuffType type)
    {
        if (type == Buff.BuffType.Disarm) PrepareToDisarm(FigurePose.Tired, FigurePose.Damaged, FigurePose.Idle);
        var wait = AfterBlow;
        _world.After(_world.UntilLanding + wait, () =>
        {
            // A fighter whom the blow has beaten gets no buff from it.
            if (IsDown || HasLeft) return;
            var kind = BuffKind.Of(type);
            Popup(Sign(type) + FighterWords.NameOf(type) + (!Fighter.Core.IsLesson && Combination.IsMark(Fighter, type) ? " (marked)" : ""), WithSigns(kind.IsDebuff ? BattleText.Harm : BattleText.Gain));
            _world.Films.Play(kind.Effect, this);
            if (type == Buff.BuffType.Disarm) LoseGrip();
            _world.Game.Sound.PlaySFX(kind.IsDebuff ? "GAME_DEBUFF" : "GAME_BUFF", BattleSound.AfterBlow - wait);
            // Most conditions can also be told apart by ear.
            _world.Game.Sound.PlaySFXFromPath($"Status/{type}", BattleSound.AfterBlow - wait);
        });
    }

    /// <summary>Says that an enemy is no longer marked, and why: any blow uses the mark up, even one that misses. A combination shows itself what it was good for, and a mark that nobody could use isn't missed.</summary>
    void ShowLostMark()
    {
        var isStruck = Part == FighterPart.Suffers;
        if (_world.IsOwn(Fighter) || Fighter.HP < 1 || Fighter.ForeseeBuff(Buff.BuffType.SetCombo) < 1 || isStruck && (_world.IsCombination || _whole.Combo is not null)) return;
        Popup($"{Sign(Buff.BuffType.SetCombo)}{FighterWords.NameOf(Buff.BuffType.SetCombo)} gone" + (isStruck ? $"\n<size={BattleText.Reason}>USED UP BY THIS BLOW" : ""), WithSigns(BattleText.Harm));
    }

    /// <summary>Shows that one more hit beats the fighter: it glows red until somebody heals it. The first time is a great moment, later ones are short.</summary>
    void ShowLastStand()
    {
        var wait = _world is { IsCombination: true, Star: not null } ? AfterCombination : 0;
        var isFirst = !_hasStood;
        (_hasStood, _rescue) = (true, "");
        KeepClear(wait);
        if (wait > 0) _world.Enjoy(wait + NumberTime);
        // The number of the blow comes first, because it belongs right above the head.
        _world.After(wait + WordPause, () =>
        {
            // The line above the heads has to wait while a deadly blow is coming, so the rule is also said where it happens. In small letters, which don't reach over the next fighter.
            _texts.Add(isFirst ? new($"LAST STAND\n<size={BattleText.Reason}><color=white>ONE MORE HIT IS A K.O.", BattleText.LastStand, Over(WordHeight), 0, CauseTime, Rise) { Stays = true }
                : new("STILL STANDING!", BattleText.LastStand, Over(WordHeight), 0, NumberTime, Rise, StillStanding));
            if (!isFirst) return;
            if (Fighter.hasLastStand) _reaperUntil = _age + ReaperTime;
            ThrowSparks("last stand", 1.4f);
            _world.Camera.Shake(20);
        });
        _world.Explanations?.Add(SavedKeys.LastStandExplained(_world.Game.Session), () =>
            Fighter.HP < 1 ? "" : $"<color=gold>LAST STAND:</color> At 0 HP, fighters with <sprite={BuffKind.Of(Buff.BuffType.LastStand).Glyph}> hang on. One more hit is a K.O." + (!_isDesperate && _rescue.Length > 0 ? "\n" + _rescue : ""), isUrgent: true);
    }

    void IFighterLook.ShowTrait(Trait.TraitType trait)
    {
        var (name, color) = TraitData.traitNames[trait];
        // One number for each blow says everything about it.
        if (trait == Trait.TraitType.SHIELD && _whole is { Damage: > 0, Critical: false, Combo: null } && !IsBeaten(_whole)) _shield = name;
        else Popup(name, BattleText.OfTrait(color));
        if (trait is Trait.TraitType.SHIELD or Trait.TraitType.GUARDED) _world.After(_world.UntilLanding, () => Parry(trait == Trait.TraitType.GUARDED || IsShielded));
        else if (TraitEffects.TryGetValue(trait, out var effect)) _world.After(_world.UntilLanding, () => _world.Films.Play(effect, this));
    }

    void IFighterLook.ShowNote(string text) => _world.After(_world.UntilLanding + AfterBlow, () =>
    {
        // What a fighter newly wears may act at the moment when its name is shown anyway.
        if (!IsDown && !HasLeft && !_texts.Exists(one => one.Text.StartsWith(text, StringComparison.Ordinal))) Tell(text);
    });

    /// <summary>Shows a word above the fighter that is neither gain nor harm.</summary>
    public void Tell(string text) => Popup(text, BattleText.Trait);

    /// <summary>Shows that the fighter is stronger than in its last battle.</summary>
    /// <param name="delay">Seconds until there is room for words.</param>
    public void ShowProgress(Progress gain, float delay)
    {
        _newStrength = gain.Blows;
        if (gain.Words.Length > 0) _world.After(delay, () =>
        {
            _texts.RemoveAll(one => one.Text == gain.Words);
            _texts.Add(new(gain.Words, BattleText.Progress, Over(WordHeight), 0, ProgressTime, 20) { Stays = true });
            _world.Films.Play("summon", this);
            _world.Particles.Throw("rage", Middle, 1.2f);
        });
    }

    void IFighterLook.ShowLostTurn()
    {
        // Whoever was stunned only just now needs no second word for it. The stars around the head stay.
        var sign = Sign(Buff.BuffType.Stunned);
        _texts.RemoveAll(text => text.Text.StartsWith(sign, StringComparison.Ordinal));
        _texts.Add(new(sign + "STUNNED", WithSigns(BattleText.LostTurn), Over(WordHeight), 0, WordTime, Rise));
        Stagger();
        _world.Game.Sound.PlaySFXFromPath("Status/Stunned");
        if (_world.IsOwn(Fighter)) _world.Toll.CountLostTurn(Fighter);
    }

    void IFighterLook.ShowCounter(bool striking)
    {
        if (striking) Strike(FigurePose.AtkLight, _world.UntilLanding + CounterDelay, FigureMotion.HitSeconds);
        _world.After(_world.UntilLanding + CounterDelay, () =>
        {
            if (striking) _world.Game.Sound.PlaySFX("GAME_ROCKTHROWING");
            else Shine(Color.White);
        });
    }

    void IFighterLook.ChangeBody(string monsterId)
    {
        _look = (IsLeader ? FigureLooks.ForMonster(monsterId).AsLeader() : FigureLooks.ForMonster(monsterId)).In(_world.Cast.Place.Light);
        _animation.Film = _world.Game.Films.Get(_look);
        ShowHands();
    }

    void IFighterLook.EnterRage()
    {
        _isRaging = true;
        _animation.Play(FigurePose.Taunt);
        _world.Particles.Throw("rage", Middle, 1.5f);
        _world.Camera.Shake(16);
        if (_world.ShowRage(this)) Popup("FULL SPIRIT" + (Fighter.Core.IsLesson ? "" : $"\n<size={BattleText.Cause.Size}>HITS HARDER</size>"), BattleText.Trait, stays: true);
    }

    void IFighterLook.LeaveRage() => _isRaging = false;

    void IFighterLook.ShowBurnOut()
    {
        // On AUTO, the player isn't to blame.
        var reason = _world.IsOwn(Fighter) && Fighter.player.AI ? "" : $"\n<size={BattleText.Reason}>FULL, BUT NOT USED IN TIME";
        // Stays, because a new wave or round begins at the same moment.
        _texts.Add(new($"{Sign(Buff.BuffType.FightingSpiritDown)}SPIRIT BURNED OUT{reason}", WithSigns(BattleText.Harm), Over(WordHeight), 0, CauseTime, Rise) { Stays = true });
        _world.Particles.Throw("rage", Middle, .8f);
        _world.Game.Sound.PlaySFX("GAME_BURNOUT");
        _burnOut = BurnOutTime;
    }

    void IFighterLook.Appear()
    {
        (_leaves, _opacity) = (false, 1);
        // A fighter who gets up from the floor was here all the time.
        if (_fall > 0) return;
        _world.Films.Play("summon", this);
        if (Fighter.isDummy || _world.Star is not { } host || host.LooksRight != LooksRight) return;
        Tell(Name);
        host.Shout();
    }

    /// <summary>Shows who has called new fighters onto the field.</summary>
    void Shout()
    {
        if (_speech is { IsOver: false }) return;
        var call = _look.HasJaws ? "Awoooo!" : "Come on, everyone!";
        Speak($"<color=gold>{Name}</color>\n{call}");
        _world.Game.Sound.PlaySFX("GAME_CHEER", .15f);
        // Only the first call of a fighter stops the battle.
        if (!_hasCalled) _world.Tempo.HoldTurn(GuestsTime);
        // A leader does it again whenever it is alone, unless these were the last who would come.
        if (!LooksRight && (_hasCalled || _world.Cast.IsLeader(Fighter)) && !Advice.ComesLast(Fighter)) _world.Caller = Fighter;
        _hasCalled = true;
    }

    void IFighterLook.Dying() => _world.After(FallDelay, Fall);

    /// <summary>Starts the fall of a beaten fighter.</summary>
    void Fall()
    {
        if (_isFalling || Fighter.HP > 0) return;
        if (_storm > 0)
        {
            _world.After(_storm, Fall);
            return;
        }
        _animation.Play(FigurePose.Beaten, holds: true);
        (_isFalling, _turn, _grip) = (true, 0, 0);
        ShowAim();
        ShowHands();
        _world.Game.Sound.PlaySFX("GAME_LEAP");
    }

    void IFighterLook.Remove()
    {
        _leaves = true;
        _texts.Clear();
    }
}
