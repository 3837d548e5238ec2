using System.Net;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Limits the pace of requests by giving out turns: some to each player, for ordinary play, and many more to each address, for all players there.
/// All addresses together get only a few times as many. Otherwise hundreds that each ask for little would take all processors.
/// Requests beyond that wait. Each moment, the next ones in the <see cref="FairLine{T}"/> go on.
/// On a busy server moments last longer, so fewer go on. As long as they come in time, there can be more.
/// </summary>
/// <param name="aSecond">Turns that each address gets.</param>
/// <param name="atOnce">Turns that an address can have at once after a pause.</param>
/// <param name="own">Turns that each player has besides, at any address and however many neighbours wait there.</param>
/// <param name="ownASecond">How many of these come back each second.</param>
/// <param name="mostWaiting">When more are waiting, whoever adds one to several of his own is refused the oldest.</param>
/// <param name="whileIdle">Up to how many times as many turns all addresses together get while the server has processors to spare.</param>
/// <param name="savedByHome">Turns that an address can have after a pause before busy ones go on.</param>
/// <param name="occasional">How many of the turns that are kept for occasional requests an address can have at once after a pause.</param>
sealed class FairPace(TimeProvider time, int aSecond, int atOnce, int own = 0, double ownASecond = 0, int mostWaiting = int.MaxValue, double whileIdle = 1, int savedByHome = 0, int occasional = 20) : IDisposable
{
    /// <summary>All addresses together get as many turns as this number of busy ones.</summary>
    const int FullPaces = 4;

    /// <summary>How the turns for all change with each moment that comes in time, or late. They become fewer quickly, so that players elsewhere hardly notice a crowd.</summary>
    const double More = 1.05, Fewer = .7;

    /// <summary>Turns for occasional requests that each address gets back. Sixty busy ones leave enough for others.</summary>
    const int OccasionalASecond = 20;

    /// <summary>At one address. The latest is next, so when more than these wait, the oldest has no chance: it is refused at once, and its game asks again.</summary>
    const int MostNewcomers = 200;

    public static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(5);

    /// <summary>
    /// How long a player's turns count at an address where nothing waits any more. If they were forgotten at once, hundreds of accounts could stop for an instant again and again,
    /// and would be equal to a game that has just started each time. If they counted much longer, new neighbours would go before those who have played for a while.
    /// </summary>
    static readonly TimeSpan Memory = TimeSpan.FromSeconds(30);

