using Dorvane.Client.Battle;
using Dorvane.Client.Inventory;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;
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
        if (FindHelp() is { } help) row.Widgets.Add(help.Middle());
        Widgets.Add(row);
    }

    public BattleReport Lost { get; }

    /// <summary>Leads to the last look before the same fight.</summary>
    public Button Again { get; }

    /// <summary>Null when the last fight was won, or lies behind the player.</summary>
    public static DefeatLine? Of(GameHost game)
    {
        if (game.LastBattle is not { IsLost: true, Stage.hasTutorial: false } lost) return null;
        var (before, here) = (game.Scenes.FormerName, game.Scenes.CurrentName);
        if (before == "Play") lost.LedBackTo = here;
        else if (lost.LedBackTo != here || before is not ("Gym" or "FighterInfo")) lost.LedBackTo = "";
        return lost.LedBackTo == here && game.Battle?.Stage == lost.Battle.Stage ? new(game, lost) : null;
    }

    /// <summary>What would make the team stronger now: a level, a trained skill, or something to wear.</summary>
    Button? FindHelp()
    {
        var team = Lost.Battle.GetTeam(_game, Lost.Stage).Select(fighter => _game.Session.getFighterById(fighter.fighter_id)).OfType<Fighter>().ToList();
        if (LevelPrice.FindPayable(_game, team) is { } grown) return WayToGym.Create(_game.Ui, grown, () => OpenGym(grown));
        if (team.Find(static fighter => fighter.skill_point > 0) is { } pupil)
            return WayToGym.Create(_game.Ui, "stat/SKILLPOINT", pupil, "can train a skill in the GYM", "GYM", () => OpenGym(pupil));
        foreach (var fighter in team)
            if (Outfit.Next(_game, fighter) is { } slot && Outfit.Better(_game, fighter, slot).First() is var item)
                return WayToGym.Create(_game.Ui, $"item/{item.item_id}", fighter, "can wear more from your bag", "WEAR", () => SelectedFighter.ShowEquipment(_game, fighter, item));
        return null;
    }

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
