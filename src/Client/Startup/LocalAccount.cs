using System.Security.Cryptography;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Startup;

/// <summary>
/// Stands in for a sign-in elsewhere: a key made by chance and kept in the player's own folder. It is as good as a password and shows up nowhere.
/// </summary>
public sealed class LocalAccount(GameHost game, TokenProvider.Provider kind) : IAccountProvider
{
    readonly string _file = Path.Combine(game.Settings.Folder, $"{kind}.key".ToLowerInvariant());

    public TokenProvider.Provider Kind => kind;
    public bool IsNew => !File.Exists(_file);
    public bool IsSignedIn => !IsNew && game.Settings.GetInt(SignedOut) == 0;

    string SignedOut => $"SIGNED_OUT_{kind}";

    public async Task<TokenProvider> SignIn()
    {
        if (IsNew)
        {
            // Nobody else on this computer may read it, and half a key would open nothing.
            var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
            if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
            await using (var file = new StreamWriter(_file + ".new", options)) await file.WriteAsync(Convert.ToHexString(RandomNumberGenerator.GetBytes(32)));
            File.Move(_file + ".new", _file);
        }
        game.Settings.DeleteKey(SignedOut);
        return new(kind, await File.ReadAllTextAsync(_file));
    }

    public void SignOut() => game.Settings.SetInt(SignedOut, 1);
}
