using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

/// <summary>
/// The result of the last battle if it was lost, with suggestions. Shown on the screen to which the battle has led back, even after the player has followed a suggestion.
/// It disappears once the player has visited any other screen.
/// </summary>
sealed class DefeatLine : Panel
{
    /// <summary>In the lobby there is no room for longer lines, nor in a column.</summary>
    const int TextWide = 380, ColumnWide = 324, NarrowWay = 170, Edge = 18;

    /// <summary>How wide its words on the way to what would have helped can be, beside their icons.</summary>
    const int StepWide = 420, StepWideInColumn = ColumnWide - 144;

    readonly GameHost _game;

    /// <summary>What would have helped, and where it is shown.</summary>
    GrowthStep? _step;
    readonly List<(Panel Place, int Wide)> _places = [];
    readonly List<Button> _again = [], _onward = [];

    /// <summary>Set if <see cref="_step"/> was found by trying it in the same fight.</summary>
    Remedy? _remedy;
    bool _isSearching;

    DefeatLine(GameHost game, BattleReport lost, bool isColumn)
    {
        var ui = game.Ui;
        (_game, Lost, Background, Padding) = (game, lost, ui.Frames.Strip, new Thickness(Edge));
        _step = GrowthStep.After(game, lost);
        // A team that has learnt everything needs what helps in this fight.
        var isTrained = lost.Battle.GetTeam(game, lost.Stage).TrueForAll(static member => member?.level is null or Fighter.HighestLevel);
        _isSearching = _step is { Kind: GrowthKind.Recruit or GrowthKind.Proof } || _step is not null && isTrained;

        var place = $"Stage {lost.Battle.NameOnMap}";
        if (lost.Comparison.Length > 0) place += $". {lost.Comparison}";
        // Nobody who has given up sees the page that tells it.
        var cause = lost is { HasGivenUp: true, Cause.Length: > 0 } ? $"\n<size=24>{lost.Cause}." : "";
        int? wraps = isColumn ? ColumnWide : cause.Length > 0 ? TextWide : null;
        var words = ui.Text($"<color=quiet><size=24>{place}</size></color>\n{lost.HowFar}.{cause}", TextStyles.SmallButton, wraps: wraps);
        var ways = MakeWays(isColumn ? ColumnWide : 250, 76);
        Next = ways[0];
        if (!isColumn && ways.Count > 1) ways[1].Width = NarrowWay;
        StackPanel row = isColumn ? new VerticalStackPanel { Spacing = 14, Width = ColumnWide } : new HorizontalStackPanel { Spacing = 20 };
        row.With([words.Middle(), .. ways.Select(static way => way.Middle())]);
        if (MakeStep(isColumn ? StepWideInColumn : StepWide) is { } step) row.Widgets.Add(step.Middle());
        Widgets.Add(row);
        DefeatPage.Open(game, this);
        if (_isSearching) Search();
    }

    public BattleReport Lost { get; }

    /// <summary>The largest of the ways on.</summary>
    public Button Next { get; }

    /// <summary>Leads to the same battle. While nothing about the team is new, a fight that can be won comes first.</summary>
    public List<Button> MakeWays(int wide, int high)
    {
        var isBeaten = Setback.Stands(_game, Lost.Battle.Stage) && Challenge.Of(_game)?.Battle.Stage != Lost.Battle.Stage;
        var again = _game.Ui.Button("TRY AGAIN", TryAgain, isBeaten ? ButtonRole.Normal : ButtonRole.Primary, wide, high);
        _again.Add(again);
        if (!isBeaten) return [again];
        var onward = NextFight.MakeButton(_game, wide, high, isNew: false)!;
        if (HelpsAtOnce) _game.Ui.Paint(onward, ButtonRole.Normal);
        _onward.Add(onward);
        return [onward, again];
    }

    /// <summary>Null if the last battle was won, or the player has moved on since.</summary>
    /// <param name="isColumn">Its parts are below each other.</param>
    public static DefeatLine? Of(GameHost game, bool isColumn = false)
    {
        if (game.LastBattle is not { IsLost: true, Stage.hasTutorial: false } lost) return null;
        // Whoever leaves a stage that is already won needs no second try.
        if (lost.HasGivenUp && game.Backend.Stages.GetStageResultRate(lost.Battle.Stage) > 0) return null;
        if (game.Battle?.Stage != lost.Battle.Stage) return null;
        var (here, way) = (game.Scenes.CurrentName, game.Scenes.Since("Play").ToList());
        var hasOnlyTrained = way.TrueForAll(scene => scene == here || scene is "Gym" or "FighterInfo");
        return way[0] == here && hasOnlyTrained ? new(game, lost, isColumn) : null;
    }

