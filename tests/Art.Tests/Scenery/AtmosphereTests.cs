using Dorvane.Art.Figures;
using Dorvane.Art.Scenery;

namespace Dorvane.Art.Tests.Scenery;

public sealed class AtmosphereTests
{
    /// <summary>Drawn figures are kept by their names, so two lights must never share one.</summary>
    [Fact]
    public void Every_place_of_the_story_has_a_light_of_its_own()
    {
        var places = Backdrops.Paths.Where(path => path.StartsWith("Stage/STG", StringComparison.Ordinal) && !path.EndsWith("/Train", StringComparison.Ordinal)).ToList();
        Assert.Equal(places.Count, places.Select(path => Atmosphere.Of(path).Light.Name).Append(PlaceLight.Night.Name).Distinct().Count() - 1);
    }

    [Fact]
    public void Each_light_is_seen_on_whoever_stands_in_it()
    {
        var look = FigureLooks.ForMonster("ENE002");
        FigureLook[] looks = [look, look.In(Atmosphere.Of("Stage/STG007 Toxic Zone/BG Toxic Zone").Light), look.AsLeader(), look.AsTwin()];
        Assert.Equal(4, looks.Select(one => one.Name).Distinct().Count());
        Assert.Equal(4, looks.Select(one =>
        {
            using var picture = FigurePainter.Render(one, FigurePose.Idle, 0, 100);
            return Convert.ToHexString(picture.Bitmap.GetPixelSpan());
        }).Distinct().Count());
    }
}
