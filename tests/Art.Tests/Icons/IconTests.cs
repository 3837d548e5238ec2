using Dorvane.Art.Icons;
using SkiaSharp;

namespace Dorvane.Art.Tests.Icons;

public sealed class IconTests
{
    [Fact]
    public void Every_icon_can_be_drawn_and_an_unknown_name_has_none()
    {
        foreach (var name in IconLibrary.Names)
        {
            using var icon = IconLibrary.Draw(name, 24);
            Assert.True(icon!.Pixels.Count(pixel => pixel.Alpha > 200) > 60, name);
        }
        Assert.Null(IconLibrary.Draw("buff/999", 24));
    }

    [Fact]
    public void Gallery_of_icons()
    {
        const int Size = 64, Columns = 28;
        var names = IconLibrary.Names.Where(name => !name.StartsWith("skill/SKI_ENE", StringComparison.Ordinal)).ToList();
        using var sheet = new SKBitmap(Columns * (Size + 4), (names.Count / Columns + 1) * (Size + 4));
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(new SKColor(43, 29, 82));
        foreach (var (at, name) in names.Index())
        {
            using var icon = IconLibrary.Draw(name, Size)!;
            canvas.DrawBitmap(icon, at % Columns * (Size + 4), at / Columns * (Size + 4), SKSamplingOptions.Default);
        }
        Gallery.Save("icons", sheet);
    }
}
