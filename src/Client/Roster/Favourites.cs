using Dorvane.Client.Pve;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>Whom the player has trained or armed.</summary>
static class Favourites
{
    /// <summary>In the first district, whoever the player has trained or armed only makes room for a clear gain, or if the player says so.</summary>
    public static bool Contains(GameHost game, Fighter fighter) =>
        StoryMap.IsFirstDistrict(game) && (fighter.level > 1 || game.Settings.GetInt(SavedKeys.Raised(game.Session, fighter.fighter_id)) > 0);

    /// <summary>The player has trained or armed this fighter.</summary>
    public static void Add(GameHost game, int fighter)
    {
        game.Settings.SetInt(SavedKeys.LastRaised(game.Session), fighter);
        game.Settings.SetInt(SavedKeys.Raised(game.Session, fighter), 1);
    }

    /// <summary>Nobody has been trained or armed since.</summary>
    public static bool IsLast(GameHost game, Fighter fighter) => game.Settings.GetInt(SavedKeys.LastRaised(game.Session)) == fighter.fighter_id;
}
