/*
 * Runs the screen between choosing an opponent and loading the battle. Prepare fills both seats
 * for a fight against an absent opponent and then loads the fighters' films. In a room, Start
 * connects the relay's messages to the handler, which updates the seats in the session and then
 * redraws from them; the relay's Start message leads to the battle. Without a room, ClickFight
 * builds the battle from the same two seats. The _isLeaving flag is shared by the ways out of a
 * room, so that only the first one takes effect.
 */
using Dorvane.Client.Battle.Live;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using DV;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Arena;

/// <summary>
/// The screen before an arena battle. In a room with a code, two players declare that they are ready, others watch, and the relay starts the battle for all of them.
/// Against an absent opponent, the player starts the battle.
/// </summary>
public sealed partial class BattleArenaController(GameHost game) : PlaceScene(game, new(150, 128, 196))
{
    /// <summary>
    /// Once _isLeaving is set, later relay messages, a lost connection and further attempts to go
    /// back are ignored.
    /// </summary>
    bool isRevealRoomCode, _isLeaving;

    WebSocketClient Relay => Game.Relay;
    GameSession Session => Game.Session;
    string RoomCode => Session.pvpRoomID;
    bool IsRoom => Session.pvpType == PvpType.HUMAN_VS_HUMAN;
    bool IsPlayer => IsRoom && !Relay.IsWatcher;

    protected override string Place => "Stage/STG001 The Streets/BG TheStreet 1";
    protected override bool IsArena => true;

    public override Task Prepare(IProgress<float> progress)
    {
        // The seats have to be filled before PrepareFighters runs below, because it takes the
        // fighters to load from them.
        if (Session.pvpType == PvpType.HUMAN_VS_AI && Session.opponentData is { } opponent)
        {
            var own = Seats.ConvertToMatchData(Game);
            (Session.attackerData, Session.defenderData) = (new() { userData = own }, new() { userData = Seats.ConvertToMatchData(opponent, own.pvp_division) });
        }
        return Task.WhenAll(base.Prepare(progress), VersusLight.Prepare(Game), PrepareFighters());
    }

    /// <summary>
    /// Empty seats add no fighters. The strangers are always loaded, since ShowSide draws them for
    /// a seat that is or becomes free.
    /// </summary>
    Task PrepareFighters() =>
        Game.Films.Prepare(Seats.Of(Game).SelectMany(static client => client?.userData?.fighters ?? []).Select(FighterLooks.Of).Concat(MatchPanel.Strangers));

    public override void Start()
    {
        // The order matters: the handler writes into widgets that Build creates, and the queue is
        // dispatched only once the handler is set, so a message delivered then can already be
        // shown.
        Build();
        if (!IsRoom) return;
        Relay.OnDisconnected = LoseConnection;
        Relay.OnWebSocketMessageReceived = HandleWebSocketMessageReceived;
        Relay.DispatchMessageQueue();
    }

    public override void Draw(SpriteBatch sprites)
    {
        base.Draw(sprites);
        VersusLight.Draw(Game, sprites);
    }

    public override void End()
    {
        // Clears the handler only if it is still this screen's, so one that another screen has set
        // in the meantime survives.
        if (Relay.OnWebSocketMessageReceived == HandleWebSocketMessageReceived) Relay.OnWebSocketMessageReceived = null;
        Relay.OnDisconnected = null;
        base.End();
    }

    public override void GoBack() => OnLeave();

    void OnLeave()
    {
        if (_isLeaving) return;
        _isLeaving = true;
        // The flag above keeps a second press from sending another leave message or going back two
        // screens.
        if (IsRoom) Relay.SendLeave();
        Game.SceneChanger.PreviousScene();
    }

    void LoseConnection()
    {
        if (_isLeaving) return;
        // Goes back without a leave message, as there is no connection left to send it on.
        _isLeaving = true;
        Game.Popups.ShowWarnError("Lost connection to the room.");
        Game.SceneChanger.PreviousScene();
    }

