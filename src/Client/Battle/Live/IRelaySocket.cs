namespace Dorvane.Client.Battle.Live;

/// <summary>A connection to the relay that carries texts in both directions. Its events are raised on the game's thread.</summary>
public interface IRelaySocket
{
    /// <summary>Texts can be sent. They leave now, or as soon as the connection is open.</summary>
    bool IsAlive { get; }

    /// <summary>The connection is open.</summary>
    bool IsOpen { get; }

    event Action<string>? Received;

    /// <summary>The connection has ended. The text says why, and is empty if this game has closed it.</summary>
    event Action<string>? Closed;

    void Open();
    void Send(string text);
    void Close();
}
