using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>When the club can have somebody new.</summary>
static class Recruits
{
    /// <summary>The founders can only coach somebody like themselves. A scout brings somebody new, if the market is open.</summary>
    public static bool IsScouted(GameHost game) => HasOnlyFounders(game) && MarketWay.IsOpen(game);

    /// <summary>Nobody has joined the team yet. The first recruit from the market is of another class than its founders.</summary>
    public static bool HasOnlyFounders(GameHost game) => game.Session.fighters!.TrueForAll(static fighter => fighter.IsFounder());

    /// <summary>There is enough for a new fighter, and there are two who can train one.</summary>
    public static bool CanRecruit(GameHost game) => game.Session.fighters is { Count: > 1 } && Cost.Qel(game, Coaching.PriceInQel).IsMet;

    /// <summary>The player knows the streets a little and could pay somebody new, but still has nobody except those who founded the team.</summary>
    public static bool CallsForRecruit(GameHost game) =>
        Novelty.Recruits.IsOpen(game) && CanRecruit(game) && HasOnlyFounders(game);
}