    /// <summary>Changes whether the player is ready. The screen shows it immediately, before the relay confirms it.</summary>
    void OnClickChangeStatus()
    {
        if (Session.attackerData?.userData is not { } own) return;
        // isReady can be null, which counts as not ready: null or false becomes true, and true
        // becomes false.
        own.isReady = own.isReady != true;
        Relay.SendReady(own.isReady == true);
        ShowStatus();
    }

    void ClickFight()
    {
        // Less than 1 energy stops the fight, and the button is disabled for a second after the
        // warning.
        if (Session.userStatus?.pvp.pvp_energy < 1)
        {
            Game.Popups.ShowWarnError("PVP energy not enough!");
            _start!.Enabled = false;
            Clock.After(this, 1, () => _start.Enabled = true);
            return;
        }
        if (Session.attackerData?.userData is not { } left || Session.defenderData?.userData is not { } right) return;
        Relay.SetPlayerNo(1);
        // Only a battle of type AI_VS_AI counts as practice.
        var battle = ArenaFight.Between(left, right, Session.pvpType) with { IsPractice = Session.pvpType == PvpType.AI_VS_AI };
        if (!battle.HasTeam(Game)) return;
        battle.Choose(Game);
        Game.SceneChanger.LoadScene("LoadingBattleScreen");
    }

    void UpdateRoomCode()
    {
        isRevealRoomCode = !isRevealRoomCode;
        ShowCode();
    }

    // Messages from the relay

    void HandleWebSocketMessageReceived(Message message)
    {
        if (_isLeaving) return;
        switch (message.method)
        {
            // A Join for another room is ignored. The message carries the whole game, so one path
            // serves new players and observers alike.
            case RelayMethod.Join when message.Read<CreateResultMessage>() is { } join && join.game.id == RoomCode:
                Seats.Fill(Game, join.game);
                ShowSides();
                ShowObservers(join.game.observers.Count);
                break;
            case RelayMethod.Ready when message.Read<ReadyMessage>() is { } ready:
                // Finds nobody if the number belongs to neither seat, and then no readiness
                // changes.
                if (Find(ready.playerNo) is { userData: { } player }) player.isReady = ready.isReady;
                ShowStatus();
                break;
            case RelayMethod.Start when message.Read<StartMessage>() is { } start && Seats.Start(Game, start) is { } battle:
                // Set before the scene changes, so that a late message or lost connection can't
                // lead away from the battle. No leave message is sent, unlike in OnLeave.
                _isLeaving = true;
                Relay.OnWebSocketMessageReceived = null;
                battle.Choose(Game);
                Game.SceneChanger.LoadSceneReplacement("LoadingBattleScreen");
                break;
            case RelayMethod.Leave when message.Read<LeaveMessage>() is { } leave && leave.clientId != Relay.clientId:
                // Ids from CreatorsMessages upwards mean that the room itself is gone, so this
                // player leaves too. Below that, only one participant has left.
                if (message.messageId >= WebSocketClient.CreatorsMessages)
                {
                    Game.Popups.ShowWarnError("The room was closed.");
                    OnLeave();
                    break;
                }
                ClearDataPVP(leave.clientId);
                ShowObservers(leave.observers_count);
                break;
        }
    }

    /// <summary>
    /// Null if no seat has this number; an empty seat never matches.
    /// </summary>
    Rules.Records.Client? Find(int playerNo) => Array.Find(Seats.Of(Game), client => client?.playerNo == playerNo);

    /// <summary>Frees the seat of a player who has left. Does nothing if it was an observer.</summary>
    void ClearDataPVP(string leaveId)
    {
        // Readiness is stored with the seat, so it goes too, and the next player to sit here
        // doesn't inherit it.
        if (Session.attackerData?.clientId == leaveId) Session.attackerData = null;
        else if (Session.defenderData?.clientId == leaveId) Session.defenderData = null;
        else return;
        ShowSides();
    }
}
