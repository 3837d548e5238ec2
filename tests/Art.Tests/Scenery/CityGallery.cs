using Dorvane.Art.Scenery.City;

namespace Dorvane.Art.Tests.Scenery;

public class CityGallery
{
    [Fact]
    public void The_city()
    {
        using var picture = CityMap.Render(2);
        Gallery.Save("city", picture);
    }
}
