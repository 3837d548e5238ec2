namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>What a person wears on both hands.</summary>
enum HandWear { Bare, Wrapped, Gloved, Boxing }

/// <summary>The clothes of a person: the basic ones as a few options, all others as a list of pieces.</summary>
sealed record Costume
{
    public Dye Top { get; init; } = Dye.Main;
    /// <summary>The length of the sleeves: 0 none, 1 to the elbow, 2 to the wrist.</summary>
    public float Sleeves { get; init; }
    public Dye Legs { get; init; } = Dye.Second;
    /// <summary>The length of the trousers: 0 a leotard, 1 to the knee, 2 to the ankle.</summary>
    public float Trousers { get; init; } = 2;
    public float Baggy { get; init; }
    /// <summary>Where the boots end on the leg; 2 for shoes.</summary>
    public float Boots { get; init; } = 1.55f;
    /// <summary>Leather shoes instead of laced ones.</summary>
    public bool Polished { get; init; }
    public HandWear Hands { get; init; }
    public Piece[] Pieces { get; init; } = [];
}
