namespace Dorvane.Art.Scenery;

/// <summary>Every background by the path that stages name.</summary>
public static class Backdrops
{
    static readonly Dictionary<string, Func<BackdropLayer[]>> All = new()
    {
        ["Stage/STG001 The Streets/BG TheStreet 1"] = () => Street.Layers(Street.Market),
        ["Stage/STG001 The Streets/BG TheStreet 2"] = () => Street.Layers(Street.Docks),
        ["Stage/STG001 The Streets/BG TheStreet 3"] = () => Street.Layers(Street.Backstreet),
        ["Stage/BG_Training"] = TrainingHall.Layers,
        ["Screen/Title"] = Rooftop.Layers,
        ["Screen/Lobby"] = Club.Layers,
        ["Screen/Gym"] = NightGym.Layers,
        ["Screen/Workshop"] = Workshop.Layers,
    };

    public static IEnumerable<string> Paths => All.Keys;

    /// <summary>The background of a path, or null when there is none of that name.</summary>
    public static Backdrop? Find(string path) => All.TryGetValue(path, out var layers) ? new Backdrop(path, layers()) : null;
}
