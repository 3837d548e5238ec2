using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Scenes;

/// <summary>
/// Shows how far the next scene is loaded, if that takes long. Behind it, the old scene stays as a dark, still picture:
/// nothing has to be drawn anew, which would only delay the next scene. The sign lies over its lower edge, where no faces are.
/// </summary>
sealed class LoadingSign(GraphicsDevice device, SpriteBatch sprites, PictureLibrary pictures, Frames frames) : IDisposable
{
    const float FadeTime = .3f, BandDarkness = .97f;
    const int Edge = 5;

    /// <summary>Not every scene knows how far it is, so the bar also creeps on by itself: it gets to half of its end in this time, in seconds.</summary>
    const float HalfTime = 2;

    /// <summary>How much smaller the old picture is kept. That makes it a little softer.</summary>
    const int Shrink = 2;

    static readonly Rectangle Band = new(0, 850, Canvas.Width, 230), Bar = new((Canvas.Width - 760) / 2, 990, 760, 40);

    readonly SpriteTextPainter _painter = new(sprites);
    readonly SmoothFrame _groove = frames.Groove, _fill = frames.Bar(Palette.Orange);
    readonly RenderTarget2D _behind = new(device, Canvas.Width / Shrink, Canvas.Height / Shrink);
    SceneLoad? _shown;
    TextLayout? _text;

    /// <summary>Keeps the last picture of the old scene, once for each wait.</summary>
    public void Keep(Texture2D last, SceneLoad load)
    {
        if (_shown == load) return;
        (_shown, _text) = (load, new(load.Prospect, TextStyles.Headline));
        device.SetRenderTarget(_behind);
        sprites.Begin(samplerState: SamplerState.LinearClamp);
        sprites.Draw(last, _behind.Bounds, Color.White);
        sprites.End();
    }

    /// <param name="darkness">From 0 to 1.</param>
    public void Draw(SceneLoad load, float darkness)
    {
        var waited = load.Waited - SceneLoader.DuskTime;
        var shown = Math.Min(1, waited / FadeTime);
        sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        sprites.Draw(_behind, Canvas.Bounds, Color.White);
        // The old picture was half dark already when it was kept.
        sprites.Draw(pictures.White, Canvas.Bounds, Palette.Ink * ((darkness - SceneLoader.Dusk) / (1 - SceneLoader.Dusk)));
        var progress = Math.Max(load.Progress, waited / (waited + HalfTime));
        // No words of the old scene show through.
        sprites.Draw(pictures.White, Band, Palette.Ink * (BandDarkness * shown));
        _text!.Draw(_painter, new((Canvas.Width - _text.Size.X) / 2, Bar.Y - 10 - _text.Size.Y));
        _groove.Draw(sprites, Bar, Color.White);
        var done = Bar;
        done.Inflate(-Edge, -Edge);
        done.Width = (int)(done.Width * progress);
        if (done.Width > 1) _fill.Draw(sprites, done, Color.White);
        sprites.End();
    }

    public void Dispose() => _behind.Dispose();
}
