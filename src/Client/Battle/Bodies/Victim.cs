using Dorvane.Art.Figures;
using Dorvane.Client.Battle.Directing;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>A fighter as the target of a skill: how heavy a blow is for it, and what is seen when that lands.</summary>
sealed class Victim(FighterBody body)
{
    /// <summary>Seconds for which a critical blow stands still on its victim, with the damage of a normal one, before it bursts. As long at double speed.</summary>
    public const float BraceTime = .16f;

    /// <summary>A blow that takes this share of the victim's HP counts as much as one with the heaviest damage, and one with both is as great as a critical one.</summary>
    const float GraveShare = .4f;

    /// <summary>Blows with at least this damage are made to take all HP. The number shows the HP of the victim instead.</summary>
    const int AllHealth = 1000;

    SkillCore.Skill? _skill;

    /// <summary>The total of the current blows, how many of them have been shown, and the name of a shield that has weakened them.</summary>
    IFighterLook.Hit _hit;
    int _shown;
    string _shield = "";

    /// <summary>A critical blow that stands still on the fighter, since when, and the seconds until it bursts.</summary>
    (IFighterLook.Hit Hit, double Since)? _braced;
    float _brace;

    BattleWorld World => body.World;
    Character Fighter => body.Fighter;

    /// <summary>Others are hit by the same blow.</summary>
    public bool IsOneOfMany => _skill is { IsArea: true };

    public bool IsHit => _hit.Damage > 0 && body.Part == FighterPart.Suffers;

    /// <summary>How an ordinary blow comes. Null for any other.</summary>
    BlowPath? Path => World is { Shown.IsPlain: true, Star: { Part: FighterPart.Strikes, Figure.Look.IsPerson: true } star } ? star.Striker.Path : null;

    /// <summary>What the blow does to the fighter.</summary>
    Impact Impact => Path is { } path ? Impact.Of(_skill).Along(path.Degrees) : Impact.Of(_skill);

    /// <summary>How it sounds. Behind a force such as wind there is a fist or a weapon.</summary>
    public string Sound => Impact is { IsForce: true } && Path is { } path ? Impact.Of(path.Tool).Sound : Impact.Sound;

    /// <summary>Which way an ordinary blow goes on the canvas. Zero for any other.</summary>
    public Vector2 BlowWay => Path is { } path && MathF.SinCos(MathHelper.ToRadians(path.Degrees)) is var (down, ahead) ? new(body.Away * ahead, down) : default;
    public bool IsBeaten(IFighterLook.Hit hit) => hit is { Deadly: true, Last: true } && Fighter.HP <= 0;

    /// <summary>Great moves and knock-outs have shows of their own.</summary>
    bool IsPlain(IFighterLook.Hit hit) => hit is { Damage: > 0, Combo: null } && !IsBeaten(hit) && World.Shown.IsPlain;

    /// <summary>As great as a critical blow, because it takes so much. A critical scratch stays a scratch.</summary>
    public bool IsGrand(IFighterLook.Hit hit) => hit.Critical ? WeightOf(hit.Damage) >= .2f : IsPlain(hit) && hit.Damage >= Math.Max(BattleSound.HeaviestDamage, GraveShare * Fighter.maxHP);

    /// <summary>How heavy the blow is that is on its way to the fighter, from 0 to 1. One that will miss counts as much as if it hit.</summary>
    public float ComingWeight => body.Part != FighterPart.Suffers ? 0
        : Math.Max(WeightOf(_hit.Damage), _hit.Damage < 1 && _skill is { } skill && World.Star is { } striker ? Foresee(striker, skill) : 0);

    /// <summary>How heavy a planned blow can become.</summary>
    public float Foresee(FighterBody striker, SkillCore.Skill skill) => skill.skillProcess.Foresee(striker.Fighter, Fighter).High is var damage && damage >= Fighter.HP ? 1 : WeightOf(damage);

    /// <summary>How heavy the blow looks, from 0 to 1. The last one of a great move and any of a leader do more than others.</summary>
    public float WeightOf(IFighterLook.Hit hit) => IsGrand(hit) || IsBeaten(hit) ? 1
        : Math.Max(WeightOf(hit.Damage), !hit.Last ? 0 : World.Shown.IsGreat ? .85f : World.Star is { Striker.IsLeading: true } ? .74f : 0);

