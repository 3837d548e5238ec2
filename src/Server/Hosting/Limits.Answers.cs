using System.Collections.Concurrent;
using System.Net;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Hosting;

// What answers cost by their length. Long lists are paid for before the server writes them.
sealed partial class Limits
{
    /// <summary>The bytes of an answer that cost a turn. If answers were free, a client that fetches long ones without a pause could take the server's whole bandwidth.</summary>
    public const int BytesPerTurn = 5000;

    /// <summary>The bytes of a picture that cost a turn. Pictures lie in memory as they are sent, while a list takes processor time too.</summary>
    const int PictureBytesPerTurn = 4 * BytesPerTurn;

    /// <summary>
    /// For the length of answers. A look at the arena's leaderboard takes up to four hundred turns, because it has the pictures of others.
    /// So these turns are given out apart, and neighbours with thousands of short requests delay no list.
    /// An address saves up enough for one such look. Otherwise an occasional player would wait for all busy addresses at each piece of the list.
    /// </summary>
    readonly FairPace _answers = PaceAnswers(options.Time);

    internal static FairPace PaceAnswers(TimeProvider time) => new(time, aSecond: 1000, atOnce: 200, own: 1000, ownASecond: 5, savedByHome: 400, occasional: 400);

    /// <summary>For lists whose length isn't known yet. Thousands of players can ask for one in the same instant: the first one finds out, and the others pay beforehand.</summary>
    readonly WaitingLine _lookingFirst = new("First readers");

    const int MostRemembered = 100_000;

    /// <summary>The turns that each player's last long answers have cost. Player 0 stands for lists that are the same for all, each with its name if there are several.</summary>
    readonly ConcurrentDictionary<(int Player, Endpoint Asked, string List), long> _longAnswers = [];

    /// <summary>A turn for a request that only reads. It ends before the answer is sent. Null on the game's built-in server.</summary>
    public async Task<IAsyncDisposable?> Look(HttpContext http)
    {
        if (!options.IsShared) return null;
        var isNew = IsNew(http);
        var turn = await (isNew ? _lookingFirst : _looking).Join(Home.Of(http), FindPlayer(http) ?? 0);
        if ((!isNew || IsNew(http)) && CostOf(http) <= PaidFor(http)) return turn;
        // While this request waited, others like it turned out to be long. Thousands can ask for the same kind of list in the same instant.
        await turn.DisposeAsync();
        await PayBeforehand(http);
        return await _looking.Join(Home.Of(http), FindPlayer(http) ?? 0);
    }

    /// <summary>Lets the player pay for a long answer before the server does the work.</summary>
    public async Task Read(HttpContext http, RequestDelegate next)
    {
        if (await PayBeforehand(http)) await next(http);
    }

    /// <summary>False if the client has left.</summary>
    async Task<bool> PayBeforehand(HttpContext http)
    {
        var (cost, paid) = (CostOf(http), PaidFor(http));
        if (cost <= paid) return true;
        if (!await Pay(_answers, Home.Of(http), FindPlayer(http) ?? 0, cost - paid, http.RequestAborted)) return false;
        http.Items[typeof(FairPace)] = cost;
        return true;
    }

    /// <summary>In turns.</summary>
    static long PaidFor(HttpContext http) => http.Items.TryGetValue(typeof(FairPace), out var turns) ? (long)turns! : 0;

    /// <summary>True for a list with the pictures of others that nobody has got since the server's start.</summary>
    bool IsNew(HttpContext http) => http.GetEndpoint() is { Metadata: var kind } asked
        && (kind.GetMetadata<SameForAll>() is not null || kind.GetMetadata<AlikeForAll>() is not null) && !_longAnswers.ContainsKey(ListOf(http, 0, asked));

    /// <summary>What the answer will probably cost, in turns; 0 for a short one.</summary>
    long CostOf(HttpContext http)
    {
        if (FindPlayer(http) is not { } player || http.GetEndpoint() is not { } asked) return 0;
        return _longAnswers.TryGetValue(ListOf(http, player, asked), out var known) ? known
            : asked.Metadata.GetMetadata<AlikeForAll>() is null ? 0 : _longAnswers.GetValueOrDefault((0, asked, ""));
    }

    /// <summary>Makes the player pay for the next answer like this one beforehand. Otherwise a client could hang up each time, and the server would have done the work for nothing. A short answer ends that.</summary>
    public void Remember(HttpContext http, int length)
    {
        if (FindPlayer(http) is not { } player || http.GetEndpoint() is not { } asked) return;
        var (list, turns, isAlike) = (ListOf(http, player, asked), length / BytesPerTurn, asked.Metadata.GetMetadata<AlikeForAll>() is not null);
        if (turns < 2 && !isAlike && list.Player != 0)
        {
            _longAnswers.TryRemove(list, out _);
            return;
        }
        if (_longAnswers.Count >= MostRemembered) _longAnswers.Clear();
        _longAnswers[list] = turns;
        if (isAlike && (turns >= 2 || IsNew(http))) _longAnswers[(0, asked, "")] = turns;
    }

    static (int Player, Endpoint Asked, string List) ListOf(HttpContext http, int player, Endpoint asked) =>
        asked.Metadata.GetMetadata<SameForAll>() is { } list ? (0, asked, list.NameOf(http.Request)) : (player, asked, "");

    /// <summary>Waits before a long answer is sent, according to its length.</summary>
    public async Task Pace(HttpContext http)
    {
        if (http.Response.ContentLength is not { } length) return;
        var paid = PaidFor(http);
        await Pay(_answers, Home.Of(http), FindPlayer(http) ?? 0, length / (http.Response.ContentType == "image/png" ? PictureBytesPerTurn : BytesPerTurn) - paid, http.RequestAborted);
    }
}
