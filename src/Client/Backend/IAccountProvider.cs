using Dorvane.Rules.Records;

namespace DV;

/// <summary>Identifies the player: the launcher that started the game, or an external account.</summary>
public interface IAccountProvider
{
    TokenProvider.Provider Kind { get; }

    /// <summary>Whether there is no account yet.</summary>
    bool IsNew { get; }

    /// <summary>Whether the last player hasn't signed out, and can continue without being asked.</summary>
    bool IsSignedIn { get; }

    /// <summary>The player's id for partners, available after sign-in. It gives no access.</summary>
    string UserId { get; }

    /// <summary>Signs in and returns the token for the server.</summary>
    Task<TokenProvider> SignIn();

    /// <summary>Signs out, so that the next player is asked again. The account is kept.</summary>
    void SignOut();
}
