using System.Security.Cryptography;
using System.Text;

namespace DV;

/// <summary>Keeps a typed password on this device: only its digest travels.</summary>
public static class PasswordHasher
{
    public static string sha256(string randomString) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(randomString)));
}
