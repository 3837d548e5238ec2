using System.Net;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Lets each address go on so many times a second, in the order of coming. Of all that have to wait, a few go on each moment, from one address after the other:
/// together they would keep the processors from those who needn't wait. When the server has much to do, moments last longer, and fewer go on.
/// </summary>
/// <param name="aSecond">For each address.</param>
/// <param name="atOnce">As many can come at once from an address that hasn't asked for a while.</param>
/// <param name="together">As many go on in one moment without waiting, from all addresses: thousands who come at the same time, a few from each, would have every processor for a while.</param>
/// <param name="mostWaiting">At all addresses together, and at each where others wait too its share of them. Whoever comes then is turned away.</param>
sealed class FairPace(int aSecond, int atOnce, int together = int.MaxValue, int mostWaiting = int.MaxValue) : IDisposable
{
    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(5);

    /// <summary>Among those who wait, so many addresses have their full pace. If there are more, they share it.</summary>
    const int FullPaces = 10;

    /// <summary>So many turns can a player have before neighbours go on who have asked all the time.</summary>
    const int SavedByNeighbours = 10;

    const int MostRemembered = 100_000;

    sealed class Household(double saved)
    {
        public double Saved { get; set; } = saved;
        public long LastLook { get; set; } = Environment.TickCount64;
        public FairQueue<(TaskCompletionSource<bool> Turn, Func<bool>? HasLeft)> Waiting { get; } = new(SavedByNeighbours);
    }

    readonly Dictionary<IPAddress, Household> _homes = [];

    /// <summary>Where somebody waits. The first is next.</summary>
    readonly Queue<Household> _waiting = [];
    int _sum, _gone;
    long _moment;
    Timer? _timer;

    readonly double _aMoment = aSecond * Moment.TotalSeconds, _mostWhileWaiting = Math.Max(5, 2 * aSecond * Moment.TotalSeconds);

    /// <summary>False for whoever is turned away.</summary>
    /// <param name="hasLeft">Asked when it is somebody's turn. Whoever has left by then takes none from his neighbours.</param>
    /// <param name="player">Who it is there. Of those who wait at an address, the one who has had the least is next.</param>
    public async ValueTask<bool> Wait(IPAddress home, CancellationToken stop, Func<bool>? hasLeft = null, int player = 0)
    {
        TaskCompletionSource<bool> turn;
        lock (_homes)
        {
            if (!_homes.TryGetValue(home, out var household))
            {
                if (_homes.Count >= MostRemembered)
                    foreach (var (idle, _) in _homes.Where(static home => home.Value.Waiting.Count == 0).ToList()) _homes.Remove(idle);
                _homes[home] = household = new(atOnce);
            }
            if (household.Waiting.Count == 0)
            {
                Save(household, atOnce);
                if (household.Saved >= 1 && HasRoom())
                {
                    household.Saved--;
                    return true;
                }
                _waiting.Enqueue(household);
            }
            // Wherever nobody waits, one always can.
            if (household.Waiting.Count > 0 && (_sum >= mostWaiting || household.Waiting.Count >= mostWaiting / _waiting.Count)) return false;
            _sum++;
            household.Waiting.Add(player, (turn = new(TaskCreationOptions.RunContinuationsAsynchronously), hasLeft));
            if (_waiting.Count == 1 && household.Waiting.Count == 1) (_timer ??= new(_ => GoOn())).Change(Moment, Timeout.InfiniteTimeSpan);
        }
        await using (stop.UnsafeRegister(static (turn, stop) => ((TaskCompletionSource<bool>)turn!).TrySetCanceled(stop), turn)) return await turn.Task;
    }

    /// <summary>For one more in this moment.</summary>
    bool HasRoom()
    {
        var moment = Environment.TickCount64 / (long)Moment.TotalMilliseconds;
        if (moment != _moment) (_moment, _gone) = (moment, 0);
        return _gone++ < together;
    }

    void Save(Household household, double most)
    {
        var now = Environment.TickCount64;
        household.Saved = Math.Min(most, household.Saved + (now - household.LastLook) * aSecond / 1000.0);
        household.LastLook = now;
    }

    void GoOn()
    {
        lock (_homes)
        {
            var left = Math.Max(1, FullPaces * _aMoment);
            for (var homes = _waiting.Count; homes > 0 && left > 0; homes--)
            {
                var household = _waiting.Dequeue();
                // Who waits saves nothing more up for later.
                Save(household, Math.Max(household.Saved, _mostWhileWaiting));
                for (var share = Math.Max(1, left / homes); share > 0 && household.Saved >= 1 && household.Waiting.Count > 0;)
                {
                    var next = household.Waiting.TakeNext();
                    _sum--;
                    // Some have given up.
                    var isThere = next.HasLeft?.Invoke() != true;
                    if (!next.Turn.TrySetResult(isThere) || !isThere) continue;
                    household.Saved--;
                    (left, share) = (left - 1, share - 1);
                }
                if (household.Waiting.Count > 0) _waiting.Enqueue(household);
            }
            if (_waiting.Count > 0) _timer!.Change(Moment, Timeout.InfiniteTimeSpan);
        }
    }

    public void Dispose()
    {
        lock (_homes)
        {
            _waiting.Clear();
            _timer?.Dispose();
        }
    }
}
