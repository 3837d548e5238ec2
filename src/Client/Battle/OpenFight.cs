using DV;

namespace Dorvane.Client.Battle;

/// <summary>Remembers a fight until it ends. If the game is closed before, the fight is lost, and the player reads that in the lobby.</summary>
static class OpenFight
{
    /// <summary>The player would lose something with this fight. The lesson begins again instead.</summary>
    public static bool IsAtStake(GameHost game, Encounter battle) =>
        battle is { Token.Length: > 0, Live: not { IsWatched: true } } && (!battle.Kind.IsArena || battle.IsRanked) && battle.GetStage(game) is { hasTutorial: false };

    public static void Begin(GameHost game, Encounter battle)
    {
        if (IsAtStake(game, battle)) game.Settings.SetString(SavedKeys.OpenFight(game.Session), battle.Kind.IsArena ? "the arena" : battle.NameOnMap);
    }

    public static void End(GameHost game) => game.Settings.DeleteKey(SavedKeys.OpenFight(game.Session));

    /// <summary>Says once that a fight was broken off.</summary>
    public static void Tell(GameHost game)
    {
        var place = game.Settings.GetString(SavedKeys.OpenFight(game.Session));
        End(game);
        if (place.Length > 0) game.Popups.OpenDefaultPopup("Your last fight", $"The game was closed during your fight in {place}.\nIt counts as lost.");
    }
}
