using System.Diagnostics;
using System.Text.Json;
using System.Text.Json.Nodes;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;
using DV;

namespace Dorvane.Client.Battle.Live;

/// <summary>
/// The game's connection to the relay, from the arena to the result of a live battle. It sends each message until the relay has confirmed it,
/// and passes those that arrive to the current screen. Everything happens on the game's thread, and all waits run on its clock.
/// </summary>
/// <param name="connect">Creates a connection without opening it.</param>
public sealed class WebSocketClient(Clock clock, Func<ServerConfig> config, Func<IRelaySocket> connect)
{
    public enum NetworkStatus { High, Medium, Low }

    /// <summary>The messages of a room's creator have numbers from here on, those of the players smaller ones.</summary>
    public const int CreatorsMessages = 100_000;

    const int PlayersMessages = 10_000;
    const float ResendAfter = 5, PingEvery = 10, LookAgain = .5f;
    const int GoodPing = 200, FairPing = 400;

    /// <summary>How long the relay's answer may take before the connection counts as stalled, and when something else must be wrong, because a dead connection has ended by then.</summary>
    const float LateAnswer = 2, LostAnswer = 40;

    readonly Queue<Message> _waiting = [];
    readonly Dictionary<int, JsonObject> _sent = [];
    IRelaySocket? _socket;
    Routine? _pinging;
    int _nextNumber = 1;
    double _pingSent;
    double? _askedAt;

    /// <summary>The screen that receives messages. Without one, they wait for <see cref="DispatchMessageQueue"/>.</summary>
    public Action<Message>? OnWebSocketMessageReceived { get; set; }

    /// <summary>The connection was lost.</summary>
    public Action? OnDisconnected { get; set; }

    /// <summary>The ID of the match or of the room, which is also the room's code.</summary>
    public string gameId { get; set; } = "";

    /// <summary>The relay's ID for this connection.</summary>
    public string clientId { get; private set; } = "";

    /// <summary>1 or 2 for a player, 0 for a spectator, -1 for the creator of a room.</summary>
    public int playerNo { get; private set; } = 1;

    public bool IsWatcher => playerNo is 0 or -1;

    /// <summary>Messages aren't sent any more, because the player fights bots instead.</summary>
    public bool disabled { get; set; }

    /// <summary>The winner of a battle that was watched.</summary>
    public int? playerWinner { get; set; }

    /// <summary>Milliseconds that the last ping took, there and back.</summary>
    public float lastPingTime { get; private set; }
    public NetworkStatus currentStatus => IsStalled ? NetworkStatus.Low : StatusOf((int)lastPingTime);

    /// <summary>The connection was lost in the middle of a battle, and the relay hasn't let the player back in yet.</summary>
    public bool IsReturning { get; private set; }

    /// <summary>The relay's answers don't arrive at the moment, or the connection was lost and is being made again.</summary>
    public bool IsStalled => IsReturning || clock.Now - _askedAt is > LateAnswer and < LostAnswer;

    public static NetworkStatus StatusOf(int ping) => ping < GoodPing ? NetworkStatus.High : ping < FairPing ? NetworkStatus.Medium : NetworkStatus.Low;

    public bool isWSConnected() => _socket is { IsOpen: true };

    public void SetPlayerNo(int number) => playerNo = number;

    /// <summary>Does nothing while there is a connection, or one is being made.</summary>
    public void ConnectWebSocket()
    {
        if (_socket is { IsAlive: true }) return;
        Forget();
        _socket = connect();
        _socket.Received += Receive;
        _socket.Closed += Close;
        _socket.Open();
        if (_pinging is null or { Ended: true }) _pinging = clock.Start(this, Ping());
    }

    /// <summary>Comes back into the battle over a new connection. Until the relay has agreed, all messages wait.</summary>
    public void Return()
    {
        IsReturning = true;
        ConnectWebSocket();
        SendOnce(new ReturnRequest(gameId, clientId));
    }

    public void DisconnectWebSocket()
    {
        IsReturning = false;
        var socket = _socket;
        Forget();
        // Ends all repetitions, which would open a new connection.
        _sent.Clear();
        socket?.Close();
        _pinging?.Stop();
    }

    /// <summary>Stops listening to the old connection.</summary>
    void Forget()
    {
        _askedAt = null;
        if (_socket is null) return;
        _socket.Received -= Receive;
        _socket.Closed -= Close;
        _socket = null;
    }

    void Close(string reason)
    {
        Forget();
        if (reason.Length == 0) return;
        Trace.TraceWarning("Relay: " + reason);
        OnDisconnected?.Invoke();
    }

    // Messages to the relay

