/*
 * Checks how Orvinel loads pictures: from the server, from its folder, and after failures. Each
 * test gets its own temporary folder and PictureServer, as xUnit creates a new instance of the
 * class per test. The tests steer the server through Picture, Opening and Cuts, and count its
 * requests to tell a download from a file on the disk.
 */
using Dorvane.Art.Figures;
using Dorvane.Engine.Pictures;
using DV;

namespace Dorvane.Client.Tests.Fighters;

public sealed class OrvinelTests : IDisposable
{
    static readonly byte[] Card = FighterCard.Png(FigureLooks.ForFighter(1, 1));

    readonly string _folder = Directory.CreateTempSubdirectory("pictures-").FullName;
    readonly PictureServer _server = new() { Picture = Card };

    public void Dispose()
    {
        _server.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>
    /// Uses a new loader each time, so that nothing but the folder connects one call with the next.
    /// </summary>
    async Task<int> LoadWidth(string? url = null)
    {
        using var loader = new Orvinel(_folder, new OutwardProxy());
        using var picture = await loader.LoadAsync(url ?? _server.Address + "card.png");
        return picture.Width;
    }

    [Fact]
    public async Task A_picture_is_downloaded_once_and_then_comes_from_the_disk()
    {
        using var loader = new Orvinel(_folder, new OutwardProxy());
        // Both loads start before either has finished, and must share one request.
        var both = await Task.WhenAll(loader.LoadAsync(_server.Address + "card.png"), loader.LoadAsync(_server.Address + "card.png"));
        Assert.All(both, picture => Assert.Equal(FighterCard.Width, picture.Width));
        // From now on the server answers 404, so the next load can succeed only from the disk.
        _server.Picture = null;
        Assert.Equal(FighterCard.Width, await LoadWidth());
        Assert.Equal(1, _server.Requests);
    }

    [Fact]
    public async Task Invalid_pictures_are_reported_and_requested_again()
    {
        // The first 200 bytes arrive without an error but can't be read as a picture. The
        // different message of the next load shows that they weren't kept as a valid file.
        _server.Picture = Card[..200];
        Assert.Equal("Loading image file has been failed.", (await Assert.ThrowsAsync<PictureException>(() => LoadWidth())).Message);
        _server.Picture = null;
        Assert.StartsWith("Error while downloading the image : ", (await Assert.ThrowsAsync<PictureException>(() => LoadWidth())).Message, StringComparison.Ordinal);
        _server.Picture = Card;
        Assert.Equal(FighterCard.Width, await LoadWidth());
        Assert.Single(Directory.GetFiles(_folder));
    }

    [Fact]
    public async Task A_download_continues_after_a_timeout()
    {
        // The server holds its answer until SetResult, so the first load surely times out. The
        // second starts on the same loader before the answer is released, and the single request
        // proves that it joined the running download.
        var opening = new TaskCompletionSource();
        _server.Opening = opening.Task;
        using var loader = new Orvinel(_folder, new OutwardProxy());
        await Assert.ThrowsAsync<PictureException>(() => loader.LoadAsync(_server.Address + "card.png", TimeSpan.FromMilliseconds(1)));
        var second = loader.LoadAsync(_server.Address + "card.png");
        opening.SetResult();
        Assert.Equal(FighterCard.Width, (await second).Width);
        Assert.Equal(1, _server.Requests);
    }

    [Fact]
    public async Task An_interrupted_download_is_repeated()
    {
        // The first answer promises 1000 bytes, sends one and breaks off. The second is complete,
        // hence two requests.
        _server.Cuts = 1;
        Assert.Equal(FighterCard.Width, await LoadWidth());
        Assert.Equal(2, _server.Requests);
    }

    [Theory]
    [InlineData("", "Url has not been set. Use 'load' funtion to set image url.")]
    [InlineData("card.png", "Url is not correct.")]
    [InlineData("file:///etc/hosts", "Url is not correct.")]
    public async Task Invalid_addresses_are_rejected(string url, string reason) =>
        Assert.Equal(reason, (await Assert.ThrowsAsync<PictureException>(() => LoadWidth(url))).Message);
}
