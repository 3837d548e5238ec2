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
        var backdrop = Backdrops.Find(path)!;
        using var whole = new SKBitmap(Backdrop.Width, Backdrop.Height);
        using var canvas = new SKCanvas(whole);
        foreach (var layer in backdrop.Layers)
        {
            using var picture = layer.Render();
            canvas.DrawBitmap(picture, 0, 0, SKSamplingOptions.Default);
        }
        Gallery.Save("backdrop " + path.Split('/')[^1], whole);
        SaveView(path, whole);

        // No seam: next to each other, the last and the first column differ no more than neighbours elsewhere.
        double Difference(int left, int right) => Enumerable.Range(0, Backdrop.Height).Average(y =>
        {
            SKColor a = whole.GetPixel(left, y), b = whole.GetPixel(right, y);
            return Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue);
        });
        var usual = Enumerable.Range(1, 40).Max(i => Difference(i * 70, i * 70 + 1));
        Assert.InRange(Difference(Backdrop.Width - 1, 0), 0, usual + 12);
    }

    /// <summary>What a screen shows of it while its camera rests: the edges meet in the middle.</summary>
    static void SaveView(string path, SKBitmap whole)
    {
        const int Top = 223;
        using var view = new SKBitmap(1920, 1080);
        using var canvas = new SKCanvas(view);
        canvas.DrawBitmap(whole, 960, -Top, SKSamplingOptions.Default);
        canvas.DrawBitmap(whole, 960 - Backdrop.Width, -Top, SKSamplingOptions.Default);
        Gallery.Save("view " + path.Split('/')[^1], view);
    }
}
