using Dorvane.Rules.Messages;

namespace DV;

/// <summary>Base class for lists of requests. Adds the server's address and the player's token.</summary>
public abstract class BaseApiRepository(IGameSession session, ServerConfig config, ZadurUrurArudav client)
{
    protected IGameSession Session { get; } = session;
    protected ServerConfig Config { get; } = config;

    protected Task<T> Get<T>(string path) where T : class => Send<T>(HttpMethod.Get, Config.baseUrl + path, null, Bearer);
    protected Task<T> Post<T>(string path, object body) where T : class => Change<T>(HttpMethod.Post, path, body);
    protected Task<T> Put<T>(string path, object body) where T : class => Change<T>(HttpMethod.Put, path, body);

    /// <summary>For changes: if the answer is lost and the player tries again, the change is still made only once.</summary>
    protected Task<T> Change<T>(HttpMethod method, string path, object? body) where T : class =>
        Send<T>(method, Config.baseUrl + path, body, Bearer, isChange: true);

    /// <summary>For reports that aren't repeated when they fail.</summary>
    protected Task<T> Tell<T>(string path, object body) where T : class => Send<T>(HttpMethod.Post, Config.baseUrl + path, body, Bearer);

    /// <summary>For requests that need no signed-in player, or go to a partner.</summary>
    protected async Task<T> Send<T>(HttpMethod method, string url, object? body = null, string? authorization = null, bool isChange = false) where T : class
    {
        var reply = await client.Send<T>(method, url, body, authorization, isChange).ConfigureAwait(false);
        foreach (var fighter in (reply as IBringsFighters)?.Fighters ?? []) fighter.FindPictures(Config.assetHost, Config.cardStorage);
        return reply;
    }

    string Bearer => "Bearer " + Session.accessToken;
}
