/*
 * Draws the logo and saves it for viewing, without asserting anything about it.
 */
using Dorvane.Art.Scenery;

namespace Dorvane.Art.Tests.Scenery;

public sealed class LogoGallery
{
    [Fact]
    public void Gallery_of_the_logo()
    {
        using var logo = Logo.Draw(1100);
        Gallery.Save("logo", logo);
    }
}
