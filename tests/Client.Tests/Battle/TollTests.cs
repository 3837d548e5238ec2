/*
 * Checks how a Toll sums up the team's suffering in one sentence: hits and lost turns are counted
 * into the same object, and Tell picks what to report.
 */
using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Tests.Battle;

public sealed class TollTests
{
    [Fact]
    public void A_defeat_names_who_has_hurt_the_team_most_unless_stuns_have_cost_many_turns()
    {
        var battle = new PlayCore(new() { Seed = 1, Content = GameContent.BuiltIn, Team = [.. BattleScreenTests.Team(1).OfType<Fighter>()], Stage = StageLibrary.Create("STG001_1")! });
        var (anvil, rook, thug, dog) = (battle.player1.fighterList[0], battle.player1.fighterList[1], battle.player2.fighterList[0], battle.player2.fighterList[1]);
        var toll = new Toll();
        // The dog lands the hardest single blow with 12, but the thug's 5 + 9 = 14 is more in
        // total, and 9 of it went to the second fighter.
        toll.Count(dog, anvil, 12);
        toll.Count(thug, anvil, 5);
        toll.Count(thug, rook, 9);
        Assert.Equal($"<color=bad>{thug.fighterName}</color> hurt you most: 14 DMG, most of it to {rook.fighterName}", toll.Tell());

        // One lost turn and three make 4, and they now outweigh the 14 damage still counted.
        foreach (var fighter in (Character[])[anvil, rook, rook, rook]) toll.CountLostTurn(fighter);
        Assert.Equal($"Stuns cost you <color=bad>4 turns</color>, most of them {rook.fighterName}'s", toll.Tell());
    }
}
