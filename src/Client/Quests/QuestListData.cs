using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Quests;

/// <summary>A quest in the list: what to do, the progress, the rewards, and a button for what is possible now.</summary>
sealed class QuestListData : Panel
{
    public const int Wide = 1290, High = 128;
    const int StepWidth = 190, TextWidth = 530, Side = 28, Gap = 20;

    /// <summary>For a long description beside many rewards.</summary>
    static readonly TextStyle TightText = TextStyles.Small with { Size = 24 };

    readonly GameHost _game;
    readonly TextView _name, _description;
    readonly Meter _progress;
    readonly HorizontalStackPanel _rewards = new HorizontalStackPanel { Spacing = 8 }.Middle().FromRight(StepWidth + Gap);
    readonly Button _go;
    readonly Widget _claimed;

    public Quest Quest { get; private set; } = null!;

    /// <summary>Claims the rewards.</summary>
    public Button Claim { get; }

    /// <summary>All rewards, and where each of them is shown.</summary>
    public List<(Item Thing, Rectangle Place)> Rewards =>
        [.. _rewards.Widgets.OfType<QuestReward>().Select(static cell => (cell.Item, cell.Place()))];

    /// <param name="claim">Claims the rewards of a completed quest.</param>
    /// <param name="go">Opens the screen where a quest can be done.</param>
    public QuestListData(GameHost game, Action<QuestListData> claim, Action<Quest> go)
    {
        var ui = (_game = game).Ui;
        (Width, Height, Padding) = (Wide, High, new Thickness(Side, 0));
        _name = ui.Text("", TextStyles.Subtitle);
        _description = ui.Text("", TextStyles.Small, wraps: TextWidth);
        _progress = ui.Meter(Palette.Cyan, TextWidth, 24).At(0, 84);
        Claim = Place(ui.Button("CLAIM", () => claim(this), ButtonRole.Primary, StepWidth));
        _go = Place(ui.IconButton("ui/go", "Go", () => go(Quest), width: StepWidth / 2)).FromRight(StepWidth / 4);
        _claimed = Place(new HorizontalStackPanel { Spacing = 10 }.With(ui.IconImage("ui/check", 40).Middle(), ui.Text("Claimed", TextStyles.SmallButton).Middle()));
        this.With(_name, _description, _progress, _rewards, Claim, _go, _claimed);
    }

    static T Place<T>(T step) where T : Widget => step.Middle().FromRight();

    public void SetData(Quest quest)
    {
        Quest = quest;
        var ui = _game.Ui;
        var steps = $"{quest.completed_sub_tasks} / {quest.total_sub_task}";
        _name.Text = quest.quest_name;
        _description.Text = $"{quest.description} - {(quest.is_completed ? steps : $"({steps})")}";
        // Only quests that have begun need a bar.
        var top = (_progress.Visible = quest is { is_completed: false, completed_sub_tasks: > 0 }) ? 13 : 27;
        _progress.Value = quest.completed_sub_tasks / (float)Math.Max(1, quest.total_sub_task);
        (_name.Top, _description.Top) = (top, top + 36);
        var isWaiting = quest.IsWaiting;
        (Claim.Visible, _claimed.Visible) = (isWaiting, quest.is_rewards_claimed);
        _go.Visible = quest is { is_completed: false, is_rewards_claimed: false } && _game.Scenes.Has(QuestWay.SceneOf(quest));
        (Claim.Id, _go.Id) = ("Claim " + quest.quest_name, "Go " + quest.quest_name);
        Background = isWaiting ? ui.Frames.Graded(Palette.Gold, Wide, High) : ui.Frames.Card;
        foreach (var part in Widgets) part.Opacity = quest.is_rewards_claimed ? .5f : 1;

        var shown = 0;
        foreach (var reward in quest.GetRewards())
        {
            if (_rewards.Widgets.Count == shown) _rewards.Widgets.Add(new QuestReward(_game));
            ((QuestReward)_rewards.Widgets[shown++]).SetData(reward);
        }
        // Hidden cells would still take up space.
        while (_rewards.Widgets.Count > shown) _rewards.Widgets.RemoveAt(shown);
        // Many rewards leave less room for the text.
        _progress.Width = Math.Min(TextWidth, Wide - 2 * Side - StepWidth - Gap - shown * (QuestReward.Size + _rewards.Spacing) - Gap);
        _description.Style = TextStyles.Small;
        if (_description.Measure(Canvas.Bounds.Size).X > _progress.Width) _description.Style = TightText;
    }
}
