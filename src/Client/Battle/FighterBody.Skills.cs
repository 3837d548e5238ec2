using Dorvane.Art.Figures;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle;

// How a fighter uses a skill, or takes part in one as its target.
public sealed partial class FighterBody
{
    /// <summary>The least distance to a target. Even blows with short arms, such as uppercuts, need some room.</summary>
    const float ShortestReach = 1.8f;

    /// <summary>How long new spirit lights a fighter up.</summary>
    const float ChargeTime = .7f;

    /// <summary>How long a victim takes to recover from a blow.</summary>
    const float ShakenTime = .3f;

    /// <summary>Seconds from a spell to the words that it has failed. If it hasn't, its effects are named by then.</summary>
    const float FailureDelay = .2f;

    static readonly FigurePose[] Blows = [FigurePose.AtkLight, FigurePose.AtkMid, FigurePose.AtkHard];

    SkillCore.Skill? _blow;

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

    /// <summary>Strikes once more, with another pose each time.</summary>
    public void StrikeAgain(float seconds) =>
        _animation.Strike(Blows[(Array.IndexOf(Blows, _animation.Pose) + 1) % Blows.Length], seconds);

    /// <summary>Ends the swing of the current blow, because it lands.</summary>
    public void Land() => _animation.Land();
}
