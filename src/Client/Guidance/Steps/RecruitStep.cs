/*
 * Offers a recruit while Recruits calls for one; a click prepares the market's scout tab or a
 * choice of masters, then opens the matching scene.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Leads to the first recruit, in the market or with two masters.</summary>
sealed class RecruitStep() : GrowthStep("ui/recruit", "RECRUIT A FIGHTER", $"A new one, for {Coaching.PriceInQel:N0} QEL")
{
    public override bool FollowsVictory => false;

    public static GrowthStep? Find(GameHost game) => Recruits.CallsForRecruit(game) ? new RecruitStep() : null;

    public override void Take(GameHost game, Action<string> go, Action done)
    {
        // Read once, so that the preparation and the scene match.
        var isScouted = Recruits.IsScouted(game);
        if (isScouted) MarketWay.LeadTo(game, Product.ScoutTab);
        else new Masters(game).ChooseForQel();
        go(isScouted ? "Market" : "Recruit");
    }
}
