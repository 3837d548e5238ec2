using Dorvane.Art.Scenery;
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Scenes;

/// <summary>Shows how far the next scene is loaded, if the screen had to go dark before it.</summary>
sealed class LoadingSign(SpriteBatch sprites, PictureLibrary pictures)
{
    const float FadeTime = .3f;
    const int Width = 720, Height = 18, Line = 5;

    readonly SpriteTextPainter _painter = new(sprites);
    readonly TextLayout _text = new("GETTING READY", TextStyles.Headline);

    public void Draw(SceneLoad load)
    {
        // Most scenes open sooner, and drawing this picture would only delay them.
        if (load.Waited < SceneLoader.DuskTime) return;
        var city = pictures.Request("loading", LoadingPicture.Render);
        if (city is not null) sprites.Draw(city, Canvas.Bounds, Color.White * Math.Min(1, (load.Waited - SceneLoader.DuskTime) / FadeTime));
        var bar = new Rectangle((Canvas.Width - Width) / 2, 620, Width, Height);
        var frame = bar;
        frame.Inflate(Line, Line);
        sprites.Draw(pictures.White, frame, Palette.Ink);
        sprites.Draw(pictures.White, bar, Palette.Panel);
        sprites.Draw(pictures.White, bar with { Width = (int)(Width * load.Progress) }, Palette.Gold);
        sprites.Draw(pictures.White, bar with { Width = (int)(Width * load.Progress), Height = Line }, Color.White * .5f);
        _text.Draw(_painter, new((Canvas.Width - _text.Size.X) / 2, 490));
    }
}
