namespace Dorvane.Client.Battle.Live;

/// <summary>One connection to the relay, for texts in both directions. What it tells comes on the game's thread.</summary>
public interface IRelaySocket
{
    /// <summary>Texts can be sent: they leave now, or as soon as the relay has answered.</summary>
    bool IsAlive { get; }

    /// <summary>The relay has answered.</summary>
    bool IsOpen { get; }

    event Action<string>? Received;

    /// <summary>The connection is over; the text says why, and is empty when that was meant.</summary>
    event Action<string>? Closed;

    void Open();
    void Send(string text);
    void Close();
}
