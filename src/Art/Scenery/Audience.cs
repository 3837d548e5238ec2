namespace Dorvane.Art.Scenery;

/// <summary>Spectators of a fight. Each has two pictures in a column of the layer: a calm one, and a cheering one below it.</summary>
/// <param name="Above">The room above their heads, for raised arms.</param>
/// <param name="Foot">Where the lower edge of a cell is in the place.</param>
/// <param name="Fence">The row from which a fence covers the people in front.</param>
public sealed record Audience(int Wide, int High, int Above, int Foot, int Fence)
{
    public int Count => Backdrop.Width / Wide;
}
