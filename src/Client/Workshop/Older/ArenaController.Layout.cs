/*
 * Builds the widgets of the arena screen and fills its three panels with the data that the rest of
 * the class fetches. Build has to run after _rooms is created, because the buttons take their
 * actions from it, and before any of the Show methods or OpenPanel. Opponents, Log and Board are
 * indexes into panelList and also the order of the tabs, so all three must change together.
 */
using Dorvane.Client.Fighters;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Workshop.Older;

public sealed partial class ArenaController
{
    /// <summary>
    /// OwnRoom is taken from the bottom of the leaderboard for the player's own row: its list is
    /// 824 - 152 = 672 high, and the row starts 16 below.
    /// </summary>
    const int SideWide = 340, ListLeft = 468, ListTop = 228, ListWide = TeamRow.Wide + Scroller.BarRoom, ListHigh = 824, OwnRoom = 152;

    readonly Panel[] panelList = [new(), new(), new()];
    UserStatusBar _statusBar = null!;
    TextView _refreshTime = null!;
    Widget _price = null!;
    Button _refresh = null!;
    /// <summary>
    /// The seconds last written on the button, so that the texts change once a second and not in
    /// each frame.
    /// </summary>
    int _shownSeconds = -1;

    void Build()
    {
        var ui = Game.Ui;
        var side = new VerticalStackPanel { Spacing = 16, Width = SideWide }.With(
            new RankBadge(Game, Session.userStatus?.pvp.pvp_division ?? 1, size: 220).Centered(),
            Door("ATTACK TEAM", () => ClickSetupTeam(1)), Door("DEFENSE TEAM", () => ClickSetupTeam(2)),
            Door("FIND BY E-MAIL", ClickFindMatch), Door("JOIN ROOM", _rooms.ClickJoinRoom));
        if (Session.userStatus?.is_tournament_admin == true) side.With(Door("OPEN A ROOM", _rooms.ClickCreateRoom), Door("CUSTOM MATCH", CustomMatch));

        _refreshTime = ui.Text("", TextStyles.Button).Middle();
        _price = ui.Price("currency/1", RefreshPrice, isAffordable: true);
        // The distance from the right lines the button up with the right edge of the rows, leaving
        // out the scroll bar.
        _refresh = ui.Button(new HorizontalStackPanel { Spacing = 20 }.With(_refreshTime, _price), ClickRefresh).Sized(420, 76).At(0, Top + 4).FromRight(Canvas.Width - ListLeft - TeamRow.Wide);
        _refresh.Id = "REFRESH";
        Root.With(
            _statusBar = new UserStatusBar(Game),
            ui.Panel(ui.Frames.Window, 36).At(28, Top).With(side),
            new Tabs(Game, [new("OPPONENTS"), new("DEFENSE LOG"), new("LEADERBOARD")], ClickMenuToggle, Board).At(ListLeft, Top),
            _refresh);
        foreach (var panel in panelList) Root.Widgets.Add(panel.At(ListLeft, ListTop));

        Button Door(string name, Action open) => ui.Button(name, open, width: SideWide);
    }

    void OpenPanel(int index)
    {
        // Hidden panels keep their rows. Loading new ones is up to ClickMenuToggle.
        foreach (var (number, panel) in panelList.Index()) panel.Visible = number == index;
        _refresh.Visible = index == Opponents;
    }

    /// <param name="left">Seconds until refreshing the list is free.</param>
    void ShowRefreshTime(int left)
    {
        if (_shownSeconds == left) return;
        _shownSeconds = left;
        // 125 seconds give "02 : 05". The price is visible just as long as the countdown runs,
        // which is also when ClickRefresh asks for payment.
        _refreshTime.Text = left > 0 ? $"REFRESH   {left / 60:00} : {left % 60:00}" : "REFRESH";
        _price.Visible = left > 0;
    }

    int PowerOf(List<Fighter> team) => Power.Of(Game, team);

    void ShowOpponents(List<FindMatchResponse> opponents, Func<FindMatchResponse, bool> isFought) => ShowList(Opponents, opponents, ListHigh, "Nobody is there to fight.",
        () => new PrefabOpponentTeam(Game, ClickFight), (row, opponent) => row.SetData(PowerOf(opponent.fighters), opponent, isFought(opponent)));

    void ShowBattleLog(List<BattleLog> battles) => ShowList(Log, battles, ListHigh, "You have fought nobody here yet.",
        () => new PrefabDefendedLog(Game), (row, battle) => row.SetData(PlayerId, PowerOf(battle.opponent_team), battle));

    void ShowLeaderBoard(List<PVPUserScore> scores, PVPUserScore own)
    {
        // Has to come before the player's row is added, because ShowList clears the panel. If own
        // is an entry of scores, it is marked in the list as well.
        ShowList(Board, scores, ListHigh - OwnRoom, "Nobody has won a battle yet.",
            () => new PrefabPVPUserScore(Game), (row, score) => row.SetData(score, PowerOf(score.teams), isOwn: score == own));
        var below = new PrefabPVPUserScore(Game).At(0, ListHigh - OwnRoom + 16);
        below.SetData(own, PowerOf(own.teams), isOwn: true);
        panelList[Board].Widgets.Add(below);
    }

    void ShowList<T, TRow>(int panel, List<T> entries, int height, string empty, Func<TRow> make, Action<TRow, T> show) where TRow : Widget
    {
        var rows = new CellGrid<T, TRow>(Game, ListWide, height, make, show, empty: empty);
        // Each call replaces the former grid, so opening a tab again doesn't stack lists on top of
        // each other.
        panelList[panel].Widgets.Clear();
        panelList[panel].Widgets.Add(rows);
        rows.Show(entries);
    }
}
