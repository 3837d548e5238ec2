namespace Dorvane.Art.Scenery;

/// <summary>People who watch a fight. Each is drawn twice into a cell of the layer: at ease, and below that cheering.</summary>
/// <param name="Wide">The width of a cell.</param>
/// <param name="High">Its height.</param>
/// <param name="Above">The room over their heads for raised arms.</param>
/// <param name="Foot">The row of the place at which a cell ends.</param>
/// <param name="Fence">The row from which whoever stands in front is hidden.</param>
public sealed record Audience(int Wide, int High, int Above, int Foot, int Fence)
{
    public int Count => Backdrop.Width / Wide;
}
