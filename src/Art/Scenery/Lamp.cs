using SkiaSharp;

namespace Dorvane.Art.Scenery;

/// <summary>A light with changing brightness. X and Y are the middle of its glow.</summary>
public sealed record Lamp(float X, float Y, float Wide, float High, SKColor Colour, Lighting Lighting);

/// <summary>How the brightness of a light changes: it fades, unless it holds or flickers.</summary>
public sealed record Lighting
{
    /// <summary>An open fire, a neon tube that is switched on, a slow pulse, the beat of music, and camera flashes in a crowd.</summary>
    public static readonly Lighting
        Fire = new() { Change = 2.4f, Flickers = true, Least = .4f },
        Tube = new() { Change = 12, Flickers = true, FlickersFor = 1.3f, ChangeAfterFlicker = 1, HoldsAfter = 1.3f },
        Breath = new() { Change = .45f, Flickers = true, Least = .25f },
        Beat = new() { Change = 3.6f, Flickers = true, Least = .1f },
        Flash = new() { Change = 1.1f, Flickers = true, Least = -1.6f };

    /// <summary>The change of strength per second, down, or up and down while it flickers.</summary>
    public float Change { get; init; } = 1;

    /// <summary>Seconds until the strength rises instead of falling.</summary>
    public float ReversesAfter { get; init; }

    /// <summary>Seconds at the start during which the light is off.</summary>
    public float DarkFor { get; init; }

    /// <summary>Keeps its strength, from the start or after some seconds, for a limited time or for ever.</summary>
    public bool Holds { get; init; }
    public float HoldsAfter { get; init; }
    public float HoldsFor { get; init; }

    /// <summary>Moves between the two strengths, for a limited time or for ever.</summary>
    public bool Flickers { get; init; }
    public float Least { get; init; }
    public float Most { get; init; } = 1;
    public float FlickersFor { get; init; }

    /// <summary>If above 0, these values apply after the flickering.</summary>
    public float ChangeAfterFlicker { get; init; }
    public float StrengthAfterFlicker { get; init; } = 1;
}
