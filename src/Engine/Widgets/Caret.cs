using Myra.Graphics2D;

namespace Dorvane.Engine.Widgets;

/// <summary>Where the next letter comes. A line of text has more room above its letters than below, and this stands beside the letters.</summary>
sealed class Caret : IImage
{
    const int Wide = 3;

    public Point Size => new(Wide, 0);

    public void Draw(RenderContext context, Rectangle dest, Color color) =>
        context.FillRectangle(new Rectangle(dest.X, dest.Y + dest.Height / 4, Wide, dest.Height), Palette.Paper);
}
