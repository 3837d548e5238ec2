using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Creatures;
using Dorvane.Art.Figures.Looks;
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
    /// <summary>Where somebody else has drawn the figure, it brings its own.</summary>
    public PlaceLight Light { get; private init; } = PlaceLight.Night;
    internal ICreature Kind { get; init; } = new Person();
    internal Build Build { get; init; } = Build.Man;
    internal Style Style { get; init; } = Style.Allround;
    internal Palette Palette { get; init; } = new();
    internal Face Face { get; init; } = new();
    internal Costume Costume { get; init; } = new();

    /// <summary>The same one at the head of the others.</summary>
    public FigureLook AsLeader() => Leaders.Make(this);

    /// <summary>The next one of the same kind.</summary>
    public FigureLook AsTwin() => Twins.Make(this);

    /// <summary>There is something in its hands that can be struck out of them.</summary>
    public bool IsArmed => Sheet is null && Kind is Person && Costume.Pieces.Any(IsHeld);

    /// <summary>It goes on four legs, and bites.</summary>
    public bool HasJaws => Kind is Dog or Alligator;

    /// <summary>The same one with empty hands.</summary>
    public FigureLook Disarmed() => this with { Name = Name + " disarmed", Costume = Costume with { Pieces = [.. Costume.Pieces.Where(static piece => !IsHeld(piece))] } };

    /// <summary>Only what it holds, upright.</summary>
    public FigureLook Weapon() => this with { Name = Name + " weapon", Kind = new Weapon() };

    static bool IsHeld(Piece piece) => piece.Place is Place.NearHand or Place.FarHand;

    /// <summary>The same one in the light of a place, and so with other pictures.</summary>
    public FigureLook In(PlaceLight light) => Sheet is null && light != Light ? this with { Name = $"{Name} in {light.Name}", Light = light } : this;
}
