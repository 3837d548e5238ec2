using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using System.Net.Http.Headers;
using System.Text.Json;
using Dorvane.Rules.Messages;

namespace DV;

/// <summary>The request client: one request out, its answer back as a record.</summary>
public sealed class ZadurUrurArudav(HttpMessageHandler? handler = null) : IDisposable
{
    readonly HttpClient _http = new(handler ?? SecondTryHandler.OverNetwork());

    /// <summary>Changes whose answer never came, and their numbers. Whoever asks for the same again gets that answer, and pays once.</summary>
    readonly ConcurrentDictionary<string, string> _unanswered = [];

    /// <summary>Ends with a <see cref="RequestFailedException"/> unless the server has done what was asked. Asked for a text, it gives the answer as it came.</summary>
    /// <param name="authorization">The whole value of the header; null sends none.</param>
    /// <param name="isChange">It mustn't happen twice, so the server is told its number.</param>
    public async Task<T> Send<T>(HttpMethod method, string url, object? body, string? authorization, bool isChange = false) where T : class
    {
        // Queries can hold an e-mail address, and bodies a password: neither belongs in a log.
        Trace.WriteLine($"HTTP {method}: {url.Split('?')[0]}");
        using var request = new HttpRequestMessage(method, url);
        var content = body is null ? [] : JsonSerializer.SerializeToUtf8Bytes(body, GameJson.Options);
        request.Content = new ByteArrayContent(content);
        request.Content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
        request.Headers.Accept.Add(new MediaTypeWithQualityHeaderValue("application/json"));
        // Partners get values that are no scheme and token, and a player who is not signed in an empty token.
        if (authorization is not null) request.Headers.TryAddWithoutValidation("Authorization", authorization);

        // Answers are read beside the game's own thread; the caller goes on where it was.
        var (status, text) = await (isChange ? Change(request, content) : Exchange(request)).ConfigureAwait(false);
        if ((int)status >= 400) throw Refused((int)status, GameJson.TryRead<CommonResponse>(text));
        if (typeof(T) == typeof(string)) return (T)(object)text;
        var reply = GameJson.TryRead<T>(text) ?? throw new RequestFailedException((int)status, "The server's answer could not be read.");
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
            // Higher ones can come from a proxy that has lost the server's answer.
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
            throw new RequestFailedException(0, "The server can't be reached. Please try again in a moment.");
        }
    }

    static RequestFailedException Refused(int code, BaseResponse? reply) =>
        new(code, reply?.error ?? reply?.responseMsg ?? $"The server answered with status {code}.");

    public void Dispose() => _http.Dispose();
}
