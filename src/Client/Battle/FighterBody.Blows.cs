using Dorvane.Art.Figures;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle;

// How a fighter takes a blow: what is seen when it lands, and how heavy it is.
public sealed partial class FighterBody
{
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

    /// <summary>A blow with so much damage is made to take all HP. Nobody has thousands, so it shows those of its victim.</summary>
    const int AllHealth = 1000;

    /// <summary>How far before the place of a hit a shield is held.</summary>
    const float ParryReach = 46;

    /// <summary>The total of the current blows, and how many of them have been shown.</summary>
    IFighterLook.Hit _whole;
    int _blows, _reeling;

    /// <summary>The fighter had a shield when the blow was struck.</summary>
    bool _isShielded;

    /// <summary>The blow takes little. One of an ultimate also if it takes no more than it could without being critical.</summary>
    bool _isMild;

    /// <summary>A critical blow that stands still on the fighter, and the seconds until it bursts.</summary>
    IFighterLook.Hit? _braced;
    float _brace;
    double _bracedAt;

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
            if (!IsBeaten(hit)) ShowMark(size);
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
}
