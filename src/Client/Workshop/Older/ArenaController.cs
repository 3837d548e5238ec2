using System.Globalization;
using System.Text.RegularExpressions;
using Dorvane.Client.Arena;
using Dorvane.Client.Battle.Live;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Workshop.Older;

/// <summary>The former arena without matchmaking: players choose their opponents from a list, which they can refresh after a while, or for money.</summary>
public sealed partial class ArenaController(GameHost game) : ToolScene(game, "Older arena", place: Gym)
{
    const int Opponents = 0, Log = 1, Board = 2, RefreshPrice = 10, RefreshSeconds = 30 * 60;

    RoomDoors _rooms = null!;
    DateTime _refreshed;
    bool startTimeCount = true, _hasOpponents;

    GameSession Session => Game.Session;
    IStageUseCase Stages => Game.Backend.Stages;
    int PlayerId => int.Parse(Session.getUserId());

    // Keys of the player's last list, the time when it was refreshed, and the opponents already fought.
    string RefreshTime => Session.getUserId() + "ARENA_REFRESH_TIME";
    string OpponentList => Session.getUserId() + "KEY_FindMatchListResponse";
    string AlreadyFought => Session.getUserId() + "KEY_ARENA_SAVEALREADYFIGHT";

    public override void Start()
    {
        base.Start();
        // Battles from here are reported to the server, so they use the real skills instead of the edited ones.
        Game.EditedContent = null;
        Session.isPVP = true;
        Session.pvpRoomID = "";
        _rooms = new(Game, Clock, StartStage);
        _rooms.Open(_rooms.HandleMessage);
        RememberFight();
        if (!DateTime.TryParse(Game.Settings.GetString(RefreshTime), CultureInfo.InvariantCulture, out _refreshed) || _refreshed > DateTime.Now) StartCooldown();
        Build();
        ClickMenuToggle(Board);
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        if (startTimeCount) UpdateRefreshTime();
    }

    public override void End()
    {
        if (Game.Relay.OnWebSocketMessageReceived == _rooms.HandleMessage) Game.Relay.OnWebSocketMessageReceived = null;
        base.End();
    }

    public override void GoBack()
    {
        (Session.isPVP, Session.teamSetupType) = (false, 0);
        Game.SceneChanger.PreviousScene();
        Game.Relay.DisconnectWebSocket();
    }

    void ClickMenuToggle(int index)
    {
        OpenPanel(index);
        if (index == Board) GetLeaderBoard();
        if (index == Log) GetBattleLog();
        if (index == Opponents && !_hasOpponents) GetFindMatchList(false);
    }

    void GetLeaderBoard() => Game.Popups.Ask(() => Stages.GetPVPLeaderboard(), reply =>
    {
        var scores = reply.scores.FindAll(static score => score.pvp_score > 0);
        ShowLeaderBoard(scores, scores.Find(score => score.user == PlayerId) ?? OwnScore());
    });

    /// <summary>An entry for the player, who is shown below the leaderboard even without a place on it.</summary>
    PVPUserScore OwnScore() => new()
    {
        user = PlayerId,
        player_name = Session.userInfo?.playerName ?? "",
        profile_image = Session.userInfo?.profileImage ?? "",
        level = Session.userStatus?.level ?? 1,
        equipped_frame_id = Session.userStatus?.equipped_frame_id,
        teams = [.. (Game.Backend.Teams.getCurrentTeam()?.fighters ?? []).OfType<Fighter>()],
    };

    void GetBattleLog() => Game.Popups.Ask(Stages.GetBattleLog, reply => ShowBattleLog(reply.battle_log));

    // The opponents

    /// <summary>The same list is shown on each visit until it is refreshed.</summary>
    void GetFindMatchList(bool isRefresh) => _ = UseCase.Init(Left)
        .withAction(() => Game.Popups.Wait(Stages.PVPFindMatchList))
        .withCache(Game.Backend.Get<CacheSession>(), OpponentList).withRefresh(isRefresh)
        .withErrorAction(error => Game.Popups.ShowWarnError(error.errorMessage))
        .withSuccessAction(reply =>
        {
            if (isRefresh) Game.Settings.DeleteKey(AlreadyFought);
            if (!isRefresh && reply.opponent_list.Count == 0) GetFindMatchList(true);
            else RenderFindMatchList(reply.opponent_list);
        }).excute();

