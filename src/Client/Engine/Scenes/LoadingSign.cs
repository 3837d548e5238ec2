using Dorvane.Client.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Engine.Scenes;

/// <summary>How far the next scene is, once the screen has been dark for longer than a blink.</summary>
sealed class LoadingSign(SpriteBatch sprites, PictureLibrary pictures)
{
    const float Patience = .4f;
    const int Width = 640, Height = 16;

    readonly SpriteTextPainter _painter = new(sprites);
    readonly TextLayout _text = new("GETTING READY", TextStyles.Headline);

    public void Draw(SceneLoad load)
    {
        if (load.Waited < Patience) return;
        var bar = new Rectangle((Canvas.Width - Width) / 2, 560, Width, Height);
        sprites.Draw(pictures.White, bar, Palette.Panel);
        sprites.Draw(pictures.White, bar with { Width = (int)(Width * load.Progress) }, Palette.Gold);
        _text.Draw(_painter, new((Canvas.Width - _text.Size.X) / 2, 440));
    }
}
