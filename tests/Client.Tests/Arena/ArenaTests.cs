/*
 * Plays the arena through its real screens: quick matches against bots, matches between two
 * players, challenges of absent players, rooms with spectators, and the refusals and lost
 * connections in between. GamePlayer clicks, types and waits, while its Game gives access to the
 * session, the relay and the running battle. Tests often end a battle with Victory or Defeat to
 * reach the result quickly, and hand messages to the relay's handler to create a moment that is
 * hard to time. OpenHall and Find lead to the common starting points. Waits come before checks
 * because answers arrive later than the click that caused them.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Battle.Live;
using Dorvane.Client.Fighters;
using Dorvane.Client.Tests.Battle;
using Dorvane.Engine.Widgets;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;
using DV;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Arena;

[Collection(ScreenCollection.Name)]
public sealed class ArenaTests(ScreenFixture screen)
{
    /// <summary>
    /// Leads to the hall and waits for the relay, without which no search can start. Pass false for
    /// isNew when the player is signed in already, such as after setting a score, which has to
    /// happen between signing in and opening the hall.
    /// </summary>
    static void OpenHall(GamePlayer player, bool isNew = true)
    {
        if (isNew) player.SignIn();
        player.Click("ARENA");
        player.WaitForScene("Arena_V2");
        player.WaitFor(() => player.Game.Relay.isWSConnected());
        player.Wait(.1f);
    }

    /// <summary>
    /// Goes once through the whole arena, from the hall over search, battle and result to log,
    /// ranking, shop and lobby. The later steps build on the earlier ones: the log shows WIN and
    /// the opponent's name because the battle before was won.
    /// </summary>
    [Fact]
    public void A_quick_match_without_other_players_is_fought_against_bots_and_logged() => screen.Play(player =>
    {
        var game = player.Game;
        player.SignIn();
        player.Click("ARENA");
        player.WaitForScene("Arena_V2");
        // Enter must not start a match before the player has seen the screen.
        player.Press(Keys.Enter);
        player.WaitFor(() => game.Relay.isWSConnected());
        player.Wait(2);
        player.Picture("arena-hall");
        // A match costs as much energy as a stage, and Space starts both.
        player.Press(Keys.Space);
        player.WaitFor(() => player.Sees("SEARCHING FOR AN OPPONENT"));
        player.Wait(1);
        player.Picture("arena-search");
        // Escape ends the search without leaving the hall, so Enter can start the next one there.
        player.Press(Keys.Escape);
        Assert.False(player.Sees("SEARCHING FOR AN OPPONENT"));
        player.Press(Keys.Enter);
        player.WaitForScene("LoadingBattleScreen");
        // The first victory doesn't take long.
        Assert.True(MasterRankData.IsQuick(game.Battle!.Stage));
        player.Wait(.3f);
        player.Picture("arena-versus-enter");
        player.Wait(.55f);
        player.Picture("arena-versus-slam");
        player.Wait(.6f);
        player.Picture("arena-versus");
        // The bots get their name with the server's answer.
        player.WaitFor(() => player.Sees(BattleLog.NameOfBots(game.Session.pvpBattleId)));
        // Kept until the log is open, where the same name must appear again.
        var opponent = BattleLog.NameOfBots(game.Session.pvpBattleId);
        player.WaitForScene("Play");
        player.Wait(4);
        player.Picture("arena-battle");
        player.Click("Pause");
        Assert.True(player.Sees("Counts as a defeat"));
        player.Press(Keys.Escape);
        ((PlayScene)game.Scenes.Current!).Battle.Victory();
        player.WaitForScene("PVPResult");
        player.WaitFor(() => player.SeesReward("TOKEN"));
        player.Wait(4);
        player.Picture("arena-result");
        player.Press(Keys.Enter);
        player.WaitForScene("Arena_V2");
        player.Click("BATTLE LOG");
        player.WaitFor(() => player.Sees("WIN"));
        player.Wait(1);
        player.Picture("arena-log");
        Assert.True(player.Sees(opponent));
        player.Press(Keys.Escape);
        player.WaitForScene("Arena_V2");
        player.Click("RANKING");
        player.WaitFor(() => player.Sees("Level 50"));
        player.Wait(1);
        player.Picture("arena-ranking");
        player.Press(Keys.Escape);
        player.WaitForScene("Arena_V2");
        player.Click("ARENA SHOP");
        player.WaitForScene("Market");
        // The market is shared with the lobby; this flag tells that it was entered from the arena,
        // and Escape must lead back there.
        Assert.True(game.Session.isPVP);
        player.WaitFor(() => player.Sees("Arena Training"));
        player.Press(Keys.Escape);
        player.WaitForScene("Arena_V2");
        player.Press(Keys.Escape);
        player.WaitForScene("Lobby");
    });

    /// <summary>Three stars are won, and the fourth victory leads to the next rank.</summary>
    [Fact]
    public void Before_a_new_rank_the_arena_says_what_it_brings() => screen.Play(player =>
    {
        player.SignIn();
        // A victory over another player brings 3 points, as the battle of two programs below
        // shows, so one more leads from 33 to 36 and into the next rank.
        player.Set("pvp_score = 33");
        OpenHall(player, isNew: false);
        player.WaitFor(() => player.Sees("1 victory: Silver III brings an epic fighter"));
        player.Picture("arena-next-rank", after: .5f);
    });

    /// <summary>The quest for the new rank is claimed at once, as after a stage.</summary>
    [Fact]
    public void A_fighter_who_joins_for_a_new_rank_walks_in_and_is_the_next_step() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("pvp_score = 33");
        OpenHall(player, isNew: false);
        player.Click("QUICK MATCH");
        player.WaitFor(() => player.Sees("SEARCHING FOR AN OPPONENT"));
        player.Press(Keys.Enter);
        player.WaitForScene("Play");
        player.Wait(1);
        Battle(player).Victory();
        player.WaitForScene("PVPResult");
        player.WaitFor(() => player.Sees("SILVER III: ") && player.Sees(" joins you!"));
        player.Picture("arena-friend", after: 4);
        // MEET takes the place of CONTINUE, so the new fighter is the next step and cannot be
        // passed over by habit.
        Assert.False(player.Sees("CONTINUE"));
        player.Click("MEET");
        player.WaitForScene("Gacha");
        player.WaitFor(() => player.Sees("for training"));
        // Meeting the fighter must also clear the waiting quest in the session, or the lobby would
        // offer MEET again.
        Assert.DoesNotContain(player.Game.Session.userQuests!, static quest => quest.IsFighterWaiting);
        // The way back leads to the arena, and the player has met the fighter.
        player.GoHome();
        Assert.False(player.Sees("MEET "));
    });

    [Fact]
    public void Accepting_alone_resumes_the_search_and_not_answering_ends_it() => screen.PlayTogether(["Riko", "Mara"], players =>
    {
        var (one, two) = (players[0], players[1]);
        Find(one, two);
        one.WaitFor(() => one.Sees("ACCEPT THE FIGHT?"));
        // Neither a button nor Escape leads out of the question, so it ends by an answer or by
        // running out of time.
        Assert.False(one.Sees("CANCEL"));
        one.Press(Keys.Escape);
        Assert.True(one.Sees("ACCEPT THE FIGHT?"));
        one.Picture("arena-accept");
        // Players who search again are not asked to confirm it.
        one.Game.Session.userStatus!.current_energy = 0;
        one.Click("ACCEPT");
        one.WaitStill(() => one.Sees("Accepted 1/2"));
        // The question ran out with one acceptance of two. The player who accepted searches again
        // without a click, while the one who didn't answer is back in the hall.
        one.WaitFor(() => one.Sees("SEARCHING FOR AN OPPONENT"));
        one.WaitFor(() => two.Sees("QUICK MATCH") && !two.Sees("ACCEPT THE FIGHT?"));
        one.Press(Keys.Escape);
        Assert.False(one.Sees("SEARCHING FOR AN OPPONENT"));
        one.StaysIn("Arena_V2");
    });

    [Fact]
    public void An_opponent_whose_game_is_faster_can_accept_before_the_question() => screen.PlayTogether(["Riko", "Mara"], players =>
    {
        var (one, two) = (players[0], players[1]);
        Find(one, two);
        // Sends the acceptance through the relay directly, before the first player's game has
        // shown its question.
        two.Game.Relay.SendReady(true);
        one.WaitFor(() => one.Sees("ACCEPT THE FIGHT?"));
        // The early acceptance isn't shown in the count, but it must not be lost: the first
        // player's own click is enough to start the battle.
        Assert.True(one.Sees("Accepted 0/2"));
        one.Click("ACCEPT");
        one.WaitForScene("LoadingBattleScreen");
    });

    /// <summary>The opponent accepts just after this game has given up. Searching again would now leave the battle.</summary>
    [Fact]
    public void A_late_acceptance_still_starts_the_battle() => screen.PlayTogether(["Riko", "Mara"], players =>
    {
        var one = players[0];
        Find(one, players[1]);
        one.WaitFor(() => one.Sees("ACCEPT THE FIGHT?"));
        one.Click("ACCEPT");
        one.WaitStill(() => one.Sees("Accepted 1/2"));
        // The opponent's game must not give up first.
        one.Others.Clear();
        one.WaitFor(() => one.Sees("SEARCHING AGAIN"));
        // Hands over a start message as if the relay had sent it, just while the screen announces
        // the next search.
        one.Game.Relay.OnWebSocketMessageReceived!(Message.Parse(GameJson.Write(new StartMessage { method = RelayMethod.Start, stageId = 1, seed = 1 }))!);
        // Waits for either outcome, so that a wrongly resumed search is caught by the check below
        // and not by running out of time.
        one.WaitFor(() => one.Sees("SEARCHING FOR AN OPPONENT") || one.Game.Scenes.CurrentName == "LoadingBattleScreen");
        Assert.False(one.Sees("SEARCHING FOR AN OPPONENT"));
    });

    /// <summary>
    /// The settings must lie in the profile before the server starts, so the folder is prepared
    /// first and then passed to Play.
    /// </summary>
    [Fact]
    public void The_arena_explains_closing_times_and_wrong_room_codes()
    {
        var profile = Directory.CreateTempSubdirectory("dorvane-").FullName;
        var server = Directory.CreateDirectory(Path.Combine(profile, "server"));
        // The arena is open only for one minute, two minutes ago.
        var past = DateTime.UtcNow.AddMinutes(-2).ToString("HH:mm");
        // With two dollar signs, single braces stay part of the JSON and only double ones insert a
        // value.
        File.WriteAllText(Path.Combine(server.FullName, "settings.json"), $$"""{ "PVP_START_TIME": "{{past}}", "PVP_END_TIME": "{{past}}" }""");
        screen.Play(player =>
        {
            OpenHall(player);
            player.WaitFor(() => player.Sees("Closed until"));
            player.Click("QUICK MATCH");
            player.WaitFor(() => player.Sees("Arena is close now."));
            player.Picture("arena-closed");
            player.Click("OK");
            Assert.False(player.Sees("SEARCHING FOR AN OPPONENT"));
            // A plain number is answered as an unknown room, but a wrong name that begins with STG
            // as a wrong code. STG_AIPVP7 below shows the third way, a stage that exists.
            foreach (var (code, reason) in new[] { ("123", "Room not found"), ("STG_NOWHERE", "Room code incorrect!"), ("STG000_0", "Room code incorrect!") })
            {
                player.Click("JOIN ROOM");
                player.Type(code);
                player.Click("JOIN");
                player.WaitFor(() => player.Sees(reason));
            }
            // A stage that is opened by its name needs no opponent.
            player.Click("JOIN ROOM");
            player.Type("STG_AIPVP7");
            player.Click("JOIN");
            player.WaitForScene("LoadingBattleScreen");
            Assert.Equal("STG_AIPVP7", player.Game.Battle!.Stage);
            // One of its bots has no element.
            Assert.Contains(player.Widgets().OfType<IconView>(), static icon => icon.Icon == "element/EMPTY");
            player.WaitForScene("Play");
            player.Wait(1);
            Battle(player).Victory();
            player.WaitForScene("PVPResult");
            player.WaitFor(() => player.Sees("This was practice"));
            player.Picture("arena-practice result");
        }, profile);
        // Stands after Play because the game uses the folder until then.
        Directory.Delete(profile, recursive: true);
    }

    /// <summary>
    /// The second value decides which end the test forces. When both teams play by themselves, the
    /// headline is VICTORY either way, as the player has only watched.
    /// </summary>
    [Theory]
    [InlineData(PvpType.HUMAN_VS_AI, false, "DEFEAT")]
    [InlineData(PvpType.AI_VS_AI, false, "VICTORY")]
    [InlineData(PvpType.AI_VS_AI, true, "VICTORY")]
    public void Absent_players_can_be_challenged(PvpType kind, bool wins, string headline) => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        var found = game.Backend.Stages.PVPFindMatch(null);
        player.WaitFor(found);
        session.pvpType = kind;
        // Result is read after waiting for the task; reading it earlier would block the thread.
        session.opponentData = found.Result;
        var rival = Seats.ConvertToMatchData(found.Result, 1);
        // For two automatic teams the rival is the attacker and the player's team the defender.
        // Both must be in the session before the scene loads.
        if (kind == PvpType.AI_VS_AI) (session.attackerData, session.defenderData) = (new() { userData = rival }, new() { userData = Seats.ConvertToMatchData(game) });
        game.SceneChanger.LoadScene("BattleArena");
        player.WaitForScene("BattleArena");
        Assert.True(player.Sees(rival.player_name) && player.Sees("Riko"));
        player.Wait(1);
        player.Picture("arena-challenge");
        // Changes the session alone: with no arena energy FIGHT! is refused with a message, and
        // with 1 the same button starts the battle.
        session.userStatus!.pvp.pvp_energy = 0;
        player.Click("FIGHT!");
        player.WaitFor(() => player.Sees("PVP energy not enough!"));
        session.userStatus.pvp.pvp_energy = 1;
        player.Click("FIGHT!");
        player.WaitForScene("LoadingBattleScreen");
        Assert.True(player.Sees(rival.player_name));
        player.WaitForScene("Play");
        // The first team is led by the computer only when both are; otherwise the player commands
        // it.
        Assert.Equal(kind == PvpType.AI_VS_AI, Battle(player).player1.AI);
        player.Wait(5);
        if (wins) Battle(player).Victory();
        else Battle(player).Defeat();
        player.WaitForScene("PVPResult");
        player.WaitFor(() => player.Sees(headline));
        player.Wait(2);
        player.Picture("arena-defeat");
        // A battle between two automatic teams changes nothing for the player.
        player.WaitFor(game.Backend.User.UpdateUserStatus());
        // These are the values of a new account. The status was fetched again just before, which
        // replaces the arena energy set by hand above; comparing without that would test the
        // test's own value.
        var isWatched = session.userStatus.current_energy == 120 && session.userStatus.pvp is { pvp_score: 0, pvp_shield: PVP.FullShield, pvp_energy: PVP.FullEnergy };
        Assert.Equal(kind == PvpType.AI_VS_AI, isWatched);
    });

    [Fact]
    public void Fighting_without_energy_is_asked_about_once_and_brings_nothing() => screen.Play(player =>
    {
        OpenHall(player);
        // 3 is less than a match costs, so the question appears instead of the search.
        player.Set("energy = 3");
        player.Click("QUICK MATCH");
        Assert.True(player.Sees("You have run out of Energy."));
        player.Click("Confirm");
        player.WaitForScene("Play");
        player.Wait(1);
        player.Click("Pause");
        // A fight that brings nothing cannot be lost either, so giving up has no warning here,
        // unlike in a paid match.
        Assert.True(player.Sees("GIVE UP") && !player.Sees("Counts as a defeat"));
        player.Press(Keys.Escape);
        // Closing the game would lose nothing.
        Assert.False(player.Fight.AsksToStay());
        Battle(player).Victory();
        player.WaitForScene("PVPResult");
        player.WaitFor(() => player.Sees("No rewards: you were out of energy"));
        player.Click("CONTINUE");
        player.WaitForScene("Arena_V2");
        player.Click("QUICK MATCH");
        // The search follows the click directly: the question was confirmed once and doesn't come
        // back for the second match.
        player.WaitFor(() => player.Sees("SEARCHING FOR AN OPPONENT"));
        // On a slow computer, the search is no longer than the relay expects.
        for (var second = 0; second < 9; second++) player.Game.Update(1);
        // Nine updates of one second each stand for a slow computer. By then the search must have
        // led out of the hall, or be about to.
        Assert.True(player.Game.Scenes.IsChanging || player.Game.Scenes.CurrentName != "Arena_V2");
    });

    /// <summary>The fight takes place, but the player learns that it doesn't count, and why.</summary>
    [Fact]
    public void A_fight_that_the_server_refuses_is_explained() => screen.Play(player =>
    {
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        // Asks for one particular opponent, whose rank is too far from that of a new player.
        var best = game.Backend.Stages.PVPFindMatch("player900000035@dorvane.local");
        player.WaitFor(best);
        (session.pvpType, session.opponentData) = (PvpType.HUMAN_VS_AI, best.Result);
        game.SceneChanger.LoadScene("BattleArena");
        player.WaitForScene("BattleArena");
        player.Click("FIGHT!");
        // The refusal is shown while the battle is loading and doesn't stop it; the result has to
        // repeat it, as it brings no reward.
        player.WaitFor(() => player.Sees("only fights players of a similar rank"));
        player.Picture("arena-refused");
        player.WaitForScene("Play");
        player.Wait(1);
        Battle(player).Victory();
        player.WaitForScene("PVPResult");
        player.WaitFor(() => player.Sees("The server didn't register this fight"));
    });

    /// <summary>A Trickster is left alone in front, where none of his skills works.</summary>
    [Fact]
    public void A_victory_over_an_enemy_without_usable_attacks_is_explained() => screen.Play(player =>
    {
        // Removes the other enemies before the first turn.
        Battle(player).player2.fighterList.RemoveRange(1, 2);
        // MeetThree provides three Tricksters, and removing two from index 1 leaves the one in
        // front.
        player.WaitFor(() => player.Sees("NO ATTACK LEFT") && player.Sees("Trickster was alone"));
        player.Picture("arena-stranded", after: .5f);
        // It still ends with a blow.
        player.WaitFor(() => player.Fight.World.Find(Battle(player).Stranded!)!.IsDown && player.Sees("KNOCKOUT!"));
        player.Picture("arena-stranded blow", after: .3f);
        // There is time to read it on the result, too.
        player.WaitForScene("PVPResult");
        player.Picture("arena-stranded result", after: 2);
        // The reason must still stand on the result beside VICTORY, since the player did not beat
        // the whole team by fighting.
        Assert.True(player.Sees("VICTORY") && player.Sees("Trickster was alone"));
    }, scene: "Play", before: MeetThree);

    /// <summary>
    /// Runs before the scene Play is loaded, because the battle is built from what stands in
    /// game.Battle at that moment.
    /// </summary>
    static void MeetThree(GameHost game)
    {
        BattleScreenTests.Prepare(game, "STG001_1");
        game.Session.setUserId("1");
        // Keeps what Prepare has chosen and replaces the kind, the opponents and the scene that
        // follows. Range(11, 3) gives the fighters the ids 11, 12 and 13.
        game.Battle = game.Battle! with
        {
            Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI),
            Opponents = [.. Enumerable.Range(11, 3).Select(static id => Fighter.Create(Fighter.Class.Trickster, id))],
            ResultScene = "PVPResult",
        };
    }

    /// <summary>
    /// Works only while a fight is on the screen, so callers wait for the scene Play first.
    /// </summary>
    static PlayCore Battle(GamePlayer player) => player.Fight.Battle;

    /// <summary>From the arena's main screen to the question whether both accept.</summary>
    static void Find(GamePlayer one, GamePlayer two)
    {
        OpenHall(one, isNew: false);
        OpenHall(two, isNew: false);
        one.Click("QUICK MATCH");
        // The first player must be searching before the second begins, so that the second search
        // meets one that is already waiting.
        one.WaitFor(() => one.Sees("SEARCHING FOR AN OPPONENT"));
        two.Click("QUICK MATCH");
        one.WaitFor(() => one.Sees("OPPONENT FOUND!"));
        one.Wait(1);
        one.Picture("arena-found");
    }

    /// <summary>
    /// The opponent runs as a program of its own, because only a killed program falls silent
    /// without saying goodbye. The first battle is played to its end by both; the second is broken
    /// off midway.
    /// </summary>
    [Fact]
    public void Two_programs_finish_a_battle_and_one_wins_the_next_when_the_other_is_killed() => screen.Play(player =>
    {
        player.SignIn();
        using var other = new OtherComputer(player.Server, "Mara");
        player.Click("ARENA");
        OtherComputer.Meet(player);
        string?[] results = [OtherComputer.Play(player), other.ReadResult()];
        // Either side may win, so the results are sorted before comparing: "lost" comes before
        // "won".
        Assert.Equal(["lost, 0 points", "won, 3 points"], results.Order());
        player.Wait(4);
        player.Picture("arena-live-result");
        player.Click("CONTINUE");

        // The values are evaluated from left to right, so the score is read before the next battle
        // begins.
        var (before, battle) = (player.Game.Session.userStatus!.pvp.pvp_score, OtherComputer.Meet(player).Battle);
        // Fights until both sides have chosen something other than passing, so that the battle is
        // truly under way when the other program dies.
        OtherComputer.Fight(player, () => battle.Choices.Where(static choice => choice.Type != SkillDecision.DecisionType.PASS_TURN)
            .Select(choice => battle.GetCharacterByID(choice.Fighter)?.side).Distinct().Count() == 2);
        // Without this, a battle that had already ended would make the following checks pass for
        // the wrong reason.
        Assert.False(battle.gameEnd);
        other.Kill();
        player.WaitStill(() => battle.gameEnd);
        player.WaitFor(() => player.Sees("Your opponent has left."));
        player.Wait(1);
        player.Picture("arena-left-alone");
        player.WaitForScene("PVPResult");
        player.WaitFor(() => player.SeesReward("TOKEN"));
        // The team wins without having beaten a fighter.
        Assert.True(player.Sees("VICTORY"));
        // Winning because the opponent has left counts in full, with the same 3 points as a
        // victory that was fought out.
        Assert.Equal(before + 3, player.Game.Session.userStatus.pvp.pvp_score);
        player.Click("CONTINUE");
        player.WaitForScene("Arena_V2");
        player.Click("BATTLE LOG");
        player.WaitFor(() => player.Sees("WIN") && player.Sees("Mara"));
        player.Wait(1);
        player.Picture("arena-live-log");
    });

    [Fact]
    public void A_new_number_of_spectators_does_not_rebuild_the_fighters() => screen.Play(player =>
    {
        OpenHall(player);
        player.Click("OPEN A ROOM");
        player.WaitForScene("BattleArena");
        var fighters = Fighters();
        // Two empty lists would be equal too, and the comparison below would prove nothing.
        Assert.NotEmpty(fighters);
        // A leave message carries the new number of spectators; it is handed to the handler
        // directly, so no real spectator is needed.
        player.Game.Relay.OnWebSocketMessageReceived!(Message.Parse(GameJson.Write(new LeaveMessage { method = RelayMethod.Leave, observers_count = 7 }))!);
        player.WaitFor(() => player.Sees("7 watching"));
        // A rebuild would put new FighterView objects in place of those noted before, and the
        // lists would differ.
        Assert.Equal(fighters, Fighters());

        FighterView[] Fighters() => [.. player.Widgets().OfType<FighterView>()];
    });

    /// <summary>Another player joins at the moment in which this one leaves.</summary>
    [Fact]
    public void Late_messages_from_a_room_dont_open_it_again() => screen.Play(player =>
    {
        OpenHall(player);
        player.Click("OPEN A ROOM");
        player.WaitForScene("BattleArena");
        // Noted before leaving, so that the late message can name the room in which the player no
        // longer is.
        var room = player.Game.Relay.gameId;
        player.Press(Keys.Escape);
        player.WaitForScene("Arena_V2");
        player.Game.Relay.OnWebSocketMessageReceived!(Message.Parse(GameJson.Write(new { m = RelayMethod.Join, status = "success", joinedPlayerNo = 2, game = new Dorvane.Rules.Messages.Game { id = room } }))!);
        player.StaysIn("Arena_V2");
    });

    /// <summary>
    /// Host opens the room, Riko and Mara take the two sides, and Guest comes last and watches as
    /// well. The order of joining matters, as it decides who fights.
    /// </summary>
    [Fact]
    public void Two_players_fight_in_a_room_while_its_host_watches() => screen.PlayTogether(["Host", "Riko", "Mara", "Guest"], players =>
    {
        var (host, one, two, guest) = (players[0], players[1], players[2], players[3]);
        foreach (var player in players) OpenHall(player, isNew: false);
        host.Click("OPEN A ROOM");
        host.WaitForScene("BattleArena");
        host.WaitFor(() => host.Sees("Send them the code."));
        host.Wait(1);
        host.Picture("arena-room-open");
        var code = host.Game.Relay.gameId;
        // The code stays hidden until it is asked for, so that it isn't shown to people who see
        // the host's screen.
        Assert.False(host.Sees(code));
        host.Click("Show the code");
        host.WaitFor(() => host.Sees(code));
        foreach (var player in players[1..])
        {
            player.Click("JOIN ROOM");
            player.Type(code);
            player.Click("JOIN");
            player.WaitForScene("BattleArena");
        }
        host.WaitFor(() => host.Sees("Riko") && host.Sees("Mara"));
        one.Click("READY");
        // One player who is ready doesn't start the battle; it begins after the second click on
        // READY below.
        host.WaitFor(() => host.Sees("Ready!!"));
        host.Wait(1);
        host.Picture("arena-room-host");
        two.Picture("arena-room-player");
        var energy = host.Game.Session.userStatus!.current_energy;
        two.Click("READY");
        foreach (var player in players) player.WaitForScene("Play");
        host.Wait(5);
        host.Picture("arena-watching");
        // The host sees the fight from the first side, like Riko, and Mara sees it from the
        // second.
        Assert.Equal((1, 1, 2), (Side(host), Side(one), Side(two)));

        // Acts out a lost connection for the guest alone. He drops out here, which is why only the
        // first three players are expected on the result.
        guest.Game.Relay.OnDisconnected!();
        guest.WaitForScene("Arena_V2");
        Assert.True(guest.Sees("The connection was lost."));

        // Riko gives up, so Mara wins, and the host's result must name her.
        one.Click("Pause");
        one.Click("GIVE UP");
        one.Click("Confirm");
        foreach (var player in players[..3]) player.WaitForScene("PVPResult");
        host.WaitFor(() => host.Sees("Winner is Mara"));
        host.Wait(2);
        host.Picture("arena-watched-result");
        two.WaitFor(() => two.Sees("VICTORY"));
        one.WaitFor(() => one.Sees("DEFEAT"));
        // All numbers beside the name are those of the winner.
        var (seen, won) = (host.Game.LastBattle!.Result, two.Game.LastBattle!.Result);
        // The host's result takes over success and score from Mara's, although he was shown the
        // first side.
        Assert.Equal((true, won.score), (seen.isPassed, seen.score));
        // Compared with the value noted before the fight: watching costs no energy.
        Assert.Equal(energy, host.Game.Session.userStatus.current_energy);

        static int Side(GamePlayer player) => player.Fight.World.OwnSide;
    });
}
