using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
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

    /// <summary>The least distance to a target. Even blows with short arms, such as uppercuts, need some room.</summary>
    const float ShortestReach = 1.8f;

    /// <summary>How large the effects of the lightest and the heaviest blows are.</summary>
    const float LightBurst = .7f, HeavyBurst = 1.4f;

    /// <summary>Seconds for which a critical blow stands still on its victim, with the damage of a normal one, before it bursts. As long at double speed.</summary>
    public const float BraceTime = .16f;

    /// <summary>The least weight of an ultimate's last blow.</summary>
    const float GreatWeight = .85f;

    /// <summary>A blow that takes this share of the victim's HP counts as much as one with the heaviest damage.</summary>
    const float GraveShare = .4f;

    /// <summary>A blow with the heaviest damage is as great as a critical one if it takes this share of the victim's HP.</summary>
    const float MightyShare = .4f;

    /// <summary>So is one that marks, weaknesses and the like have made so many times as hard, if it takes at least this share.</summary>
    const float RaisedBy = 1.5f, RaisedShare = .2f;

    /// <summary>A critical blow lighter than this throws nobody back: a scratch stays a scratch.</summary>
    const float MildWeight = .2f;

    /// <summary>How far the lightest and the heaviest blow push their victim back, if the <see cref="Impact"/> doesn't change that.</summary>
    const float LightPush = 84, HeavyPush = 320;

    /// <summary>How long new spirit lights a fighter up.</summary>
    const float ChargeTime = .7f;

    /// <summary>How long a victim takes to recover from a blow.</summary>
    const float ShakenTime = .3f;

    /// <summary>Seconds from a spell to the words that it has failed. If it hasn't, its effects are named by then.</summary>
    const float FailureDelay = .2f;

    /// <summary>A blow with so much damage is made to take all HP. Nobody has thousands, so it shows those of its victim.</summary>
    const int AllHealth = 1000;

    /// <summary>How far before the place of a hit a shield is held.</summary>
    const float ParryReach = 46;

    /// <summary>Seconds from a blow to the counter.</summary>
    const float CounterDelay = .25f;

    static readonly FigurePose[] Blows = [FigurePose.AtkLight, FigurePose.AtkMid, FigurePose.AtkHard];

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

    SkillCore.Skill? _blow;

    /// <summary>The total of the current blows, and how many of them have been shown.</summary>
    IFighterLook.Hit _whole;
    int _blows, _reeling;

    /// <summary>The fighter had a shield when the blow was struck.</summary>
    bool _isShielded;

    /// <summary>Who heals the fighter outside of an action.</summary>
    public FighterBody? Helper { private get; set; }

    /// <summary>"from Thug Girl". Empty if the fighter heals itself, or if its whole team is healed, where the names would cover each other.</summary>
    string SayWhoHeals() => (Helper ?? (_blow is { IsArea: false } && _world.Star is { Part: FighterPart.Gains } star ? star : null)) is { } healer && healer != this && healer.LooksRight == LooksRight
        ? $"from {healer.Name}" : "";

    /// <summary>Tells who has healed the fighter out of its last stand, and by how much. Empty if nobody has.</summary>
    string _rescue = "";

    /// <summary>The blow takes little. One of an ultimate also if it takes no more than it could without being critical.</summary>
    bool _isMild;

    /// <summary>A critical blow that stands still on the fighter, and the seconds until it bursts.</summary>
    IFighterLook.Hit? _braced;
    float _brace;
    double _bracedAt;

    void IFighterLook.SetAnimation(Pose pose, float delay) => _world.After(delay, () =>
    {
        // A fighter who draws back for a great move keeps that pose.
        if (_isFalling || _hasWon || IsGathering) return;
        if (pose == Pose.Damaged) Cringe();
        else _animation.Play((FigurePose)pose, holds: pose == Pose.OneFrameIdle);
    });

    void IFighterLook.ShowSkill(SkillCore.Skill skill, bool received)
    {
        if (received) Receive(skill);
        else SetOut(skill);
    }

    /// <summary>Takes part in another fighter's skill as its target.</summary>
    void Receive(SkillCore.Skill skill)
    {
        // The effects of a blow come when it has hit, because a miss has none.
        _blow = skill;
        _isShielded = Fighter.IsHasBuff(Buff.BuffType.Shield) || Fighter.IsHasBuff(Buff.BuffType.ShieldEx);
        _isMild = WeightOf(_whole.Damage) < MildWeight || _world is { IsGreat: true, Star: { } striker } && _whole.Damage <= skill.skillProcess.Foresee(striker.Fighter, Fighter).High;
        if (skill.skillAttackType == SkillCore.SkillAttackType.CastBuff && _world.Star is { } caster && caster != this)
            _world.ThrowLight(caster, this, skill.Landing);
        TakePart(skill.useOnSide == SkillCore.SideName.Enemy ? FighterPart.Suffers : FighterPart.Gains, Math.Max(LastHit(skill), _world.UntilLastBlow) + ShakenTime);
        foreach (var moment in skill.effectList.Skip(1).Where(static moment => moment.vfxDataList.Exists(static effect => effect.vfxType == VFXCore.VFXType.Hit)))
            _world.After(moment.timeStart, TakeAnother);
        if (skill.skillAttackType == SkillCore.SkillAttackType.CastBuff) ShowEffects(skill, VFXCore.VFXType.Hit, since: 0);
        // Without words of its own, a spell that fails would look like a fault.
        if (skill is { maxDamage: <= 0, useOnSide: SkillCore.SideName.Enemy } && !_world.IsGreat && skill.ComingIcons.Any(static icon => BuffKind.Of(icon.Type).IsDebuff))
            _world.After(_world.UntilLanding + FailureDelay, () =>
            {
                if (!HasWords && !IsDown && !HasLeft) Tell("NO EFFECT");
            });
        if (_world.IsGreat) SufferGreatly(skill);
    }

    /// <summary>Uses a skill, alone or in a team combination.</summary>
    void SetOut(SkillCore.Skill skill)
    {
        var part = skill.useOnSide != SkillCore.SideName.Enemy ? FighterPart.Gains
            : skill.skillAttackType == SkillCore.SkillAttackType.Attack ? FighterPart.Strikes : FighterPart.Casts;
        TakePart(part, this == _world.Star ? _world.UntilLastBlow : LastHit(skill));
        var motion = part == FighterPart.Strikes ? ChooseMotion(skill) : PoseOf(skill);
        if (part == FighterPart.Strikes)
        {
            Reach = ShortestReach;
            ReachWith(motion);
            foreach (var action in skill.actionList.Skip(1)) ReachWith((FigurePose)action.animationType);
            // Many blows in a row use different poses.
            if (skill.hitCount > 1)
                foreach (var pose in Blows) ReachWith(pose);
        }
        foreach (var action in skill.actionList)
        {
            var pose = action == skill.actionList[0] ? motion : PoseOf(skill, action);
            if (pose == FigurePose.Cast) Strike(pose, skill.Landing, skill.Landing);
            else if (!FigureMotion.IsBlow(pose)) _world.After(action.timeStart, () => _animation.Play(pose));
            // For the first blow, the fighter draws back on its way to the target.
            else Strike(pose, action.timeStart + FigureMotion.HitSeconds,
                action == skill.actionList[0] ? action.timeStart + FigureMotion.HitSeconds : FigureMotion.HitSeconds);
        }
        if (!skill.isEarlyVfx) ShowEffects(skill, VFXCore.VFXType.Skill, since: 0);
        // Such a skill brings only spirit, of which nothing would be seen.
        if (skill is { useOnSide: SkillCore.SideName.Self, effectList: [], Icons: [] }) _world.After(skill.Landing, Charge);
        if (Impact.Of(skill).Breaks) PrepareToBreak(motion);
        if (Impact.Of(skill).IsSpun) _world.After(skill.Landing - TurnTime, () => (_turn, _turns) = (1, 1));
        // Such a fighter is too fast to be seen as more than a whirl.
        _isWhirling = skill.isHiddenFighter;
        if (this == _world.Star && _world.IsGreat) SetOutGreatly(skill);
        else if (StrikesAsLeader) SetOutAsLeader(skill);
    }

    /// <summary>Crackles with new spirit.</summary>
    void Charge()
    {
        _world.Films.Play("electric", this, 1.6f);
        _world.Particles.Throw("spell", Middle, 1.4f);
        Shine(new(150, 220, 255), ChargeTime);
        _world.Camera.Shake(10);
    }

    /// <summary>Seconds from setting out to the last blow of a skill.</summary>
    static float LastHit(SkillCore.Skill skill) => skill.effectList.Count > 0 ? skill.effectList[^1].timeStart : skill.Landing;

    void ReachWith(FigurePose pose) => Reach = Math.Max(Reach, (IsLifting ? _lifting! : _animation.Film).Reach(pose) * Scale / BattleCamera.Unit);

    /// <param name="pose">The pose of the blow.</param>
    /// <param name="landing">Seconds until the blow lands. Its sounds and effects are planned for the same moment.</param>
    /// <param name="length">How many seconds the blow itself takes.</param>
    void Strike(FigurePose pose, float landing, float length)
    {
        _world.After(landing - length, () => _animation.Strike(pose, length));
        _world.After(landing, _animation.Land);
    }

    void IFighterLook.GatherForce(SkillCore.Skill skill) => ShowEffects(skill, VFXCore.VFXType.Skill, since: 0);

    /// <param name="type">The effects on the user, or those on the targets.</param>
    /// <param name="since">Seconds since the user set out.</param>
    /// <param name="size">Relative to the size in the table.</param>
    /// <param name="bend">By how many degrees the blow comes from higher up than usual.</param>
    void ShowEffects(SkillCore.Skill skill, VFXCore.VFXType type, float since, float size = 1, float bend = 0)
    {
        foreach (var moment in skill.effectList)
            foreach (var effect in moment.vfxDataList)
                if (effect.vfxType == type) _world.After(moment.timeStart - since, () => _world.Films.Play(effect, this, size, bend));
    }

    void IFighterLook.ShowHit(IFighterLook.Hit hit)
    {
        if (hit.Damage >= AllHealth) hit = hit with { Damage = Fighter.maxHP };
        (_isHit, _whole, _blows) = (hit.Damage > 0, hit, 0);
        KeepClear(Math.Max(hit.Delay, _world.UntilLastBlow) + (IsBraced(hit) ? BraceTime : 0));
        if (hit.Damage == SkillProcess.Miss) _world.After(hit.Delay - SlipStart, SlipBlow);
        _world.After(hit.Delay, () => Take(hit));
    }

    void Take(IFighterLook.Hit hit)
    {
        _world.Star?.Crush(this, _isShielded);
        // A blow without damage can still beat a fighter in last stand.
        if (!IsBeaten(hit) && hit.Damage < 1)
        {
            ShowNoHit(hit.Damage);
            return;
        }
        if (_blow is { } blow)
        {
            var size = MathHelper.Lerp(LightBurst, HeavyBurst, WeightOf(hit));
            ShowEffects(blow, VFXCore.VFXType.Hit, since: blow.Landing, size, Striker?._bend ?? 0);
            if (Impact.Of(blow).IsForce) Striker?.LeaveTrace(this, size);
        }
        if (_world.IsLastBlow) Settle(hit);
        else
        {
            SufferPart();
            _world.After(_world.UntilLastBlow, () => Settle(hit));
        }
    }

    /// <summary>Shows the last blow, or the only one.</summary>
    void Settle(IFighterLook.Hit hit)
    {
        if (IsBraced(hit)) Brace(hit);
        else Suffer(hit);
    }

    /// <summary>The blow shows first what it would take without being critical, or without what has been prepared for it. Great moves and knock-outs have shows of their own.</summary>
    bool IsBraced(IFighterLook.Hit hit) => (hit.Critical || IsRaised(hit)) && IsPlainBlow(hit);

    bool IsPlainBlow(IFighterLook.Hit hit) => hit is { Damage: > 0, Combo: null } && !IsBeaten(hit) && _world is { IsGreat: false, IsCombination: false };

    bool IsRaised(IFighterLook.Hit hit) => hit.Damage >= RaisedShare * Fighter.maxHP && _blow is { maxDamage: > 0 and var most } && hit.Damage >= RaisedBy * most;

    /// <summary>The blow isn't critical, but takes as much as one: a large share of the HP, or far more than the skill alone.</summary>
    bool IsMighty(IFighterLook.Hit hit) => !hit.Critical && IsPlainBlow(hit) && (IsRaised(hit) || hit.Damage >= Math.Max(BattleSound.HeaviestDamage, MightyShare * Fighter.maxHP));

    void Brace(IFighterLook.Hit hit)
    {
        (_braced, _brace, _bracedAt) = (hit, BraceTime, _world.Game.Clock.Now);
        SayPlain(hit.Critical ? (int)MathF.Ceiling(hit.Damage / SkillProcess.CriticalFactor) : _blow!.maxDamage);
        Shine(Color.White);
        _world.Brace(this, hit);
    }

    /// <summary>Lets a critical blow burst that has stood still long enough. Even on a slow computer, one picture shows it before.</summary>
    void Burst(float seconds)
    {
        if (_braced is not { } hit || (_brace -= seconds / _world.Tempo.Speed) > 0 || _world.Game.Clock.Now <= _bracedAt) return;
        _braced = null;
        Suffer(hit);
    }

    /// <summary>A critical blow that is more than a scratch, or one that takes as much.</summary>
    public bool IsGrand(IFighterLook.Hit hit) => hit.Critical ? !_isMild : IsMighty(hit);

    /// <summary>How heavy the blow is that is on its way to the fighter, from 0 to 1. One that will miss counts as much as if it hit.</summary>
    public float ComingWeight => Part != FighterPart.Suffers ? 0
        : Math.Max(WeightOf(_whole), _whole.Damage < 1 && _blow is { } blow && _world.Star is { } striker ? Foresee(striker, blow) : 0);

    /// <summary>How heavy a blow can become that somebody is about to strike.</summary>
    public float Foresee(FighterBody striker, SkillCore.Skill skill) => skill.skillProcess.Foresee(striker.Fighter, Fighter).High is var damage && damage >= Fighter.HP ? 1 : WeightOf(damage);

    /// <summary>How heavy the blow looks, from 0 to 1.</summary>
    public float WeightOf(IFighterLook.Hit hit) =>
        IsGrand(hit) || IsBeaten(hit) ? 1 : Math.Max(WeightOf(hit.Damage), !hit.Last ? 0 : _world.IsGreat ? GreatWeight : _world.Star is { StrikesAsLeader: true } ? LeaderWeight : 0);

    /// <summary>By the damage and its share of the victim's HP: a blow that throws a thug back only makes a giant flinch.</summary>
    public float WeightOf(float damage) => Math.Clamp((BattleSound.Weight(damage) + damage / (GraveShare * Math.Max(1, Fighter.maxHP))) / 2, 0, 1);

    void Suffer(IFighterLook.Hit hit)
    {
        var isBeaten = IsBeaten(hit);
        if (isBeaten) _world.After(_world.UntilLastBlow, Fall);
        var weight = WeightOf(hit);
        var impact = Blow.Of(weight);
        Feel(impact, weight);
        SayHit(hit, isBeaten);
        _world.Count(this, hit.Damage);
        _world.Struck(this, hit);
        _world.Feel(impact, this);
        if (_world.Star is { StrikesAsLeader: true }) _world.Cower(this);
        var showman = _world.Star is { PlaysActs: true } star ? star : null;
        if (showman is not null) _world.After(BowDelay, showman.TakeBow);
        if (!_world.IsGreat && showman is null) return;
        _world.Quake(this);
        if (!isBeaten && _storm <= 0) (_flip, _hopTime, _hop, _hopHeight) = (1, ThrownTime, 0, ThrownHeight);
    }

    /// <summary>A hit throws the head back, doubles the body up, or lifts it off its feet, but never does the same twice in a row.</summary>
    void Reel(float weight)
    {
        _reeling = _world.Vary(_reeling, 3);
        _tilt = MathHelper.Lerp(.16f, .38f, weight) * (_reeling == 1 ? -.8f : 1);
        if (_reeling == 2) Hop(MathHelper.Lerp(20, 90, weight));
    }

    /// <summary>Shows one of several blows. The number grows with each; the last one also shows what kind of hit it was.</summary>
    void SufferPart()
    {
        _blows = Math.Min(_blows + 1, _world.Blows - 1);
        var damage = _whole.Damage * _blows / _world.Blows;
        _partTaken = Math.Max(0, _target - HealthShare) * _blows / _world.Blows;
        Shine(Color.White, strength: .7f);
        (_push, _squash) = (34, .07f);
        Reel(.3f);
        if (damage > 0 && !Fighter.IsHasBuff(Buff.BuffType.Immune)) CountUp(damage);
        _world.Struck(this, new(damage, Critical: false, Deadly: false, Last: false, null, "", 0));
    }

    /// <summary>Strikes once more, with another pose each time.</summary>
    public void StrikeAgain(float seconds) =>
        _animation.Strike(Blows[(Array.IndexOf(Blows, _animation.Pose) + 1) % Blows.Length], seconds);

    /// <summary>Ends the swing of the current blow, because it lands.</summary>
    public void Land() => _animation.Land();

    /// <summary>Shows another blow of the same attack, if the fighter was hit at all.</summary>
    public void TakeAnother()
    {
        if (!_isHit || _isFalling || Part != FighterPart.Suffers) return;
        _animation.Play(FigurePose.Damaged);
        // Each blow of an ultimate shows the effects of its skill.
        if (_world.IsGreat && _blow is { } blow) ShowEffects(blow, VFXCore.VFXType.Hit, since: blow.Landing, size: HeavyBurst);
        else _world.Films.Play("hit", this, 1.1f);
        if (!_world.IsLastBlow) SufferPart();
        // In a combination each attacker has one number, however often it strikes.
        else if (_world.Blows == 1)
        {
            Shine(Color.White, strength: .7f);
            (_push, _squash) = (34, .07f);
            _world.Game.Sound.PlaySFX(HitSound, touch: BattleSound.Blow(BattleSound.Weight(BattleSound.MiddlingDamage), _world.PlaceOf(Fighter).X));
        }
    }

    /// <summary>Shows that a blow was dodged or blocked. A skill that deals no damage hasn't missed.</summary>
    void ShowNoHit(int damage)
    {
        if (damage == SkillProcess.NoDamage) return;
        var isMiss = damage == SkillProcess.Miss;
        // Above the head, because other fighters stand beside it. As large as the numbers of an ultimate during one.
        Say("MISS", BattleText.Miss, WordHeight, _world.IsGreat ? GreatMiss : 1);
        if (isMiss) _world.Films.Play("dust", this);
        else Parry(IsShielded);
        if (!isMiss) _world.Game.Sound.PlaySFX("GAME_GUARD");
    }

    /// <summary>The fighter has a shield for one more blow.</summary>
    bool IsShielded => Fighter.IsHasBuff(Buff.BuffType.Shield) || Fighter.IsHasBuff(Buff.BuffType.ShieldEx) || Fighter.IsHasBuff(Buff.BuffType.Barrier);

    /// <summary>Shows a shield only where the blow lands, so that it hides nobody.</summary>
    void Parry(bool holds) => _world.Films.Play(holds ? "parry" : "broken shield", this, 1, Height / 2 + HitPlace.Y, HitPlace.X + ParryReach);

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
        var isSaved = _isDesperate && !Fighter.lastStand;
        // The bar may have had less room than the number says.
        var fills = Fighter.HP == Fighter.maxHP ? $" {FullHealth}" : "";
        _world.After(_world.UntilLanding, () =>
        {
            var isDrained = this == _world.Star && Part == FighterPart.Strikes && Fighter.IsHasBuff(Buff.BuffType.Drain);
            if (isSaved) TellRescue(amount);
            var healer = SayWhoHeals();
            var cause = isDrained ? $"{Sign(Buff.BuffType.Drain)}Drain " : isSaved ? "SAVED! " : "";
            // Stays, because it explains the fuller bar, and the next fighter may act at once.
            // Below the number, because a name above the head would seem to be that of the fighter.
            var source = healer.Length > 0 ? $"\n<size={BattleText.Cause.Size}>{healer}" : "";
            _texts.Add(new($"<size={BattleText.Cause.Size}>{cause}</size>+{amount}<size={BattleText.Cause.Size}>{fills}</size>{source}", WithSigns(BattleText.Heal), Over(NumberHeight), 0, healer.Length > 0 ? CauseTime : HealTime, Rise, isSaved ? HeavyNumber : 1) { Stays = true });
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
        _rescue = $"{(healer is null ? $"{FullName} got" : $"{healer.FullName} gave {FullName}")} {Math.Min(amount, Fighter.maxHP)} HP back, so one hit won't be enough now.";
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

    /// <summary>Says that an enemy is no longer marked, and why: any blow uses the mark up, even one that misses. A combination shows itself what it was good for.</summary>
    void ShowLostMark()
    {
        var isStruck = Part == FighterPart.Suffers;
        if (_world.IsOwn(Fighter) || Fighter.HP < 1 || isStruck && (_world.IsCombination || _whole.Combo is not null)) return;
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
        Popup("FULL SPIRIT" + (Fighter.Core.IsLesson ? "" : $"\n<size={BattleText.Cause.Size}>HITS HARDER</size>"), BattleText.Trait, stays: true);
        _world.Particles.Throw("rage", Middle, 1.5f);
        _world.Camera.Shake(16);
        _world.ShowRage(this);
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
