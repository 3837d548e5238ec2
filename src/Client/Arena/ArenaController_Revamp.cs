using Dorvane.Client.Battle;
using Dorvane.Client.Battle.Live;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Arena;

/// <summary>The main screen of the arena, with the player's rank and the ways to find an opponent.</summary>
public sealed partial class ArenaController_Revamp(GameHost game) : PlaceScene(game, new(214, 190, 255))
{
    readonly OpeningHours _hours = new(game.Settings, game.Session.consul ?? new());
    RoomDoors _rooms = null!;

    WebSocketClient Relay => Game.Relay;
    GameSession Session => Game.Session;
    Consul Settings => Session.consul ?? new();
    UserStatus Status => Session.userStatus ?? new();
    List<Fighter?> Team => Game.Backend.Teams.getCurrentTeam()?.fighters ?? [];

    protected override string Place => "Stage/STG001 The Streets/BG TheStreet 1";
    protected override bool IsArena => true;

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(
        base.Prepare(progress), VersusLight.Prepare(Game), Game.Films.Prepare(Team.OfType<Fighter>().Select(FighterLooks.Of).Concat(MatchPanel.Strangers)));

    public override void Start()
    {
        _rooms = new(Game, Clock, stage => StartBotBattle(stage, isPractice: true));
        Build();
        _rooms.Open(HandleWebSocketMessageReceived);
        Relay.OnDisconnected = LoseConnection;
        _ = Game.ServerClock.Ask();
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        // The relay counts the same time.
        UpdateTimerUI(Game.FrameTime);
        ShowHours();
    }

    public override void End()
    {
        if (Relay.OnWebSocketMessageReceived == HandleWebSocketMessageReceived) Relay.OnWebSocketMessageReceived = null;
        Relay.OnDisconnected = null;
        base.End();
    }

    /// <summary>Escape first cancels the search. Once there is an opponent, nobody leaves before both have had time to accept.</summary>
    public override void GoBack()
    {
        if (_match is null) BackToPreviosScreen();
        else if (_match.CanCancel) ClickCancel();
    }

    void BackToPreviosScreen()
    {
        Game.SceneChanger.PreviousScene();
        Relay.DisconnectWebSocket();
    }

    // Other screens

    /// <param name="Index">0 for the leaderboard, 1 for the player's battles.</param>
    void OnChangeSceneToArenaLog(int Index)
    {
        Game.Settings.SetInt(SavedKeys.LogPanel, Index);
        Game.SceneChanger.LoadScene("Arena_Log");
    }

    void ClickAttackerSetupTeam()
    {
        Session.teamSetupType = 0;
        Game.SceneChanger.LoadScene("TeamSetup");
    }

    /// <summary>Opens the market as the arena's shop, which sells for tokens.</summary>
    void ClickMarket()
    {
        Session.isPVP = true;
        Game.SceneChanger.LoadScene("Market");
    }

    // Battles

    void StartBotBattle(string stageId, bool isPractice = false)
    {
        Relay.disabled = true;
        Relay.SetPlayerNo(1);
        Begin(ArenaFight.WithBots(stageId, isPractice));
    }

    void Begin(Encounter battle)
    {
        if (battle.Live is null && !battle.HasTeam(Game)) return;
        _step = MatchStep.None;
        // Stops a planned new search, which would leave this battle.
        Clock.Stop(_steps);
        Relay.OnWebSocketMessageReceived = null;
        battle.Choose(Game);
        Game.SceneChanger.LoadScene("LoadingBattleScreen");
    }
}
