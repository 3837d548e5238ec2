using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>The fighter that the player selected last. Screens about a single fighter open with it.</summary>
static class SelectedFighter
{
    const string IdKey = "SelectFighterID", NameKey = "SelectFighterName", ItemKey = "SelectFighterItem", NewcomerKey = "SelectFighterNewcomer";

    /// <summary>The front of the team if none has been selected or the selected one is gone. Null if the roster is empty.</summary>
    public static Fighter? Of(GameHost game) =>
        game.Session.getFighterById(game.Settings.GetInt(IdKey)) ?? game.Backend.Teams.GetMembers().FirstOrDefault() ?? game.Session.fighters?.FirstOrDefault();

    /// <summary>Draws the fighter and its effects for a screen on which it can gain levels.</summary>
    public static Task Prepare(GameHost game) =>
        Task.WhenAll(FighterView.PrepareGrowth(game), game.Films.Prepare(Of(game) is { } fighter ? [FighterLooks.Of(fighter)] : []));

    /// <summary>Opens the fighter's page with the window that puts an item on or takes it off.</summary>
    public static void ShowEquipment(GameHost game, Fighter fighter, Item item)
    {
        Save(game, fighter);
        game.Settings.SetInt(ItemKey, item.rid ?? 0);
        game.SceneChanger.LoadScene("FighterInfo");
    }

    /// <summary>The item with which the fighter's page should open. Asking resets it.</summary>
    public static Item? TakeItem(GameHost game)
    {
        var rid = game.Settings.TakeInt(ItemKey);
        return rid == 0 ? null : game.Session.items?.Find(item => item.rid == rid);
    }

    /// <summary>Opens the roster with a new fighter selected.</summary>
    public static void ShowNewcomer(GameHost game, Fighter fighter)
    {
        Save(game, fighter);
        game.Settings.SetInt(NewcomerKey, fighter.fighter_id);
        game.SceneChanger.LoadSceneReplacement("Fighters");
    }

    /// <summary>The id of the fighter that the roster marks as new, or 0. Asking resets it.</summary>
    public static int TakeNewcomer(GameHost game) => game.Settings.TakeInt(NewcomerKey);

    /// <summary>Switches between the gym and the fighter's page. Switching several times still takes only one step back.</summary>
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
