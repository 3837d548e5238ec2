namespace Dorvane.Client.Quests;

public sealed partial class QuestController
{
    const int ChestWidth = 500, RowsInView = 6;

    /// <summary>Beside the lists' names there is room for what was claimed, so it stands under the title.</summary>
    readonly HorizontalStackPanel _time = new() { Spacing = 10, Height = 40 };
    readonly Panel _chest = new();
    Tabs _tabs = null!;
    CellGrid<Rules.Records.Quest, QuestListData> _list = null!;
    UserStatusBar _balances = null!;

    void Build()
    {
        var ui = Game.Ui;
        _tabs = new Tabs(Game, [.. Boards.Select(board => new Tab(board.Name))], tab =>
        {
            _list.Offset = 0;
            _claimed = null;
            UpdatedQuestBoard(Boards[tab]);
        }).At(28, 130);
        _list = new CellGrid<Rules.Records.Quest, QuestListData>(Game,
            QuestListData.Wide + Scroller.BarRoom, RowsInView * (QuestListData.High + CellGrid.Gap) - CellGrid.Gap,
            () => new(Game, OnClaimRow, OnGo), (row, quest) => row.SetData(quest),
            empty: "There is nothing to do at the moment.").At(28, 238);
        var side = ui.Panel(padding: 30).Sized(ChestWidth, 914).At(0, 130).FromRight(28).With(_chest);
        Root.With(ui.Heading(GoBack, ui.Text("Quests", TextStyles.Title), _time), _balances = new UserStatusBar(Game), _tabs, _list, side);
    }

    void ShowList()
    {
        foreach (var (tab, board) in Boards.Index()) _tabs.SetCount(tab, Quests.Count(quest => quest.quest_type == board.Type && IsWaiting(quest)));
        _list.Show(Listed);
        _time.Widgets.Clear();
        if (_board.Days > 0)
            _time.With(Game.Ui.IconImage("ui/timer", 36).Middle(), Game.Ui.Text("Refreashing in : ", TextStyles.Body).Middle(),
                new Countdown(Game, EndOf(_board), BeginAnew) { Format = _board.Days > 1 ? Countdown.Days : Countdown.Hours }.Middle());
    }

    /// <summary>Midnight on the server; for a week that of its Sunday.</summary>
    DateTime EndOf(Board board) => board.Days == 1 ? Game.ServerClock.Now.Date.AddDays(1) : Game.ServerClock.NextMonday;

    void ShowChest()
    {
        var ui = Game.Ui;
        const int width = ChestWidth - 60;
        _chest.Widgets.Clear();
        if (Chest is not { } chest) return;
        var (done, needed, isWaiting) = (CountDone(), _chestBoard.Needed, IsWaiting(chest));
        const int inRow = 4, gap = 8;
        var rewards = chest.GetRewards().Chunk(inRow).ToList();
        var picture = ui.Panel(isWaiting ? ui.Frames.ChosenCard : ui.Frames.Inset, 0).Sized(width, rewards.Count > 1 ? 210 : 300)
            .With(ui.IconImage(chest.is_rewards_claimed ? "chest/open" : "chest/closed", rewards.Count > 1 ? 170 : 240).Centered().Middle());
        if (!isWaiting) picture.Widgets[0].Opacity = .4f;
        if (chest.is_rewards_claimed) picture.Widgets.Add(ui.IconImage("ui/check", 150).Centered().Middle());
        var meter = ui.Meter(Palette.Gold, width, 34);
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
        var open = ui.Button(chest.is_rewards_claimed ? "CLAIMED" : "OPEN", OnClaimClick, isWaiting ? ButtonRole.Primary : ButtonRole.Quiet, width, 96);
        (open.Id, open.Enabled) = ("Chest", !chest.is_rewards_claimed);
        _chest.With(new VerticalStackPanel { Spacing = 20, Width = width }.With(
            ui.Text(chest.quest_name, TextStyles.Title).Centered(), picture,
            new Panel { Width = width }.With(ui.Text(chest.is_completed ? "Quests and this chest" : "Finished quests", TextStyles.Body).Middle(),
                ui.Text($"{done}/{Math.Max(done, needed)}", TextStyles.Number).FromRight().Middle()), meter, cells, open));
        if (Game.Session.userStatus is { } status) _chest.Widgets.Add(new MilestoneBadge(Game, status.player_milestone, 84) { Tooltip = "Your title. Stages that you win for the first time bring the next one" }.Centered().FromBottom());
    }
}
