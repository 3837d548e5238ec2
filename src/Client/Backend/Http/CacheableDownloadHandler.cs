using System.Net;
using System.Security.Cryptography;
using System.Text;

namespace DV;

/// <summary>Downloads files and stores them with their ETags, so that unchanged files needn't be downloaded again.</summary>
public sealed class CacheableDownloadHandler(HttpClient http, string folder)
{
    /// <summary>The current file, or null if there is none. The status is <see cref="HttpStatusCode.NotModified"/> if it was stored before.</summary>
    /// <exception cref="HttpRequestException">The server can't be reached.</exception>
    public async Task<(HttpStatusCode Status, byte[]? Data)> GetData(string url)
    {
        using var request = new HttpRequestMessage(HttpMethod.Get, url);
        if (GetCacheEtag(url) is { } known) request.Headers.TryAddWithoutValidation("If-None-Match", known);
        using var response = await http.SendAsync(request);
        if (response.StatusCode == HttpStatusCode.NotModified) return (response.StatusCode, LoadCache(url));
        if (response.StatusCode != HttpStatusCode.OK) return (response.StatusCode, null);
        var data = await response.Content.ReadAsByteArrayAsync();
        SaveCache(url, response.Headers.NonValidated.TryGetValues("ETag", out var etag) ? etag.ToString() : "", data);
        return (response.StatusCode, data);
    }

    /// <summary>Null unless the file itself exists, too.</summary>
    string? GetCacheEtag(string url)
    {
        var path = GetCachePath(url);
        return File.Exists(path + "_d") && File.Exists(path + "_e") ? File.ReadAllText(path + "_e") : null;
    }

    byte[]? LoadCache(string url)
    {
        var path = GetCachePath(url) + "_d";
        return File.Exists(path) ? File.ReadAllBytes(path) : null;
    }

    /// <summary>Deletes the old tag first and writes the new one last, so a file never has the wrong tag, even if the program ends in between.</summary>
    void SaveCache(string url, string etag, byte[] data)
    {
        var path = GetCachePath(url);
        File.Delete(path + "_e");
        File.WriteAllBytes(path + ".part", data);
        File.Move(path + ".part", path + "_d", overwrite: true);
        File.WriteAllText(path + "_e", etag);
    }

    string GetCachePath(string url) =>
        Path.Combine(Directory.CreateDirectory(folder).FullName, Convert.ToBase64String(SHA1.HashData(Encoding.UTF8.GetBytes(url))).Replace('/', '_'));
}
