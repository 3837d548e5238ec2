/*
 * Paints each backdrop with BackdropTests.Paint and saves it for viewing, without asserting
 * anything about it.
 */
using Dorvane.Art.Scenery;

namespace Dorvane.Art.Tests.Scenery;

public class BackdropGallery
{
    [Fact]
    public void Gallery_of_backgrounds()
    {
        foreach (var path in Backdrops.Paths)
        {
            using var picture = BackdropTests.Paint(path);
            // Names the picture after the last two words of the path: "Stage/STG007 Toxic Zone/BG
            // Toxic Zone" becomes "backdrop Toxic Zone".
            Gallery.Save("backdrop " + string.Join(' ', path.Split('/', ' ').TakeLast(2)), picture);
        }
    }
}
