using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Scenes;

/// <summary>
/// Shows how far the next scene is loaded, if that takes long. The old scene, as a still picture, gives way to the title:
/// both are kept, because anything drawn anew would only delay the next scene.
/// </summary>
sealed class LoadingSign(GraphicsDevice device, SpriteBatch sprites, PictureLibrary pictures, Frames frames) : IDisposable
{
    const float FadeTime = .5f;
    const int Edge = 5;

    /// <summary>How much smaller the old picture is kept. That makes it a little softer.</summary>
    const int Shrink = 2;

    /// <summary>Where the title screen has its own bar.</summary>
    static readonly Rectangle Bar = new((Canvas.Width - 760) / 2, Canvas.Height - 84, 760, 40);

    readonly SpriteTextPainter _painter = new(sprites);
    readonly TextLayout _text = new("Getting ready", TextStyles.Subtitle with { Outline = 2 });
    readonly SmoothFrame _groove = frames.Groove, _fill = frames.Bar(Palette.Orange);
    readonly RenderTarget2D _behind = new(device, Canvas.Width / Shrink, Canvas.Height / Shrink);
    RenderTarget2D? _title;
    SceneLoad? _shown;

    /// <summary>Keeps the last picture of the old scene, once for each wait.</summary>
    public void Keep(Texture2D last, SceneLoad load)
    {
        if (_shown == load) return;
        _shown = load;
        Copy(last, _behind);
    }

    /// <summary>Keeps the picture of the title for all later waits.</summary>
    public void KeepTitle(Texture2D picture) => Copy(picture, _title ??= new(device, Canvas.Width, Canvas.Height));

    void Copy(Texture2D from, RenderTarget2D to)
    {
        device.SetRenderTarget(to);
        sprites.Begin(samplerState: SamplerState.LinearClamp);
        sprites.Draw(from, to.Bounds, Color.White);
        sprites.End();
        device.SetRenderTarget(null);
    }

    /// <param name="darkness">From <see cref="SceneLoader.Dusk"/> to 1, when the next scene is ready.</param>
    public void Draw(SceneLoad load, float darkness)
    {
        var shown = Math.Min(1, (load.Waited - SceneLoader.DuskTime) / FadeTime);
        sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        sprites.Draw(_behind, Canvas.Bounds, Color.White);
        if (_title is not null) sprites.Draw(_title, Canvas.Bounds, Color.White * shown);
        _text.Draw(_painter, new((Canvas.Width - _text.Size.X) / 2, Bar.Y - 10 - _text.Size.Y));
        _groove.Draw(sprites, Bar, Color.White);
        var done = Bar;
        done.Inflate(-Edge, -Edge);
        done.Width = (int)(done.Width * load.Progress);
        if (done.Width > 1) _fill.Draw(sprites, done, Color.White);
        sprites.Draw(pictures.White, Canvas.Bounds, Palette.Ink * ((darkness - SceneLoader.Dusk) / (1 - SceneLoader.Dusk)));
        sprites.End();
    }

    public void Dispose()
    {
        _behind.Dispose();
        _title?.Dispose();
    }
}
