using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

/// <summary>How a fighter grows: a choice for each level, from left to right, and below it what the next one brings and costs.</summary>
/// <param name="width">Of the panel.</param>
/// <param name="levelUp">Takes the chosen core.</param>
sealed class CoreTreePanel(GameHost game, int width, Action<CoreSlot> levelUp) : Panel
{
    const int Rows = 3, First = 48, Step = 158, Start = 70, Foot = First + Rows * Step + 10, FootHigh = 278, TextWide = 480;

    readonly List<CoreSlot> _slots = [];
    readonly Panel _foot = game.Ui.Panel(game.Ui.Frames.Inset, 20).At(0, Foot).Sized(width, FootHigh);
    Fighter _fighter = null!;
    UpgradeRequiredResponse? _cost;
    (int Level, int Id) _chosen;

    /// <summary>Whether the player has the money for the next level. False until <see cref="ShowCost"/> is called.</summary>
    public bool CanPay { get; private set; }

    /// <summary>Shows a fighter's tree, still without the price of the next level.</summary>
    public void Show(Fighter fighter)
    {
        // The same core is proposed as in the gym, until the player marks another.
        if (_fighter?.fighter_id != fighter.fighter_id || _chosen.Level <= fighter.level)
            _chosen = fighter.level < Fighter.HighestLevel ? (fighter.level + 1, LevelGains.ProposeCore(game, fighter)) : default;
        (_fighter, _cost) = (fighter, null);
        Draw();
    }

    /// <summary>Adds the price of the next level. The tree isn't built anew, because the player may be clicking on it.</summary>
    public void ShowCost(UpgradeRequiredResponse cost)
    {
        _cost = cost;
        ShowFoot();
    }

    public void Flash(int level) => _slots.Find(slot => slot.Level == level && slot.Benefit.id == _fighter.GetCorePathUpgradedAtLevel(level))?.Flash(game.Clock);

    void Draw()
    {
        Widgets.Clear();
        _slots.Clear();
        var path = new CorePath().At(0, 0).Sized(width, Foot);
        Widgets.Add(path);
        var levels = MasterCoreTree.GetCoreLevelsBenefits(_fighter.element) ?? [];
        var pitch = (width - Start - CoreSlot.Wide) / Math.Max(1, levels.Length - 1);
        Point[] before = [new(Start / 2, Middle(1, 0))];
        foreach (var (column, level) in levels.Index()) before = DrawLevel(path, level, Start + pitch * column + CoreSlot.Wide / 2, before);

        var start = new Panel { Background = game.Ui.Frames.Disc(Palette.DeepGreen) }.Sized(64, 64).At(Start / 2 - 32, Middle(1, 0) - 32);
        this.With(start.With(game.Ui.Text("1", TextStyles.Number).Centered().Middle()), _foot);
        ShowFoot();
    }

    /// <summary>Adds a column with the cores of a level, joined to those of the level before.</summary>
    /// <param name="center">The middle of the column.</param>
    /// <param name="before">The places of the cores of the level before.</param>
    /// <returns>The places of this level's cores.</returns>
    Point[] DrawLevel(CorePath path, MasterCoreTree.CoreLevel level, int center, Point[] before)
    {
        var color = level.level <= _fighter.level ? "<color=good>" : level.level == _fighter.level + 1 ? "<color=yellow>" : "<color=quiet>";
        var title = game.Ui.Text($"{color}LEVEL {level.level}", TextStyles.SmallButton, TextAlign.Center).At(center - CoreSlot.Wide / 2, 0);
        title.Width = CoreSlot.Wide;
        Widgets.Add(title);
        var places = level.benefit.Select((_, row) => new Point(center, Middle(level.benefit.Length, row))).ToArray();
        var cameFrom = _fighter.GetCorePathUpgradedAtLevel(level.level - 1) - 1;
        foreach (var (row, benefit) in level.benefit.Index())
        {
            var state = StateOf(level.level, benefit.id);
            foreach (var (index, from) in before.Index()) path.Join(from, places[row], state == CoreState.Taken && (before.Length == 1 || index == cameFrom));
            var slot = new CoreSlot(game.Ui, level.level, benefit, state, _chosen == (level.level, benefit.id), () => OnSlotClick(level.level, benefit.id),
                state == CoreState.Open && IsIdle(level.level, benefit));
            _slots.Add(slot);
            Widgets.Add(slot.At(center - CoreSlot.Wide / 2, places[row].Y - CoreSlot.Size / 2));
        }
        return places;
    }

    /// <summary>Whether a core would bring the fighter nothing now.</summary>
    bool IsIdle(int level, MasterCoreTree.CoreBenefit core) => !CoreSlot.HasUse(core) || Foresee(level, core.id)?.IsWorse == true
        || LevelGains.BringsSkillPoint(_fighter, level) && SkillTraining.Best(game, _fighter) is null;

    /// <summary>What a core changes in battle, with the team's element bonus. Null for skill points and for levels already reached.</summary>
    FighterForecast? Foresee(int level, int core) => level <= _fighter.level || LevelGains.BringsSkillPoint(_fighter, level) ? null
        : new(game, _fighter, next => next.UpdateUpgradeCoreSlot(level, core));

