namespace Dorvane.Rules.Battle;

// The lesson and the first streets are kind to beginners.
public sealed partial class Character
{
    /// <summary>
    /// No debuff fails on this enemy, and once it is blinded, its next attack misses. So whoever learns to answer an announced blow isn't let down by bad luck.
    /// </summary>
    public bool IsGullible => side == 2 && Core is { Kind.IsStage: true, currentStage.hasGullibleEnemies: true };

    /// <summary>Nobody of the player's team is stunned while a team-mate is. Otherwise whole rounds would pass without a turn for the player.</summary>
    bool IsSparedStun => side == 1 && Core is { Kind.IsStage: true, currentStage.hasGentleEnemies: true } && player.fighterList.Exists(mate => mate != this && mate.IsHasBuff(Buff.BuffType.Stunned));
}
