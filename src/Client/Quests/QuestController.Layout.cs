/*
 * Builds the widgets of the quest board and fills them from the session's quests. Build runs
 * first, in Start, because the other methods need the widgets that it creates. Later,
 * UpdatedQuestBoard calls ShowList, ShowChest and ShowNextStep in this order, since the last one
 * chooses among the rows and the chest button that the first two have just prepared. They all
 * depend on _board for the list to show, and the order of the rows comes from _places.
 */
namespace Dorvane.Client.Quests;

public sealed partial class QuestController
{
    const int ChestWidth = 500, ClaimWidth = 400, ClaimHigh = 76, RowsInView = 6;

    /// <summary>The time until the list is renewed. Shown below the title, because the space beside the tabs is needed for claimed rewards.</summary>
    readonly HorizontalStackPanel _time = new() { Background = game.Ui.Frames.DenseStrip, Padding = new(16, 0), Spacing = 10, Height = 56 };
    readonly Panel _chest = new();
    readonly TextView _claimWords = game.Ui.Text("", TextStyles.SmallButton);
    Tabs _tabs = null!;
    CellGrid<Rules.Records.Quest, QuestListData> _list = null!;
    UserStatusBar _balances = null!;
    /// <summary>
    /// Build sets _claimAll once, but ShowChest makes a new _openChest each time it shows a chest.
    /// </summary>
    Button _claimAll = null!, _openChest = null!;

    void Build()
    {
        var ui = Game.Ui;
        // The tabs have the order of Boards, so the index of a tab is also the index of its board,
        // here and in SetCount.
        _tabs = new Tabs(Game, [.. Boards.Select(board => new Tab(board.Name))], tab =>
        {
            _list.Offset = 0;
            OpenBoard(Boards[tab]);
        });
        _claimAll = ui.Button(_claimWords, ClaimAll, ButtonRole.Primary).Sized(ClaimWidth, ClaimHigh).Middle();
        _claimAll.Id = "CLAIM ALL";
        // The height holds six rows and the five gaps between them, without a gap below the last.
        // The first function makes an empty row and the second fills it, so whatever depends on
        // the quest belongs in the second.
        _list = new CellGrid<Rules.Records.Quest, QuestListData>(Game,
            QuestListData.Wide + Scroller.BarRoom, RowsInView * (QuestListData.High + CellGrid.Gap) - CellGrid.Gap,
            () => new(Game, OnClaimRow, OnGo), (row, quest) =>
            {
                row.SetData(quest);
                // If there are several rewards, only the button that claims all of them is bright.
                ui.Paint(row.Claim, WaitingRewards.Of(Game.Session).Count > 1 ? ButtonRole.Quiet : ButtonRole.Primary);
            },
            empty: "Nothing to do right now.").At(28, 238);
        var side = ui.Panel(padding: 30).Sized(ChestWidth, 914).At(0, 130).FromRight(28).With(_chest);
        Root.With(ui.Heading(GoBack, ui.Text("Quests", TextStyles.Title)), _balances = new UserStatusBar(Game),
            new HorizontalStackPanel { Spacing = 20 }.At(28, 130).With(_tabs, _claimAll), _time.At(0, 140).FromRight(Canvas.Width - 28 - QuestListData.Wide), _list, side);
    }

    void ShowList()
    {
        foreach (var (tab, board) in Boards.Index()) _tabs.SetCount(tab, Quests.Count(quest => quest.quest_type == board.Type && quest.IsWaiting));
        // A quest that isn't in _places yet gets the index -1 and so comes first, until Arrange
        // runs again.
        _list.Show([.. Listed.OrderBy(quest => _places.IndexOf(quest.quest_id))]);
        // A single reward needs only its own button, if that is visible.
        var claimable = WaitingRewards.Of(Game.Session);
        // Has to follow _list.Show, because RowsInSight reads the rows. Chest is only that of the
        // current board: if the weekly chest alone is waiting while the daily list is open, the
        // button appears.
        _claimAll.Visible = claimable.Count > 1 || claimable.Exists(quest => quest != Chest && !RowsInSight.Any(row => row.Quest == quest));
        _claimWords.Text = WaitingRewards.Call(Game.Session);
        _time.Widgets.Clear();
        _time.Visible = _board.Days > 0;
        // At the end of the countdown, OpenBoard is used instead of UpdatedQuestBoard, because
        // renewed quests need a new order in _places.
        if (_time.Visible)
            _time.With(Game.Ui.IconImage("ui/timer", 36).Middle(), Game.Ui.Text("Refreashing in : ", TextStyles.Body).Middle(),
                new Countdown(Game, EndOf(_board), () => Reload(() => OpenBoard(_board))) { Format = _board.Days > 1 ? Countdown.Days : Countdown.Hours }.Middle());
    }

    /// <summary>Enter claims the rewards one by one, and finally the chest.</summary>
    void ShowNextStep() => Game.Screen.NextStep = _claimAll.Visible ? _claimAll
        : RowsInSight.FirstOrDefault(static row => row.Quest.IsWaiting)?.Claim ?? (Chest is { IsWaiting: true } ? _openChest : null);

    IEnumerable<QuestListData> RowsInSight => _list.Widgets.OfType<QuestListData>().Where(static row => row.Visible);

