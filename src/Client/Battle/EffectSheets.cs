using Dorvane.Art.Effects;
using Dorvane.Engine.Pictures;

namespace Dorvane.Client.Battle;

/// <summary>The pictures of all effects of blows and spells. They take much memory, so all are disposed together once no battle needs them.</summary>
public sealed class EffectSheets(PictureLibrary pictures) : IDisposable
{
    /// <summary>Effects that are only shown outside of battles.</summary>
    static readonly string[] SeenElsewhere = ["level up", "experience"];

    readonly Dictionary<string, PackedPicture[]> _sheets = [];
    Task? _drawing;

    public PackedPicture[] this[string name] => _sheets[name];

    /// <summary>Draws all sheets in advance, so that no blow has to wait for its effect.</summary>
    public Task Prepare() =>
        _drawing ??= Task.WhenAll(Effects.Names.Except(SeenElsewhere).Select(async name =>
            _sheets[name] = (await pictures.Film("effect " + name, () => PictureLibrary.Paint(() => Draw(Effects.Find(name)!))))!));

    PackedPicture[]? Draw(EffectSheet film)
    {
        using var sheet = film.Render();
        return [.. Enumerable.Range(0, film.Frames).Select(frame => new PackedPicture(pictures.Shelf, sheet, film[frame]))];
    }

    public void Dispose()
    {
        foreach (var moment in _sheets.Values.SelectMany(static film => film)) moment.Dispose();
    }
}
