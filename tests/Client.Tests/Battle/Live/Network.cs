/*
 * Stands between clients and a real RelayHub without using sockets of the system. Both directions
 * go through Travel, which decides by the flags and the dice whether and when a message arrives,
 * and leaves the delivery to the shared clock. So nothing moves unless the test advances that
 * clock.
 */
using System.Net;
using Dorvane.Client.Battle.Live;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;
using Dorvane.Server.Arena.Relay;

namespace Dorvane.Client.Tests.Battle.Live;

/// <summary>A simulated connection to a relay, in one thread and on a clock controlled by the test. It can lose, delay, duplicate and reorder messages.</summary>
sealed class Network(RelayHub relay, Clock clock, Dice chance)
{
    const float Loss = .1f, Doubling = .1f, LongestDelay = 3, TimeToReturn = 15;

    readonly List<Socket> _sockets = [];

    public bool IsBad { get; set; }

    /// <summary>Connections stay open, but no message arrives.</summary>
    public bool IsDead { get; set; }

    public IRelaySocket Connect(int user, MatchData data)
    {
        _sockets.Add(new(this, user, data));
        return _sockets[^1];
    }

    /// <summary>Ends the connections of a player, and everything that is on its way there.</summary>
    public void Cut(int user)
    {
        // FindAll gives a separate list, so a Closed handler may connect again and add to _sockets
        // during the loop.
        foreach (var socket in _sockets.FindAll(socket => socket.User == user)) socket.Cut();
    }

    void Travel(Action arrive)
    {
        // Checked when a message sets out; what is already scheduled isn't affected.
        if (IsDead) return;
        // On a bad line, a first roll of 0.05 loses the message, while 0.5 followed by 0.05 sends
        // two copies. Copies draw their own delays below 3, so a later message can overtake an
        // earlier one.
        if (!IsBad) clock.After(this, 0, arrive);
        else if (chance.NextFloat() >= Loss)
            for (var copies = chance.NextFloat() < Doubling ? 2 : 1; copies > 0; copies--) clock.After(this, LongestDelay * chance.NextFloat(), arrive);
    }

    sealed class Socket(Network network, int user, MatchData data) : IRelaySocket
    {
        RelayClient? _client;

        public int User => user;
        public bool IsAlive { get; private set; }
        public bool IsOpen => IsAlive;
        public event Action<string>? Received;
        public event Action<string>? Closed;

        public void Open()
        {
            IsAlive = true;
            _client = network.Relay.Connect(user, IPAddress.Loopback, text => network.Travel(() => Received?.Invoke(text)));
        }

        /// <summary>
        /// IsAlive is checked on arrival, not on sending, so a message still under way when the
        /// connection ends is dropped.
        /// </summary>
        public void Send(string text) => network.Travel(() =>
        {
            if (IsAlive) network.Relay.Receive(_client!, text, _ => data);
        });

        public void Cut()
        {
            if (!IsAlive) return;
            IsAlive = false;
            network.Relay.TellCut(_client!);
            // The relay hears of the cut at once but of the final disconnection only 15 later,
            // which leaves the player time to return. Close has no such delay.
            network.Clock.After(network, TimeToReturn, () => network.Relay.Disconnect(_client!));
            Closed?.Invoke("The connection was cut.");
        }

        public void Close()
        {
            if (!IsAlive) return;
            IsAlive = false;
            network.Relay.Disconnect(_client!);
            Closed?.Invoke("");
        }
    }

    RelayHub Relay => relay;
    Clock Clock => clock;
}
