using Dorvane.Art;
using Dorvane.Art.Scenery.City;
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Pve;

/// <summary>The city from above. It can be seen as a whole or one district at a time, and clouds part when the player arrives.</summary>
sealed class CityView(GameHost game) : IDisposable
{
    public const float Near = 2.1f;

    const float Sharpness = 2, CloudTime = 1.3f;

    /// <summary>From near by, the city steps back behind the way through it.</summary>
    static readonly Color NearTint = new(150, 136, 184);

    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(100);

    Vector2 _middle = Whole, _targetMiddle = Whole;
    float _zoom = 1, _targetZoom = 1, _time;
    Texture2D? _map, _clouds;

    static Vector2 Whole => Canvas.Bounds.Center.ToVector2();

    /// <summary>The map is drawn once, at a size that bears the nearest look.</summary>
    public async Task Prepare()
    {
        game.IsCityDrawn = true;
        var (map, clouds) = (game.Pictures.Make("city", () => DrawCity(game)), game.Pictures.Make("clouds", () => Pack(game, DrawCloudBank)));
        (_map, _clouds) = (await map, await clouds);
    }

    /// <summary>Draws the map while the player is still elsewhere and sees all there is to see, so that he needn't wait for it.</summary>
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

    /// <summary>Goes near to a place of the map, or back up with none.</summary>
    public void Look(Vector2? place) => (_targetMiddle, _targetZoom) = place is { } near ? (Inside(near), Near) : (Whole, 1);

    /// <summary>Is near a place at once.</summary>
    public void Stand(Vector2 place) => (_middle, _targetMiddle, _zoom, _targetZoom) = (place, place, Near, Near);

    public void Update(float seconds)
    {
        _time += seconds;
        var share = Ease.Share(5, seconds);
        _zoom += (_targetZoom - _zoom) * share;
        _middle += (_targetMiddle - _middle) * share;
    }

    public void Draw(SpriteBatch sprites) => sprites.Draw(
        _map, Whole - _middle * _zoom, null, Color.Lerp(Color.White, NearTint, (_zoom - 1) / (Near - 1)), 0, Vector2.Zero, _zoom / Sharpness, SpriteEffects.None, 0);

    public void DrawClouds(SpriteBatch sprites)
    {
        if (_time > CloudTime) return;
        var way = Ease.In(_time / CloudTime);
        var color = Color.White * Math.Min(1, 2 * (1 - way));
        sprites.Draw(_clouds, new Vector2(-200 - way * 1200, 0), color);
        sprites.Draw(_clouds, new Vector2(820 + way * 1200, 0), null, color, 0, Vector2.Zero, 1, SpriteEffects.FlipHorizontally, 0);
    }

    /// <summary>It takes as much room as a whole place.</summary>
    public void Dispose()
    {
        _map?.Dispose();
        _clouds?.Dispose();
    }

    /// <summary>The edge of the map never shows.</summary>
    public static Vector2 Inside(Vector2 place) => Vector2.Clamp(place, Whole / Near, new Vector2(Canvas.Width, Canvas.Height) - Whole / Near);

    static SKBitmap DrawCloudBank()
    {
        var picture = Bitmaps.Create(1300, 1080);
        using var canvas = new SKCanvas(picture);
        using var paint = new SKPaint { IsAntialias = true };
        for (var layer = 0; layer < 3; layer++)
            // From top to bottom, so that each puff lies on the ones above it.
            foreach (var (x, y, size) in Enumerable.Range(0, 22)
                .Select(i => (X: i * 173 % 900 + 70 - layer * 110, Y: i * 67 % 1180 - 20, Size: 150 + i * 29 % 90 - layer * 12)).OrderBy(puff => puff.Y))
            {
                var color = Color.Lerp(Palette.Panel, Palette.Line, .15f + layer * .3f);
                paint.Color = Frames.Skia(Palette.Ink);
                canvas.DrawCircle(x, y, size + 6, paint);
                paint.Shader = SKShader.CreateLinearGradient(new(0, y - size), new(0, y + size * .6f),
                    [Frames.Skia(Color.Lerp(color, Color.White, .22f)), Frames.Skia(color)], SKShaderTileMode.Clamp);
                canvas.DrawCircle(x, y, size, paint);
                paint.Shader = null;
            }
        return picture;
    }
}
