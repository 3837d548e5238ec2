namespace Dorvane.Art.Scenery;

/// <summary>People who watch a fight. Each is drawn twice into a cell of the layer: at ease, and below that cheering.</summary>
/// <param name="Wide">The width of a cell.</param>
/// <param name="High">Its height. What would lie below is hidden.</param>
/// <param name="Foot">The row of the place at which a cell ends.</param>
public sealed record Audience(int Wide, int High, int Foot)
{
    public int Count => Backdrop.Width / Wide;
}
