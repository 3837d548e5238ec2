using Dorvane.Client.Battle;
using Dorvane.Client.Roster;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

/// <summary>
/// What came of the last fight, and what can be done about it. It stands where the fight has led back to, also after the steps that it offers itself.
/// Whoever has gone anywhere else meanwhile is done with that fight.
/// </summary>
sealed class DefeatLine : Panel
{
    readonly GameHost _game;

    DefeatLine(GameHost game, BattleReport lost)
    {
        var ui = game.Ui;
        (_game, Lost, Background, Padding) = (game, lost, ui.Frames.Strip, new Thickness(18));
        Again = ui.Button("TRY AGAIN", TryAgain, ButtonRole.Primary, 230, 76);
        var row = new HorizontalStackPanel { Spacing = 20 }.With(
            ui.Text($"<color=quiet><size=24>Stage {lost.Battle.Name}</size></color>\n{lost.HowFar}.", TextStyles.SmallButton).Middle(), Again.Middle());
        if (GrowthStep.After(game, lost) is { } step) row.Widgets.Add(step.MakeButton(ui, () => game.SceneChanger.LoadScene(step.Prepare(game))).Middle());
        Widgets.Add(row);
    }

    public BattleReport Lost { get; }

    /// <summary>Leads to the last look before the same fight.</summary>
    public Button Again { get; }

    /// <summary>Null when the last fight was won, or lies behind the player.</summary>
    public static DefeatLine? Of(GameHost game)
    {
        if (game.LastBattle is not { IsLost: true, Stage.hasTutorial: false } lost) return null;
        var (here, way) = (game.Scenes.CurrentName, game.Scenes.Since("Play").ToList());
        return way[0] == here && way.TrueForAll(scene => scene == here || scene is "Gym" or "FighterInfo") && game.Battle?.Stage == lost.Battle.Stage
            ? new(game, lost) : null;
    }

    void TryAgain()
    {
        Lost.Battle.Choose(_game);
        _game.SceneChanger.LoadScene("StageDetails");
    }
}
