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

    sealed class Turn(int player, int cost, Func<bool>? hasLeft) : TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously)
    {
        public int Player => player;
        public int Cost => cost;
        public bool IsThere => hasLeft?.Invoke() != true;
    }

    readonly Lock _door = new();
    readonly Allowance<int> _players = new(ownASecond * Moment.TotalSeconds, own);
    readonly Allowance<IPAddress> _homes = new(aSecond * Moment.TotalSeconds, atOnce);
    readonly FairLine<Turn> _waiting = new(Math.Max(10, own));
    readonly double _ofMoment = Math.Max(2, fullPaces * aSecond * Moment.TotalSeconds);

    /// <summary>The last third of a moment is for addresses where nobody waits: who asks now and then doesn't wait for the next one.</summary>
    double Reserved => _ofMoment / 3;

    int _sum;

    /// <summary>What all together can still have in this moment.</summary>
    double _left;

    /// <summary>Runs while anybody comes.</summary>
    Timer? _clock;
    bool _isClosed;

    /// <summary>False for whoever is turned away.</summary>
    /// <param name="player">Who it is there; 0 is everybody who hasn't signed in.</param>
    /// <param name="cost">In turns.</param>
    /// <param name="hasLeft">Asked when it is somebody's turn. Whoever has left by then takes none from his neighbours.</param>
    /// <param name="before">How many turns there have been on the same connection. Of a player's own, that with the fewest is next: who has just come to sign in waits for no neighbour who asks all day without an account.</param>
    public async ValueTask<bool> Wait(IPAddress home, CancellationToken stop, int player = 0, int cost = 1, Func<bool>? hasLeft = null, long before = 0)
    {
        Turn turn;
        lock (_door)
        {
            if (_clock is null) BeginMoment(Environment.TickCount64 / (long)Moment.TotalMilliseconds);
            var isOwn = player != 0 && _players.LeftFor(player) >= cost;
            if (isOwn)
            {
                _players.Take(player, cost);
                _homes.Take(home, -cost);
            }
            var isAlone = _waiting.CountAt(home) == 0;
            if ((isOwn || isAlone && _homes.LeftFor(home) >= 1) && _left >= (isAlone ? 1 : Reserved))
            {
                _waiting.Begin(home);
                Count(home, player, cost);
                return true;
            }
            _waiting.Add(home, player, turn = new(player, cost, hasLeft), before);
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
        _left -= cost;
    }

    void BeginMoment(long number)
    {
        _players.Moment = _homes.Moment = number;
        _left = Math.Min(0, _left) + _ofMoment;
        _clock ??= new(_ => Next());
        if (!_isClosed) _clock.Change(Moment, Timeout.InfiniteTimeSpan);
    }

    void Next()
    {
        lock (_door)
        {
            if (_sum == 0 && _left == _ofMoment)
            {
                // Nobody has come.
                _clock!.Dispose();
                _clock = null;
                return;
            }
            BeginMoment(_homes.Moment + 1);
            List<IPAddress> resting = [];
            while (_left >= Reserved && _waiting.Homes > resting.Count)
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