    /// <summary>
    /// Rewards of quests without a visible row are left out, as they have no place on the screen.
    /// ClaimAll calls this before the claim, while the rows still show what is waiting.
    /// </summary>
    List<(Rules.Records.Item, Rectangle)> RewardsInView(List<Rules.Records.Quest> quests) => [.. RowsInSight.Where(row => quests.Contains(row.Quest)).SelectMany(static row => row.Rewards)];

    /// <summary>Midnight on the server; for weekly quests, midnight after Sunday.</summary>
    DateTime EndOf(Board board) => board.Days == 1 ? Game.ServerClock.Now.Date.AddDays(1) : Game.ServerClock.NextMonday;

    void ShowChest()
    {
        var ui = Game.Ui;
        const int width = ChestWidth - 60;
        _chest.Widgets.Clear();
        if (Chest is not { } chest)
        {
            // Also reached if the session doesn't hold the chest's quest. _openChest may still be
            // the button of another board then, so ShowNextStep checks Chest before using it.
            ShowTitle(width);
            return;
        }
        var (done, needed, isWaiting) = (CountDone(_board), _board.Needed, chest.IsWaiting);
        const int inRow = 4, gap = 8;
        // Five rewards make two rows, of four and one, and the picture shrinks from 410 to 300 to
        // leave room for the second.
        var rewards = chest.GetRewards().Chunk(inRow).ToList();
        var high = rewards.Count > 1 ? 300 : 410;
        var picture = ui.Panel(isWaiting ? ui.Frames.ChosenCard : ui.Frames.Inset, 0).Sized(width, high)
            .With(ui.IconImage(chest.is_rewards_claimed ? "chest/open" : "chest/closed", high * 4 / 5).Centered().Middle());
        if (!isWaiting) picture.Widgets[0].Opacity = .4f;
        if (chest.is_rewards_claimed) picture.Widgets.Add(ui.IconImage("ui/check", 150).Centered().Middle());
        var meter = ui.Meter(Palette.Gold, width, 34);
        // Without the cast, 3 of 5 would be divided as whole numbers and give 0 instead of .6.
        meter.Value = done / (float)needed;
        var cells = new VerticalStackPanel { Spacing = gap };
        foreach (var row in rewards)
        {
            var line = new HorizontalStackPanel { Spacing = gap }.Centered();
            foreach (var reward in row)
            {
                var cell = new QuestReward(Game);
                cell.SetData(reward);
                line.Widgets.Add(cell);
            }
            cells.Widgets.Add(line);
        }
        // Only a claimed chest disables the button. Before the chest is full, a click still
        // reaches OnClaimClick, which answers with a warning.
        var open = _openChest = ui.Button(chest.is_rewards_claimed ? "CLAIMED" : "OPEN", OnClaimClick, isWaiting ? ButtonRole.Primary : ButtonRole.Quiet, width, 96);
        (open.Id, open.Enabled, open.Opacity) = ("Chest", !chest.is_rewards_claimed, isWaiting ? 1 : .6f);
        var state = chest.is_rewards_claimed ? $"Opened: any {needed} are enough"
            : chest.is_completed ? "Full: open it!"
            : $"Finish any {needed} {_board.Name.ToLowerInvariant()} quests";
        // The second number grows with the first if more quests are done than needed: 7 done of 5
        // needed reads 7/7.
        _chest.With(new VerticalStackPanel { Spacing = 20, Width = width }.With(
            ui.Text(chest.quest_name, TextStyles.Title).Centered(), picture,
            new Panel { Width = width, Tooltip = $"Any {needed} quests of this list fill the chest. It counts, too" }.With(
                ui.Text(state, TextStyles.Body).Middle(),
                ui.Text($"{done}/{Math.Max(done, needed)}", TextStyles.Number).FromRight().Middle()), meter, cells, open));
    }

    /// <summary>Shows the player's title and the way to the next one, in the place of the chest that the story doesn't have.</summary>
    void ShowTitle(int width)
    {
        // ShowChest has already cleared the panel, so without a title it stays empty.
        if (Game.Session.userStatus?.player_milestone is not { } title) return;
        var (ui, isLast) = (Game.Ui, MilestoneBadge.IsLast(title.milestone_id));
        var meter = ui.Meter(Palette.Gold, width, 34);
        // The lower limit of 1 avoids a division by zero for a title that requires nothing.
        meter.Value = title.total_archivements / (float)Math.Max(1, title.required_achievements);
        _chest.With(new VerticalStackPanel { Spacing = 20, Width = width }.With(
            ui.Text("Your title", TextStyles.Title).Centered(),
            ui.Panel(ui.Frames.Inset, 0).Sized(width, 540).With(MilestoneBadge.Picture(Game, title, 380).Centered().Middle()),
            ui.Text(title.milestone_name, TextStyles.Title with { Color = Palette.Gold }).Centered(),
            new Panel { Width = width }.With(ui.Text(isLast ? "Stages won" : "Stages to the next title", TextStyles.Body).Middle(),
                ui.Text($"{title.total_archivements}/{title.required_achievements}", TextStyles.Number).FromRight().Middle()), meter));
    }
}
