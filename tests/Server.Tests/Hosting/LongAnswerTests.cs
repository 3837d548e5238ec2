using System.Net;
using System.Net.Sockets;
using System.Text;
using Dapper;
using Dorvane.Rules.Messages;
using Dorvane.Server.Hosting;
using Microsoft.Data.Sqlite;

namespace Dorvane.Server.Tests.Hosting;

/// <summary>Long answers, and clients that don't read them, on a server for several players.</summary>
public sealed class LongAnswerTests : SharedServer
{
    [Fact]
    public async Task Unread_pictures_dont_delay_other_pictures()
    {
        using var http = await Enter('a');
        var fighters = (await http.Get<MatchListResponse>("pvp/find-match-list")).opponent_list.SelectMany(opponent => opponent.fighters).ToList();
        var unread = await Say(string.Concat(Enumerable.Repeat($"GET {new Uri(fighters[0].fighter_sheet_url!).AbsolutePath} HTTP/1.1\r\nHost: a\r\n\r\n", 200)));
        await unread.ReadExactlyAsync(new byte[10]).AsTask().WaitAsync(Patience);
        // After the last picture, everything that fits into the network buffers has been sent.
        foreach (var fighter in fighters) Assert.True((await http.GetAsync(fighter.image)).IsSuccessStatusCode);
    }

    /// <summary>All players share the server's internet connection.</summary>
    [Fact]
    public async Task Constant_downloads_of_pictures_are_slowed_down()
    {
        await Restart();
        using var greedy = Connect();
        greedy.DefaultRequestHeaders.Add("X-Forwarded-For", "10.0.0.1");
        var sheet = (await greedy.Get<FightersResponse>("/temp-api/getmercenary.json")).fighters[0].fighter_sheet_url;
        var all = Fetch(greedy, 1000);
        using var other = Connect();
        await Fetch(other, 20);
        Assert.False(all.IsCompleted);
        greedy.CancelPendingRequests();
        Assert.NotNull(await Record.ExceptionAsync(() => all));

        Task Fetch(HttpClient http, int pictures) => Task.WhenAll(Enumerable.Range(0, pictures).Select(_ => http.GetByteArrayAsync(sheet)));
    }

    /// <summary>Answers are paid by their length. One that is sent in pieces doesn't tell it, and could fill the server's internet connection.</summary>
    [Fact]
    public async Task Long_answers_tell_their_length()
    {
        using var http = await Enter('a');
        foreach (var address in _server.Endpoints.Where(static one => one.RoutePattern.Parameters.Count == 0).Select(static one => "/" + one.RoutePattern.RawText!.TrimStart('/')).Distinct())
        {
            using var reply = await http.GetAsync(address);
            if (reply.Headers.TransferEncodingChunked == true) Assert.True((await reply.Content.ReadAsByteArrayAsync()).Length < Limits.BytesPerTurn, address);
        }
    }

    /// <summary>They would fill the memory. Clients that read go on as usual, also at the same address.</summary>
    [Theory]
    [InlineData(6, 1, 18_000_000)]
    // Each from an address of its own: all addresses together can have ten times as much as one.
    [InlineData(60, 60, 18_000_000)]
    // Short enough for the system's network buffers, which would then have no room for other answers.
    [InlineData(100, 1, 1_200_000)]
    public async Task Connections_with_long_unread_answers_are_closed(int answers, int addresses, int length)
    {
        await Restart();
        using var http = await Enter('a');
        var tokens = new List<string>();
        for (var player = 0; player < answers; player++) tokens.Add(await SignIn(http, (char)('A' + player)));
        using (var file = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False")) file.Execute($"UPDATE user SET profile_image = hex(zeroblob({length / 2}))");
        var lines = new List<NetworkStream>();
        foreach (var (number, token) in tokens.Index())
            lines.Add(await Say($"GET /api/game/user HTTP/1.1\r\nHost: a\r\nAuthorization: Bearer {token}\r\nX-Forwarded-For: 10.0.0.{number % addresses}\r\n\r\n"));
        await Task.WhenAll(lines.Select(ReadBeginning));
        Assert.Equal(HttpStatusCode.OK, (await http.GetAsync("game/user")).StatusCode);
        // Writing fails on the connections that the server has closed.
        for (var tries = 0; tries < 100 && lines.TrueForAll(CanWrite); tries++) await Task.Delay(100);
        Assert.InRange(lines.Count(CanWrite), answers * 4 / 5, answers - 1);

        static async Task ReadBeginning(NetworkStream line)
        {
            try
            {
                await line.ReadExactlyAsync(new byte[10]);
            }
            catch (IOException)
            {
                // The server has closed this one already.
            }
        }

        static bool CanWrite(NetworkStream line)
        {
            try
            {
                // The first letter of another request, for which the server waits.
                line.WriteByte((byte)'G');
                return true;
            }
            catch (IOException)
            {
                return false;
            }
        }
    }

    /// <summary>Serializing a long answer takes a processor too. It has to happen within the player's turn, so before the first part is sent.</summary>
    [Fact]
    public async Task A_long_answer_is_complete_before_it_is_sent()
    {
        using var http = await Enter('a');
        using var reply = await http.GetAsync("pvp/leaderboard", HttpCompletionOption.ResponseHeadersRead);
        Assert.InRange(reply.Content.Headers.ContentLength ?? 0, 100_000, int.MaxValue);
    }

    /// <summary>Requests that are sent before the last one is answered. Otherwise they could fill the server's memory.</summary>
    [Fact]
    public async Task Pipelined_requests_dont_fill_the_servers_memory()
    {
        await Restart();
        var text = Encoding.ASCII.GetBytes(string.Concat(Enumerable.Repeat("GET /servertime HTTP/1.1\r\nHost: a\r\n\r\n", 50_000)));
        var before = GC.GetTotalMemory(forceFullCollection: true);
        for (var line = 0; line < 200; line++) _ = (await Say("")).WriteAsync(text).AsTask();
        await Task.Delay(2000);
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, long.MinValue, 100_000_000);
    }
}
