namespace Dorvane.Rules.Battle;

// The lesson and the first streets are kind to beginners.
public sealed partial class Character
{
    /// <summary>
    /// No debuff fails on this enemy, and once it is blinded, its next attack misses. So bad luck doesn't confuse beginners who learn to react to an announced blow.
    /// </summary>
    public bool IsGullible => side == 2 && Core is { Kind.IsStage: true, currentStage.hasGullibleEnemies: true };

    /// <summary>The fighter has had a turn in this wave, and has lost none since.</summary>
    bool _hasHadTurn;

    bool IsTreatedGently => side == 1 && Core is { Kind.IsStage: true, currentStage.hasGentleEnemies: true };

    /// <summary>The player's fighters aren't stunned before their first turn of a wave, twice without a turn in between, or while a team-mate is stunned. Otherwise whole rounds would pass without a turn for the player.</summary>
    bool IsSparedStun => IsTreatedGently && (!_hasHadTurn || player.fighterList.Exists(mate => mate != this && mate.IsHasBuff(Buff.BuffType.Stunned)));

    /// <summary>A turn of the fighter begins.</summary>
    /// <param name="isLost">To a stun.</param>
    public void CountTurn(bool isLost) => _hasHadTurn = !isLost;

    /// <summary>The next enemies are coming. A stun from the last ones would take the first turn against them.</summary>
    internal void LeaveWave()
    {
        _hasHadTurn = false;
        if (IsTreatedGently) RemoveBuff(Buff.BuffType.Stunned);
    }
}
