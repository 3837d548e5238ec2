using Dorvane.Client.Battle.Live;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Time;
using DV;

namespace Dorvane.Client.Arena;

/// <summary>What a hall of the arena needs of the relay: a line that stays open, and the doors to rooms with a code.</summary>
/// <param name="game">The running game.</param>
/// <param name="clock">The hall's own: whoever leaves it waits for nothing any more.</param>
/// <param name="openStage">Begins the battle of a stage whose name was typed in place of a code.</param>
sealed class RoomDoors(GameHost game, Clock clock, Action<string> openStage)
{
    /// <summary>Seconds between two tries to reach the relay.</summary>
    const float ConnectEvery = 5;

    /// <summary>The relay lets somebody into a room within this, or says why not.</summary>
    const float AnswerTime = 10;

    readonly object _door = new();
    bool _isEntering;

    WebSocketClient Relay => game.Relay;

    /// <summary>The player has come into the hall, from wherever it was, and is nobody's opponent yet.</summary>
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

    public void ClickJoinRoom() => game.Popups.OpenInputPopup("Join Room Battle", "", "Enter room code", "JOIN", JoinBattleRoom);

    void JoinBattleRoom(string code)
    {
        if (!code.Contains("STG")) Enter(() => Relay.SendJoinGame(code, Seats.ConvertToMatchData(game)));
        else if (game.Backend.Stages.GetBaseStage(code) is not null) openStage(code);
        else game.Popups.ShowWarnError("Room code incorrect!");
    }

    /// <summary>One door at a time: a second click would open a second room.</summary>
    void Enter(Action ask)
    {
        if (_isEntering) return;
        _isEntering = true;
        clock.After(_door, AnswerTime, () =>
        {
            _isEntering = false;
            game.Popups.ShowWarnError("The arena doesn't answer. Please try again.");
        });
        Relay.ConnectWebSocket();
        ask();
    }

    /// <summary>What the relay says about rooms: the way into one, or why there is none.</summary>
    public void HandleMessage(Message message)
    {
        if (message.IsRefusal)
        {
            StayOutside();
            game.Popups.ShowWarnError(TextMarkup.Plain(message.message));
        }
        else if (message.method is RelayMethod.CreateResult or RelayMethod.Join && message.Read<CreateResultMessage>() is { } answer) OpenRoom(answer.game);
    }

    public void StayOutside()
    {
        _isEntering = false;
        clock.Stop(_door);
    }

    /// <summary>What the relay says from now on is for the room.</summary>
    void OpenRoom(Rules.Messages.Game room)
    {
        StayOutside();
        Seats.Enter(game, room);
        game.Settings.SetInt(SavedKeys.ObserversTotal, room.observers.Count);
        Relay.OnWebSocketMessageReceived = null;
        game.SceneChanger.LoadScene("BattleArena");
    }
}
