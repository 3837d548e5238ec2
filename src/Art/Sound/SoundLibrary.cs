using Dorvane.Art.Sound.Music;
using Dorvane.Rules.Tables;

namespace Dorvane.Art.Sound;

/// <summary>All sounds of the game by name or path. Unknown names have no sound.</summary>
public static class SoundLibrary
{
    static readonly Dictionary<string, string> Effects =
        GameData.Rows(typeof(SoundLibrary).Assembly, "sounds.tsv").ToDictionary(row => row["name"], row => row["recipe"], StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, Theme> Music = Themes.All.ToDictionary(theme => theme.Name);

    public static IEnumerable<string> EffectNames => Effects.Keys;
    public static IEnumerable<string> MusicNames => Music.Keys;

    /// <summary>How many variations an effect has, so that frequent blows don't sound the same.</summary>
    public static int Takes(string name) => Find(name) is { IsBlow: true, Chance: > 0 } ? 4 : 1;

    /// <summary>A short effect, or null for an unknown name. Upper and lower case don't matter. Takes a few milliseconds.</summary>
    public static Clip? Effect(string name, int take = 0)
    {
        if (Find(name) is not { } recipe) return null;
        var layers = take == 0 ? recipe.Layers : [.. recipe.Layers.Select((layer, i) => layer.Vary(take, i))];
        var pitch = Pitch(name);
        var track = new float[(int)((layers.Max(layer => layer.At + layer.Seconds) + .01f) * Clip.Rate)];
        foreach (var layer in layers) layer.AddTo(track, pitch, (uint)take);
        var gain = MathF.Pow(10, recipe.Loudness / 20) / MathF.Sqrt(Loudness.Moment(track));
        foreach (ref var sample in track.AsSpan()) sample *= gain;
        return recipe.Hall > 0 ? Hall.Around(track, recipe.Hall) : new([.. track.Select(Clip.Press)], 1);
    }

    /// <summary>The name of an effect's recipe. Effects with the same recipe sound alike.</summary>
    public static string? RecipeOf(string name) => Effects.GetValueOrDefault(name);

    /// <summary>True for the sound of a hit.</summary>
    public static bool IsBlow(string name) => Find(name) is { IsBlow: true };

    /// <summary>Random variation of an effect's pitch, in semitones.</summary>
    public static float Chance(string name) => Find(name)?.Chance ?? 0;

    /// <summary>A stereo piece by its name or by the path that a stage uses, or null. Takes some tenths of a second, so it must not be called on the game's thread.</summary>
    public static Clip? Song(string nameOrPath) => FindSong(nameOrPath) is { } theme ? Sequencer.Render(theme) : null;

    public static bool HasSong(string nameOrPath) => FindSong(nameOrPath) is not null;

    /// <summary>False for a piece that is played once, like the fanfare after a victory.</summary>
    public static bool IsLoop(string nameOrPath) => FindSong(nameOrPath) is not { Once: true };

    static Recipe? Find(string name) => Effects.TryGetValue(name, out var recipe) ? Recipes.All[recipe] : null;

    static Theme? FindSong(string nameOrPath) => Music.GetValueOrDefault(Themes.ByPath.GetValueOrDefault(nameOrPath, nameOrPath));

    /// <summary>Varies the pitch by path, so that skills with the same recipe don't sound the same.</summary>
    static float Pitch(string name)
    {
        if (!name.Contains('/')) return 1;
        var sum = 17u;
        foreach (var letter in name) sum = sum * 31 + letter;
        return .84f + sum % 33 / 100f;
    }
}
