using Dorvane.Art.Figures;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using FieldPoint = System.Numerics.Vector2;
using FighterClass = Dorvane.Rules.Records.Fighter.Class;

namespace Dorvane.Client.Battle;

// Where a fighter is seen, and how it gets there.
public sealed partial class FighterBody
{
    /// <summary>A way of so many units is leapt, not glided.</summary>
    const float LeapWay = 1.2f;

    /// <summary>As long as a blow flies.</summary>
    const float LungeTime = (FigureMotion.Hit - FigureMotion.Flight) * FigureMotion.BlowSeconds;

    /// <summary>The arc in which a blow throws whom it has beaten: seconds, units of the field, pixels, and until it lies after the second time.</summary>
    const float FlightTime = .42f, FlightWay = 1.7f, FlightHeight = 96, FallEnd = 1.45f;

    /// <summary>Half of the room that its bars take, in units of the field.</summary>
    public const float LeastWide = 1.17f;

    /// <summary>How high somebody can leap toward whom he strikes.</summary>
    static readonly float[] Leaps = [18, 70, 130];

    /// <summary>From its back onto its feet.</summary>
    const float RiseTime = .35f;

    FieldPoint _goal, _from;
    float _way = 1, _wayTime = Character.GlideTime, _busy;
    int? _visited;
    int _approach;
    bool _isPlaced;

    /// <summary>What it does in the action of the moment.</summary>
    public FighterPart Part { get; private set; } = FighterPart.None;

    /// <summary>On the field, as the player sees it.</summary>
    public FieldPoint Ground { get; private set; }

    /// <summary>Units of the field from its feet to where its blow ends.</summary>
    public float Reach { get; private set; }

    /// <summary>Units of the field from its feet to the end of what it carries on its back or shoulder, or of its bars.</summary>
    public float Behind => Math.Max(LeastWide, (_animation.Film.Find(FigurePose.Idle, 0)?.FootX ?? 0) * Scale / BattleCamera.Unit);

    /// <summary>The same without capes and tails, which others can hide: a giant has broad shoulders.</summary>
    public float Back => Math.Min(Behind, LeastWide * Math.Max(1, (_animation.Film.Find(FigurePose.Idle, 0)?.FootY ?? 0) * Scale / Tall));

    /// <summary>Units of the field from its feet to its nose or fists, or to the end of its bars.</summary>
    public float Before => Math.Max(LeastWide, _animation.Film.Find(FigurePose.Idle, 0) is { } frame ? (frame.Picture.Width - frame.FootX) * Scale / BattleCamera.Unit : 0);

    /// <summary>How far from the place that the rules keep for it it is seen, for nobody to hide another's face.</summary>
    public FieldPoint Aside { get; set; }

    /// <summary>Its blow is on the way, and doesn't fly yet.</summary>
    public bool IsDrawingBack => _animation.IsStriking && _animation.Progress < FigureMotion.Flight;

    /// <summary>How far before its feet a blow ends that hits it. Whoever is hit bends back at once, so that is behind them.</summary>
    public float Depth => (HitPlace.X - .05f * Height) / BattleCamera.Unit;

    /// <summary>The number of its place in the team. A blow that changes it is seen to land first.</summary>
    public int Slot { get; private set; }

    /// <summary>Takes the place that the rules have given it, once the action of the moment has been seen.</summary>
    public void TakeSlot()
    {
        if (_world.Star is null || !_isPlaced) Slot = _visited ?? Fighter.positionInTeam;
    }

    /// <summary>Stands in another place, only to be seen there, until it is sent to none.</summary>
    public void Visit(int? place) => _visited = place;

    /// <summary>It walks onto the field, and is seen just where the rules have it.</summary>
    public bool IsEntering => Fighter.moveState is Character.MoveState.WalkToFight or Character.MoveState.StandWaitToFight;

    /// <summary>Where it belongs when it doesn't act.</summary>
    public FieldPoint HomePlace => (IsEntering ? RuledPlace : SlotPlace) + Aside;

    /// <summary>Where the rules want it when it doesn't act.</summary>
    public FieldPoint SlotPlace => _world.Seen(Field.SlotPoint(Fighter.side, Slot, Fighter.size));

