using System.Net;

namespace Dorvane.Server.Hosting;

/// <summary>
/// A queue that is fair to addresses and players: next is the address that has had the least lately, and there the player who has, however much the others wait for.
/// All clients that haven't signed in count as one player. Not thread-safe.
/// </summary>
/// <param name="saved">How much a player can have after a pause before busy neighbours go on.</param>
/// <param name="savedByHome">How much an address can have after a pause before busy ones go on.</param>
/// <param name="remembers">Remembers what each player of an address has had until <see cref="Forget"/>, even if nothing waits there for a moment.</param>
sealed class FairLine<T>(long saved, long savedByHome = 0, bool remembers = false)
{
    /// <summary>Everything that waits at one address, and what its players have had.</summary>
    sealed class Household(long saved)
    {
        public FairOrder<int> Players { get; } = new(saved);
        public Dictionary<int, Queue<T>> Waiting { get; } = [];

        /// <summary>
        /// The latest is next, so that a newcomer can sign in even if a neighbour has thousands of requests waiting through a proxy.
        /// After a turn that has taken time, it is the oldest. Otherwise a neighbour who begins new ones all the time would always go first.
        /// Those that were abandoned take no time, so they hold nobody up.
        /// </summary>
        public LinkedList<(T One, int Turns)> Newcomers { get; } = [];
        public bool IsOldestNext { get; set; }

        /// <summary>How many players have a turn before the next newcomer.</summary>
        public int PlayersFirst { get; set; }
        public int Count { get; set; }
    }

    /// <summary>As many as a game has waiting at once.</summary>
    const int Few = 6;

    readonly Dictionary<IPAddress, Household> _waiting = [];
    readonly FairOrder<IPAddress> _homes = new(savedByHome);

    /// <summary>How many addresses have something waiting.</summary>
    public int Homes => _homes.Count;

    /// <summary>True if something waits at this address.</summary>
    public bool HasAny(IPAddress home) => _waiting.TryGetValue(home, out var household) && household.Count > 0;

    /// <summary>True if something of this player waits there.</summary>
    public bool HasAny(IPAddress home, int player) => _waiting.TryGetValue(home, out var household) && household.Waiting.ContainsKey(player);

    /// <param name="newcomerTurns">How many turns a newcomer takes at once; 0 for a player. Newcomers don't wait for the players of their address: half of the turns there are for them.</param>
    public void Add(IPAddress home, int player, T one, int newcomerTurns = 0)
    {
        if (!_waiting.TryGetValue(home, out var household)) _waiting[home] = household = new(saved);
        if (household.Count++ == 0) _homes.Add(home);
        Count++;
        if (newcomerTurns > 0)
        {
            household.Newcomers.AddLast((one, newcomerTurns));
            return;
        }
        if (!household.Waiting.TryGetValue(player, out var own))
        {
            household.Waiting[player] = own = new();
            household.Players.Add(player);
        }
        own.Enqueue(one);
    }

    public int CountNewcomers(IPAddress home) => _waiting.TryGetValue(home, out var household) ? household.Newcomers.Count : 0;

    /// <summary>How much waits, at all addresses together.</summary>
    public int Count { get; private set; }

    /// <summary>Takes out what has waited longest of a player, or of an address's newcomers. Nobody loses his last few: null then.</summary>
    /// <param name="mayLose">Asked about the one that would be taken out.</param>
    public T? TakeOldest(IPAddress home, int player, bool isNewcomer, Func<T, bool> mayLose)
    {
        var household = _waiting[home];
        var (newcomers, own) = (household.Newcomers, isNewcomer ? null : household.Waiting[player]);
        if ((own?.Count ?? newcomers.Count) <= Few) return default;
        var oldest = own is null ? newcomers.First!.Value.One : own.Peek();
        if (!mayLose(oldest)) return default;
        if (own is null) newcomers.RemoveFirst();
        else own.Dequeue();
        household.Count--;
        Count--;
        return oldest;
    }

    /// <summary>Takes the next address out of the queue. <see cref="TakeNext(IPAddress)"/> or <see cref="PutBack"/> adds it again.</summary>
    public IPAddress TakeHome() => _homes.TakeNext();

    public void PutBack(IPAddress home) => _homes.Add(home);

    public T TakeNext(IPAddress home)
    {
        Begin(home);
        var household = _waiting[home];
        T next;
        if ((household.IsOldestNext ? household.Newcomers.First : household.Newcomers.Last) is { } newcomer && (household.PlayersFirst == 0 || household.Waiting.Count == 0))
        {
            (next, household.PlayersFirst) = newcomer.Value;
            household.Newcomers.Remove(newcomer);
        }
        else
        {
            next = TakeNext(household);
            household.PlayersFirst = Math.Max(0, household.PlayersFirst - 1);
        }
        Count--;
        if (--household.Count > 0) _homes.Add(home);
        else if (!remembers) _waiting.Remove(home);
        return next;
    }

    /// <summary>A newcomer had left when the turn came, so the next one needn't wait for the players there.</summary>
    public void Skip(IPAddress home)
    {
        if (_waiting.TryGetValue(home, out var household)) household.PlayersFirst = 0;
    }

    /// <summary>Forgets the players of all addresses where nothing waits.</summary>
    public void Forget()
    {
        foreach (var (home, household) in _waiting)
            if (household.Count == 0) _waiting.Remove(home);
    }

    static T TakeNext(Household household)
    {
        var player = household.Players.TakeNext();
        household.Players.Begin(player);
        var own = household.Waiting[player];
        var next = own.Dequeue();
        if (own.Count > 0) household.Players.Add(player);
        else household.Waiting.Remove(player);
        return next;
    }

    /// <summary>Counts a turn that begins, also if it didn't have to wait.</summary>
    public void Begin(IPAddress home) => _homes.Begin(home);

    /// <summary>Adds the time that a turn has taken.</summary>
    public void End(IPAddress home, int player, long time)
    {
        _homes.End(home, time);
        if (!_waiting.TryGetValue(home, out var household)) return;
        household.Players.End(player, time);
        if (player == 0 && time > 0) household.IsOldestNext = !household.IsOldestNext;
    }
}
