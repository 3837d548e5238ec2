namespace Dorvane.Client.Fighters;

/// <summary>A number or word that jumps up from a fighter and fades.</summary>
public sealed class FloatingText(string text, TextStyle style, Vector2 place, float delay, float life, float rise, float scale = 1)
{
    const float Edge = 12;

    readonly TextLayout _layout = new(text, style, align: TextAlign.Center);
    float _time = -delay;

    public bool IsOver => _time > life;

    public void Update(float seconds) => _time += seconds;

    /// <param name="painter">Draws letters.</param>
    /// <param name="origin">The fighter's feet.</param>
    /// <param name="zoom">How near the camera is.</param>
    /// <param name="room">The share of its height that there is room for.</param>
    public void Draw(TextPainter painter, Vector2 origin, float zoom, float room = 1)
    {
        if (_time < 0) return;
        // Quickly too large, then its own size; up fast, then slower.
        var grown = _time < .12f ? .4f + _time / .12f * .9f : _time < .22f ? 1.3f - (_time - .12f) * 3 : 1;
        grown *= scale;
        var opacity = Math.Clamp((life - _time) / .3f, 0, 1);
        var up = rise * (1 - MathF.Exp(-4 * _time));
        var size = _layout.Size.ToVector2() * grown * zoom;
        var corner = origin + new Vector2(place.X, (place.Y - up) * room) * zoom - size / 2;
        // Whoever stands at the edge can be read too.
        if (origin.X > 0 && origin.X < Canvas.Width) corner.X = Math.Clamp(corner.X, Edge, Math.Max(Edge, Canvas.Width - Edge - size.X));
        _layout.Draw(painter, corner, opacity, grown * zoom);
    }
}
