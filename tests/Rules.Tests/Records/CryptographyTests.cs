/*
 * Checks that Cryptography gives exactly the expected Base64 text and can turn it back.
 */
using Dorvane.Rules.Messages;

namespace Dorvane.Rules.Tests.Records;

public class CryptographyTests
{
    const string Key = "Wm4Rq9TkLx2Bv";

    // Texts encrypted by another implementation of the same cipher.
    [Theory]
    [InlineData("", "9ny+Ex17xxHCSfgK+7eDNA==")]
    [InlineData("0123456789abcdef", "UCBfO+ZwQSrenVrDNUFV8Gcnr59O9Q0FrIbHgr12PFq=")]
    [InlineData("""{"stage_id":"Zoë"}""", "h4rIYeqisdxbZxZzLt3L7p5+6WRry8nlIsHqCHkBNw8=")]
    public void Encryption_matches_other_implementations(string plain, string zip)
    {
        // Sixteen characters become 32 bytes, because padding adds a whole block to a full one.
        // The ë would reveal a different text encoding.
        Assert.Equal(zip, Cryptography.Encrypt(plain, Key));
        Assert.Equal(plain, Cryptography.Decrypt(zip, Key));
    }

    [Fact]
    public void Only_the_first_sixteen_bytes_of_a_key_are_used() =>
        Assert.Equal(Cryptography.Encrypt("a", "0123456789abcdef"), Cryptography.Encrypt("a", "0123456789abcdefXYZ"));
}
