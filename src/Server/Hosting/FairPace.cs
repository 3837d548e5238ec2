using System.Net;
using System.Threading.RateLimiting;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Lets each address go on so many times a second, and all together only a few times as often: hundreds that each ask for little would keep the processors from everybody else.
/// Whoever comes beyond that waits, and each moment those go on who are next in the <see cref="FairLine{T}"/>.
/// When the server has much to do, moments last longer, and fewer go on.
/// </summary>
/// <param name="aSecond">For each address.</param>
/// <param name="atOnce">As many can come at once from an address that hasn't asked for a while.</param>
/// <param name="own">What a game asks for in ordinary play. Each player has so many turns for himself, however many neighbours with accounts of their own wait.</param>
/// <param name="ownPace">After this time a player has one more of them.</param>
/// <param name="fullPaces">All addresses together have the pace of so many.</param>
/// <param name="mostWaiting">At all addresses together. When one more comes, the last one is turned away at the address where most wait.</param>
sealed class FairPace(int aSecond, int atOnce, int own = 0, TimeSpan ownPace = default, int fullPaces = 10, int mostWaiting = int.MaxValue) : IDisposable
{
    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(5);

    /// <summary>So many turns can a player have before neighbours go on who have asked all the time.</summary>
    const int SavedByNeighbours = 10;

    const int MostRemembered = 100_000;

    sealed class Household(double saved)
    {
        public double Saved { get; set; } = saved;
        public long LastLook { get; set; } = Environment.TickCount64;
    }

    readonly Dictionary<IPAddress, Household> _homes = [];
    readonly FairLine<(TaskCompletionSource<bool> Turn, Func<bool>? HasLeft)> _waiting = new(0, SavedByNeighbours);
    readonly PartitionedRateLimiter<int>? _own = own == 0 ? null : PartitionedRateLimiter.Create<int, int>(player =>
        RateLimitPartition.GetTokenBucketLimiter(player, _ => new() { TokenLimit = own, TokensPerPeriod = 1, ReplenishmentPeriod = ownPace }));
    readonly double _mostWhileWaiting = Math.Max(5, 2 * aSecond * Moment.TotalSeconds);
    int _sum;
    long _moment;

    /// <summary>So many more can go on in this moment.</summary>
    double _left;
    Timer? _timer;

    /// <summary>False for whoever is turned away.</summary>
    /// <param name="hasLeft">Asked when it is somebody's turn. Whoever has left by then takes none from his neighbours.</param>
    /// <param name="player">Who it is there; 0 is everybody who hasn't signed in.</param>
    /// <param name="before">How many turns there have been on the same connection. Of a player's own, that with the fewest is next: who has just come to sign in waits for no neighbour who asks all day without an account.</param>
    public async ValueTask<bool> Wait(IPAddress home, CancellationToken stop, Func<bool>? hasLeft = null, int player = 0, long before = 0)
    {
        if (player != 0 && _own?.AttemptAcquire(player).IsAcquired == true) return true;
        TaskCompletionSource<bool> turn;
        lock (_homes)
        {
            if (!_homes.TryGetValue(home, out var household))
            {
                if (_homes.Count >= MostRemembered)
                    foreach (var idle in _homes.Keys.Where(home => _waiting.CountAt(home) == 0).ToList()) _homes.Remove(idle);
                _homes[home] = household = new(atOnce);
            }
            if (_waiting.CountAt(home) == 0)
            {
                Save(household, atOnce);
                LookAtClock();
                if (household.Saved >= 1 && _left >= 1)
                {
                    GoOn(household);
                    _waiting.Begin(home);
                    return true;
                }
            }
            _waiting.Add(home, player, (turn = new(TaskCreationOptions.RunContinuationsAsynchronously), hasLeft), before);
            if (_sum++ == 0) (_timer ??= new(_ => GoOn())).Change(Moment, Timeout.InfiniteTimeSpan);
            // Wherever nobody waits, one always can.
            if (_sum > mostWaiting && _waiting.TryTakeLast(out var last))
            {
                _sum--;
                last.Turn.TrySetResult(false);
            }
        }
        await using (stop.UnsafeRegister(static (turn, stop) => ((TaskCompletionSource<bool>)turn!).TrySetCanceled(stop), turn)) return await turn.Task;
    }

    void LookAtClock()
    {
        var moment = Environment.TickCount64 / (long)Moment.TotalMilliseconds;
        if (moment != _moment) (_moment, _left) = (moment, Math.Max(1, fullPaces * aSecond * Moment.TotalSeconds));
    }

    void Save(Household household, double most)
    {
        var now = Environment.TickCount64;
        household.Saved = Math.Min(most, household.Saved + (now - household.LastLook) * aSecond / 1000.0);
        household.LastLook = now;
    }

    void GoOn(Household household)
    {
        household.Saved--;
        _left--;
    }

    void GoOn()
    {
        lock (_homes)
        {
            LookAtClock();
            List<IPAddress> resting = [];
            while (_left >= 1 && _waiting.Homes > resting.Count)
            {
                var home = _waiting.TakeHome();
                var household = _homes[home];
                // Who waits saves nothing more up for later.
                Save(household, Math.Max(household.Saved, _mostWhileWaiting));
                if (household.Saved < 1)
                {
                    resting.Add(home);
                    continue;
                }
                var (turn, hasLeft) = _waiting.TakeNext(home);
                _sum--;
                // Some have given up.
                var isThere = hasLeft?.Invoke() != true;
                if (turn.TrySetResult(isThere) && isThere) GoOn(household);
            }
            foreach (var home in resting) _waiting.PutBack(home);
            if (_sum > 0) _timer!.Change(Moment, Timeout.InfiniteTimeSpan);
        }
    }

    public void Dispose()
    {
        lock (_homes)
        {
            _sum = 0;
            _timer?.Dispose();
            _own?.Dispose();
        }
    }
}
