using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Http.Headers;
using System.Text.Json;
using Dorvane.Rules.Messages;

namespace DV;

/// <summary>The HTTP client for all requests. Sends and receives records as JSON.</summary>
public sealed class ZadurUrurArudav(HttpMessageHandler? handler = null) : IDisposable
{
    readonly HttpClient _http = new(handler ?? SecondTryHandler.OverNetwork());

    /// <summary>Numbers of changes whose answers were lost. Repeating the same request reuses its number, so the server carries out the change, and charges for it, only once.</summary>
    readonly ConcurrentDictionary<string, string> _unanswered = [];

    /// <summary>Throws a <see cref="RequestFailedException"/> unless the server has done what was asked. If <typeparamref name="T"/> is string, returns the unparsed answer.</summary>
    /// <param name="authorization">The complete value of the header; null for none.</param>
    /// <param name="isChange">Whether the request must not take effect twice. It then gets a number by which the server recognises repetitions.</param>
    public async Task<T> Send<T>(HttpMethod method, string url, object? body, string? authorization, bool isChange = false) where T : class
    {
        // Queries can contain an e-mail address and bodies a password, which don't belong in a log.
        Trace.WriteLine($"HTTP {method}: {url.Split('?')[0]}");
        using var request = new HttpRequestMessage(method, url);
        var content = body is null ? [] : JsonSerializer.SerializeToUtf8Bytes(body, GameJson.Options);
        request.Content = new ByteArrayContent(content);
        request.Content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
        request.Headers.Accept.Add(new MediaTypeWithQualityHeaderValue("application/json"));
        // Not validated, because partners expect values without a scheme, and the token is empty before sign-in.
        if (authorization is not null) request.Headers.TryAddWithoutValidation("Authorization", authorization);

        // Reads the answer outside the game thread; the caller still continues on its own thread.
        var (status, text) = await (isChange ? Change(request, content) : Exchange(request)).ConfigureAwait(false);
        if ((int)status >= 400) throw Refused((int)status, GameJson.TryRead<CommonResponse>(text));
        if (typeof(T) == typeof(string)) return (T)(object)text;
        var reply = GameJson.TryRead<T>(text) ?? throw new RequestFailedException((int)status, "Couldn't understand the server's answer.");
        if (reply is BaseResponse { responseCode: not (null or BaseResponse.Good) } refusal) throw Refused(refusal.responseCode.Value, refusal);
        return reply;
    }

    async Task<(HttpStatusCode Status, string Text)> Change(HttpRequestMessage request, byte[] content)
    {
        var what = $"{request.Method} {request.RequestUri} {Convert.ToBase64String(content)}";
        if (!_unanswered.TryRemove(what, out var number)) number = Guid.NewGuid().ToString("N");
        request.Headers.Add(RequestHeaders.ChangeNumber, number);
        var isAnswered = false;
        try
        {
            var answer = await Exchange(request).ConfigureAwait(false);
            // Errors from 500 on can come from a proxy that has lost the server's answer.
            isAnswered = answer.Status < HttpStatusCode.InternalServerError;
            return answer;
        }
        finally
        {
            if (!isAnswered) _unanswered[what] = number;
        }
    }

    async Task<(HttpStatusCode Status, string Text)> Exchange(HttpRequestMessage request)
    {
        try
        {
            using var response = await _http.SendAsync(request).ConfigureAwait(false);
            return (response.StatusCode, await response.Content.ReadAsStringAsync().ConfigureAwait(false));
        }
        catch (Exception fault) when (fault is HttpRequestException or OperationCanceledException)
        {
            Trace.TraceWarning(fault.Message);
            throw new RequestFailedException(0, "Can't reach the server. Please try again in a moment.");
        }
    }

    static RequestFailedException Refused(int code, BaseResponse? reply) =>
        new(code, ((string?[])[reply?.error, reply?.responseMsg]).FirstOrDefault(static reason => reason?.Length > 0) ?? $"The server answered with status {code}.");

    public void Dispose() => _http.Dispose();
}
