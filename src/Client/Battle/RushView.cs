using Dorvane.Art.Effects;
using Dorvane.Engine.Pictures;
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

/// <summary>Lines that stream past without end.</summary>
sealed class RushView(PictureLibrary pictures) : Widget
{
    const int TileWidth = 1024, TileHeight = 340;

    public Color Color { private get; set; }

    /// <summary>How far the lines have flown to the right. Less than 0 goes to the left.</summary>
    public float Way { private get; set; }

    /// <summary>How much longer and thicker than usual the lines are.</summary>
    public float Size { private get; init; } = 1;

    public override void InternalRender(RenderContext context)
    {
        if (pictures.Request("rush lines", static () => Rush.Lines(TileWidth, TileHeight)) is not { } lines) return;
        var (place, step) = (ActualBounds, TileWidth * Size);
        var scale = new Vector2(Size, place.Height / (float)TileHeight);
        var area = lines.Area(isMirrored: Way < 0);
        for (var x = place.Left - step + (Way % step + step) % step; x < place.Right; x += step)
            context.DrawSmooth(lines, new Vector2(x, place.Top), area, Color, scale);
    }
}
