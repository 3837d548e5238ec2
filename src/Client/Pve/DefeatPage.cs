using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;

namespace Dorvane.Client.Pve;

/// <summary>
/// Opens once on the screen to which a lost battle has led back: who is still standing and with how much HP, how far the team came, and what helps next time.
/// <see cref="DefeatLine"/> stays there afterwards.
/// </summary>
static class DefeatPage
{
    const int FoeWide = 400, FoeHigh = 420, TextWide = 800, RowHigh = 66, StepWide = 310;

    /// <summary>How long the screen is seen before the page opens, in seconds, and how long the bar of the foe is full after that.</summary>
    const float FirstLook = .5f, FullTime = .5f;

    public static void Open(GameHost game, DefeatLine line)
    {
        var lost = line.Lost;
        // Who has given up knows how far the team came.
        if (lost.IsTold || lost.HasGivenUp || lost.Foe is not var (foe, look)) return;
        lost.IsTold = true;
        game.Clock.After(line, FirstLook, () =>
        {
            if (game.Scenes.IsChanging || game.Screen.HasPopup) return;
            var page = game.Ui.Window(lost.IsClose ? "SO CLOSE!" : "NOT THIS TIME", FoeWide + TextWide + 40,
                new HorizontalStackPanel { Spacing = 40 }.With(Portrait(game, foe.fighterName, look, foe.HP, foe.maxHP), Story(game, lost)), Buttons(game, line));
            game.Screen.OpenUnasked(page);
            game.Screen.StepOver = page;
        });
    }

    static VerticalStackPanel Portrait(GameHost game, string name, FigureLook look, int left, int most)
    {
        var ui = game.Ui;
        var view = new FighterView(game, look, FoeHigh) { IsWhole = true, Width = FoeWide };
        var bar = ui.Meter(Palette.Red, FoeWide, 32);
        bar.Value = 1;
        game.Clock.After(view, FirstLook, () => view.Play(FigurePose.Taunt));
        game.Clock.After(bar, FullTime, () => bar.Value = (float)left / most);
        return new VerticalStackPanel { Spacing = 8 }.With(view, ui.Text(name.ToUpperInvariant(), TextStyles.Subtitle with { Color = Palette.Gold }, TextAlign.Center, FoeWide), bar,
            ui.Text($"{left} HP left", TextStyles.Body, TextAlign.Center, FoeWide));
    }

    static VerticalStackPanel Story(GameHost game, BattleReport lost)
    {
        var ui = game.Ui;
        var story = new VerticalStackPanel { Spacing = 18, Width = TextWide }.Middle().With(ui.Text(lost.Battle.NameOnMap, TextStyles.Small));
        var (waves, won) = (lost.Stage.eventBlockList.Count, lost.Result.wave);
        if (waves > 1) story.With(ui.Text($"Wave {Math.Min(won + 1, waves)} of {waves}", TextStyles.Title), new StepBar(ui, won, waves, TextWide));
        if (lost.Comparison.Length > 0) Add("ui/trophy", lost.Comparison);
        if (lost.Cause.Length > 0) Add("ui/skull", lost.Cause);
        return story;

        void Add(string icon, string text) => story.Widgets.Add(new HorizontalStackPanel { Spacing = 18, MinHeight = RowHigh }.With(
            ui.IconImage(icon, 46).Middle(), ui.Text(text, TextStyles.Body, wraps: TextWide - 70).Middle()));
    }

    static HorizontalStackPanel Buttons(GameHost game, DefeatLine line)
    {
        var row = new HorizontalStackPanel { Spacing = 24 }.Centered();
        if (line.MakeStep(StepWide) is { } step) row.Widgets.Add(step.Middle());
        return row.With([
            .. line.MakeWays(270, 92).Select(static way => way.Middle()),
            game.Ui.Button("LATER", () => game.Screen.CloseTop(), ButtonRole.Quiet, 150, 92).Middle()]);
    }
}
