using Dorvane.Art.Scenery;
using Dorvane.Engine.Pictures;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Scenery;

/// <summary>The background of a stage. It scrolls while the team walks; lamps flicker, and trains pass.</summary>
public sealed class Surroundings
{
    /// <summary>The width and height of <see cref="SoftLight"/>.</summary>
    public const int GlowSize = 128;

    /// <summary>The row up to which the light behind the houses rises.</summary>
    const int HorizonTop = 120;

    const float OnWalls = .3f;

    /// <summary>Layers repeat horizontally, but not vertically.</summary>
    static readonly SamplerState Endless = new() { AddressU = TextureAddressMode.Wrap, AddressV = TextureAddressMode.Clamp, Filter = TextureFilter.Linear };

    Place.Sheet[] _sheets = [];
    (Place.Sheet Sheet, Lamp Lamp, StageLight Light)[] _lamps = [];
    Crossing?[] _crossings = [];
    Crowd? _crowd;
    Texture2D? _glow, _horizon;
    Rain? _rain;
    float _speed, _traffic = 1;

    /// <summary>The distance the team has walked, in pixels.</summary>
    public float Scroll { get; private set; }

    /// <summary>In units per second; 0 stands still.</summary>
    public float TargetSpeed { get; set; }

    /// <summary>The light, the weather, and the part of the place that is shown.</summary>
    public Occasion Occasion { get; set; } = Occasion.Plain;

    /// <summary>Whether nothing crosses the place.</summary>
    public bool IsQuiet { get; set; }

    /// <summary>Whether this is an arena battle: spectators stand around the place, and objects in their way are left out.</summary>
    public bool IsArena { get; set; }

    /// <summary>What only this player sees here, in addition to the place itself.</summary>
    public Backdrop? Decoration { get; set; }

    /// <summary>Makes everything that crosses the place slow down and wait.</summary>
    public bool HoldsTraffic { get; set; }

    /// <summary>The light and weather of a stage. Events share a street, so "Midnight Howl" has its own end of it.</summary>
    public static Occasion OccasionOf(BaseStage stage) => StagePlace.Find(stage.stageId) switch
    {
        { IsEvent: false } place => Occasion.Of(stage.bgPath, place.Number),
        { Stage: "STGDgn_HDM" } => Occasion.Midnight,
        _ => Occasion.Plain,
    };

    /// <param name="decorations">Additional layers for the stage. Those without a picture are left out.</param>
    public async Task Prepare(GameHost game, string path, params IEnumerable<string> decorations)
    {
        var backdrop = Backdrops.Find(path) ?? Backdrops.Find(Backdrops.Paths.First())!;
        Backdrop[] all = [backdrop, .. (IsArena ? [Backdrops.Arena] : decorations).Select(Backdrops.Find).Append(Decoration).OfType<Backdrop>()];
        var sheets = await Task.WhenAll(all.Select(one => game.Places.Get(one.Path, () => new(game.Pictures, one)).Sheets));
        // Sorted, so that a decoration comes right after the layer that it belongs to.
        _sheets = [.. sheets.SelectMany((part, index) => part.Where(sheet => !IsArena || index > 0 || sheet.Layer.Name != "fg"))
            .Where(sheet => !(IsQuiet || IsArena) || sheet.Layer.Passage is null).OrderBy(static sheet => sheet.Nearness)];
        _crowd = _sheets.Select(static sheet => sheet.Layer.Audience).OfType<Audience>().Select(static audience => new Crowd(audience)).FirstOrDefault();
        _crossings = [.. _sheets.Select(sheet => sheet.Layer.Passage is { } passage ? new Crossing(passage, name => game.Sound.PlaySFX(name)) : null)];
        _lamps = [.. _sheets.SelectMany(static sheet => sheet.Layer.Lamps, static (sheet, lamp) => (sheet, lamp, new StageLight(lamp.Lighting)))];
        // Equal lamps start at different times, so that they don't flicker together.
        foreach (var (index, (_, _, light)) in _lamps.Index()) light.Update(index * .21f);
        _glow = SoftLight(game.Pictures);
        _rain = Occasion.Rains ? new(game.Pictures) : null;
        _horizon = game.Pictures.Get("horizon", 4, 128, static canvas =>
        {
            using var paint = new SKPaint();
            paint.Shader = SKShader.CreateLinearGradient(default, new(0, 128), [SKColors.White.WithAlpha(0), SKColors.White.WithAlpha(90), SKColors.White],
                [0, .55f, 1], SKShaderTileMode.Clamp);
            canvas.DrawPaint(paint);
        });
    }

