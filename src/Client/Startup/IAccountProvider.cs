using Dorvane.Rules.Records;

namespace Dorvane.Client.Startup;

/// <summary>Who vouches for the player: the launcher that started the game, or an account elsewhere.</summary>
public interface IAccountProvider
{
    TokenProvider.Provider Kind { get; }
    string Name { get; }

    /// <summary>Somebody has signed in here before.</summary>
    bool IsKnown { get; }

    /// <summary>Signs in and gives the token that the server checks.</summary>
    Task<TokenProvider> SignIn();

    /// <summary>Forgets who played here. The account itself stays on the server.</summary>
    void SignOut();
}
