using Dorvane.Client.Battle;
using Dorvane.Client.Battle.Live;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Arena;

// The quick match: searching for an opponent, accepting the match, and starting the battle. The player can cancel it at any time before that.
public sealed partial class ArenaController_Revamp
{
    /// <summary>How many seconds players have to accept an opponent, and how long the opponent is shown before that.</summary>
    const float countDownSecond = 31, FoundTime = 2.5f;

    enum MatchStep { None, Searching, Found, Accepting }

    readonly object _steps = new();
    /// <summary>The ids of the players who have accepted this match. With a faster game, that can be before this one asks.</summary>
    readonly HashSet<string> _accepted = [];
    MatchPanel? _match;
    MatchStep _step;
    float secondsCount;
    /// <summary>How many players have accepted since this game has asked.</summary>
    int acceptedCount;

    /// <summary>Players can fight without energy, but then get no rewards. They are asked about that once a day.</summary>
    void ClickQuickMatch()
    {
        if (!Encounter.CanGo(Game, Team)) return;
        if (!_hours.CanPlayerJoin(DateTime.UtcNow))
        {
            Game.Popups.ShowWarnError("You left a battle early. Please wait ten minutes before the next one.");
            return;
        }
        var key = Session.getUserId() + "_SHOW_AGAIN_ARENA_ENEGY";
        if (Status.current_energy >= UserStatus.EnergyOfBattle) QuickMatchProcess();
        else Game.Popups.OpenConfirmPopup("Run out of Energy",
            "You have run out of Energy. You can still play but rewards will be unclaimed.\nAre you sure to continue matching??", key, QuickMatchProcess, ResetMatch);
    }

    void QuickMatchProcess()
    {
        Relay.disabled = false;
        Relay.SetPlayerNo(1);
        SetLoadingPanel(isFinding: true);
        Relay.ConnectWebSocket();
        Relay.SendQuickMatch(Seats.ConvertToMatchData(Game), MasterRankData.GetRank(Status.pvp.pvp_division).rankLevel);
    }

    /// <param name="isFinding">True for the search. False to show an opponent who was found.</param>
    void SetLoadingPanel(bool isFinding)
    {
        Clock.Stop(_steps);
        if (_match is null)
        {
            _match = new(Game, ArenaSide.Own(Game), ClickCancel, ClickAccept);
            Root.Widgets.Add(_match);
        }
        if (isFinding)
        {
            _match.ShowSearch(Settings.FIND_MATCH_DURATION);
            (_step, secondsCount) = (MatchStep.Searching, 0);
            return;
        }
        (_step, acceptedCount) = (MatchStep.Found, 0);
        _accepted.Clear();
        _match.ShowFound(ArenaSide.Of(Session.defenderData!.userData!));
        Game.Sound.PlaySFX("UI_ITEMACQUIRED");
        Game.Sound.PlaySFX("UI_MATCHFOUND");
        Clock.After(_steps, FoundTime, () =>
        {
            (_step, secondsCount, acceptedCount) = (MatchStep.Accepting, countDownSecond, 0);
            _match.ShowAccept(false, acceptedCount);
        });
    }

    void UpdateTimerUI(float seconds)
    {
        if (_match is null || _step is not (MatchStep.Searching or MatchStep.Accepting)) return;
        var isSearching = _step == MatchStep.Searching;
        secondsCount += isSearching ? seconds : -seconds;
        _match.ShowTime(Math.Max(0, secondsCount), !isSearching && secondsCount < 10);
        if (isSearching ? secondsCount < Settings.FIND_MATCH_DURATION : secondsCount >= 1) return;
        _step = MatchStep.None;
        if (isSearching) NavigateToStageAI();
        else if (_accepted.Contains(Relay.clientId)) ReQuickMatch();
        else CancelProcess(true);
    }

    void ClickAccept()
    {
        Relay.SendReady(true);
        _match?.ShowAccept(true, acceptedCount);
    }

