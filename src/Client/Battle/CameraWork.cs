using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>What the camera shows: all fighters between two actions, and blows and falls from near.</summary>
public sealed class CameraWork(BattleWorld world)
{
    /// <summary>The height of the fighters' feet on the canvas: above the panel with room for all icons, without the panel, and during an action.</summary>
    const float FloorOverPanel = 714, FreeFloor = 842, NearFloor = 892;

    /// <summary>How near the camera comes while the player chooses.</summary>
    public const float AskingZoom = 1.24f;

    /// <summary>How far the camera goes to one side when a team takes more room than the other.</summary>
    const float MostAside = 1;

    /// <summary>The room that a fighter and its bars need to each side, in units of the field.</summary>
    const float Elbow = 1.45f;

    /// <summary>The additional room for a fighter who is driven back, and how far from the middle a striker can stand.</summary>
    const float PushRoom = 1, StrikerPlace = 4.2f;

    /// <summary>How far the camera goes back for capes and tails at the edge, and for something huge that a fighter lifts there.</summary>
    const float LeastZoom = .95f, ZoomForBurden = .82f;

    /// <summary>The camera's places during a blow, of which one is drawn each time.</summary>
    static readonly (float X, float Zoom)[] Views = [(.3f, 1.45f), (.7f, 1.58f), (0, 1.36f)];

    /// <summary>The zoom on a blow that is hardly more than light.</summary>
    const float MiddlingZoom = 1.16f;

    int _view;
    bool _isWide = true;
    float _lingering;
    FighterBody? _fallen;

    /// <summary>How near the camera comes while the player chooses. The lesson needs room for words over the heads.</summary>
    public float MostZoom { private get; set; } = AskingZoom;

    /// <summary>The camera doesn't move between two blows, because the player is reading.</summary>
    public bool IsSteady { private get; set; }

    public void Update(float seconds)
    {
        _lingering -= seconds;
        if (world.Moments.Boss is { } boss) ShowBoss(boss);
        else if (_isWide && _lingering <= 0 && (!world.IsRushed || world.Triumph is not null)) ShowAll();
        FollowFall();
        KeepActors();
    }

    /// <summary>Shows a place of the field until <see cref="GoBack"/>.</summary>
    public void Look(float x, float zoom, float speed, float floor = NearFloor)
    {
        _isWide = false;
        world.Camera.Look(x, zoom, speed, floor);
    }

    /// <summary>Keeps the picture until <see cref="GoBack"/>.</summary>
    public void Stay() => _isWide = false;

    /// <summary>Shows all fighters again.</summary>
    public void GoBack() => (_isWide, world.Camera.Speed) = (true, 4.5f);

    /// <summary>Doesn't go back for so many seconds.</summary>
    public void Linger(float seconds) => _lingering = seconds;

    /// <summary>Follows a falling fighter for so many seconds.</summary>
    public void Follow(FighterBody fallen, float seconds) => (_fallen, _lingering) = (fallen, seconds);

    /// <summary>Goes near to a blow.</summary>
    /// <param name="weight">From 0 to 1, for the heaviest.</param>
    public void Approach(FighterBody striker, float weight)
    {
        if (!world.IsRushed) _view = world.Vary(_view, Views.Length);
        var (x, zoom) = ((world.IsOwn(striker.Fighter) ? 1 : -1) * Views[_view].X, MathHelper.Lerp(MiddlingZoom, Views[_view].Zoom, weight));
        if (!striker.IsLifting)
        {
            // While another fighter takes aim, the camera stays where it is, so that the player keeps sight of the threat.
            if (!world.Bodies.Any(static body => body.IsLifting)) Look(x, zoom, 8);
            return;
        }
        Look(0, Math.Min(MiddlingZoom, (NearFloor - 96) / (striker.Height + FighterBody.LeaderLeap)), 8);
        world.After(world.UntilLanding, () =>
        {
            if (world.Star == striker) Look(x, zoom, 16);
        });
    }

    /// <summary>Keeps all fighters in the picture who strike or help, or are hit or helped.</summary>
    void KeepActors()
    {
        var (left, right) = (float.MaxValue, float.MinValue);
        foreach (var body in world.Bodies)
        {
            if (!body.IsActing || body.HasLeft) continue;
            // A striker only draws back for a moment.
            var (x, behind) = body.Part == FighterPart.Strikes ? (body.Away * StrikerPlace, Elbow)
                : (body.IsDown ? body.Centre : body.Footing.Goal.X, Math.Max(Elbow, body.Figure.Behind) + PushRoom);
            (left, right) = (Math.Min(left, x - (body.LooksRight ? behind : Elbow)), Math.Max(right, x + (body.LooksRight ? Elbow : behind)));
        }
        if (left < right) world.Camera.Include(left, right);
    }

    /// <summary>Keeps the camera on the boss that is introduced, wherever it goes: the whole figure, with its cape or tail, between its name and its words.</summary>
    void ShowBoss(FighterBody boss)
    {
        var aside = (boss.Figure.Behind - boss.Figure.Before) / 2;
        world.Camera.Look(boss.Ground.X + (boss.LooksRight ? -aside : aside), Math.Min(1.9f, 580 / boss.Height), 6, 968);
    }

