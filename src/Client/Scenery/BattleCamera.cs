namespace Dorvane.Client.Scenery;

/// <summary>Turns places of the battlefield into places on the canvas. It comes nearer for a blow, shakes with it, and finds its way back.</summary>
public sealed class BattleCamera
{
    /// <summary>Where feet stand on the canvas when the camera is at rest, and how wide a unit of the field is there.</summary>
    public const float Floor = 762, Unit = 74;

    const float Middle = 560, DepthUnit = 46;

    float _shake, _time, _ground = Floor, _targetGround = Floor;
    Vector2 _jolt;

    public float Zoom { get; private set; } = .94f;
    public float X { get; private set; }

    /// <summary>What it moves toward.</summary>
    public float TargetZoom { get; set; } = 1;
    public float TargetX { get; set; }

    /// <summary>Parts of the way it goes in a second.</summary>
    public float Speed { get; set; } = 5;

    /// <summary>Starts near, and draws back from there.</summary>
    public void Start(float zoom, float speed) => (Zoom, Speed) = (zoom, speed);

    /// <param name="floor">Where feet shall stand on the canvas then.</param>
    public void Look(float x, float zoom, float speed, float floor)
    {
        (TargetX, TargetZoom, Speed) = (x, zoom, speed);
        _targetGround = Middle + (floor - Middle) / zoom;
    }

    /// <summary>A blow throws it forward for a moment.</summary>
    public void Kick(float zoom) => Zoom += zoom;

    /// <summary>Pixels of the first jolt; it dies away in about half a second.</summary>
    public void Shake(float pixels) => _shake = Math.Max(_shake, pixels);

    public void Update(float seconds)
    {
        var share = Ease.Share(Speed, seconds);
        Zoom += (TargetZoom - Zoom) * share;
        X += (TargetX - X) * share;
        _ground += (_targetGround - _ground) * share;
        _time += seconds;
        _shake *= MathF.Exp(-7 * seconds);
        _jolt = _shake < .4f ? Vector2.Zero : new(MathF.Sin(_time * 71) * _shake, MathF.Sin(_time * 57 + 1) * _shake * .7f);
    }

    /// <param name="place">In units of the field, y toward the viewer.</param>
    public Vector2 ToScreen(System.Numerics.Vector2 place) => new(
        Canvas.Width / 2f + (place.X - X) * Unit * Zoom + _jolt.X,
        Middle + (_ground + place.Y * DepthUnit - Middle) * Zoom + _jolt.Y);

    /// <summary>What of an endless sheet of the background the canvas shows.</summary>
    /// <param name="feet">The row of the sheet on which the fighters stand.</param>
    /// <param name="nearness">1 moves with the fighters, less lies further back.</param>
    /// <param name="scroll">Pixels the world has gone by.</param>
    public Rectangle Window(int feet, float nearness, float scroll)
    {
        var zoom = 1 + (Zoom - 1) * nearness;
        var (width, height) = (Canvas.Width / zoom, Canvas.Height / zoom);
        var x = (scroll + X * Unit) * nearness - width / 2 - _jolt.X * nearness;
        var y = feet - _ground + Middle - Middle / zoom - _jolt.Y * nearness;
        return new((int)MathF.Round(x), (int)MathF.Round(y), (int)width, (int)height);
    }
}
