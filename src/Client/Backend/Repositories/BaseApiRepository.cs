namespace DV;

/// <summary>Base of the lists of requests: it knows the server's address and who is signed in.</summary>
public abstract class BaseApiRepository(IGameSession session, ServerConfig config, ZadurUrurArudav client)
{
    protected IGameSession Session { get; } = session;
    protected ServerConfig Config { get; } = config;

    protected Task<T> Get<T>(string path) where T : class => Send<T>(HttpMethod.Get, Config.baseUrl + path, null, Bearer);
    protected Task<T> Post<T>(string path, object body) where T : class => Change<T>(HttpMethod.Post, path, body);
    protected Task<T> Put<T>(string path, object body) where T : class => Change<T>(HttpMethod.Put, path, body);

    /// <summary>When the answer is lost and the player asks again, it still happens once.</summary>
    protected Task<T> Change<T>(HttpMethod method, string path, object? body) where T : class =>
        Send<T>(method, Config.baseUrl + path, body, Bearer, isChange: true);

    /// <summary>Says something that nobody asks for again.</summary>
    protected Task<T> Tell<T>(string path, object body) where T : class => Send<T>(HttpMethod.Post, Config.baseUrl + path, body, Bearer);

    /// <summary>A request that needs no signed-in player, or goes to a partner.</summary>
    protected Task<T> Send<T>(HttpMethod method, string url, object? body = null, string? authorization = null, bool isChange = false) where T : class =>
        client.Send<T>(method, url, body, authorization, isChange);

    string Bearer => "Bearer " + Session.accessToken;
}
