using DV;

namespace Dorvane.Client.Guidance;

/// <summary>The fighter whom the player has trained, armed or brought into the team last. Nobody is offered in its place.</summary>
static class Favourites
{
    public static void Add(GameHost game, int fighter) => game.Settings.SetInt(SavedKeys.LastRaised(game.Session), fighter);

    /// <summary>The fighter's id, or 0.</summary>
    public static int Last(GameHost game) => game.Settings.GetInt(SavedKeys.LastRaised(game.Session));
}
