using Dorvane.Rules.Records;

namespace Dorvane.Client.Startup;

/// <summary>Who vouches for the player: the launcher that started the game, or an account elsewhere.</summary>
public interface IAccountProvider
{
    TokenProvider.Provider Kind { get; }

    /// <summary>Nobody has an account here yet.</summary>
    bool IsNew { get; }

    /// <summary>The last player has not signed out, and goes on without a question.</summary>
    bool IsSignedIn { get; }

    /// <summary>What partners know the player by, from the sign-in on. It opens nothing.</summary>
    string UserId { get; }

    /// <summary>Signs in and gives the token that the server checks.</summary>
    Task<TokenProvider> SignIn();

    /// <summary>The next player is asked again. The account stays.</summary>
    void SignOut();
}
