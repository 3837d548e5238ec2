using Myra.Graphics2D;

namespace Dorvane.Engine.Widgets;

/// <summary>The text cursor. Lines have more room above the letters than below, so it is moved down to stand beside them.</summary>
sealed class Caret : IImage
{
    const int Wide = 3;

    public Point Size => new(Wide, 0);

    public void Draw(RenderContext context, Rectangle dest, Color color) =>
        context.FillRectangle(new Rectangle(dest.X, dest.Y + dest.Height / 4, Wide, dest.Height), Palette.Paper);
}
