using System.Security.Cryptography;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Startup;

/// <summary>
/// Stands in for a sign-in elsewhere: a key made by chance and kept in the player's own folder. It is as good as a password and shows up nowhere.
/// </summary>
public sealed class LocalAccount(GameHost game, TokenProvider.Provider kind, string name) : IAccountProvider
{
    readonly string _file = Path.Combine(game.Settings.Folder, $"{kind}.key".ToLowerInvariant());

    public TokenProvider.Provider Kind => kind;
    public string Name => name;
    public bool IsKnown => File.Exists(_file) && game.Settings.GetInt(SignedOut) == 0;

    string SignedOut => $"SIGNED_OUT_{kind}";

    public async Task<TokenProvider> SignIn()
    {
        if (!File.Exists(_file))
        {
            // Nobody else on this computer may read it.
            var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
            if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
            await using var file = new StreamWriter(_file, options);
            await file.WriteAsync(Convert.ToHexString(RandomNumberGenerator.GetBytes(32)));
        }
        game.Settings.DeleteKey(SignedOut);
        return new(kind, await File.ReadAllTextAsync(_file));
    }

    public void SignOut() => game.Settings.SetInt(SignedOut, 1);
}
