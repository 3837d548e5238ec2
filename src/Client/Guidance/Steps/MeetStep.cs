using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>Shows the player a fighter who has joined for a victory, and whether the team needs it.</summary>
sealed class MeetStep(Fighter fighter) : GrowthStep("ui/fighters", $"MEET {Call(fighter)}", $"New in your club: {fighter.rarity} {fighter.class_name}", fighter)
{
    public override bool IsGift => true;

    public static GrowthStep? Find(GameHost game) => Unmet(game) is { } fighter ? new MeetStep(fighter) : null;

    /// <summary>The fighter who has joined for a victory, until the player has met it. Null if there is none.</summary>
    public static Fighter? Unmet(GameHost game)
    {
        var fighter = game.Session.getFighterById(game.Settings.GetInt(SavedKeys.Unmet(game.Session)));
        return fighter is null || game.Backend.Teams.GetMembers().Contains(fighter) ? null : fighter;
    }

    /// <summary>Called when a screen has introduced a fighter to the player.</summary>
    public static void Meet(GameHost game, Fighter fighter)
    {
        if (game.Settings.GetInt(SavedKeys.Unmet(game.Session)) == fighter.fighter_id) game.Settings.SetInt(SavedKeys.Unmet(game.Session), 0);
    }

    /// <summary>The fighter's own scene offers the training that its gifts pay for, and leads to the team if it belongs there.</summary>
    public override void Take(GameHost game, Action<string> go, Action done)
    {
        Newcomers.Expect(game, Who!, game.Session.mintingGifts);
        go("Gacha");
    }

    /// <summary>Opens the team screen with an offer to bring in a fighter.</summary>
    public static void ShowToTeam(GameHost game, Fighter fighter, Action<string> go)
    {
        game.Session.mintedFighter = fighter;
        go("TeamSetup");
    }
}
