using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Battle;

/// <summary>A beam of light on the fighter whose turn it is. It glides to the next one, so that the player's eye follows.</summary>
public sealed class TurnLight(PictureLibrary pictures)
{
    const int Width = 300, Height = 900, Narrow = 60;

    readonly Texture2D _beam = pictures.Get("turn light", Width, Height, static canvas =>
    {
        using var cone = new SKPathBuilder();
        cone.MoveTo((Width - Narrow) / 2f, 0);
        cone.LineTo((Width + Narrow) / 2f, 0);
        cone.LineTo(Width - 36, Height);
        cone.LineTo(36, Height);
        cone.Close();
        using var path = cone.Detach();
        using var paint = new SKPaint { IsAntialias = true, MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 24) };
        paint.Shader = SKShader.CreateLinearGradient(default, new SKPoint(0, Height),
            [SKColors.White.WithAlpha(20), SKColors.White.WithAlpha(190), SKColors.White.WithAlpha(0)], [0, .93f, 1], SKShaderTileMode.Clamp);
        canvas.DrawPath(path, paint);
    });

    /// <summary>The fighter in the light, now or last, and the distance of the light from it while it glides there.</summary>
    FighterBody? _whose;
    Vector2 _feet, _behind;
    Color _color;
    float _strength;

    /// <param name="whose">The fighter whose turn it is; null during an action.</param>
    /// <param name="color">The colour of the fighter's side.</param>
    public void Update(float seconds, FighterBody? whose, Color color)
    {
        var share = _strength < .05f ? 1 : Ease.Share(11, seconds);
        if (whose is not null)
        {
            if (whose != _whose) (_whose, _behind) = (whose, _feet - whose.Feet);
            _color = Color.Lerp(_color, color, share);
        }
        // The camera moves all fighters on the canvas, and the light with them.
        _behind *= 1 - share;
        if (_whose is not null) _feet = _whose.Feet + _behind;
        _strength += ((whose is null ? 0 : 1) - _strength) * Ease.Share(whose is null ? 12 : 7, seconds);
    }

    public void Draw(SpriteBatch sprites, float zoom)
    {
        if (_strength < .02f) return;
        // With an alpha of 0, it only adds light to what is behind.
        var light = _color * (.66f * _strength);
        light.A = 0;
        sprites.Draw(_beam, _feet + new Vector2(0, 14 * zoom), null, light, 0, new Vector2(Width / 2f, Height), new Vector2(.85f * zoom, 1.1f), SpriteEffects.None, 0);
    }
}
