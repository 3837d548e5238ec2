using DV;

namespace Dorvane.Client.Startup;

/// <summary>Finds out whether there is a way to the server at all.</summary>
public sealed class NetworkManager(GameHost game)
{
    static readonly HttpClient Client = new() { Timeout = TimeSpan.FromSeconds(8) };

    /// <summary>Each call asks anew and answers its own caller.</summary>
    public async void CheckInternet(Action onDisconnected)
    {
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Head, game.Backend.Get<ServerConfig>().connectivityProbeUrl);
            using var answer = await Client.SendAsync(request);
            if (answer.IsSuccessStatusCode) return;
        }
        catch (Exception failure) when (failure is HttpRequestException or TaskCanceledException)
        {
        }
        onDisconnected();
    }
}
