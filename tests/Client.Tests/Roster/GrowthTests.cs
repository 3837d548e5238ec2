using Dorvane.Client.Widgets;
using Dorvane.Engine.Typography;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Tests.Roster;

[Collection(ScreenCollection.Name)]
public sealed class GrowthTests(ScreenFixture screen)
{
    [Fact]
    public void One_evening_brings_levels_a_trained_skill_and_a_skill_set_and_the_next_battle_shows_them() => screen.Play(player =>
    {
        player.SignIn();
        player.ChooseStage();
        for (var stage = 1; stage <= 3; stage++)
        {
            player.BeginFight();
            player.FightOn();
            if (stage < 3) player.Click("NEXT STAGE");
        }
        player.GoHome();

        player.Click("GYM");
        Fighter Rook() => player.Game.Session.fighters![0];
        var (attack, grit) = (Rook().GetBaseStatByType(Fighter.ExtraStatsType.EXTRA_ATTACK), player.Game.Session.wallet!.grit);
        player.WaitForScene("Gym");
        player.Click("TO LEVEL 2");
        // What is chosen in the gym is chosen on the fighter's page too.
        player.Click("Core 2 1");
        player.WaitForScene("FighterInfo");
        Assert.Equal(grit - 60, player.Game.Session.wallet!.grit);
        player.WaitFor(() => player.Sees("Ready!"));
        // The page says by a number that something waits there.
        Assert.Single(player.Widgets().OfType<CountBadge>());
        player.Click("LEVEL UP");
        player.WaitFor(() => player.Sees("LV.2"));
        Assert.True(player.Sees("Attack +3") && player.Sees("Level 3 then brings a skill point"));
        player.Click("GYM");
        Train(player, 3);
        player.Click("LEVEL UP");
        player.WaitFor(() => player.Sees("LV.3"));
        Assert.Equal(grit - 170, player.Game.Session.wallet!.grit);
        player.Click("Back");
        player.WaitForScene("Gym");
        player.Click("Back");
        player.WaitForScene("Lobby");

        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Click($"Fighter {Rook().fighter_id}");
        player.WaitForScene("FighterInfo");
        player.Click("STATUS");
        player.Click("Skill Rampage");
        player.Click("UPGRADE");
        player.WaitFor(() => player.Sees("Upgrade Successfully"));
        Assert.True(player.Sees("DMG 12-19 › 15-24"));
        player.Click("SKILL SET");
        player.Click("Custom Skill");
        player.Click("First turn 2");
        player.Click("APPLY");
        player.WaitFor(() => !player.Game.Screen.HasPopup);

        player.GoHome();
        player.ChooseStage();
        var hero = player.BeginFight().Battle.player1.fighterList.Find(one => one.ID == $"{Rook().fighter_id}")!;
        Assert.Equal((3, attack + 3, 2), (hero.level, hero.Power, hero.skillList.Find(skill => skill.name == "Rampage")!.level));
        player.Click("AUTO");
        player.WaitFor(() => hero.previousUsedSkill is not null);
        Assert.Equal("Scatter", hero.previousUsedSkill!.name);
    });

    [Fact]
    public void A_step_says_before_it_is_taken_what_it_does_in_the_next_battle() => screen.Play(player =>
    {
        player.SignIn();
        var (game, fighters) = (player.Game, player.Game.Session.fighters!);
        // Two of the team are of earth, and that gives most to whoever has nothing.
        var core = new FighterForecast(game, fighters[0], next => next.UpdateUpgradeCoreSlot(2, 2));
        Assert.Equal("25% › 12%", TextMarkup.Strip(core.Describe(Fighter.ExtraStatsType.EXTRA_RESSTUN)));
        Assert.Contains("Great Mountain", core.Warning);
        Assert.Equal((0, 1), (fighters[0].stats_upgrade_1, fighters[0].level));

        // Damage is whole: six points of attack are too few for this one, ten do something.
        Assert.Contains("from 67 attack on", Wear(10033).Blows);
        Assert.Contains("10-15 › 10-16", TextMarkup.Strip(Wear(10044).Blows));

        FighterForecast Wear(int stone) => new(game, fighters[1], next => next.SetEquipment(0, MasterItemData.Find(stone)!));
    });

