using System.Text.Json.Serialization;
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Messages;

/// <summary>What the game sends to the relay. The keys travel in the order in which they stand here; the client adds the message's number.</summary>
/// <param name="m">The message's name.</param>
public abstract record RelayRequest([property: JsonPropertyOrder(-1)] string m);

/// <summary>Opens a room for others.</summary>
public sealed record CreateRoomRequest(MatchData userData, string clientId) : RelayRequest(RelayMethod.Create);

/// <summary>Looks for an opponent.</summary>
/// <param name="env">"prod" or "dev".</param>
/// <param name="rank">The division, 1 to 17.</param>
public sealed record QuickMatchRequest(string env, int version, string ip, int rank, MatchData userData, string clientId) : RelayRequest(RelayMethod.QuickMatch);

/// <summary>Stops looking, or turns an opponent down.</summary>
public sealed record CancelQuickMatchRequest(string clientId, string user_id, string gameId, bool time_out, bool accepted) : RelayRequest(RelayMethod.CancelQuickMatch);

/// <summary>Enters a room by its code.</summary>
public sealed record JoinRequest(string gameId, MatchData userData, string clientId) : RelayRequest(RelayMethod.Join);

public sealed record ReadyRequest(string gameId, int playerNo, bool isReady, string clientId) : RelayRequest(RelayMethod.Ready);

public sealed record LeaveRequest(string g, int playerNo, string clientId) : RelayRequest(RelayMethod.Leave);

/// <summary>Player 2 has heard of the round.</summary>
public sealed record TurnOrderReceivedRequest(string g, int playerNo, string clientId) : RelayRequest(RelayMethod.TurnOrderReceived);

/// <summary>Player 1 tells how its round begins.</summary>
public sealed record RoundStartRequest(string g, int playerNo, int round, List<FighterLite> fighters) : RelayRequest(RelayMethod.RoundStart);

/// <param name="p">The player's number.</param>
/// <param name="n">How good the sender's network is: 0 to 2, 0 is best.</param>
/// <param name="i">How long its messages take, in milliseconds.</param>
/// <param name="mid">Stands among the others here; the client puts the right number in.</param>
/// <param name="df">Nobody fills it.</param>
public sealed record MoveRequest(string g, int p, PlayerAction d, string clientId, int n, int i, int mid, List<string>? df, bool penalty) : RelayRequest(RelayMethod.Move);

/// <summary>Asks once more for the other players' moves from a number on. It has no number itself: who still misses something asks again.</summary>
public sealed record MissingRequest(string g, int from, string clientId) : RelayRequest(RelayMethod.Missing);

public sealed record GameEndRequest(string g, int playerNo, int winnerPlayerNo) : RelayRequest(RelayMethod.GameEnd);

/// <summary>The opponent is long over its time: the relay decides.</summary>
public sealed record TimeoutPingRequest(string g, string clientId) : RelayRequest(RelayMethod.TimeoutPing);

public sealed record PingRequest(string clientId) : RelayRequest(RelayMethod.Ping);
