using Dorvane.Art.Scenery;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Scenery;

/// <summary>The background of a stage. It scrolls while the team walks on.</summary>
public sealed class Surroundings
{
    /// <summary>Sheets repeat to the sides and end at top and bottom.</summary>
    static readonly SamplerState Endless = new() { AddressU = TextureAddressMode.Wrap, AddressV = TextureAddressMode.Clamp, Filter = TextureFilter.Linear };

    Place.Sheet[] _sheets = [];
    float _speed;

    /// <summary>Pixels the team has walked.</summary>
    public float Scroll { get; private set; }

    /// <summary>Units a second; 0 stands.</summary>
    public float TargetSpeed { get; set; }

    public async Task Prepare(GameHost game, string path)
    {
        if ((Backdrops.Find(path) ?? Backdrops.Find(Backdrops.Paths.First())) is not { } backdrop) return;
        _sheets = await game.Places.Get(backdrop.Path, () => new(game.Pictures, backdrop)).Sheets;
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
        foreach (var sheet in _sheets)
            if (sheet.IsBefore == before) sheet.Draw(sprites, camera.Window(Backdrop.Feet, sheet.Nearness, Scroll), tint);
        sprites.End();
    }
}
