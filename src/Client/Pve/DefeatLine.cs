using Dorvane.Client.Battle;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

/// <summary>What came of the last fight, and what can be done about it. It stands where the way to the fight began, until the player chooses another one.</summary>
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
        if (LevelPrice.FindPayable(game, lost.Battle.GetTeam(game, lost.Stage)) is { } fighter)
            row.Widgets.Add(WayToGym.Create(ui, fighter, () => OpenGym(fighter)).Middle());
        Widgets.Add(row);
    }

    public BattleReport Lost { get; }

    /// <summary>Leads to the last look before the same fight.</summary>
    public Button Again { get; }

    /// <summary>Null when the last fight was won, or another one has been chosen since.</summary>
    public static DefeatLine? Of(GameHost game) =>
        game.LastBattle is { IsLost: true, Stage.hasTutorial: false } lost && game.Battle?.Stage == lost.Battle.Stage ? new(game, lost) : null;

    void TryAgain()
    {
        Lost.Battle.Choose(_game);
        _game.SceneChanger.LoadScene("StageDetails");
    }

    void OpenGym(Fighter fighter)
    {
        SelectedFighter.Save(_game, fighter);
        _game.SceneChanger.LoadScene("Gym");
    }
}
