/*
 * Compares the power shown to players with what it should tell them. Sparring plays real fights,
 * and the team that wins them must have more power; the element chosen for a new fighter must be
 * the one that gives its team the most; useless training must add nothing. The tests share
 * Settings and, but for the one about training, the helper PowerOf.
 */
using Dorvane.Client.Fighters;
using Dorvane.Rules.Tables;
using Dorvane.Server.Roster;
using Dorvane.Server.Settings;
using static Dorvane.Rules.Records.Fighter.Class;

namespace Dorvane.Client.Tests.Fighters;

public sealed class PowerTests
{
    static readonly Consul Settings = new() { ULTIMATE_SKILL_UNLOCK_LEVEL = Fighter.HighestLevel };

    /// <summary>The first four fighters against the same team with another fighter or in another order.</summary>
    [Theory]
    [InlineData(Bodyguard, Destroyer, Duelist, Trickster)]
    [InlineData(Bodyguard, Acrobat, Duelist, Trickster)]
    [InlineData(AllRounder, Duelist, Stalker, Trickster)]
    [InlineData(Trickster, AllRounder, Duelist, Bodyguard)]
    public void The_team_that_clearly_wins_has_more_power(params Fighter.Class[] others)
    {
        foreach (var level in (int[])[1, Fighter.HighestLevel])
        {
            List<Fighter> first = Enlist([Bodyguard, AllRounder, Duelist, Trickster]), team = Enlist(others);
            // Yields the share of the fights that the team wins against the first four.
            var won = Sparring.Try(GameContent.BuiltIn, Settings, team, first, fights: 40);
            // An even result would make the comparison below a matter of luck. Of 40 fights the
            // team has to win at least 27 or at most 13.
            Assert.True(won is > .65f or < .35f, $"{won:0%} of the fights at level {level} show nothing");
            // Only the direction counts: a share of .7 asks for more power than the first team,
            // one of .2 for less. Equal power gives a sign of 0 and fails.
            Assert.Equal(Math.Sign(won - .5f), Math.Sign(PowerOf(team) - PowerOf(first)));

            List<Fighter> Enlist(Fighter.Class[] classes) => [.. classes.Select((kind, at) => Fighter.Create(kind, 1001 + at, level))];
        }
    }

    /// <summary>The server chooses the element of a new fighter, and the power tells the player who should fight.</summary>
    [Theory]
    [InlineData("WATER", "FIRE", "EARTH")]
    [InlineData("EARTH", "WIND", "FIRE")]
    [InlineData("EARTH", "ELECTRIC", "FIRE")]
    [InlineData("EARTH", "ELECTRIC", "WIND")]
    public void New_fighters_have_the_element_with_which_the_team_has_most_power(params string[] staying)
    {
        // Tries the elements of the three who stay, one after the other, on the fourth fighter.
        // Zip pairs the classes with the elements by position, so the new one is the Trickster.
        var best = staying.MaxBy(element => PowerOf([.. new[] { Brawler, Acrobat, Acrobat, Trickster }.Zip([.. staying, element], static (kind, own) => (kind, own)).Select(static (one, at) =>
        {
            var fighter = Fighter.Create(one.kind, 1001 + at, Fighter.HighestLevel);
            (fighter.generation_id, fighter.element) = (Coaching.Generation, one.own);
            return fighter;
        })]));
        // The null marks the place of the fighter whose element is to be found.
        Assert.Equal(best, MissingFighter.FindElement([.. staying, null], leaving: null));
    }

    /// <summary>Some fighters have trained a skill that has no better form. The game offers that no longer.</summary>
    [Fact]
    public void Training_that_changes_nothing_adds_no_power()
    {
        // Step 2 of this skill must count like no training, while step 1 must count for more.
        // Without the second check, a power that ignores all training would pass.
        Assert.Equal(PowerWith(trained: 0), PowerWith(trained: 2));
        Assert.True(PowerWith(trained: 0) < PowerWith(trained: 1));

        static int PowerWith(int trained)
        {
            var legend = Fighter.Create(Bodyguard, 10_011, Fighter.HighestLevel);
            (legend.rarity_id, legend.generation_id, legend.skill_upgrade_1, legend.skill_upgrade_2) = ((int)Fighter.Rarity.Legendary, Coaching.Generation, trained, 0);
            // Has to come after the rarity, generation and upgrades are set, and before the power
            // is taken from the result.
            Server.Roster.Fighters.Complete(legend, "");
            return Power.Of([legend], ContentTable.Content, Settings);
        }
    }

    static int PowerOf(List<Fighter> team) => Power.Of(team, GameContent.BuiltIn, Settings);
}
