using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>The fighter that the player has chosen last. Screens that are about one fighter open with it.</summary>
static class SelectedFighter
{
    const string IdKey = "SelectFighterID", NameKey = "SelectFighterName";

    /// <summary>The first of the roster where none has been chosen, or the chosen one is gone. Null without any fighter.</summary>
    public static Fighter? Of(GameHost game) => game.Session.getFighterById(game.Settings.GetInt(IdKey)) ?? game.Session.fighters?.FirstOrDefault();

    public static void Save(GameHost game, Fighter fighter)
    {
        game.Settings.SetInt(IdKey, fighter.fighter_id);
        game.Settings.SetString(NameKey, fighter.name);
    }
}
