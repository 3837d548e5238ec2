namespace Dorvane.Rules.Battle;

// The enemies of the first two streets fall for every trick.
public sealed partial class Character
{
    /// <summary>
    /// No debuff fails on this enemy, and once it is blinded, its next attack misses. So whoever learns to answer an announced blow isn't let down by bad luck.
    /// </summary>
    public bool IsGullible => side == 2 && Core is { Kind.IsStage: true, currentStage.hasGullibleEnemies: true };
}
