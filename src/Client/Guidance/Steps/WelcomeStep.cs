/*
 * Picks the waiting quest with the highest fighter_rarity, counting null as 0, and leaves the
 * claim to Newcomers.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Claims a fighter who joins for a quest.</summary>
sealed class WelcomeStep(Quest quest) : GrowthStep("ui/fighters", $"{TellKind(quest)} FIGHTER JOINS YOU", $"For your quest: {quest.quest_name}")
{
    public override bool IsGift => true;

    /// <summary>The step for the rarest waiting fighter.</summary>
    public static GrowthStep? Find(GameHost game) =>
        game.Session.userQuests?.Where(static quest => quest.IsFighterWaiting).MaxBy(static quest => quest.fighter_rarity ?? 0) is { } quest ? new WelcomeStep(quest) : null;

    public override void Take(GameHost game, Action<string> go, Action done) => Newcomers.Welcome(game, quest, go);

    /// <summary>
    /// Null, 0 and 1 give "A", as in "A FIGHTER JOINS YOU"; from 2 on, the rarity's name stands
    /// there in capitals.
    /// </summary>
    static string TellKind(Quest quest) => quest.fighter_rarity is > 1 and var rarity ? $"{(Fighter.Rarity)rarity}".ToUpperInvariant() : "A";
}
