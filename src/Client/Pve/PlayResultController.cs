using Dorvane.Client.Engine;
using Dorvane.Client.Engine.Scenes;
using Dorvane.Client.Engine.Theme;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Pve;

/// <summary>What a battle has brought.</summary>
public sealed class PlayResultController(GameHost game) : Scene(game)
{
    public override async void Start()
    {
        var ui = Game.Ui;
        var rows = new VerticalStackPanel { Spacing = 30, HorizontalAlignment = HorizontalAlignment.Center, VerticalAlignment = VerticalAlignment.Center };
        Root.Widgets.Add(rows);
        var battle = Game.LastBattle!;
        rows.Widgets.Add(ui.Text(battle.Outcome.Result.isPassed ? "VICTORY" : "DEFEAT", TextStyles.Headline));
        rows.Widgets.Add(ui.Text($"{battle.Outcome.Result.score}", TextStyles.Number));
        rows.Widgets.Add(ui.Button("QUIT", GoBack));
        await battle.Answered;
        rows.Widgets.Add(ui.Text(battle.Refusal ?? $"{battle.Rewards?.qel} {battle.Rewards?.grit} {battle.Rewards?.dv}", TextStyles.Body));
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();
}
