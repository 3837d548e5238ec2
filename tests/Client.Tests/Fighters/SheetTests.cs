/*
 * Checks how fighters get their looks from sheets of pictures, and what they look like without a
 * usable one. Sheet paints each cell in its own shade of green, PictureServer hands it out, and
 * Shade reads one pixel of the finished frame, so the green value tells which cell was shown. The
 * tests that use the screen wait for films and faces to be prepared before they read them.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Engine.Widgets;
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using SkiaSharp;

namespace Dorvane.Client.Tests.Fighters;

[Collection(ScreenCollection.Name)]
public sealed class SheetTests(ScreenFixture screen)
{
    /// <summary>A sheet whose cells have different shades of green: 10 for the first, 20 for the second, and so on.</summary>
    static byte[] Sheet()
    {
        using var sheet = new SKBitmap(FigureSheet.Width, FigureSheet.Height);
        // The cells are counted from left to right in rows of five. The third cell of the second
        // row, for example, gets (1 * 5 + 2 + 1) * 10 = 80.
        for (var y = 0; y < sheet.Height; y++)
            for (var x = 0; x < sheet.Width; x++) sheet.SetPixel(x, y, new(0, (byte)((y / FigureSheet.CellHeight * 5 + x / FigureSheet.CellWidth + 1) * 10), 0));
        // PNG loses nothing, so the shades can be compared exactly.
        return sheet.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }

    /// <summary>The shade in the centre of a frame.</summary>
    static Color Shade(GamePlayer player, PictureServer server, FigurePose pose, float progress) =>
        Shade(player, new Fighter { class_id = 3, token_id = 7, fighter_sheet_url = server.Address + "4x/somebody.png" }, pose, progress);

    /// <summary>
    /// The film has to be prepared for this pose first, since the frame is taken from it without a
    /// further check for null. A single pixel is enough, as a cell has the same shade all over.
    /// </summary>
    static Color Shade(GamePlayer player, Fighter fighter, FigurePose pose, float progress)
    {
        var film = player.Game.Films.Get(FighterLooks.Of(fighter));
        player.WaitFor(film.Prepare(pose));
        var picture = film.At(pose, progress)!.Value.Picture;
        var pixel = new Color[1];
        // The texture may be larger than the picture, because textures are reused.
        picture.Texture.GetData(0, new Rectangle(picture.Width / 2, picture.Height / 2, 1, 1), pixel, 0, 1);
        return pixel[0];
    }

    [Fact]
    public void Each_pose_shows_its_own_cells_of_the_sheet() => screen.Play(player =>
    {
        using var server = new PictureServer { Picture = Sheet() };
        (FigurePose Pose, float Progress, int Cell)[] cases =
        [
            (FigurePose.Idle, 0, 1), (FigurePose.Idle, .99f, 4), (FigurePose.Walk, 0, 5), (FigurePose.Walk, .99f, 10),
            (FigurePose.AtkLight, .5f, 11), (FigurePose.AtkMid, .5f, 12), (FigurePose.AtkHard, .5f, 13), (FigurePose.Taunt, .5f, 14), (FigurePose.Damaged, .5f, 15),
        ];
        // Progress .99 must give the last cell of a pose: 4 for Idle, so a shade of 40, and 10 for
        // Walk, so 100.
        Assert.All(cases, one => Assert.Equal(one.Cell * 10, Shade(player, server, one.Pose, one.Progress).G));
        // All poses come from one download of the sheet.
        Assert.Equal(1, server.Requests);
    });

    [Fact]
    public void A_fighter_without_a_sheet_is_looked_up_on_the_asset_host() => screen.Play(player =>
    {
        using var server = new PictureServer { Picture = Sheet() };
        var fighter = new Fighter { class_id = 3, token_id = 7, generation_id = 2 };
        // The address of the server ends with a slash, which is removed because the expected paths
        // begin with one.
        fighter.FindPictures(server.Address.TrimEnd('/'));
        // Damaged is the fifteenth cell, hence 150.
        Assert.Equal(150, Shade(player, fighter, FigurePose.Damaged, .5f).G);
        player.WaitFor(player.Game.Loader.LoadAsync(fighter.image));
        // The sheet is requested by Shade and the card by the load after it, so their order is
        // fixed. Both files are named after the token.
        Assert.Equal(["/nft-fighter/g/1x/7.png", "/nft-fighter-card/g/4x/7.png"], server.Paths);
    });

    [Fact]
    public void The_face_comes_from_the_sheet() => screen.Play(player =>
    {
        using var server = new PictureServer { Picture = Sheet() };
        var look = FighterLooks.Of(new Fighter { class_id = 3, fighter_sheet_url = server.Address + "face.png" });
        player.WaitFor(player.Game.Films.PrepareFace(look, 60));
        // GetData without a rectangle reads the whole texture, so the array has to match its 60 x
        // 60 pixels.
        var pixels = new Color[60 * 60];
        player.Game.Films.Face(look, 60)!.GetData(pixels);
        // The shade 10 belongs to the first cell. Any pixel from a neighbour would be at least 20.
        Assert.All(pixels, pixel => Assert.Equal(10, pixel.G));
    });

    [Theory]
    [InlineData(1)]
    [InlineData(7)]
    public void The_feet_are_found_on_the_sheet(int classId)
    {
        using var sheet = FigureSheet.Draw(FigureLooks.ForFighter(classId, 5));
        using var figure = FigureSheet.Cut(sheet, FigurePose.Idle, 0, 480);
        // FootY may differ from the lowest visible row by up to eight pixels in a figure 480 high.
        Assert.InRange(LowestRow(figure.Bitmap) - figure.FootY, -8, 8);

        // Only pixels that are at least half opaque count, so faint edges are left out. A picture
        // without any makes Last throw, which fails the test.
        static int LowestRow(SKBitmap picture) =>
            Enumerable.Range(0, picture.Height).Last(y => Enumerable.Range(0, picture.Width).Any(x => picture.GetPixel(x, y).Alpha > 127));
    }

    /// <summary>The sheet is missing, too small for its cells, or too wide for a texture.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(4, 2)]
    [InlineData(4000, 3)]
    public void A_fighter_with_an_invalid_sheet_looks_like_others_of_its_class(int width, int height) => screen.Play(player =>
    {
        using var picture = new SKBitmap(width, height);
        // A width of 0 stands for the missing sheet: the server then answers 404, and nothing is
        // encoded.
        using var server = new PictureServer { Picture = width == 0 ? null : picture.Encode(SKEncodedImageFormat.Png, 100).ToArray() };
        // A visible pixel in the centre shows that a figure was drawn in spite of the sheet.
        Assert.NotEqual(Color.Transparent, Shade(player, server, FigurePose.Idle, 0));
    });

    [Fact]
    public void Fighters_without_a_card_show_their_own_faces() => screen.Play(player =>
    {
        var game = player.Game;
        // Both have the same id and level, so their class is what can make the faces differ.
        var cards = new[] { Fighter.Class.Brawler, Fighter.Class.Stalker }.Select(kind => new CardView(game, Fighter.Create(kind, 1, level: 1), 100)).ToList();
        var row = new HorizontalStackPanel();
        foreach (var card in cards) row.Widgets.Add(card);
        game.Screen.Open(game.Ui.Panel(game.Ui.Frames.Window, 40).With(row));
        // The first round draws the faces, the second one lets them fade in.
        for (var time = 0; time < 2; time++)
        {
            player.Wait(1);
            player.Look();
        }
        // Compares the cards as they appear on the screen, so cards that both stayed empty would
        // fail.
        Assert.NotEqual(player.PixelsOf(cards[0]), player.PixelsOf(cards[1]));
    }, scene: "Login");
}