    void ClickCancel() => CancelProcess(false);

    void CancelProcess(bool isTimeOut)
    {
        Relay.SendCancelQuickMatch(Session.getUserId(), isTimeOut, false);
        ResetMatch();
    }

    void ResetMatch()
    {
        _step = MatchStep.None;
        Clock.Stop(_steps);
        _match?.RemoveFromParent();
        _match = null;
        OfferMatch();
    }

    /// <summary>The other player hasn't accepted, so the search continues, without asking the player again.</summary>
    void ReQuickMatch()
    {
        Relay.SendCancelQuickMatch(Session.getUserId(), true, true);
        _match!.ShowAgain();
        Clock.After(_steps, .7f, QuickMatchProcess);
    }

    /// <summary>No opponent was found, so the player fights bots of the same rank.</summary>
    void NavigateToStageAI()
    {
        Relay.SendCancelQuickMatch(Session.getUserId(), false, false);
        var (tier, dice) = (MasterRankData.GetRank(Status.pvp.pvp_division).rankTier, new Dice((ulong)Random.Shared.NextInt64()));
        var stage = MasterRankData.GetRandomStage(tier, dice);
        // No long fight before the first victory.
        while (Status.pvp.pvp_score == 0 && !MasterRankData.IsQuick(stage)) stage = MasterRankData.GetRandomStage(tier, dice);
        StartBotBattle(stage);
    }

    void LoseConnection()
    {
        if (_match is null) return;
        ResetMatch();
        Game.Popups.ShowWarnError("Lost connection to the arena.");
    }

    // Messages from the relay

    void HandleWebSocketMessageReceived(Message message)
    {
        if (message.IsRefusal)
        {
            Refuse(message);
            return;
        }
        switch (message.method)
        {
            case RelayMethod.QuickMatch when _match is not null:
                SetLoadingPanel(isFinding: true);
                break;
            // Ignores an opponent who was found just before the player cancelled the search.
            case RelayMethod.Matched when _match is not null && message.Read<CreateResultMessage>() is { game.clients.Count: 2 } matched:
                Seats.Enter(Game, matched.game);
                SetLoadingPanel(isFinding: false);
                break;
            case RelayMethod.Ready when message.Read<ReadyMessage>() is { } ready:
                if (_accepted.Add(ready.clientId)) _match?.ShowAccepted(++acceptedCount);
                break;
            case RelayMethod.Start when message.Read<StartMessage>() is { } start && Seats.Start(Game, start) is { } battle:
                Game.Sound.PlaySFX("UI_ITEMACQUIRED");
                Begin(battle);
                break;
            default:
                _rooms.HandleMessage(message);
                break;
        }
    }

    void Refuse(Message message)
    {
        _rooms.StayOutside();
        switch (message.message)
        {
            case "invalid_clien_version":
                ResetMatch();
                Game.Popups.OpenDefaultPopup("Invalid version", "Your game version is out of date. Please update the new version");
                break;
            case "tournament_closed":
                ResetMatch();
                Game.Popups.OpenDefaultPopup("Tournament closed",
                    "Arena is close now.\n-----  Open time  -----\n"
                        + string.Join('\n', message.tournament_times.Select(static window => InLocalTime(window.start, window.end))));
                break;
            case "Client not found":
                ResetMatch();
                break;
            case var _ when message.method == RelayMethod.Error:
                ResetMatch();
                Game.Popups.OpenDefaultPopup("Warning", TextMarkup.Plain(message.message));
                break;
            default:
                _rooms.HandleMessage(message);
                break;
        }
    }

    /// <summary>In the player's time zone.</summary>
    static string InLocalTime(string time) => OpeningHours.ConvertUTCToLocalTIme(time, TimeZoneInfo.Local, DateTime.UtcNow);

    static string InLocalTime(string start, string end) => $"{InLocalTime(start)} - {InLocalTime(end)}";
}
