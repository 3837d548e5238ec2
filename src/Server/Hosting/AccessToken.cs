using System.Security.Cryptography;
using System.Text;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Hosting;

/// <summary>A random text that stands for a signed-in player. The database holds only its hash.</summary>
static class AccessToken
{
    public static string Create() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));

    /// <summary>The hash of the token that a request came with; null without one.</summary>
    public static string? Find(HttpRequest http)
    {
        const string scheme = "Bearer ";
        var text = http.Headers.Authorization.ToString();
        return text.StartsWith(scheme, StringComparison.OrdinalIgnoreCase) ? Hash(text[scheme.Length..]) : null;
    }

    public static string Hash(string token) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(token)));
}
