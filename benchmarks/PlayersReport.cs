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

    /// <param name="program">Another build of the server, for comparison.</param>
    public static async Task Print(int players, string? program)
    {
        var folder = Directory.CreateTempSubdirectory("dorvane").FullName;
        using (var server = await ServerReport.Start(folder, program))
        {
            using var http = new HttpClient(ServerReport.From(IPAddress.Loopback, connections: 500)) { BaseAddress = new(server.Address, "api/") };
            var requests = 0;
            // Only the players who start a new battle during the measurement.
            var those = players * Seconds / SecondsOfBattle;
            var (tokens, ids, teams, battles) = (new string[those], new int[those], new List<int>[those], new Fight[those]);
            await Parallel.ForAsync(0, those, new ParallelOptions { MaxDegreeOfParallelism = SignInsAtOnce }, async (number, _) =>
            {
                tokens[number] = (await Ask<LoginResponse>(number, HttpMethod.Post, "authen", new TokenLoginRequest("", "", $"player {number}".PadRight(40, '.')))).access_token;
                ids[number] = (await Ask<UserInfo>(number, HttpMethod.Get, "game/user")).userId;
                teams[number] = [.. (await Ask<FightersResponse>(number, HttpMethod.Get, $"game/user/inventory/{ids[number]}")).fighters.Select(static fighter => fighter.fighter_id)];
                await Start(number);
            });
            // The server doesn't accept a victory in less time.
            await Task.Delay(TimeSpan.FromSeconds(Seconds));

            var waits = new List<double>();
            // The first round is a warm-up: the server compiles its code while it runs for the first time.
            await PlayInTurn();
            waits.Clear();
            requests = 0;
            var (load, processor, start) = (ServerReport.Load(), server.Process.TotalProcessorTime, Stopwatch.GetTimestamp());
            await PlayInTurn();
            var time = Stopwatch.GetElapsedTime(start);
            server.Process.Refresh();
            processor = server.Process.TotalProcessorTime - processor;
            waits.Sort();
            Console.WriteLine($"{players:N0} players in ordinary play make {requests / time.TotalSeconds:N0} requests a second and take {processor / time:0.00} cores; "
                + $"a purchase: half within {waits[waits.Count / 2]:0.0} ms, 99 of 100 within {waits[waits.Count * 99 / 100]:0.0} ms; load {load}");
            await server.Kill();

            async Task PlayInTurn()
            {
                var (began, playing) = (Stopwatch.GetTimestamp(), new List<Task>());
                for (var number = 0; number < those; number++)
                {
                    var due = TimeSpan.FromSeconds((double)number * Seconds / those) - Stopwatch.GetElapsedTime(began);
                    if (due > TimeSpan.Zero) await Task.Delay(due);
                    playing.Add(Play(number));
                }
                await Task.WhenAll(playing);
            }

            async Task Start(int number)
            {
                var start = new GameStartRequest(1, "STG001_1", 0, 0, 0, "", fighters: teams[number]);
                battles[number] = Fight.Play(start, await Ask<GameStartResponse>(number, HttpMethod.Post, "game/gamestart", Reports.Seal(start)));
                foreach (var quest in (int[])[2, 9]) await Ask<CommonResponse>(number, HttpMethod.Post, "quest/complete", new QuestProgressRequest(quest, 1));
            }

            // The requests from the end of a battle to the start of the next one.
            async Task Play(int number)
            {
                foreach (var quest in (int[])[4, 10]) await Ask<CommonResponse>(number, HttpMethod.Post, "quest/complete", new QuestProgressRequest(quest, 1));
                await Ask<GameEndResponse>(number, HttpMethod.Post, "game/gameend", battles[number].Report);
                foreach (var quest in (int[])[13, 14]) await Ask<CommonResponse>(number, HttpMethod.Post, "quest/complete", new QuestProgressRequest(quest, 1));
                await Ask<UserStatusResponse>(number, HttpMethod.Get, "game/user/status");
                await Ask<Wallet>(number, HttpMethod.Get, "game/user/wallet");
                await Ask<ItemsResponse>(number, HttpMethod.Get, "game/user/inventory/item");
                await Ask<FightersResponse>(number, HttpMethod.Get, $"game/user/inventory/{ids[number]}");
                await Ask<FramesResponse>(number, HttpMethod.Get, "frame");
                await Ask<LeaderboardResponse>(number, HttpMethod.Get, "game/score-board?stage_id=STG001_1");
                if (number % 2 > 0)
                {
                    await Ask<ProductsResponse>(number, HttpMethod.Get, "item-shop/listing");
                    var began = Stopwatch.GetTimestamp();
                    await Ask<PurchaseResponse>(number, HttpMethod.Post, "item-shop/purchase", new PurchaseRequest("3201", 1));
                    lock (waits) waits.Add(Stopwatch.GetElapsedTime(began).TotalMilliseconds);
                }
                await Start(number);
            }

            async Task<T> Ask<T>(int number, HttpMethod method, string address, object? body = null)
            {
                using var request = new HttpRequestMessage(method, address) { Content = body is null ? null : JsonContent.Create(body) };
                // Gives every player another address, like a proxy.
                request.Headers.Add("X-Forwarded-For", $"10.{number >> 16}.{number >> 8 & 255}.{number & 255}");
                if (method == HttpMethod.Post) request.Headers.Add(RequestHeaders.ChangeNumber, Guid.NewGuid().ToString("N"));
                if (tokens[number] is { } token) request.Headers.Authorization = new("Bearer", token);
                using var reply = await http.SendAsync(request);
                Interlocked.Increment(ref requests);
                var text = await reply.Content.ReadAsStringAsync();
                return reply.IsSuccessStatusCode ? GameJson.Read<T>(text)! : throw new HttpRequestException($"{address}: {text}");
            }
        }
        Directory.Delete(folder, recursive: true);
    }
}
