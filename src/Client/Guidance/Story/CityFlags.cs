using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Guidance;

/// <summary>The player's flags on the map: a golden one on each district that is won, and a red one where it is won on Hard, too.</summary>
sealed class CityFlags(GameHost game, IReadOnlyList<(Vector2 Foot, Color Color)> flags)
{
    const int Pole = 84, Wide = 66, High = 44, Detail = 2, Strips = 11;

    /// <summary>From the middle of a district's landmark to its left and right corner.</summary>
    const int Corner = 178;

    public static CityFlags Of(GameHost game)
    {
        var flags = new List<(Vector2, Color)>();
        for (var area = 0; area < District.All.Count; area++)
            foreach (var (difficulty, side, color) in ((int, int, Color)[])[(StagePlace.Normal, -1, Palette.Gold), (StagePlace.Hard, 1, Palette.Red)])
                if (StoryMap.ProgressOf(game, area, difficulty) is var (won, stages, _) && stages > 0 && won == stages)
                    flags.Add((StoryMap.PlaceOf(area) + new Vector2(side * Corner, 0), color));
        return new(game, flags);
    }

    /// <param name="corner">Where the upper left corner of the map is.</param>
    public void Draw(SpriteBatch sprites, Vector2 corner, float zoom, float time)
    {
        // Close to a district, they would be in the way.
        var light = 1 - (zoom - 1) / (CityView.Near - 1);
        if (light < .01f) return;
        var (cloth, white) = (game.Pictures.Get("flag", Wide * Detail, High * Detail, DrawCloth), game.Pictures.White);
        foreach (var (index, (foot, color)) in flags.Index())
        {
            var top = corner + (foot - new Vector2(0, Pole)) * zoom;
            sprites.Draw(white, top + new Vector2(-4, -4) * zoom, null, Palette.Ink * light, 0, Vector2.Zero, new Vector2(8, Pole + 6) * zoom, SpriteEffects.None, 0);
            sprites.Draw(white, top + new Vector2(-1.5f, -1.5f) * zoom, null, Palette.Paper * light, 0, Vector2.Zero, new Vector2(3, Pole) * zoom, SpriteEffects.None, 0);
            for (var strip = 0; strip < Strips; strip++)
            {
                // The cloth waves more the farther it is from the pole.
                var wave = MathF.Sin(time * 5 - strip * .55f + index) * strip * .45f;
                var part = new Rectangle(strip * cloth.Width / Strips, 0, cloth.Width / Strips, cloth.Height);
                sprites.Draw(cloth, top + new Vector2(3 + strip * Wide / Strips, wave) * zoom, part, color * light, 0, Vector2.Zero, zoom / Detail, SpriteEffects.None, 0);
            }
        }
    }

    /// <summary>White, because each flag has its own colour, with a star.</summary>
    static void DrawCloth(SKCanvas canvas)
    {
        canvas.Scale(Detail);
        using var paint = new SKPaint { IsAntialias = true, Color = Frames.Skia(Palette.Ink) };
        canvas.DrawRect(0, 0, Wide, High, paint);
        paint.Color = SKColors.White;
        canvas.DrawRect(0, 3, Wide - 3, High - 6, paint);
        using var star = new SKPathBuilder();
        star.AddPoly([.. Enumerable.Range(0, 10).Select(static point =>
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * point / 5);
            var reach = point % 2 == 0 ? 16 : 7.5f;
            return new SKPoint(Wide / 2f + reach * sin, High / 2f - reach * cos);
        })], true);
        using var shape = star.Detach();
        paint.Color = Frames.Skia(Palette.Ink);
        canvas.DrawPath(shape, paint);
    }
}
