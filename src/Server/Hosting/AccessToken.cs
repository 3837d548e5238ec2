using System.Security.Cryptography;
using System.Text;

namespace Dorvane.Server.Hosting;

/// <summary>A random text that stands for a signed-in player. The database holds only its hash.</summary>
static class AccessToken
{
    public static string Create() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
    public static string Hash(string token) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(token)));
}
