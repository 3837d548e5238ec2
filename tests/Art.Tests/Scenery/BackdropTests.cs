/*
 * Checks that backdrops repeat sideways without a seam, that lamps move along with the drawing of
 * their layer, and that stages sharing a backdrop get different occasions. Paint stacks the layers
 * of a backdrop into one picture; the seam test measures it, and BackdropGallery saves it.
 */
using Dorvane.Art.Scenery;
using Dorvane.Rules.Stages;
using SkiaSharp;

namespace Dorvane.Art.Tests.Scenery;

public class BackdropTests
{
    public static TheoryData<string> Paths => [.. Backdrops.Paths];

    /// <summary>There must be no visible seam: the last and the first column differ no more than neighbouring columns elsewhere.</summary>
    [Theory]
    [MemberData(nameof(Paths))]
    public void The_edges_of_a_background_fit_together(string path)
    {
        using var whole = Paint(path);
        // Samples 40 pairs of neighbouring columns, from 70 and 71 to 2800 and 2801, and takes the
        // largest difference as the yardstick for this picture.
        var usual = Enumerable.Range(1, 40).Max(i => Difference(i * 70, i * 70 + 1));
        Assert.InRange(Difference(Backdrop.Width - 1, 0), 0, usual + 12);

        double Difference(int left, int right) => Enumerable.Range(0, Backdrop.Height).Average(y =>
        {
            SKColor a = whole.GetPixel(left, y), b = whole.GetPixel(right, y);
            return Math.Abs(a.Red - b.Red) + Math.Abs(a.Green - b.Green) + Math.Abs(a.Blue - b.Blue);
        });
    }

    [Fact]
    public void A_lamp_shines_where_it_is_drawn()
    {
        const int x = 1700, y = 300;
        var layer = BackdropLayer.Centred("mg", static canvas => canvas.DrawRect(x - 20, y - 20, 40, 40, new() { Color = SKColors.White }),
            new Lamp(x, y, 80, 80, SKColors.White, Lighting.Fire));
        using var picture = layer.Render();
        // The place is read from the layer and not from x, so the test follows wherever Centred
        // puts the drawing. Adding the width before the remainder keeps a slightly negative X
        // inside the picture.
        Assert.Equal(SKColors.White, picture.GetPixel(((int)layer.Lamps[0].X + Backdrop.Width) % Backdrop.Width, y));
    }

    [Theory]
    [InlineData(StagePlace.Normal)]
    [InlineData(StagePlace.Hard)]
    public void Stages_that_share_a_place_meet_it_in_different_ways(int difficulty)
    {
        // Places are grouped by the background of their stage. Within a group the path is the
        // same, so the place's number alone must lead to different occasions.
        var stages = StagePlace.All.Where(place => !place.IsEvent && place.Difficulty == difficulty).GroupBy(place => StageLibrary.Create(place.Stage)!.bgPath);
        Assert.All(stages, shared => Assert.Distinct(shared.Select(place => Occasion.Of(shared.Key, place.Number))));
    }

    /// <summary>All layers of a place in one picture, without crossing things and spectators unless there is nothing else.</summary>
    internal static SKBitmap Paint(string path)
    {
        var backdrop = Backdrops.Find(path)!;
        // The bitmap goes to the caller, who disposes of it; the canvas and the layers' pictures
        // are released here.
        var whole = new SKBitmap(Backdrop.Width, Backdrop.Height);
        using var canvas = new SKCanvas(whole);
        foreach (var layer in backdrop.Layers.Where(layer => layer is { Passage: null, Audience: null } || backdrop.Layers.Count == 1))
        {
            using var picture = layer.Render();
            canvas.DrawBitmap(picture, 0, 0, SKSamplingOptions.Default);
        }
        return whole;
    }
}
