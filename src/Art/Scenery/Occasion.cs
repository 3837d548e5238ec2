using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery;

/// <summary>
/// Position, time of day and weather of a battle. The stages of a district share its pictures, but each shows them differently:
/// from the first stage to the last, a whole night passes.
/// </summary>
/// <param name="Stretch">Where the battle begins, in pixels from the middle of the pictures.</param>
/// <param name="Sky">The tint of the sky.</param>
/// <param name="Walls">The tint of everything in front of it.</param>
/// <param name="Horizon">Light behind the houses.</param>
public sealed record Occasion(int Stretch, SKColor Sky, SKColor Walls, SKColor Horizon, bool Rains = false)
{
    /// <summary>The place as it was drawn.</summary>
    public static Occasion Plain { get; } = new(0, SKColors.White, SKColors.White, default);

    /// <summary>Late at night, far from where others fight in the same street.</summary>
    public static Occasion Midnight { get; } = new(1400, C(0x6C80D8), C(0xAEBCF4), C(0x2C5C8C));

    /// <summary>By the number of the stage. Stages with the leader of a district are at the middle of the pictures, where the landmark is.</summary>
    static readonly Occasion[] Night =
    [
        Plain,
        new(1340, C(0x8E96C8), C(0xC4CCEC), default, Rains: true),
        Plain,
        new(1480, C(0xFFD8D0), C(0xFFE4D8), C(0xB4482C)),
        new(-420, C(0xA8B4F0), C(0xDCDCFF), default),
        new(1060, C(0x6C80D8), C(0xAEBCF4), default),
        new(700, C(0x9C8CE0), C(0xCCC0F4), C(0x501C6C)),
        new(-640, C(0x8E96C8), C(0xC4CCEC), default, Rains: true),
        new(0, C(0xFFE8E0), C(0xFFE8E4), C(0xC8705C)),
    ];

    /// <summary>Indoor places without weather. A single stage of each district is fought there.</summary>
    static readonly string[] Halls = ["Stage/STG002 Train Staion/BG TrainStation 1", "Stage/STG002 Train Staion/BG TrainStation 2"];

    /// <param name="number">The number of the stage in its district, from 1.</param>
    public static Occasion Of(string path, int number) => Halls.Contains(path) ? Plain : Night[(number - 1) % Night.Length];
}
