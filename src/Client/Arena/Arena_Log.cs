/*
 * Shows the player's standing in a side panel and, beside it, either past battles or the
 * leaderboard. A saved setting, read once when the screen is created, picks the list. Start builds
 * the panel before it asks the backend, because the replies write into its place text. The
 * leaderboard reply fills both the list and the place. The battle log has no places in it, so
 * GetPosition sends a second request, and both paths end in ShowPosition.
 */
using Dorvane.Client.Scenery;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Arena;

/// <summary>The player's past battles in the arena, or its leaderboard.</summary>
public sealed class Arena_Log(GameHost game) : PlaceScene(game, new(120, 104, 164))
{
    const int ListLeft = 690, Top = 128, ListWidth = PrefabPVPUserLog.Wide + 30, ListHeight = 920;

    /// <summary>
    /// A saved 1 means the battle log, any other number the leaderboard. The arena screen stores it
    /// just before it loads this one.
    /// </summary>
    readonly bool _isLog = game.Settings.GetInt(SavedKeys.LogPanel) == 1;
    TextView _position = null!;

    /// <summary>
    /// The session keeps the id as text, while scores are compared by number. Text that isn't a
    /// whole number throws here.
    /// </summary>
    int PlayerId => int.Parse(Game.Session.getUserId());

    protected override string Place => "Stage/STG001 The Streets/BG TheStreet 1";
    protected override bool IsArena => true;

    public override void Start()
    {
        var ui = Game.Ui;
        var pvp = Game.Session.userStatus?.pvp ?? new();
        // The place starts as the rank from the user status. It stays that way unless a
        // leaderboard reply lists the player with points.
        Root.With(
            ui.Heading(GoBack, ui.Text("Arena", TextStyles.Small), ui.Text(_isLog ? "Battle Log" : "Ranking", TextStyles.Title)),
            new UserStatusBar(Game),
            ui.Panel(ui.Frames.Window, 40).At(40, Top).With(new VerticalStackPanel { Spacing = 20, Width = 530 }.With(
                PlayerPicture.Own(Game, 190).Centered(),
                ui.Text(TextMarkup.Plain(Game.Session.userInfo?.playerName ?? ""), TextStyles.Title).Centered(),
                new RankBadge(Game, pvp.pvp_division, pvp.pvp_score, 220).Centered(),
                new HorizontalStackPanel { Spacing = 10 }.Centered()
                    .With(Fact("PLACE", _position = Number($"{pvp.pvp_rank}")), Fact("POINTS", Number($"{pvp.pvp_score:N0}"))),
                ui.Text($"Every victory earns three points.\n{ArenaOutlook.Tell(Game)}", TextStyles.Small, TextAlign.Center, 530).Centered())));
        if (_isLog) GetBattleLog();
        else GetLeaderBoard();
    }

    TextView Number(string text) => Game.Ui.Text(text, TextStyles.Number with { Size = 50 }).Centered();

    VerticalStackPanel Fact(string name, TextView value) => new VerticalStackPanel { Width = 240 }.With(Game.Ui.Text(name, TextStyles.Small).Centered(), value);

    void GetBattleLog() => Game.Popups.Ask(Game.Backend.Stages.GetBattleLog, reply =>
    {
        // With no battles there is no list and no request for the place, only a sign with a button
        // that leads back.
        if (reply.battle_log.Count == 0)
        {
            var find = Game.Screen.NextStep = Game.Ui.Button("FIND AN OPPONENT", GoBack, ButtonRole.Primary, 440, 96);
            Root.Widgets.Add(new EmptySign(Game.Ui, "ui/quest", ListLeft, ListWidth, Top + 180)
            {
                Reason = "You have fought nobody here yet.\nYour battles will be listed here, with what you have won.",
                Step = find,
            });
            return;
        }
        var rows = new CellGrid<BattleLog, PrefabPVPUserLog>(Game, ListWidth, ListHeight, () => new(Game), (row, battle) => row.SetData(PlayerId, battle));
        Root.Widgets.Add(rows.At(ListLeft, Top));
        rows.Show(reply.battle_log);
        GetPosition();
    });

    void GetLeaderBoard() => Game.Popups.Ask(() => Game.Backend.Stages.GetPVPLeaderboard(), reply =>
    {
        ShowPosition(reply);
        // Players without points are counted, but not shown.
        var scores = reply.scores.Select(static (score, index) => (Score: score, Place: index + 1)).Where(static row => row.Score.pvp_score > 0).ToList();
        // Each row keeps its place in the full reply: scores of 9, 0 and 6 give two rows, with
        // places 1 and 3.
        var rows = new CellGrid<(PVPUserScore Score, int Place), PrefabPVPUserRank>(Game, ListWidth, ListHeight, () => new(Game),
            (row, entry) => row.SetData(entry.Score, entry.Place, entry.Score.user == PlayerId), empty: "Nobody has won a battle yet.");
        Root.Widgets.Add(rows.At(ListLeft, Top));
        rows.Show(scores);
    });

    /// <summary>Loads the player's place in the background.</summary>
    void GetPosition() => _ = UseCase.Init(Left).withAction(() => Game.Backend.Stages.GetPVPLeaderboard(pictures: false)).withSuccessAction(ShowPosition).excute();

    void ShowPosition(PVPLeaderboardResponse reply)
    {
        // FindIndex gives -1 for a player who is missing or has no points, and then the text isn't
        // touched.
        if (reply.scores.FindIndex(score => score.user == PlayerId && score.pvp_score > 0) is >= 0 and var index) _position.Text = $"{index + 1}";
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();
}
