using System.Net;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Room that all have together, such as memory or connections. Some hold on to theirs for as long as they can.
/// So there is always a place for one more: when there is too little left, the player who has the most loses what he hasn't used for the longest time.
/// Of equals, it is one at the address that has the most. A player keeps his line, however many a neighbour opens, and however many players share his address.
/// Only what is needed stays: where there is nothing else, whoever comes finds no place.
/// </summary>
/// <param name="most">For all together.</param>
/// <param name="mostOfOne">For each address.</param>
sealed class SharedRoom(long most, long mostOfOne = long.MaxValue)
{
    sealed class Share
    {
        public long Sum { get; set; }

        /// <summary>The last one was used last.</summary>
        public LinkedList<Place> Places { get; } = [];

        /// <summary>What its owner can miss, except for what has just come.</summary>
        public Place? FindNext(Place newest)
        {
            foreach (var place in Places)
                if (place != newest && !place.IsNeeded()) return place;
            return null;
        }
    }

    sealed class Household
    {
        public long Sum { get; set; }

        /// <summary>By their numbers; 0 is everybody who hasn't signed in.</summary>
        public Dictionary<int, Share> Players { get; } = [];
    }

    readonly Dictionary<IPAddress, Household> _homes = [];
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
            Add(place);
            while (_sum > most || _homes[home].Sum > mostOfOne)
            {
                var (homes, sum) = _homes[home].Sum > mostOfOne ? ([_homes[home]], _homes[home].Sum) : ((IEnumerable<Household>)_homes.Values, _sum);
                // Something that is too large for all others still has its place when it is alone.
                if (sum == size) break;
                var next = homes.SelectMany(home => home.Players.Values.Select(share => (Place: share.FindNext(place), share.Sum, AtHome: home.Sum)))
                    .Where(static next => next.Place is not null).DefaultIfEmpty().MinBy(static next => (-next.Sum, -next.AtHome, next.Place?.LastUse)).Place;
                Free(next ?? place);
                lost.Add(next ?? place);
                if (next is null) break;
            }
        }
        foreach (var one in lost) one.GiveUp();
        return place;
    }

    void Add(Place place)
    {
        if (!_homes.TryGetValue(place.Home, out var home)) _homes[place.Home] = home = new();
        if (!home.Players.TryGetValue(place.Player, out var share)) home.Players[place.Player] = share = new();
        share.Places.AddLast(place.Node);
        place.LastUse = ++_uses;
        share.Sum += place.Size;
        home.Sum += place.Size;
        _sum += place.Size;
    }

    void Free(Place place)
    {
        lock (_homes)
        {
            // It can have been lost before.
            if (place.Node.List is null) return;
            var home = _homes[place.Home];
            var share = home.Players[place.Player];
            share.Places.Remove(place.Node);
            share.Sum -= place.Size;
            home.Sum -= place.Size;
            _sum -= place.Size;
            if (share.Places.Count == 0) home.Players.Remove(place.Player);
            if (home.Players.Count == 0) _homes.Remove(place.Home);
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
