using Dorvane.Art.Scenery;
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Scenery;

/// <summary>Haze between the background and the fighters, and dark corners, so that the background recedes.</summary>
sealed class Haze
{
    /// <summary>The rows of the background behind the haze. It is thickest where the wall meets the floor.</summary>
    const int Top = 430, Bottom = 930;

    /// <summary>Adds less light to what is already bright: dark lines become lighter, while windows and neon signs stay as they are. Only the corners get darker.</summary>
    static readonly BlendState Veil = new()
    {
        ColorSourceBlend = Blend.InverseDestinationColor,
        AlphaSourceBlend = Blend.Zero,
        ColorDestinationBlend = Blend.InverseSourceAlpha,
        AlphaDestinationBlend = Blend.One,
    };

    readonly Color _color;
    readonly Texture2D _band, _corners;

    public Haze(PictureLibrary pictures, SKColor color)
    {
        _color = new Color(color.Red, color.Green, color.Blue, (byte)0);
        _band = pictures.Get("haze", 4, 128, static canvas =>
        {
            using var paint = new SKPaint();
            paint.Shader = SKShader.CreateLinearGradient(default, new(0, 128), [.. new byte[] { 0, 70, 150, 120, 0 }.Select(SKColors.White.WithAlpha)],
                [0, .3f, .62f, .74f, 1], SKShaderTileMode.Clamp);
            canvas.DrawPaint(paint);
        });
        _corners = pictures.Get("dark corners", 240, 135, static canvas =>
        {
            using var paint = new SKPaint();
            canvas.Scale(1, .5625f);
            paint.Shader = SKShader.CreateRadialGradient(new(120, 112), 176, [SKColors.Black.WithAlpha(0), SKColors.Black.WithAlpha(0), SKColors.Black.WithAlpha(150)],
                [0, .52f, 1], SKShaderTileMode.Clamp);
            canvas.DrawPaint(paint);
        });
    }

    /// <param name="strength">From 0 (clear air) to 1.</param>
    public void Draw(SpriteBatch sprites, BattleCamera camera, float strength)
    {
        var window = camera.Window(1);
        var scale = Canvas.Height / (float)window.Height;
        int top = (int)((Top - window.Top) * scale), bottom = (int)((Bottom - window.Top) * scale);
        sprites.Begin(blendState: Veil, samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        sprites.Draw(_band, new Rectangle(0, top, Canvas.Width, bottom - top), _color * strength);
        sprites.Draw(_corners, Canvas.Bounds, Color.White);
        sprites.End();
    }
}
