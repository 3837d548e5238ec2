/*
 * Renders the city map and saves it for viewing, without asserting anything about it.
 */
using Dorvane.Art.Scenery.City;

namespace Dorvane.Art.Tests.Scenery;

public class CityGallery
{
    [Fact]
    public void Gallery_of_the_city()
    {
        using var picture = CityMap.Render(2);
        Gallery.Save("city", picture);
    }
}
