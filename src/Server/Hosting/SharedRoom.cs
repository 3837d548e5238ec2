using System.Net;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Room that all have together, such as memory or connections. Some hold on to theirs for as long as they can.
/// So there is always a place for one more: when there is too little left, the address that has the most loses what it hasn't used for the longest time.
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
    }

    readonly Dictionary<IPAddress, Share> _shares = [];
    long _sum;

    /// <param name="home">Whose place it is.</param>
    /// <param name="size">How much room it takes.</param>
    /// <param name="giveUp">Ends whatever takes the room. That can just have come to its end by itself.</param>
    public Place Take(IPAddress home, long size, Action giveUp)
    {
        var place = new Place(this, home, size, giveUp);
        List<Place> lost = [];
        lock (_shares)
        {
            if (!_shares.TryGetValue(home, out var own)) _shares[home] = own = new();
            own.Places.AddLast(place.Node);
            own.Sum += size;
            _sum += size;
            while (_sum > most || own.Sum > mostOfOne)
            {
                var greediest = own.Sum > mostOfOne ? own : _shares.Values.MaxBy(static share => share.Sum)!;
                var oldest = greediest.Places.First!.Value;
                if (oldest == place) break;
                Free(oldest);
                lost.Add(oldest);
            }
        }
        foreach (var one in lost) one.GiveUp();
        return place;
    }

    void Free(Place place)
    {
        lock (_shares)
        {
            // It can have been lost before.
            if (place.Node.List is null) return;
            var share = _shares[place.Home];
            share.Places.Remove(place.Node);
            share.Sum -= place.Size;
            _sum -= place.Size;
            if (share.Places.Count == 0) _shares.Remove(place.Home);
        }
    }

    void Use(Place place)
    {
        lock (_shares)
        {
            if (place.Node.List is not { } places) return;
            places.Remove(place.Node);
            places.AddLast(place.Node);
        }
    }

    public sealed class Place : IDisposable
    {
        readonly Action _giveUp;

        internal Place(SharedRoom room, IPAddress home, long size, Action giveUp)
        {
            (Room, Home, Size, _giveUp) = (room, home, size, giveUp);
            Node = new(this);
        }

        public SharedRoom Room { get; }
        internal LinkedListNode<Place> Node { get; }
        internal IPAddress Home { get; }
        internal long Size { get; }

        /// <summary>Others are given up before it.</summary>
        public void Use() => Room.Use(this);

        public void GiveUp()
        {
            Dispose();
            _giveUp();
        }

        public void Dispose() => Room.Free(this);
    }
}