    public void SendCreateGame(MatchData userData)
    {
        _waiting.Clear();
        Send(new CreateRoomRequest(userData, clientId));
    }

    /// <param name="rank">The player's division.</param>
    public void SendQuickMatch(MatchData userData, int rank)
    {
        _nextNumber = 1;
        _sent.Clear();
        var own = config();
        Send(new QuickMatchRequest(own.isDev ? "dev" : "prod", ServerConfig.CalculateBuildVersionDigit(ServerConfig.GetBuildVersion()),
            own.publicIP, rank, userData, clientId));
    }

    public void SendCancelQuickMatch(string userID, bool isTimeOutCancel, bool accepted) =>
        Send(new CancelQuickMatchRequest(clientId, userID, gameId, isTimeOutCancel, accepted));

    public void SendJoinGame(string code, MatchData userData)
    {
        _waiting.Clear();
        gameId = code;
        Send(new JoinRequest(code, userData, clientId));
    }

    public void SendReady(bool isReady) => Send(new ReadyRequest(gameId, playerNo, isReady, clientId));
    public void SendLeave() => Send(new LeaveRequest(gameId, playerNo, clientId));
    public void SendTurnOrderRecieved() => Send(new TurnOrderReceivedRequest(gameId, playerNo, clientId));
    public void SendRoundStart(int round, List<FighterLite> fighters) => Send(new RoundStartRequest(gameId, playerNo, round, fighters));

    public void SendMove(PlayerAction decision, bool isPenalty) =>
        Send(new MoveRequest(gameId, playerNo, decision, clientId, (int)currentStatus, (int)lastPingTime, 0, null, isPenalty));

    public void SendGameEnd(bool isVictory)
    {
        if (isWSConnected()) Send(new GameEndRequest(gameId, playerNo, isVictory ? playerNo : 3 - playerNo));
    }

    public void SendTimeoutPing() => Send(new TimeoutPingRequest(gameId, clientId));

    /// <summary>Asks for moves that haven't arrived. This message isn't confirmed or repeated: the caller asks again if necessary.</summary>
    public void SendMissing(int from) => SendOnce(new MissingRequest(gameId, from, clientId));

    public void SendPing()
    {
        _pingSent = clock.Now;
        if (isWSConnected()) _askedAt ??= _pingSent;
        SendOnce(new PingRequest(clientId));
    }

    void SendOnce<T>(T request) where T : RelayRequest
    {
        if (_socket is { IsAlive: true }) _socket.Send(GameJson.Write(request));
    }

    void Send<T>(T request) where T : RelayRequest
    {
        if (!disabled) clock.Start(this, SendUntilConfirmed(JsonSerializer.SerializeToNode(request, GameJson.Options)!.AsObject()));
    }

    IEnumerator<float> SendUntilConfirmed(JsonObject message)
    {
        var number = 0;
        do
        {
            while (IsReturning) yield return LookAgain;
            if (_socket is not { IsAlive: true })
            {
                Trace.TraceWarning("Relay: there is no connection.");
                OnDisconnected?.Invoke();
                ConnectWebSocket();
                yield break;
            }
            if (number == 0)
            {
                number = _nextNumber++ + (playerNo == -1 ? CreatorsMessages : playerNo * PlayersMessages);
                message["mid"] = number;
                _sent[number] = message;
            }
            Trace.WriteLine($"Relay: {message["m"]} {number}");
            _socket.Send(message.ToJsonString(GameJson.Options));
            _askedAt ??= clock.Now;
            yield return ResendAfter;
        }
        while (!disabled && _sent.GetValueOrDefault(number) == message);
    }

    IEnumerator<float> Ping()
    {
        while (true)
        {
            yield return PingEvery;
            SendPing();
        }
    }

    // Messages from the relay

    void Receive(string text)
    {
        _askedAt = null;
        if (Message.Parse(text) is not { } message) return;
        if (message.method == RelayMethod.Connect) clientId = message.clientId;
        if (message.method == RelayMethod.Pong)
        {
            // At least 1, because 0 means that nothing was measured, and a relay near by answers within a frame.
            lastPingTime = MathF.Max(1, (float)(clock.Now - _pingSent) * 1000);
            return;
        }
        if (message.method == RelayMethod.Return) IsReturning = false;
        // The relay confirms a message by sending a copy of it back.
        if (message.messageId is { } number) message.IsAnswer = _sent.Remove(number);
        if (OnWebSocketMessageReceived is { } listener) listener(message);
        else _waiting.Enqueue(message);
    }

    /// <summary>Passes on the messages that arrived while no screen listened.</summary>
    public void DispatchMessageQueue()
    {
        while (OnWebSocketMessageReceived is { } listener && _waiting.TryDequeue(out var message)) listener(message);
    }
}
