using SkiaSharp;

namespace Dorvane.Client.Fighters;

/// <summary>Where a picture shows something, in coarse cells: enough to know whom a mouse points at.</summary>
public sealed class FigureShape
{
    const int Cell = 8;
    const byte Faint = 40;

    readonly bool[,] _cells;

    public FigureShape(SKBitmap picture)
    {
        _cells = new bool[picture.Width / Cell + 1, picture.Height / Cell + 1];
        var pixels = picture.GetPixelSpan();
        for (var y = 0; y < picture.Height; y += Cell / 2)
            for (var x = 0; x < picture.Width; x += Cell / 2)
                // The last byte of a pixel says how much of it is there.
                if (pixels[y * picture.RowBytes + x * 4 + 3] > Faint) _cells[x / Cell, y / Cell] = true;
    }

    public bool Contains(float x, float y) => x >= 0 && y >= 0 && x / Cell < _cells.GetLength(0) && y / Cell < _cells.GetLength(1) && _cells[(int)x / Cell, (int)y / Cell];
}
