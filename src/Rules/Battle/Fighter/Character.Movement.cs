using System.Numerics;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Rules.Battle;

public sealed partial class Character
{
    /// <summary>What the body is doing. The battle only goes on once all fighters are back at None.</summary>
    public enum MoveState
    {
        None, ToAttack, ToDamaged, ToCastBuff, ToReceiveBuff, Attacking, Damaging, CastingBuff, ReceivingBuff, ToOriginal, ChangePosition, WalkToFight,
        StepBack, StandWaitToFight, Dying, Death,
    }

    /// <summary>Seconds to glide to the place of an action, and back.</summary>
    public const float GlideTime = .2f;

    const float MoveSpeed = 9, WalkSpeed = 4.3f;

    public MoveState moveState;
    /// <summary>The position now and one step ago. The screen interpolates between them.</summary>
    public Vector2 Position, PreviousPosition;

    /// <summary>How long the pose of an action is held, in seconds.</summary>
    public float attackDurationTime = 1;

    Vector2 _start, _target;
    float _glide, timeMoveState;
    /// <summary>How many blows of team-mates follow this one in a combination.</summary>
    int comboQueue;

    /// <summary>The fighter strikes in a team-mate's combination, which isn't over yet.</summary>
    public bool JoinsCombination => comboQueue > 0;

    /// <summary>The fighter is playing the action that ends its turn.</summary>
    internal bool IsActing { get; private set; }

    Vector2 Home => Field.SlotPoint(side, positionInTeam, size);

    public void Place(bool onField)
    {
        Position = PreviousPosition = Field.SlotPoint(side, positionInTeam, size, onField);
        if (onField) return;
        moveState = player.side == 2 && Core.Kind.IsStage ? MoveState.StandWaitToFight : MoveState.WalkToFight;
        _target = Home;
        Look.SetAnimation(Pose.Walk);
        Core.log?.SaveLogFighter(ID, moveState.ToString());
    }

    /// <summary>Puts the body in another place at once. It walks home from there.</summary>
    internal void StandAt(int place) => Position = PreviousPosition = Field.SlotPoint(side, place, size);

    /// <summary>Walks to the fighter's current place in its team.</summary>
    public void SetUpdatePositionInTeam()
    {
        if (moveState != MoveState.None || Position == Home) return;
        moveState = MoveState.ChangePosition;
        _target = Home;
    }

    void Glide(MoveState state, Vector2 target)
    {
        (moveState, _start, _target, _glide) = (state, Position, target, 0);
        Core.log?.SaveLogFighter(ID, state.ToString());
    }

    void Enter(MoveState state, float hold)
    {
        (moveState, timeMoveState) = (state, hold);
        Core.log?.SaveLogFighter(ID, state.ToString());
    }

    /// <summary>Advances the body by one step.</summary>
    internal void Update(float time)
    {
        PreviousPosition = Position;
        switch (moveState)
        {
            case MoveState.None:
                return;
            case MoveState.ToAttack or MoveState.ToDamaged or MoveState.ToCastBuff or MoveState.ToReceiveBuff or MoveState.ToOriginal:
                _glide += time / GlideTime;
                Position = Vector2.Lerp(_start, _target, Math.Min(1, _glide));
                if (_glide >= 1) Arrive();
                return;
            case MoveState.ChangePosition or MoveState.WalkToFight or MoveState.StandWaitToFight:
                var way = _target - Position;
                var step = (moveState == MoveState.ChangePosition ? MoveSpeed : WalkSpeed) * time;
                if (way.Length() > step) Position += Vector2.Normalize(way) * step;
                else Arrive();
                return;
            case MoveState.Attacking:
                Position.X += Forward * .15f * time;
                break;
            case MoveState.Damaging:
                Position.X -= Forward * .5f * time;
                break;
            case MoveState.StepBack:
                Position.X -= Forward * 1.5f * time;
                break;
        }
        if ((timeMoveState -= time) <= 0) HoldEnds();
    }

    float Forward => side == 1 ? 1 : -1;

    void Arrive()
    {
        Position = _target;
        var arrived = moveState;
        moveState = MoveState.None;
        switch (arrived)
        {
            case MoveState.ToAttack:
                Enter(MoveState.Attacking, attackDurationTime);
                break;
            case MoveState.ToDamaged:
                Enter(MoveState.Damaging, attackDurationTime);
                break;
            case MoveState.ToCastBuff:
                Enter(MoveState.CastingBuff, attackDurationTime);
                break;
            case MoveState.ToReceiveBuff:
                Enter(MoveState.ReceivingBuff, attackDurationTime);
                break;
            case MoveState.ToOriginal:
                ComeHome();
                break;
            case MoveState.ChangePosition:
                if (lastStand && HP == 0) Die();
                break;
            case MoveState.WalkToFight:
                Look.SetAnimation(Pose.Idle);
                break;
            case MoveState.StandWaitToFight:
                Look.SetAnimation(Pose.Idle);
                Core.EnemyArrived();
                break;
        }
    }

    void HoldEnds()
    {
        switch (moveState)
        {
            case MoveState.Attacking or MoveState.StepBack when comboQueue > 0:
                comboQueue--;
                Enter(MoveState.StepBack, 1);
                break;
            case MoveState.Dying:
                moveState = MoveState.Death;
                break;
            case MoveState.Death:
                Death();
                break;
            case MoveState.CastingBuff:
                GoHome();
                // A caster is home at once, so that the next turn follows quickly.
                _glide = 1;
                break;
            default:
                GoHome();
                break;
        }
    }

    void GoHome()
    {
        if (IsActing)
        {
            if (isRaging && SP < 100) ExistRagingMode();
            Core.view.ActionEnded(this);
        }
        Look.SetAnimation(Pose.Idle);
        Glide(MoveState.ToOriginal, Home);
    }

    void ComeHome()
    {
        Core.log?.SaveLogFighter(ID, moveState.ToString());
        attackDurationTime = 1;
        var acted = IsActing;
        IsActing = false;
        if (HP < 1) Die();
        if (acted) Core.EndAction(this);
    }
}
