using Dorvane.Client.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Roster;

/// <summary>A short fight that costs and pays nothing, in which the player gets to know somebody new: only this fighter acts, and can use every card at once. It ends on the team screen, where the player then decides.</summary>
static class Tryout
{
    const string Street = "STG001_1";

    public static void Begin(GameHost game, Proposal proposal)
    {
        game.Session.mintedFighter = proposal.Who;
        new Encounter(Street)
        {
            Name = $"{proposal.Who.name}'s first fight",
            Area = District.All[0].AreaName,
            Team = [.. proposal.LineUp.OfType<Fighter>()],
            Soloist = proposal.Who,
            ResultScene = "",
        }.Choose(game);
        game.SceneChanger.LoadScene("Play", over: "TeamSetup");
    }
}
