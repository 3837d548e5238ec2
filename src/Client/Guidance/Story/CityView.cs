using Dorvane.Art;
using Dorvane.Art.Scenery.City;
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Guidance;

/// <summary>The city from above, as a whole or close to a district. Clouds part when the map opens.</summary>
sealed class CityView(GameHost game) : IDisposable
{
    public const float Near = 2.1f;

    const float Sharpness = 2, CloudTime = 1.3f;

    /// <summary>Darkens the city in the close view, so that the way through it stands out.</summary>
    static readonly Color NearTint = new(150, 136, 184);

    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(100);

    Vector2 _middle = Whole, _targetMiddle = Whole;
    float _zoom = 1, _targetZoom = 1, _time;
    Texture2D? _map, _clouds;

    /// <summary>The flags on the districts that the player has won.</summary>
    public CityFlags? Flags { get; init; }

    static Vector2 Whole => Canvas.Bounds.Center.ToVector2();

    /// <summary>Draws the map once, with enough detail for the close view.</summary>
    public async Task Prepare()
    {
        game.IsCityDrawn = true;
        var (map, clouds) = (game.Pictures.Make("city", () => DrawCity(game)), game.Pictures.Make("clouds", () => Pack(game, DrawCloudBank)));
        (_map, _clouds) = (await map, await clouds);
    }

    /// <summary>Draws the map in advance, once all pictures of the current screen are ready, so that the player needn't wait for it.</summary>
    public static async Task DrawAhead(GameHost game)
    {
        if (!game.Options.PreparesAhead) return;
        do await Task.Delay(Moment);
        while (game.Pictures.Unfinished > 0);
        if (game.IsCityDrawn) return;
        game.IsCityDrawn = true;
        foreach (var part in await game.Pictures.Film("city", () => PictureLibrary.Paint<PackedPicture[]?>(() => [DrawCity(game)])) ?? []) part.Dispose();
    }

    static PackedPicture DrawCity(GameHost game) => Pack(game, static () => CityMap.Render(Sharpness));

    static PackedPicture Pack(GameHost game, Func<SKBitmap> draw)
    {
        using var picture = draw();
        return new(game.Pictures.Shelf, picture);
    }

    /// <summary>Moves close to a place on the map, or back to the whole city without one.</summary>
    public void Look(Vector2? place) => (_targetMiddle, _targetZoom) = place is { } near ? (Inside(near), Near) : (Whole, 1);

    /// <summary>Shows a place from close by, without moving there.</summary>
    public void Stand(Vector2 place) => (_middle, _targetMiddle, _zoom, _targetZoom) = (place, place, Near, Near);

    public void Update(float seconds)
    {
        _time += seconds;
        var share = Ease.Share(5, seconds);
        _zoom += (_targetZoom - _zoom) * share;
        _middle += (_targetMiddle - _middle) * share;
    }

    public void Draw(SpriteBatch sprites)
    {
        var corner = Whole - _middle * _zoom;
        sprites.Draw(_map, corner, null, Color.Lerp(Color.White, NearTint, (_zoom - 1) / (Near - 1)), 0, Vector2.Zero, _zoom / Sharpness, SpriteEffects.None, 0);
        Flags?.Draw(sprites, corner, _zoom, _time);
    }

    public void DrawClouds(SpriteBatch sprites)
    {
        if (_time > CloudTime) return;
        var way = Ease.In(_time / CloudTime);
        var color = Color.White * Math.Min(1, 2 * (1 - way));
        sprites.Draw(_clouds, new Vector2(-200 - way * 1200, 0), color);
        sprites.Draw(_clouds, new Vector2(820 + way * 1200, 0), null, color, 0, Vector2.Zero, 1, SpriteEffects.FlipHorizontally, 0);
    }

    /// <summary>The map takes as much memory as a whole background.</summary>
    public void Dispose()
    {
        _map?.Dispose();
        _clouds?.Dispose();
    }

    /// <summary>Keeps the edge of the map out of the picture.</summary>
    public static Vector2 Inside(Vector2 place) => Vector2.Clamp(place, Whole / Near, new Vector2(Canvas.Width, Canvas.Height) - Whole / Near);

    /// <summary>Three layers of clouds. Each has a common outline, and is shaped by light from above.</summary>
    static SKBitmap DrawCloudBank()
    {
        const int line = 7;
        var picture = Bitmaps.Create(1300, 1080);
        using var canvas = new SKCanvas(picture);
        using var paint = new SKPaint { IsAntialias = true };
        for (var layer = 0; layer < 3; layer++)
        {
            var (edge, color) = (1010 - layer * 240, Color.Lerp(Palette.Panel, Palette.Line, .2f + layer * .3f));
            var light = Color.Lerp(color, Color.White, .2f);
            // Large and small clouds alternate along the edge, with the rest of the layer behind them.
            var puffs = Enumerable.Range(0, 17).SelectMany(i => ((int X, int Y, int Size)[])
            [
                (edge - 270 - i * 89 % 130, i * 80 - 70, 200),
                (edge - 30 + (int)(110 * MathF.Sin(i * .8f + layer * 2.3f)), i * 80 - 100, i % 2 == 0 ? 150 - i * 31 % 50 : 64 + i * 17 % 44),
            ]).OrderBy(static puff => puff.Y).ToList();
            paint.Color = Frames.Skia(Palette.Ink);
            foreach (var (x, y, size) in puffs) canvas.DrawCircle(x, y, size + line, paint);
            paint.Color = Frames.Skia(color);
            canvas.DrawRect(0, 0, edge - 250, picture.Height, paint);
            foreach (var (x, y, size) in puffs)
            {
                paint.Shader = SKShader.CreateRadialGradient(new(x + size * .2f, y + size * .35f), size * 1.4f,
                    [Frames.Skia(color), Frames.Skia(color), Frames.Skia(light)], [0, .55f, 1], SKShaderTileMode.Clamp);
                canvas.DrawCircle(x, y, size, paint);
            }
            paint.Shader = null;
        }
        return picture;
    }
}
