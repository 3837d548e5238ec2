using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Tells when the player can recruit a fighter, and how.</summary>
static class Recruits
{
    /// <summary>Whether the market's scout should find the first recruit. The founders could only train fighters of their own classes.</summary>
    public static bool IsScouted(GameHost game) => HasOnlyFounders(game) && MarketWay.IsOpen(game);

    /// <summary>Whether the club still has only its founders. The first recruit from the market has a class that they don't have.</summary>
    public static bool HasOnlyFounders(GameHost game) => game.Session.fighters!.TrueForAll(static fighter => fighter.IsFounder());

    /// <summary>Whether there is enough QEL for so many recruits, and two fighters who can train them.</summary>
    public static bool CanPay(GameHost game, int recruits) => game.Session.fighters is { Count: > 1 } && Cost.Qel(game, recruits * Coaching.PriceInQel).IsMet;

    /// <summary>Whether the game suggests the first recruit: the player has won a few streets and can pay for it.</summary>
    public static bool CallsForRecruit(GameHost game) =>
        Novelty.Recruits.IsOpen(game) && CanPay(game, 1) && HasOnlyFounders(game);
}
