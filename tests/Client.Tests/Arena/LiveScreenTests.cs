/*
 * Runs the drawn game through live battles and checks what the screen, the server and the
 * opponent's game make of them. Some tests pair it with a Rival, a second game without a picture:
 * both sign in, Meet takes them through the relay into one battle, and Goes then gives the rival
 * time while the player waits. Others let Join put a ready-made live battle into the game before
 * the scene opens, and make the missing side's moves themselves. Nothing else drives the rival, so
 * a wait that depends on its moves has to go through Goes.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Battle.Live;
using Dorvane.Client.Tests.Backend;
using Dorvane.Client.Tests.Battle;
using Dorvane.Client.Tests.Battle.Live;
using Dorvane.Engine;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Time;
using DV;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Client.Tests.Arena;

/// <summary>The real game against another player on the same server.</summary>
[Collection(ScreenCollection.Name)]
public sealed class LiveScreenTests(ScreenFixture screen)
{
    /// <summary>The other player's game, which isn't drawn.</summary>
    sealed class Rival : IDisposable
    {
        const float Frame = 1 / 30f;

        readonly GameThread _thread = new();
        readonly Clock _clock = new();

        /// <summary>
        /// The order matters: the settings are read after signing in, and the socket is made by a
        /// function, so it takes the access token from the session only when it is needed.
        /// </summary>
        public Rival(GamePlayer player)
        {
            Game = LocalServer.Play(new Uri(player.Server));
            player.WaitFor(Game.SignIn(Calls.Key with { token = new string('r', 64) }));
            player.WaitFor(Game.Do(() => Game.GetRequiredService<IUserUseCase>().UpdateUserProfile("Kasumi", "")));
            var config = Game.GetRequiredService<ServerConfig>();
            Player = new(new(_clock, () => config, () => new RelaySocket(_thread, config.webSocketURL, Game.Session().accessToken)), _clock, new(), new(5));
        }

        public ServiceProvider Game { get; }
        public LivePlayer Player { get; }

        /// <summary>Answers the relay. No time passes, because loading takes the player's game real time.</summary>
        public void Listen() => _thread.RunPending();

        /// <summary>Advances by one frame, or by as many as the player needs for a choice.</summary>
        public void Play()
        {
            // The body runs at least once, so a call moves the rival on even when it has nothing
            // to choose.
            do
            {
                _thread.RunPending();
                // Messages are handled before the time moves, so they count for this frame. The
                // clock and the player get the same step, which keeps the two in line.
                _clock.Advance(Frame);
                Player.Play(Frame);
            }
            while (Player.IsAsked);
        }

        /// <summary>
        /// One test calls this in the middle of a battle to make the rival disappear.
        /// </summary>
        public void Dispose()
        {
            Player.Relay.DisconnectWebSocket();
            Game.Dispose();
        }
    }

    /// <summary>From the search to the battle, with the same steps as in the arena.</summary>
    static PlayScene Meet(GamePlayer player, Rival rival, string resultScene = "Lobby")
    {
        var (game, room) = (player.Game, new Rules.Messages.Game());
        var relay = game.Relay;
        // Set before connecting, so that no message of the match can be missed. Matched fills in
        // the room that Start needs, so the two have to come in this order.
        relay.OnWebSocketMessageReceived = message =>
        {
            if (message.method == RelayMethod.Matched)
            {
                room = message.Read<CreateResultMessage>()!.game;
                // The game and the player's number are in place before the player reports to be
                // ready, because the start may follow at once.
                relay.gameId = room.id;
                relay.SetPlayerNo(room.clients.Find(client => client.clientId == relay.clientId)!.playerNo);
                relay.SendReady(true);
            }
            if (message.method != RelayMethod.Start) return;
            // Cleared before the scene opens, because clearing it afterwards could remove a
            // handler that belongs to the battle.
            relay.OnWebSocketMessageReceived = null;
            (LiveMatch.Meet(relay, room, message.Read<StartMessage>()!)! with { ResultScene = resultScene }).Open(game);
        };
        // The player who has searched for longer becomes the first one.
        player.WaitFor(() => Answers(rival.Player.IsSearching));
        relay.ConnectWebSocket();
        relay.SendQuickMatch(new(), 1);
        player.WaitFor(() => Answers(game.Scenes.CurrentName == "Play" && !game.Scenes.IsChanging));

        // The rival's session is filled in by hand, with the game that the relay has assigned to
        // the player. This has to happen before GameStart, and the ID is known only after the
        // match.
        var session = rival.Game.Session();
        (session.gameMode, session.pvpType, session.pvpRoomID) = (2, PvpType.HUMAN_VS_HUMAN, relay.gameId);
        player.WaitFor(rival.Game.Do(rival.Game.GetRequiredService<IUserUseCase>().GameStart));
        return (PlayScene)game.Scenes.Current!;

        // The argument is evaluated before the rival listens, so a condition that this call makes
        // true ends the wait at the next check. The rival's clock stands still here.
        bool Answers(bool holds)
        {
            rival.Listen();
            return holds;
        }
    }

    /// <summary>
    /// Like Answers in Meet, but the rival's time advances with each check. The condition again
    /// describes the moment before the rival's step.
    /// </summary>
    static bool Goes(Rival rival, bool holds)
    {
        rival.Play();
        return holds;
    }

    [Fact]
    public void The_server_records_a_live_battle_for_both_players() => screen.Play(player =>
    {
        player.SignIn();
        using var rival = new Rival(player);
        // Changed only now, because both players have signed in with the old settings.
        File.WriteAllText(Path.Combine(player.Game.Options.ServerFolder, "settings.json"), """{ "skill4_unlock_level": 1, "ultimate_skill_unlock_level": 2 }""");
        var scene = Meet(player, rival);
        // The rival searched first, so the player is on side 2 with number 2. The last 2 is the
        // ultimate_skill_unlock_level written above, which shows that the battle doesn't use the
        // settings from signing in.
        Assert.Equal((2, 2, 2), (scene.World.OwnSide, scene.Match!.PlayerNo, scene.Battle.settings.UltimateLevel));
        player.WaitFor(() => Goes(rival, scene.Panel.IsOpen));
        player.Picture("live own turn");
        player.Click("Network");
        player.WaitFor(() => Goes(rival, scene.Live!.IsWaiting));
        player.Picture("live waiting");
        // Side 2 is the player's own. It is left to itself only now, so that its first turn stays
        // open for the picture.
        scene.Battle.player2.SetAutoBattle(true);
        player.WaitFor(() =>
        {
            // Only the moves of the other player take real time.
            if (!scene.Live!.IsWaiting) player.Wait(1);
            // Each game calculates the battle for itself and may reach the end at a different
            // moment, so both must be over before they are compared.
            return Goes(rival, scene.Battle.gameEnd && rival.Player.Battle!.gameEnd);
        });
        Assert.Equal(("", ""), (scene.Live!.Reason, rival.Player.Live!.Reason));
        Assert.Equal(LivePlay.Describe(scene.Battle), LivePlay.Describe(rival.Player.Battle!));
        player.WaitForScene("Lobby");
        // The player's report is answered before the rival sends its own, so the rival's claim
        // comes second.
        player.WaitFor(player.Game.LastBattle!.Answered);

        // The other game always reports a victory.
        var answer = rival.Game.Do(() => rival.Game.GetRequiredService<IUserUseCase>().GameEnd(new() { battleResult = 2 }));
        player.WaitFor(answer);
        var won = player.Game.LastBattle.Result.isPassed;
        // Just one of the two gets the 3 points, whatever the rival claims. If the player has won,
        // the scores are 3 and 0, otherwise 0 and 3.
        Assert.Equal((won ? 3 : 0, won ? 0 : 3), (player.Game.LastBattle.Rewards!.pvp_score, answer.Result.rewards!.pvp_score));
        var log = rival.Game.Do(rival.Game.GetRequiredService<IStageUseCase>().GetBattleLog);
        player.WaitFor(log);
        // If the player has won, the rival's only entry says 0, although the rival reported 2.
        Assert.Equal(won ? 0 : 2, Assert.Single(log.Result.battle_log).battle_result);
    });

    [Fact]
    public void Against_bots_a_turn_passes_when_its_time_is_up() => screen.Fight("STG001_3", (player, scene) =>
    {
        // Remembered before the wait, because afterwards it is somebody else's turn. The panel is
        // still open after 24 seconds, and after 32 the fighter must have passed.
        var fighter = scene.Battle.GetNowTurnFighter();
        player.Wait(24);
        player.Picture("arena hurry");
        Assert.True(scene.Panel.IsOpen);
        player.Wait(8);
        Assert.Contains(scene.Battle.Choices, choice => choice.Fighter == fighter!.ID && choice.Type == SkillDecision.DecisionType.PASS_TURN);
    }, before: static game => game.Battle = game.Battle! with { Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI) });

    /// <summary>The relay's time goes on while a slow computer draws, and a player who trusts a clock that lags behind loses the battle.</summary>
    [Fact]
    public void A_turn_lasts_no_longer_on_a_slow_computer() => screen.Play(player =>
    {
        // This test never connects to the relay, so a reported disconnection must not interfere
        // with the battle.
        player.Game.Relay.OnDisconnected = null;
        var scene = player.Fight;
        // Each time it is the turn of the other player, that one passes.
        player.WaitFor(() =>
        {
            if (scene.Live!.IsWaiting) scene.Battle.Choose(Choice.Pass(scene.Battle.GetNowTurnFighter()!));
            return scene.Panel.IsOpen;
        });
        // The count is also the index of the next choice: after three choices, the next one is at
        // index 3.
        var choices = scene.Battle.Choices.Count;
        // Each update stands for a whole second, like a computer that draws one picture per
        // second. After 27 seconds nothing may have been chosen, and after 32 the turn must have
        // been passed.
        for (var second = 0; second < 27; second++) player.Game.Update(1);
        Assert.Equal(choices, scene.Battle.Choices.Count);
        for (var second = 0; second < 5; second++) player.Game.Update(1);
        Assert.Equal(SkillDecision.DecisionType.PASS_TURN, scene.Battle.Choices[choices].Type);
    }, scene: "Play", before: static game => Join(game, playerNo: 1));

    [Fact]
    public void Blows_take_no_longer_on_a_slow_computer() => screen.Play(player =>
    {
        player.Game.Relay.OnDisconnected = null;
        var battle = player.Fight.Battle;
        battle.player1.SetAutoBattle(true);
        battle.player2.SetAutoBattle(true);
        player.WaitFor(() => battle.Choices.Count == 1);
        var seconds = 0;
        // Counts the updates of one second for five more choices, from the first to the sixth.
        // Between 5 and 30 seconds means one to six seconds for each on average.
        for (; battle.Choices.Count < 6; seconds++) player.Game.Update(1);
        Assert.InRange(seconds, 5, 30);
    }, scene: "Play", before: static game => Join(game, playerNo: 1));

    [Fact]
    public void A_lost_connection_in_the_middle_of_a_blow_isnt_called_a_defeat() => screen.Play(player =>
    {
        player.Game.Relay.OnDisconnected = null;
        var scene = player.Fight;
        scene.Battle.player1.SetAutoBattle(true);
        scene.Battle.player2.SetAutoBattle(true);
        // With more than 0.3 seconds until the blow lands, the connection is certain to be lost
        // before it does.
        player.WaitFor(() => scene.World.UntilLanding > .3f);
        scene.Live!.LoseConnection();
        player.Wait(1.5f);
        player.Picture("live lost in a blow");
        Assert.True(player.Sees("CUT OFF") && player.Sees("The connection was lost."));
    }, scene: "Play", before: static game => Join(game, playerNo: 1));

    [Fact]
    public async Task Without_a_server_a_lost_connection_isnt_called_a_defeat()
    {
        // The test has a server of its own, because it stops it in the middle of the battle.
        var server = await LocalServer.Start();
        screen.Play(player =>
        {
            player.SignIn();
            using var rival = new Rival(player);
            var scene = Meet(player, rival, "PVPResult");
            player.WaitFor(() => Goes(rival, scene.Panel.IsOpen));
            player.WaitFor(server.DisposeAsync().AsTask());
            // The rival isn't advanced any more, so the player's game has to notice the loss by
            // itself.
            player.WaitFor(() => scene.Battle.gameEnd);
            player.WaitForScene("PVPResult");
            player.WaitFor(() => player.Sees("If it has stopped, nobody has lost."));
            player.Picture("live server gone", after: 1);
            Assert.True(player.Sees("CUT OFF"));
            Assert.False(player.Sees("DEFEAT"));
        }, server: server.Address.ToString());
    }

    [Fact]
    public async Task A_victory_without_a_fight_says_why_it_brings_nothing()
    {
        await using var server = await LocalServer.Start();
        screen.Play(player =>
        {
            player.SignIn();
            using var rival = new Rival(player);
            var scene = Meet(player, rival, "PVPResult");
            player.WaitFor(() => Goes(rival, scene.Panel.IsOpen));
            // The player does nothing until the other one leaves.
            server.Time.Pass(100);
            // The rival leaves by a message while the player hasn't made a single move, so the
            // victory comes without rewards.
            rival.Player.Relay.SendLeave();
            player.WaitForScene("PVPResult");
            player.WaitFor(() => player.Sees("No rewards"));
            player.Picture("live won without a fight", after: 1);
            Assert.True(player.Sees("before there was a fight"));
        }, server: server.Address.ToString());
    }

    [Fact]
    public void Spectators_see_both_names_and_only_reported_pings() => screen.Play(player =>
    {
        var (scene, relay) = (player.Fight, player.Game.Relay);
        relay.OnDisconnected = null;
        player.WaitFor(() => scene.Battle.IsWaitingForChoice);
        player.Picture("live watched");
        Assert.True(player.Sees("Riko") && player.Sees("Kasumi"));
        // Side 1 is Riko and side 2 is Kasumi, as set up in Join.
        player.WaitFor(() => player.Sees(scene.Battle.GetNowTurnFighter()!.side == 1 ? "Riko is choosing …" : "Kasumi is choosing …"));
        player.Click("Network");
        Assert.False(player.Sees(" MS"));
        // The first player passes, and reports how slow its connection is.
        var fighter = scene.Battle.GetNowTurnFighter()!;
        var move = new MoveMessage
        {
            method = RelayMethod.Move,
            playerNo = fighter.side,
            pingCount = 250,
            decision = new() { actionType = PlayerAction.ActionType.PASS_TURN, choice = new() { number = 0, fighter = fighter.ID } },
        };
        // The move is written as JSON and parsed again, then given to the handler of the running
        // battle as if the relay had delivered it.
        relay.OnWebSocketMessageReceived!(Message.Parse(GameJson.Write(move))!);
        player.Wait(.2f);
        player.Picture("live watched lines");
        Assert.True(player.Sees("250 MS"));
        Assert.Single(scene.Battle.Choices);
    }, scene: "Play", before: Watch);

    /// <summary>
    /// Number 0 belongs to neither side, so the game only watches.
    /// </summary>
    static void Watch(GameHost game) => Join(game, playerNo: 0);

    /// <summary>
    /// Turns a prepared stage into a live battle, so Prepare has to come first. The seed is fixed,
    /// and the battle and its live data share the same lists of fighters.
    /// </summary>
    static void Join(GameHost game, int playerNo)
    {
        BattleScreenTests.Prepare(game, "STG001_3");
        // The remainder plus one keeps the class between 1 and 8: IDs 11 to 14 give 4 to 7, and 21
        // to 24 give 6, 7, 8 and 1. No ID occurs in both teams.
        MatchData Named(string name, int firstId) =>
            new() { player_name = name, fighters = [.. Enumerable.Range(firstId, 4).Select(static id => Fighter.Create((Fighter.Class)(id % 8 + 1), id, 6))] };
        var (first, second) = (Named("Riko", 11), Named("", 21));
        // Without a name of its own, the player is called like the account.
        second.username = "Kasumi";
        game.Battle = game.Battle! with
        {
            Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_HUMAN),
            Team = first.fighters,
            Opponents = second.fighters,
            Live = new("", playerNo, Seed: 1, first, second),
        };
    }

    [Fact]
    public void The_player_wins_when_the_opponent_disconnects() => screen.Play(player =>
    {
        player.SignIn();
        // Declared without using, because disposing of the rival is the event under test.
        var rival = new Rival(player);
        var scene = Meet(player, rival);
        // A player who never chooses anything doesn't win by waiting.
        scene.Battle.player2.SetAutoBattle(true);
        player.WaitFor(() =>
        {
            if (!scene.Live!.IsWaiting) player.Wait(1);
            // Looks for a real move of the player, who is on side 2, in the rival's copy of the
            // battle. Once it is there, the relay has passed it on.
            return Goes(rival, rival.Player.Battle!.Choices.Any(choice => choice.Type != SkillDecision.DecisionType.PASS_TURN
                && rival.Player.Battle.GetCharacterByID(choice.Fighter)?.side == 2));
        });
        // Still undecided here, so the end that follows comes from the disconnection.
        Assert.False(scene.Battle.gameEnd);
        rival.Dispose();
        player.WaitFor(() => scene.Battle.gameEnd);
        player.Wait(1);
        player.Picture("live left alone");
        player.WaitForScene("Lobby");
        player.WaitFor(player.Game.LastBattle!.Answered);
        Assert.Equal((true, 3), (player.Game.LastBattle.Result.isPassed, player.Game.LastBattle.Rewards!.pvp_score));
    });
}
