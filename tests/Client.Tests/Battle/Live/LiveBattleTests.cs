/*
 * Runs whole battles between two simulated games and a relay, and checks that all sides agree on
 * the result. LivePlay owns the clock, the network and the players, and nothing moves unless a
 * test calls Run, Rest or Step. Run stops as soon as both games are over, while Rest always lets
 * the given time pass, so Rest follows wherever late messages still have to arrive. Agreement is
 * checked by comparing the texts of LivePlay.Describe and the winner that the relay names.
 */
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tests.Battle.Live;

public sealed class LiveBattleTests
{
    /// <summary>
    /// Four hours of simulated time in seconds, or 144,000 steps of 0.1 seconds. A battle that
    /// isn't over by then counts as hanging.
    /// </summary>
    const float Hours = 4 * 3600;

    /// <summary>For a thousand of these battles, run `dotnet run -c Release --project benchmarks -- live`.</summary>
    [Theory]
    [InlineData(false, 5)]
    [InlineData(true, 25)]
    public void Both_players_and_the_relay_see_the_same_battle_on_any_network(bool isBadNetwork, int battles) => Parallel.For(0, battles, seed =>
    {
        // The seed decides the teams and the chances of the network, so the seed in a failure
        // message is enough to repeat that battle.
        var play = new LivePlay((ulong)seed, isBadNetwork);
        play.Run(Hours);
        Assert.True(play.IsOver, $"Seed {seed} hangs: {play}");
        Assert.Equal(LivePlay.Describe(play.One.Battle!), LivePlay.Describe(play.Two.Battle!));
        play.Rest(30);
        // HasWon is seen from player one's side, so false means that the relay has to name player
        // 2.
        Assert.Equal(play.One.Battle!.HasWon ? 1 : 2, play.Winner);
    });

    [Fact]
    public void A_battle_goes_on_when_connections_are_cut() => Parallel.For(0, 10, seed =>
    {
        var cut = new LivePlay((ulong)seed, isBadNetwork: false);
        // Starting at the seed varies who is cut first: seed 0 cuts 1, 2, 1 and so on, seed 1
        // begins with 2. At 7.3 seconds between cuts, the limit of 1000 allows about two hours.
        for (var cuts = seed; !cut.IsOver; cuts++)
        {
            Assert.True(cuts < 1000, $"Seed {seed} hangs: {cut}");
            cut.Run(7.3f);
            cut.Network.Cut(1 + cuts % 2);
        }
        Assert.Equal(("", ""), (cut.One.Live!.Reason, cut.Two.Live!.Reason));
        Assert.Equal(LivePlay.Describe(cut.One.Battle!), LivePlay.Describe(cut.Two.Battle!));
        cut.Rest(30);
        Assert.Equal(cut.One.Battle!.HasWon ? 1 : 2, cut.Winner);
    });

    [Theory]
    [InlineData("falls asleep")]
    [InlineData("gives up")]
    [InlineData("pulls the plug")]
    [InlineData("claims victory and falls asleep")]
    [InlineData("makes a move of its own invention")]
    public void A_player_who_stops_playing_loses(string what)
    {
        var play = new LivePlay(1, isBadNetwork: false);
        play.Rest(60);
        var (one, two, watcher) = (play.One, play.Two, play.AddWatcher());
        play.Rest(1);
        // "falls asleep" matches none of these conditions, so that player only stops moving. The
        // others do one thing first.
        if (what == "gives up") one.Live!.GiveUp();
        if (what == "pulls the plug") one.Relay.DisconnectWebSocket();
        if (what.StartsWith("claims")) one.Relay.SendGameEnd(isVictory: true);
        if (what.StartsWith("makes"))
        {
            while (!one.IsAsked) play.Step();
            var battle = one.Battle!;
            // The number, the fighter and the moment fit the turn that is due. Only the skill and
            // its targets, the whole other team, are made up.
            one.Relay.SendMove(new()
            {
                skillUse = "SKI_ENE011_001_SP",
                choice = new()
                {
                    number = battle.Choices.Count,
                    fighter = battle.GetNowTurnFighter()!.ID,
                    targets = [.. battle.player2.fighterList.Select(fighter => fighter.ID)],
                },
            }, isPenalty: false);
        }
        // This has to come after the actions above, since waiting to be asked needs a player who
        // is awake.
        one.IsAsleep = true;
        // Each step lasts 0.1 seconds, so time follows the simulated clock. The other player has
        // to be released within two minutes.
        for (var time = 0f; !two.Battle!.gameEnd; time += .1f)
        {
            Assert.True(time < 120, $"Nobody ends it: {play}");
            play.Step();
        }
        play.Rest(120);
        Assert.Equal((2, false, 2), (play.Winner, two.Battle.HasWon, watcher.Relay.playerWinner));
        // A player who has disconnected itself isn't checked for its own view of the end.
        if (what != "pulls the plug") Assert.True(one.Battle is { gameEnd: true, HasWon: false });
    }

