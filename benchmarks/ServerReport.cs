using System.Diagnostics;
using System.Net;
using System.Net.Http.Json;
using System.Net.Sockets;
using System.Text;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Server;
using Dorvane.Server.Tests;

namespace Dorvane.Benchmarks;

/// <summary>Measures a separate server process with 50 players, also during an attack.</summary>
static class ServerReport
{
    const int Players = 50, Purchases = 60, Kills = 20, LongestPause = 400;
    const int Price = 40, Money = 2500, PlastersAtFirst = 3;
    static readonly TimeSpan ReadingTime = TimeSpan.FromSeconds(5);

    public static async Task Print()
    {
        var folder = Directory.CreateTempSubdirectory("dorvane").FullName;
        using (var server = await Start(folder))
        {
            var players = await SignIn(server, "player", Players);
            Console.WriteLine($"{Environment.ProcessorCount} cores, load {Load()} before the measurement");
            await Buy(players, 2);
            Console.WriteLine($"reads          {await Read(players):N0} a second");
            Describe("purchases", await Buy(players, Purchases / 4, LongestPause));
            Describe("… in a row", await Buy(players, Purchases / 4));
            using var stop = new CancellationTokenSource();
            var attack = Attack(server, stop.Token);
            Describe("under attack", await Buy(players, Purchases / 4, LongestPause));
            Describe("… in a row", await Buy(players, Purchases / 5));
            Console.WriteLine($"reads          {await Read(players):N0} a second under attack");
            await stop.CancelAsync();
            Console.WriteLine($"               the attacker made {await attack:N0} requests meanwhile; load {Load()} at the end");
            await server.Kill();
        }
        await KillOften(folder);
        Directory.Delete(folder, recursive: true);
        await AttackReport.Print();
    }

    public static string Load() => File.Exists("/proc/loadavg") ? File.ReadAllText("/proc/loadavg").Split(' ')[0] : "unknown";

    static void Describe(string what, List<double> waits)
    {
        waits.Sort();
        Console.WriteLine(
            $"{what,-14} half within {waits[waits.Count / 2]:0.0} ms, 95 of 100 within {waits[waits.Count * 95 / 100]:0.0} ms, all within {waits[^1]:0.0} ms");
    }

