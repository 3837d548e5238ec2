using Dorvane.Art.Scenery;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Scenery;

/// <summary>The background of a stage. It scrolls while the team walks on.</summary>
public sealed class Surroundings : IDisposable
{
    /// <summary>Sheets repeat to the sides and end at top and bottom.</summary>
    static readonly SamplerState Endless = new() { AddressU = TextureAddressMode.Wrap, AddressV = TextureAddressMode.Clamp, Filter = TextureFilter.Linear };

    static readonly Dictionary<string, float> Nearness = new() { ["bg"] = .25f, ["mg"] = .8f, ["road"] = 1, ["fg"] = 1.12f, ["superFG"] = 1.3f };

    readonly List<(Texture2D Texture, float Nearness, bool IsBefore)> _sheets = [];
    float _speed;

    /// <summary>Pixels the team has walked.</summary>
    public float Scroll { get; private set; }

    /// <summary>Units a second; 0 stands.</summary>
    public float TargetSpeed { get; set; }

    public async Task Prepare(GameHost game, string path)
    {
        if ((Backdrops.Find(path) ?? Backdrops.Find(Backdrops.Paths.First())) is not { } backdrop) return;
        var sheets = await Task.WhenAll(backdrop.Layers.Select(layer => game.Pictures.Make(layer.Render)));
        foreach (var (sheet, layer) in sheets.Zip(backdrop.Layers)) _sheets.Add((sheet, Nearness.GetValueOrDefault(layer.Name, 1), layer.Name == "superFG"));
    }

    public void Update(float seconds)
    {
        _speed += (TargetSpeed - _speed) * Ease.Share(4, seconds);
        Scroll += _speed * BattleCamera.Unit * seconds;
    }

    /// <summary>Paints what lies behind the fighters, or what passes before them.</summary>
    public void Draw(SpriteBatch sprites, BattleCamera camera, bool before, Color tint)
    {
        sprites.Begin(samplerState: Endless);
        foreach (var (texture, nearness, isBefore) in _sheets)
            if (isBefore == before) sprites.Draw(texture, Canvas.Bounds, camera.Window(Backdrop.Feet, nearness, Scroll), tint);
        sprites.End();
    }

    public void Dispose()
    {
        foreach (var (texture, _, _) in _sheets) texture.Dispose();
        _sheets.Clear();
    }
}
