using System.Net.Http.Json;
using System.Net.WebSockets;
using System.Text;
using Dorvane.Rules.Messages;

namespace Dorvane.Server.Tests;

/// <summary>Asks the server as the game does, and reads its answers.</summary>
static class Requests
{
    /// <summary>Signs in the player with this key, like a new device.</summary>
    public static Task<HttpClient> SignIn(this GameServer server, char key) => SignIn(server.Address, new string(key, 40));

    public static async Task<HttpClient> SignIn(Uri server, string key)
    {
        var http = new HttpClient { BaseAddress = new Uri(server, "api/") };
        http.DefaultRequestHeaders.Authorization = new("Bearer", (await http.Ask<LoginResponse>("authen", new TokenLoginRequest("", "", key))).access_token);
        return http;
    }

    public static async Task<T> Get<T>(this HttpClient http, string address) => await (await http.GetAsync(address)).Read<T>();

    public static async Task<T> Ask<T>(this HttpClient http, string address, object body) => await (await http.PostAsJsonAsync(address, body)).Read<T>();

    public static async Task<T> Read<T>(this HttpResponseMessage reply) => GameJson.Read<T>(await reply.Content.ReadAsStringAsync())!;

    /// <summary>The next whole message from the relay; null when it has closed the connection.</summary>
    public static async Task<string?> ReadMessage(this WebSocket line, byte[] buffer, CancellationToken stop = default)
    {
        var length = 0;
        ValueWebSocketReceiveResult part;
        do length += (part = await line.ReceiveAsync(buffer.AsMemory(length), stop)).Count;
        while (!part.EndOfMessage);
        return part.MessageType == WebSocketMessageType.Close ? null : Encoding.UTF8.GetString(buffer, 0, length);
    }
}
