/*
 * Checks the store that keeps drawn films as files: damaged files are noticed, those of other
 * builds are removed, and the oldest go when room runs out. Every test runs inside a started game,
 * whose graphics device the pictures need. Keep saves a small film and has Show check its sizes,
 * origins and colours, both as returned and as loaded again. Show also disposes the pictures, so
 * each film has to be found anew before it can be used again.
 */
using Dorvane.Art;
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework;
using SkiaSharp;

namespace Dorvane.Client.Tests.Engine;

[Collection(ScreenCollection.Name)]
public sealed class FilmFilesTests(ScreenFixture screen) : IDisposable
{
    /// <summary>
    /// The test framework creates an object for each case, so every case has an empty folder of its
    /// own, which Dispose deletes.
    /// </summary>
    readonly string _folder = Directory.CreateTempSubdirectory("dorvane-").FullName;

    /// <summary>
    /// Read from the disk at each use and with all subfolders, because the films lie in a folder
    /// named after their build.
    /// </summary>
    string[] Files => Directory.GetFiles(_folder, "*", SearchOption.AllDirectories);

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>Possible damages to a file since the last start.</summary>
    public static TheoryData<string, Action<string>> Damages => new()
    {
        { "empty", static file => File.WriteAllBytes(file, []) },
        { "cut after its first bytes", static file => Change(file, static bytes => bytes[..6]) },
        { "cut in the middle", static file => Change(file, static bytes => bytes[..(bytes.Length / 8 * 4)]) },
        { "longer than it was", static file => Change(file, static bytes => [.. bytes, 0, 0, 0, 0]) },
        { "one pixel is another", static file => Change(file, static bytes => [.. bytes[..^9], (byte)(bytes[^9] ^ 1), .. bytes[^8..]]) },
        { "a moment is wider", static file => Change(file, static bytes => [.. bytes[..8], (byte)(bytes[8] + 1), .. bytes[9..]]) },
        { "nothing but zeros", static file => Change(file, static bytes => new byte[bytes.Length]) },
        { "another film's", static file => File.Copy(Directory.GetFiles(Path.GetDirectoryName(file)!).First(other => other != file), file, overwrite: true) },
        { "a folder", static file =>
            {
                // The file has to go first, since a folder can't be created under the name of an
                // existing file.
                File.Delete(file);
                Directory.CreateDirectory(file);
            }
        },
        { "gone", File.Delete },
        { "gone with its folder", static file => Directory.Delete(Path.GetDirectoryName(file)!, recursive: true) },
    };

    [Theory]
    [MemberData(nameof(Damages))]
    public void A_film_is_drawn_anew_when_its_file_is_damaged(string what, Action<string> damage) => Play(shelf =>
    {
        var films = new FilmFiles(_folder, "build");
        Keep(films, shelf, "film");
        // Taken while there is only one file, so it surely belongs to this film. The second film
        // is saved afterwards, because one of the damages copies its file over this one.
        var file = Assert.Single(Files);
        Keep(films, shelf, "another");
        damage(file);
        Assert.True(films.Find("film", shelf) is null, $"A file was shown that is {what}.");
        // A damaged file doesn't prevent the new one from being saved and loaded.
        Keep(films, shelf, "film");
    });

    [Fact]
    public void Films_of_another_build_are_deleted() => Play(shelf =>
    {
        Keep(new(_folder, "old"), shelf, "film");
        var films = new FilmFiles(_folder, "new");
        Assert.Null(films.Find("film", shelf));
        Keep(films, shelf, "film");
        // A single file is left, and it lies in the new build's folder, so the old film is gone
        // from the disk and not just ignored.
        Assert.Equal("new", Path.GetFileName(Path.GetDirectoryName(Assert.Single(Files))));
    });

    [Fact]
    public void The_least_recently_used_film_is_deleted_first() => Play(shelf =>
    {
        Keep(new(_folder, "build"), shelf, "first");
        // Room for three and a half films of this size: if one takes 100 bytes, 350 hold three,
        // and a fourth forces one out.
        var films = new FilmFiles(_folder, "build", room: new FileInfo(Files[0]).Length * 7 / 2);
        Keep(films, shelf, "second");
        // Moves the first two films two days back, so that both are clearly older than the third.
        foreach (var file in Files) File.SetLastWriteTimeUtc(file, DateTime.UtcNow.AddDays(-2));
        Keep(films, shelf, "third");
        // Finding the first film counts as using it. That leaves the second as the least recently
        // used, and the fourth film pushes it out.
        Show(films.Find("first", shelf)!);
        Keep(films, shelf, "fourth");
        Assert.Equal([true, false, true, true], ((string[])["first", "second", "third", "fourth"]).Select(name => films.Find(name, shelf) is not null));
    });

    void Play(Action<PictureShelf> play) => screen.Play(player =>
    {
        // Waits for the sign-in, because a game that ends while its server is starting leaves files behind.
        player.WaitForScene("Login");
        // Disposed before the game ends, while its graphics device still exists.
        using var shelf = new PictureShelf(player.Game.Device);
        play(shelf);
    });

    /// <summary>Saves a film and checks it, both as returned and as loaded again.</summary>
    static void Keep(FilmFiles films, PictureShelf shelf, string name)
    {
        using var picture = Bitmaps.Create(40, 30);
        picture.Erase(SKColors.Teal);
        // One moment is the left half of the picture without an origin, the other the whole
        // picture with an origin that has a fraction and a negative part. Both must survive being
        // saved.
        Show(films.Keep(name, [new(shelf, picture, new(0, 0, 20, 30)), new(shelf, picture, picture.Info.Rect, new(12.5f, -3))], shelf));
        if (films.Find(name, shelf) is { } found) Show(found);
    }

    static void Show(PackedPicture[] film)
    {
        Assert.Equal([(20, 30, 0, 0), (40, 30, 12.5f, -3)], film.Select(static moment => (moment.Width, moment.Height, moment.Origin.X, moment.Origin.Y)));
        foreach (var moment in film)
        {
            var seen = new Color[1];
            // Reads the last pixel of the texture, and below the first one of the unpacked
            // picture, so a film that is cut or shifted would show.
            moment.Texture.GetData(0, new(moment.Width - 1, moment.Height - 1, 1, 1), seen, 0, 1);
            Assert.Equal(Color.Teal, seen[0]);
            using var whole = moment.Unpack();
            Assert.Equal(SKColors.Teal, whole.GetPixel(0, 0));
            moment.Dispose();
        }
    }

    /// <summary>
    /// The file is read completely before it is written again. For the cut in the middle, 100 bytes
    /// become 100 / 8 * 4 = 48, so the length stays a multiple of four.
    /// </summary>
    static void Change(string file, Func<byte[], byte[]> change) => File.WriteAllBytes(file, change(File.ReadAllBytes(file)));
}
