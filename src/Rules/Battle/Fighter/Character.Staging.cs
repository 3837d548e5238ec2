using System.Numerics;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Rules.Battle;

public sealed partial class Character
{
    /// <summary>The current attack has hit no target.</summary>
    internal bool isAttackMissed;

    void Act(SkillCore.Skill skill, ActionKind kind, int hits)
    {
        IsActing = true;
        previousUsedSkill = skill;
        Core.view.ActionStarted(this, new(skill, kind, hits));
    }

    /// <summary>Moves to where the skill is used. Its sound plays when it lands.</summary>
    void SetOut(SkillCore.Skill skill, MoveState state, Vector2 place)
    {
        Look.ShowSkill(skill, received: false);
        Glide(state, place);
        Core.clock.After(this, skill.Landing, () =>
        {
            Core.sound.PlaySFXFromPath(isAttackMissed ? "GAME_MISS" : SoundOf(skill));
            isAttackMissed = false;
        });
    }

    /// <summary>An edited skill may have no sound of its own.</summary>
    static string SoundOf(SkillCore.Skill skill) => skill.soundID.Length > 0 ? skill.soundID : "GAME_ROCKTHROWING";

    /// <summary>Plays the gesture of a skill that brings in another fighter. The user stays in its place.</summary>
    public void Call(SkillCore.Skill skill)
    {
        previousUsedSkill = skill;
        Look.SetAnimation(Pose.Taunt);
        Core.sound.PlaySFXFromPath(SoundOf(skill));
    }

    /// <summary>Steps up to the enemy and strikes.</summary>
    public void Attack(SkillCore.Skill skill)
    {
        Act(skill, ActionKind.Attack, 1);
        SetOut(skill, MoveState.ToAttack, Field.AttackPoint(side, size));
    }

    public void CastBuff(SkillCore.Skill skill)
    {
        Act(skill, ActionKind.Cast, 1);
        SetOut(skill, MoveState.ToCastBuff, skill.useOnSide == SkillCore.SideName.Enemy ? Field.CastPoint(side, size) : Field.DamagePoint(side, positionInTeam, size));
    }

    public void ReceiveBuff(SkillCore.Skill skill)
    {
        if (moveState is MoveState.Dying or MoveState.Death || IsActing) return;
        if (skill.useOnSide == SkillCore.SideName.Enemy) Look.SetAnimation(Pose.Damaged, skill.Landing);
        else Look.SetAnimation(Pose.Idle);
        Look.ShowSkill(skill, received: true);
        Glide(MoveState.ToReceiveBuff, Field.DamagePoint(side, positionInTeam, size));
    }

    public void ReceiveBuffWithDelay(SkillCore.Skill skill, float delay) => Core.clock.After(this, delay, () => ReceiveBuff(skill));

    /// <summary>One blow of a team combination. Only the last one, by the fighter whose turn it is, ends the turn.</summary>
    public void AttackCombo(SkillCore.Skill skill, int queue, int maxQueue)
    {
        if (queue == maxQueue) Act(skill, ActionKind.Combination, maxQueue);
        else previousUsedSkill = skill;
        Look.SetAnimation(Pose.Taunt);
        comboQueue = maxQueue - queue;
        Core.clock.After(this, ActionShow.SetsOut(queue), () => SetOut(skill, MoveState.ToAttack, Field.AttackPoint(side, 1)));
    }

    public void StagingUltimateMove(SkillCore.Skill skill, int receivers)
    {
        Act(skill, ActionKind.Ultimate, skill.hitCount < 1 ? receivers : skill.hitCount);
        ExistRagingMode();
        Look.SetAnimation(skill.skillAttackType == SkillCore.SkillAttackType.CastBuff || skill.isSuperMoveIdleStaging ? Pose.OneFrameIdle : Pose.Taunt);
        Core.clock.After(this, 1, () =>
        {
            Core.sound.PlaySFX("GAME_TURNSTART");
            if (skill.isEarlyVfx) Look.GatherForce(skill);
        });
        Core.clock.After(this, ActionShow.Announcement, () =>
        {
            attackDurationTime = skill.fxDuration;
            SetOut(skill, MoveState.ToAttack, skill.useOnSide != SkillCore.SideName.Enemy ? Field.DamagePoint(side, positionInTeam, size)
                : skill.skillAttackType == SkillCore.SkillAttackType.CastBuff ? Field.CastPoint(side, size) : Field.AttackPoint(side, size));
        });
    }
}
