using Dorvane.Art.Figures;
using Dorvane.Art.Scenery;
using SkiaSharp;

namespace Dorvane.Art.Tests.Scenery;

public class BackdropTests
{
    public static TheoryData<string> Paths => [.. Backdrops.Paths];

    [Theory]
    [MemberData(nameof(Paths))]
    public void Gallery_of_backgrounds_whose_edges_fit_together(string path)
    {
        using var whole = new SKBitmap(Backdrop.Width, Backdrop.Height);
        using var behind = new SKCanvas(whole);
        using var before = new SKBitmap(Backdrop.Width, Backdrop.Height);
        foreach (var layer in Backdrops.Find(path)!.Layers)
        {
            using var picture = layer.Render();
            if (layer.Name == "superFG") picture.CopyTo(before);
            else behind.DrawBitmap(picture, 0, 0, SKSamplingOptions.Default);
        }
        var name = string.Join(' ', path.Split('/', ' ').TakeLast(2));
        Gallery.Save("backdrop " + name, whole);
        SaveFight("place " + name, whole, before);

        // No seam: next to each other, the last and the first column differ no more than neighbours elsewhere.
        double Difference(int left, int right) => Enumerable.Range(0, Backdrop.Height).Average(y =>
        {
            SKColor a = whole.GetPixel(left, y), b = whole.GetPixel(right, y);
            return Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue);
        });
        var usual = Enumerable.Range(1, 40).Max(i => Difference(i * 70, i * 70 + 1));
        Assert.InRange(Difference(Backdrop.Width - 1, 0), 0, usual + 12);
    }

    /// <summary>What a battle shows of it while its camera rests: the edges meet in the middle, and the last row goes on.</summary>
    static void SaveFight(string name, SKBitmap behind, SKBitmap before)
    {
        const int Top = 223, Middle = 960;
        using var view = new SKBitmap(1920, 1080);
        using var canvas = new SKCanvas(view);
        Show(behind);
        (FigureLook Look, int X, int Y)[] fighters =
        [
            (FigureLooks.ForFighter(1, 7), 330, -30), (FigureLooks.ForFighter(6, 42), 570, 10), (FigureLooks.ForFighter(4, 28), 830, -30),
            (FigureLooks.ForMonster("ENE002"), 1300, 0), (FigureLooks.ForMonster("ENE004"), 1560, -30), (FigureLooks.ForMonster("ENE001"), 1760, 10),
        ];
        foreach (var (look, x, y) in fighters)
        {
            using var figure = FigurePainter.Render(look, FigurePose.Idle, .4f, 345);
            canvas.DrawBitmap(figure.Bitmap, x - figure.FootX, Backdrop.Feet - Top + y - figure.FootY, SKSamplingOptions.Default);
        }
        Show(before);
        Gallery.Save(name, view);

        void Show(SKBitmap layer)
        {
            foreach (var left in (int[])[Middle, Middle - Backdrop.Width])
            {
                canvas.DrawBitmap(layer, left, -Top, SKSamplingOptions.Default);
                canvas.DrawBitmap(layer, new SKRect(0, Backdrop.Height - 1, Backdrop.Width, Backdrop.Height), new SKRect(left, Backdrop.Height - Top, left + Backdrop.Width, 1080), SKSamplingOptions.Default);
            }
        }
    }
}
