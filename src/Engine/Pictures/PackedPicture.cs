using System.Buffers;
using System.Runtime.InteropServices;
using Dorvane.Art;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Engine.Pictures;

/// <summary>
/// One moment of a film. Its pixels wait packed, at a fifth of their size, and have a texture only while the <see cref="PictureShelf"/> has room for it.
/// </summary>
public sealed class PackedPicture : IDisposable
{
    const uint Equal = 1u << 31;

    /// <summary>Fewer equal pixels are no shorter when they are counted.</summary>
    const int ShortestRun = 4;

    /// <summary>From one row that is looked at to the next: a mouse points no more exactly.</summary>
    const int Step = 4;

    /// <summary>Less of a pixel is not seen.</summary>
    const uint Faint = 40;

    readonly PictureShelf _shelf;

    /// <summary>
    /// Where each row begins, and then row by row: how many pixels follow, and these; or, marked as equal, how many there are of the one that follows.
    /// </summary>
    readonly SKData _packed;

    /// <summary>Can be made on any thread.</summary>
    /// <param name="area">What of the bitmap is the picture.</param>
    public PackedPicture(PictureShelf shelf, SKBitmap bitmap, SKRectI area, Vector2 origin = default)
    {
        (_shelf, Width, Height, Origin) = (shelf, area.Width, area.Height, origin);
        // No row gets longer than its pixels and one number, and another one says where it begins.
        // A map of the whole city takes 33 MB here. The collector's heap would keep them for long, and a bitmap gives them back.
        using var room = new SKBitmap(new SKImageInfo(Width + 2, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        var packed = MemoryMarshal.Cast<byte, uint>(room.GetPixelSpan());
        var row = ArrayPool<uint>.Shared.Rent(Width);
        var length = Height;
        for (var y = 0; y < Height; y++)
        {
            var pixels = row.AsSpan(0, Width);
            bitmap.CopyPixels(area.Left, area.Top + y, MemoryMarshal.AsBytes(pixels));
            packed[y] = (uint)length;
            length += Pack(pixels, packed[length..]);
        }
        _packed = SKData.CreateCopy(MemoryMarshal.AsBytes(packed[..length]));
        ArrayPool<uint>.Shared.Return(row);
    }

    public PackedPicture(PictureShelf shelf, SKBitmap bitmap) : this(shelf, bitmap, bitmap.Info.Rect) { }

    /// <summary>One that was packed before.</summary>
    internal PackedPicture(PictureShelf shelf, int width, int height, Vector2 origin, SKData packed) =>
        (_shelf, Width, Height, Origin, _packed) = (shelf, width, height, origin, packed);

    public int Width { get; }
    public int Height { get; }

    /// <summary>The point by which it is put somewhere, such as the place between a figure's feet. It can lie outside.</summary>
    public Vector2 Origin { get; }

    internal ReadOnlySpan<uint> Packed => MemoryMarshal.Cast<byte, uint>(_packed.AsSpan());

    /// <summary>To be drawn in this frame; for a later one, ask again. It can be larger than the picture, and is clear there.</summary>
    public Texture2D Texture => _shelf.Show(this);

    /// <summary>What the shelf knows about it.</summary>
    internal (Texture2D? Texture, int LastFrame) Shown { get; set; }

    /// <summary>The whole picture as it was drawn, for whoever shows it all the time.</summary>
    public SKBitmap Unpack()
    {
        // They are packed in the order of textures.
        var picture = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        Unpack(MemoryMarshal.Cast<byte, uint>(picture.GetPixelSpan()), Width, Height);
        return picture;
    }

    /// <summary>Into the upper left corner of an area that may be larger.</summary>
    internal void Unpack(Span<uint> pixels, int width, int height)
    {
        var rest = Packed[Height..];
        for (var row = 0; row < Height; row++)
        {
            var line = pixels.Slice(row * width, width);
            for (var left = Width; left > 0;)
            {
                var count = (int)(rest[0] & ~Equal);
                var areEqual = rest[0] >= Equal;
                if (areEqual) line[..count].Fill(rest[1]);
                else rest.Slice(1, count).CopyTo(line);
                rest = rest[(areEqual ? 2 : count + 1)..];
                line = line[count..];
                left -= count;
            }
            line.Clear();
        }
        pixels[(Height * width)..(height * width)].Clear();
    }

    /// <summary>Something is to be seen here, or no further away than <paramref name="near"/> pixels.</summary>
    public bool Shows(float x, float y, int near)
    {
        for (var row = (int)y - near; row <= (int)y + near; row += Step)
            if (row >= 0 && row < Height && Shows(row, (int)x - near, (int)x + near)) return true;
        return false;
    }

    bool Shows(int row, int left, int right)
    {
        var packed = Packed;
        var rest = packed[(int)packed[row]..];
        for (var x = 0; x < Width && x <= right;)
        {
            var count = (int)(rest[0] & ~Equal);
            var areEqual = rest[0] >= Equal;
            for (var at = Math.Max(x, left); at < x + count && at <= right; at++)
                // The last byte of a pixel says how much of it is there.
                if (rest[areEqual ? 1 : 1 + at - x] >> 24 > Faint) return true;
            rest = rest[(areEqual ? 2 : count + 1)..];
            x += count;
        }
        return false;
    }

    static int Pack(ReadOnlySpan<uint> pixels, Span<uint> packed)
    {
        var (length, single) = (0, -1);
        while (pixels.Length > 0)
        {
            var run = pixels.IndexOfAnyExcept(pixels[0]);
            if (run < 0) run = pixels.Length;
            if (run >= ShortestRun)
            {
                (packed[length], packed[length + 1]) = ((uint)run | Equal, pixels[0]);
                (length, single) = (length + 2, -1);
            }
            else
            {
                if (single < 0) packed[single = length++] = 0;
                pixels[..run].CopyTo(packed[length..]);
                packed[single] += (uint)run;
                length += run;
            }
            pixels = pixels[run..];
        }
        return length;
    }

    public void Dispose()
    {
        _shelf.TakeBack(this);
        _packed.Dispose();
    }
}
