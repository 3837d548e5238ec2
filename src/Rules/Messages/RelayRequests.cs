using System.Text.Json.Serialization;
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Messages;

/// <summary>A message from the client to the relay. The keys are sent in the order of the parameters; the client adds the message's number.</summary>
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

/// <summary>Takes the player's place in a running battle again, over a new connection.</summary>
public sealed record ReturnRequest(string g, string clientId) : RelayRequest(RelayMethod.Return);

/// <summary>Player 2 has received the start of the round.</summary>
public sealed record TurnOrderReceivedRequest(string g, int playerNo, string clientId) : RelayRequest(RelayMethod.TurnOrderReceived);

/// <summary>Player 1 reports the start of a round.</summary>
public sealed record RoundStartRequest(string g, int playerNo, int round, List<FighterLite> fighters) : RelayRequest(RelayMethod.RoundStart);

/// <param name="p">The player's number.</param>
/// <param name="n">The quality of the sender's network, from 0 (best) to 2.</param>
/// <param name="i">The sender's round-trip time in milliseconds.</param>
/// <param name="mid">The message's number, which the client fills in. Declared here for its place in the order of the keys.</param>
/// <param name="df">Never filled.</param>
public sealed record MoveRequest(string g, int p, PlayerAction d, string clientId, int n, int i, int mid, List<string>? df, bool penalty) : RelayRequest(RelayMethod.Move);

/// <summary>Asks again for the other players' moves from a number on. It has no message number, because the client repeats it while moves are missing.</summary>
public sealed record MissingRequest(string g, int from, string clientId) : RelayRequest(RelayMethod.Missing);

public sealed record GameEndRequest(string g, int playerNo, int winnerPlayerNo) : RelayRequest(RelayMethod.GameEnd);

/// <summary>The opponent's time is long over, so the relay has to decide.</summary>
public sealed record TimeoutPingRequest(string g, string clientId) : RelayRequest(RelayMethod.TimeoutPing);

public sealed record PingRequest(string clientId) : RelayRequest(RelayMethod.Ping);
