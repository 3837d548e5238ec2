using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>The fighter that the player has chosen last. Screens that are about one fighter open with it.</summary>
static class SelectedFighter
{
    const string IdKey = "SelectFighterID", NameKey = "SelectFighterName", ItemKey = "SelectFighterItem", CoresKey = "SelectFighterCores", NewcomerKey = "SelectFighterNewcomer";

    /// <summary>The first of the roster where none has been chosen, or the chosen one is gone. Null without any fighter.</summary>
    public static Fighter? Of(GameHost game) => game.Session.getFighterById(game.Settings.GetInt(IdKey)) ?? game.Session.fighters?.FirstOrDefault();

    /// <summary>Draws what a screen needs on which the fighter stands and grows.</summary>
    public static Task Prepare(GameHost game) =>
        Task.WhenAll(FighterView.PrepareGrowth(game), game.Films.Prepare(Of(game) is { } fighter ? [FighterLooks.Of(fighter)] : []));

    /// <summary>Leads to what a fighter wears, and to the step that puts a thing on or takes it off.</summary>
    public static void ShowEquipment(GameHost game, Fighter fighter, Item item)
    {
        Save(game, fighter);
        SaveItem(game, item);
        game.SceneChanger.LoadScene("FighterInfo");
    }

    /// <summary>The fighter's screen shall open with this thing.</summary>
    public static void SaveItem(GameHost game, Item item) => game.Settings.SetInt(ItemKey, item.rid ?? 0);

    /// <summary>The thing that the fighter's screen shall open with, once.</summary>
    public static Item? TakeItem(GameHost game)
    {
        var rid = game.Settings.GetInt(ItemKey);
        game.Settings.SetInt(ItemKey, 0);
        return rid == 0 ? null : game.Session.items?.Find(item => item.rid == rid);
    }

    /// <summary>Leads to the roster, where somebody who has just come stands ready.</summary>
    public static void ShowNewcomer(GameHost game, Fighter fighter)
    {
        Save(game, fighter);
        game.Settings.SetInt(NewcomerKey, fighter.fighter_id);
        game.SceneChanger.LoadSceneReplacement("Fighters");
    }

    /// <summary>Whom the roster shall mark as new, once.</summary>
    public static int TakeNewcomer(GameHost game)
    {
        var newcomer = game.Settings.GetInt(NewcomerKey);
        game.Settings.SetInt(NewcomerKey, 0);
        return newcomer;
    }

    /// <summary>Leads to what the levels have brought.</summary>
    public static void ShowCores(GameHost game)
    {
        game.Settings.SetInt(CoresKey, 1);
        GoBetween(game, "FighterInfo");
    }

    /// <summary>The fighter's screen shall open with the core tree, once.</summary>
    public static bool TakeCores(GameHost game)
    {
        var isAsked = game.Settings.GetInt(CoresKey) > 0;
        game.Settings.SetInt(CoresKey, 0);
        return isAsked;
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
