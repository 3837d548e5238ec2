/*
 * Checks on a real graphics device how packed pictures share the textures of a shelf with little
 * room. One test reads the pixels back and compares them with the source bitmaps, the other
 * watches which textures are disposed. Both depend on BeginFrame, because textures that are over
 * the limit are given up between frames and not during one.
 */
using Dorvane.Art;
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework;
using SkiaSharp;

namespace Dorvane.Client.Tests.Engine;

[Collection(ScreenCollection.Name)]
public sealed class PictureShelfTests(ScreenFixture screen)
{
    /// <summary>There is room for only one of the two textures, so each picture reuses the texture of the other.</summary>
    [Fact]
    public void Pictures_stay_the_same_when_textures_are_reused() => screen.Play(player =>
    {
        using var shelf = new PictureShelf(player.Game.Device, room: 96 * 96 * 4);
        using var large = Draw(90, 70, SKColors.Orange);
        using var small = Draw(70, 66, SKColors.Teal);
        using PackedPicture first = new(shelf, large), second = new(shelf, small), part = new(shelf, small, new(10, 5, 69, 64));
        // From the second round on, each picture has lost its texture to another one and has to be
        // unpacked again.
        for (var round = 0; round < 3; round++)
        {
            Check(first, large, default);
            Check(second, small, default);
            Check(part, small, new(10, 5));
        }

        void Check(PackedPicture picture, SKBitmap source, SKPointI corner)
        {
            shelf.BeginFrame();
            var texture = picture.Texture;
            var seen = new Color[texture.Width * texture.Height];
            texture.GetData(seen);
            for (var y = 0; y < texture.Height; y++)
                for (var x = 0; x < texture.Width; x++)
                {
                    // A texture may be larger than its picture. The rest must be empty, or remains
                    // of the previous picture would show. For the part, pixel (0, 0) is compared
                    // with (10, 5) of the source.
                    var pixel = x < picture.Width && y < picture.Height ? source.GetPixel(x + corner.X, y + corner.Y) : SKColors.Empty;
                    Assert.Equal(new Color(pixel.Red, pixel.Green, pixel.Blue, pixel.Alpha), seen[y * texture.Width + x]);
                }
        }
    });

    [Fact]
    public void Textures_beyond_the_limit_are_released_in_the_next_frame() => screen.Play(player =>
    {
        using var shelf = new PictureShelf(player.Game.Device, room: 64 * 64 * 4);
        using var drawn = Draw(60, 60, SKColors.Orange);
        var pictures = Enumerable.Range(0, 4).Select(_ => new PackedPicture(shelf, drawn)).ToList();
        // There is room for 16,384 bytes and each picture needs at least 60 * 60 * 4 = 14,400, so
        // three textures in one frame exceed the limit.
        var crowd = pictures.Take(3).Select(static picture => picture.Texture).ToList();
        shelf.BeginFrame();
        // The fourth picture takes over the third texture, while the first two are disposed.
        Assert.Same(crowd[2], pictures[3].Texture);
        Assert.Equal([true, true, false], crowd.Select(static texture => texture.IsDisposed));
        foreach (var picture in pictures) picture.Dispose();
    });

    /// <summary>A picture with large areas of one colour, and single pixels in between.</summary>
    static SKBitmap Draw(int width, int height, SKColor colour)
    {
        var bitmap = Bitmaps.Create(width, height);
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { Color = colour };
        canvas.Clear();
        canvas.DrawRect(8, 8, width - 20, height - 12, paint);
        // The column moves on by 7 in each row and wraps round at the width, which scatters the
        // pixels.
        for (var i = 0; i < height; i++) bitmap.SetPixel(i * 7 % width, i, new((byte)i, 0, 255));
        return bitmap;
    }
}
