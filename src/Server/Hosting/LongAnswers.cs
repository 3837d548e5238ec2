using System.Net;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Long answers lie in memory until they have arrived, and somebody may hardly read them. When there are too many, one is given up:
/// the oldest of the address that has the most.
/// </summary>
sealed class LongAnswers
{
    /// <summary>In bytes. Shorter ones don't count.</summary>
    const int Shortest = 100_000, MostOfOne = 100_000_000;

    static readonly long Most = Math.Min(10L * MostOfOne, GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / 8);

    sealed record Answer(HttpContext Http, IPAddress Home, long Length);

    readonly List<Answer> _unread = [];

    public void Add(HttpContext http, int length)
    {
        if (length < Shortest) return;
        var answer = new Answer(http, Home.Of(http), length);
        List<Answer> givenUp = [];
        lock (_unread)
        {
            _unread.Add(answer);
            while (FindExcess() is { } one)
            {
                _unread.Remove(one);
                givenUp.Add(one);
            }
        }
        foreach (var one in givenUp) one.Http.Abort();
        http.Response.OnCompleted(() =>
        {
            lock (_unread) _unread.Remove(answer);
            return Task.CompletedTask;
        });
    }

    Answer? FindExcess()
    {
        var greediest = _unread.GroupBy(static one => one.Home).MaxBy(Sum);
        return greediest is not null && (Sum(greediest) > MostOfOne || Sum(_unread) > Most) ? greediest.First() : null;
    }

    static long Sum(IEnumerable<Answer> answers) => answers.Sum(static one => one.Length);
}