    /// <summary>All players buy things one after the other, with random pauses.</summary>
    public static async Task<List<double>> Buy(List<HttpClient> players, int purchases, int longestPause = 0)
    {
        var waits = await Task.WhenAll(players.Select(async player =>
        {
            var own = new List<double>();
            for (var i = 0; i < purchases; i++)
            {
                if (longestPause > 0) await Task.Delay(Random.Shared.Next(longestPause));
                var start = Stopwatch.GetTimestamp();
                (await player.PostAsJsonAsync("item-shop/purchase", new PurchaseRequest("3201", 1))).EnsureSuccessStatusCode();
                own.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
            return own;
        }));
        return [.. waits.SelectMany(own => own)];
    }

    static async Task<double> Read(List<HttpClient> players)
    {
        var start = Stopwatch.GetTimestamp();
        var reads = await Task.WhenAll(players.Select(async player =>
        {
            var own = 0;
            for (; Stopwatch.GetElapsedTime(start) < ReadingTime; own++) await player.GetStringAsync("game/user/wallet");
            return own;
        }));
        return reads.Sum() / Stopwatch.GetElapsedTime(start).TotalSeconds;
    }

    /// <summary>Wrong passwords, many purchases and long lists, and endless pictures and texts, all at the same time.</summary>
    static async Task<int> Attack(ServerProcess server, CancellationToken stop)
    {
        var attacker = (await SignIn(server.Address, static _ => "attacker".PadRight(40, '.'), 1, 100, static _ => AttackReport.Attacker))[0];
        var text = Encoding.UTF8.GetBytes(GameJson.Write(new CustomSkillRequest(1, new string('x', 5_000_000))));
        Func<int, Task<HttpResponseMessage>>[] weapons =
        [
            i => attacker.PostAsJsonAsync("authen", new LoginRequest("victim" + i % 7, i.ToString().PadLeft(64, 'a')), stop),
            _ => attacker.PostAsJsonAsync("item-shop/purchase", new PurchaseRequest("3001", 1), stop),
            _ => attacker.GetAsync("pvp/leaderboard", stop),
            i => attacker.GetAsync($"/fighters/{1 + i % 8}/{1001 + i % 5000}/sheet.png", stop),
            _ => attacker.PostAsync("fighter/update-custom-skill", new ByteArrayContent(text) { Headers = { ContentType = new("application/json") } }, stop),
        ];
        var made = 0;
        await Task.WhenAll(weapons.SelectMany(weapon => Enumerable.Range(0, 10).Select(async _ =>
        {
            while (!stop.IsCancellationRequested)
                try
                {
                    using var reply = await weapon(Interlocked.Increment(ref made));
                }
                catch (Exception fault) when (fault is HttpRequestException or OperationCanceledException)
                {
                    // The server has closed the connection.
                }
        })));
        return made;
    }

    /// <summary>Kills the server again and again. Every confirmed purchase must still be there, and the money must match the items.</summary>
    static async Task KillOften(string folder)
    {
        var (told, lost, wrong) = (0, 0, 0);
        for (var kill = 0; kill < Kills; kill++)
        {
            var bought = new int[20];
            using (var server = await Start(folder))
            {
                var players = await SignIn(server, $"kill {kill}", bought.Length);
                var shopping = Task.WhenAll(players.Select(async (player, index) =>
                {
                    try
                    {
                        while (bought[index] < Purchases && (await player.PostAsJsonAsync("item-shop/purchase", new PurchaseRequest("3201", 1))).IsSuccessStatusCode)
                            bought[index]++;
                    }
                    catch (HttpRequestException)
                    {
                        // The server was killed, as intended.
                    }
                }));
                while (bought.Sum() < 40 * (1 + kill % 10)) await Task.Delay(1);
                await server.Kill();
                await shopping;
            }
            using var again = await Start(folder);
            foreach (var (index, player) in (await SignIn(again, $"kill {kill}", bought.Length)).Index())
            {
                var money = (await player.GetFromJsonAsync<Wallet>("game/user/wallet", GameJson.Options))!.qel;
                var plasters = (await player.GetFromJsonAsync<ItemsResponse>("game/user/inventory/item",
                    GameJson.Options))!.items.Find(item => item.item_id == 139)!.amount!.Value;
                var stored = (plasters - PlastersAtFirst) / 3;
                if (stored < bought[index]) lost++;
                if (money != Money - Price * stored) wrong++;
            }
            told += bought.Sum();
            await again.Kill();
        }
        Console.WriteLine($"{Kills} kills       {told:N0} purchases were acknowledged, {lost} players lost one, {wrong} have a sum that is wrong");
    }

    public static Task<List<HttpClient>> SignIn(ServerProcess server, string name, int players) =>
        SignIn(server.Address, i => $"{name} {i}".PadRight(40, '.'), players, 1, Home);

    /// <summary>Every player has a different local address.</summary>
    static IPAddress Home(int player) => new([127, 0, 1, (byte)(1 + player)]);

    /// <param name="key">The key of each player's device.</param>
    /// <param name="home">The address of each player.</param>
    public static async Task<List<HttpClient>> SignIn(Uri server, Func<int, string> key, int players, int connections, Func<int, IPAddress> home)
    {
        var all = new List<HttpClient>();
        for (var i = 0; i < players; i++)
        {
            var http = new HttpClient(From(home(i), connections)) { BaseAddress = new(server, "api/") };
            var reply = await http.PostAsJsonAsync("authen", new TokenLoginRequest("", "", key(i)));
            http.DefaultRequestHeaders.Authorization = new("Bearer", (await reply.Content.ReadFromJsonAsync<LoginResponse>(GameJson.Options))!.access_token);
            all.Add(http);
        }
        return all;
    }

    public static SocketsHttpHandler From(IPAddress address, int connections) => new()
    {
        MaxConnectionsPerServer = connections,
        UseProxy = false,
        ConnectCallback = async (server, stop) =>
        {
            var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            socket.Bind(new IPEndPoint(address, 0));
            await socket.ConnectAsync(IPAddress.Loopback, server.DnsEndPoint.Port, stop);
            return new NetworkStream(socket, ownsSocket: true);
        },
    };

    public sealed record ServerProcess(Process Process, Uri Address) : IDisposable
    {
        public Task Kill()
        {
            Process.Kill();
            return Process.WaitForExitAsync();
        }

        public void Dispose()
        {
            if (!Process.HasExited) Process.Kill();
            Process.Dispose();
        }
    }

    /// <param name="program">Another build of the server, for comparison.</param>
    /// <param name="options">Additional options of the server.</param>
    public static async Task<ServerProcess> Start(string folder, string? program = null, params string[] options)
    {
        // Avoids delays by this program itself.
        ThreadPool.SetMinThreads(8 * Environment.ProcessorCount, Environment.ProcessorCount);
        var process = Process.Start(
            new ProcessStartInfo("dotnet", [program ?? typeof(GameServer).Assembly.Location, "--data", folder, "--port", "0", .. options]) { RedirectStandardOutput = true })!;
        var address = await process.ReadAddress();
        // The output must be read, because the server would stop once its log has filled the pipe.
        _ = process.StandardOutput.ReadToEndAsync();
        return new(process, address);
    }
}
