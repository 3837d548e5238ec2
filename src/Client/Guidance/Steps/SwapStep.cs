using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Leads to the team screen, with the offer of a fighter who would make the team clearly stronger.</summary>
sealed class SwapStep(Proposal next) : GrowthStep("ui/team", $"BRING IN {Call(next.Who)}",
    $"{(next.Leaver is { } leaver ? $"Instead of {TextMarkup.Plain(leaver.name)}" : "For the free place")}: <color=good>+{next.Gain:N0} POWER</color>", next.Who)
{
    public static GrowthStep? Find(GameHost game, IReadOnlyCollection<Fighter?> team) => game.Advice.Next(team) is { } next ? new SwapStep(next) : null;

    public override void Take(GameHost game, Action<string> go, Action done) => MeetStep.ShowToTeam(game, Who!, go);
}
