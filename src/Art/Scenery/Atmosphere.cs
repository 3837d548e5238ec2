using Dorvane.Art.Figures;
using SkiaSharp;

namespace Dorvane.Art.Scenery;

/// <summary>What a place does to whoever stands in it.</summary>
/// <param name="Light">Falls on them.</param>
/// <param name="Haze">Hangs in the air behind them.</param>
/// <param name="Mirror">How much of them the floor shows, from 0 to 1.</param>
public sealed record Atmosphere(PlaceLight Light, SKColor Haze, float Mirror = 0)
{
    static readonly Dictionary<string, Atmosphere> All = new()
    {
        ["Stage/STG001 The Streets/BG TheStreet 1"] = Of("market", 0xFFD696, 0xA678FF, 0x4A1678, 0x54337E, .34f),
        ["Stage/STG001 The Streets/BG TheStreet 2"] = Of("docks", 0xFFE0B0, 0x4FBEF2, 0x10306E, 0x27507E, .36f),
        ["Stage/STG001 The Streets/BG TheStreet 3"] = Of("backstreet", 0xFFC896, 0xFF8048, 0x5A1848, 0x74384C, .34f),
        ["Stage/STG002 Train Staion/BG TrainStation 1"] = Of("platform", 0xFFE0A0, 0x7CB8FF, 0x1C3A80, 0x3A5C8C, .2f),
        ["Stage/STG002 Train Staion/BG TrainStation 2"] = Of("concourse", 0xFFE6B4, 0xFFC864, 0x2E3C78, 0x5A6490, .32f),
        ["Stage/STG002 Train Staion/BG TrainStation 3"] = Of("tracks", 0xFFD09A, 0xFFA45A, 0x2C3462, 0x4E5E84),
        ["Stage/STG003 District 99/District 99 1"] = Of("homes", 0xFFE0B0, 0x3CE0E4, 0x0C4660, 0x1F6074, .22f),
        ["Stage/STG003 District 99/District 99 2"] = Of("alley", 0xFFC890, 0xFF8C3C, 0x0C4660, 0x1F6074, .22f),
        ["Stage/STG003 District 99/District 99 3"] = Of("concert", 0xC8F4FF, 0xFF62B8, 0x10407A, 0x2C5488, .26f),
        ["Stage/STG004 The Bar/BG TheBar 1"] = Of("bar", 0xFFD0A0, 0xFF62B0, 0x6E0E4A, 0x8C2C60, .38f),
        ["Stage/STG005 UnderGround/BG UnderGround 1"] = Of("pit", 0xFFC070, 0xFF7428, 0x641A14, 0x7C3426),
        ["Stage/STG006 Stadium/BG Stadium"] = Of("stadium", 0xF4F8FF, 0xB4CCFF, 0x125A48, 0x4A5CA8),
        ["Stage/STG007 Toxic Zone/BG Toxic Zone"] = Of("toxic", 0xE8F4A0, 0x9CF23A, 0x14501C, 0x3E7048, .16f),
        ["Stage/STG008 Rooftop/BG Rooftop"] = Of("rooftop", 0xFFDCE8, 0xFF86D8, 0x4A2A8C, 0x7C58A8, .24f),
        ["Stage/STG009 Sky Tower/BG Sky Tower"] = Of("tower", 0xE4F4FF, 0x5CD2FF, 0x0E3C90, 0x3A78C0, .42f),
        ["Stage/STG010 Dragon Palace/BG Dragon Palace"] = Of("palace", 0xFFE4A0, 0xFFC634, 0x7A1020, 0xA04430),
    };

    /// <summary>A place without a light of its own lies in the night.</summary>
    static readonly Atmosphere Night = new(PlaceLight.Night, new(70, 50, 120), .2f);

    public static Atmosphere Of(string path) => All.GetValueOrDefault(path, Night);

    static Atmosphere Of(string name, uint lamp, uint edge, uint floor, uint haze, float mirror = 0) => new(PlaceLight.Of(name, lamp, edge, floor), Lights.C(haze), mirror);
}
