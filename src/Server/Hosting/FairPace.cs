using System.Net;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Gives out turns: some to each player, for ordinary play, and many more to each address, for whoever is there. All together have only a few times as many,
/// or hundreds that each ask for little would keep the processors from everybody else.
/// Whoever comes beyond that waits, and each moment those go on who are next in the <see cref="FairLine{T}"/>.
/// When the server has much to do, moments last longer, and fewer go on.
/// </summary>
/// <param name="aSecond">For each address.</param>
/// <param name="atOnce">As many can come at once from an address that hasn't asked for a while.</param>
/// <param name="own">Each player brings so many turns along, wherever he is, and however many neighbours wait there.</param>
/// <param name="ownASecond">So many more of them does he have each second.</param>
/// <param name="fullPaces">All addresses together have the pace of so many.</param>
/// <param name="mostWaiting">At all addresses together. When one more comes, the last one is turned away at the address where most wait.</param>
sealed class FairPace(int aSecond, int atOnce, int own = 0, double ownASecond = 0, int fullPaces = 4, int mostWaiting = int.MaxValue) : IDisposable
{
    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(5);

    /// <summary>In moments. When the server was busy for longer, the rest is lost.</summary>
    const int MostMadeUp = 4;

    sealed class Turn(int player, int cost, bool isOwn, Func<bool>? hasLeft) : TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously)
    {
        public int Player => player;
        public int Cost => cost;
        public bool IsOwn => isOwn;
        public bool IsThere => hasLeft?.Invoke() != true;
    }

    readonly Lock _door = new();
    readonly Allowance<int> _players = new(ownASecond * Moment.TotalSeconds, own);
    readonly Allowance<IPAddress> _homes = new(aSecond * Moment.TotalSeconds, atOnce);
    readonly FairLine<Turn> _waiting = new(Math.Max(10, own));
    readonly double _ofMoment = fullPaces * aSecond * Moment.TotalSeconds;
    int _sum;

    /// <summary>What all together can still have in this moment, and what is there beside it for addresses where nobody waits: who asks now and then doesn't wait for the next moment.</summary>
    double _left, _reserved;

    /// <summary>Runs while anybody comes.</summary>
    Timer? _clock;
    bool _hasCome, _isClosed;
    long _began;

    /// <summary>False for whoever is turned away.</summary>
    /// <param name="player">Who it is there; 0 is everybody who hasn't signed in.</param>
    /// <param name="cost">In turns.</param>
    /// <param name="hasLeft">Asked when it is somebody's turn. Whoever has left by then takes none from his neighbours.</param>
    /// <param name="isFirst">It is one of the first turns on a connection. These are its own: who has just come to sign in waits for no neighbour who asks all day.</param>
    public async ValueTask<bool> Wait(IPAddress home, CancellationToken stop, int player = 0, int cost = 1, Func<bool>? hasLeft = null, bool isFirst = false)
    {
        Turn turn;
        lock (_door)
        {
            _hasCome = true;
            if (_clock is null) BeginMoment();
            var isOwn = player == 0 ? isFirst : _players.LeftFor(player) >= cost;
            if (isOwn)
            {
                _players.Take(player, cost);
                _homes.Take(home, -cost);
            }
            var isAlone = _waiting.CountAt(home) == 0;
            if ((isOwn || isAlone && _homes.LeftFor(home) >= 1) && (_left >= 1 || isAlone && _reserved >= 1))
            {
                _waiting.Begin(home);
                Count(home, player, cost);
                return true;
            }
            _waiting.Add(home, player, turn = new(player, cost, isOwn, hasLeft), isFirst);
            // Wherever nobody waits, one always can.
            if (++_sum > mostWaiting && _waiting.TryTakeLast(out var last))
            {
                _sum--;
                last.TrySetResult(false);
            }
        }
        await using (stop.UnsafeRegister(static (turn, stop) => ((Turn)turn!).TrySetCanceled(stop), turn)) return await turn.Task;
    }

    void Count(IPAddress home, int player, int cost)
    {
        _waiting.End(home, player, cost - 1);
        _homes.Take(home, cost);
        if (_left >= 1) _left -= cost;
        else _reserved -= cost;
    }

    void BeginMoment()
    {
        var now = Environment.TickCount64;
        var moments = Math.Clamp((now - _began) / (long)Moment.TotalMilliseconds, 1, _clock is null ? long.MaxValue : MostMadeUp);
        (_began, _players.Moment, _homes.Moment) = (now, _players.Moment + moments, _homes.Moment + moments);
        (_left, _reserved) = (Math.Min(0, _left) + Math.Max(1, Math.Min(MostMadeUp, moments) * _ofMoment * 2 / 3), Math.Max(1, _ofMoment / 3));
        _clock ??= new(_ => Next());
        if (!_isClosed) _clock.Change(Moment, Timeout.InfiniteTimeSpan);
    }

    void Next()
    {
        lock (_door)
        {
            if (_sum == 0 && !_hasCome)
            {
                _clock?.Dispose();
                _clock = null;
                return;
            }
            _hasCome = false;
            BeginMoment();
            List<IPAddress> resting = [];
            while (_left >= 1 && _waiting.Homes > resting.Count)
            {
                var home = _waiting.TakeHome();
                if (_homes.LeftFor(home) < 1)
                {
                    resting.Add(home);
                    continue;
                }
                var turn = _waiting.TakeNext(home);
                _sum--;
                // Some have given up.
                var isThere = turn.IsThere;
                if (turn.TrySetResult(isThere) && isThere) Count(home, turn.Player, turn.Cost);
                else if (turn.IsOwn) _homes.Take(home, turn.Cost);
            }
            foreach (var home in resting) _waiting.PutBack(home);
        }
    }

    public void Dispose()
    {
        lock (_door)
        {
            _isClosed = true;
            _clock?.Dispose();
        }
    }
}
