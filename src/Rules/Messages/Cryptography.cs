using System.Security.Cryptography;
using System.Text;

namespace Dorvane.Rules.Messages;

/// <summary>Encrypts the reports of a battle with a key that client and server share.</summary>
public static class Cryptography
{
    const int BlockSize = 16;

    public static string Encrypt(string plainText, string key)
    {
        using var cipher = Cipher(key, out var block);
        return Convert.ToBase64String(cipher.EncryptCbc(Encoding.UTF8.GetBytes(plainText), block));
    }

    /// <summary>Throws a <see cref="FormatException"/> or a <see cref="CryptographicException"/> if the text wasn't encrypted with this key.</summary>
    public static string Decrypt(string encryptedText, string key)
    {
        using var cipher = Cipher(key, out var block);
        return Encoding.UTF8.GetString(cipher.DecryptCbc(Convert.FromBase64String(encryptedText), block));
    }

    /// <summary>The first bytes of the text, padded with zeros, are both key and initialisation vector.</summary>
    static Aes Cipher(string key, out byte[] block)
    {
        block = new byte[BlockSize];
        var bytes = Encoding.UTF8.GetBytes(key);
        bytes.AsSpan(0, Math.Min(bytes.Length, BlockSize)).CopyTo(block);
        var cipher = Aes.Create();
        cipher.Key = block;
        return cipher;
    }
}
