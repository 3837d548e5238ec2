using Dorvane.Art.Figures;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using FieldPoint = System.Numerics.Vector2;
using FighterClass = Dorvane.Rules.Records.Fighter.Class;

namespace Dorvane.Client.Battle;

// The place where a fighter is seen, and its ways.
public sealed partial class FighterBody
{
    /// <summary>Longer ways are leapt, in units of the field. The last step before a blow can be longer.</summary>
    const float LeapWay = 1.2f, LungeWay = Formation.Lunge + .2f;

    /// <summary>A lunge takes as long as the swing of a blow.</summary>
    const float LungeTime = (FigureMotion.Hit - FigureMotion.Flight) * FigureMotion.BlowSeconds;

    /// <summary>The flight of a beaten fighter: its seconds, its length in units of the field, its height in pixels, and when it ends after the second impact.</summary>
    const float FlightTime = .42f, FlightWay = 1.7f, FlightHeight = 96, FallEnd = 1.45f;

    /// <summary>How high a whirlwind lifts a fighter, and how far it swings it to both sides, in pixels.</summary>
    const float StormHeight = 190, StormWay = 74;

    /// <summary>Half of the room that its bars take, in units of the field.</summary>
    public const float LeastWide = 1.17f;

    /// <summary>Creatures lower than this hide no face, in pixels.</summary>
    const float Low = 200;

    /// <summary>How high an attacker can leap toward its target.</summary>
    static readonly float[] Leaps = [18, 70, 130];

    /// <summary>Where fighters wait outside the picture, in units from the middle of the field, and how long the way onto the field takes.</summary>
    const float Outside = Formation.FieldEdge + 2.5f, CrossingTime = .45f;

    /// <summary>From its back onto its feet.</summary>
    const float RiseTime = .35f;

    FieldPoint _goal, _from;
    float _way = 1, _wayTime = Character.GlideTime, _busy, _storm;
    int _approach;
    bool _isPlaced, _isCrossing;

    /// <summary>The fighter loses its turn.</summary>
    public bool IsStaggering => _staggering > 0;

    /// <summary>The fighter's part in the current action.</summary>
    public FighterPart Part { get; private set; } = FighterPart.None;

    /// <summary>The fighter's place on the field, as the player sees it.</summary>
    public FieldPoint Ground { get; private set; }

    /// <summary>Where the middle of the figure is on the field, from left to right. A fighter who falls over lies behind its feet.</summary>
    public float Centre => Ground.X + (LooksRight ? -1 : 1) * (_recoil / _world.Camera.Zoom + Height * .7f * Math.Min(1, _fall)) / BattleCamera.Unit;

    /// <summary>Units of the field from its feet to where its blow ends.</summary>
    public float Reach { get; private set; }

    /// <summary>Units of the field from its feet to the end of what it carries on its back or shoulder or lifts, or of its bars.</summary>
    public float Behind => Math.Max(LeastWide, (IsLifting ? BehindBurden : _animation.Film.Find(FigurePose.Idle, 0)?.FootX ?? 0) * Scale / BattleCamera.Unit);

    /// <summary>The same without capes and tails, which others can hide: a giant has broad shoulders.</summary>
    public float Back => Math.Min(Behind, LeastWide * Math.Max(1, (_animation.Film.Find(FigurePose.Idle, 0)?.FootY ?? 0) * Scale / Tall));

    /// <summary>Units of the field from its feet to its nose or fists, or to the end of its bars.</summary>
    public float Before => Math.Max(LeastWide, _animation.Film.Find(FigurePose.Idle, 0) is { } frame ? (frame.Picture.Width - frame.FootX) * Scale / BattleCamera.Unit : 0);

    /// <summary>The same without the snout of a low creature, which can be before the legs of others.</summary>
    public float Front => IsLow ? Math.Min(Before, LeastWide) : Before;

    /// <summary>A creature over which others are seen.</summary>
    public bool IsLow => (_animation.Film.Find(FigurePose.Idle, 0)?.FootY ?? Tall) * Scale < Low;

    /// <summary>How far the fighter is seen from its place in the rules, so that no face is covered.</summary>
    public FieldPoint Aside { get; set; }

    /// <summary>The fighter draws back for a blow that hasn't started to swing yet.</summary>
    public bool IsDrawingBack => _animation.IsStriking && _animation.Progress < FigureMotion.Flight;

