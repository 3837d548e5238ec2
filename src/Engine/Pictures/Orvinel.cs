using System.Net;
using System.Security.Cryptography;
using System.Text;
using Dorvane.Art;
using SkiaSharp;

namespace Dorvane.Engine.Pictures;

/// <summary>A picture that did not come, with the reason.</summary>
public sealed class PictureException(string message, Exception? cause = null) : Exception(message, cause);

/// <summary>The loader of pictures by their addresses. Each is downloaded once and kept in a folder from then on.</summary>
/// <param name="folder">Where they are kept.</param>
/// <param name="proxy">The way to other computers.</param>
public sealed class Orvinel(string folder, IWebProxy proxy) : IDisposable
{
    const int LargestFile = 8 << 20, LargestSide = 4096;

    // A board shows hundreds of fighters, and a whole school can look at it over the same line.
    readonly HttpClient _http = new(new SocketsHttpHandler { Proxy = proxy, MaxConnectionsPerServer = 8 }) { Timeout = TimeSpan.FromSeconds(20), MaxResponseContentBufferSize = LargestFile };
    readonly Dictionary<string, Task> _downloads = [];

    /// <summary>The player's token, for addresses that may know it. A server tells players apart by it, so that nobody waits for his neighbours' pictures.</summary>
    public Func<Uri, string?> FindToken { get; set; } = static _ => null;

    /// <param name="url">Where the picture is.</param>
    /// <param name="patience">How long to wait for the download. It goes on without the one who asked, for the next time.</param>
    /// <exception cref="PictureException">There is no picture at this address, or it can't be reached.</exception>
    public async Task<SKBitmap> LoadAsync(string? url, TimeSpan? patience = null)
    {
        if (string.IsNullOrEmpty(url)) throw new PictureException("Url has not been set.");
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https")) throw new PictureException("Url is not correct.");
        var file = Path.Combine(folder, FileName(address));
        if (!File.Exists(file))
        {
            // Whoever asks for the same picture meanwhile waits for the same download.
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
                bytes = await FetchAsync(address);
            }
            catch (HttpRequestException cut) when (cut.StatusCode is null)
            {
                bytes = await FetchAsync(address);
            }
            Directory.CreateDirectory(folder);
            // Never half a picture under the final name.
            await File.WriteAllBytesAsync(file + ".part", bytes);
            File.Move(file + ".part", file, overwrite: true);
        }
        catch (Exception fault) when (fault is HttpRequestException or TaskCanceledException or IOException or UnauthorizedAccessException)
        {
            throw new PictureException("Error while downloading the image : " + fault.Message, fault);
        }
    }

    async Task<byte[]> FetchAsync(Uri address)
    {
        using var request = new HttpRequestMessage(HttpMethod.Get, address);
        if (FindToken(address) is { Length: > 0 } token) request.Headers.Authorization = new("Bearer", token);
        using var reply = await _http.SendAsync(request);
        return await reply.EnsureSuccessStatusCode().Content.ReadAsByteArrayAsync();
    }

    static SKBitmap Read(string file)
    {
        using (var codec = SKCodec.Create(file))
        {
            if (Bitmaps.Read(codec, LargestSide) is { } picture) return picture;
        }
        // What can't be shown today won't be tomorrow: the next request downloads it anew.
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

    /// <summary>The game's own server has another port after each start, and yet the same pictures.</summary>
    static string FileName(Uri address) =>
        Convert.ToHexString(MD5.HashData(Encoding.ASCII.GetBytes(address.IsLoopback ? address.PathAndQuery : address.AbsoluteUri)));
}
