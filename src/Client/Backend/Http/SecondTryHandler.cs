using System.Net;
using Dorvane.Rules.Messages;

namespace DV;

/// <summary>
/// Repeats a request on a new connection if the first one breaks or stays silent. After a computer has slept or changed its network,
/// its old connections are dead without any sign of it. Only requests that can't take effect twice are repeated, and those for which a busy server has done nothing.
/// </summary>
/// <param name="line">The handler that sends the requests.</param>
/// <param name="patience">The timeout of the first try, 10 s by default. The others get three times as long together, because the server may be busy.</param>
public sealed class SecondTryHandler(HttpMessageHandler line, TimeSpan? patience = null) : DelegatingHandler(line)
{
    const int MostTries = 8;

    static readonly TimeSpan BetweenTries = TimeSpan.FromSeconds(.1);

    /// <summary>Shorter than the first timeout: when that has passed, the other dead connections are already closed.</summary>
    static readonly TimeSpan LongestIdle = TimeSpan.FromSeconds(7);

    readonly TimeSpan _patience = patience ?? TimeSpan.FromSeconds(10);

    public static SecondTryHandler OverNetwork() =>
        new(new SocketsHttpHandler { UseCookies = false, Proxy = new OutwardProxy(), PooledConnectionIdleTimeout = LongestIdle, AutomaticDecompression = DecompressionMethods.GZip });

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        var isRepeatable = request.Method != HttpMethod.Post || request.Headers.Contains(RequestHeaders.ChangeNumber);
        using var end = CancellationTokenSource.CreateLinkedTokenSource(stop);
        if (isRepeatable) end.CancelAfter(4 * _patience);
        for (var tries = 1; ; tries++)
        {
            using var silence = CancellationTokenSource.CreateLinkedTokenSource(end.Token);
            if (isRepeatable && tries == 1) silence.CancelAfter(_patience);
            try
            {
                var answer = await base.SendAsync(request, silence.Token);
                if (answer.StatusCode != HttpStatusCode.ServiceUnavailable || tries == MostTries) return answer;
                answer.Dispose();
            }
            catch (Exception fault) when (fault is HttpRequestException or OperationCanceledException && isRepeatable && tries < MostTries && !end.IsCancellationRequested)
            {
                // The next try gets a new connection.
            }
            await Task.Delay(BetweenTries, stop);
        }
    }
}
