namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>What a pair of hands looks like.</summary>
enum HandWear { Bare, Wrapped, Gloved, Boxing }

/// <summary>The clothes of a person: the plain ones as a few choices, everything that gives character as a list of pieces.</summary>
sealed record Costume
{
    public Dye Top { get; init; } = Dye.Main;
    /// <summary>How far the sleeves reach along the arm: 0 none, 1 the elbow, 2 the wrist.</summary>
    public float Sleeves { get; init; }
    public Dye Legs { get; init; } = Dye.Second;
    /// <summary>How far the trousers reach along the leg: 0 a leotard, 1 the knee, 2 the ankle.</summary>
    public float Trousers { get; init; } = 2;
    public float Baggy { get; init; }
    /// <summary>Where the boot shafts begin along the leg: 2 for shoes.</summary>
    public float Boots { get; init; } = 1.55f;
    /// <summary>Leather shoes instead of laced ones.</summary>
    public bool Polished { get; init; }
    public HandWear Hands { get; init; }
    public Piece[] Pieces { get; init; } = [];
}
