using SkiaSharp;

namespace Dorvane.Art.Scenery;

/// <summary>A light of a place that is not always equally bright. X and Y are the middle of its glow.</summary>
public sealed record Lamp(float X, float Y, float Wide, float High, SKColor Colour, Lighting Lighting);

/// <summary>How a stage light burns: it fades, unless it holds or flickers.</summary>
public sealed record Lighting
{
    /// <summary>An open fire, a tube that has to warm up, something that breathes, music, and somebody in a crowd who takes a picture.</summary>
    public static readonly Lighting
        Fire = new() { Change = 2.4f, Flickers = true, Least = .4f },
        Tube = new() { Change = 12, Flickers = true, FlickersFor = 1.3f, ChangeAfterFlicker = 1, HoldsAfter = 1.3f },
        Breath = new() { Change = .45f, Flickers = true, Least = .25f },
        Beat = new() { Change = 3.6f, Flickers = true, Least = .1f },
        Flash = new() { Change = 1.1f, Flickers = true, Least = -1.6f };

    /// <summary>Strength that is lost, or won and lost while it flickers, in a second.</summary>
    public float Change { get; init; } = 1;

    /// <summary>Seconds after which a loss turns into a gain.</summary>
    public float ReversesAfter { get; init; }

    /// <summary>Seconds for which it stays dark at first.</summary>
    public float DarkFor { get; init; }

    /// <summary>Keeps its strength, from the start or after some seconds; for ever unless a time is given.</summary>
    public bool Holds { get; init; }
    public float HoldsAfter { get; init; }
    public float HoldsFor { get; init; }

    /// <summary>Swings between its least and its most; for ever unless a time is given.</summary>
    public bool Flickers { get; init; }
    public float Least { get; init; }
    public float Most { get; init; } = 1;
    public float FlickersFor { get; init; }

    /// <summary>When above 0, the flicker leaves this change and this strength behind.</summary>
    public float ChangeAfterFlicker { get; init; }
    public float StrengthAfterFlicker { get; init; } = 1;
}
