using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery;

/// <summary>
/// Which stretch of a place is visited, at what hour and in what weather. The stages of a district share its pictures, and each meets them in another way:
/// one night passes from the first of them to the last.
/// </summary>
/// <param name="Stretch">Pixels from the middle of the pictures to where a battle begins.</param>
/// <param name="Sky">The colour that the sky is seen through.</param>
/// <param name="Walls">The same for everything nearer.</param>
/// <param name="Horizon">Light that rises behind the houses.</param>
/// <param name="Rains">Rain falls.</param>
public sealed record Occasion(int Stretch, SKColor Sky, SKColor Walls, SKColor Horizon, bool Rains = false)
{
    /// <summary>Just as the place is drawn.</summary>
    public static Occasion Plain { get; } = new(0, SKColors.White, SKColors.White, default);

    /// <summary>By the number of the stage, the first one first. Where one leads the whole district, he stands before what everybody knows.</summary>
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

    /// <summary>Where no weather comes in. A single stage of each district is fought there.</summary>
    static readonly string[] Halls = ["Stage/STG002 Train Staion/BG TrainStation 1", "Stage/STG002 Train Staion/BG TrainStation 2"];

    /// <param name="path">The place.</param>
    /// <param name="number">Of the stage in its district, from 1.</param>
    public static Occasion Of(string path, int number) => Halls.Contains(path) ? Plain : Night[(number - 1) % Night.Length];
}
