using System.Diagnostics;
using System.Net;
using System.Net.Http.Json;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Server.Tests;

namespace Dorvane.Benchmarks;

/// <summary>The load of ordinary play on a server: every player fights a stage every two minutes, and buys something after every second one.</summary>
static class PlayersReport
{
    const int Seconds = 60, SecondsOfBattle = 120, SignInsAtOnce = 16;

    static int _requests;

    /// <param name="program">Another build of the server, for comparison.</param>
    public static async Task Print(int players, string? program)
    {
        var folder = Directory.CreateTempSubdirectory("dorvane").FullName;
        using (var server = await ServerReport.Start(folder, program))
        {
            using var http = new HttpClient(ServerReport.From(IPAddress.Loopback, connections: 500)) { BaseAddress = new(server.Address, "api/") };
            // Only the players who start a new battle during the measurement.
            var those = Enumerable.Range(0, players * Seconds / SecondsOfBattle).Select(number => new Player(http, number)).ToList();
            await Parallel.ForEachAsync(those, new ParallelOptions { MaxDegreeOfParallelism = SignInsAtOnce }, static async (player, _) => await player.SignIn());
            // The server doesn't accept a victory in less time.
            await Task.Delay(TimeSpan.FromSeconds(Seconds));

            // The first round is a warm-up: the server compiles its code while it runs for the first time.
            await PlayInTurn(those);
            _requests = 0;
            var (load, processor, start) = (ServerReport.Load(), server.Process.TotalProcessorTime, Stopwatch.GetTimestamp());
            var waits = await PlayInTurn(those);
            var time = Stopwatch.GetElapsedTime(start);
            server.Process.Refresh();
            processor = server.Process.TotalProcessorTime - processor;
            Console.WriteLine($"{players:N0} players in ordinary play make {_requests / time.TotalSeconds:N0} requests a second and take {processor / time:0.00} cores; "
                + $"a purchase: half within {waits[waits.Count / 2]:0.0} ms, 99 of 100 within {waits[waits.Count * 99 / 100]:0.0} ms; load {load}");
            await server.Kill();
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Lets the players end their battles one after the other. Returns how long the purchases have taken, in milliseconds, the shortest first.</summary>
    static async Task<List<double>> PlayInTurn(List<Player> players)
    {
        var (began, playing) = (Stopwatch.GetTimestamp(), new List<Task<double?>>());
        foreach (var (number, player) in players.Index())
        {
            var due = TimeSpan.FromSeconds((double)number * Seconds / players.Count) - Stopwatch.GetElapsedTime(began);
            if (due > TimeSpan.Zero) await Task.Delay(due);
            playing.Add(player.Play());
        }
        return [.. (await Task.WhenAll(playing)).OfType<double>().Order()];
    }

    sealed class Player(HttpClient http, int number)
    {
        string? _token;
        int _id;
        List<int> _team = [];
        Fight? _battle;

        public async Task SignIn()
        {
            _token = (await Ask<LoginResponse>(HttpMethod.Post, "authen", new TokenLoginRequest("", "", $"player {number}".PadRight(40, '.')))).access_token;
            _id = (await Ask<UserInfo>(HttpMethod.Get, "game/user")).userId;
            _team = [.. (await Ask<FightersResponse>(HttpMethod.Get, $"game/user/inventory/{_id}")).fighters.Select(static fighter => fighter.fighter_id)];
            await Start();
        }

        async Task Start()
        {
            var start = new GameStartRequest(1, "STG001_1", 0, 0, 0, "", fighters: _team);
            _battle = Fight.Play(start, await Ask<GameStartResponse>(HttpMethod.Post, "game/gamestart", Reports.Seal(start)));
            await ReportSteps(2, 9);
        }

        /// <summary>Sends the requests from the end of a battle to the start of the next one. Returns how long a purchase has taken, in milliseconds, if there was one.</summary>
        public async Task<double?> Play()
        {
            await ReportSteps(4, 10);
            await Ask<GameEndResponse>(HttpMethod.Post, "game/gameend", _battle!.Report);
            await ReportSteps(13, 14);
            await Ask<UserStatusResponse>(HttpMethod.Get, "game/user/status");
            await Ask<Wallet>(HttpMethod.Get, "game/user/wallet");
            await Ask<ItemsResponse>(HttpMethod.Get, "game/user/inventory/item");
            await Ask<FightersResponse>(HttpMethod.Get, $"game/user/inventory/{_id}");
            await Ask<FramesResponse>(HttpMethod.Get, "frame");
            await Ask<LeaderboardResponse>(HttpMethod.Get, "game/score-board?stage_id=STG001_1");
            double? wait = number % 2 > 0 ? await Buy() : null;
            await Start();
            return wait;
        }

        async Task<double> Buy()
        {
            await Ask<ProductsResponse>(HttpMethod.Get, "item-shop/listing");
            var began = Stopwatch.GetTimestamp();
            await Ask<PurchaseResponse>(HttpMethod.Post, "item-shop/purchase", new PurchaseRequest("3201", 1));
            return Stopwatch.GetElapsedTime(began).TotalMilliseconds;
        }

        async Task ReportSteps(params int[] quests)
        {
            foreach (var quest in quests) await Ask<CommonResponse>(HttpMethod.Post, "quest/complete", new QuestProgressRequest(quest, 1));
        }

        async Task<T> Ask<T>(HttpMethod method, string address, object? body = null)
        {
            using var request = new HttpRequestMessage(method, address) { Content = body is null ? null : JsonContent.Create(body) };
            // Gives every player another address, like a proxy.
            request.Headers.Add("X-Forwarded-For", $"10.{number >> 16}.{number >> 8 & 255}.{number & 255}");
            if (method == HttpMethod.Post) request.Headers.Add(RequestHeaders.ChangeNumber, Guid.NewGuid().ToString("N"));
            if (_token is not null) request.Headers.Authorization = new("Bearer", _token);
            using var reply = await http.SendAsync(request);
            Interlocked.Increment(ref _requests);
            var text = await reply.Content.ReadAsStringAsync();
            return reply.IsSuccessStatusCode ? GameJson.Read<T>(text)! : throw new HttpRequestException($"{address}: {text}");
        }
    }
}
