using Dorvane.Art.Figures;
using Dorvane.Rules.Battle;
using FieldPoint = System.Numerics.Vector2;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>Where a fighter is seen on the field, and its ways.</summary>
sealed class Footing(FighterBody body)
{
    /// <summary>Longer ways are leapt, in units of the field. The last step before a blow can be longer.</summary>
    const float LeapWay = 1.2f, LungeWay = Formation.Lunge + .2f;

    /// <summary>A lunge takes as long as the swing of a blow, and the way onto the field longer than any other.</summary>
    public const float LungeTime = (FigureMotion.Hit - FigureMotion.Flight) * FigureMotion.BlowSeconds, CrossingTime = .45f;

    FieldPoint _from;
    Beat _way;
    bool _isPlaced, _isLunge;

    public FieldPoint Ground { get; private set; }

    /// <summary>Where it is on its way to.</summary>
    public FieldPoint Goal { get; private set; }

    /// <summary>The number of the fighter's place in the team, as it is seen. When a blow changes it, this follows later.</summary>
    public int Slot { get; private set; }

    /// <summary>How far the fighter is seen from its place in the rules, so that no face is covered.</summary>
    public FieldPoint Aside { get; set; }

    /// <summary>The place of a fighter outside the fight, who can't be a target. Null for a fighter on the field.</summary>
    public FieldPoint? Elsewhere { get; set; }

    /// <summary>It walks onto the field, and is seen exactly where the rules have it.</summary>
    public bool IsEntering => body.Fighter.moveState is Character.MoveState.WalkToFight or Character.MoveState.StandWaitToFight;

    /// <summary>Where the fighter stands between actions.</summary>
    public FieldPoint Home => (IsEntering ? RuledPlace : SlotPlace) + Aside;

    /// <summary>The same without <see cref="Aside"/>.</summary>
    public FieldPoint SlotPlace => body.World.Seen(Field.SlotPoint(body.Fighter.side, Slot, body.Fighter.size));

    FieldPoint RuledPlace => body.World.Seen(FieldPoint.Lerp(body.Fighter.PreviousPosition, body.Fighter.Position, body.World.Between));

    /// <summary>Updates <see cref="Slot"/> from the rules, once the current action has been seen.</summary>
    public void TakeSlot()
    {
        if (body.World.Star is null || !_isPlaced) Slot = body.Fighter.positionInTeam;
    }

    /// <summary>Stands at a place at once.</summary>
    public void Place(FieldPoint place)
    {
        (_isPlaced, _way) = (true, default);
        Goal = _from = Ground = place;
    }

    /// <summary>Waits outside the picture, on its own side.</summary>
    public void WaitOutside()
    {
        Place(new(body.Away * (Formation.FieldEdge + 2.5f), 0));
        Elsewhere = Ground;
    }

    public void MoveTo(FieldPoint goal)
    {
        if (!_isPlaced) Place(RuledPlace);
        // Walking fighters move in small steps already.
        if (!IsEntering && FieldPoint.Distance(goal, Goal) > .01f) SetOut(goal);
        Goal = goal;
        // A lunge is fastest where the blow lands, every other way where it begins.
        var way = _way.Share(body.Time);
        Ground = FieldPoint.Lerp(_from, goal, _isLunge ? Ease.In(way) : Ease.Out(way));
    }

    void SetOut(FieldPoint goal)
    {
        var strikes = body.Part == FighterPart.Strikes;
        var isFar = Math.Abs(goal.X - Ground.X) > (strikes && !body.Striker.IsDrawingBack ? LungeWay : LeapWay);
        (_from, _isLunge) = (Ground, strikes && !isFar);
        _way = new(body.Time, Elsewhere is not null || Math.Abs(Ground.X) > Formation.FieldEdge ? CrossingTime : _isLunge ? LungeTime : Character.GlideTime);
        if (isFar) body.Striker.LeapOff();
    }

    /// <summary>Flies back from a deadly blow, and toward the viewer, so that no other fighter stands on a fallen one, and neighbours who fall together don't lie in one row.</summary>
    /// <param name="share">The part of the way that is to be made now.</param>
    public void FlyOff(float share) => Ground += new FieldPoint(1.7f * body.Away, Slot % 2 == 0 ? 1.35f : 1.85f) * share;
}
