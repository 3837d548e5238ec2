using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Creatures;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.People;
using Dorvane.Art.Figures.Wardrobe;

namespace Dorvane.Art.Figures;

/// <summary>Who a figure is: everything that the painter needs to draw one fighter or enemy.</summary>
public sealed record FigureLook(string Name)
{
    /// <summary>1 to 8 for a fighter, 0 for an enemy.</summary>
    public int ClassId { get; init; }
    /// <summary>The address of the sheet that shows the figure, where somebody else has drawn it.</summary>
    public string? Sheet { get; init; }
    /// <summary>How large the whole figure is beside others of its kind.</summary>
    internal float Size { get; init; } = 1;
    internal ICreature Kind { get; init; } = new Person();
    internal Build Build { get; init; } = Build.Man;
    internal Style Style { get; init; } = Style.Allround;
    internal Palette Palette { get; init; } = new();
    internal Face Face { get; init; } = new();
    internal Costume Costume { get; init; } = new();
}