    /// <summary>The place for what would have helped; null if there is nothing. Where nobody has anything left to learn or to put on, it takes a moment until something is found.</summary>
    /// <param name="wide">No line of its text gets longer.</param>
    public Panel? MakeStep(int wide = StepWide)
    {
        if (_step is null) return null;
        var place = new Panel();
        _places.Add((place, wide));
        Fill(place, wide);
        return place;
    }

    /// <summary>Looks for something better than another recruit: a better line-up, another place for somebody, a thing from the bag, or else a stage that brings something to wear.</summary>
    async void Search()
    {
        var (left, team) = (_game.Scenes.Current?.Left ?? default, Lost.Battle.GetTeam(_game, Lost.Stage));
        _game.Outlook.Look();
        // A stage that was won before isn't ahead any more.
        if (Challenge.Ahead(_game)?.Stage == Lost.Battle.Stage) _remedy = await _game.Outlook.Remedy;
        if (left.IsCancellationRequested) return;
        _step = _remedy?.Step ?? FindOther() ?? _step;
        _isSearching = false;
        foreach (var (place, wide) in _places) Fill(place, wide);

        GrowthStep? FindOther()
        {
            if (GrowthStep.After(_game, Lost) is { Kind: not GrowthKind.Recruit } step) return step;
            if (_step is not { Kind: GrowthKind.Recruit }) return null;
            return team.SelectMany(member => GrowthStep.Of(_game, member)).FirstOrDefault(static step => step.Kind == GrowthKind.Prize);
        }
    }

    void Fill(Panel place, int wide)
    {
        place.Widgets.Clear();
        // What can't be paid helps nobody.
        if (!_isSearching && _step is { Kind: GrowthKind.Recruit } && !Recruits.CanRecruit(_game)) return;
        if (_isSearching) place.Widgets.Add(_game.Ui.Text("Your team tries\nwhat would help …", TextStyles.Small, TextAlign.Center).Middle());
        else
        {
            var isNext = _onward.Count > 0 && HelpsAtOnce;
            place.Widgets.Add(_step!.MakeButton(_game, () => Take(_step), wide, isNext ? ButtonRole.Primary : ButtonRole.Quiet));
            if (isNext) Paint(_onward, ButtonRole.Normal);
        }
    }

    /// <summary>That comes before another fight.</summary>
    bool HelpsAtOnce => !_isSearching && _step?.IsAtHand == true;

    void Paint(List<Button> buttons, ButtonRole role) => buttons.ForEach(button => _game.Ui.Paint(button, role));

    void Take(GrowthStep step)
    {
        if (_remedy is null)
        {
            step.Take(_game, scene => _game.SceneChanger.LoadScene(scene), () => Tick(step));
            return;
        }
        _game.Popups.Ask(_remedy.Take, () =>
        {
            _game.Sound.PlaySFX("UI_EQUIP");
            Tick(step);
        });
    }

    /// <summary>Shows here and on the page above that the step is done.</summary>
    void Tick(GrowthStep step)
    {
        var ui = _game.Ui;
        var done = step is { Fighter: { } fighter, Item: { } item } ? $"<color=gold>{TextMarkup.Plain(fighter.name)}</color> has {FighterWords.The(item.item_name)}" : "Done";
        foreach (var button in _places.SelectMany(static one => one.Place.Widgets.OfType<Button>()))
        {
            button.Enabled = false;
            button.Content = new HorizontalStackPanel { Spacing = 14 }.With(
                ui.IconImage("ui/check", 50).Middle(), ui.Text(done, TextStyles.SmallButton with { Size = 24 }).Middle());
        }
        _places.Clear();
        Paint(_onward, ButtonRole.Normal);
        Paint(_again, ButtonRole.Primary);
    }

    public void TryAgain()
    {
        Lost.Battle.Choose(_game);
        _game.SceneChanger.LoadScene("StageDetails");
    }
}
