using System.Net;
using System.Security.Cryptography;
using System.Text;
using Dorvane.Art;
using SkiaSharp;

namespace Dorvane.Engine.Pictures;

/// <summary>A picture that couldn't be loaded, with the reason.</summary>
public sealed class PictureException(string message, Exception? cause = null) : Exception(message, cause);

/// <summary>Loads pictures by URL. Each is downloaded once and then read from a folder.</summary>
/// <param name="folder">Stores the downloaded pictures.</param>
/// <param name="proxy">The proxy for all connections.</param>
public sealed class Orvinel(string folder, IWebProxy proxy) : IDisposable
{
    const int LargestFile = 8 << 20, LargestSide = 4096;

    // A leaderboard shows hundreds of fighters, and many players can share one internet connection.
    readonly HttpClient _http = new(new SocketsHttpHandler { Proxy = proxy, MaxConnectionsPerServer = 8 }) { Timeout = TimeSpan.FromSeconds(20), MaxResponseContentBufferSize = LargestFile };
    readonly Dictionary<string, Task> _downloads = [];

    /// <param name="url">The address of the picture.</param>
    /// <param name="patience">How long to wait for the download. After that it continues in the background, for the next request.</param>
    /// <exception cref="PictureException">There is no picture at this address, or it can't be reached.</exception>
    public async Task<SKBitmap> LoadAsync(string? url, TimeSpan? patience = null)
    {
        if (string.IsNullOrEmpty(url)) throw new PictureException("Url has not been set. Use 'load' funtion to set image url.");
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https")) throw new PictureException("Url is not correct.");
        var file = Path.Combine(folder, FileName(address));
        if (!File.Exists(file))
        {
            // Requests for the same picture share one download.
            if (!_downloads.TryGetValue(file, out var download) || download.IsCompleted) _downloads[file] = download = DownloadAsync(address, file);
            try
            {
                await download.WaitAsync(patience ?? Timeout.InfiniteTimeSpan);
            }
            catch (TimeoutException fault)
            {
                throw new PictureException("Error while downloading the image : " + fault.Message, fault);
            }
        }
        return await PictureLibrary.Paint(() => Read(file));
    }

    public void Dispose() => _http.Dispose();

    async Task DownloadAsync(Uri address, string file)
    {
        try
        {
            byte[] bytes;
            try
            {
                bytes = await _http.GetByteArrayAsync(address);
            }
            catch (HttpRequestException cut) when (cut.StatusCode is null)
            {
                bytes = await _http.GetByteArrayAsync(address);
            }
            Directory.CreateDirectory(folder);
            // Written under a temporary name, so that the final file is never incomplete.
            await File.WriteAllBytesAsync(file + ".part", bytes);
            File.Move(file + ".part", file, overwrite: true);
        }
        catch (Exception fault) when (fault is HttpRequestException or TaskCanceledException or IOException or UnauthorizedAccessException)
        {
            throw new PictureException("Error while downloading the image : " + fault.Message, fault);
        }
    }

    static SKBitmap Read(string file)
    {
        using (var codec = SKCodec.Create(file))
        {
            if (Bitmaps.Read(codec, LargestSide) is { } picture) return picture;
        }
        // An unreadable file is deleted, so that the next request downloads it again.
        try
        {
            File.Delete(file);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            throw new PictureException("Error while removing cached file: " + fault.Message, fault);
        }
        throw new PictureException("Loading image file has been failed.");
    }

    /// <summary>The game's own server has another port after each start, so only the path counts there.</summary>
    static string FileName(Uri address) =>
        Convert.ToHexString(MD5.HashData(Encoding.ASCII.GetBytes(address.IsLoopback ? address.PathAndQuery : address.AbsoluteUri)));
}
