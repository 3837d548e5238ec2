using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Fighters;

/// <summary>A number or word that jumps up from a fighter and fades.</summary>
/// <param name="place">Where the middle of the text starts, from the fighter's feet.</param>
/// <param name="delay">Seconds until it appears.</param>
/// <param name="life">Seconds from then until it has faded.</param>
/// <param name="rise">How far it rises meanwhile.</param>
public sealed class FloatingText(string text, TextStyle style, Vector2 place, float delay, float life, float rise, float scale = 1)
{
    const float Edge = 32, FadeTime = .3f;
    const int PlateEdge = 14;

    /// <summary>The shortest time for which a text can be read, even if others follow.</summary>
    const float LeastTime = .8f;

    /// <summary>How long a text waits for room, and the time until it looks again.</summary>
    const float LongestWait = .9f, Moment = .001f;

    readonly TextLayout _layout = new(text, style, align: TextAlign.Center);
    float _time = -delay, _life = life, _rise = rise, _waited;

    public string Text => text;

    public bool IsOver => _time > _life;

    /// <summary>Whether its delay is over.</summary>
    public bool IsShown => _time >= 0;

    /// <summary>Its size without the camera's zoom.</summary>
    public Vector2 Size => _layout.Size.ToVector2() * scale;

    /// <summary>Where its middle comes to rest, from the fighter's feet.</summary>
    public Vector2 Place { get; private set; } = place - new Vector2(0, rise);

    /// <summary>Whether it has got a place where it covers no other text.</summary>
    public bool IsPlaced { get; private set; }

    /// <summary>Whether it is the damage of a single attack.</summary>
    public bool IsNumber { get; init; }

    /// <summary>Whether it stays for its full time, even if others follow.</summary>
    public bool Stays { get; init; }

    /// <summary>Words need a dark ground before neon signs. Numbers are large enough without it.</summary>
    public bool HasPlate => style.Face == FontFace.Title;

    public void Update(float seconds) => _time += seconds;

    /// <param name="rises">Otherwise it appears at its place, because it would come out of another text.</param>
    public void Settle(Vector2 middle, bool rises)
    {
        (Place, IsPlaced) = (middle, true);
        if (!rises) _rise = 0;
    }

    /// <summary>Lets a text that is due wait for another moment. False if it has waited long enough.</summary>
    public bool Wait()
    {
        if (_waited > LongestWait) return false;
        _waited += _time;
        _time = -Moment;
        return true;
    }

    /// <summary>Fades early, to make room for the next text.</summary>
    public void End()
    {
        if (!Stays) _life = Math.Min(_life, Math.Max(LeastTime, _time + FadeTime));
    }

    /// <summary>Makes room for an announcement: a number at once, and words as soon as they could be read.</summary>
    public void GiveWay() => _life = Math.Min(_life, Math.Max(IsNumber ? 0 : LeastTime, _time + FadeTime));

    /// <summary>Whether it is fading. It stays where it is then.</summary>
    public bool IsLeaving => _time > _life - FadeTime;

    /// <summary>How far it has stepped down on the canvas to make room for an announcement.</summary>
    public int Down { get; set; }

    /// <summary>Fades at once.</summary>
    public void Fade() => _life = Math.Min(_life, _time + FadeTime);

    /// <summary>Disappears without fading.</summary>
    public void Drop() => _life = 0;

    /// <summary>Where it is on the canvas once it has risen.</summary>
    /// <param name="origin">The fighter's feet.</param>
    public Rectangle FindRest(Vector2 origin, float zoom) =>
        new(new Vector2(KeepInView(origin.X + Place.X * zoom, Size.X * zoom) - Size.X / 2 * zoom, origin.Y + (Place.Y - Size.Y / 2) * zoom).ToPoint(), (Size * zoom).ToPoint());

    /// <summary>Moves the middle of a text so that all of it is on the canvas. Texts that are completely outside stay there.</summary>
    public static float KeepInView(float middle, float width)
    {
        var half = width / 2;
        return middle + half <= 0 || middle - half >= Canvas.Width ? middle : Math.Clamp(middle, Edge + half, Math.Max(Edge + half, Canvas.Width - Edge - half));
    }

    /// <param name="origin">The fighter's feet.</param>
    public void Draw(TextPainter painter, Vector2 origin, float zoom)
    {
        if (!IsShown) return;
        var (corner, _, grown) = FindNow(origin, zoom);
        _layout.Draw(painter, corner, Opacity, grown);
    }

    /// <summary>Draws the ground of words, which comes before the words.</summary>
    /// <inheritdoc cref="Draw"/>
    public void DrawPlate(SpriteBatch sprites, SmoothFrame plate, Vector2 origin, float zoom)
    {
        if (!IsShown || !HasPlate) return;
        var (corner, size, grown) = FindNow(origin, zoom);
        // The outline moves the letters to the right, so the ground has to follow.
        plate.Draw(sprites, new((int)(corner.X + style.Outline * grown) - PlateEdge, (int)corner.Y, (int)size.X + 2 * PlateEdge, (int)size.Y), Color.White * Opacity);
    }

    float Opacity => Math.Clamp((_life - _time) / FadeTime, 0, 1);

    (Vector2 Corner, Vector2 Size, float Scale) FindNow(Vector2 origin, float zoom)
    {
        // It pops up too large and shrinks to its size, and rises ever more slowly.
        var grown = _time < .12f ? .4f + _time / .12f * .9f : _time < .22f ? 1.3f - (_time - .12f) * 3 : 1;
        grown *= scale;
        var below = _rise * MathF.Exp(-4 * _time);
        var size = _layout.Size.ToVector2() * grown * zoom;
        var corner = origin + (Place + new Vector2(0, below)) * zoom - size / 2;
        corner.X = KeepInView(origin.X + Place.X * zoom, size.X) - size.X / 2;
        return (corner, size, grown * zoom);
    }
}
