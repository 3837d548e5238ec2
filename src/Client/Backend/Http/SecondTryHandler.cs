using System.Net;
using Dorvane.Rules.Messages;

namespace DV;

/// <summary>
/// Repeats a request once on a new connection if the first one breaks or stays silent. After a computer has slept or changed its network,
/// its old connections are dead without any sign of it. Only requests that can't take effect twice are repeated.
/// </summary>
/// <param name="line">The handler that sends the requests.</param>
/// <param name="patience">The timeout of the first try, 10 s by default. The second one gets three times as long, because the server may be busy.</param>
public sealed class SecondTryHandler(HttpMessageHandler line, TimeSpan? patience = null) : DelegatingHandler(line)
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    /// <summary>Shorter than the first timeout: when that has passed, the other dead connections are already closed.</summary>
    static readonly TimeSpan LongestIdle = TimeSpan.FromSeconds(7);

    /// <summary>A busy server turns some new connections away at once. Another try gets in sooner than waiting would.</summary>
    const int MostKnocks = 8;
    static readonly TimeSpan BetweenKnocks = TimeSpan.FromSeconds(.1);

    readonly TimeSpan _patience = patience ?? Patience;

    public static SecondTryHandler OverNetwork() =>
        new(new SocketsHttpHandler { UseCookies = false, Proxy = new OutwardProxy(), PooledConnectionIdleTimeout = LongestIdle, AutomaticDecompression = DecompressionMethods.GZip });

    /// <summary>A server where too many ask at once does nothing for some, and says so. The latest request gets in first, so these ask again.</summary>
    const int MostAsked = 5;

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        for (var asked = 1; ; asked++)
        {
            var answer = await Ask(request, stop);
            if (answer.StatusCode != HttpStatusCode.ServiceUnavailable || asked == MostAsked) return answer;
            answer.Dispose();
            await Task.Delay(BetweenKnocks, stop);
        }
    }

    async Task<HttpResponseMessage> Ask(HttpRequestMessage request, CancellationToken stop)
    {
        if (request.Method == HttpMethod.Post && !request.Headers.Contains(RequestHeaders.ChangeNumber)) return await base.SendAsync(request, stop);
        try
        {
            return await Knock(request, _patience, stop);
        }
        catch (Exception fault) when (fault is HttpRequestException or OperationCanceledException && !stop.IsCancellationRequested)
        {
            return await Knock(request, 3 * _patience, stop);
        }
    }

    async Task<HttpResponseMessage> Knock(HttpRequestMessage request, TimeSpan patience, CancellationToken stop)
    {
        for (var knock = 1; ; knock++)
        {
            try
            {
                return await Try(request, patience, stop);
            }
            catch (HttpRequestException fault) when (fault.InnerException is IOException && knock < MostKnocks)
            {
                await Task.Delay(BetweenKnocks, stop);
            }
        }
    }

    async Task<HttpResponseMessage> Try(HttpRequestMessage request, TimeSpan patience, CancellationToken stop)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(stop);
        end.CancelAfter(patience);
        return await base.SendAsync(request, end.Token);
    }
}
