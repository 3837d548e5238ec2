using Dorvane.Client.Battle;
using Myra.Graphics2D;

namespace Dorvane.Client.Guidance;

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
    readonly bool _isColumn;

    /// <summary>Leads to the same battle. While nothing about the team is new, a fight that can be won comes first.</summary>
    readonly Button _again;
    readonly Button? _onward;

    /// <summary>What would have helped, and where it is shown.</summary>
    GrowthStep? _step;
    readonly Panel _place = new Panel().Middle();

    /// <summary>Where nothing is left to learn or to put on, the team tries in the same fight what would help.</summary>
    bool _isSearching;

    DefeatLine(GameHost game, BattleReport lost, bool isColumn)
    {
        var ui = game.Ui;
        (_game, _isColumn, Lost, Background, Padding) = (game, isColumn, lost, ui.Frames.Strip, new Thickness(Edge));
        _step = GrowthStep.After(game, lost);
        // A stage that was won before isn't ahead any more.
        _isSearching = _step is null && Challenge.Ahead(game)?.Stage == lost.Battle.Stage;

        var place = $"Stage {lost.Battle.NameOnMap}";
        var cause = lost.Cause.Length > 0 ? $"\n<size=24>{lost.Cause}." : "";
        int? wraps = isColumn ? ColumnWide : cause.Length > 0 ? TextWide : null;
        var words = ui.Text($"<color=quiet><size=24>{place}</size></color>\n{lost.HowFar}.{cause}", TextStyles.SmallButton, wraps: wraps);
        var isBeaten = Setback.Stands(game, lost.Battle.Stage) && Challenge.Of(game)?.Battle.Stage != lost.Battle.Stage;
        var wide = isColumn ? ColumnWide : 250;
        _again = ui.Button("TRY AGAIN", TryAgain, isBeaten ? ButtonRole.Normal : ButtonRole.Primary, isBeaten && !isColumn ? NarrowWay : wide, 76).Middle();
        _onward = isBeaten ? NextFight.MakeButton(game, wide, 76)!.Middle() : null;
        StackPanel row = isColumn ? new VerticalStackPanel { Spacing = 14, Width = ColumnWide } : new HorizontalStackPanel { Spacing = 20 };
        row.Widgets.Add(words.Middle());
        if (_onward is not null) row.Widgets.Add(_onward);
        Widgets.Add(row.With(_again));
        if (_step is null && !_isSearching) return;
        row.Widgets.Add(_place);
        ShowStep();
        if (_isSearching) Search();
    }

    public BattleReport Lost { get; }

    /// <summary>The largest of the ways on.</summary>
    public Button Next => _onward ?? _again;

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

    async void Search()
    {
        var left = _game.Scenes.Current?.Left ?? default;
        _game.Outlook.Look();
        _step = await _game.Outlook.Remedy;
        if (left.IsCancellationRequested) return;
        _isSearching = false;
        ShowStep();
    }

    /// <summary>Offers what would have helped, which comes before another fight.</summary>
    void ShowStep()
    {
        _place.Widgets.Clear();
        if (_isSearching) _place.Widgets.Add(_game.Ui.Text("Your team tries\nwhat would help …", TextStyles.Small, TextAlign.Center).Middle());
        if (_step is not { } step) return;
        _place.Widgets.Add(step.MakeButton(_game, () => step.Take(_game, scene => _game.SceneChanger.LoadScene(scene), Tick),
            _isColumn ? StepWideInColumn : StepWide, _onward is null ? ButtonRole.Quiet : ButtonRole.Primary));
        if (_onward is not null) _game.Ui.Paint(_onward, ButtonRole.Normal);
    }

    /// <summary>Shows that the step is done.</summary>
    void Tick()
    {
        var ui = _game.Ui;
        _place.Widgets.Clear();
        _place.Widgets.Add(new HorizontalStackPanel { Spacing = 14 }.With(ui.IconImage("ui/check", 50).Middle(), ui.Text("Done", TextStyles.SmallButton with { Size = 24 }).Middle()));
        if (_onward is not null) ui.Paint(_onward, ButtonRole.Normal);
        ui.Paint(_again, ButtonRole.Primary);
    }

    void TryAgain()
    {
        Lost.Battle.Choose(_game);
        _game.SceneChanger.LoadScene("StageDetails");
    }
}