    [Fact]
    public void Losing_the_connection_while_waiting_loses_the_battle_and_says_why()
    {
        var play = new LivePlay(1, isBadNetwork: false);
        play.Rest(60);
        while (!play.One.Live!.IsWaiting) play.Step();
        // No message can get through from here on, so the game has to end the battle and name the
        // reason by itself.
        play.Network.IsDead = true;
        play.Rest(120);
        Assert.True(play.One.Battle is { gameEnd: true, HasWon: false });
        Assert.Equal("The connection was lost.", play.One.Live.Reason);
    }

    [Fact]
    public void The_connection_counts_as_stalled_until_the_relay_answers_again()
    {
        var play = new LivePlay(1, isBadNetwork: false);
        play.Rest(30);
        Assert.False(play.One.Relay.IsStalled);
        play.Network.IsDead = true;
        // 14 seconds of silence are enough to count as stalled, and 11 seconds after the network
        // is back the mark has to be gone.
        play.Rest(14);
        Assert.True(play.One.Relay.IsStalled);
        play.Network.IsDead = false;
        play.Rest(11);
        Assert.False(play.One.Relay.IsStalled);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(90)]
    public void Spectators_see_the_whole_battle_even_if_they_join_late(float late)
    {
        var play = new LivePlay(2, isBadNetwork: false);
        play.Rest(late);
        var watcher = play.AddWatcher();
        play.Run(Hours);
        // Run looks only at the two players. The spectator may be behind them and gets ten more
        // minutes to catch up.
        play.Rest(600);
        // The description lists every turn since the start, so someone who joins after 90 seconds
        // must have received the earlier ones too.
        Assert.Equal(LivePlay.Describe(play.One.Battle!), LivePlay.Describe(watcher.Battle!));
        Assert.Equal(play.Winner, watcher.Relay.playerWinner);
    }

    [Fact]
    public void Leaving_before_the_relay_has_answered_opens_no_new_connection()
    {
        var play = new LivePlay(1, isBadNetwork: false);
        var player = play.AddStranger();
        play.Rest(1);
        player.SendLeave();
        player.DisconnectWebSocket();
        // Leaves ten seconds in which a client that tries to reconnect would show itself.
        play.Rest(10);
        Assert.False(player.isWSConnected());
    }

    [Fact]
    public void Messages_of_outsiders_dont_change_a_battle()
    {
        // Both plays have the same seed and so the same teams. The undisturbed one supplies the
        // result that the other has to match.
        var (honest, troubled) = (new LivePlay(3, isBadNetwork: false), new LivePlay(3, isBadNetwork: false));
        honest.Run(Hours);

        var stranger = troubled.AddStranger();
        for (var step = 0; !troubled.IsOver; step++)
        {
            Assert.True(step < Hours * 10);
            troubled.Step();
            // Strikes every 5 seconds at most, and only while the second game waits for a choice,
            // when a forged move could be taken for the real one.
            if (step % 50 != 0 || troubled.Two.Battle is not { IsWaitingForChoice: true } battle) continue;
            // A client outside the battle pretends to be each of the players.
            stranger.gameId = troubled.One.Relay.gameId;
            foreach (var claimed in (int[])[1, 2])
            {
                stranger.SetPlayerNo(claimed);
                var pass = Choice.Pass(battle.GetNowTurnFighter()!);
                // The pass carries the right number and fighter for this turn, so its content
                // alone doesn't give it away.
                stranger.SendMove(new()
                {
                    actionType = PlayerAction.ActionType.PASS_TURN,
                    choice = new() { number = battle.Choices.Count, fighter = pass.Fighter },
                }, isPenalty: false);
                stranger.SendGameEnd(isVictory: false);
                stranger.SendLeave();
            }
            stranger.SendTimeoutPing();
        }
        Assert.Equal(LivePlay.Describe(honest.One.Battle!), LivePlay.Describe(troubled.One.Battle!));
        Assert.Equal(honest.Winner, troubled.Winner);
    }
}
