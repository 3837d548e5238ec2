using System.Security.Cryptography;
using System.Text;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Hosting;

/// <summary>A random text that stands for a signed-in player. The database holds only its hash.</summary>
static class AccessToken
{
    /// <summary>The player of a token, unless it has expired. Takes its hash and the time now in seconds.</summary>
    public const string FindPlayer = "SELECT user_id FROM token WHERE hash = @token AND expires > @now";

    public static string Create() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));

    /// <summary>The hash of the token that a request came with; null without one.</summary>
    public static string? Find(HttpRequest http)
    {
        const string scheme = "Bearer ";
        var text = http.Headers.Authorization.ToString();
        return text.StartsWith(scheme, StringComparison.OrdinalIgnoreCase) ? Hash(text[scheme.Length..]) : null;
    }

    /// <summary>The hash of the token in the first bytes of a request; null without one.</summary>
    public static string? Find(ReadOnlySpan<byte> head)
    {
        const string header = "\r\nAuthorization: Bearer ";
        var text = Encoding.Latin1.GetString(head);
        var start = text.IndexOf(header, StringComparison.OrdinalIgnoreCase) + header.Length;
        var end = start < header.Length ? -1 : text.IndexOf('\r', start);
        return end < 0 ? null : Hash(text[start..end]);
    }

    public static string Hash(string token) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(token)));
}