    /// <summary>Shows all fighters as large as the canvas allows.</summary>
    void ShowAll()
    {
        var isReading = world.IsAsking || IsSteady;
        var leastZoom = world.Bodies.Any(static body => body.IsLifting) ? ZoomForBurden : LeastZoom;
        var (left, right) = FindEdges(isReading, leastZoom);
        if (isReading) ShowSteadily(left, right, leastZoom);
        else if (world.Planned.Targets is { Count: > 0 } targets && world.Turns.Threat is { } striker) ShowPlan(striker, targets);
        else ShowNext(left, right, leastZoom);
    }

    /// <summary>The part of the field that all fighters need, in units from its middle.</summary>
    (float Left, float Right) FindEdges(bool isReading, float leastZoom)
    {
        // What the camera can show, from the middle of the field.
        var pictureEdge = Canvas.Width / (2 * BattleCamera.Unit * leastZoom);
        float left = -2 - Elbow, right = 2 + Elbow;
        foreach (var body in world.Bodies)
        {
            if (body.HasLeft) continue;
            // Capes and hammers get more room. A fallen fighter lies far behind its place.
            var x = body.IsDown && !isReading ? body.Centre : world.PlaceOf(body.Fighter).X;
            // The camera can go aside for what a fighter lifts.
            var furthest = pictureEdge + (body.IsLifting ? MostAside : 0);
            var edge = Math.Clamp(x + Math.Sign(x) * Math.Max(Elbow, body.Figure.Behind), -furthest, furthest);
            (left, right) = (Math.Min(left, edge), Math.Max(right, edge));
        }
        return (left, right);
    }

    /// <summary>The player always finds the fighters in the same places, in each turn and however many are left.</summary>
    void ShowSteadily(float left, float right, float leastZoom)
    {
        var middle = Math.Clamp((left + right) / 2, -MostAside, MostAside);
        var half = Math.Max(right - middle, middle - left);
        // What a fighter lifts is seen whole, below the top row.
        var mostZoom = world.Bodies.Where(static body => body.IsLifting)
            .Aggregate(MostZoom, static (most, body) => Math.Min(most, (FloorOverPanel - BattleStatus.Bottom) / Math.Max(1, body.Figure.LiftedHeight)));
        world.Camera.Look(middle, Math.Min(mostZoom, Math.Max(leastZoom, Canvas.Width / (2 * half * BattleCamera.Unit))), 8, FloorOverPanel);
    }

    /// <summary>Slowly moves closer to the attacker and the targets of the planned action, and keeps them all in the picture.</summary>
    void ShowPlan(Character striker, IReadOnlyList<FighterBody> targets)
    {
        var (left, right) = (world.PlaceOf(striker).X - Elbow, world.PlaceOf(striker).X + Elbow);
        foreach (var body in targets) (left, right) = (Math.Min(left, body.Ground.X - Elbow), Math.Max(right, body.Ground.X + Elbow));
        world.Camera.Look((left + right) / 2, Math.Clamp(Canvas.Width / ((right - left) * BattleCamera.Unit), 1, 1.34f), 2.4f, FreeFloor);
    }

    /// <summary>Gives the spare room to the side of the fighter whose turn it is.</summary>
    void ShowNext(float left, float right, float leastZoom)
    {
        var (middle, zoom) = ((left + right) / 2, Math.Clamp(Canvas.Width / ((right - left) * BattleCamera.Unit), leastZoom, 1.3f));
        var room = Math.Max(0, Canvas.Width / (zoom * BattleCamera.Unit) - (right - left) - Elbow) / 2;
        if ((world.Turns.Next ?? world.Turns.Current) is { } fighter) middle += Math.Clamp(world.PlaceOf(fighter).X / 2 - middle, -room, room);
        world.Camera.Look(middle, zoom, world.Camera.Speed, FreeFloor);
    }

    /// <summary>Keeps a falling leader in the picture until it has lain for a moment, with the winner beside it if that was the last enemy and there is room for both. When one of the player's fighters falls, the others stay in the picture.</summary>
    void FollowFall()
    {
        if (world.IsClosed || _lingering <= 0) _fallen = null;
        if (_fallen is not { IsDown: true } fallen) return;
        var (x, zoom) = (fallen.LooksRight ? fallen.Centre / 2 : fallen.Centre, 1.4f);
        if (!fallen.LooksRight && world.Triumph is not null && world.Knockouts.LastStriker is { } striker && world.Find(striker) is { Ground.X: var winner })
        {
            var near = Canvas.Width / ((Math.Abs(x - winner) + 8 * Elbow) * BattleCamera.Unit);
            if (near >= 1.2f) (x, zoom) = (MathHelper.Lerp(winner, x, .7f), Math.Min(near, zoom));
        }
        world.Camera.Look(x, zoom, 8, floor: 715);
    }
}
