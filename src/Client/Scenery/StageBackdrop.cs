/*
 * Draws a place with its own camera and sprite batch, and a dark gradient over it if IsShaded is
 * set. The setters only pass values on to Surroundings. IsQuiet, IsArena and Decoration are read
 * while Prepare chooses the layers, so they must be set before it; Update and Draw then follow
 * each frame.
 */
using Dorvane.Art.Scenery;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Scenery;

/// <summary>The place behind the widgets of a screen, dark at the top and bottom, so that texts are readable.</summary>
sealed class StageBackdrop(GameHost game, Color tint) : IDisposable
{
    readonly Surroundings _place = new();
    readonly SpriteBatch _sprites = new(game.Device);

    public BattleCamera Camera { get; } = new();

    /// <summary>False for places that are dark there already.</summary>
    public bool IsShaded { get; init; } = true;

    /// <inheritdoc cref="Surroundings.IsQuiet"/>
    public bool IsQuiet { set => _place.IsQuiet = value; }

    /// <inheritdoc cref="Surroundings.IsArena"/>
    public bool IsArena { set => _place.IsArena = value; }

    /// <inheritdoc cref="Surroundings.Decoration"/>
    public Backdrop? Decoration { set => _place.Decoration = value; }

    /// <summary>
    /// The light can change later, but whether it rains is decided in Prepare.
    /// </summary>
    public Occasion Occasion { set => _place.Occasion = value; }

    public Task Prepare(string path) => _place.Prepare(game, path);

    /// <inheritdoc cref="Surroundings.Cheer"/>
    public void Cheer() => _place.Cheer(1, float.PositiveInfinity);

    public void Update(float seconds)
    {
        _place.Update(seconds);
        Camera.Update(seconds);
    }

    public void Draw()
    {
        // Layers that pass in front of fighters don't appear, as only the part behind them is
        // drawn.
        _place.Draw(_sprites, Camera, before: false, tint);
        if (!IsShaded) return;
        _sprites.Begin(transformMatrix: Canvas.Transform);
        _sprites.Draw(game.Pictures.Get("stage shade", 4, 540, static canvas =>
        {
            using var paint = new SKPaint();
            SKColor[] shades = [.. new byte[] { 235, 90, 0, 40, 240 }.Select(depth => Frames.Skia(Palette.Ink, depth))];
            paint.Shader = SKShader.CreateLinearGradient(default, new(0, 540), shades, [0, .2f, .4f, .72f, 1], SKShaderTileMode.Clamp);
            canvas.DrawPaint(paint);
        }), Canvas.Bounds, Color.White);
        _sprites.End();
    }

    /// <summary>
    /// Only the batch is released here; the textures of the place are shared with other scenes.
    /// </summary>
    public void Dispose() => _sprites.Dispose();
}
