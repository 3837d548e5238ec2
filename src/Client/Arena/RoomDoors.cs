using Dorvane.Client.Battle.Live;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Time;
using DV;

namespace Dorvane.Client.Arena;

/// <summary>What the main screen of the arena needs from the relay: a permanent connection, and access to rooms with a code.</summary>
/// <param name="clock">The clock of the screen, so that all waiting ends when the player leaves it.</param>
/// <param name="openStage">Starts a stage whose name was entered in place of a room code.</param>
sealed class RoomDoors(GameHost game, Clock clock, Action<string> openStage)
{
    /// <summary>Seconds between two attempts to connect to the relay.</summary>
    const float ConnectEvery = 5;

    /// <summary>How long the relay may take to answer a request for a room, in seconds.</summary>
    const float AnswerTime = 10;

    readonly object _door = new();
    bool _isEntering;

    WebSocketClient Relay => game.Relay;

    /// <summary>Called when the player enters the screen. Forgets the players of the previous match.</summary>
    public void Open(Action<Message> listener)
    {
        (game.Session.attackerData, game.Session.defenderData) = (null, null);
        Relay.disabled = false;
        Relay.SetPlayerNo(1);
        Relay.OnWebSocketMessageReceived = listener;
        clock.Start(this, KeepConnection());
    }

    IEnumerator<float> KeepConnection()
    {
        yield return .5f;
        while (true)
        {
            Relay.ConnectWebSocket();
            yield return ConnectEvery;
        }
    }

    public void ClickCreateRoom() => Enter(() => Relay.SendCreateGame(Seats.ConvertToMatchData(game)));

    public void ClickJoinRoom() => game.Popups.OpenInputPopup(new("Join Room Battle", "Enter room code", "JOIN"), JoinBattleRoom);

    void JoinBattleRoom(string code)
    {
        if (!code.Contains("STG")) Enter(() => Relay.SendJoinGame(code, Seats.ConvertToMatchData(game)));
        else if (game.Backend.Stages.GetBaseStage(code) is { hasTutorial: false }) openStage(code);
        else game.Popups.ShowWarnError("Room code incorrect!");
    }

    /// <summary>Sends only one request at a time, because a second click would open a second room.</summary>
    void Enter(Action ask)
    {
        if (_isEntering) return;
        _isEntering = true;
        clock.After(_door, AnswerTime, () =>
        {
            _isEntering = false;
            game.Popups.ShowWarnError("The arena isn't responding. Please try again.");
        });
        Relay.ConnectWebSocket();
        ask();
    }

    /// <summary>Handles the relay's messages about rooms: enters a room, or shows why that is impossible.</summary>
    public void HandleMessage(Message message)
    {
        if (message.IsRefusal)
        {
            StayOutside();
            game.Popups.ShowWarnError(TextMarkup.Plain(message.message));
        }
        // Only answers to this player's own request open a room. After leaving one, a late message from there must not open it again.
        else if (message.IsAnswer && message.method is RelayMethod.CreateResult or RelayMethod.Join && message.Read<CreateResultMessage>() is { } answer) OpenRoom(answer.game);
    }

    public void StayOutside()
    {
        _isEntering = false;
        clock.Stop(_door);
    }

    /// <summary>From now on, the relay's messages are for the screen of the room.</summary>
    void OpenRoom(Rules.Messages.Game room)
    {
        StayOutside();
        Seats.Enter(game, room);
        game.Settings.SetInt(SavedKeys.ObserversTotal, room.observers.Count);
        Relay.OnWebSocketMessageReceived = null;
        game.SceneChanger.LoadScene("BattleArena");
    }
}
