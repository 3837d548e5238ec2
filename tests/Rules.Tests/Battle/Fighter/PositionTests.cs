/*
 * Checks how moves reorder a team, and that each fighter's positionInTeam keeps up with the new
 * order. The tests build a small fight, call a move method directly and read the order back from
 * the player's fighterList, front first. Further tests cover fighters larger than one place, the
 * resistance gained by being moved, and the spread of random moves.
 */
using Dorvane.Rules.Battle;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Tests.Battle;

public class PositionTests
{
    static string Order(Character fighter) => string.Concat(fighter.player.fighterList.Select(one => one.ID));

    /// <summary>A team of 1, 2, 3 and 4 from the front. One of them can be locked.</summary>
    [Theory]
    [InlineData(3, "forward 1", 0, BuffType.None, "1324")]
    [InlineData(1, "forward 1", 0, BuffType.None, "1234")]
    [InlineData(1, "back 1", 0, BuffType.None, "2134")]
    [InlineData(2, "back 9", 0, BuffType.None, "1342")]
    [InlineData(4, "to 1", 0, BuffType.None, "1423")]
    [InlineData(1, "to 2", 0, BuffType.None, "2314")]
    [InlineData(1, "back 2", 2, BuffType.Locked, "3241")]
    [InlineData(4, "forward 3", 1, BuffType.Locked, "1423")]
    [InlineData(1, "back 1", 2, BuffType.HoldFast, "2134")]
    [InlineData(1, "back 1", 1, BuffType.Locked, "1234")]
    [InlineData(1, "back 1", 1, BuffType.HoldFast, "1234")]
    [InlineData(1, "swap 3", 0, BuffType.None, "3214")]
    [InlineData(1, "swap 3", 3, BuffType.HoldFast, "3214")]
    [InlineData(1, "swap 3", 3, BuffType.Locked, "1234")]
    public void Moves_change_the_order_of_a_team(int mover, string move, int heldFighter, BuffType hold, string order)
    {
        // Case numbers for mover, heldFighter and swap count from 1, but Hero counts from 0. The
        // number after "to" is already a zero-based place, so "to 1" puts fighter 4 second: 1423.
        var fight = new Fight(team: 4);
        // Locked fighters keep their place while the others close up around them: 1 going back 2
        // past a locked 2 turns 1 3 4 into 3 4 1, and 2 returns to second place, giving 3241.
        // HoldFast only stops the fighter's own move.
        if (heldFighter > 0) fight.Hero(heldFighter - 1).AddBuff(hold, 1, "");
        var (fighter, number) = (fight.Hero(mover - 1), move[^1] - '0');
        switch (move[..^2])
        {
            case "forward": fighter.MoveForward(number); break;
            case "back": fighter.MoveBackward(number); break;
            case "to": fighter.MoveToPosition(number); break;
            case "swap": fighter.Swap(fight.Hero(number - 1)); break;
        }
        Assert.Equal(order, Order(fighter));
        Assert.Equal([0, 1, 2, 3], fight.Core.player1.fighterList.Select(one => one.positionInTeam));
        // The fighters must also walk to their new places.
        fight.UntilAsked();
        Assert.All(fight.Core.player1.fighterList, one => Assert.Equal(Field.SlotPoint(1, one.positionInTeam, 1), one.Position));
    }

    [Theory]
    [InlineData("2 1 1", 2, -1, false, "123")]
    [InlineData("2 1 1", 2, -1, true, "132")]
    // A locked fighter whose place no longer exists moves to the end.
    [InlineData("2 2", 0, 1, true, "12")]
    public void Big_fighters_take_several_places(string sizes, int mover, int places, bool secondIsLocked, string order)
    {
        var fight = new Fight(team: (sizes.Length + 1) / 2);
        var team = fight.Core.player1.fighterList.ToArray();
        for (var i = 0; i < team.Length; i++) team[i].size = sizes[i * 2] - '0';
        // Sizes were changed after the fight was built, so the places must be worked out again
        // before anything moves.
        fight.Core.player1.ReAssignPositionInTeam();
        if (secondIsLocked) team[1].AddBuff(BuffType.Locked, 1, "");
        team[mover].MoveBackward(places);
        Assert.Equal(order, Order(team[0]));
    }

    [Fact]
    public void A_moved_fighter_resists_further_moves_for_a_while()
    {
        var fight = new Fight(team: 4);
        var hero = fight.Hero();
        // Without resistance of its own, the hero can only resist later because of the move.
        hero.resMove = 0;
        Assert.False(hero.IsMoveRes());
        hero.MoveBackward(1);
        Assert.True(hero.IsMoveRes());
        hero.DecreaseNumberOfExpireBuff(BuffEvent.TurnSelfBegin);
        for (var turn = 0; turn < 2; turn++) hero.UpdateBuff(BuffEvent.TurnSelfBegin);
        Assert.False(hero.IsMoveRes());
    }

    [Fact]
    public void A_random_move_never_leads_to_the_third_place()
    {
        var places = new HashSet<int>();
        for (var seed = 0ul; seed < 100; seed++)
        {
            var hero = new Fight(team: 4, seed: seed).Hero();
            hero.MoveRandom();
            places.Add(hero.positionInTeam);
        }
        // Places count from 0, so the missing 2 is the third place. A set has no fixed order,
        // hence the sorting.
        Assert.Equal([0, 1, 3], places.Order());
    }
}
