using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Finds the first fighter who joins those who founded the team.</summary>
sealed class RecruitStep() : GrowthStep("ui/recruit", "RECRUIT A FIGHTER", $"A new one, for {Coaching.PriceInQel:N0} QEL")
{
    public static GrowthStep? Find(GameHost game) => Recruits.CallsForRecruit(game) ? new RecruitStep() : null;

    public override void Take(GameHost game, Action<string> go, Action done)
    {
        var isScouted = Recruits.IsScouted(game);
        if (isScouted) MarketWay.LeadTo(game, Product.ScoutTab);
        else new Masters(game).ChooseForQel();
        go(isScouted ? "Market" : "Recruit");
    }
}
