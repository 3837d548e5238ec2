/*
 * Gives each test a server of its own, with a temporary data folder, which several clients can use
 * at once. xUnit makes a new instance per test, calls InitializeAsync before it and DisposeAsync
 * after it. Enter gives a signed-in client, while Say and Begin work on raw connections to leave
 * answers unread or bodies unsent.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Dorvane.Rules.Messages;

namespace Dorvane.Server.Tests;

/// <summary>Starts a server for several players anew for each test.</summary>
public abstract class SharedServer : IAsyncLifetime
{
    protected const int MostConnections = 20;
    protected static readonly TimeSpan Patience = TimeSpan.FromMinutes(2);

    /// <summary>
    /// Outlives Restart, so the next server finds the data of the last.
    /// </summary>
    protected readonly string _folder = Directory.CreateTempSubdirectory("dorvane").FullName;
    readonly List<TcpClient> _slow = [];
    protected GameServer _server = null!;

    public Task InitializeAsync() => Start(MostConnections);

    protected async Task Start(int mostConnections, TimeProvider? time = null) => _server = await GameServer.StartAsync(
        new ServerOptions { DataFolder = _folder, IsShared = true, MostConnections = mostConnections, Time = time ?? TimeProvider.System });

    /// <summary>Restarts the server, by default with as many connections as a public one.</summary>
    protected async Task Restart(int mostConnections = 5000, TimeProvider? time = null)
    {
        // The old server has to end before another opens the same folder. Clients made earlier
        // keep its address.
        await _server.DisposeAsync();
        await Start(mostConnections, time);
    }

    public async Task DisposeAsync()
    {
        // Connections close first, then the server, and the folder goes last, when the server no
        // longer uses it.
        foreach (var line in _slow) line.Dispose();
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
    }

    protected HttpClient Connect() => new() { BaseAddress = new Uri(_server.Address, "api/"), Timeout = Patience };

    /// <summary>
    /// The key is repeated 40 times as the token, so the same character signs in with the same
    /// token.
    /// </summary>
    protected static async Task<string> SignIn(HttpClient http, char key) =>
        (await http.Ask<LoginResponse>("authen", new TokenLoginRequest("", "", new string(key, 40)))).access_token;

    protected async Task<HttpClient> Enter(char key)
    {
        var http = Connect();
        http.DefaultRequestHeaders.Authorization = new("Bearer", await SignIn(http, key));
        return http;
    }

    /// <summary>Opens a connection and sends a text without reading the answer.</summary>
    protected async Task<NetworkStream> Say(string text)
    {
        // The small buffer fills soon when nobody reads, so a long answer gets stuck.
        var line = new TcpClient { ReceiveBufferSize = 1024 };
        _slow.Add(line);
        await line.ConnectAsync(IPAddress.Loopback, _server.Address.Port);
        await line.GetStream().WriteAsync(Encoding.ASCII.GetBytes(text));
        return line.GetStream();
    }

    /// <summary>Begins a request and returns when the server wants to read its body.</summary>
    protected async Task<NetworkStream> Begin(string address, int length, string token = "")
    {
        var authorization = token.Length > 0 ? $"Authorization: Bearer {token}\r\n" : "";
        var line = await Say(
            $"POST /api/{address} HTTP/1.1\r\nHost: a\r\nContent-Type: application/json\r\nContent-Length: {length}\r\n{authorization}Expect: 100-continue\r\n\r\n");
        // Reads just these twelve bytes. The rest of the interim answer stays in the stream, and
        // the caller still has to send the body.
        var answer = new byte["HTTP/1.1 100".Length];
        await line.ReadExactlyAsync(answer).AsTask().WaitAsync(Patience);
        Assert.Equal("HTTP/1.1 100", Encoding.ASCII.GetString(answer));
        return line;
    }
}
