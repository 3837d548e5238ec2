using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>The fighter that the player has chosen last. Screens that are about one fighter open with it.</summary>
static class SelectedFighter
{
    const string IdKey = "SelectFighterID", NameKey = "SelectFighterName", PageKey = "SelectFighterPage";

    /// <summary>The first of the roster where none has been chosen, or the chosen one is gone. Null without any fighter.</summary>
    public static Fighter? Of(GameHost game) => game.Session.getFighterById(game.Settings.GetInt(IdKey)) ?? game.Session.fighters?.FirstOrDefault();

    /// <summary>Leads to what a fighter wears.</summary>
    public static void ShowEquipment(GameHost game, Fighter fighter)
    {
        Save(game, fighter);
        game.Settings.SetInt(PageKey, FighterInfoController.Equipment);
        game.SceneChanger.LoadScene("FighterInfo");
    }

    /// <summary>The page that the fighter's screen shall open with, once; 0 otherwise.</summary>
    public static int TakePage(GameHost game)
    {
        var page = game.Settings.GetInt(PageKey);
        game.Settings.SetInt(PageKey, 0);
        return page;
    }

    /// <summary>Between the gym and the fighter's page, which lead to each other. However often the player changes, the way back stays short.</summary>
    public static void GoBetween(GameHost game, string scene)
    {
        if (game.Session.sceneHistory is [.., var before, _] && before == scene) game.SceneChanger.PreviousScene();
        else game.SceneChanger.LoadScene(scene);
    }

    public static void Save(GameHost game, Fighter fighter)
    {
        game.Settings.SetInt(IdKey, fighter.fighter_id);
        game.Settings.SetString(NameKey, fighter.name);
    }
}