    /// <summary>By the damage and its share of the victim's HP: a blow that throws a thug back only makes a giant flinch.</summary>
    public float WeightOf(float damage) => Math.Clamp((BattleSound.Weight(damage) + damage / (GraveShare * Math.Max(1, Fighter.maxHP))) / 2, 0, 1);

    /// <summary>The rules have settled a hit, which lands later.</summary>
    public void PlanHit(IFighterLook.Hit hit)
    {
        if (hit.Damage >= AllHealth) hit = hit with { Damage = Fighter.maxHP };
        (_hit, _shown, _shield) = (hit, 0, "");
        body.Texts.KeepClear(Math.Max(hit.Delay, World.UntilLastBlow) + (IsBraced(hit) ? BraceTime : 0));
        if (hit.Damage == SkillProcess.Miss) World.After(hit.Delay - .14f, () => body.Reaction.Slip(Impact.Of(_skill).IsLow));
        World.After(hit.Delay, () => Land(hit));
    }

    /// <summary>Takes part in a skill as its target. The effects of a blow come when it has hit, because a miss has none.</summary>
    public void BecomeTarget(SkillCore.Skill skill)
    {
        _skill = skill;
        body.TakePart(skill.useOnSide == SkillCore.SideName.Enemy ? FighterPart.Suffers : FighterPart.Gains, Math.Max(Striker.LastHit(skill), World.UntilLastBlow) + .3f);
        foreach (var moment in skill.effectList.Skip(1).Where(ShownAction.IsBlow)) World.After(moment.timeStart, ShowAnotherBlow);
        if (skill.skillAttackType == SkillCore.SkillAttackType.CastBuff)
        {
            if (World.Star is { } caster && caster != body) World.Blows.ThrowLight(caster, body, skill.Landing);
            body.ShowEffects(skill, VFXCore.VFXType.Hit, since: 0);
        }
        // Without words of its own, a spell that fails would look like a fault. Otherwise its effects are named by then.
        if (World.Shown.IsGreat || skill is not { DealsDamage: false, useOnSide: SkillCore.SideName.Enemy } || !skill.ComingIcons.Any(static icon => BuffKind.Of(icon.Type).IsDebuff)) return;
        World.After(World.UntilLanding + .2f, () =>
        {
            if (body is { HasWords: false, IsDown: false, HasLeft: false }) body.Tell("NO EFFECT");
        });
    }

    void Land(IFighterLook.Hit hit)
    {
        World.Star?.Load.Crush(body);
        // A blow without damage can still beat a fighter in last stand.
        if (!IsBeaten(hit) && hit.Damage < 1)
        {
            ShowNoHit(hit.Damage);
            return;
        }
        if (_skill is not null)
        {
            var (size, striker) = (MathHelper.Lerp(.7f, 1.4f, WeightOf(hit)), Path is null ? null : World.Star!.Striker);
            body.ShowEffects(_skill, VFXCore.VFXType.Hit, since: _skill.Landing, size, striker?.Bend ?? 0);
            if (Impact.IsForce) striker?.LeaveTrace(body, size);
        }
        if (World.Shown.IsLastBlow) ShowLastBlow(hit);
        else
        {
            ShowOneOfSeveral();
            World.After(World.UntilLastBlow, () => ShowLastBlow(hit));
        }
    }

    /// <summary>A critical blow shows first what it would take without its luck.</summary>
    bool IsBraced(IFighterLook.Hit hit) => hit.Critical && IsPlain(hit);

    /// <summary>Shows the last blow, or the only one.</summary>
    void ShowLastBlow(IFighterLook.Hit hit)
    {
        if (!IsBraced(hit))
        {
            ShowBlow(hit);
            return;
        }
        (_braced, _brace) = ((hit, World.Game.Clock.Now), BraceTime);
        HitText.ShowPlain(body, (int)MathF.Ceiling(hit.Damage / SkillProcess.CriticalFactor));
        body.Shine(Color.White);
        World.Blows.Brace(body, hit);
    }

    /// <summary>Lets a blow burst that has stood still long enough. Even on a slow computer, one picture shows it before.</summary>
    public void Update(float seconds)
    {
        if (_braced is not var (hit, since) || (_brace -= seconds / World.Tempo.Speed) > 0 || World.Game.Clock.Now <= since) return;
        _braced = null;
        ShowBlow(hit);
    }

