using Dorvane.Art.Figures;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using Point = System.Numerics.Vector2;

namespace Dorvane.Client.Battle;

// Where a fighter is seen, and how it gets there.
public sealed partial class FighterBody
{
    /// <summary>A way of so many units is leapt, not glided.</summary>
    const float LeapWay = 1.2f;

    /// <summary>As long as a blow flies.</summary>
    const float LungeTime = (FigureMotion.Hit - FigureMotion.Flight) * FigureMotion.BlowSeconds;

    Point _goal, _from;
    float _way = 1, _wayTime = Character.GlideTime, _busy;
    bool _isPlaced;

    /// <summary>What it does in the action of the moment.</summary>
    public FighterPart Part { get; private set; } = FighterPart.None;

    /// <summary>On the field, as the player sees it.</summary>
    public Point Ground { get; private set; }

    /// <summary>Units of the field from its feet to where its blow ends.</summary>
    public float Reach { get; private set; }

    /// <summary>Its blow is on the way, and doesn't fly yet.</summary>
    public bool IsDrawingBack => _animation.IsStriking && _animation.Progress < FigureMotion.Flight;

    /// <summary>How far before its feet a blow ends that hits it. Whoever is hit bends back at once, so that is behind them.</summary>
    public float Depth => (HitPlace.X - .09f * Height) / BattleCamera.Unit;

    /// <summary>The number of its place in the team. A blow that changes it is seen to land first.</summary>
    public int Slot { get; private set; }

    /// <summary>It walks onto the field, and is seen just where the rules have it.</summary>
    public bool IsEntering => Fighter.moveState is Character.MoveState.WalkToFight or Character.MoveState.StandWaitToFight;

    /// <summary>Where it belongs when it doesn't act.</summary>
    public Point HomePlace => IsEntering ? RuledPlace : _world.Seen(Field.SlotPoint(Fighter.side, Slot, Fighter.size));

    Point RuledPlace => _world.Seen(Point.Lerp(Fighter.PreviousPosition, Fighter.Position, _world.Between));

    /// <summary>Takes part in an action, for so many seconds at least.</summary>
    void TakePart(FighterPart part, float seconds)
    {
        if (Part == FighterPart.None || part != FighterPart.None) Part = part;
        _busy = Math.Max(_busy, seconds);
    }

    /// <summary>Once the last blow has fallen and the body has nothing more to show, it goes home. The rules still count their second.</summary>
    void EndPart(float time)
    {
        _busy -= time;
        if (_world.Star is null) Slot = Fighter.positionInTeam;
        if (Part == FighterPart.None || _busy > 0 || FigureMotion.IsBlow(_animation.Pose) || _animation.Pose is FigurePose.Damaged or FigurePose.Taunt) return;
        (Part, _isUnseen, _isHit) = (FighterPart.None, false, false);
    }

    /// <summary>Is here, or on the way here.</summary>
    public void MoveTo(Point goal, float time)
    {
        if (!_isPlaced) (_isPlaced, _goal, Ground) = (true, RuledPlace, RuledPlace);
        // Whoever walks moves by small steps already.
        if (!IsEntering && Point.Distance(goal, _goal) > .01f)
        {
            var isFar = Math.Abs(goal.X - Ground.X) > LeapWay;
            (_from, _way, _wayTime) = (Ground, 0, Part == FighterPart.Strikes && !isFar ? LungeTime : Character.GlideTime);
            if (isFar) LeapOff();
        }
        _goal = goal;
        if (_way < 1 && (_way += time / _wayTime) >= 1 && Part == FighterPart.None) _squash = .1f;
        // A lunge is fastest where the blow lands, every other way where it begins.
        Ground = _way < 1 ? Point.Lerp(_from, goal, _wayTime == LungeTime ? Ease.In(_way) : Ease.Out(_way)) : goal;
    }

    void LeapOff()
    {
        _hop = 0;
        _world.Films.Play("dust", this);
        if (Part == FighterPart.Strikes) _world.Game.Sound.PlaySFX("GAME_LEAP");
    }

    /// <summary>It is the next to act.</summary>
    public void StepForward() => _hop = 0;
}
