/*
 * Checks the lobby as the place from which everything starts: its buttons and suggestions, goals,
 * daily reward, news, settings, arena access and quick or friendly fights. Tests bring about a
 * state in one of two ways, by changing the server through calls such as Set, or by changing the
 * session in place, and then load the lobby again to see what it makes of it. Changes made only in
 * the session last until the client next fetches that data. Return, at the end, is the short way
 * to reload.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Guidance;
using Dorvane.Client.Widgets;
using Dorvane.Engine;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Lobby;

[Collection(ScreenCollection.Name)]
public sealed class LobbyTests(ScreenFixture screen)
{
    [Fact]
    public void Clicking_a_closed_mode_says_so_and_stays_in_the_lobby() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("FRACTION WAR");
        Assert.True(player.Sees("Fraction War is coming soon!!"));
        player.Click("About ADVENTURE");
        Assert.True(player.Sees("reveal the dark secret of Veltharn."));
        player.Wait(1);
        // The pause before this gives a change of scene time to begin, so staying is really
        // observed.
        player.StaysIn("Lobby");
    });

    [Fact]
    public void The_lobby_also_opens_where_the_server_keeps_the_market_closed() => screen.Play(player =>
    {
        player.SignIn();
        // Shows that the button is there at first, without which its absence later would prove
        // nothing.
        Assert.True(HasMarket());
        player.Set("story_mark = 1002");
        // Rewards and boxes would be suggested before anything else, so they are cleared away.
        // With enough QEL and no GRIT, recruiting is then the step the lobby calls for.
        player.TakeRewards();
        player.LoseBoxes();
        player.Set("qel = 5000, grit = 0");
        player.Game.Session.consul!.IS_SHOP_ENABLE = false;
        player.Game.SceneChanger.BackToLobby();
        // The lobby is current before and after, so the start of the change has to be seen first.
        // Otherwise the wait for the scene could end in the old lobby.
        player.WaitFor(() => player.Game.Scenes.IsChanging);
        player.WaitForScene("Lobby");
        Assert.False(HasMarket());
        // No suggestion leads there either.
        player.Click("RECRUIT A FIGHTER");
        player.WaitForScene("Recruit");

        bool HasMarket() => player.Widgets().Any(static widget => widget.Id == "MARKET");
    });

    [Fact]
    public void Space_opens_boxes_before_it_leads_to_the_next_stage() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((Item.LootBox, 2));
        player.WaitFor(() => player.Sees("NEXT STAGE\nThe Street 01"));
        player.Spend("story_mark = 1001");
        player.WaitFor(() => player.Sees("NEXT STAGE\nThe Street 02"));
        player.Wait(1);
        // Two conditions end the pressing, since the change to the stage may be under way or
        // already over when they are tested.
        player.KeepPressing(Keys.Space, until: () => player.Game.Scenes.IsChanging || player.Game.Scenes.CurrentName == "StageDetails");
        player.WaitForScene("StageDetails");
        Assert.True(player.Sees("The Street 02"));
        // The boxes must be gone on arrival, which proves that the same key opened them before it
        // moved on to the stage.
        Assert.DoesNotContain(player.Game.Session.items!, static item => item.IsBox);
    });

    [Fact]
    public void A_box_that_was_left_closed_waits_in_the_lobby_even_before_the_first_training() => screen.Play(player =>
    {
        player.SignIn();
        player.Begin(new Encounter("STG000_0") { Name = "Training" });
        player.Win();
        player.WaitForScene("PlayResult");
        player.Click("LOBBY");
        player.WaitForScene("Lobby");
        player.Click("OPEN A BOX");
        player.WaitFor(() => !player.Game.Session.items!.Exists(static item => item.item_id == Item.LootBox));
    });

    [Fact]
    public void No_number_competes_with_the_next_step_of_a_beginner() => screen.Play(player =>
    {
        player.SignIn();
        // There is enough GRIT for a training, and a reward waits.
        player.Set("grit = 5000");
        Assert.Empty(Numbers(won: 0));
        player.Picture("lobby of a beginner");
        // All buttons can be used anyway.
        player.Click("CRAFTING");
        player.WaitForScene("Crafting");
        Assert.NotEmpty(Numbers(won: 3));
        player.Picture("lobby after three streets");
        // The numbers return step by step: none at the start, some after three streets and more
        // than two after nine.
        Assert.True(Numbers(won: 9).Count > 2);
        player.Click("About DUNGEON");
        Assert.True(player.Sees("The challenge for the one who dares."));

        List<CountBadge> Numbers(int won)
        {
            // Streets aren't won while the player is in the lobby.
            player.Game.SceneChanger.LoadScene("Quest");
            player.WaitForScene("Quest");
            // The mark is 1000 plus the streets won, so 3 becomes 1003. Zero is kept as 0 and
            // doesn't become 1000.
            player.Set($"story_mark = {(won > 0 ? 1000 + won : 0)}");
            player.GoHome();
            player.Wait(4);
            // Hidden badges exist in the tree as well, so only the visible ones count.
            return [.. player.Game.Screen.Root.GetChildren(true).OfType<CountBadge>().Where(static badge => badge.Visible)];
        }
    });

    [Fact]
    public void Recruits_that_bring_a_promised_fighter_are_called_for_once_all_of_them_can_be_paid() => screen.Play(player =>
    {
        player.SignIn();
        player.WaitFor(player.Game.Backend.Quests.GetQuest());
        // With two of three recruits done, one is missing at 1000 QEL, so 999 is too little. With
        // one done, two are missing, and the call waits for the full 2000.
        Assert.Equal("", Call(recruited: 2, qel: 999));
        Assert.Equal("A RARE FIGHTER", Call(recruited: 2, qel: 1000));
        Assert.Equal("", Call(recruited: 1, qel: 1999));
        Assert.Equal("2 FOR A RARE FIGHTER", Call(recruited: 1, qel: 2000));

        string Call(int recruited, int qel)
        {
            var session = player.Game.Session;
            // Only the session is changed, so each call starts from exactly these numbers,
            // whatever the server holds.
            session.userQuests!.Find(static quest => quest is { mission_type: Mission.Recruit, total_sub_task: 3 })!.completed_sub_tasks = recruited;
            session.wallet!.qel = qel;
            return RecruitPrize.Call(player.Game);
        }
    });

    [Fact]
    public void The_goal_is_the_next_district_and_after_the_story_a_legend_of_each_class() => screen.Play(player =>
    {
        player.SignIn();
        var session = player.Game.Session;
        // The first goal is reached at nine wins: none leaves 9 fights, and eight leave 1, which
        // is also written in the singular.
        Assert.Equal(("Train Station", "in 9 fights"), After(0));
        Assert.Equal(("Train Station", "in 1 fight"), After(8));
        // The last seven districts count as one road.
        Assert.Equal(("Jester", "in 6 fights"), After(28));
        // From 28 wins six fights are left, so at 34 the story is over and no district remains as
        // a goal.
        Assert.Equal((null, null), After(34));

        player.Set("story_mark = 10001, story_mark_hard = 1004");
        // One legendary Stalker is recruited, so that exactly one class counts as done in the
        // window of legends.
        player.Recruit($"class_id = {(int)Fighter.Class.Stalker}, generation_id = 3, token_id = 10011, rarity_id = {(int)Fighter.Rarity.Legendary}, body_part_top_id = 1034, body_part_body_id = 2096");
        player.WaitFor(player.Game.Backend.Quests.GetQuest());
        player.Game.SceneChanger.BackToLobby();
        player.WaitFor(() => player.Game.Scenes.IsChanging);
        player.WaitForScene("Lobby");
        player.WaitFor(() => player.Sees("LEGENDS"));
        player.Picture("lobby after the story", after: 1);
        player.Click("Goal");
        player.WaitFor(() => player.Sees("Win 120 stars") && player.Sees("Reach rank Platinum III"));
        player.Picture("lobby legends", after: .5f);
        // The nearest first.
        string[] ways = ["Reach rank Platinum III", "Recruit 20 fighters", "Reach level 40 yourself"];
        // Keeps the order of the widgets on the page and drops all but the three ways, so the
        // comparison tests their sequence.
        Assert.Equal(ways, player.Widgets().Select(static widget => widget.Id).Where(ways.Contains));
        // Only the class whose legend the player owns has an enabled widget.
        Assert.Equal(["Stalker"], FighterClasses.Each.Select(static kind => $"{kind.Id}").Where(kind => player.Widgets().Any(widget => widget.Id == kind && widget.Enabled)));
        player.Click("Reach rank Platinum III");
        player.WaitForScene("Arena_V2");

        (string?, string?) After(int won)
        {
            session.userStageIndex = won;
            var goal = Goal.Of(player.Game);
            return (goal?.Name, goal?.Left);
        }
    });

    [Fact]
    public void All_legends_are_celebrated_and_then_their_training_and_the_lobby_names_what_is_left_to_win() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("qel = 50000, story_mark = 10001, story_mark_hard = 1004");
        // The class id is added to the token id, which gives each legend a token of its own.
        foreach (var kind in FighterClasses.Each)
            player.Recruit($"class_id = {(int)kind.Id}, generation_id = 3, token_id = {10011 + (int)kind.Id}, rarity_id = {(int)Fighter.Rarity.Legendary}, body_part_top_id = 1034, body_part_body_id = 2096");
        player.WaitFor(player.Game.Backend.Quests.GetQuest());
        Return();
        player.WaitFor(() => player.Sees("A LEGEND OF EACH CLASS!"));
        player.Picture("all legends", after: 1);
        player.Click("STAY HERE");
        Return();
        // Once the celebration has been seen, the next goal takes its place and counts from 0 of
        // 8.
        player.WaitFor(() => player.Sees("ALL LEGENDS AT LEVEL 6") && player.Sees("0 / 8"));
        player.Wait(5);
        // The pause before this leaves time for the celebration to come up a second time, which it
        // must not.
        Assert.False(player.Sees("A LEGEND OF EACH CLASS!"));
        player.Click("Goal");
        player.Click("All legends at level 6");
        player.WaitForScene("Gym");
        player.TrainAll();
        // Loading the gym again lets it notice that all eight are trained, and it then announces
        // the reward.
        player.Game.Scenes.Load("Gym");
        player.WaitFor(() => player.Sees("ALL 8 LEGENDS AT LEVEL 6") && player.Sees("A LEGEND JOINS YOU"));

        void Return()
        {
            player.Game.SceneChanger.BackToLobby();
            player.WaitFor(() => player.Game.Scenes.IsChanging);
            player.WaitForScene("Lobby");
        }
    });

    [Fact]
    public void The_access_code_opens_the_arena() => screen.Play(player =>
    {
        player.SignIn();
        Enter("sesame");
        player.WaitFor(() => player.Sees("Password is not correct!"));
        player.StaysIn("Lobby");
        Enter("lornquivadesh");
        player.WaitForScene("Arena_V2");

        // Opens the window from the lobby each time, so it also works after a refused code.
        void Enter(string code)
        {
            player.Click("About ARENA");
            player.Picture("lobby about the arena");
            player.Click("ACCESS CODE");
            player.Type(code);
            player.Click("ENTER");
        }
    });

    [Fact]
    public void The_daily_reward_can_be_claimed_only_once() => screen.Play(player =>
    {
        player.SignIn();
        var bought = player.Game.Session.wallet!.qel;
        player.WaitFor(() => player.Sees(bought.ToString()!));
        Return(player);
        player.Wait(2);
        // Reloading the lobby is the moment at which the reward would be offered again.
        Assert.False(player.Sees("DAILY REWARDS"));
        player.Click("Daily rewards");
        Assert.True(player.Sees("Come back tomorrow for the next one.") && !player.Sees("CLAIM"));
        player.Click("CLOSE");

        // Another program of the same player has already claimed the reward.
        player.Game.Session.userStatus!.daily_checkin_info.is_claim = false;
        // The session now claims that the reward is still open, so the client lets the player try
        // and the refusal has to come from the server.
        player.Click("Daily rewards");
        player.Click("CLAIM");
        player.WaitFor(() => player.Sees("You've already claimed today's reward."));
        Assert.False(player.Sees("COLLECT"));
    });

    [Fact]
    public void The_daily_reward_pays_what_it_is_said_to_bring_where_money_is_missing() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("checkin_date = '', checkin_count = 4");
        // The promised amount is read before the reward is taken. If no source were waiting it
        // would be null, the sum would be null too, and the comparison would fail.
        var (money, told) = (player.Game.Session.wallet!.dv, PaySource.FindWaiting(player.Game, "DV")?.Amount);
        player.TakeDailyReward();
        Assert.Equal(money + told, player.Game.Session.wallet!.dv);
    });

    [Fact]
    public void A_click_beside_the_daily_reward_claims_it() => screen.Play(player =>
    {
        player.SignIn();
        // This spot lies on the ADVENTURE button and beside the reward window. The same click
        // therefore leads to the stages when no window is open, and claims the reward when one is.
        var adventure = new Point(1600, 190);
        // An empty date makes the reward available again.
        player.Set("checkin_date = ''");
        player.Game.SceneChanger.BackToLobby();
        player.WaitForScene("Lobby");
        // New players aren't offered the reward until they have won a stage.
        player.Wait(5);
        Assert.False(player.Sees("DAILY REWARDS"));
        player.Set("story_mark = 1001");
        player.Game.SceneChanger.BackToLobby();
        player.WaitFor(() => player.Game.Scenes.IsChanging);
        player.WaitForScene("Lobby");
        // Players who leave the lobby at once are offered the reward when they return.
        Assert.False(player.Sees("DAILY REWARDS"));
        player.Click(adventure);
        player.WaitForScene("SelectStage");
        player.Press(Keys.Escape);
        player.WaitForScene("Lobby");
        player.WaitFor(() => player.Sees("DAILY REWARDS"));
        // The window can't be closed in its first moment.
        player.Click(adventure);
        player.Picture("lobby 0 reward", after: 1);
        Assert.True(player.Sees("DAILY REWARDS"));
        // It comes back until it is claimed.
        player.Press(Keys.Escape);
        Assert.False(player.Sees("DAILY REWARDS"));
        player.Game.SceneChanger.BackToLobby();
        player.WaitFor(() => player.Game.Scenes.IsChanging);
        player.WaitForScene("Lobby");
        player.WaitFor(() => player.Sees("DAILY REWARDS"));
        player.Wait(1);
        player.Click(adventure);
        player.WaitFor(() => player.Game.Session.userStatus!.daily_checkin_info.is_claim);
        Assert.False(player.Sees("DAILY REWARDS"));
        player.Wait(1);
        // The claiming click must not reach the button beneath the window, which would lead away
        // from the lobby.
        player.StaysIn("Lobby");
    });

    [Fact]
    public void No_daily_reward_is_offered_on_days_without_one() => screen.Play(player =>
    {
        player.SignIn();
        // The reward is unclaimed, but the day is set to 9, for which none is to be offered.
        var daily = player.Game.Session.userStatus!.daily_checkin_info;
        (daily.is_claim, daily.day) = (false, 9);
        Return(player);
        player.Wait(2);
        Assert.False(player.Sees("DAILY REWARDS"));
    });

    [Fact]
    public void Returning_to_the_lobby_updates_the_energy() => screen.Play(player =>
    {
        player.SignIn();
        // The low value stands only in the session, so seeing 120 proves that returning has
        // fetched the energy from the server.
        player.Game.Session.userStatus!.current_energy = 3;
        Return(player);
        player.WaitFor(() => player.Sees("120/120"));
    });

    [Fact]
    public void Clicking_a_transferred_fighter_says_why_it_is_locked() => screen.Play(player =>
    {
        player.SignIn();
        var fighter = player.Game.Session.fighters![0];
        fighter.is_locked = true;
        Return(player);
        // A locked fighter's widget has "Locked " before its name, unlike the plain name of a free
        // one.
        player.Click("Locked " + fighter.name);
        Assert.True(player.Sees("This fighter has just been transferred"));
    });

    [Fact]
    public void A_missing_browser_is_reported() => screen.Play(player =>
    {
        // Other systems always have a browser, which would open.
        if (!OperatingSystem.IsLinux()) return;
        player.SignIn();
        var settings = player.Game.Session.consul!;
        (settings.IS_ELIXIR_TOURNAMENT_ON, settings.ELIXIR_TOURNAMENT_URL) = (true, "https://example.com");
        Return(player);
        // The old value is kept, because an empty PATH applies to the whole process and not just
        // to this test.
        var path = Environment.GetEnvironmentVariable("PATH");
        Environment.SetEnvironmentVariable("PATH", "");
        try
        {
            player.Click("Tournament");
        }
        finally
        {
            // Restored even if the click throws, so that later tests find their programs again.
            Environment.SetEnvironmentVariable("PATH", path);
        }
        Assert.True(player.Sees("Couldn't open a web browser."));
    });

    [Fact]
    public void Unreadable_news_do_not_block_the_lobby() => screen.Play(player =>
    {
        player.SignIn();
        // The text breaks off in the middle of the JSON. The lobby must do without the news and
        // still react to clicks.
        var settings = player.Game.Session.consul!;
        (settings.BANNERS_VERSION, settings.BANNERS) = (4, "[{ torn");
        Return(player);
        player.Click("About ADVENTURE");
        Assert.True(player.Sees("reveal the dark secret of Veltharn."));
    });

    [Fact]
    public void News_open_automatically_until_the_player_has_closed_them() => screen.Play(player =>
    {
        player.SignIn();
        // The title begins with a size tag that is never closed, and its words must be found in
        // the text all the same.
        var settings = player.Game.Session.consul!;
        (settings.BANNERS_VERSION, settings.BANNERS) = (4, """[{ "title": "<size=900>Big news" }, { "title": "More" }]""");
        Return(player);
        Assert.True(player.Sees("Big news"));
        player.Click("Next");
        player.Click("CLOSE");
        Return(player);
        // The same version of the news was closed before, so it doesn't open by itself again. The
        // News button still shows it.
        Assert.False(player.Sees("Big news"));
        player.Click("News");
        player.Click("News 2");
        Assert.True(player.Sees("More"));
    });

    [Fact]
    public void Players_without_a_team_are_sent_to_the_team_screen_after_the_news() => screen.Play(player =>
    {
        player.SignIn();
        player.Game.Session.teams!.Clear();
        var settings = player.Game.Session.consul!;
        (settings.BANNERS_VERSION, settings.BANNERS) = (4, """[{ "title": "Big news" }]""");
        Return(player);
        Assert.True(player.Sees("Big news"));
        player.Press(Keys.Escape);
        // The windows come one after the other: the welcome appears only after Escape has closed
        // the news, and the next Escape leads to the team page.
        Assert.True(player.Sees("Wellcome to Dorvane") && !player.Sees("Big news"));
        player.Press(Keys.Escape);
        player.WaitForScene("TeamSetup");
    });

    [Fact]
    public void The_player_can_change_name_and_picture() => screen.Play(player =>
    {
        player.SignIn("Riko");
        var other = player.Game.Session.fighters!.Last();
        player.Click("Settings");
        player.Click("PICTURE");
        player.Click("Fighter " + other.fighter_id);
        player.WaitFor(() => player.Game.Settings.GetInt("ProfileFighterID") == other.fighter_id);
        player.Click("LOG OUT");
        // Escape takes back the step to log out and must leave the settings open, as the next
        // click needs them.
        player.Press(Keys.Escape);
        player.Click("NAME");
        player.Erase();
        // The hyphen, the space and the accented letter are dropped, so "Zo-e é" becomes "Zoe".
        player.Type("Zo-e é");
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("Your name is now Zoe"));
        Assert.True(player.Sees("SETTINGS"));

        // The user is fetched again, so the checks below see what the server has stored and not
        // what the client remembers.
        player.WaitFor(player.Game.Backend.User.initialize());
        var stored = player.Game.Session.userInfo!;
        Assert.Equal("Zoe", stored.playerName);
        Assert.StartsWith("iVBOR", stored.profileImage);
    });

    [Fact]
    public void A_refused_name_stays_in_its_field_for_another_try() => screen.Play(player =>
    {
        player.SignIn("Riko");
        var session = player.Game.Session;
        var userId = session.getUserId();
        // With this user id the server refuses the change. The right one is put back before the
        // second try.
        session.setUserId("0");
        player.Click("Settings");
        player.Click("NAME");
        player.Type("_2");
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("Edit Player Name"));
        session.setUserId(userId);
        // Nothing is typed again, so the new name proves that the field has kept "Riko_2" after
        // the refusal.
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("Your name is now Riko_2"));
    });

    [Fact]
    public void A_quick_fight_is_a_battle_of_the_story_even_after_the_arena() => screen.Play(player =>
    {
        player.SignIn();
        var session = player.Game.Session;
        player.Set("story_mark = 1005");
        Return(player);
        // Leaves the session as a match in the arena would, so the quick fight has to set the mode
        // back to 1 by itself.
        session.gameMode = 2;
        player.Click("QUICK FIGHT");
        player.WaitForScene("Play");
        Assert.Equal((1, "STG001_6"), (session.gameMode, session.selectedStage));
    });

    [Fact]
    public void A_quick_fight_is_on_a_stage_that_the_server_has_opened() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 1003");
        // After three wins stage 4 would be next, but it is the first closed one. The fight
        // therefore falls back to the third.
        player.Game.Session.consul!.FIRST_CLOSED_STAGE = 4;
        Return(player);
        player.Click("QUICK FIGHT");
        player.WaitForScene("Play");
        Assert.Equal("STG001_3", player.Game.Session.selectedStage);
    });

    [Fact]
    public void A_friendly_match_finds_a_player_by_address_and_costs_no_energy() => screen.Play(player =>
    {
        player.SignIn();
        // The first address belongs to nobody, and after the refusal the window can be opened
        // again for the second.
        Meet("player77@dorvane.local");
        player.WaitFor(() => player.Sees("This player"));
        Meet("player900000003@dorvane.local");
        player.WaitFor(() => player.Sees("You're up against"));
        // Clicks are ignored by now, so that the player doesn't pay for a second battle.
        player.Click(player.MiddleOf("QUICK FIGHT"));
        player.WaitForScene("Play");
        var opponent = player.Game.Session.opponentData!;
        // The battle must be fought against the very fighters of the opponent that was found, in
        // the same order.
        Assert.Equal(opponent.fighters, player.Fight.Battle.player2.fighterList.Select(static one => one.fighter!));
        // The status is fetched from the server, so energy charged there would show as less than
        // 120.
        player.WaitFor(player.Game.Backend.User.GetUserStatus(false));
        Assert.Equal(120, player.Game.Session.userStatus!.current_energy);

        void Meet(string address)
        {
            player.Click("About ARENA");
            player.Click("FRIENDLY MATCH");
            player.Type(address);
            player.Click("FIGHT");
        }
    });

    [Fact]
    public void A_friendly_match_without_an_address_finds_an_opponent() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("About ARENA");
        player.Click("FRIENDLY MATCH");
        player.Picture("lobby friendly match", after: 1);
        // Enter is pressed with the field left empty, which means that any opponent will do.
        player.Press(Keys.Enter);
        player.WaitFor(() => player.Sees("You're up against"));
        player.WaitForScene("Play");
    });

    [Fact]
    public void Players_cannot_challenge_their_own_team_to_a_friendly_match() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("About ARENA");
        player.Click("FRIENDLY MATCH");
        // The address is made from the player's own user id, so the search finds the player's own
        // team.
        player.Type($"player{player.Game.Session.getUserId()}@dorvane.local");
        player.Click("FIGHT");
        player.WaitFor(() => player.Sees("A team can't fight itself."));
        player.StaysIn("Lobby");
    });

    [Fact]
    public void A_quick_fight_needs_a_fighter_in_the_team() => screen.Play(player =>
    {
        player.SignIn();
        // The team still exists but has four empty places, which is a different case from having
        // no team.
        player.Game.Session.teams![0].fighters = [null, null, null, null];
        player.Click("QUICK FIGHT");
        Assert.True(player.Sees("Put a fighter on your team first."));
        player.Wait(1);
        player.StaysIn("Lobby");
    });

    /// <summary>
    /// Find gives an address only for http and https. Other schemes, plain paths, program names, an
    /// empty text and null all give null, so nothing is opened.
    /// </summary>
    [Theory]
    [InlineData("https://example.com/news?id=1", true)]
    [InlineData("http://example.com", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("/usr/bin/env", false)]
    [InlineData("calc.exe", false)]
    [InlineData("", false)]
    [InlineData(null, false)]
    public void Only_web_addresses_are_opened(string? address, bool opens) => Assert.Equal(opens, WebPage.Find(address) is not null);

    /// <summary>
    /// The pause at the end gives windows that open by themselves time to appear, since callers
    /// often look for them right afterwards.
    /// </summary>
    static void Return(GamePlayer player)
    {
        player.Game.SceneChanger.BackToLobby();
        player.WaitForScene("Lobby");
        player.Wait(.5f);
    }
}