    void ShowBlow(IFighterLook.Hit hit)
    {
        var (isBeaten, weight) = (IsBeaten(hit), WeightOf(hit));
        if (isBeaten) World.After(World.UntilLastBlow, body.Collapse);
        var impact = Impact.Of(weight);
        body.Reaction.Feel(impact, weight, IsOneOfMany);
        // Without it, a light blow would look like none, because the body hides half of what is behind it.
        if (_skill is { } skill && IsPlain(hit) && weight <= ShownAction.HeavyWeight && VFXCore.GetVFXEffect(Impact.EffectOf(skill))?.layer == VFXCore.VFXLayer.Back)
            World.Films.Play("pain", body, MathHelper.Lerp(1.1f, 1.6f, weight), body.Height / 2 + body.HitPlace.Y, body.HitPlace.X);
        HitText.Show(body, hit, _shield);
        World.Shown.Count(body, hit.Damage);
        World.Blows.Strike(body, hit);
        World.Blows.Feel(impact, body);
        if (World.Star is { Striker.IsLeading: true }) World.Blows.Cower(body);
        if (!World.Shown.IsGreat) return;
        World.Blows.Quake(body);
        if (!isBeaten) body.Posture.Hop(240, .5f, somersault: 1);
    }

    /// <summary>Takes the pose that fits the blow.</summary>
    public void Cringe() => body.Reaction.Cringe(body.Part == FighterPart.Suffers ? Impact.Pose : FigurePose.Damaged, WeightOf(_hit));
    public void Recover() => _hit = default;

    /// <summary>Shows one of several blows. The number grows with each; the last one also shows what kind of hit it was.</summary>
    void ShowOneOfSeveral()
    {
        var blows = World.Shown.BlowCount;
        _shown = Math.Min(_shown + 1, blows - 1);
        var damage = _hit.Damage * _shown / blows;
        body.State.LosePart(blows - _shown + 1);
        body.Reaction.Jolt();
        if (damage > 0 && !Fighter.IsHasBuff(Buff.BuffType.Immune)) body.Texts.Count(damage);
        World.Blows.Strike(body, new(damage, Critical: false, Deadly: false, Last: false, null, "", 0));
    }

    /// <summary>Shows another blow of the same attack, if the fighter was hit at all. Each one of an ultimate shows the effects of its skill.</summary>
    public void ShowAnotherBlow()
    {
        if (!IsHit || body.IsDown) return;
        body.Figure.Animation.Play(FigurePose.Damaged);
        if (World.Shown.IsGreat && _skill is { } skill) body.ShowEffects(skill, VFXCore.VFXType.Hit, since: skill.Landing, size: 1.4f);
        else World.Films.Play("hit", body, 1.1f);
        if (!World.Shown.IsLastBlow) ShowOneOfSeveral();
    }

    /// <summary>Shows that a blow was dodged or blocked. A skill that deals no damage hasn't missed.</summary>
    void ShowNoHit(int damage)
    {
        if (damage == SkillProcess.NoDamage) return;
        // Above the head, because other fighters stand beside it.
        body.Texts.ShowNumber("MISS", BattleText.Miss, FighterTexts.WordHeight);
        if (damage == SkillProcess.Miss)
        {
            World.Films.Play("dust", body);
            if (!IsOneOfMany) World.Star?.Striker.Stumble();
            return;
        }
        Parry(holds: false);
        World.Game.Sound.PlaySFX("GAME_GUARD");
    }

    /// <summary>The name of a shield belongs to the number of the blow that it weakens: one text says everything.</summary>
    /// <returns>Whether there is such a number.</returns>
    public bool NameShield(string name)
    {
        if (_hit is not { Damage: > 0, Critical: false, Combo: null } || IsBeaten(_hit)) return false;
        _shield = name;
        return true;
    }

    /// <summary>Shows a shield only where the blow lands, so that it hides no fighter. It breaks if it was good for this blow only.</summary>
    public void Parry(bool holds) => World.Films.Play(holds || Fighter.IsHasBuff(Buff.BuffType.Shield) || Fighter.IsHasBuff(Buff.BuffType.ShieldEx) || Fighter.IsHasBuff(Buff.BuffType.Barrier) ? "parry" : "broken shield",
        body, 1, body.Height / 2 + body.HitPlace.Y, body.HitPlace.X + 46);
}
