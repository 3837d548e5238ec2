/*
 * Measures live battles in two separate ways. Fight plays simulated pairs in parallel and compares
 * the result of both sides with the relay's. Crowd starts a server and connects Visitors over web
 * sockets, with two accounts taking turns. After the start message each Visitor works out the
 * coming turns with Foresee, so during the measurement it only sends passes by a timetable. The
 * sender puts the time of a move into the shared Departures, and the partner's Hear takes it from
 * there to get the delay, which works because both run in this process.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net.WebSockets;
using System.Text;
using Dorvane.Client.Tests.Battle.Live;
using Dorvane.Engine;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Server;
using Dorvane.Server.Tests;
using DV;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Benchmarks;

/// <summary>Tests whether live battles end the same way for both players on a bad network, and how many players one relay can handle.</summary>
static class LiveReport
{
    /// <summary>Simulates a network that loses a tenth of all messages, doubles another tenth, and delays and reorders the rest by up to three seconds.</summary>
    public static void Fight(int battles)
    {
        var (hung, differ, late, moves, done) = (0, 0, 0, 0, 0);
        var watch = Stopwatch.StartNew();
        Parallel.For(0, battles, new ParallelOptions { MaxDegreeOfParallelism = 4 }, seed =>
        {
            var play = new LivePlay((ulong)seed, isBadNetwork: true);
            play.Run(4 * 3600);
            if (!play.IsOver) Report(ref hung, $"{seed} hangs: {play}");
            else
            {
                play.Rest(60);
                if (play.One.Live!.Reason.Length + play.Two.Live!.Reason.Length > 0) Interlocked.Increment(ref late);
                Interlocked.Add(ref moves, play.One.Battle!.Choices.Count);
                var (one, two) = (LivePlay.Describe(play.One.Battle!), LivePlay.Describe(play.Two.Battle!));
                // The relay names the winner as 1 or 2, while a battle only knows whether its own
                // side has won. If player one has lost, HasWon is false and the relay must say 2.
                if (one != two || play.Winner != (play.One.Battle!.HasWon ? 1 : 2)) Report(ref differ, $"{seed} differs: {one}\n{two}\nrelay: {play.Winner}");
            }
            // The increment returns a different number to each thread, so each hundredth battle is
            // reported once, though done may have grown by the time it is printed.
            if (Interlocked.Increment(ref done) % 100 == 0) Console.WriteLine($"{done} battles, {watch.Elapsed.TotalSeconds:0} s");
        });
        Console.WriteLine($"{battles} battles: {hung} hung, {differ} ended differently for the two sides or the relay; {late} were decided by the clock; {moves / battles} moves on average");

        static void Report(ref int count, string what)
        {
            Interlocked.Increment(ref count);
            Console.WriteLine(what);
        }
    }

    /// <summary>
    /// A visitor's own moves are Pause seconds apart if the turns alternate, so one turn lasts half
    /// of that, 2.5 seconds, and 12 turns fill the 30 seconds.
    /// </summary>
    const int Seconds = 30, Pause = 5;

    /// <summary>Runs this many players on this computer, in pairs, each with a move every five seconds.</summary>
    public static async Task Crowd(int players)
    {
        var folder = Directory.CreateTempSubdirectory("dorvane").FullName;
        await using (var server = await GameServer.StartAsync(new() { DataFolder = folder }))
        {
            var config = new ServerConfig(server.Address);
            var tokens = new[] { await SignIn(config, folder, 'a'), await SignIn(config, folder, 'b') };
            var crowd = new List<Visitor>();
            for (var i = 0; i < players; i++)
            {
                crowd.Add(await Visitor.Connect(config.webSocketURL, tokens[i % 2]));
                // The next two only enter the queue when these two have found each other.
                if (i % 2 == 1) await Task.WhenAll(crowd[i - 1].Started, crowd[i].Started).WaitAsync(TimeSpan.FromSeconds(20));
            }
            Console.WriteLine($"{players} players are in battle");

            var processor = Process.GetCurrentProcess().TotalProcessorTime;
            using var end = new CancellationTokenSource(TimeSpan.FromSeconds(Seconds));
            // Spreads the pairs over one turn, so that they don't all send at once. Both members
            // of a pair get the same delay: with 100 players, visitors 98 and 99 wait 49 * 5 *
            // 1000 / 100 = 2450 ms.
            await Task.WhenAll(crowd.Select((visitor, i) => visitor.Play(i / 2 * Pause * 1000 / players, end.Token)));
            // The last moves may still be on their way; this gives the listeners time to add them
            // to Delays before it is read below.
            await Task.Delay(1000);
            processor = Process.GetCurrentProcess().TotalProcessorTime - processor;

            var delays = crowd.SelectMany(visitor => visitor.Delays).Order().ToList();
            var (sent, lost) = (crowd.Sum(visitor => visitor.Sent), crowd.Count(visitor => !visitor.IsOpen));
            Console.WriteLine($"{sent} moves sent, {delays.Count} arrived, {lost} connections lost");
            // The list is sorted, so an index is a rank: of 1200 delays, index 600 gives the
            // median and 1188 the bound for 99 of 100.
            Console.WriteLine($"from player to player: median {delays[delays.Count / 2]:0.0} ms, 99 of 100 within {delays[delays.Count * 99 / 100]:0.0} ms, longest {delays[^1]:0.0} ms");
            Console.WriteLine($"processor time of server and players together: {processor.TotalSeconds / Seconds:0.00} cores");
            foreach (var visitor in crowd) visitor.Dispose();
        }
        Directory.Delete(folder, recursive: true);
    }

    static async Task<string> SignIn(ServerConfig config, string folder, char key)
    {
        // Each key has its own settings path in the folder, so the two accounts don't mix. The
        // token is a plain string and outlives these services.
        await using var game = new ServiceCollection().InstallBindings().AddSingleton<ISavedSettings>(new SavedSettings(Path.Combine(folder, key.ToString())))
            .AddSingleton(config).BuildServiceProvider();
        await game.GetRequiredService<IUserUseCase>().LogInWithToken(new(TokenProvider.Provider.ELIXIR, new string(key, 64)));
        return game.GetRequiredService<IGameSession>().accessToken;
    }

    /// <summary>When each move was sent.</summary>
    static readonly ConcurrentDictionary<(string Game, int Number), long> Departures = new();

    /// <summary>The order of turns in a battle in which both players always pass.</summary>
    public static List<(int Player, string Fighter)> Foresee(Game game, StartMessage start, int most)
    {
        var battle = new PlayCore(new()
        {
            Seed = (ulong)start.seed,
            Content = GameContent.BuiltIn,
            Team = game.clients[0].userData!.fighters,
            Opponents = game.clients[1].userData!.fighters,
            Stage = StageLibrary.Create($"STG{start.stageId:000}_1"),
            Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_HUMAN),
        });
        var turns = new List<(int, string)>();
        while (turns.Count < most && !battle.Run(1))
        {
            if (!battle.IsWaitingForChoice) continue;
            var fighter = battle.GetNowTurnFighter()!;
            turns.Add((fighter.side, fighter.ID));
            // The visitors will pass too, so the same choice here keeps the foretold order in line
            // with the battle on the relay.
            battle.Choose(Choice.Pass(fighter));
        }
        return turns;
    }

    /// <summary>The message for passing a turn.</summary>
    public static MoveRequest Pass(Game game, int player, int number, string fighter)
    {
        var action = new PlayerAction { actionType = PlayerAction.ActionType.PASS_TURN, choice = new() { number = number, fighter = fighter } };
        return new(game.id, player, action, "", 0, 0, 10_000 + number, null, false);
    }

    /// <summary>A connection that behaves like the game.</summary>
    sealed class Visitor : IDisposable
    {
        readonly ClientWebSocket _socket = new();
        readonly TaskCompletionSource _started = new();
        string _id = "";
        Game _game = new();
        int _number;
        List<(int Player, string Fighter)> _turns = [];

        public Task Started => _started.Task;
        public List<double> Delays { get; } = [];
        public int Sent { get; private set; }
        public bool IsOpen => _socket.State == WebSocketState.Open;

        public static async Task<Visitor> Connect(string address, string token)
        {
            var visitor = new Visitor();
            visitor._socket.Options.SetRequestHeader("Authorization", "Bearer " + token);
            visitor._socket.Options.Proxy = new OutwardProxy();
            await visitor._socket.ConnectAsync(new(address), default);
            // Listening starts before the request for a match, so that no answer is missed. It
            // isn't awaited, because it goes on until the socket has no more messages.
            _ = visitor.Listen();
            await visitor.Send(new QuickMatchRequest("prod", 10_000, "", 1, new(), ""));
            return visitor;
        }

        /// <summary>
        /// A ClientWebSocket allows one send at a time. Hear sends only at the match, before Play
        /// begins, and Play awaits each move, so these sends don't overlap.
        /// </summary>
        Task Send<T>(T message) => _socket.SendAsync(Encoding.UTF8.GetBytes(GameJson.Write(message)), WebSocketMessageType.Text, true, default);

        async Task Listen()
        {
            var buffer = new byte[512 * 1024];
            while (await _socket.ReadMessage(buffer) is { } text)
            {
                await Hear(Message.Parse(text)!);
                // After the start only short messages are expected, so each visitor gives up its
                // 512 KB, which would add up in a large crowd.
                if (_started.Task.IsCompleted && buffer.Length > 8192) buffer = new byte[8192];
            }
        }

        async Task Hear(Message message)
        {
            switch (message.method)
            {
                case RelayMethod.Connect:
                    _id = message.clientId;
                    break;
                case RelayMethod.Matched:
                    _game = message.Read<CreateResultMessage>()!.game;
                    _number = _game.clients.Find(client => client.clientId == _id)!.playerNo;
                    await Send(new ReadyRequest(_game.id, _number, true, _id));
                    break;
                case RelayMethod.Start:
                    // The turns must be known before Started completes, because Play reads them
                    // once the crowd is complete.
                    _turns = Foresee(_game, message.Read<StartMessage>()!, 2 * Seconds / Pause);
                    _started.TrySetResult();
                    break;
                // A visitor ignores its own moves if they come back, so a delay is that from one
                // player to the other.
                case RelayMethod.Move when message.Read<MoveMessage>() is { } move && move.playerNo != _number:
                    Delays.Add(Stopwatch.GetElapsedTime(Departures[(_game.id, move.decision!.choice!.number)]).TotalMilliseconds);
                    break;
            }
        }

        public async Task Play(int first, CancellationToken end)
        {
            try
            {
                await Task.Delay(first, end);
                // Both visitors go through the same list and count its turns from 0, so they agree
                // on the number of a move without asking each other.
                foreach (var (number, (player, fighter)) in _turns.Index())
                {
                    if (player == _number)
                    {
                        // Stored before the message leaves, because the partner's lookup throws if
                        // the key isn't there yet.
                        Departures[(_game.id, number)] = Stopwatch.GetTimestamp();
                        await Send(Pass(_game, _number, number, fighter));
                        Sent++;
                    }
                    // Waits 2500 ms after the partner's turns as well, which keeps the two in step
                    // by the clock and not by the moves received.
                    await Task.Delay(Pause * 500, end);
                }
            }
            catch (OperationCanceledException)
            {
                // The time is up.
            }
        }

        public void Dispose() => _socket.Dispose();
    }
}