    /// <summary>The ultimate that a new level unlocks, or the training that the level after it brings. Empty if there is neither.</summary>
    string DescribeNext(int level) =>
        level == game.Session.consul?.UltimateLevel && ReadyFighter.Of(game, _fighter).ultimateSkill is { } ultimate ? $"Unlocks the ultimate: {ultimate.name}" :
        LevelGains.BringsSkillPoint(_fighter, level + 1) && LevelGains.TellTraining(game, _fighter) is { } best ? $"Level {level + 1} trains {best}" : "";

    /// <summary>Explains a skill point, with the skill that gains most as an example.</summary>
    string DescribeSkillPoint() =>
        LevelGains.TellTraining(game, _fighter) is { } best ? $"Pick a skill to make stronger, for example\n{best}" : LevelGains.NothingToTrain;

    static int Middle(int count, int row) => First + CoreSlot.Size / 2 + (count == 1 ? Step : row * Step);

    CoreState StateOf(int level, int id) => level > _fighter.level + 1 ? CoreState.Locked : level > _fighter.level ? CoreState.Open
        : _fighter.GetCorePathUpgradedAtLevel(level) == id ? CoreState.Taken : CoreState.PassedBy;

    string TellUltimate() => ReadyFighter.Of(game, _fighter).ultimateSkill is { } ultimate ? $"\n<color=quiet>Ultimate:</color> <color=gold>{ultimate.name}</color>" : "";

    void OnSlotClick(int level, int id)
    {
        _chosen = (level, id);
        Draw();
    }

    /// <summary>Shows below the tree what the chosen core brings, its price, and the button for it.</summary>
    void ShowFoot()
    {
        var chosen = _slots.Find(slot => (slot.Level, slot.Benefit.id) == _chosen);
        _foot.Widgets.Clear();
        _foot.Widgets.Add(chosen is null ? DescribeTree() : DescribeCore(chosen));
        CanPay = false;
        if (_fighter.level < Fighter.HighestLevel) ShowPrice(chosen);
        else _foot.Widgets.Add(game.Ui.Text("Max Level", TextStyles.Title with { Color = Palette.Gold }).FromRight(20).Middle());
    }

    /// <summary>The text while no core is chosen.</summary>
    TextView DescribeTree()
    {
        var text = _fighter.level < Fighter.HighestLevel ? "<color=quiet>Choose a core for the next level."
            : (LevelGains.HasCores(_fighter) ? "You've chosen every core." : LevelGains.WithoutCores) + TellUltimate();
        return game.Ui.Text(text, TextStyles.Body, wraps: TextWide).Middle();
    }

    VerticalStackPanel DescribeCore(CoreSlot chosen)
    {
        var forecast = Foresee(chosen.Level, chosen.Benefit.id);
        var gains = string.Join("\n", chosen.Benefit.benefitStat.Select(gain => $"{FighterStat.NameOf(gain.Stat)}: "
            + (forecast?.Describe(gain.Stat) is { Length: > 0 } change ? change : $"<color=good>{FighterStat.Amount(gain.Stat, gain.Amount)}</color>")));
        var rows = new VerticalStackPanel { Spacing = 6, Width = TextWide }.With(
            game.Ui.Text($"LEVEL {chosen.Level}", TextStyles.SmallButton with { Color = Palette.Gold }), game.Ui.Text(gains, TextStyles.Body, wraps: TextWide));
        var next = chosen.Level != _fighter.level + 1 ? "" : LevelGains.BringsSkillPoint(_fighter, chosen.Level) ? DescribeSkillPoint() : DescribeNext(chosen.Level);
        // Three stats take all the room.
        var whom = chosen.Benefit.benefitStat.Length == FighterStat.Main ? "" : CoreSlot.TellWhom(chosen.Benefit);
        foreach (var note in (string?[])[whom, forecast?.TellBlows(), forecast?.Warning, next])
            if (note is { Length: > 0 }) rows.Widgets.Add(game.Ui.Text(note, TextStyles.Small with { Size = 24 }, wraps: TextWide));
        return rows;
    }

    void ShowPrice(CoreSlot? chosen)
    {
        var ui = game.Ui;
        var costs = LevelPrice.Of(game, _fighter, _cost).ToList();
        var price = new CostRow(game, costs);
        var source = costs.Find(static cost => !cost.IsMet) is { } lack ? PaySource.FindWaiting(game, lack.Name) : null;
        CanPay = _cost is not null && price.IsMet;
        var isNext = chosen?.Level == _fighter.level + 1;
        var reason = _cost is null ? ""
            : !price.IsMet ? source?.Text ?? "Win battles and finish quests to earn the rest"
            : isNext ? "<color=good>Ready!"
            : $"Choose a core for level {_fighter.level + 1}";
        var up = ui.Button(source?.Way ?? "LEVEL UP", source is null ? () => levelUp(chosen!) : () => source.Follow(game), ButtonRole.Primary, 330, 96).FromRight().FromBottom();
        up.Enabled = source is not null || CanPay && isNext;
        _foot.With(price.At(0, 0).FromRight(), ui.Text(reason, TextStyles.Body with { Size = 27 }).FromRight().FromBottom(108), up);
    }
}
