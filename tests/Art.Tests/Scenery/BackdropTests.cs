using Dorvane.Art.Scenery;
using SkiaSharp;

namespace Dorvane.Art.Tests.Scenery;

public class BackdropTests
{
    public static TheoryData<string> Paths => [.. Backdrops.Paths];

    /// <summary>No seam: next to each other, the last and the first column differ no more than neighbours elsewhere.</summary>
    [Theory]
    [MemberData(nameof(Paths))]
    public void The_edges_of_a_background_fit_together(string path)
    {
        using var whole = Paint(path);
        var usual = Enumerable.Range(1, 40).Max(i => Difference(i * 70, i * 70 + 1));
        Assert.InRange(Difference(Backdrop.Width - 1, 0), 0, usual + 12);

        double Difference(int left, int right) => Enumerable.Range(0, Backdrop.Height).Average(y =>
        {
            SKColor a = whole.GetPixel(left, y), b = whole.GetPixel(right, y);
            return Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue);
        });
    }

    /// <summary>All layers of a place. What only passes through is no part of it, unless there is nothing else.</summary>
    internal static SKBitmap Paint(string path)
    {
        var backdrop = Backdrops.Find(path)!;
        var whole = new SKBitmap(Backdrop.Width, Backdrop.Height);
        using var canvas = new SKCanvas(whole);
        foreach (var layer in backdrop.Layers.Where(layer => layer.Passage is null || backdrop.Layers.Count == 1))
        {
            using var picture = layer.Render();
            canvas.DrawBitmap(picture, 0, 0, SKSamplingOptions.Default);
        }
        return whole;
    }
}
