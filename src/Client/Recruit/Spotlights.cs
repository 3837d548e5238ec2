using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Recruit;

/// <summary>A dark stage with two spotlights that search it from above and meet on the fighter, and a growing light around the fighter.</summary>
sealed class Spotlights(GameHost game)
{
    const int Size = 1024, Beams = 16, ConeWide = 900, ConeHigh = 1000, PoolHigh = 120;
    const string RaysName = "stage rays", ConeName = "stage cone", PoolName = "stage pool";
    const float Speed = 7, Turn = .22f, Sweep = .42f;

    Color _color = Color.White;
    Vector3 _shown = Vector3.One;
    float _strength, _target, _time, _search = 1, _beams = .6f;

    /// <summary>Whether the spotlights have found the fighter, and stay there.</summary>
    public bool HasFound { get; set; }

    public Task Prepare() => Task.WhenAll(game.Pictures.Prepare(RaysName, DrawRays), game.Pictures.Prepare(ConeName, DrawCone), game.Pictures.Prepare(PoolName, DrawPool));

    /// <param name="color">The new colour of the light.</param>
    /// <param name="strength">From 0 (dark) to 1, which lights up the whole place.</param>
    public void Shine(Color color, float strength) => (_color, _target) = (color, strength);

    /// <summary>Switches off all lights at once.</summary>
    public void GoOut() => (_strength, _target, _beams) = (0, 0, 0);

    public void Update(float seconds)
    {
        _time += seconds;
        var share = Ease.Share(Speed, seconds);
        _shown += (_color.ToVector3() - _shown) * share;
        _strength += (_target - _strength) * share;
        if (HasFound) _search -= _search * share;
    }

    public void Draw(SpriteBatch sprites, Vector2 feet)
    {
        var color = new Color(_shown);
        sprites.Begin(transformMatrix: Canvas.Transform);
        sprites.Draw(game.Pictures.White, Canvas.Bounds, Palette.Ink * (.93f - .55f * _strength));
        sprites.End();
        sprites.Begin(blendState: BlendState.Additive, transformMatrix: Canvas.Transform);
        var rays = game.Pictures.Get(RaysName, DrawRays);
        foreach (var way in (ReadOnlySpan<int>)[1, -1])
            sprites.Draw(rays, feet - new Vector2(0, 340), null, color * (_strength * .55f), way * _time * Turn, new(Size / 2), 1.7f, SpriteEffects.None, 0);
        var (cone, pool) = (game.Pictures.Get(ConeName, DrawCone), game.Pictures.Get(PoolName, DrawPool));
        var light = Color.Lerp(color, Color.White, .3f);
        foreach (var way in (ReadOnlySpan<int>)[1, -1])
        {
            // Each spotlight has its own side and its own rhythm.
            var angle = way * (.1f + _search * (.1f + Sweep * MathF.Sin(_time * 2.1f + way)));
            var lamp = new Vector2(feet.X + way * 110, feet.Y - ConeHigh);
            // A slanted beam has a longer way to the floor, and its spot there is wider.
            var further = 1 / MathF.Cos(angle);
            var bright = light * (_beams + _strength * .3f);
            sprites.Draw(cone, lamp, null, bright, angle, new(ConeWide / 2, 0), new Vector2(.8f, further), SpriteEffects.None, 0);
            sprites.Draw(pool, lamp + new Vector2(-MathF.Tan(angle) * ConeHigh, ConeHigh), null, bright, 0, new(ConeWide / 2, PoolHigh / 2), new Vector2(.8f * further, 1), SpriteEffects.None, 0);
        }
        sprites.End();
    }

    static SKBitmap DrawRays()
    {
        var picture = Art.Bitmaps.Create(Size, Size);
        using var canvas = new SKCanvas(picture);
        canvas.Translate(Size / 2, Size / 2);
        using var paint = new SKPaint { IsAntialias = true };
        paint.Shader = SKShader.CreateRadialGradient(default, Size / 2, [SKColors.White, SKColors.White.WithAlpha(90), SKColors.White.WithAlpha(0)], [0, .4f, 1], SKShaderTileMode.Clamp);
        for (var i = 0; i < Beams; i++)
        {
            // Wide and narrow beams alternate.
            var reach = i % 2 == 0 ? 52 : 24;
            using var beam = SKPath.ParseSvgPathData($"M0 0 L-{reach} -{Size / 2} L{reach} -{Size / 2} Z");
            canvas.DrawPath(beam, paint);
            canvas.RotateDegrees(360f / Beams);
        }
        return picture;
    }

    /// <summary>The beam fades before its end, because the spot on the floor is drawn separately.</summary>
    static SKBitmap DrawCone()
    {
        const int width = ConeWide, height = ConeHigh;
        var picture = Art.Bitmaps.Create(width, height);
        using var canvas = new SKCanvas(picture);
        using var paint = new SKPaint { IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 14) };
        paint.Shader = SKShader.CreateLinearGradient(default, new(0, height), [SKColors.White.WithAlpha(190), SKColors.White.WithAlpha(85), SKColors.White.WithAlpha(0)], [0, .8f, 1], SKShaderTileMode.Clamp);
        using var cone = SKPath.ParseSvgPathData($"M{width / 2 - 60} -20 L{width / 2 + 60} -20 L{width - 60} {height} L60 {height} Z");
        canvas.DrawPath(cone, paint);
        return picture;
    }

    static SKBitmap DrawPool()
    {
        var picture = Art.Bitmaps.Create(ConeWide, PoolHigh);
        using var canvas = new SKCanvas(picture);
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White.WithAlpha(150), MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 12) };
        canvas.DrawOval(ConeWide / 2, PoolHigh / 2, ConeWide / 2 - 50, PoolHigh / 2 - 24, paint);
        return picture;
    }
}
