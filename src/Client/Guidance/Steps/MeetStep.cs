using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>Meets somebody who has joined for a victory. Until then, nobody knows whether they should fight in the next stage.</summary>
sealed class MeetStep(Fighter fighter) : GrowthStep("ui/fighters", $"MEET {Call(fighter)}", $"New in your club: {fighter.rarity} {fighter.class_name}", fighter)
{
    public static GrowthStep? Find(GameHost game) => Unmet(game) is { } fighter ? new MeetStep(fighter) : null;

    /// <summary>The fighter who has joined for a victory, as long as the player hasn't met them.</summary>
    public static Fighter? Unmet(GameHost game)
    {
        var fighter = game.Session.getFighterById(game.Settings.GetInt(SavedKeys.Unmet(game.Session)));
        return fighter is null || game.Backend.Teams.GetMembers().Contains(fighter) ? null : fighter;
    }

    /// <summary>The player has seen the fighter alone on a screen, with what the team says about them.</summary>
    public static void Meet(GameHost game, Fighter fighter)
    {
        if (game.Settings.GetInt(SavedKeys.Unmet(game.Session)) == fighter.fighter_id) game.Settings.SetInt(SavedKeys.Unmet(game.Session), 0);
    }

    public override void Take(GameHost game, Action<string> go, Action done) => ShowToTeam(game, Who!, go);

    /// <summary>Leads to the team, with a fighter beside it.</summary>
    public static void ShowToTeam(GameHost game, Fighter fighter, Action<string> go)
    {
        game.Session.mintedFighter = fighter;
        go("TeamSetup");
    }
}
