/*
 * Checks that battles without progress come to an end, and who loses them. Automatic teams are run
 * to the end with no way to reach an enemy, and a live battle is stepped by hand while one side
 * hides and everyone passes. The last test sets the limit of the rule: a person who keeps passing
 * against a harmless enemy isn't ended by it.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Stages.Story;
using Dorvane.Rules.Tables;
using static Dorvane.Rules.Records.Fighter.Class;

namespace Dorvane.Rules.Tests.Battle;

/// <summary>Battles between automatic sides that can't do anything from their places.</summary>
public class StandstillTests
{
    /// <summary>One enemy that can be hit, but never attacks.</summary>
    sealed class Statue() : StoryStage("TEST", 1, 1, "Statue", "", "")
    {
        protected override EventBlock[] Waves => [Wave(new StageMonster("ENE001", "Statue", "", 10, 0, 0))];
    }

    static PlayCore Battle(BaseStage stage, ulong seed, params Fighter.Class[] team) => new(new()
    {
        Seed = seed,
        Content = GameContent.BuiltIn,
        Stage = stage,
        Team = [.. team.Select((kind, slot) => Fighter.Create(kind, 1011 + slot, level: 3))],
        AutoBattle = true,
    });

    [Theory]
    [InlineData(true, 0, Trickster, Stalker)] // one of them can attack from the other's place
    [InlineData(true, 80, Stalker)] // attacks with a card
    [InlineData(false, 0, Stalker)]
    public void An_automatic_team_loses_if_it_finds_no_way_to_attack(bool finds, int spirit, params Fighter.Class[] team)
    {
        // Run must finish in all cases, even when nobody can attack. A lone Stalker loses without
        // spirit but wins with 80, which pays for a card.
        var battle = Battle(new Statue(), 1, team);
        foreach (var fighter in battle.player1.fighterList) fighter.SP = spirit;
        Assert.True(battle.Run());
        Assert.Equal(finds, battle.HasWon);
    }

    [Fact]
    public void A_team_that_cant_reach_the_boss_loses()
    {
        // The outcome depends on this seed together with this team, so changing either may lead to
        // a battle that never gets stuck.
        var battle = Battle(StageLibrary.Create("STG001_9_Hard")!, 26, Duelist, Trickster, AllRounder, Stalker);
        Assert.True(battle.Run());
        Assert.Empty(battle.player1.fighterList);
    }

    /// <summary>A duelist can hide for ever, and so can an acrobat behind a decoy.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Hiding_doesnt_win_a_live_battle(int hiding)
    {
        var battle = new PlayCore(new()
        {
            Seed = 1,
            Content = GameContent.BuiltIn,
            Stage = StageLibrary.Create("STG001_1"),
            Team = [Fighter.Create(Duelist, 1), Fighter.Create(Brawler, 2)],
            Opponents = [Fighter.Create(Duelist, 3), Fighter.Create(Brawler, 4)],
            Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_HUMAN),
        });
        // The hiding fighter is unhurt, but alone.
        var (hidden, others) = (battle.GetFighterList(hiding), battle.GetFighterList(3 - hiding));
        // After this the hiding side has one unhurt duelist, and the other side has two fighters,
        // one at half HP. Neither full health nor the added dummy may save the side that hides.
        hidden[1].Die();
        others[0].HP /= 2;
        battle.AddFighter(hiding == 1 ? battle.player1 : battle.player2, 2, new StageMonster(StageMonster.Dummy, "Dummy", "", HP: 200, power: 0, speed: 0).ConvertToCharacterData(new(1)));
        // Run(1) moves the battle on in small steps, and each fighter who is asked passes. The
        // bound of 30 rounds makes a battle that never ends fail the checks below instead of
        // hanging the test.
        while (!battle.Run(1) && battle.round < 30)
            if (battle.IsWaitingForChoice) Assert.Equal("", battle.Choose(Choice.Pass(battle.GetNowTurnFighter()!)));
        // HasWon is seen from the first side, so it's true only when the second side is the one
        // hiding.
        Assert.Equal((true, hiding == 2), (battle.HasStoodStill, battle.HasWon));
        Assert.InRange(battle.round, 10, 15);
    }

    [Fact]
    public void A_person_may_pass_for_any_number_of_rounds()
    {
        var fight = new Fight(team: 1, stage: new TestStage(1, 1));
        // Without skills the enemy can't end the battle by attacking, so only the passing is
        // tested. Fifty rounds are far more than the 10 to 15 after which the live battle above
        // stops.
        fight.Enemy().skillList = [];
        fight.Answer = (player, fighter) => player.Pass(fighter);
        fight.Until(() => fight.Core.round > 50);
        Assert.False(fight.Core.gameEnd);
    }
}
