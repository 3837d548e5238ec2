/*
 * Checks what LiveMoves.Write reports about the fighters of a running battle. Given only the core,
 * it describes the round: who acts in which order and how fast. Given a choice as well, it
 * describes the move just made and its targets.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Tests.Battle;

/// <summary>The reports about fighters that clients exchange in a live battle.</summary>
public class LiveMoveTests
{
    [Fact]
    public void A_round_message_contains_turn_order_and_speed()
    {
        var fight = new Fight(team: 2);
        var (first, twice) = (fight.Hero(0), fight.Hero(1));
        first.traits = [Trait.TraitType.FIRST_TO_DRAW];
        (first.Speed, twice.Speed, twice.totalTurn) = (5, 400, 2);
        fight.UntilAsked();
        var told = LiveMoves.Write(fight.Core);
        // The trait adds 1000 to the reported speed, so 5 becomes 1005 and comes before 400. The
        // fighter with two turns is listed twice, with orders 1 and 2.
        Assert.Equal([(first.ID, 1005, 0), (twice.ID, 400, 1), (twice.ID, 400, 2)], told.Take(3).Select(fighter => (fighter.fighter_id, fighter.speed, fighter.order)));
    }

    [Fact]
    public void A_move_message_says_who_has_countered()
    {
        var fight = new Fight(team: 1);
        fight.Hero().Speed = 400;
        fight.UntilAsked();
        var (hero, enemy) = (fight.Hero(), fight.Enemy(1));
        enemy.AddBuff(BuffType.Counter, 1, "");
        var blow = Fight.Blow(9);
        Assert.Equal("", Fight.Use(hero, blow, enemy));
        var told = Assert.Single(LiveMoves.Write(fight.Core, Choice.Use(hero, blow, [enemy])).targetList!);
        Assert.Equal((enemy.ID, true, enemy.Speed, enemy.order), (told.fighter_id, told.isCounter, told.speed, told.order));
        // A new round can begin before that is forgotten.
        Assert.True(told.damaged > 0);
        // Without a choice no damage is reported, although the enemy has just been hit.
        Assert.All(LiveMoves.Write(fight.Core), static fighter => Assert.Equal(0, fighter.damaged));
        fight.UntilAsked();
        Assert.False(enemy.isCounter);
    }
}
