using Dorvane.Art.Effects;
using Dorvane.Client.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

/// <summary>The drawn effects of blows and spells as textures. They take much room, so all go together once no battle needs them.</summary>
public sealed class EffectSheets(PictureLibrary pictures) : IDisposable
{
    /// <summary>Who grows does so after the battle.</summary>
    static readonly string[] SeenElsewhere = ["level up", "experience"];

    readonly Dictionary<string, Texture2D> _sheets = [];
    Task? _drawing;

    public Texture2D this[string name] => _sheets[name];

    /// <summary>Draws all sheets, so that none keeps a blow waiting.</summary>
    public Task Prepare() =>
        _drawing ??= Task.WhenAll(Effects.Names.Except(SeenElsewhere).Select(async name => _sheets[name] = await pictures.Make(Effects.Find(name)!.Render)));

    public void Dispose()
    {
        foreach (var sheet in _sheets.Values) sheet.Dispose();
    }
}
