using System.Diagnostics;
using System.Text.Json;
using System.Text.Json.Nodes;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;
using DV;

namespace Dorvane.Client.Battle.Live;

/// <summary>
/// The game's one line to the relay, from the arena to the result of a live battle. It sends each message until the relay has confirmed it,
/// and gives what arrives to the screen that listens. Everything happens on the game's thread, and all waits run on its clock.
/// </summary>
/// <param name="connect">Makes a connection that isn't open yet.</param>
public sealed class WebSocketClient(Clock clock, Func<ServerConfig> config, Func<IRelaySocket> connect)
{
    public enum NetworkStatus { High, Medium, Low }

    /// <summary>The messages of who has opened a room bear numbers from here on, those of the players smaller ones.</summary>
    public const int CreatorsMessages = 100_000;

    const int PlayersMessages = 10_000;
    const float ResendAfter = 5, PingEvery = 10;
    const int GoodPing = 200, FairPing = 400;

    readonly Queue<Message> _waiting = [];
    readonly Dictionary<int, JsonObject> _sent = [];
    IRelaySocket? _socket;
    Routine? _pinging;
    int _nextNumber = 1;
    double _pingSent;

    /// <summary>The one screen that listens. What arrives meanwhile waits for <see cref="DispatchMessageQueue"/>.</summary>
    public Action<Message>? OnWebSocketMessageReceived { get; set; }

    /// <summary>The connection was lost.</summary>
    public Action? OnDisconnected { get; set; }

    /// <summary>The match or the room; its code, too.</summary>
    public string gameId { get; set; } = "";

    /// <summary>What the relay calls this connection.</summary>
    public string clientId { get; private set; } = "";

    /// <summary>1 or 2 who fights, 0 who watches, -1 who has opened the room.</summary>
    public int playerNo { get; private set; } = 1;

    public bool IsWatcher => playerNo is 0 or -1;

    /// <summary>Nothing leaves any more: the player fights bots instead.</summary>
    public bool disabled { get; set; }

    /// <summary>Who has won the battle that was watched.</summary>
    public int? playerWinner { get; set; }

    /// <summary>Milliseconds that the last message took, there and back.</summary>
    public float lastPingTime { get; private set; }
    public NetworkStatus currentStatus => StatusOf((int)lastPingTime);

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

    public void DisconnectWebSocket()
    {
        var socket = _socket;
        Forget();
        // Nobody waits for an answer any more: to send something again would open a new line.
        _sent.Clear();
        socket?.Close();
        _pinging?.Stop();
    }

    /// <summary>A connection that has been replaced has nothing more to say.</summary>
    void Forget()
    {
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

    /// <summary>Asks for the moves that haven't arrived. Nobody confirms it: who still waits asks again.</summary>
    public void SendMissing(int from) => SendOnce(new MissingRequest(gameId, from, clientId));

    public void SendPing()
    {
        _pingSent = clock.Now;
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
        if (Message.Parse(text) is not { } message) return;
        if (message.method == RelayMethod.Connect) clientId = message.clientId;
        if (message.method == RelayMethod.Pong)
        {
            // 0 is what nobody has measured yet, and a relay near by answers within a frame.
            lastPingTime = MathF.Max(1, (float)(clock.Now - _pingSent) * 1000);
            return;
        }
        // The relay's copy of what was sent from here confirms it.
        if (message.messageId is { } number) _sent.Remove(number);
        if (OnWebSocketMessageReceived is { } listener) listener(message);
        else _waiting.Enqueue(message);
    }

    /// <summary>Hands over what arrived while nobody listened.</summary>
    public void DispatchMessageQueue()
    {
        while (OnWebSocketMessageReceived is { } listener && _waiting.TryDequeue(out var message)) listener(message);
    }
}
