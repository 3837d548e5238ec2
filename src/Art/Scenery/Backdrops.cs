/*
 * Maps the path of a background or decoration to the method that builds its layers. Find looks up
 * the path, runs that method and wraps the result in a new Backdrop; nothing is kept, so each call
 * builds the layers again. Pixels are drawn only when a layer's Render is called.
 */
using Dorvane.Art.Scenery.Districts;
using Dorvane.Art.Scenery.Rooms;

namespace Dorvane.Art.Scenery;

/// <summary>All backgrounds and decorations by the path that stages use.</summary>
public static class Backdrops
{
    /// <summary>Additional layers for any place during arena fights.</summary>
    public const string Arena = "Stage/Arena";

    /// <summary>
    /// Keys are compared exactly, including case and odd spellings such as "Staion". Atmosphere
    /// uses the same paths for its own table, and a key changed only here would get its fallback
    /// for other places. The arena's entry needs the prefix Scenery, because the constant Arena
    /// hides the class of that name here.
    /// </summary>
    static readonly Dictionary<string, Func<BackdropLayer[]>> All = new()
    {
        ["Stage/STG001 The Streets/BG TheStreet 1"] = () => Street.Layers(Street.Market),
        ["Stage/STG001 The Streets/BG TheStreet 2"] = () => Street.Layers(Street.Docks),
        ["Stage/STG001 The Streets/BG TheStreet 3"] = () => Street.Layers(Street.Backstreet),
        ["Stage/STG002 Train Staion/BG TrainStation 1"] = Station.Platform,
        ["Stage/STG002 Train Staion/BG TrainStation 2"] = Station.Concourse,
        ["Stage/STG002 Train Staion/BG TrainStation 3"] = Station.Tracks,
        ["Stage/STG002 Train Staion/Train"] = () => [Passers.Train],
        ["Stage/STG003 District 99/District 99 1"] = Containers.Homes,
        ["Stage/STG003 District 99/District 99 2"] = Containers.Alley,
        ["Stage/STG003 District 99/District 99 3"] = Containers.Concert,
        ["Stage/STG004 The Bar/BG TheBar 1"] = Bar.Layers,
        ["Stage/STG005 UnderGround/BG UnderGround 1"] = Underground.Layers,
        ["Stage/STG006 Stadium/BG Stadium"] = Stadium.Layers,
        ["Stage/STG007 Toxic Zone/BG Toxic Zone"] = ToxicZone.Layers,
        ["Stage/STG008 Rooftop/BG Rooftop"] = HighRing.Layers,
        ["Stage/STG009 Sky Tower/BG Sky Tower"] = SkyTower.Layers,
        ["Stage/STG010 Dragon Palace/BG Dragon Palace"] = DragonPalace.Layers,
        ["Stage/BG_Training"] = TrainingHall.Layers,
        [Arena] = Scenery.Arena.Layers,
        ["Screen/Title"] = Rooftop.Layers,
        ["Screen/Lobby"] = Club.Layers,
        ["Screen/Gym"] = NightGym.Layers,
        ["Screen/Workshop"] = Workshop.Layers,
    };

    /// <summary>
    /// Includes the train, the arena's additions and the screens, not just the places of fights.
    /// </summary>
    public static IEnumerable<string> Paths => All.Keys;

    /// <summary>Null for an unknown path.</summary>
    public static Backdrop? Find(string path) => All.TryGetValue(path, out var layers) ? new Backdrop(path, layers()) : null;
}
