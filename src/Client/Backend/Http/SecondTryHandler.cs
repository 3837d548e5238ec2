using Dorvane.Rules.Messages;

namespace DV;

/// <summary>
/// Asks once more, on a new connection, when the first one is cut or stays silent. After a computer has slept, or has changed its network,
/// its old connections are dead without knowing it. Only what can't happen twice is asked again.
/// </summary>
/// <param name="line">The network.</param>
/// <param name="patience">For the first try; the second one has three times as much, as the server may have much to do. 10 s unless it is given.</param>
public sealed class SecondTryHandler(HttpMessageHandler line, TimeSpan? patience = null) : DelegatingHandler(line)
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    /// <summary>Whoever has waited in vain on one dead connection finds none of the others any more.</summary>
    static readonly TimeSpan LongestIdle = TimeSpan.FromSeconds(7);

    readonly TimeSpan _patience = patience ?? Patience;

    public static SecondTryHandler OverNetwork() =>
        new(new SocketsHttpHandler { UseCookies = false, Proxy = new OutwardProxy(), PooledConnectionIdleTimeout = LongestIdle });

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        if (request.Method == HttpMethod.Post && !request.Headers.Contains(RequestHeaders.ChangeNumber)) return await base.SendAsync(request, stop);
        try
        {
            return await Try(request, _patience, stop);
        }
        catch (Exception fault) when (fault is HttpRequestException or OperationCanceledException && !stop.IsCancellationRequested)
        {
            return await Try(request, 3 * _patience, stop);
        }
    }

    async Task<HttpResponseMessage> Try(HttpRequestMessage request, TimeSpan patience, CancellationToken stop)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(stop);
        end.CancelAfter(patience);
        return await base.SendAsync(request, end.Token);
    }
}