    FieldPoint RuledPlace => _world.Seen(FieldPoint.Lerp(Fighter.PreviousPosition, Fighter.Position, _world.Between));

    /// <summary>Takes part in an action, for so many seconds at least.</summary>
    void TakePart(FighterPart part, float seconds)
    {
        // Whoever strikes or casts goes on with it, whatever hits it meanwhile.
        if (part is FighterPart.Strikes or FighterPart.Casts || Part is not (FighterPart.Strikes or FighterPart.Casts)) Part = part;
        _busy = Math.Max(_busy, seconds);
    }

    /// <summary>Once the last blow has fallen and the body has nothing more to show, it goes home. The rules still count their second.</summary>
    void EndPart(float time)
    {
        _busy -= time;
        if (Part == FighterPart.None || _busy > 0 || FigureMotion.IsBlow(_animation.Pose) || _animation.Pose is FigurePose.Damaged or FigurePose.Taunt) return;
        (Part, _isWhirling, _isHit) = (FighterPart.None, false, false);
    }

    /// <summary>Is here, or on the way here.</summary>
    public void MoveTo(FieldPoint goal, float time)
    {
        if (!_isPlaced) (_isPlaced, _goal, Ground) = (true, RuledPlace, RuledPlace);
        // Whoever walks moves by small steps already.
        if (!IsEntering && FieldPoint.Distance(goal, _goal) > .01f)
        {
            var isFar = Math.Abs(goal.X - Ground.X) > LeapWay;
            (_from, _way, _wayTime) = (Ground, 0, Part == FighterPart.Strikes && !isFar ? LungeTime : Character.GlideTime);
            if (isFar) LeapOff();
        }
        _goal = goal;
        if (_way < 1 && (_way += time / _wayTime) >= 1 && Part == FighterPart.None) _squash = .1f;
        // A lunge is fastest where the blow lands, every other way where it begins.
        Ground = _way < 1 ? FieldPoint.Lerp(_from, goal, _wayTime == LungeTime ? Ease.In(_way) : Ease.Out(_way)) : goal;
    }

    void LeapOff()
    {
        StepForward();
        _world.Films.Play("dust", this);
        if (Part != FighterPart.Strikes) return;
        // The same skill comes low over the floor, from above, or with a somersault from whoever has learnt that.
        _approach = _world.Vary(_approach, Leaps.Length);
        _hopHeight = Leaps[_approach];
        _flip = _approach > 0 && Fighter.characterType is FighterClass.Acrobat or FighterClass.Stalker ? 1 : 0;
        _world.Game.Sound.PlaySFX("GAME_LEAP");
    }

    /// <summary>A blow has beaten it: backwards through the air, onto the floor, and up from it once more.</summary>
    void FlyOff(float time)
    {
        var before = _fall;
        _fall = Math.Min(FallEnd, _fall + time / FlightTime);
        var way = Ease.Out(Math.Min(1, _fall)) - Ease.Out(Math.Min(1, before));
        // Toward the viewer as well: nobody stands on whoever lies there, and neighbours who fall together don't lie in one row.
        Ground += new FieldPoint((LooksRight ? -1 : 1) * FlightWay, Slot % 2 == 0 ? 1.35f : 1.85f) * way;
        if (before >= 1 || _fall < 1) return;
        _world.Films.Play("dust", this);
        _world.Camera.Shake(9);
    }

    /// <summary>Its bars begin where another one's are, as if both were one.</summary>
    public void TakeOver(FighterBody other) => (_health, _trail) = (other._health, other._trail);

    /// <summary>How high above the floor it is, in a leap or on its back.</summary>
    float Lift => !_isFalling ? _hop < HopTime ? MathF.Sin(_hop / HopTime * MathF.PI) * _hopHeight : 0
        : _fall < 1 ? MathF.Sin(_fall * MathF.PI) * FlightHeight : MathF.Sin((_fall - 1) / (FallEnd - 1) * MathF.PI) * FlightHeight * .16f;

    /// <summary>It is the next to act.</summary>
    public void StepForward() => (_hop, _hopHeight) = (0, HopHeight);
}
