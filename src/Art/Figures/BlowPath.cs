namespace Dorvane.Art.Figures;

/// <summary>How a blow comes.</summary>
/// <param name="Tool">What lands on the victim.</param>
/// <param name="Degrees">Which way it goes: 0 ahead, 90 down, -90 up.</param>
public readonly record struct BlowPath(BlowTool Tool, float Degrees);

public enum BlowTool { Fist, Foot, Club, Blade }
