using Dorvane.Client.Battle;
using Dorvane.Client.Roster;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

/// <summary>
/// The result of the last battle if it was lost, with suggestions. Shown on the screen to which the battle has led back, even after the player has followed a suggestion.
/// It disappears once the player has visited any other screen.
/// </summary>
sealed class DefeatLine : Panel
{
    readonly GameHost _game;

    /// <summary>The buttons for what would have helped.</summary>
    readonly List<Button> _steps = [];

    DefeatLine(GameHost game, BattleReport lost)
    {
        var ui = game.Ui;
        (_game, Lost, Background, Padding) = (game, lost, ui.Frames.Strip, new Thickness(18));
        Again = ui.Button("TRY AGAIN", TryAgain, ButtonRole.Primary, 230, 76);
        var row = new HorizontalStackPanel { Spacing = 20 }.With(
            ui.Text($"<color=quiet><size=24>Stage {lost.Battle.Name}{(lost.Comparison.Length > 0 ? $". {lost.Comparison}" : "")}</size></color>\n{lost.HowFar}.", TextStyles.SmallButton).Middle(), Again.Middle());
        if (MakeStep() is { } step) row.Widgets.Add(step.Middle());
        Widgets.Add(row);
        DefeatPage.Open(game, this);
    }

    public BattleReport Lost { get; }

    /// <summary>Opens the preparation for the same battle.</summary>
    public Button Again { get; }

    /// <summary>Null if the last battle was won, or the player has moved on since.</summary>
    public static DefeatLine? Of(GameHost game)
    {
        if (game.LastBattle is not { IsLost: true, Stage.hasTutorial: false } lost) return null;
        var (here, way) = (game.Scenes.CurrentName, game.Scenes.Since("Play").ToList());
        return way[0] == here && way.TrueForAll(scene => scene == here || scene is "Gym" or "FighterInfo") && game.Battle?.Stage == lost.Battle.Stage
            ? new(game, lost) : null;
    }

    /// <summary>A button for what would have helped; null if there is nothing.</summary>
    public Button? MakeStep()
    {
        if (GrowthStep.After(_game, Lost) is not { } step) return null;
        var button = step.MakeButton(_game, () => step.Take(_game, scene => _game.SceneChanger.LoadScene(scene), () => Tick(step)));
        _steps.Add(button);
        return button;
    }

    /// <summary>Shows here and on the page above that the step is done.</summary>
    void Tick(GrowthStep step)
    {
        var ui = _game.Ui;
        foreach (var button in _steps)
        {
            button.Enabled = false;
            button.Content = new HorizontalStackPanel { Spacing = 14 }.With(ui.IconImage("ui/check", 50).Middle(),
                ui.Text(step is { Fighter: { } fighter, Item: { } item } ? $"<color=gold>{TextMarkup.Plain(fighter.name)}</color> has the {item.item_name}" : "Done", TextStyles.SmallButton with { Size = 24 }).Middle());
        }
        _steps.Clear();
    }

    public void TryAgain()
    {
        Lost.Battle.Choose(_game);
        _game.SceneChanger.LoadScene("StageDetails");
    }
}
