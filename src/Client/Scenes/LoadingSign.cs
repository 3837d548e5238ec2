using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Scenes;

/// <summary>
/// Shows how far the next scene is loaded, if that takes long. Behind it, the old scene stays as a dark, still picture:
/// nothing has to be drawn anew, which would only delay the next scene.
/// </summary>
sealed class LoadingSign(GraphicsDevice device, SpriteBatch sprites, PictureLibrary pictures) : IDisposable
{
    const float FadeTime = .3f;
    const int Width = 720, Height = 18, Line = 5;

    /// <summary>How much smaller the old picture is kept. That makes it a little softer.</summary>
    const int Shrink = 2;

    readonly SpriteTextPainter _painter = new(sprites);
    readonly TextLayout _text = new("GETTING READY", TextStyles.Headline);
    readonly RenderTarget2D _behind = new(device, Canvas.Width / Shrink, Canvas.Height / Shrink);
    SceneLoad? _shown;

    /// <summary>Keeps the last picture of the old scene, once for each wait.</summary>
    public void Keep(Texture2D last, SceneLoad load)
    {
        if (_shown == load) return;
        _shown = load;
        device.SetRenderTarget(_behind);
        sprites.Begin(samplerState: SamplerState.LinearClamp);
        sprites.Draw(last, _behind.Bounds, Color.White);
        sprites.End();
    }

    /// <param name="darkness">From 0 to 1.</param>
    public void Draw(SceneLoad load, float darkness)
    {
        sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        sprites.Draw(_behind, Canvas.Bounds, Color.White);
        sprites.Draw(pictures.White, Canvas.Bounds, Palette.Ink * (darkness * Math.Min(1, (load.Waited - SceneLoader.DuskTime) / FadeTime)));
        var bar = new Rectangle((Canvas.Width - Width) / 2, 620, Width, Height);
        var frame = bar;
        frame.Inflate(Line, Line);
        sprites.Draw(pictures.White, frame, Palette.Ink);
        sprites.Draw(pictures.White, bar, Palette.Panel);
        sprites.Draw(pictures.White, bar with { Width = (int)(Width * load.Progress) }, Palette.Gold);
        sprites.Draw(pictures.White, bar with { Width = (int)(Width * load.Progress), Height = Line }, Color.White * .5f);
        _text.Draw(_painter, new((Canvas.Width - _text.Size.X) / 2, 490));
        sprites.End();
    }

    public void Dispose() => _behind.Dispose();
}
