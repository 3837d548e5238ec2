using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>Shows the next level that the whole team should reach, and how far it is. Simulated fights tell how much stronger the team would be then.</summary>
sealed class TeamGoal : Panel
{
    public const int High = 196;

    const int Edge = 22;

    /// <summary>The lowest share of victories over the current team that is shown.</summary>
    const float WorthTelling = .75f;

    /// <summary>The levels with a skill point, and the highest one.</summary>
    static readonly int[] Goals = [3, 5, Fighter.HighestLevel];

    readonly GameHost _game;
    readonly Clock _clock;
    readonly VerticalStackPanel _rows = new() { Spacing = 12 };
    readonly TextView _promise;
    int _goal;

    public TeamGoal(GameHost game, Clock clock, int width)
    {
        (_game, _clock, Width, Height, Background, Padding) = (game, clock, width, High, game.Ui.Frames.Panel, new(Edge));
        _promise = game.Ui.Text("", TextStyles.Small with { Color = Palette.Paper }, wraps: width - 2 * Edge);
        Widgets.Add(_rows);
    }

    /// <summary>The next level that the whole team is to reach; 0 after the last one. A level that a team's worth of fighters has long passed is no goal for somebody new.</summary>
    static int Find(GameHost game, List<Fighter> team) =>
        Array.Find(Goals, goal => team.Exists(fighter => fighter.level < goal) && game.Session.fighters!.Count(fighter => fighter.level >= Math.Min(goal + 1, Fighter.HighestLevel)) < Team.Size);

    /// <summary>Whether the player has already seen a goal in the gym.</summary>
    public static bool IsKnown(GameHost game) => game.Settings.GetInt(SavedKeys.TeamGoal(game.Session)) > 0;

    /// <summary>The level of a goal that the team has reached since the last call, or 0. Each goal is returned once, even if a new member is below that level later.</summary>
    public static int TakeReached(GameHost game)
    {
        var team = game.Backend.Teams.GetMembers();
        if (team.Count == 0) return 0;
        var (key, goal) = (SavedKeys.TeamGoal(game.Session), Find(game, team));
        var (known, next) = (game.Settings.GetInt(key), goal > 0 ? goal : int.MaxValue);
        if (next <= known) return 0;
        game.Settings.SetInt(key, next);
        var reached = Goals.LastOrDefault(level => level < next);
        return known == 0 || team.Exists(fighter => fighter.level < reached) ? 0 : reached;
    }

    /// <summary>Shows the current progress. Hidden after the last goal.</summary>
    public void Refresh()
    {
        var team = _game.Backend.Teams.GetMembers();
        var goal = Find(_game, team);
        Visible = goal > 0;
        _rows.Widgets.Clear();
        if (!Visible) return;
        if (goal > Goals[0] && team.Count > 1)
        {
            ShowNearest(team, goal);
            return;
        }
        _rows.With(
            _game.Ui.Text($"GOAL: {(team.Count > 1 ? $"ALL {team.Count} FIGHTERS" : "YOUR FIGHTER")} AT LEVEL {goal}", TextStyles.SmallButton with { Color = Palette.Gold }),
            new StepBar(_game.Ui, team.Sum(fighter => Math.Min(fighter.level, goal) - 1), team.Count * (goal - 1), Width!.Value - 2 * Edge), _promise);
        if (goal == _goal) return;
        (_goal, _promise.Text) = (goal, "");
        _clock.Stop(this);
        _clock.Start(this, Measure(team, goal));
    }

    /// <summary>The later levels take long for the whole team. So the goal is the next fighter to reach one, and what it gets there.</summary>
    void ShowNearest(List<Fighter> team, int goal)
    {
        _clock.Stop(this);
        var next = team.Where(fighter => fighter.level < goal).MaxBy(static fighter => (fighter.level, fighter.exp))!;
        var price = LevelPrice.UpTo(_game, next, goal);
        _rows.With(
            _game.Ui.Text($"GOAL: {FighterWords.InCapitals(next)} AT LEVEL {goal}", TextStyles.SmallButton with { Color = Palette.Gold }),
            new StepBar(_game.Ui, next.level - 1, goal - 1, Width!.Value - 2 * Edge), _promise);
        // What the player can do now comes last.
        _promise.Text = $"{TellLure(next, goal)}\n{TellWay(price)}".Trim();
    }

    string TellLure(Fighter next, int goal)
    {
        if (goal >= _game.Session.consul?.UltimateLevel)
            return ReadyFighter.Of(_game, next).ultimateSkill is { } ultimate ? $"The ultimate: <color=gold>{ultimate.name}</color>" : "";
        return SkillTraining.Best(_game, next) is { } training ? $"<color=gold>{training.Skill.name}</color> gets stronger" : "";
    }

    string TellWay(List<Cost>? price)
    {
        if (price is null) return "";
        var lack = price.Find(static cost => !cost.IsMet);
        return lack is null ? "You can afford it now." : $"{LevelPrice.TellLack(price)} to go. {PaySource.Of(_game, lack, price).Text}";
    }

    IEnumerator<float> Measure(List<Fighter> team, int goal)
    {
        List<Fighter> today = [.. team.Select(static fighter => fighter.Copy())], then = [.. team.Select(fighter => CatchUp.Foresee(_game, fighter, goal))];
        var trial = Task.Run(() => Sparring.Try(_game, then, today));
        while (!trial.IsCompleted) yield return .1f;
        _promise.Text = trial.IsCompletedSuccessfully && trial.Result >= WorthTelling
            ? $"They'd beat your current team in <color=good>{(int)Math.Min(9, trial.Result * 10)} of 10</color> fights." : "";
    }
}
