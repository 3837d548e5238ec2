using Dorvane.Art.Scenery;
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Scenery;

/// <summary>The background of a stage. It scrolls while the team walks on; lamps flicker, and trains pass.</summary>
public sealed class Surroundings
{
    /// <summary>The width and height of <see cref="SoftLight"/>.</summary>
    public const int GlowSize = 128;

    /// <summary>Sheets repeat to the sides and end at top and bottom.</summary>
    static readonly SamplerState Endless = new() { AddressU = TextureAddressMode.Wrap, AddressV = TextureAddressMode.Clamp, Filter = TextureFilter.Linear };

    Place.Sheet[] _sheets = [];
    (Place.Sheet Sheet, Lamp Lamp, StageLight Light)[] _lamps = [];
    Crossing?[] _crossings = [];
    Texture2D? _glow;
    float _speed;

    /// <summary>Pixels the team has walked.</summary>
    public float Scroll { get; private set; }

    /// <summary>Units a second; 0 stands.</summary>
    public float TargetSpeed { get; set; }

    /// <param name="decorations">What else the stage wants to see there. Whatever has no picture is left out.</param>
    public async Task Prepare(GameHost game, string path, params IEnumerable<string> decorations)
    {
        var backdrop = Backdrops.Find(path) ?? Backdrops.Find(Backdrops.Paths.First())!;
        Backdrop[] all = [backdrop, .. decorations.Select(Backdrops.Find).OfType<Backdrop>()];
        var sheets = await Task.WhenAll(all.Select(one => game.Places.Get(one.Path, () => new(game.Pictures, one)).Sheets));
        // A decoration comes right after the layer that it belongs to.
        _sheets = [.. sheets.SelectMany(static part => part).OrderBy(static sheet => sheet.Nearness)];
        _crossings = [.. _sheets.Select(sheet => sheet.Layer.Passage is { } passage ? new Crossing(passage, name => game.Sound.PlaySFX(name)) : null)];
        _lamps = [.. _sheets.SelectMany(static sheet => sheet.Layer.Lamps, static (sheet, lamp) => (sheet, lamp, new StageLight(lamp.Lighting)))];
        // Equal lamps start at different times, so that they don't flicker together.
        foreach (var (index, (_, _, light)) in _lamps.Index()) light.Update(index * .21f);
        _glow = SoftLight(game.Pictures);
    }

    /// <summary>Light around a point.</summary>
    public static Texture2D SoftLight(PictureLibrary pictures) => pictures.Get("stage light", GlowSize, GlowSize, static canvas =>
    {
        using var paint = new SKPaint
        {
            Shader = SKShader.CreateRadialGradient(new(GlowSize / 2, GlowSize / 2), GlowSize / 2,
                [SKColors.White, SKColors.White.WithAlpha(90), SKColors.White.WithAlpha(0)], [0, .4f, 1], SKShaderTileMode.Clamp),
        };
        canvas.DrawPaint(paint);
    });

    public void Update(float seconds)
    {
        _speed += (TargetSpeed - _speed) * Ease.Share(4, seconds);
        Scroll += _speed * BattleCamera.Unit * seconds;
        foreach (var crossing in _crossings) crossing?.Update(seconds);
        foreach (var (_, _, light) in _lamps) light.Update(seconds);
    }

    /// <summary>Paints what lies behind the fighters, or what passes before them.</summary>
    public void Draw(SpriteBatch sprites, BattleCamera camera, bool before, Color tint)
    {
        sprites.Begin(samplerState: Endless, transformMatrix: Canvas.Transform);
        for (var i = 0; i < _sheets.Length; i++)
        {
            var sheet = _sheets[i];
            if (sheet.IsBefore != before) continue;
            if (_crossings[i] is { } crossing) sheet.Draw(sprites, camera.Window(Backdrop.Feet, sheet.Nearness, 0), crossing.X, tint);
            else sheet.Draw(sprites, camera.Window(Backdrop.Feet, sheet.Nearness, Scroll), tint);
        }
        sprites.End();
        if (!before && _lamps.Length > 0) DrawLamps(sprites, camera, tint);
    }

    void DrawLamps(SpriteBatch sprites, BattleCamera camera, Color tint)
    {
        sprites.Begin(blendState: BlendState.Additive, samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        foreach (var (sheet, lamp, light) in _lamps)
        {
            var window = camera.Window(Backdrop.Feet, sheet.Nearness, Scroll);
            var scale = Place.Sheet.ScaleOf(window);
            // The layer repeats, and the lamp with it: the first one whose glow reaches into the picture.
            var x = lamp.X + MathF.Ceiling((window.Left - lamp.Wide - lamp.X) / Backdrop.Width) * Backdrop.Width;
            if (x - lamp.Wide > window.Right) continue;
            var strength = light.Shown * lamp.Colour.Alpha / 255;
            var color = new Color(lamp.Colour.Red * tint.R / 255, lamp.Colour.Green * tint.G / 255, lamp.Colour.Blue * tint.B / 255) * strength;
            sprites.Draw(_glow, new Vector2(x - window.Left, lamp.Y - window.Top) * scale, null, color, 0, new Vector2(GlowSize / 2),
                new Vector2(lamp.Wide, lamp.High) * 2 / GlowSize * scale, SpriteEffects.None, 0);
        }
        sprites.End();
    }
}
