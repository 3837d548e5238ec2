/*
 * Draws one picture of the news, cropped to cover the widget's bounds. Rendering requests it under
 * a key made from the address, and Load supplies it, or the painted name of the game if loading
 * fails. A new address drops the kept texture, so the next render requests again.
 */
using System.Diagnostics;
using Dorvane.Art;
using Dorvane.Art.Scenery;
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Client.Lobby;

/// <summary>The picture of a news item, which fills its place. If there is none, the name of the game is shown.</summary>
sealed class NewsPicture : Widget
{
    readonly GameHost _game;
    Texture2D? _picture;

    public NewsPicture(GameHost game, string address, int width, int height) => (_game, Address, Width, Height) = (game, address, width, height);

    public string Address
    {
        get;
        set => (field, _picture) = (value, null);
    }

    public override void InternalRender(RenderContext context)
    {
        // While there is no texture yet, nothing is drawn, and the next render asks again.
        if ((_picture ??= _game.Pictures.Request("news " + Address, Load)) is not { } picture) return;
        // Pictures that are too wide or too high are cut off equally on both sides.
        var place = ActualBounds;
        // The smaller ratio gives the largest cut that fits inside the picture. For 1000 x 460 in
        // a place of 988 x 428 it is about 1.012, so the cut is 433 high and starts at 13.
        var scale = Math.Min(picture.Width / (float)place.Width, picture.Height / (float)place.Height);
        var (width, height) = ((int)(place.Width * scale), (int)(place.Height * scale));
        context.DrawSmooth(picture, place, new Rectangle((picture.Width - width) / 2, (picture.Height - height) / 2, width, height), Color.White);
    }

    async Task<SKBitmap> Load()
    {
        try
        {
            return await _game.Loader.LoadAsync(Address);
        }
        catch (PictureException failure)
        {
            Trace.TraceWarning(failure.Message);
            return await PictureLibrary.Paint(DrawName);
        }
    }

    static SKBitmap DrawName()
    {
        // Not disposed here, because the caller receives it.
        var picture = Bitmaps.Create(1000, 460);
        using var canvas = new SKCanvas(picture);
        using var bitmap = Logo.Draw(800);
        using var name = SKImage.FromBitmap(bitmap);
        canvas.Clear(Frames.Skia(Palette.Night));
        canvas.DrawImage(name, (picture.Width - name.Width) / 2, (picture.Height - name.Height) / 2, SKSamplingOptions.Default);
        return picture;
    }
}
