using System.Security.Cryptography;
using System.Text;

namespace DV;

/// <summary>Hashes passwords, so that only their digest leaves this device.</summary>
public static class PasswordHasher
{
    public static string sha256(string randomString) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(randomString)));
}
