using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>The fighters that the player has trained, equipped or brought into the team last. The game only suggests replacing them by a rarer one of their class.</summary>
static class Favourites
{
    /// <summary>Few enough that the game can still suggest replacing other members.</summary>
    const int Most = 2;

    public static void Add(GameHost game, int fighter) =>
        game.Settings.SetString(SavedKeys.LastRaised(game.Session), string.Join(' ', Ids(game).Prepend($"{fighter}").Distinct().Take(Most)));

    public static bool Has(GameHost game, Fighter fighter) => Ids(game).Contains($"{fighter.fighter_id}");

    /// <summary>The ids of these fighters, the latest first.</summary>
    public static string[] Ids(GameHost game) => game.Settings.GetString(SavedKeys.LastRaised(game.Session)).Split(' ');
}