    /// <summary>How far before the fighter's feet a blow ends. That is behind them, because a victim bends back at once.</summary>
    public float Depth => (HitPlace.X - .05f * Height) / BattleCamera.Unit;

    /// <summary>The number of the fighter's place in the team, as it is seen. When a blow changes it, this follows later.</summary>
    public int Slot { get; private set; }

    /// <summary>Updates <see cref="Slot"/> from the rules, once the current action has been seen.</summary>
    public void TakeSlot()
    {
        if (_world.Star is null || !_isPlaced) Slot = Fighter.positionInTeam;
    }

    /// <summary>The fighter walks onto the field, and is seen exactly where the rules have it.</summary>
    public bool IsEntering => Fighter.moveState is Character.MoveState.WalkToFight or Character.MoveState.StandWaitToFight;

    /// <summary>Where the fighter stands between actions.</summary>
    public FieldPoint HomePlace => (IsEntering ? RuledPlace : SlotPlace) + Aside;

    /// <summary>The same without <see cref="Aside"/>.</summary>
    public FieldPoint SlotPlace => _world.Seen(Field.SlotPoint(Fighter.side, Slot, Fighter.size));

    FieldPoint RuledPlace => _world.Seen(FieldPoint.Lerp(Fighter.PreviousPosition, Fighter.Position, _world.Between));

    /// <summary>How far behind the others a fighter passes who makes room for them.</summary>
    const float Detour = 1;

    /// <summary>The fighter comes back from an action. Others make room on its way.</summary>
    bool _returns;

    /// <summary>The fighter leaps past team-mates who act. It passes behind them, and without its bars, so that theirs can be read.</summary>
    bool _givesWay;

    /// <summary>Takes part in an action for at least this many seconds.</summary>
    void TakePart(FighterPart part, float seconds)
    {
        ClearHead();
        // A fighter who strikes or casts goes on with it, even if something hits it meanwhile.
        if (part is FighterPart.Strikes or FighterPart.Casts || Part is not (FighterPart.Strikes or FighterPart.Casts)) Part = part;
        _busy = Math.Max(_busy, seconds);
    }

    /// <summary>All that the fighter does in the current action has been seen.</summary>
    public bool HasPlayed => _busy <= 0 && !FigureMotion.IsBlow(_animation.Pose) && _animation.Pose is not (FigurePose.Damaged or FigurePose.Taunt);

    /// <summary>Ends the fighter's part once everything has been seen. The rules wait another second.</summary>
    public void EndPart()
    {
        if (Part == FighterPart.None || !HasPlayed) return;
        (Part, _isWhirling, _isHit, _returns) = (FighterPart.None, false, false, true);
        ShowHands();
    }

    /// <summary>Moves the fighter toward a place.</summary>
    public void MoveTo(FieldPoint goal, float time)
    {
        if (!_isPlaced) (_isPlaced, _goal, Ground) = (true, RuledPlace, RuledPlace);
        // Whoever walks moves by small steps already.
        if (!IsEntering && FieldPoint.Distance(goal, _goal) > .01f)
        {
            var isFar = Math.Abs(goal.X - Ground.X) > (Part == FighterPart.Strikes && !IsDrawingBack ? LungeWay : LeapWay);
            (_from, _way, _wayTime) = (Ground, 0, _isCrossing ? CrossingTime : Part == FighterPart.Strikes && !isFar ? LungeTime : Character.GlideTime);
            _isCrossing = false;
            _givesWay = isFar && Part == FighterPart.None && !_returns;
            if (isFar) LeapOff();
        }
        _goal = goal;
        if (_way < 1 && (_way += time / _wayTime) >= 1 && Part == FighterPart.None) _squash = .1f;
        // A lunge is fastest where the blow lands, every other way where it begins.
        Ground = _way < 1 ? FieldPoint.Lerp(_from, goal, _wayTime == LungeTime ? Ease.In(_way) : Ease.Out(_way)) : goal;
        if (_way >= 1) (_givesWay, _returns) = (false, false);
        else if (_givesWay) Ground -= new FieldPoint(0, Detour * MathF.Sin(_way * MathF.PI));
    }

