using System.Net;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Limited room that all clients share, such as memory or connections. Some keep theirs for as long as they can.
/// So room is made for each new place: the address that has the most loses something, and there the player who has the most loses the place that was used least recently.
/// Needed places go last. If there are no others, the new one is given up, unless somebody else there has more.
/// </summary>
/// <param name="most">For all addresses together.</param>
/// <param name="mostOfOne">For each address.</param>
/// <param name="usual">What a game needs in ordinary play. Players who have less count as if they had this much, so that hundreds of accounts with one place each don't push a neighbour out.</param>
/// <param name="mostNeeded">If an address has more than this, what is needed there is given up too, when the address has nothing else: thousands of accounts could fight each other for ever to keep their places.</param>
sealed class SharedRoom(long most, long mostOfOne = long.MaxValue, long usual = 0, long mostNeeded = long.MaxValue)
{
    sealed class Share(long usual)
    {
        public int Count { get; set; }
        public long Sum { get; set; }

        /// <summary>Places that can be given up, the least recently used first.</summary>
        public LinkedList<Place> Places { get; } = [];

        public (long, long) Rank => (-Math.Max(Sum, usual), Places.First!.Value.LastUse);
    }

    /// <param name="number">Different for each, so that no two have the same rank.</param>
    sealed class Household(long number)
    {
        public long Sum { get; set; }

        /// <summary>By the players' ids; 0 is for all clients that haven't signed in.</summary>
        public Dictionary<int, Share> Players { get; } = [];

        /// <summary>Players with places that can be given up. The first one is next to lose one.</summary>
        public SortedSet<Share> Order { get; } = new(Comparer<Share>.Create(static (one, other) => one.Rank.CompareTo(other.Rank)));

        public (long, long) Rank => (-Sum, Order.Min?.Places.First!.Value.LastUse ?? -number);
    }

    /// <summary>How many needed places are checked again for each new one.</summary>
    const int LooksAgain = 10;

    readonly Dictionary<IPAddress, Household> _homes = [];

    /// <summary>Addresses that can give something up, the next one first. Kept in order, because thousands of new places can come a second while thousands are taken, and a search would take too long.</summary>
    readonly SortedSet<Household> _order = new(Comparer<Household>.Create(static (one, other) => one.Rank.CompareTo(other.Rank)));

    /// <summary>Places that were needed when they should have been given up.</summary>
    readonly LinkedList<Place> _needed = [];
    long _sum, _uses;

    /// <param name="home">The owner's address.</param>
    /// <param name="player">The owner's id; null if he hasn't signed in.</param>
    /// <param name="size">How much room it takes.</param>
    /// <param name="giveUp">Ends whatever takes the room. It may just have ended by itself.</param>
    public Place Take(IPAddress home, int? player, long size, Action giveUp)
    {
        var place = new Place(this, home, player ?? 0, size, giveUp);
        List<Place> lost = [];
        lock (_homes)
        {
            LookAgain();
            // Counts as needed meanwhile, so that it isn't given up to make room for itself.
            Add(place, isNeeded: true);
            var household = _homes[home];
            while (_sum > most || household.Sum > mostOfOne)
            {
                var isHomeFull = household.Sum > mostOfOne;
                // Something larger than the limit is allowed if it is alone.
                if ((isHomeFull ? household.Sum : _sum) == size) break;
                var next = FindNext(isHomeFull ? household : null, place) ?? place;
                Free(next);
                lost.Add(next);
                if (next == place) break;
            }
            if (place.Node.List is not null) Move(place, isNeeded: false);
        }
        foreach (var one in lost) one.GiveUp();
        return place;
    }

    /// <param name="full">An address that exceeds its own share. Null to make room for all.</param>
    /// <param name="added">The place that room is made for.</param>
    Place? FindNext(Household? full, Place added)
    {
        while ((full ?? _order.Min) is { } home)
        {
            if (home.Order.Min is not { } share) return FindNeeded(home, added);
            var place = share.Places.First!.Value;
            if (!place.IsNeeded()) return place;
            Move(place, isNeeded: true);
        }
        return null;
    }

    /// <summary>One client with hundreds of accounts could need several places for each, and its neighbours would get none.</summary>
    Place? FindNeeded(Household home, Place added) =>
        _needed.Where(place => _homes[place.Home] == home).MinBy(place => (-home.Players[place.Player].Sum, place != added, place.LastUse));

    void LookAgain()
    {
        for (var looks = Math.Min(LooksAgain, _needed.Count); looks > 0; looks--)
        {
            var place = _needed.First!.Value;
            Move(place, place.IsNeeded());
        }
    }

    void Add(Place place, bool isNeeded = false)
    {
        if (!_homes.TryGetValue(place.Home, out var home)) _homes[place.Home] = home = new(++_uses);
        if (!home.Players.ContainsKey(place.Player)) home.Players[place.Player] = new(usual);
        place.LastUse = ++_uses;
        Change(place, 1, isNeeded);
    }

    void Move(Place place, bool isNeeded) => Change(place, 0, isNeeded);

    /// <param name="place">A place that is new, removed, or from now on needed or not.</param>
    /// <param name="count">1 for a new place, -1 for a removed one, 0 otherwise.</param>
    /// <param name="isNeeded">Null for a removed place.</param>
    void Change(Place place, int count, bool? isNeeded)
    {
        var home = _homes[place.Home];
        var share = home.Players[place.Player];
        // An element has to leave a sorted set before its rank changes.
        _order.Remove(home);
        if (share.Places.Count > 0) home.Order.Remove(share);
        place.Node.List?.Remove(place.Node);
        if (isNeeded == true) _needed.AddLast(place.Node);
        // A place that was needed returns to its old rank.
        else if (isNeeded == false && share.Places.First?.Value.LastUse > place.LastUse) share.Places.AddFirst(place.Node);
        else if (isNeeded == false) share.Places.AddLast(place.Node);
        share.Count += count;
        share.Sum += count * place.Size;
        home.Sum += count * place.Size;
        _sum += count * place.Size;
        if (share.Places.Count > 0) home.Order.Add(share);
        if (home.Order.Count > 0 || home.Sum > mostNeeded) _order.Add(home);
        if (share.Count == 0) home.Players.Remove(place.Player);
        if (home.Players.Count == 0) _homes.Remove(place.Home);
    }

    void Free(Place place)
    {
        lock (_homes)
        {
            // It may have been given up before.
            if (place.Node.List is not null) Change(place, -1, null);
        }
    }

    void Use(Place place, int? player)
    {
        lock (_homes)
        {
            if (place.Node.List is null) return;
            Change(place, -1, null);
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

        /// <summary>True if the owner would lose more than the place, such as a live battle. Called within a lock, so it has to answer at once.</summary>
        public Func<bool> IsNeeded { get; set; } = static () => false;

        /// <summary>Marks the place as just used, so that others are given up before it.</summary>
        /// <param name="player">The player who uses it, if known.</param>
        public void Use(int? player) => Room.Use(this, player);

        public void GiveUp()
        {
            Dispose();
            _giveUp();
        }

        public void Dispose() => Room.Free(this);
    }
}