    /// <summary>A texture with soft light around its centre.</summary>
    public static Texture2D SoftLight(PictureLibrary pictures) => pictures.Get("stage light", GlowSize, GlowSize, static canvas =>
    {
        using var paint = new SKPaint
        {
            Shader = SKShader.CreateRadialGradient(new(GlowSize / 2, GlowSize / 2), GlowSize / 2,
                [SKColors.White, SKColors.White.WithAlpha(90), SKColors.White.WithAlpha(0)], [0, .4f, 1], SKShaderTileMode.Clamp),
        };
        canvas.DrawPaint(paint);
    });

    /// <inheritdoc cref="Crowd.Cheer"/>
    public void Cheer(float strength, float seconds, float place = 0) => _crowd?.Cheer(strength, seconds, place);

    public void Update(float seconds)
    {
        _speed += (TargetSpeed - _speed) * Ease.Share(4, seconds);
        Scroll += _speed * BattleCamera.Unit * seconds;
        _rain?.Update(seconds);
        _crowd?.Update(seconds);
        _traffic += ((HoldsTraffic ? 0 : 1) - _traffic) * Ease.Share(7, seconds);
        foreach (var crossing in _crossings) crossing?.Update(seconds * _traffic);
        foreach (var (_, _, light) in _lamps) light.Update(seconds);
    }

    /// <summary>Draws either what is behind the fighters, or what passes in front of them.</summary>
    public void Draw(SpriteBatch sprites, BattleCamera camera, bool before, Color tint)
    {
        sprites.Begin(samplerState: Endless, transformMatrix: Canvas.Transform);
        for (var i = 0; i < _sheets.Length; i++)
        {
            var sheet = _sheets[i];
            if (sheet.IsBefore != before) continue;
            var light = Through(sheet.IsSky ? Occasion.Sky : Occasion.Walls, tint);
            if (_crossings[i] is { } crossing) sheet.Draw(sprites, camera.Window(sheet.Nearness), crossing, light);
            else if (sheet.Layer.Audience is not null) _crowd!.Draw(sprites, sheet, WindowOn(sheet, camera), light);
            else sheet.Draw(sprites, WindowOn(sheet, camera), light);
            // Walls and streets catch only a part of the light behind them.
            if (sheet.Nearness < 1) DrawHorizon(sprites, WindowOn(sheet, camera), sheet.IsSky ? tint : tint * OnWalls);
        }
        sprites.End();
        if (!before && _lamps.Length > 0) DrawLamps(sprites, camera, tint);
        // Rain falls behind the fighters, and less of it in front of them.
        _rain?.Draw(sprites, before ? 1.7f : 1, tint * (before ? .6f : 1));
    }

    /// <summary>The part of a layer that is visible on the canvas.</summary>
    Rectangle WindowOn(Place.Sheet sheet, BattleCamera camera)
    {
        var window = camera.Window(sheet.Nearness, Scroll);
        window.X += Occasion.Stretch;
        return window;
    }

    static Color Through(SKColor glass, Color light) => new(light.R * glass.Red / 255, light.G * glass.Green / 255, light.B * glass.Blue / 255, (int)light.A);

    void DrawHorizon(SpriteBatch sprites, Rectangle window, Color tint)
    {
        if (Occasion.Horizon.Alpha == 0) return;
        var scale = Place.Sheet.ScaleOf(window).Y;
        // With an alpha of 0, the light is only added.
        sprites.Draw(_horizon, new Rectangle(0, (int)((HorizonTop - window.Top) * scale), Canvas.Width, (int)((Backdrop.Pavement - HorizonTop) * scale)),
            Through(Occasion.Horizon, tint) with { A = 0 });
    }

    void DrawLamps(SpriteBatch sprites, BattleCamera camera, Color tint)
    {
        sprites.Begin(blendState: BlendState.Additive, samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        foreach (var (sheet, lamp, light) in _lamps)
        {
            var window = WindowOn(sheet, camera);
            var scale = Place.Sheet.ScaleOf(window);
            // The lamp repeats with its layer. This is the first one whose glow reaches into the picture.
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