    void RenderFindMatchList(List<FindMatchResponse> opponents)
    {
        var fought = Game.Settings.GetString(AlreadyFought).Split('/');
        opponents.RemoveAll(static opponent => opponent.fighters.Count == 0);
        foreach (var opponent in opponents) opponent.fighters = [.. opponent.fighters.OrderBy(static fighter => fighter.position, StringComparer.Ordinal)];
        _hasOpponents = opponents.Count > 0;
        ShowOpponents(opponents, opponent => fought.Contains($"{opponent.opponent_user_id}"));
    }

    void ClickFight(FindMatchResponse opponent)
    {
        Session.opponentData = opponent;
        Session.pvpType = PvpType.HUMAN_VS_AI;
        Game.SceneChanger.LoadScene("BattleArena");
    }

    /// <summary>Marks the opponent of the last battle as fought. Turning back before the battle doesn't count.</summary>
    void RememberFight()
    {
        if (Session.opponentData is not { } opponent || Game.LastBattle?.Battle.Leaders?.Right.user_id != opponent.opponent_user_id) return;
        Session.opponentData = null;
        Game.Settings.SetString(AlreadyFought, $"{Game.Settings.GetString(AlreadyFought)}/{opponent.opponent_user_id}");
    }

    void ClickRefresh()
    {
        if (startTimeCount) Game.Popups.OpenConfirmPopup("Refresh Opponents", $"Are you confirm to pay {RefreshPrice} QEL for refresh now?", DecreaseToken);
        else RefreshMatch();
    }

    void DecreaseToken()
    {
        if ((Session.wallet?.qel ?? 0) < RefreshPrice) Game.Popups.ShowWarnError("your QEL not enough!");
        else Game.Popups.Ask(() => Game.Backend.User.DecreaseToken("QEL", RefreshPrice), () =>
        {
            _statusBar.Refresh();
            RefreshMatch();
        });
    }

    void RefreshMatch()
    {
        StartCooldown();
        GetFindMatchList(true);
    }

    void StartCooldown()
    {
        (_refreshed, startTimeCount) = (DateTime.Now, true);
        Game.Settings.SetString(RefreshTime, _refreshed.ToString("s", CultureInfo.InvariantCulture));
    }

    void UpdateRefreshTime()
    {
        var left = RefreshSeconds - (int)(DateTime.Now - _refreshed).TotalSeconds;
        startTimeCount = left > 0;
        ShowRefreshTime(left);
    }

    // Teams, and battles between others

    /// <param name="use">1 to attack, 2 to defend.</param>
    void ClickSetupTeam(int use)
    {
        Session.teamSetupType = use;
        Game.SceneChanger.LoadScene("TeamSetup");
    }

    void CustomMatch() => Game.Popups.OpenInputPopup("Custom Match", "Enter Attacker E-mail", "Enter Defender E-mail", (attacker, defender) =>
    {
        if (IsValidEmail(attacker) && IsValidEmail(defender)) MatchMaking(attacker, defender);
        else Game.Popups.ShowWarnError("The email address is not valid.");
    });

    /// <summary>Lets the teams of two players fight each other. Neither of the players has to be present.</summary>
    void MatchMaking(string attackerEmail, string defenderEmail) => Game.Popups.Ask(() => Stages.PVPMatchMaking(attackerEmail, defenderEmail), reply =>
    {
        (Session.attackerData, Session.defenderData) = (new() { userData = reply.attacker }, new() { userData = reply.defender });
        Session.pvpType = PvpType.AI_VS_AI;
        Game.SceneChanger.LoadScene("BattleArena");
    });

    void ClickFindMatch() => Game.Popups.OpenInputPopup(new("Find Opponent", "Enter E-mail", "FIND") { TakesAll = true },
        email => Game.Popups.Ask(() => Stages.PVPFindMatch(email), ClickFight));

    [GeneratedRegex(@"^[a-zA-Z0-9._%+-]+@[a-zA-Z0-9.-]+\.[a-zA-Z]{2,}\z")]
    private static partial Regex Email { get; }

    public static bool IsValidEmail(string email) => Email.IsMatch(email);

    /// <summary>Starts the stage whose name was entered in place of a room code. Its battle replaces this screen.</summary>
    void StartStage(string stageId)
    {
        Game.Relay.disabled = true;
        ArenaFight.WithBots(stageId, isPractice: true).Open(Game);
    }
}