    /// <summary>Gives a fighter in the gym what it still needs, and goes on to its page.</summary>
    static void Train(GamePlayer player, int level)
    {
        player.WaitForScene("Gym");
        player.Click($"TO LEVEL {level}");
        player.Click("LEVEL UP");
        player.WaitForScene("FighterInfo");
    }

    [Fact]
    public void What_another_window_has_spent_cannot_be_spent_again() => screen.Play(player =>
    {
        player.SignIn();
        var fighter = player.Game.Session.fighters![0].fighter_id;
        Fighter Rook() => player.Game.Session.getFighterById(fighter)!;
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Spend("grit = 37");
        player.Click("TO LEVEL 2");
        player.WaitFor(() => player.Sees("You need 60 GRIT for this."));
        player.WaitFor(() => player.Sees("37 GRIT left"));
        Assert.Equal((0, 37), (Rook().exp, player.Game.Session.wallet!.grit));

        player.Set("grit = 500");
        player.Click("Back");
        player.Click("GYM");
        Train(player, 2);
        player.Click("Core 2 1");
        player.Spend("ruby = 3");
        player.Click("LEVEL UP");
        player.WaitFor(() => player.Sees("You need 15 RUBY for this."));
        player.WaitFor(() => player.Sees("3 / 15"));
        Assert.Equal((1, 0, 40), (Rook().level, Rook().GetCorePathUpgradedAtLevel(2), player.Game.Session.wallet!.dv));
    });

    [Fact]
    public void With_too_little_grit_all_of_it_is_offered_and_then_the_way_to_more() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("grit = 30");
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Click("TRAIN WITH ALL");
        player.WaitFor(() => player.Sees("You have no GRIT left."));
        Assert.Equal((30, 0), (player.Game.Session.fighters![0].exp, player.Game.Session.wallet!.grit));
        player.Click("TO THE STREET");
        player.WaitForScene("SelectStage");
    });

    [Fact]
    public void Whoever_has_left_through_another_window_makes_room() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("qel = 1000");
        player.WaitFor(player.Game.Backend.Shop.MintOffChainFighter(0));
        var fighters = player.Game.Session.fighters!;
        // Whoever is of a generation can't be sent away at all.
        fighters[4].generation_id = 0;
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Click($"Fighter {fighters[4].fighter_id}");
        player.WaitForScene("FighterInfo");
        player.Dismiss(fighters[4].fighter_id);
        player.Click("Delete fighter");
        player.Click("Confirm");
        player.WaitFor(() => player.Sees("This fighter was not found."));
        player.WaitFor(() => player.Sees(fighters[0].name));
        Assert.Equal(4, player.Game.Session.fighters!.Count);
    });

    [Fact]
    public void The_list_keeps_its_order_and_leafing_goes_round_the_roster() => screen.Play(player =>
    {
        player.SignIn();
        var fighters = player.Game.Session.fighters!;
        (fighters[2].level, fighters[3].level) = (4, 2);
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Click("By joining");
        player.Click("By level");
        player.GoHome();
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        Assert.True(player.Sees("By level"));
        player.Click($"Fighter {fighters[3].fighter_id}");
        player.WaitForScene("FighterInfo");
        Assert.True(player.Sees("LV.2"));

        player.Click("Next");
        // A second click on the way changes nothing.
        player.Click("Next");
        player.WaitFor(() => player.Sees(fighters[0].name));
        player.Wait(2);
        player.Click("Previous");
        player.WaitFor(() => player.Sees(fighters[3].name));
        player.Wait(2);

        // Who founded the team stays.
        Assert.False(player.Widgets().Single(static widget => widget.Id == "Delete fighter").Enabled);
    });
}
