namespace Dorvane.Client.Fighters;

/// <summary>A number or word that jumps up from a fighter and fades.</summary>
/// <param name="text">What is to be read.</param>
/// <param name="style">How.</param>
/// <param name="place">Of its middle, from the fighter's feet.</param>
/// <param name="delay">Seconds until it comes.</param>
/// <param name="life">Seconds that it stays.</param>
/// <param name="rise">How far it climbs meanwhile.</param>
/// <param name="scale">How large it is.</param>
public sealed class FloatingText(string text, TextStyle style, Vector2 place, float delay, float life, float rise, float scale = 1)
{
    const float Edge = 12, FadeTime = .3f;

    /// <summary>Nothing is shorter to be read, whatever comes next.</summary>
    const float LeastTime = .8f;

    readonly TextLayout _layout = new(text, style, align: TextAlign.Center);
    float _time = -delay, _life = life;

    public bool IsOver => _time > _life;

    /// <summary>It can be read.</summary>
    public bool IsShown => _time >= 0;

    /// <summary>Of the letters, before the camera comes near.</summary>
    public Vector2 Size => _layout.Size.ToVector2() * scale;

    /// <summary>Where its middle comes to rest, from the fighter's feet.</summary>
    public Vector2 Place { get => place - new Vector2(0, rise); set => place = value + new Vector2(0, rise); }

    /// <summary>It has a place where nothing else can be read.</summary>
    public bool IsPlaced { get; set; }

    /// <summary>It is read to its end, whatever comes next.</summary>
    public bool Stays { get; init; }

    public void Update(float seconds) => _time += seconds;

    /// <summary>Something else wants to be read.</summary>
    public void End()
    {
        if (!Stays) _life = Math.Min(_life, Math.Max(LeastTime, _time + FadeTime));
    }

    /// <param name="painter">Draws letters.</param>
    /// <param name="origin">The fighter's feet.</param>
    /// <param name="zoom">How near the camera is.</param>
    /// <param name="room">The share of its height that there is room for.</param>
    public void Draw(TextPainter painter, Vector2 origin, float zoom, float room = 1)
    {
        if (!IsShown) return;
        // Quickly too large, then its own size; up fast, then slower.
        var grown = _time < .12f ? .4f + _time / .12f * .9f : _time < .22f ? 1.3f - (_time - .12f) * 3 : 1;
        grown *= scale;
        var opacity = Math.Clamp((_life - _time) / FadeTime, 0, 1);
        var up = rise * (1 - MathF.Exp(-4 * _time));
        var size = _layout.Size.ToVector2() * grown * zoom;
        var corner = origin + new Vector2(place.X, (place.Y - up) * room) * zoom - size / 2;
        // Whoever stands at the edge can be read too.
        if (origin.X > 0 && origin.X < Canvas.Width) corner.X = Math.Clamp(corner.X, Edge, Math.Max(Edge, Canvas.Width - Edge - size.X));
        _layout.Draw(painter, corner, opacity, grown * zoom);
    }
}
