namespace Dorvane.Client.Fighters;

/// <summary>A number or word that jumps up from a fighter and fades.</summary>
/// <param name="place">Where the middle of the text starts, from the fighter's feet.</param>
/// <param name="delay">Seconds until it appears.</param>
/// <param name="life">Seconds from then until it has faded.</param>
/// <param name="rise">How far it rises meanwhile.</param>
public sealed class FloatingText(string text, TextStyle style, Vector2 place, float delay, float life, float rise, float scale = 1)
{
    const float Edge = 32, FadeTime = .3f;

    /// <summary>The shortest time for which a text can be read, even if others follow.</summary>
    const float LeastTime = .8f;

    readonly TextLayout _layout = new(text, style, align: TextAlign.Center);
    float _time = -delay, _life = life;

    public string Text => text;

    public bool IsOver => _time > _life;

    /// <summary>Whether its delay is over.</summary>
    public bool IsShown => _time >= 0;

    /// <summary>Its size without the camera's zoom.</summary>
    public Vector2 Size => _layout.Size.ToVector2() * scale;

    /// <summary>Where its middle comes to rest, from the fighter's feet.</summary>
    public Vector2 Place { get => place - new Vector2(0, rise); set => place = value + new Vector2(0, rise); }

    /// <summary>Whether it has been moved to where it covers no other text.</summary>
    public bool IsPlaced { get; set; }

    /// <summary>Whether it says what a single blow has taken.</summary>
    public bool IsNumber { get; init; }

    /// <summary>Whether it stays for its full time, even if others follow.</summary>
    public bool Stays { get; init; }

    public void Update(float seconds) => _time += seconds;

    /// <summary>Fades early, to make room for the next text.</summary>
    public void End()
    {
        if (!Stays) _life = Math.Min(_life, Math.Max(LeastTime, _time + FadeTime));
    }

    /// <summary>Fades at once.</summary>
    public void Fade() => _life = Math.Min(_life, _time + FadeTime);

    /// <param name="origin">The fighter's feet.</param>
    /// <param name="room">The share of its height above the feet that there is room for.</param>
    /// <param name="ceiling">Where the canvas is free, from the top.</param>
    /// <param name="notice">Other words on the screen, which stay readable.</param>
    public void Draw(TextPainter painter, Vector2 origin, float zoom, float room = 1, float ceiling = 0, Rectangle notice = default)
    {
        if (!IsShown) return;
        // It pops up too large and shrinks to its size, and rises ever more slowly.
        var grown = _time < .12f ? .4f + _time / .12f * .9f : _time < .22f ? 1.3f - (_time - .12f) * 3 : 1;
        grown *= scale;
        var opacity = Math.Clamp((_life - _time) / FadeTime, 0, 1);
        var up = rise * (1 - MathF.Exp(-4 * _time));
        var size = _layout.Size.ToVector2() * grown * zoom;
        var corner = origin + new Vector2(place.X, (place.Y - up) * room) * zoom - size / 2;
        // Keep the text on the screen when the fighter stands at its edge.
        if (origin.X > 0 && origin.X < Canvas.Width) corner.X = Math.Clamp(corner.X, Edge, Math.Max(Edge, Canvas.Width - Edge - size.X));
        corner.Y = Math.Max(corner.Y, ceiling);
        if (notice.Intersects(new(corner.ToPoint(), size.ToPoint()))) corner.Y = notice.Bottom;
        _layout.Draw(painter, corner, opacity, grown * zoom);
    }
}
