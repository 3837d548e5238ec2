using System.Net;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Room that all have together, such as memory or connections. Some hold on to theirs for as long as they can.
/// So there is always a place for one more: when there is too little left, the address that has the most loses something, and there the player who has: what he hasn't used for the longest time.
/// Only what is needed stays: where there is nothing else, whoever comes finds no place.
/// </summary>
/// <param name="most">For all together.</param>
/// <param name="mostOfOne">For each address.</param>
/// <param name="usual">What a game needs in ordinary play. Who has no more than that has as little as any neighbour: hundreds of accounts with one each take him nothing.</param>
/// <param name="mostNeeded">Where an address has more than this, nothing there is needed: somebody could let thousands of accounts fight each other for ever.</param>
sealed class SharedRoom(long most, long mostOfOne = long.MaxValue, long usual = 0, long mostNeeded = long.MaxValue)
{
    sealed class Share(long usual)
    {
        public int Count { get; set; }
        public long Sum { get; set; }

        /// <summary>What its owner can miss. The last one was used last.</summary>
        public LinkedList<Place> Places { get; } = [];

        public (long, long) Rank => (-Math.Max(Sum, usual), Places.First!.Value.LastUse);
    }

    sealed class Household
    {
        public long Sum { get; set; }

        /// <summary>By their numbers; 0 is everybody who hasn't signed in.</summary>
        public Dictionary<int, Share> Players { get; } = [];

        /// <summary>Those who can miss something. The first one loses it.</summary>
        public SortedSet<Share> Order { get; } = new(Comparer<Share>.Create(static (one, other) => one.Rank.CompareTo(other.Rank)));

        public (long, long) Rank => (-Sum, Order.Min!.Places.First!.Value.LastUse);
    }

    /// <summary>Of those that are needed, so many are looked at again for each that comes.</summary>
    const int LooksAgain = 10;

    readonly Dictionary<IPAddress, Household> _homes = [];

    /// <summary>Thousands can come a second while thousands have a place, and nobody has time to look through them. So the next one to go is always known.</summary>
    readonly SortedSet<Household> _order = new(Comparer<Household>.Create(static (one, other) => one.Rank.CompareTo(other.Rank)));

    /// <summary>Places that were needed when it was their turn to go.</summary>
    readonly LinkedList<Place> _needed = [];
    long _sum, _uses;

    /// <param name="home">Whose place it is.</param>
    /// <param name="player">Who it is there; null for a stranger.</param>
    /// <param name="size">How much room it takes.</param>
    /// <param name="giveUp">Ends whatever takes the room. That can just have come to its end by itself.</param>
    public Place Take(IPAddress home, int? player, long size, Action giveUp)
    {
        var place = new Place(this, home, player ?? 0, size, giveUp);
        List<Place> lost = [];
        lock (_homes)
        {
            LookAgain();
            // What has just come isn't given up for itself.
            Add(place, isNeeded: true);
            var household = _homes[home];
            while (_sum > most || household.Sum > mostOfOne)
            {
                var isHomeFull = household.Sum > mostOfOne;
                // Something that is too large for all others still has its place when it is alone.
                if ((isHomeFull ? household.Sum : _sum) == size) break;
                var next = FindNext(isHomeFull ? household : null) ?? place;
                Free(next);
                lost.Add(next);
                if (next == place) break;
            }
            if (place.Node.List is not null) Move(place, isNeeded: false);
        }
        foreach (var one in lost) one.GiveUp();
        return place;
    }

    /// <param name="home">Null for all.</param>
    Place? FindNext(Household? home)
    {
        while ((home ?? _order.Min)?.Order.Min is { } share)
        {
            var place = share.Places.First!.Value;
            // Neighbours take each other nothing that is needed.
            if (!(home is null ? IsNeeded(place) : place.IsNeeded())) return place;
            Move(place, isNeeded: true);
        }
        return null;
    }

    bool IsNeeded(Place place) => _homes[place.Home].Sum <= mostNeeded && place.IsNeeded();

    void LookAgain()
    {
        for (var looks = Math.Min(LooksAgain, _needed.Count); looks > 0; looks--)
        {
            var place = _needed.First!.Value;
            Move(place, IsNeeded(place));
        }
    }

    void Add(Place place, bool isNeeded = false)
    {
        if (!_homes.TryGetValue(place.Home, out var home)) _homes[place.Home] = home = new();
        if (!home.Players.ContainsKey(place.Player)) home.Players[place.Player] = new(usual);
        place.LastUse = ++_uses;
        Change(place, 1, isNeeded);
    }

    void Move(Place place, bool isNeeded) => Change(place, 0, isNeeded);

    /// <param name="place">What comes, goes, or is needed from now on, or no more.</param>
    /// <param name="count">By how many places its owner has more.</param>
    /// <param name="isNeeded">Null when it goes.</param>
    void Change(Place place, int count, bool? isNeeded)
    {
        var home = _homes[place.Home];
        var share = home.Players[place.Player];
        // Whoever stands in an order leaves it before his rank changes.
        if (home.Order.Count > 0) _order.Remove(home);
        if (share.Places.Count > 0) home.Order.Remove(share);
        place.Node.List?.Remove(place.Node);
        if (isNeeded == true) _needed.AddLast(place.Node);
        // What was needed has its old rank again.
        else if (isNeeded == false && share.Places.First?.Value.LastUse > place.LastUse) share.Places.AddFirst(place.Node);
        else if (isNeeded == false) share.Places.AddLast(place.Node);
        share.Count += count;
        share.Sum += count * place.Size;
        home.Sum += count * place.Size;
        _sum += count * place.Size;
        if (share.Places.Count > 0) home.Order.Add(share);
        if (home.Order.Count > 0) _order.Add(home);
        if (share.Count == 0) home.Players.Remove(place.Player);
        if (home.Players.Count == 0) _homes.Remove(place.Home);
    }

    void Free(Place place)
    {
        lock (_homes)
        {
            // It can have been lost before.
            if (place.Node.List is not null) Change(place, -1, null);
        }
    }

    void Use(Place place, int? player)
    {
        lock (_homes)
        {
            if (place.Node.List is null) return;
            Free(place);
            place.Player = player ?? place.Player;
            Add(place);
        }
    }

    public sealed class Place : IDisposable
    {
        readonly Action _giveUp;

        internal Place(SharedRoom room, IPAddress home, int player, long size, Action giveUp)
        {
            (Room, Home, Player, Size, _giveUp) = (room, home, player, size, giveUp);
            Node = new(this);
        }

        public SharedRoom Room { get; }
        internal LinkedListNode<Place> Node { get; }
        internal IPAddress Home { get; }
        internal int Player { get; set; }
        internal long Size { get; }

        /// <summary>Later uses have higher numbers.</summary>
        internal long LastUse { get; set; }

        /// <summary>Its owner would lose more by it than the place. Asked in the middle of other work, so it has to answer at once.</summary>
        public Func<bool> IsNeeded { get; set; } = static () => false;

        /// <summary>Others are given up before it.</summary>
        /// <param name="player">Who has used it, where that is known.</param>
        public void Use(int? player) => Room.Use(this, player);

        public void GiveUp()
        {
            Dispose();
            _giveUp();
        }

        public void Dispose() => Room.Free(this);
    }
}
