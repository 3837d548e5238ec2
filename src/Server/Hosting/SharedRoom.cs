using System.Net;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Room that all have together, such as memory or connections. Some hold on to theirs for as long as they can.
/// So there is always a place for one more: when there is too little left, the address that has the most loses what it has had the longest.
/// </summary>
/// <param name="most">For all together.</param>
/// <param name="mostOfOne">For each address.</param>
sealed class SharedRoom(long most, long mostOfOne)
{
    readonly LinkedList<Place> _taken = [];
    readonly Dictionary<IPAddress, long> _sums = [];
    long _sum;

    /// <param name="home">Whose place it is.</param>
    /// <param name="size">How much room it takes.</param>
    /// <param name="giveUp">Ends whatever takes the room.</param>
    public Place Take(IPAddress home, long size, Action giveUp)
    {
        var place = new Place(this, home, size, giveUp);
        List<Place> lost = [];
        lock (_taken)
        {
            _taken.AddLast(place.Node);
            _sum += size;
            _sums[home] = _sums.GetValueOrDefault(home) + size;
            while (_sum > most || _sums.GetValueOrDefault(home) > mostOfOne)
            {
                var greediest = _sums.MaxBy(static one => one.Value).Key;
                var oldest = _taken.First(one => one.Home.Equals(greediest));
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
        lock (_taken)
        {
            // It can have been lost before.
            if (place.Node.List is null) return;
            _taken.Remove(place.Node);
            _sum -= place.Size;
            if ((_sums[place.Home] -= place.Size) == 0) _sums.Remove(place.Home);
        }
    }

    public sealed class Place : IDisposable
    {
        internal Place(SharedRoom room, IPAddress home, long size, Action giveUp)
        {
            (Room, Home, Size, GiveUp) = (room, home, size, giveUp);
            Node = new(this);
        }

        public SharedRoom Room { get; }
        internal LinkedListNode<Place> Node { get; }
        internal IPAddress Home { get; }
        internal long Size { get; }
        internal Action GiveUp { get; }

        public void Dispose() => Room.Free(this);
    }
}
