using Dorvane.Art.Figures.Looks;
using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>The sprite sheet of a fighter: 5 x 3 cells with four idle frames, six walking frames and five other poses.</summary>
public static class FigureSheet
{
    public const int Width = 500, Height = 360, CellWidth = 100, CellHeight = 120;

    /// <summary>The duration of the four idle frames.</summary>
    public const float IdleSeconds = 4 * .16f;

    /// <summary>Sheets are drawn pixel by pixel. Smoothed, they would be blurred at the size of a fighter.</summary>
    static readonly SKSamplingOptions Pixels = new(SKFilterMode.Nearest);

    const float Margin = 5, Floor = CellHeight - Margin;

    static readonly (FigurePose Pose, float Progress)[] Cells =
    [
        .. Enumerable.Range(0, 4).Select(i => (FigurePose.Idle, i / 4f)),
        .. Enumerable.Range(0, 6).Select(i => (FigurePose.Walk, i / 6f)),
        (FigurePose.AtkLight, .62f), (FigurePose.AtkMid, .62f), (FigurePose.AtkHard, .62f), (FigurePose.Taunt, .5f), (FigurePose.Damaged, .4f),
    ];

    public static SKBitmap Draw(FigureLook look)
    {
        var sheet = Bitmaps.Create(Width, Height);
        using var canvas = new SKCanvas(sheet);
        // The face in the first cell must be where the game cuts out players' icons. That determines position and scale of all cells.
        var face = FaceCuts.Sheet(look);
        var head = FigurePainter.FaceOf(look);
        var idle = FigurePainter.Measure(look, FigurePose.Idle, 0);
        var scale = new[]
        {
            (Floor - face.Y) / -head.Y, (face.Y - Margin) / (head.Y - idle.Top), (face.X - Margin) / (head.X - idle.Left),
            (CellWidth - Margin - face.X) / (idle.Right - head.X),
        }.Min();
        var feet = new SKPoint(face.X - head.X * scale, face.Y - head.Y * scale);
        for (var i = 0; i < Cells.Length; i++)
        {
            var (pose, progress) = Cells[i];
            canvas.Save();
            canvas.Translate(i % 5 * CellWidth, i / 5 * CellHeight);
            canvas.ClipRect(new SKRect(0, 0, CellWidth, CellHeight));
            // A pose that doesn't fit is first moved back, and then shrunk.
            var size = FigurePainter.Measure(look, pose, progress);
            var fit = Math.Min(scale, Math.Min((CellWidth - 2 * Margin) / size.Width, (feet.Y - Margin) / -size.Top));
            var x = Math.Clamp(feet.X, Margin - size.Left * fit, Math.Max(Margin - size.Left * fit, CellWidth - Margin - size.Right * fit));
            canvas.Translate(x, feet.Y);
            canvas.Scale(fit);
            FigurePainter.Draw(canvas, look, pose, progress);
            canvas.Restore();
        }
        return sheet;
    }

    /// <summary>False for a picture whose cells would be empty or have impossible proportions.</summary>
    public static bool HasCells(SKBitmap picture) => picture is { Width: >= 5, Height: >= 3 } && picture.Width / 5f / (picture.Height / 3f) is > .25f and < 4;

    /// <summary>Cuts out the cell for a moment of a pose, scaled to this height.</summary>
    public static FigurePicture Cut(SKBitmap sheet, FigurePose pose, float progress, float height)
    {
        var cell = pose switch
        {
            FigurePose.Idle or FigurePose.Ready or FigurePose.Tired => (int)(progress * 4) % 4,
            FigurePose.OneFrameIdle => 0,
            FigurePose.Walk => 4 + (int)(progress * 6) % 6,
            FigurePose.Beaten => Array.FindIndex(Cells, static each => each.Pose == FigurePose.Damaged),
            FigurePose.Cheer or FigurePose.Cast => Array.FindIndex(Cells, static each => each.Pose == FigurePose.Taunt),
            _ => Array.FindIndex(Cells, each => each.Pose == pose),
        };
        var (width, tall) = (sheet.Width / 5, sheet.Height / 3);
        var scale = height / tall;
        var cut = Bitmaps.Create((int)(width * scale), (int)height);
        using var canvas = new SKCanvas(cut);
        using var image = SKImage.FromBitmap(sheet);
        canvas.DrawImage(image, SKRect.Create(cell % 5 * width, cell / 5 * tall, width, tall),
            SKRect.Create(cut.Width, cut.Height), Pixels);
        return new(cut, cut.Width / 2f, FloorOf(sheet) * scale);
    }

    /// <summary>The floor level in the first cell, because figures in other cells can jump or fall.</summary>
    static int FloorOf(SKBitmap sheet)
    {
        var (width, tall) = (sheet.Width / 5, sheet.Height / 3);
        for (var y = tall - 1; y > 0; y--)
            for (var x = 0; x < width; x++)
                if (sheet.GetPixel(x, y).Alpha > 127) return y + 1;
        return tall;
    }

    /// <summary>Cuts the face from a sheet into a square.</summary>
    public static SKBitmap Face(SKBitmap sheet, int classId, int size)
    {
        var face = Bitmaps.Create(size, size);
        using var canvas = new SKCanvas(face);
        canvas.DrawBitmap(sheet, FaceCuts.Sheet(classId, sheet.Height), SKRect.Create(size, size), Pixels);
        return face;
    }

    public static byte[] Png(FigureLook look)
    {
        using var sheet = Draw(look);
        return sheet.Png();
    }
}
