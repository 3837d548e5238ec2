using System.Buffers;
using System.Runtime.InteropServices;
using Dorvane.Art;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Engine.Pictures;

/// <summary>One frame of a film. Its pixels are compressed to about a fifth of their size, and have a texture only while the <see cref="PictureShelf"/> has room for it.</summary>
public sealed class PackedPicture : IDisposable
{
    const uint Equal = 1u << 31;

    /// <summary>Shorter runs of equal pixels wouldn't save anything.</summary>
    const int ShortestRun = 4;

    /// <summary>Only every fourth row is tested, which is exact enough for a mouse pointer.</summary>
    const int Step = 4;

    /// <summary>Pixels with less alpha count as invisible.</summary>
    const uint Faint = 40;

    readonly PictureShelf _shelf;

    /// <summary>First the start of each row, then the rows. They consist of a number followed by as many pixels, or of a marked number followed by one pixel to repeat.</summary>
    readonly SKData _packed;

    /// <summary>Can be called on any thread.</summary>
    /// <param name="area">The part of the bitmap that makes up the picture.</param>
    public PackedPicture(PictureShelf shelf, SKBitmap bitmap, SKRectI area, Vector2 origin = default)
    {
        (_shelf, Width, Height, Origin) = (shelf, area.Width, area.Height, origin);
        // The longest possible result: each row with all its pixels and one number, and one more for its start.
        // For the map of the city that is 33 MB. A bitmap frees them at once, while the garbage collector would keep an array for long.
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

    /// <summary>A picture that is already compressed.</summary>
    internal PackedPicture(PictureShelf shelf, int width, int height, Vector2 origin, SKData packed) =>
        (_shelf, Width, Height, Origin, _packed) = (shelf, width, height, origin, packed);

    public int Width { get; }
    public int Height { get; }

    /// <summary>The point at which the picture is placed, such as the one between a figure's feet. It can lie outside the picture.</summary>
    public Vector2 Origin { get; }

    internal ReadOnlySpan<uint> Packed
    {
        get
        {
            // The library would end the program without a word.
            ObjectDisposedException.ThrowIf(_packed.Handle == 0, this);
            return MemoryMarshal.Cast<byte, uint>(_packed.AsSpan());
        }
    }

    /// <summary>The texture for this frame. Must be requested again for every frame. It can be larger than the picture; the rest is transparent.</summary>
    public Texture2D Texture => _shelf.Show(this);

    /// <summary>Used by the shelf.</summary>
    internal (Texture2D? Texture, int LastFrame) Shown { get; set; }

    /// <summary>The uncompressed picture, for callers that show it all the time.</summary>
    public SKBitmap Unpack()
    {
        // The pixels are stored in the byte order of textures.
        var picture = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        Unpack(MemoryMarshal.Cast<byte, uint>(picture.GetPixelSpan()), Width, Height);
        return picture;
    }

    /// <summary>Writes the pixels to the upper left corner of an area, and clears the rest.</summary>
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

    /// <summary>True if there is a visible pixel within <paramref name="near"/> pixels of this point.</summary>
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
                // The highest byte of a pixel is its alpha.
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
