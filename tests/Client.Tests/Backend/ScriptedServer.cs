/*
 * Replaces the network for tests: an HttpMessageHandler records each request and then looks up the
 * scripted answer by path. A test calls Answers or AnswersLate, gets a client from Connect, and
 * reads Asked or Bodies afterwards. Answers can also be exchanged between requests.
 * SettingsInMemory replaces the saved settings, and Screen collects what a use case reports.
 */
using System.Net;
using System.Text;
using Dorvane.Engine;
using DV;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Client.Tests.Backend;

/// <summary>Gives the answers that a test has defined, also late or wrong ones, and records the requests.</summary>
sealed class ScriptedServer : HttpMessageHandler
{
    /// <summary>
    /// The key is the path without its query. A later script for the same path replaces the earlier
    /// one.
    /// </summary>
    readonly Dictionary<string, Func<Task<(int Status, string Body)>>> _answers = [];

    /// <summary>All requests with method, address, authorization and body.</summary>
    public List<string> Asked { get; } = [];

    /// <summary>The last request body for each path.</summary>
    public Dictionary<string, string> Bodies { get; } = [];

    public ScriptedServer Answers(string path, string body, int status = 200)
    {
        _answers[path] = () => Task.FromResult((status, body));
        return this;
    }

    /// <summary>Answers when the test completes the returned task.</summary>
    public TaskCompletionSource<string> AnswersLate(string path)
    {
        var answer = new TaskCompletionSource<string>();
        // The request stays open until the test sets a result; an exception set instead reaches
        // the client as a failed request.
        _answers[path] = async () => (200, await answer.Task);
        return answer;
    }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        var path = request.RequestUri!.AbsolutePath;
        var authorization = request.Headers.TryGetValues("Authorization", out var values) ? values.Single() : "nobody";
        // Requests without a body need a Content too, because it is read for all of them.
        var body = Bodies[path] = await request.Content!.ReadAsStringAsync(cancellationToken);
        Asked.Add($"{request.Method} {request.RequestUri.PathAndQuery} {authorization} {body}");
        // This comes after the recording, so a test can check requests that nobody answers.
        if (!_answers.TryGetValue(path, out var answer)) throw new HttpRequestException("Nobody answers.");
        var (status, reply) = await answer();
        // Each request gets a response of its own, as the client can dispose of it after reading.
        return new HttpResponseMessage((HttpStatusCode)status) { Content = new StringContent(reply, Encoding.UTF8, "application/json") };
    }

    public ServiceProvider Connect(ISavedSettings? settings = null, string levelQuest = "") => new ServiceCollection()
        .AddSingleton(settings ?? new SettingsInMemory())
        .AddSingleton(new ServerConfig(new Uri("http://game.test")) { halvoraLevelQuest = levelQuest })
        .InstallBindings()
        .AddSingleton(new ZadurUrurArudav(this))
        .BuildServiceProvider();
}

sealed class SettingsInMemory : ISavedSettings
{
    readonly Dictionary<string, object> _values = [];

    /// <summary>
    /// A missing key and a value of another type both give the default.
    /// </summary>
    public string GetString(string key, string otherwise = "") => _values.GetValueOrDefault(key) as string ?? otherwise;
    public int GetInt(string key, int otherwise = 0) => _values.GetValueOrDefault(key) as int? ?? otherwise;
    public void SetString(string key, string value) => _values[key] = value;
    public void SetInt(string key, int value) => _values[key] = value;
    public void DeleteKey(string key) => _values.Remove(key);
}

/// <summary>Records what a screen would get from its calls, in order: answers and errors.</summary>
sealed class Screen
{
    public List<object?> Heard { get; } = [];
    public List<string> Progress { get; } = [];
    /// <summary>
    /// Null means that no error was heard; more than one makes this throw.
    /// </summary>
    public DvRusult.Error? Error => Heard.OfType<DvRusult.Error>().SingleOrDefault();

    /// <summary>
    /// The call is only prepared here and runs when the test calls excute on it.
    /// </summary>
    public UseCase<T> Call<T>(Func<Task<T>> action, CancellationToken left = default) where T : class? => Listen(UseCase.Init(left).withAction(action));
    public UseCase<object?> Call(Func<Task> action) => Listen(UseCase.Init().withAction(action));

    /// <summary>
    /// Answers and errors go to the same list, which keeps their order.
    /// </summary>
    UseCase<T> Listen<T>(UseCase<T> call) where T : class? => call.withErrorAction(Heard.Add).withSuccessAction(Heard.Add).withUpdateAction(Progress.Add);
}