    void LeapOff()
    {
        if (!_dives) StepForward();
        _world.Films.Play("dust", this);
        if (Part != FighterPart.Strikes || _dives) return;
        // Attackers vary their leap: low, high, or with a somersault for some classes. For a light blow, they hardly leave the floor.
        _approach = _world.IsLight ? 0 : _world.Vary(_approach, Leaps.Length);
        _hopHeight = Leaps[_approach];
        _flip = _approach > 0 && Fighter.characterType is FighterClass.Acrobat or FighterClass.Stalker ? 1 : 0;
        _world.Game.Sound.PlaySFX("GAME_LEAP");
    }

    /// <summary>Throws a beaten fighter back through the air onto the floor, from which it bounces once.</summary>
    void FlyOff(float time)
    {
        var before = _fall;
        _fall = Math.Min(FallEnd, _fall + time / FlightTime);
        var way = Ease.Out(Math.Min(1, _fall)) - Ease.Out(Math.Min(1, before));
        // Also toward the viewer, so that nobody stands on a fallen fighter, and neighbours who fall together don't lie in one row.
        Ground += new FieldPoint((LooksRight ? -1 : 1) * FlightWay, Slot % 2 == 0 ? 1.35f : 1.85f) * way;
        if (before >= 1 || _fall < 1) return;
        _world.Films.Play("dust", this);
        if (LosesMask) LoseMask();
        if (IsLeader) _world.Thud(this);
        else _world.Camera.Shake(9);
    }

    /// <summary>The place of a fighter who takes no part in the fight yet, or any more, so that nobody can aim at it. Null for a fighter on the field.</summary>
    public FieldPoint? Elsewhere
    {
        get;
        set => (field, _isCrossing) = (value, true);
    }

    /// <summary>Waits outside the picture, on its own side.</summary>
    public void WaitOutside()
    {
        Elsewhere = _goal = Ground = new(LooksRight ? -Outside : Outside, 0);
        (_isPlaced, _way) = (true, 1);
    }

    /// <summary>Storms onto the field, and threatens the others there.</summary>
    public void BreakIn()
    {
        Elsewhere = null;
        _animation.Play(FigurePose.Walk);
        _world.After(CrossingTime, Threaten);
    }

    /// <summary>Leaps out of the fight to a place from which it only watches, and fades there.</summary>
    public void StepBack(FieldPoint place)
    {
        Elsewhere = place;
        _world.After(CrossingTime, () => _leaves = true);
    }

    /// <summary>Gets up from where the fighter has fallen, with a new body and no HP yet. The old body disappears.</summary>
    /// <param name="after">How long it lies there before.</param>
    public void RiseFrom(FighterBody fallen, float after)
    {
        _lies = after;
        (_isPlaced, _fall, _health, _trail) = (true, Math.Min(1, fallen._fall), 0, 0);
        _goal = Ground = fallen.Ground;
        (fallen._leaves, fallen._opacity) = (true, 0);
        _world.Films.Stop(fallen);
    }

    /// <summary>Gets up now, however long it was to lie there.</summary>
    public void GetUp() => _lies = 0;

    /// <summary>Its bars begin where another one's are, as if both were one.</summary>
    public void TakeOver(FighterBody other) => (_health, _trail) = (other._health, other._trail);

    /// <summary>How far a whirlwind has carried the fighter, from 0 to 1.</summary>
    float Carried => _storm <= 0 ? 0 : Ease.Out(Math.Min(1, Math.Min((1 - _storm / Impact.StormTime) * 3, _storm / Impact.StormTime * 4)));

    /// <summary>A whirlwind turns the fighter around in the air, and then drops it.</summary>
    void Whirl(float time)
    {
        if (_storm <= 0 || (_storm -= time) > 0) return;
        _squash = .2f;
        _world.Films.Play("dust", this);
        _world.Camera.Shake(14);
    }

    /// <summary>The height above the floor, in a leap, in a whirlwind or in the fall.</summary>
    public float Lift => _storm > 0 ? Carried * StormHeight : !_isFalling ? Hover + (_hop < _hopTime ? MathF.Sin(_hop / _hopTime * MathF.PI) * _hopHeight : 0)
        : _fall < 1 ? MathF.Sin(_fall * MathF.PI) * FlightHeight : MathF.Sin((_fall - 1) / (FallEnd - 1) * MathF.PI) * FlightHeight * .16f;

    /// <summary>Hops forward.</summary>
    public void StepForward() => Hop(HopHeight);

    void Hop(float height, float seconds = HopTime) => (_hop, _hopHeight, _hopTime) = (0, height, seconds);
}
