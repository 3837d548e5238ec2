using Dorvane.Art.Scenery;

namespace Dorvane.Client.Scenery;

/// <summary>Converts positions on the battlefield to points on the canvas. Zooms in and shakes for attacks, and then returns to its target.</summary>
public sealed class BattleCamera
{
    /// <summary>The height on the canvas at which fighters stand, and the width of a unit of the battlefield, both with the camera at rest.</summary>
    public const float Floor = 762, Unit = 74;

    const float Middle = 560, DepthUnit = 46;

    /// <summary>The most that several kicks together can zoom in, and the least that is always possible.</summary>
    const float MostKick = .32f, LeastKick = .09f;

    float _zoom = .94f, _kick, _mostKick = MostKick, _shake, _time, _ground = Floor, _targetGround = Floor;
    Vector2 _jolt, _thrust;

    public float Zoom => _zoom + _kick;
    public float X { get; private set; }

    /// <summary>The values that the camera moves toward.</summary>
    public float TargetZoom { get; set; } = 1;
    public float TargetX { get; set; }

    /// <summary>How fast the camera approaches its target, per second.</summary>
    public float Speed { get; set; } = 5;

    /// <summary>Starts with this zoom, and moves toward the target from there.</summary>
    public void Start(float zoom, float speed) => (_zoom, Speed) = (zoom, speed);

    /// <param name="floor">The height on the canvas at which the fighters stand then.</param>
    public void Look(float x, float zoom, float speed, float floor)
    {
        (TargetX, TargetZoom, Speed, _mostKick) = (x, zoom, speed, MostKick);
        _targetGround = Middle + (floor - Middle) / zoom;
    }

    /// <summary>Moves the target so that two places of the battlefield and everything between them are visible, even during a kick.</summary>
    public void Include(float left, float right)
    {
        var most = Canvas.Width / ((right - left) * Unit);
        var zoom = Math.Min(TargetZoom, most - LeastKick);
        _mostKick = Math.Min(MostKick, most - zoom);
        // The fighters still stand at the same height on the canvas.
        _targetGround = Middle + (_targetGround - Middle) * TargetZoom / zoom;
        TargetZoom = zoom;
        var half = Canvas.Width / (2 * Unit * (zoom + _mostKick));
        TargetX = Math.Min(Math.Max(TargetX, right - half), left + half);
    }

    /// <summary>Zooms in for a moment, for an attack.</summary>
    public void Kick(float zoom) => _kick = Math.Min(_kick + zoom, _mostKick);

    /// <summary>Starts to shake by this many pixels. Fades within about half a second.</summary>
    public void Shake(float pixels) => _shake = Math.Max(_shake, pixels);

    /// <summary>Pushes the picture by so many pixels. It comes back at once.</summary>
    public void Thrust(Vector2 way) => _thrust = way;

    public void Update(float seconds)
    {
        var share = Ease.Share(Speed, seconds);
        _zoom += (TargetZoom - _zoom) * share;
        _kick -= _kick * share;
        X += (TargetX - X) * share;
        _ground += (_targetGround - _ground) * share;
        _time += seconds;
        _shake *= MathF.Exp(-7 * seconds);
        _thrust *= MathF.Exp(-11 * seconds);
        _jolt = _thrust + (_shake < .4f ? Vector2.Zero : new(MathF.Sin(_time * 71) * _shake, MathF.Sin(_time * 57 + 1) * _shake * .7f));
    }

    /// <param name="place">In units of the battlefield, with y toward the viewer.</param>
    public Vector2 ToScreen(System.Numerics.Vector2 place) => new(
        Canvas.Width / 2f + (place.X - X) * Unit * Zoom + _jolt.X,
        Middle + (_ground + place.Y * DepthUnit - Middle) * Zoom + _jolt.Y);

    /// <summary>The part of an endless background layer that is visible on the canvas.</summary>
    /// <param name="nearness">1 for what moves with the fighters, less for what is further back.</param>
    /// <param name="scroll">The distance the team has walked, in pixels.</param>
    public Rectangle Window(float nearness, float scroll = 0)
    {
        var zoom = 1 + (Zoom - 1) * nearness;
        var (width, height) = (Canvas.Width / zoom, Canvas.Height / zoom);
        var x = (scroll + X * Unit) * nearness - width / 2 - _jolt.X * nearness;
        var y = Backdrop.Feet - _ground + Middle - Middle / zoom - _jolt.Y * nearness;
        return new((int)MathF.Round(x), (int)MathF.Round(y), (int)width, (int)height);
    }
}
