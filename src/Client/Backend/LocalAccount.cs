using System.Security.Cryptography;
using System.Text;
using Dorvane.Rules.Records;

namespace DV;

/// <summary>
/// Replaces an external account by a random key in the player's own folder. The key is like a password, so it is never shown or logged.
/// </summary>
public sealed class LocalAccount(SavedSettings settings, TokenProvider.Provider kind) : IAccountProvider
{
    readonly string _file = Path.Combine(settings.Folder, $"{kind}.key".ToLowerInvariant());

    public TokenProvider.Provider Kind => kind;
    public bool IsNew => new FileInfo(_file) is not { Exists: true, Length: > 0 };
    public bool IsSignedIn => !IsNew && settings.GetInt(SignedOut) == 0;
    public string UserId { get; private set; } = "";

    string SignedOut => $"SIGNED_OUT_{kind}";

    public async Task<TokenProvider> SignIn()
    {
        if (IsNew) MakeKey();
        var key = await File.ReadAllTextAsync(_file);
        UserId = Convert.ToHexString(SHA256.HashData(Encoding.ASCII.GetBytes(key)))[..16];
        settings.DeleteKey(SignedOut);
        return new(kind, key);
    }

    public void SignOut() => settings.SetInt(SignedOut, 1);

    void MakeKey()
    {
        // Readable only by this user, and written in one step, because half a key would be useless.
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var file = new FileStream(_file + ".new", options))
        {
            file.Write(Encoding.ASCII.GetBytes(Convert.ToHexString(RandomNumberGenerator.GetBytes(32))));
            file.Flush(flushToDisk: true);
        }
        File.Move(_file + ".new", _file, overwrite: true);
    }
}
