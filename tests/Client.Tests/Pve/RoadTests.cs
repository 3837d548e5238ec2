/*
 * Plays whole journeys through the game by clicks and key presses: lobby, map, stage details,
 * battle, result and the way on from there. Each test hands a script to ScreenFixture.Play, signs
 * in first, shapes the account with Set where a certain progress is needed, and then alternates
 * between acting and waiting for a scene, a text or a task. The order matters, because scenes
 * change and the server answers while the script runs, so state is read only after the matching
 * wait. Battles are ended by calling Victory or Defeat on the running battle instead of being
 * played out.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Engine.Widgets;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using DV;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Pve;

/// <summary>The way from the lobby through a battle and on to the next one, by clicks. Only the battles are cut short.</summary>
[Collection(ScreenCollection.Name)]
public sealed class RoadTests(ScreenFixture screen)
{
    /// <summary>
    /// Must be called where the stage's name can be clicked, and returns only once the following
    /// scene is open. The two outcomes differ: a victory opens PlayResult, a defeat goes straight
    /// back to SelectStage. It therefore suits only battles started from the map, since a defeat in
    /// a quick fight or an event ends in another scene.
    /// </summary>
    static void Fight(GamePlayer player, string stage, bool wins = true)
    {
        player.Click(stage);
        var battle = player.BeginFight().Battle;
        // Round 0 means that the fight isn't under way yet, so the battle is ended only after the
        // first round has begun.
        player.WaitFor(() => battle.round > 0);
        battle.score.DamageDone(5000);
        if (wins) battle.Victory();
        else battle.Defeat();
        player.WaitForScene(wins ? "PlayResult" : "SelectStage");
    }

    [Fact]
    public void A_victory_pays_its_rewards_and_leads_to_the_next_stage() => screen.Play(player =>
    {
        player.SignIn();
        var session = player.Game.Session;
        // The numbers are copied before the fight, because the wallet is read again from the
        // session afterwards and the rewards are checked as differences: 90 qel and 50 grit more
        // than here.
        var (qel, grit) = (session.wallet!.qel, session.wallet.grit);
        player.Click("ADVENTURE");
        player.WaitForScene("SelectStage");
        Fight(player, "The Street 01");

        player.WaitFor(() => player.Sees("EXP"));
        Assert.Equal((qel + 90, grit + 50, 110), (session.wallet!.qel, session.wallet.grit, session.userStatus!.current_energy));
        Assert.True(player.Sees("x90") && player.Sees("x50"));
        // The team and the list of fighters are separate collections in the session. After the
        // rewards have come in, each member of the first team must still be found in the list, or
        // the two would describe different fighters.
        Assert.All(session.teams![0].fighters, member => Assert.Contains(member, session.fighters!));

        player.Click("NEXT STAGE");
        player.WaitForScene("StageDetails");
        Assert.True(player.Sees("Stage The Street 02"));
        player.Press(Keys.Escape);
        player.WaitForScene("SelectStage");
    });

    /// <summary>The next step leaves the rewards, so a key only counts once the button has been visible for a while.</summary>
    [Fact]
    public void Key_presses_that_were_meant_for_the_battle_do_not_leave_the_result() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("ADVENTURE");
        player.WaitForScene("SelectStage");
        Fight(player, "The Street 01");
        // Four presses with 0.4 seconds after each cover about 1.6 seconds, like a player who is
        // still hammering the key when the battle ends. None of them may leave the result.
        for (var strike = 0; strike < 4; strike++)
        {
            player.Press(Keys.Space);
            player.Wait(.4f);
        }
        player.StaysIn("PlayResult");
        // The number of presses needed isn't fixed, so the loop goes on until the scene has
        // changed or begins to. The limit of 40 keeps a stuck result from looping forever; the
        // wait for StageDetails below then decides. The pause of 1.1 seconds is longer than the
        // one above, so that presses can count.
        for (var press = 0; press < 40 && player.Game.Scenes is { CurrentName: "PlayResult", IsChanging: false }; press++)
        {
            player.WaitFor(() => !player.Game.Screen.IsWaiting);
            player.Press(Keys.Space);
            player.Wait(1.1f);
        }
        player.WaitForScene("StageDetails");
    });

    [Fact]
    public void Leaving_the_result_early_keeps_the_rewards() => screen.Play(player =>
    {
        player.SignIn();
        var qel = player.Game.Session.wallet!.qel;
        player.Click("ADVENTURE");
        player.WaitForScene("SelectStage");
        Fight(player, "The Street 01");
        // Escape comes as soon as the result is open, without waiting for the rewards to be shown.
        // The wallet and the stage index, which goes from 0 to 1, must be right all the same.
        player.Press(Keys.Escape);
        player.WaitForScene("SelectStage");
        Assert.Equal((qel + 90, 1), (player.Game.Session.wallet!.qel, player.Game.Session.userStageIndex));
        // One victory isn't enough for the other difficulty, so the click only explains the
        // condition. The map must stay usable, which the click on the next stage proves.
        player.Click("Mode");
        Assert.True(player.Sees("Complete Stage 1-9 to unlock."));
        player.Click("The Street 02");
        player.WaitForScene("StageDetails");
    });

    [Fact]
    public void A_lost_stage_pays_nothing_and_leads_back_to_the_map() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        var qel = game.Session.wallet!.qel;
        player.Click("ADVENTURE");
        player.WaitForScene("SelectStage");
        Fight(player, "The Street 01", wins: false);
        // A defeat opens the map without waiting for the server, so its answer has to be awaited
        // before Refusal, the wallet or the stage index say anything.
        player.WaitFor(game.LastBattle!.Answered);
        Assert.Null(game.LastBattle.Refusal);
        Assert.Equal((qel, 0), (game.Session.wallet!.qel, game.Session.userStageIndex));
        // The server has closed the battle, so it can't be reported as a victory afterwards.
        var later = game.Backend.User.GameEnd(new() { isPassed = true, progress = 100, score = 1 });
        player.WaitFor(later);
        // The wait above ends for a failed task too and doesn't throw, so the refusal can be
        // checked here as a faulted task.
        Assert.True(later.IsFaulted);
        // The refused report must not block the account: the same stage can be started and won
        // right afterwards.
        Fight(player, "The Street 01");
    });

    /// <summary>Like the screens of the arena, which prepare the battle themselves.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Any_screen_can_start_a_battle_and_gets_its_result(bool wins) => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        game.Session.gameMode = (int)PlayCore.GameMode.PVP;
        // Has to be finished before the encounter is built, because Token is copied from the
        // session at that moment. The game mode is set before this call for the same reason of
        // order.
        player.WaitFor(game.Backend.User.GameStart());
        var (own, others) = (game.Session.fighters!.Take(2).ToList(),
            new List<Fighter> { Fighter.Create(Fighter.Class.Duelist, 5001, level: 2), Fighter.Create(Fighter.Class.Stalker, 5002, level: 2) });
        new Encounter("STG001_1")
        {
            Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI),
            Team = own,
            Opponents = others,
            Token = game.Session.sessionToken,
            ResultScene = "Dungeon",
        }
            .Fight(game);
        player.WaitForScene("Play");
        var battle = ((PlayScene)game.Scenes.Current!).Battle;
        player.WaitFor(() => battle.round > 0);
        // Compares in sequence, so both the sides and the places within them count: the two own
        // fighters belong to player1, the two created ones to player2, each in the order in which
        // they were passed.
        Assert.Equal(own.Concat(others), battle.player1.fighterList.Concat(battle.player2.fighterList).Select(one => one.fighter!));
        if (wins) battle.Victory();
        else battle.Defeat();
        player.WaitForScene("Dungeon");
        player.WaitFor(game.LastBattle!.Answered);
        // Result is what was reported and Rewards what came back, so both are compared for either
        // outcome: a victory gives a pvp_score of 3, a defeat 0.
        Assert.Equal((wins, wins ? 3 : 0), (game.LastBattle.Result.isPassed, game.LastBattle.Rewards!.pvp_score));
    });

    /// <summary>
    /// The two rows lie on both sides of the limit. The account starts with 10 more than the row
    /// says, 21 or 20, and that single point decides whether the result also offers the way to the
    /// lobby. The next stage is named in both cases.
    /// </summary>
    [Theory]
    [InlineData(11, false)]
    [InlineData(10, true)]
    public void The_result_suggests_the_next_stage_only_with_enough_energy(int energy, bool leadsHome) => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Set($"energy = {energy + 10}");
        player.Begin(Encounter.Of(game.Session.stages!.Find(stage => stage.stageId == "STG001_1")!));
        player.Win();
        player.WaitForScene("PlayResult");
        player.WaitFor(() => player.Sees("NEXT STAGE\nThe Street 02"));
        Assert.Equal(leadsHome, player.Sees("LOBBY"));
        // Viewing the next stage costs nothing.
        player.Click("NEXT STAGE");
        player.WaitFor(() => player.Sees("Stage The Street 02"));
    });

    [Fact]
    public void Winning_the_last_stage_ends_the_story() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 10001");
        var game = player.Game;
        // Choose only selects the encounter, as a click on the map would, and Win then plays it.
        // With story_mark at 10001 there is no stage left to suggest, so the result shows the
        // ending instead.
        Encounter.Of(game.Session.stages!.Find(stage => stage.stageId == "STG010_1")!).Choose(game);
        player.Win(stars: 1);
        player.WaitForScene("PlayResult");
        player.WaitFor(() => player.Sees("The city is yours"));
        player.Picture("the city is yours", after: 2.5f);
    });

    [Fact]
    public void Stages_that_the_server_keeps_closed_are_not_suggested() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        // Both values are set in the session on the client only. Index 1 stands right before the
        // closed stage 2, so winning the first stage would normally suggest a stage that can't be
        // entered.
        game.Session.consul!.FIRST_CLOSED_STAGE = 2;
        game.Session.userStageIndex = 1;
        Encounter.Of(game.Session.stages!.Find(stage => stage.stageId == "STG001_1")!).Choose(game);
        player.Win();
        player.WaitForScene("PlayResult");
        Assert.False(player.Sees("NEXT STAGE"));
        // The map must explain why nothing is suggested, and not just leave the suggestion out.
        game.SceneChanger.LoadSceneByText("SelectStage");
        player.WaitFor(() => player.Sees("The road ahead isn't open yet."));
    });

    [Fact]
    public void Enter_leads_from_the_lobby_into_the_fight_and_on() => screen.Play(player =>
    {
        player.SignIn();
        // The welcome box comes first.
        player.WaitFor(() => player.Sees("OPEN A BOX"));
        player.KeepPressing(Keys.Enter, until: () => player.Game.Scenes.CurrentName == "StageDetails");
        player.WaitForScene("StageDetails");
        // The way back leads over the map.
        player.Press(Keys.Escape);
        // Escape has led back to the map, and from there Enter alone has to pass through the
        // details into the battle. In Play no key is pressed, because the battle is ended by code
        // below.
        foreach (var scene in (string[])["SelectStage", "StageDetails", "Play"])
        {
            player.WaitForScene(scene);
            player.Wait(2);
            if (scene != "Play") player.Press(Keys.Enter);
        }
        var battle = player.Fight.Battle;
        player.WaitFor(() => battle.round > 0);
        battle.score.DamageDone(5000);
        battle.Victory();
        player.WaitForScene("PlayResult");
        player.WaitFor(player.Game.LastBattle!.Answered);
        // What the first street has brought is put on on the way.
        for (var press = 0; press < 40 && !player.Sees("Stage The Street 02"); press++)
        {
            player.Wait(1.5f);
            player.Press(Keys.Enter);
            player.WaitFor(() => !player.Game.Screen.IsWaiting && !player.Game.Scenes.IsChanging);
        }
        Assert.True(player.Sees("Stage The Street 02"));
        Assert.Contains(player.Game.Session.fighters!, static fighter => fighter.equipments is { Count: > 0 });
    });

    [Fact]
    public void The_map_opens_at_the_difficulty_that_was_chosen_last() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 1009");
        // Each pass first checks the difficulty that the pass before has left and then switches it
        // with Mode. The third entry shows that switching back is remembered as well. The
        // story_mark of 1009 is needed, as Mode is locked before the first district is complete.
        foreach (var difficulty in (string[])["Normal", "Hard", "Normal"])
        {
            player.Click("ADVENTURE");
            player.WaitForScene("SelectStage");
            player.WaitFor(() => player.Sees($"DIFFICULTY\n{difficulty}"));
            player.Click("Mode");
            player.Press(Keys.Escape);
            player.WaitForScene("Lobby");
        }
    });

    [Fact]
    public void Lobby_map_and_result_show_the_same_next_stage_and_events_return_to_the_city_map() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        Assert.True(player.Sees("NEXT STAGE\nThe Street 01"));
        player.Set("story_mark = 2009");
        player.WaitFor(game.Backend.Quests.GetQuest());
        // The lobby was opened with the old progress, so it is loaded again to show the new one. A
        // story_mark of 2009 makes the first stage of the third district the next one.
        game.SceneChanger.BackToLobby();
        player.WaitForScene("Lobby");
        player.WaitFor(() => player.Sees("NEXT STAGE\nDistrict 99 01"));
        player.Click("ADVENTURE");
        player.WaitForScene("SelectStage");
        // No stage has been chosen yet, so the map opens where the story continues.
        player.WaitFor(() => player.Sees("District 3 of 10"));
        player.Click("Previous district");
        player.WaitFor(() => player.Sees("District 2 of 10"));
        player.Click("Previous district");
        player.WaitFor(() => player.Sees("NEXT STAGE\nDistrict 99 01"));

        // The stage after one that was won before isn't the player's next stage.
        Fight(player, "The Street 04");
        player.WaitFor(() => player.Sees("NEXT STAGE\nDistrict 99 01"));
        Assert.False(player.Sees("NEXT STAGE\nThe Street 05"));
        player.Picture("result of a stage won before", after: 3);
        player.Click("BACK");
        player.WaitForScene("SelectStage");
        // The last fight was in the first district, but choosing the next stage moves the map: on
        // the way back it opens at district 3.
        player.Click("NEXT STAGE");
        player.WaitFor(() => player.Sees("Stage District 99 01"));
        player.Press(Keys.Escape);
        player.WaitFor(() => player.Sees("District 3 of 10"));
        player.Click("CITY MAP");
        Assert.True(player.Sees("NEXT STAGE\nDistrict 99 01"));
        player.Click("EVENT");
        player.WaitForScene("StageDetails");
        player.Press(Keys.Escape);
        player.WaitForScene("SelectStage");
        player.WaitFor(() => player.Sees("Where to?"));
        player.Press(Keys.Escape);
        player.WaitForScene("Lobby");
        // An event that was only looked at must not replace the place in the story, so the map
        // opens at district 3 again.
        player.Click("ADVENTURE");
        player.WaitFor(() => player.Sees("District 3 of 10"));
    });

    [Fact]
    public void After_the_story_events_and_then_missing_stars_are_suggested() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        // The whole story is won on Normal and the first district on Hard. From here on
        // suggestions are worked off one by one: giving a stage its stars makes the lobby, the map
        // and the result move on to the next candidate.
        player.Set("story_mark = 10001, story_mark_hard = 1009");
        player.WaitFor(game.Backend.Quests.GetQuest());
        game.SceneChanger.BackToLobby();
        player.WaitForScene("Lobby");
        player.WaitFor(() => player.Sees("WIN ONCE: PAYS FOR TRAINING TO LEVEL 6\nMidnight Howl"));
        Win(Encounter.Of(game.Session.stages!.Find(static stage => stage.stageId == "STG010_1")!), stars: 1);
        player.WaitFor(() => player.Sees("NEXT CHALLENGE\nMidnight Howl"));
        player.Picture("result of the last stage", after: 3);
        player.Click("NEXT CHALLENGE");
        player.WaitFor(() => player.Sees("Stage Midnight Howl") && player.Sees("FIGHT!"));
        // Back leads to the other events, and not to the streets of the last fight.
        Assert.Equal(["Lobby", "Dungeon", "StageDetails"], game.Session.sceneHistory);
        SetStars("STGDgn_HDM");
        Win(game.Battle!);
        player.WaitFor(() => player.Sees("NEXT CHALLENGE\nDirudi re Rodo"));
        player.Picture("result of an event", after: 8);
        SetStars("STGHell_1");
        SetStars("STG_TNM");
        game.SceneChanger.BackToLobby();
        player.WaitForScene("Lobby");
        // The other ways name something else.
        player.WaitFor(() => player.Sees("WIN ONCE: A LEGEND JOINS YOU\nTOVREKX") && player.Sees("DUNGEON\nEvent stages"));
        Assert.False(player.Sees("Event TOVREKX"));
        player.Picture("lobby with an event ahead", after: 1);
        player.Click("NEXT STAGE");
        player.WaitFor(() => player.Sees("Stage TOVREKX"));
        SetStars("STG_FSOR");
        // With the ninth hard stage at three stars, the eighth is the hardest one that still lacks
        // some, which is why it is expected below.
        SetStars("STG001_9_Hard");
        game.SceneChanger.BackToLobby();
        player.WaitForScene("Lobby");
        // The hardest stage with missing stars. The map names the same one.
        player.WaitFor(() => player.Sees(" MORE STARS FOR AN EPIC FIGHTER\nThe Street Hard 08"));
        player.Picture("lobby with only stars left", after: 1);
        player.Click("ADVENTURE");
        player.WaitForScene("SelectStage");
        player.WaitFor(() => player.Sees("WIN ALL STARS, HARD\nThe Street Hard 08"));
        player.Click("NEXT STAGE");
        player.WaitFor(() => player.Sees("Stage The Street Hard 08"));

        // Writes three stars straight into the settings, without a fight. The key is built from
        // the user's id and the stage's id, so it has to match the one that the suggestions read,
        // character by character.
        void SetStars(string stage) => game.Settings.SetInt($"{game.Session.getUserId()}_STAGE_RESULT_RATE{stage}", 3);

        void Win(Encounter battle, int stars = 3)
        {
            player.Begin(battle);
            player.Win(stars: stars);
            player.WaitForScene("PlayResult");
        }
    });

    [Fact]
    public void After_a_defeat_the_map_suggests_another_try_and_the_gym() => screen.Play(player =>
    {
        player.SignIn();
        player.Spend("grit = 1000");
        player.ChooseStage();
        var battle = player.BeginFight().Battle;
        player.WaitFor(() => battle.round > 0);
        player.Press(Keys.Escape);
        player.Click("GIVE UP");
        player.WaitForScene("SelectStage");
        player.WaitFor(player.Game.LastBattle!.Answered);
        player.Wait(5);
        player.Picture("map after a defeat");
        // The number of waves is left open, so the text ends after "of". Giving up in the first
        // round counts as wave 1.
        Assert.True(player.Sees("You made it to wave 1 of "));
        // If the player was close to winning, this is shown instead of the number of waves.
        var (stage, enemy) = (player.Game.LastBattle!.Stage, battle.player2.fighterList[0]);
        enemy.HP = 6;
        // Waves are counted from zero, so Count - 1 is the last one. Only a report from that wave
        // names the surviving foe and its HP instead of the wave, here with the 6 HP set above.
        Assert.Equal($"So close! {enemy.fighterName} had 6 HP left",
            new BattleReport(player.Game.Battle!, stage, new() { wave = stage.eventBlockList.Count - 1 }, new(), null) { Foe = (enemy, FighterLooks.Of(enemy)) }.HowFar);
        player.Click("TRAIN ANVIL");
        player.WaitForScene("Gym");
        player.Press(Keys.Escape);
        player.WaitForScene("SelectStage");
        player.WaitFor(() => player.Sees("TRY AGAIN"));
        player.Press(Keys.Enter);
        player.WaitFor(() => player.Sees("Stage The Street 01") && player.Sees("FIGHT!"));
        player.Press(Keys.Escape);
        player.WaitFor(() => player.Sees("The Street 02") && player.Sees("CITY MAP"));
        // The offer survives the detour to the gym, but is gone once the details of the stage have
        // been opened with it.
        Assert.False(player.Sees("TRY AGAIN"));
    });

    /// <summary>
    /// With a story_mark of 1002 the first stage is already won and the third is the next one, so
    /// only the third is worth another try.
    /// </summary>
    [Theory]
    [InlineData("STG001_1", false)]
    [InlineData("STG001_3", true)]
    public void Only_a_stage_that_is_still_to_be_won_is_offered_again_after_giving_up(string stage, bool isOffered) => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 1002");
        player.Begin(Encounter.Of(player.Game.Session.stages!.Find(one => one.stageId == stage)!));
        var battle = player.BeginFight().Battle;
        player.WaitFor(() => battle.round > 0);
        player.Press(Keys.Escape);
        player.Click("GIVE UP");
        player.WaitForScene("SelectStage");
        player.WaitFor(player.Game.LastBattle!.Answered);
        // One row expects the offer to be missing, and that can't be waited for. The pause gives
        // the map time to show it if it were going to.
        player.Wait(2);
        Assert.Equal(isOffered, player.Sees("TRY AGAIN"));
    });

    /// <summary>These battles don't start from the map, so the retry is offered on other screens.</summary>
    [Theory]
    [InlineData("Lobby", "QUICK FIGHT")]
    [InlineData("Dungeon", "DUNGEON", "Midnight Howl", "FIGHT!")]
    public void Lost_quick_fights_and_events_can_be_tried_again(string scene, params string[] way) => screen.Play(player =>
    {
        player.SignIn();
        foreach (var step in way) player.Click(step);
        player.WaitForScene("Play");
        var battle = player.Fight.Battle;
        player.WaitFor(() => battle.round > 0);
        battle.Defeat();
        player.WaitForScene(scene);
        player.Picture("defeat " + scene, after: 2);
        player.Press(Keys.Enter);
        player.WaitFor(() => player.Sees("FIGHT!"));
        // The same Enter that accepts the retry must not start the fight as well, so the scene has
        // to remain at the details.
        player.StaysIn("StageDetails");
    });

    [Fact]
    public void A_defeat_in_the_event_of_the_city_leaves_all_ways_on_its_map_free() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 5001");
        player.Click("ADVENTURE");
        player.Click("CITY MAP");
        player.Click("EVENT");
        var battle = player.BeginFight().Battle;
        player.WaitFor(() => battle.round > 0);
        player.Press(Keys.Escape);
        player.Click("GIVE UP");
        player.WaitForScene("SelectStage");
        player.WaitFor(() => player.Sees("TRY AGAIN") && player.Sees(StoryMap.NextTitle));
        player.Picture("defeat in the event of the city", after: 2);
        var line = player.Widgets().OfType<DefeatLine>().Single();
        // Buttons inside the defeat line are left out, including nested ones, since they naturally
        // overlap it. Any other button that touches its area would be partly covered and hard to
        // click.
        Assert.DoesNotContain(player.Widgets().OfType<Button>().Except(line.GetChildren(true)), button => button.Place().Intersects(line.Place()));
    });

    /// <summary>
    /// Starts in the lobby and loses by letting the own fighters die, so the battle finds its end
    /// by itself, unlike with a call of Defeat. It returns without waiting for a scene, which lets
    /// the caller look at the DEFEAT message first. The list is copied because it may change while
    /// fighters die.
    /// </summary>
    static void LoseMidnightHowl(GamePlayer player)
    {
        player.Click("DUNGEON");
        player.Click("Midnight Howl");
        var battle = player.BeginFight().Battle;
        player.WaitFor(() => battle.round > 0);
        foreach (var own in battle.player1.fighterList.ToList()) own.Die();
    }

    [Fact]
    public void A_beaten_team_learns_how_far_it_came() => screen.Play(player =>
    {
        player.SignIn();
        // An earlier try has ended in the fifth wave.
        player.Game.Settings.SetInt(SavedKeys.MostWaves(player.Game.Session, "STGDgn_HDM"), 4);
        LoseMidnightHowl(player);
        player.WaitFor(() => player.Sees("DEFEAT"));
        player.Picture("defeat in the battle", after: 1);
        player.WaitForScene("Dungeon");
        player.WaitFor(() => player.Sees("wave 1 of 8"));
        player.Picture("defeat line", after: 2);
        player.Click("TRY AGAIN");
        player.WaitForScene("StageDetails");
        // The saved 4 counts from zero and is shown as wave 5. The new try ended in wave 1, so it
        // must not have replaced the better one.
        Assert.True(player.Sees("Best: wave 5 of 8"));
        player.Press(Keys.Escape);
        player.WaitForScene("Dungeon");
        Assert.True(player.Sees("Best: wave 5 of 8"));
    });

    [Fact]
    public void After_a_defeat_a_stronger_team_is_suggested_and_then_what_gets_the_own_one_further() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Set("story_mark = 3008");
        // A fighter who joins for a quest would be suggested first, and so would new gear.
        player.TakeRewards();
        player.WaitFor(game.Backend.Quests.ClaimQuestRewards(game.Session.userQuests!.Where(static quest => quest.IsFighterWaiting).Select(static quest => quest.quest_id)));
        player.Forget("item");
        player.Set("qel = 5000, grit = 0, ruby = 0");
        // Fighters who have joined are random, so they get fixed values.
        foreach (var fighter in game.Session.fighters!.ToList()) player.Change(fighter, fighter.IsFounder() ? Gifts.Trained : "class_id = 1, token_id = 10011, rarity_id = 1");
        foreach (var (kind, token) in ((Fighter.Class, int)[])[(Fighter.Class.Destroyer, 10011), (Fighter.Class.Acrobat, 10012)])
            player.Recruit($"class_id = {(int)kind}, token_id = {token}, generation_id = 0, rarity_id = {(int)Fighter.Rarity.Legendary}, {Gifts.Trained}");
        var team = game.Backend.Teams.getCurrentTeam()!;
        player.Click("ADVENTURE");
        player.Click("District 99 09");
        var battle = player.BeginFight().Battle;
        player.WaitFor(() => battle.round > 0);
        player.Press(Keys.Z);
        // The report names what hurt the team most, so the battle may end only after an own
        // fighter has lost HP.
        player.WaitFor(() => battle.player1.fighterList.Exists(static own => own.HP < own.maxHP));
        player.Wait(2);
        battle.Defeat();
        player.WaitForScene("SelectStage");
        player.WaitFor(() => player.Sees("hurt you most") && player.Texts.Any(static text => text.StartsWith("BRING IN ", StringComparison.Ordinal)));
        player.Picture("defeat with a stronger team", after: 1);

        // All fighters stand in the wrong places.
        team.fighters.Reverse();
        player.WaitFor(game.Backend.Teams.UpdateTeam(team));
        game.Advice.Rest();
        game.Outlook.Look();
        // Look starts a search whose outcome is a task. It has to run after the team was saved on
        // the server, or it would judge the old order, and it must be finished before Result is
        // read.
        player.WaitFor(game.Outlook.Remedy);
        var before = HowFar();
        var isTaken = false;
        game.Outlook.Remedy.Result!.Take(game, static _ => { }, () => isTaken = true);
        player.WaitFor(() => isTaken);
        Assert.True(HowFar().Beats(before) > .5f);

        // Rehearses with the members as they are at the time of the call. The same function
        // therefore gives the value before the remedy was taken and the one after it.
        Rehearsal HowFar() => Rehearsal.Of(game, "STG003_9", game.Backend.Teams.GetMembers());
    });

    [Fact]
    public void One_click_brings_in_a_fighter_who_gets_the_team_further_in_a_hard_fight() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.TrainAll();
        var comer = player.Recruit($"class_id = {(int)Fighter.Class.Destroyer}, token_id = 10011, generation_id = 0, rarity_id = {(int)Fighter.Rarity.Legendary}, {Gifts.Trained}");
        Fighter?[] team = [.. game.Backend.Teams.GetMembers()];
        var fight = Encounter.Of(game.Session.stages!.Find(static stage => stage.stageId == "STG003_9")!);
        var before = Rehearsal.Judge(game, fight.Stage, team);
        var remedy = Remedy.Find(game, fight, team, before, default)!;
        Assert.Equal($"BRING IN {comer.name.ToUpperInvariant()}", remedy.Name);
        var isTaken = false;
        // Take reports its end through the callback, so the team is read only after isTaken has
        // turned true.
        remedy.Take(game, static _ => { }, () => isTaken = true);
        player.WaitFor(() => isTaken);
        Assert.Contains(comer.fighter_id, game.Backend.Teams.GetMembers().Select(static member => member.fighter_id));
        Assert.True(Rehearsal.Judge(game, fight.Stage, game.Backend.Teams.GetMembers()).Beats(before) > .5f);
    });

    [Fact]
    public void After_a_defeat_a_fully_trained_team_is_led_to_stars_until_it_changes() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Set("story_mark = 10001, story_mark_hard = 1009, qel = 0");
        player.TrainAll();
        LoseMidnightHowl(player);
        player.WaitForScene("Dungeon");
        // The second condition waits until the search for help is over, so that the suggestion is
        // the final one and not a placeholder.
        player.WaitFor(() => player.Sees("WIN ALL STARS\nThe Street Hard 09") && !player.Sees("Your team tries\nwhat would help …"));
        player.Picture("defeat at the top", after: 2);
        game.SceneChanger.BackToLobby();
        player.WaitForScene("Lobby");
        Assert.False(player.Sees("Midnight Howl"));
        player.Picture("lobby after a defeat at the top", after: 3);

        var team = game.Backend.Teams.getCurrentTeam()!;
        team.fighters.Reverse();
        player.WaitFor(game.Backend.Teams.UpdateTeam(team));
        // The members are the same and only their order is new, yet that counts as a changed team,
        // so the event lost before is suggested again.
        Assert.Equal("Midnight Howl", Challenge.Of(game)!.Name);
    });

    [Fact]
    public void The_map_keeps_its_difficulty() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 1009");
        player.Click("ADVENTURE");
        player.Click("Mode");
        player.WaitFor(() => player.Sees("The Street Hard 01"));
        player.Press(Keys.Escape);
        player.WaitFor(() => player.Sees("9 MORE VICTORIES FOR AN EPIC FIGHTER\nThe Street Hard 01"));
        // A quick fight doesn't change where the map opens.
        player.Click("QUICK FIGHT");
        player.WaitForScene("Play");
        player.Game.SceneChanger.BackToLobby();
        player.WaitForScene("Lobby");
        player.Click("ADVENTURE");
        player.WaitForScene("SelectStage");
        player.WaitFor(() => player.Sees("NEXT STAGE") && player.Sees("The Street Hard 01"));
        // If there is no next stage on Hard, the city map offers the one of the other difficulty.
        player.Set("story_mark_hard = 1009");
        player.Click("CITY MAP");
        player.WaitFor(() => player.Sees("NEXT STAGE, NORMAL\nTrain Station 01"));
        player.Click("STG002");
        player.WaitFor(() => player.Sees("DIFFICULTY\nNormal") && player.Sees("District 2 of 10"));
    });

    [Fact]
    public void A_refused_victory_does_not_lead_to_the_next_stage() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        // The battle was never started on the server.
        (Encounter.Of(game.Session.stages![0]) with { Token = "unknown" }).Choose(game);
        player.Win();
        player.WaitForScene("PlayResult");
        player.WaitFor(() => player.Sees("The server didn't count this battle"));
        Assert.False(player.Sees("NEXT STAGE"));
        player.Click("BACK");
        // Only leaving the result is required here; which scene follows is left open.
        player.WaitFor(() => game.Scenes.CurrentName != "PlayResult");
    });
}
