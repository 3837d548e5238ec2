namespace Dorvane.Rules.Records;

/// <summary>The service that vouches for the player at sign-in.</summary>
public sealed record TokenProvider(TokenProvider.Provider provider, string token)
{
    public enum Provider { NONE, ELIXIR, FIREBASE_GOOGLE, OAUTH_GOOGLE }

    /// <summary>Without the token, which must never appear in a log.</summary>
    public override string ToString() => provider.ToString();
}
