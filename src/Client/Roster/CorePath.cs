using Myra.Graphics2D;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Roster;

/// <summary>The lines between the cores of the core tree. The path that the fighter has taken is lit.</summary>
sealed class CorePath : Widget
{
    const int Thick = 8;

    static readonly SolidBrush Lit = new(new Color(179, 204, 222)), Dark = new(new Color(13, 14, 25));

    readonly List<Rectangle> _dark = [], _lit = [];

    /// <summary>Connects two cores of neighbouring columns.</summary>
    public void Join(Point from, Point to, bool isLit)
    {
        var middle = (from.X + to.X) / 2;
        var lines = isLit ? _lit : _dark;
        lines.Add(new(from.X, from.Y - Thick / 2, middle - from.X + Thick / 2, Thick));
        lines.Add(new(middle - Thick / 2, Math.Min(from.Y, to.Y) - Thick / 2, Thick, Math.Abs(to.Y - from.Y) + Thick));
        lines.Add(new(middle - Thick / 2, to.Y - Thick / 2, to.X - middle + Thick / 2, Thick));
    }

    public override void InternalRender(RenderContext context)
    {
        Draw(_dark, Dark);
        Draw(_lit, Lit);

        void Draw(List<Rectangle> lines, SolidBrush brush)
        {
            foreach (var line in lines) brush.Draw(context, line with { X = line.X + ActualBounds.X, Y = line.Y + ActualBounds.Y }, Color.White);
        }
    }
}
