using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>The fighters whom the player has trained, armed or brought into the team last. Nobody is offered in their place.</summary>
static class Favourites
{
    /// <summary>The others of a team can still make room.</summary>
    const int Most = 2;

    public static void Add(GameHost game, int fighter) =>
        game.Settings.SetString(SavedKeys.LastRaised(game.Session), string.Join(' ', Names(game).Prepend($"{fighter}").Distinct().Take(Most)));

    public static bool Has(GameHost game, Fighter fighter) => Names(game).Contains($"{fighter.fighter_id}");

    /// <summary>Their ids, the last one first.</summary>
    public static string[] Names(GameHost game) => game.Settings.GetString(SavedKeys.LastRaised(game.Session)).Split(' ');
}