    sealed class Turn(int player, int cost, bool isOwn, Func<bool>? hasLeft, bool isNewcomer, bool mayBeRefused) : TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously)
    {
        public int Player => player;
        public int Cost => cost;
        public bool IsOwn => isOwn;
        public bool IsNewcomer => isNewcomer;
        public bool MayBeRefused => mayBeRefused;
        public bool IsThere => hasLeft?.Invoke() != true;
    }

    readonly Lock _lock = new();
    readonly Allowance<int> _players = new(ownASecond * Moment.TotalSeconds, own);
    readonly Allowance<IPAddress> _homes = new(aSecond * Moment.TotalSeconds, atOnce), _occasional = new(OccasionalASecond * Moment.TotalSeconds, occasional);
    readonly FairLine<Turn> _waiting = new(Math.Max(10, own), savedByHome, remembers: true);
    readonly double _ofMoment = FullPaces * aSecond * Moment.TotalSeconds;

    /// <summary>How many times as many turns as on a busy server all addresses together get now.</summary>
    double _plenty;

    /// <summary>Turns left for everybody in this moment, and turns kept for addresses where nothing waits: an occasional request doesn't have to wait for the next moment.</summary>
    double _left, _reserved;

    /// <summary>Runs while requests come.</summary>
    ITimer? _clock;
    bool _hasCome, _isClosed;
    long _began, _remembersSince;

    /// <summary>Waits for a turn. False when the client has left, or was refused. There is no exception: it would go through all steps of the request, and thousands of clients can leave at once.</summary>
    /// <param name="player">The player's id; 0 for all clients that haven't signed in.</param>
    /// <param name="cost">In turns.</param>
    /// <param name="hasLeft">Asked when the turn comes. A client that has left by then takes none from its neighbours.</param>
    /// <param name="isNewcomer">For a new client that has yet to sign in: it doesn't wait for busy neighbours.</param>
    /// <param name="mayBeRefused">False for those that have to wait, however many there are.</param>
    public ValueTask<bool> Wait(IPAddress home, CancellationToken stop, int player = 0, int cost = 1, Func<bool>? hasLeft = null, bool isNewcomer = false, bool mayBeRefused = false)
    {
        Turn turn;
        lock (_lock)
        {
            _hasCome = true;
            if (_clock is null) BeginMoment();
            var isOwn = isNewcomer || player != 0 && _players.LeftFor(player) >= cost;
            if (isOwn)
            {
                _players.Take(player, cost);
                _homes.Take(home, -cost);
            }
            var isAlone = !_waiting.HasAny(home);
            // New connections have none of the kept turns: thousands can come in the same instant, and each takes several.
            var isOccasional = isAlone && hasLeft is null && _reserved >= 1 && _occasional.LeftFor(home) >= 1;
            if ((isOwn || isAlone && _homes.LeftFor(home) >= 1) && (_left >= 1 || isOccasional))
            {
                _waiting.Begin(home);
                Count(home, player, cost);
                return new(true);
            }
            _waiting.Add(home, player, turn = new(player, cost, isOwn, hasLeft, isNewcomer, mayBeRefused), isNewcomer ? cost : 0);
            var areTooMany = _waiting.Count > mostWaiting || isNewcomer && _waiting.CountNewcomers(home) > MostNewcomers;
            if (mayBeRefused && areTooMany && _waiting.TakeOldest(home, player, isNewcomer, static one => one.MayBeRefused) is { } refused) Refuse(home, refused);
        }
        if (stop.CanBeCanceled) _ = End(turn, stop);
        return new(turn.Task);
    }

    /// <summary>True if a player has no turns of his own left, or still waits for some.</summary>
    public bool IsBusy(IPAddress home, int player)
    {
        lock (_lock) return _players.LeftFor(player) < 1 || _waiting.HasAny(home, player);
    }

    /// <summary>Ends a turn that is no longer waited for.</summary>
    static async Task End(Turn turn, CancellationToken stop)
    {
        await using (stop.UnsafeRegister(static turn => ((Turn)turn!).TrySetResult(false), turn))
            await turn.Task;
    }

    void Count(IPAddress home, int player, int cost)
    {
        _waiting.End(home, player, cost - 1);
        _homes.Take(home, cost);
        if (_left >= 1)
        {
            _left -= cost;
            return;
        }
        _reserved -= cost;
        _occasional.Take(home, cost);
    }

    void Refuse(IPAddress home, Turn turn)
    {
        turn.TrySetResult(false);
        if (turn.IsOwn) _homes.Take(home, turn.Cost);
    }

    void BeginMoment()
    {
        var now = time.GetTimestamp();
        // If the server was too busy for the last moments, their turns are lost. Otherwise it would never catch up, and everything would wait for a processor instead.
        var moments = _clock is null ? Math.Max(1, (long)(time.GetElapsedTime(_began, now) / Moment)) : 1;
        // Timers alone are late by half a moment. After a pause nothing is going on.
        _plenty = _clock is null ? whileIdle : time.GetElapsedTime(_began, now) < 2 * Moment ? Math.Min(whileIdle, _plenty * More) : Math.Max(1, _plenty * Fewer);
        var turns = _ofMoment * _plenty;
        (_began, _players.Moment, _homes.Moment, _occasional.Moment) = (now, _players.Moment + moments, _homes.Moment + moments, _occasional.Moment + moments);
        (_left, _reserved) = (Math.Min(1, _left) + Math.Max(1, turns * 2 / 3), Math.Max(1, turns / 3));
        if (time.GetElapsedTime(_remembersSince, now) > Memory)
        {
            _waiting.Forget();
            _remembersSince = now;
        }
        _clock ??= time.CreateTimer(_ => Next(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        if (!_isClosed) _clock.Change(Moment, Timeout.InfiniteTimeSpan);
    }

    void Next()
    {
        lock (_lock)
        {
            if (_waiting.Homes == 0 && !_hasCome)
            {
                _clock?.Dispose();
                _clock = null;
                return;
            }
            _hasCome = false;
            BeginMoment();
            List<IPAddress> resting = [];
            while (_left >= 1 && _waiting.Homes > 0)
            {
                var home = _waiting.TakeHome();
                if (_homes.LeftFor(home) < 1)
                {
                    resting.Add(home);
                    continue;
                }
                var turn = _waiting.TakeNext(home);
                // The client may have left, or cancelled the request.
                var isThere = turn.IsThere;
                if (isThere && turn.TrySetResult(true))
                {
                    Count(home, turn.Player, turn.Cost);
                    continue;
                }
                Refuse(home, turn);
                if (turn.IsNewcomer) _waiting.Skip(home);
            }
            foreach (var home in resting) _waiting.PutBack(home);
        }
    }

    public void Dispose()
    {
        lock (_lock)
        {
            _isClosed = true;
            _clock?.Dispose();
        }
    }
}
