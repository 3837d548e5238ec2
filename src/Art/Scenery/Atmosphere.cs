using Dorvane.Art.Figures;
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery;

/// <summary>How a place affects the look of the figures in it.</summary>
/// <param name="Light">The light on the figures.</param>
/// <param name="Haze">The colour of the haze behind them.</param>
/// <param name="Mirror">How strongly the floor reflects them, from 0 to 1.</param>
public sealed record Atmosphere(PlaceLight Light, SKColor Haze, float Mirror = 0)
{
    /// <summary>One light per district, so that figures are drawn only once for all its places. The streets use the light that is also used outside of battles.</summary>
    static readonly PlaceLight
        Station = PlaceLight.Of("station", 0xFFE0A0, 0x7CB8FF, 0x1C3A80),
        Containers = PlaceLight.Of("district 99", 0xE8F0D0, 0x34E0E4, 0x0C4668),
        Bar = PlaceLight.Of("bar", 0xFFD0A0, 0xFF62B0, 0x6E0E4A),
        Underground = PlaceLight.Of("underground", 0xFFC070, 0xFF7428, 0x641A14),
        Stadium = PlaceLight.Of("stadium", 0xF4F8FF, 0xB4CCFF, 0x125A48),
        Toxic = PlaceLight.Of("toxic", 0xE8F4A0, 0x9CF23A, 0x14501C),
        Rooftop = PlaceLight.Of("rooftop", 0xFFDCE8, 0xFF86D8, 0x4A2A8C),
        Tower = PlaceLight.Of("tower", 0xE4F4FF, 0x5CD2FF, 0x0E3C90),
        Palace = PlaceLight.Of("palace", 0xFFE4A0, 0xFFC634, 0x7A1020);

    static readonly Dictionary<string, Atmosphere> All = new()
    {
        ["Stage/STG001 The Streets/BG TheStreet 1"] = new(PlaceLight.Night, C(0x54337E), .34f),
        ["Stage/STG001 The Streets/BG TheStreet 2"] = new(PlaceLight.Night, C(0x27507E), .36f),
        ["Stage/STG001 The Streets/BG TheStreet 3"] = new(PlaceLight.Night, C(0x74384C), .34f),
        ["Stage/STG002 Train Staion/BG TrainStation 1"] = new(Station, C(0x3A5C8C), .2f),
        ["Stage/STG002 Train Staion/BG TrainStation 2"] = new(Station, C(0x5A6490), .32f),
        ["Stage/STG002 Train Staion/BG TrainStation 3"] = new(Station, C(0x4E5E84)),
        ["Stage/STG003 District 99/District 99 1"] = new(Containers, C(0x1F6074), .22f),
        ["Stage/STG003 District 99/District 99 2"] = new(Containers, C(0x1F6074), .22f),
        ["Stage/STG003 District 99/District 99 3"] = new(Containers, C(0x2C5488), .26f),
        ["Stage/STG004 The Bar/BG TheBar 1"] = new(Bar, C(0x8C2C60), .38f),
        ["Stage/STG005 UnderGround/BG UnderGround 1"] = new(Underground, C(0x7C3426)),
        ["Stage/STG006 Stadium/BG Stadium"] = new(Stadium, C(0x4A5CA8)),
        ["Stage/STG007 Toxic Zone/BG Toxic Zone"] = new(Toxic, C(0x3E7048), .16f),
        ["Stage/STG008 Rooftop/BG Rooftop"] = new(Rooftop, C(0x7C58A8), .24f),
        ["Stage/STG009 Sky Tower/BG Sky Tower"] = new(Tower, C(0x3A78C0), .42f),
        ["Stage/STG010 Dragon Palace/BG Dragon Palace"] = new(Palace, C(0xA04430)),
        ["Stage/BG_Training"] = new(PlaceLight.Night, C(0x3A4274)),
    };

    /// <summary>For all other places.</summary>
    static readonly Atmosphere Night = new(PlaceLight.Night, C(0x463278), .2f);

    public static Atmosphere Of(string path) => All.GetValueOrDefault(path, Night);
}
