using Dorvane.Art.Figures;
using Dorvane.Art.Scenery;

namespace Dorvane.Art.Tests.Scenery;

public sealed class AtmosphereTests
{
    /// <summary>Stored figures are named after their light, so two lights must not share a name. A district with several lights would draw its figures several times.</summary>
    [Fact]
    public void Every_district_has_one_light_of_its_own()
    {
        var districts = Backdrops.Paths.Where(path => path.StartsWith("Stage/STG", StringComparison.Ordinal) && !path.EndsWith("/Train", StringComparison.Ordinal))
            .ToLookup(path => path.Split('/')[1], path => Atmosphere.Of(path).Light.Name);
        Assert.All(districts, district => Assert.Single(district.Distinct()));
        Assert.Equal(districts.Count, districts.Select(district => district.First()).Distinct().Count());
    }

    [Fact]
    public void Each_light_changes_the_figures_in_it()
    {
        var look = FigureLooks.ForMonster("ENE002");
        FigureLook[] looks = [look, look.In(Atmosphere.Of("Stage/STG007 Toxic Zone/BG Toxic Zone").Light), look.AsLeader(), look.Another(1)];
        Assert.Equal(4, looks.Select(one => one.Name).Distinct().Count());
        Assert.Equal(4, looks.Select(one =>
        {
            using var picture = FigurePainter.Render(one, FigurePose.Idle, 0, 100);
            return Convert.ToHexString(picture.Bitmap.GetPixelSpan());
        }).Distinct().Count());
    }
}
