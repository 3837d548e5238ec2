using Dorvane.Art.Effects;
using Dorvane.Engine.Pictures;
using Myra.Graphics2D;

namespace Dorvane.Client.Fighters;

/// <summary>A drawn effect around a figure between widgets.</summary>
sealed class FigureLight(GameHost game, string name, bool loops)
{
    /// <summary>The middle of a body, in pixels of the effect. Effects that don't stand on the floor are there.</summary>
    const float Middle = 111;

    readonly EffectSheet _film = Effects.Find(name)!;
    readonly string _key = "light " + name;
    readonly double _start = game.Clock.Now;

    public Color Color { get; init; } = Color.White;
    public bool IsMirrored { get; init; }

    /// <summary>Draws an effect before it is needed: one that plays once must not miss its beginning.</summary>
    public static Task Prepare(GameHost game, string name) => game.Pictures.Prepare("light " + name, Effects.Find(name)!.Render);

    public bool IsOver => !loops && game.Clock.Now - _start >= _film.Seconds;

    /// <param name="room">How wide it may be.</param>
    public void Draw(RenderContext context, Vector2 feet, float size, float room = float.MaxValue)
    {
        var width = Math.Min(_film.Width * size, room);
        var height = _film.Anchor.Y + (_film.Anchor.Y > _film.Height * .6f ? 0 : Middle);
        Fill(context, new((int)(feet.X - width / 2), (int)(feet.Y - height * size), (int)width, (int)(_film.Height * size)));
    }

    public void Fill(RenderContext context, Rectangle place)
    {
        if (game.Pictures.Request(_key, _film.Render) is not { } sheet) return;
        var frame = _film[(int)((game.Clock.Now - _start) / _film.Seconds * _film.Frames) % _film.Frames];
        context.DrawSmooth(sheet, place, IsMirrored ? new(frame.Right, frame.Top, -frame.Width, frame.Height)
            : new Rectangle(frame.Left, frame.Top, frame.Width, frame.Height), Color);
    }
}
