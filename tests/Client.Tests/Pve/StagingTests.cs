/*
 * Drives the page shown before a fight, "StageDetails", through a real client: energy, enemy
 * names, suggestions, skipping and the ways in and out. Each test hands screen.Play a script that
 * signs in, prepares the account, chooses an Encounter, loads the page and then clicks and reads
 * texts. Open bundles these steps for stages that the session lists; tests that need others build
 * an Encounter from the id. The choice must come before the scene is loaded. The client's copy of
 * the player lives in Game.Session, while requests through Game.Backend change what the server
 * knows, and several tests let the two differ on purpose.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Guidance;
using Dorvane.Engine;
using Dorvane.Engine.Typography;
using Dorvane.Engine.Widgets;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Pve;

[Collection(ScreenCollection.Name)]
public sealed class StagingTests(ScreenFixture screen)
{
    const string OnlyOnce = "ONLY THE FIRST VICTORY";

    /// <summary>
    /// The action in before runs after signing in, because it changes the signed-in account, and
    /// ahead of loading the page, so that the page is built from the changed state. The chosen
    /// stage must be in session.stages, because Find gives null otherwise.
    /// </summary>
    static void Open(GamePlayer player, Action? before = null, string chosen = "STG001_1")
    {
        player.SignIn();
        before?.Invoke();
        var game = player.Game;
        Encounter.Of(game.Session.stages!.Find(stage => stage.stageId == chosen)!).Choose(game);
        game.SceneChanger.LoadScene("StageDetails");
        player.WaitForScene("StageDetails");
    }

    [Theory]
    [InlineData(120)]
    [InlineData(10)]
    public void Clicking_fight_twice_pays_once_and_opens_the_battle(int energy) => screen.Play(player =>
    {
        // The fight costs 10, so the two cases end at 110 and 0. A second payment would leave 100
        // in the first case, and in the second there is nothing left to pay it with.
        Open(player);
        player.Set($"energy = {energy}");
        player.Click("FIGHT!");
        // The second click has to fall into the change of scenes, when the first one has already
        // been accepted but the battle isn't open yet.
        player.WaitFor(() => player.Game.Scenes.IsChanging);
        player.Click("FIGHT!");
        player.WaitForScene("Play");
        Assert.Equal(energy - 10, player.Game.Session.userStatus!.current_energy);
    });

    [Fact]
    public void What_has_cost_the_last_star_is_said_before_the_next_try() => screen.Play(player =>
    {
        player.SignIn();
        player.Begin(Encounter.Of(player.Game.Session.stages![0]));
        player.Win(stars: 2);
        player.WaitForScene("PlayResult");
        // The result has to be answered before the page is loaded again, since the page is
        // expected to explain the star lost in exactly this battle.
        player.WaitFor(player.Game.LastBattle!.Answered);
        player.Game.SceneChanger.LoadScene("StageDetails");
        player.WaitForScene("StageDetails");
        Assert.True(player.Sees("Two stars: not all four stood at the end"));
        player.Picture("staging missed star", after: .5f);
    });

    [Theory]
    [InlineData("TeamSetup")]
    [InlineData("SelectStage", "Gym")]
    public void After_a_fight_of_the_story_the_way_back_leads_to_the_map_wherever_the_player_has_come_from(params string[] way) => screen.Play(player =>
    {
        // The scenes are visited in order, each one fully loaded before the next, so that they lie
        // behind the page when it opens. In the first case the walk never touches the map, and
        // going back from the fight must still end there.
        Open(player, before: () => Array.ForEach(way, scene =>
        {
            player.Game.SceneChanger.LoadScene(scene);
            player.WaitForScene(scene);
        }));
        player.BeginFight();
        player.Game.SceneChanger.PreviousScene();
        player.WaitForScene("SelectStage");
    });

    [Theory]
    [InlineData("STG001_5", true)]
    [InlineData("STG002_9", true)]
    [InlineData("STG_FSOR", true)]
    [InlineData("STGHell_1", false)]
    public void Every_enemy_is_named_before_the_fight_unless_it_is_secret(string stage, bool isNamed) => screen.Play(player =>
    {
        player.SignIn();
        // The Encounter is built from the id alone, so the stage doesn't have to be among those in
        // the session, as it would with Open.
        new Encounter(stage).Choose(player.Game);
        player.Game.SceneChanger.LoadScene("StageDetails");
        player.WaitForScene("StageDetails");
        player.WaitFor(() => player.Sees("FIGHT!"));
        player.Picture("staging names " + stage, after: .5f);
        var enemies = player.Game.Backend.Stages.GetBaseStage(stage)!.eventBlockList.SelectMany(static wave => wave.enemyList).Select(static enemy => enemy.monsterName).Distinct();
        // Views that reach beyond the right edge of the canvas are left out. From the others only
        // the name is kept: "BOSS  Rat  x2" loses its prefix, is cut at the next double space and
        // becomes "Rat".
        var signs = player.Widgets().OfType<TextView>().Where(static view => view.Place().Right <= Canvas.Width)
            .Select(static view => TextMarkup.Strip(view.Text).Replace("BOSS  ", "").Split("  ")[0]).ToHashSet();
        // Equal works in both directions: with isNamed false, a single enemy whose name can be
        // read on the page fails the test.
        Assert.All(enemies, enemy => Assert.Equal(isNamed, signs.Contains(enemy)));
    });

    /// <summary>One of the enemies comes in the last wave, the other one before it.</summary>
    [Theory]
    [InlineData("STG001_9")]
    [InlineData("STG_TNM")]
    public void A_click_on_an_enemy_tells_before_the_fight_what_it_can_do(string stage) => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        new Encounter(stage).Choose(game);
        game.SceneChanger.LoadScene("StageDetails");
        player.WaitForScene("StageDetails");
        var waves = game.Backend.Stages.GetBaseStage(stage)!.eventBlockList;
        // Takes the first enemy of the first wave and the last enemy of the last wave, so that
        // both ends of the fight are covered.
        foreach (var enemy in (StageMonster[])[waves[0].enemyList[0], waves[^1].enemyList[^1]])
        {
            // The sign can hold more than the name, so the whole stripped text of the first view
            // containing it is looked up and then clicked.
            player.Click(player.Widgets().OfType<TextView>().Select(static view => TextMarkup.Strip(view.Text)).First(text => text.Contains(enemy.monsterName)));
            player.WaitFor(() => player.Sees("CLOSE"));
            player.Picture($"staging enemy {stage} {enemy.monsterName}", after: .5f);
            // Equal numbers on both sides of the slash mean that the enemy is described at full
            // health, as it will enter the fight.
            Assert.True(player.Sees($"{enemy.HP} / {enemy.HP}") && player.Sees(game.Content.GetSkill(enemy.skills[0])!.name));
            player.Click("CLOSE");
        }
    });

    /// <summary>The stone makes its wearer stronger in most fights. In this one, the team wins less with it.</summary>
    [Fact]
    public void No_gear_is_offered_with_which_the_team_wins_less() => screen.Play(player =>
    {
        const int knockback = 10013;
        Open(player, before: () =>
        {
            player.Forget("item");
            player.Set("grit = 0");
            player.Give((knockback, 1));
        }, "STG001_8");
        var game = player.Game;
        // Proves that the stone really is the first thing the general advice would hand out.
        // Without this, the test would also pass if the stone were never considered.
        Assert.Equal(knockback, Assert.IsType<GearStep>(GrowthStep.Of(game, game.Backend.Teams.GetMembers())).Shares[0].Things[0].Item.item_id);
        // The page has made up its mind once either text is there. Checking for the absence of
        // "GEAR FOR" any earlier would succeed merely because nothing had been suggested yet.
        player.WaitFor(() => player.Sees("Your team is ready.") || player.Sees("GEAR FOR"));
        Assert.False(player.Sees("GEAR FOR"));
    });

    /// <summary>So players notice what a level has brought where the team was too weak.</summary>
    [Fact]
    public void After_a_defeat_the_page_tells_how_many_more_fights_the_trained_team_wins() => screen.Play(player =>
    {
        const string more = "more than at your last try";
        Open(player, before: () => player.Set("story_mark = 1003"), "STG001_4");
        player.WaitFor(() => player.Sees("AUTO wins"));
        // Before the first defeat there is no earlier try to compare with, so the forecast must
        // appear without the comparison.
        Assert.False(player.Sees(more));
        // A click in the moment in which the suggestion appears doesn't count.
        player.Wait(1);
        player.BeginFight().Battle.Defeat();
        player.WaitForScene("SelectStage");
        // The whole roster rises to level 6 between the two visits, so the second forecast differs
        // from the one that belongs to the defeat.
        foreach (var fighter in player.Game.Session.fighters!) player.Change(fighter, "level = 6, exp = 1000");
        player.Game.SceneChanger.LoadSceneByText("StageDetails");
        player.WaitFor(() => player.Sees(more));
        player.Picture("staging growth", after: .5f);
    });

    /// <summary>For a fight that the team wins as it is, and for one that it mostly loses.</summary>
    [Theory]
    [InlineData("STG001_1", 1, "OPEN A BOX\nLoot box")]
    [InlineData("STG001_1", 0, "TRAIN ANVIL")]
    [InlineData("STG001_7", 0, "TRAIN ANVIL")]
    public void The_page_offers_what_waits_to_be_opened_or_trained(string stage, int boxes, string offer) => screen.Play(player =>
    {
        const int SpiritBox = 159;
        Open(player, before: () =>
        {
            player.Forget("item");
            // The GRIT is the same in all three cases. The case with a loot box therefore shows
            // that opening a box is offered ahead of training, although training could be paid
            // for.
            player.Set("grit = 310");
            if (boxes > 0) player.Give((SpiritBox, 1), (Item.LootBox, boxes));
        }, stage);
        player.WaitFor(() => player.Sees(offer));
        player.Picture($"staging offer {stage} {boxes}", after: .5f);
        player.Click("TAKE");
        // The same button leads to different places: a box opens on top of the page, while
        // training changes the scene to the gym.
        if (boxes > 0) player.WaitFor(() => player.Sees("LOOT BOX"));
        else player.WaitForScene("Gym");
    });

    [Fact]
    public void The_keys_open_a_box_before_they_begin_the_fight() => screen.Play(player =>
    {
        Open(player, before: () =>
        {
            player.Forget("item");
            player.Give((Item.LootBox, 1));
        });
        player.Picture("staging box", after: 1);
        // The same key is pressed all the way into the battle. That no box is left afterwards
        // shows that one of the presses opened it before another began the fight.
        player.KeepPressing(Keys.Space, until: () => player.Game.Scenes.CurrentName == "Play");
        Assert.DoesNotContain(player.Game.Session.items!, static item => item.IsBox);
    });

    [Fact]
    public void Missing_energy_can_be_refilled_from_the_bag() => screen.Play(player =>
    {
        const int SmallCharge = 157;
        Open(player, before: () =>
        {
            // 4 is below the price of 10, so the page offers a refill. The charge adds 30, which
            // gives the 34 awaited below and is enough for the fight at the end.
            player.Set("energy = 4");
            player.Give((SmallCharge, 1));
        });
        player.Picture("staging tired", after: 1);
        player.Click("MORE ENERGY");
        player.WaitFor(() => player.Game.Session.userStatus!.current_energy == 34 && !player.Sees("MORE ENERGY"));
        player.BeginFight();
    });

    /// <summary>The battle is prepared while the player is on this screen, and leaving interrupts that.</summary>
    [Fact]
    public void Leaving_the_screen_does_not_harm_the_preparation_of_the_battle() => screen.Play(player =>
    {
        Open(player);
        // The three delays make the player leave at different moments of the preparation. The page
        // is opened again each time, so a later preparation follows an interrupted one.
        foreach (var milliseconds in (int[])[30, 200, 600])
        {
            player.WaitFor(Task.Delay(milliseconds));
            player.GoHome();
            player.Game.SceneChanger.LoadScene("StageDetails");
            player.WaitForScene("StageDetails");
        }
        player.BeginFight();
        // Opening the battle isn't enough: it must also run until it asks the player for a choice.
        player.AwaitChoice();
    }, preparesAhead: true);

    [Theory]
    [InlineData(9, "Not enough Energy!!")]
    // The server has the current energy, not the screen.
    [InlineData(50, "You need 10 energy for a battle.")]
    public void A_refused_start_says_why_and_opens_no_battle(int shownEnergy, string reason) => screen.Play(player =>
    {
        Open(player);
        // Twelve starts at 10 energy use up the 120 that a new player has on the server. The next
        // line then overwrites only the client's copy: 9 is too little even by the client's own
        // count, while 50 looks sufficient and is refused by the server.
        for (var battle = 0; battle < 12; battle++) player.WaitFor(player.Game.Backend.User.GameStart());
        player.Game.Session.userStatus!.current_energy = shownEnergy;
        player.Click("FIGHT!");
        player.WaitFor(() => player.Sees(reason));
        // The extra second gives a wrongly started battle time to open before the test checks that
        // the page is still there.
        player.Wait(1);
        player.StaysIn("StageDetails");
        Assert.Equal(shownEnergy, player.Game.Session.userStatus!.current_energy);
    });

    [Fact]
    public void With_three_stars_and_a_pass_the_fight_can_be_skipped() => screen.Play(player =>
    {
        Open(player);
        var (game, session) = (player.Game, player.Game.Session);
        Assert.True(player.Sees(OnlyOnce) && player.Sees("after 3 stars"));
        // Two saved stars are one too few, so SKIP must answer with the condition and not with a
        // reward.
        game.Settings.SetInt(session.getUserId() + "_STAGE_RESULT_RATESTG001_1", 2);
        game.SceneChanger.LoadSceneByText("StageDetails");
        player.Click("SKIP");
        player.WaitFor(() => player.Sees("Win three stars here first. Then SKIP pays without a fight."));
        player.Click("MORE REWARDS");
        player.WaitFor(() => player.Sees("EVERY VICTORY") && player.Sees("Blueprint"));
        player.Picture("staging rewards", after: .5f);
        player.Click("CLOSE");
        // The victory is reported to the server by requests, without playing it. The server needs
        // to know of the three stars, because a skip that rests only on the saved setting is
        // refused.
        player.WaitFor(game.Backend.User.GameStart());
        player.WaitFor(game.Backend.User.GameEnd(new() { isPassed = true, progress = 100, score = 4000, resultRate = 3 }));
        player.WinAllStars();
        game.SceneChanger.LoadSceneByText("StageDetails");
        player.WaitFor(() => player.Sees("10 energy, a pass"));
        Assert.False(player.Sees(OnlyOnce));
        // Both amounts are read just before the skip, so the comparison below covers the skip
        // alone: 30 QEL more and one pass less.
        var (qel, passes) = (session.wallet!.qel, Passes());
        player.Click("SKIP");
        player.WaitForScene("PlayResult");
        player.WaitFor(() => player.SeesReward("QEL"));
        Assert.Equal((qel + 30, passes - 1), (session.wallet!.qel, Passes()));
        Assert.True(player.Sees("SCORE") && player.Sees("SKIPPED"));
        player.Picture("result skipped", after: 3);

        // Searches the session's items anew on each call, so it gives the current amount before
        // and after the skip, or null if there is no such item.
        int? Passes() => session.items!.Find(item => item.item_id == 148)?.amount;
    });

    [Fact]
    public void A_refused_skip_costs_nothing_and_the_next_fight_is_a_real_one() => screen.Play(player =>
    {
        Open(player);
        var game = player.Game;
        // This computer has saved three stars, but the server knows of no victory.
        game.Settings.SetInt(game.Session.getUserId() + "_STAGE_RESULT_RATESTG001_1", 3);
        game.SceneChanger.LoadSceneByText("StageDetails");
        player.WaitFor(() => player.Sees("10 energy, a pass"));
        player.Click("SKIP");
        player.WaitFor(() => player.Sees("Win three stars here before skipping it."));
        player.Wait(1);
        player.StaysIn("StageDetails");
        // Fetches the status again, so that the 120 compared below is the server's number and not
        // one the client has kept.
        player.WaitFor(game.Backend.User.GetUserStatus(false));
        Assert.Equal(120, game.Session.userStatus!.current_energy);
        // Goes through another screen and back before fighting, to show that the refused skip
        // leaves nothing behind that would turn the next start into a skip.
        player.Click("EDIT TEAM");
        player.WaitForScene("TeamSetup");
        player.Press(Keys.Escape);
        player.BeginFight();
    });

    [Fact]
    public void The_team_is_judged_by_the_chosen_fight_until_that_is_won() => screen.Play(player =>
    {
        Open(player);
        Assert.Equal("STG001_1", Challenge.Ahead(player.Game)!.Stage);
        player.BeginFight();
        player.Win();
        // The next challenge moves on only some time after the victory, so it is awaited and not
        // asserted at once.
        player.WaitFor(() => Challenge.Ahead(player.Game)!.Stage == "STG001_2");
    });

    /// <summary>All fighters are fully trained, but the bodyguard and the only healer are outside the team.</summary>
    static Team LeaveTheBestAtHome(GamePlayer player, int storyMark)
    {
        player.LoseBoxes();
        player.Set($"story_mark = {storyMark}, qel = 5000, grit = 0");
        // Adds one recruit for each of the two fighters who are left out below. They come before
        // TrainAll, so that they are trained like the others.
        for (var recruit = 0; recruit < 2; recruit++)
            player.Recruit($"token_id = 10011, class_id = {(int)Fighter.Class.Duelist}, rarity_id = 2, generation_id = 3, body_part_top_id = 1034, body_part_body_id = 2096");
        player.TrainAll();
        var team = player.Game.Backend.Teams.getCurrentTeam()!;
        team.fighters = [.. player.Game.Session.fighters!.Where(static fighter => fighter.name is not ("Anvil" or "Jinx"))];
        // The team has to be stored before a test asks for advice, which is based on the members
        // that Backend.Teams returns.
        player.WaitFor(player.Game.Backend.Teams.UpdateTeam(team));
        return team;
    }

    [Fact]
    public void The_page_leads_to_the_stronger_team_and_back() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        var team = LeaveTheBestAtHome(player, storyMark: 2001);
        // Their rewards would come first.
        game.Session.userQuests!.Clear();
        // Rehearses the fight with the weaker team, as the measure for the same rehearsal after
        // the change.
        var before = HowFar();
        new Encounter("STGHell_1") { Name = "Dirudi re Rodo" }.Choose(game);
        game.SceneChanger.LoadScene("StageDetails");
        player.WaitForScene("StageDetails");
        player.WaitFor(() => player.Sees("AUTO mostly gets to wave"));
        // Without GRIT, the player is led to a stage that this team surely wins.
        player.WaitFor(game.Outlook.Sure);
        // Uses the fighters of the weakened team, so the suggested stage must be safe for them and
        // not just for the better team.
        Assert.True(Rehearsal.Of(game, game.Outlook.Sure.Result!.Battle.Stage, team.fighters).IsSafe);
        player.WaitFor(IsOffered);
        player.Picture("staging better team", after: .5f);
        player.Click("TAKE");
        player.WaitForScene("TeamSetup");
        player.Ask($"BRING IN {game.Advice.Next(game.Backend.Teams.GetMembers())!.Who.name.ToUpperInvariant()}");
        player.Picture("team for the fight", after: .5f);
        // If the player changes nothing, the screen stays open.
        player.Click("CHANGE");
        player.Click("CANCEL");
        player.Click("BACK TO THE FIGHT");
        player.WaitForScene("StageDetails");
        player.WaitFor(game.Outlook.Remedy);
        Assert.True(HowFar().Beats(before) > .7f);
        // With the suggested fighters in the team, no further exchange may be advised, or the page
        // would keep sending the player back.
        Assert.Null(game.Advice.Next(game.Backend.Teams.GetMembers()));

        Rehearsal HowFar() => Rehearsal.Of(game, "STGHell_1", game.Backend.Teams.GetMembers());

        bool IsOffered() => player.Texts.Any(static text => text.StartsWith("BRING IN ", StringComparison.Ordinal));
    });

    [Fact]
    public void Better_fighters_outside_the_team_are_suggested_before_new_gear_until_the_player_declines() => screen.Play(player =>
    {
        player.SignIn();
        LeaveTheBestAtHome(player, storyMark: 2008);
        // The gear gives the page a second thing to suggest. The click on "BRING IN" shows that
        // fighters come first, and only declining them brings up "WEAR THE BEST".
        player.Give((10044, 1));
        // Their rewards would come first.
        player.Game.Session.userQuests!.Clear();
        player.Click("TEAM");
        player.WaitForScene("TeamSetup");
        player.Click($"BRING IN {player.Game.Advice.Next(player.Game.Backend.Teams.GetMembers())!.Who.name.ToUpperInvariant()}");
        player.Click("KEEP THE TEAM");
        player.WaitFor(() => player.Sees("WEAR THE BEST"));
    });

    [Fact]
    public void An_unknown_stage_leads_back_to_the_lobby() => screen.Play(player =>
    {
        player.SignIn();
        new Encounter("STG099_1").Choose(player.Game);
        player.Game.SceneChanger.LoadScene("StageDetails");
        // The test waits for the message and not for "StageDetails", because the page sends the
        // player away by itself.
        player.WaitFor(() => player.Sees("This stage is not open yet."));
        player.WaitForScene("Lobby");
    });
}
