using System.Net;
using System.Security.Cryptography;

namespace Dorvane.Server.Arena.Relay;

/// <summary>A client's connection to the relay. The user comes from the sign-in, room and player number from the relay: never from a message.</summary>
sealed class RelayClient(int userId, IPAddress home, Action<string> send, Action? hangUp, string token)
{
    public string Id { get; } = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(8));
    public int UserId => userId;
    public IPAddress Home => home;

    /// <summary>Closes the connection.</summary>
    public Action? HangUp => hangUp;

    /// <summary>The hash of the token that the connection was opened with.</summary>
    public string Token => token;

    /// <summary>When the search for an opponent began.</summary>
    public DateTimeOffset Since { get; set; }

    /// <summary>How long the player's game searches before it chooses bots.</summary>
    public TimeSpan Patience { get; set; }

    public RelayRoom? Room { get; set; }

    /// <summary>1 or 2 for players, 0 for spectators, -1 for the client that has opened the room.</summary>
    public int PlayerNo { get; set; }
    public bool IsPlayer => PlayerNo > 0;
    public bool IsFighting => IsPlayer && Room?.Battle is { IsGoingOn: true };

    /// <summary>The connection is lost. The battle doesn't know that yet.</summary>
    public bool IsCut { get; set; }

    /// <summary>When the last message came, as a timestamp of the relay's clock.</summary>
    public long Heard { get; set; }

    /// <summary>The player as others see it, with the team that fights.</summary>
    public MatchData Data { get; set; } = new();

    public void Send(string text) => send(text);

    /// <param name="number">Confirms the client's message of this number.</param>
    public void Send(object message, int? number = null) => Send(Write(message, number));

    public static string Write(object message, int? number = null)
    {
        var text = GameJson.Write(message);
        return number is null ? text : $"{text.AsSpan(0, text.Length - 1)},\"mid\":{number}}}";
    }

    public Client Describe() => new() { clientId = Id, playerNo = PlayerNo, isReady = Data.isReady, userData = Data };
}
