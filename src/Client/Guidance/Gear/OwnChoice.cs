using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>What the player has put on a fighter, or somebody great has come with. It stays there after a victory and with WEAR THE BEST, even if there is something better, until the player changes it.</summary>
static class OwnChoice
{
    public static void Save(GameHost game, Fighter fighter, int slot, Item item) => game.Settings.SetInt(SavedKeys.OwnChoice(game.Session, fighter.fighter_id, slot), item.rid ?? 0);

    /// <summary>Lets a new fighter keep what it has come with.</summary>
    public static void Keep(GameHost game, Fighter newcomer)
    {
        foreach (var worn in game.Session.getFighterById(newcomer.fighter_id)?.equipments ?? [])
            game.Settings.SetInt(SavedKeys.OwnChoice(game.Session, newcomer.fighter_id, worn.slot_id), worn.rid ?? 0);
    }

    /// <summary>Whether the fighter still wears that in this slot.</summary>
    public static bool Stays(GameHost game, Fighter fighter, int slot) =>
        fighter.equipments?.Find(worn => worn.slot_id == slot) is { rid: > 0 } worn && worn.rid == game.Settings.GetInt(SavedKeys.OwnChoice(game.Session, fighter.fighter_id, slot));
}
