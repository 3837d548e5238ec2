using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Creatures;
using Dorvane.Art.Figures.Looks;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.People;
using Dorvane.Art.Figures.Wardrobe;

namespace Dorvane.Art.Figures;

/// <summary>The look of a fighter or enemy: everything needed to draw it.</summary>
public sealed record FigureLook(string Name)
{
    /// <summary>1 to 8 for a fighter, 0 for an enemy.</summary>
    public int ClassId { get; init; }
    /// <summary>The address of a sprite sheet, for figures that were drawn elsewhere.</summary>
    public string? Sheet { get; init; }
    /// <summary>The size relative to others of its kind.</summary>
    internal float Size { get; init; } = 1;
    /// <summary>Figures with a sprite sheet can't be relit and keep the default.</summary>
    public PlaceLight Light { get; private init; } = PlaceLight.Night;
    internal ICreature Kind { get; init; } = new Person();
    internal Build Build { get; init; } = Build.Man;
    internal Style Style { get; init; } = Style.Allround;
    /// <summary>Added to the guard of every style.</summary>
    internal Posture Posture { get; init; }
    internal Palette Palette { get; init; } = new();
    internal Face Face { get; init; } = new();
    internal Costume Costume { get; init; } = new();

    /// <summary>The parts of the costume, from back to front.</summary>
    internal Piece[] Pieces { get => Costume.Pieces; init => Costume = Costume with { Pieces = value }; }

    /// <summary>Whether both have hair of the same colour, so that they could be confused.</summary>
    public bool HasHairOf(FigureLook other) => Palette.Hair == other.Palette.Hair;

    /// <summary>The same figure as the leader of a group.</summary>
    public FigureLook AsLeader() => Leaders.Make(this);

    /// <summary>Selects the jewellery of a rare fighter, and the suit of a legend.</summary>
    internal int Finery { get; init; }

    /// <summary>What only others than legends wear on the head.</summary>
    internal Piece[] Hat { get; init; } = [];

    /// <summary>The same fighter in the clothes of its rarity.</summary>
    /// <param name="rarity">From 1 for a common fighter to 5 for a legend.</param>
    public FigureLook Of(int rarity) => rarity == Legends.Rarity ? AsLegend() : Ranks.Make(this, rarity);

    /// <summary>The look of a legendary fighter.</summary>
    public FigureLook AsLegend() => Legends.Make(this);

    /// <summary>Other people or animals of the same kind of enemy, for kinds that come again and again.</summary>
    internal FigureLook[] Others { get; init; } = [];
    public bool HasOthers => Others is not [];

    /// <summary>Another enemy of the same kind, with at least other clothes.</summary>
    /// <param name="number">0 for the figure itself. After the last one it begins again.</param>
    public FigureLook Another(int number)
    {
        FigureLook[] kind = [this, .. HasOthers ? Others : [Twins.Make(this)]];
        return kind[number % kind.Length];
    }

    /// <summary>The same fighter with things from the bag in its hands, as far as they can be seen.</summary>
    /// <param name="items">The codes of all that it wears.</param>
    public FigureLook Wearing(IReadOnlyCollection<string> items) => Sheet is null && ClassId > 0 ? Equipped.Make(this, items) with { Bare = this } : this;

    /// <summary>The same fighter without these things, as on portraits, where they would hide the face.</summary>
    public FigureLook Bare { get => field ?? this; private init; }

    /// <summary>Whether the figure holds something that it can lose.</summary>
    public bool IsArmed => Sheet is null && Kind is Person && Pieces.Any(IsHeld);

    /// <summary>Replaces the plain attack by others that suit the weapon, so that frequent attacks don't all look the same.</summary>
    /// <param name="number">The number of attacks before.</param>
    public FigurePose Vary(FigurePose pose, int number) => IsPerson && pose == Style.Plain[0] ? Style.Plain[number % Style.Plain.Length] : pose;

    /// <summary>Whether the figure has two legs and two arms.</summary>
    public bool IsPerson => Kind is Person;

    /// <summary>Whether the figure bites.</summary>
    public bool HasJaws => Kind is Dog or Alligator;

    /// <summary>The same figure with empty hands.</summary>
    public FigureLook Disarmed() => this with { Name = Name + " disarmed", Style = Bare.Style, Pieces = [.. Pieces.Where(static piece => !IsHeld(piece))] };

    /// <summary>Only the weapons of the figure, upright.</summary>
    public FigureLook Weapon() => this with { Name = Name + " weapon", Kind = new Weapon() };

    /// <summary>Whether the figure can lift something huge, and throw it down on an enemy.</summary>
    public bool CanLift => Sheet is null && IsPerson;

    /// <summary>The name of what it lifts, such as "whole crate". Empty if it can't lift.</summary>
    public string Burden => CanLift ? Lifted.Name : "";

    /// <summary>Whether that explodes.</summary>
    public bool LiftsBomb => Lifted.IsExplosive;

    /// <summary>Lifted instead of what others lift.</summary>
    internal Burden? OwnBurden { get; init; }

    Burden Lifted => OwnBurden ?? (Pieces.Contains(Props.Bottle[0]) ? Burdens.Crate : ClassId == 0 ? Burdens.Barrel : Burdens.Barbell);

    /// <summary>The same figure with something huge over its head, which it drops when its attack lands.</summary>
    public FigureLook Lifting() => this with
    {
        Name = Name + " lifting",
        Style = Style.Lifting,
        Build = Build with { Arms = MathF.Max(Build.Arms, LongArms) },
        Pieces = [.. Pieces.Where(static piece => !IsHeld(piece) && piece.Place != Place.Shield), .. Lifted.Pieces],
    };

    /// <summary>The least length of the arms for that. With shorter ones, the head would cover half of the burden.</summary>
    const float LongArms = 1.28f;

    /// <summary>Only the burden.</summary>
    public FigureLook LiftedAlone() => Alone("burden", Lifted.Pieces);

    /// <summary>The pieces into which the burden bursts, each as a picture of its own.</summary>
    public IEnumerable<FigureLook> Debris => Lifted.Parts.Select((part, number) => Alone($"debris {number}", part));

    FigureLook Alone(string name, Piece[] pieces) => this with { Name = $"{Name} {name}", Kind = new Weapon(), Pieces = pieces };

    static bool IsHeld(Piece piece) => piece.Place is Place.NearHand or Place.FarHand;

    /// <summary>The same figure in the light of a place. Its name changes too, because it needs other pictures.</summary>
    public FigureLook In(PlaceLight light) => Sheet is null && light != Light ? this with { Name = $"{Name} in {light.Name}", Light = light } : this;
}
