namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>Where a piece is on a person. Pieces in the same place are drawn in the order of the list.</summary>
enum Place
{
    Behind, FarArm, FarHand, FarLeg, NearLeg, Torso, Nape, Head, Front, NearArm, NearHand, Arms, Legs, Knuckles,
    /// <summary>Upright in front of the far hand, for a shield.</summary>
    Shield,
    /// <summary>Painted on the face, below the eyes.</summary>
    Face,
    /// <summary>On both hands, which carry it at y 0. It turns with the arms.</summary>
    BothHands
}

/// <summary>Something that a person wears or carries, or has on the skin.</summary>
abstract record Piece(Place Place, Dye Dye);

/// <summary>A piece with its own outline. A corner given twice is sharp.</summary>
sealed record Patch(Place Place, Dye Dye, params float[] Shape) : Piece(Place, Dye)
{
    public float Depth { get; init; } = 7;
}

/// <summary>A flat shape, clipped to the piece before it: a pattern, a stripe, a fold.</summary>
sealed record Mark(Place Place, Dye Dye, params float[] Shape) : Piece(Place, Dye)
{
    /// <summary>From -1, the darkest shade, to 1, the lightest; 0 is the colour itself.</summary>
    public float Tone { get; init; }
}

/// <summary>A line on the piece before it.</summary>
sealed record Seam(Place Place, Dye Dye, float Width, params float[] Line) : Piece(Place, Dye)
{
    public float Tone { get; init; }
    /// <summary>The line isn't clipped to the piece, like a strand, a cord or a wire.</summary>
    public bool Free { get; init; }
}

/// <summary>A sleeve, trouser leg, bandage or boot shaft between two places along a limb.</summary>
sealed record Band(Place Place, Dye Dye, float From, float To, float Loose, float Flare = 0) : Piece(Place, Dye)
{
    public float Depth { get; init; } = 6;
}

/// <summary>Something that hangs and swings: a scarf, a plait, a coat tail. It starts at a point of its place and falls in the given direction.</summary>
sealed record Tail(Place Place, Dye Dye, float X, float Y, float Right, float Down, float Wide, float Tip) : Piece(Place, Dye)
{
    /// <summary>How far it curves outward.</summary>
    public float Bow { get; init; }
    public float Swing { get; init; } = 1;
    /// <summary>A forked or ragged end.</summary>
    public bool Notched { get; init; }
}
