namespace Dorvane.Rules.Battle;

// In the first two streets, somebody of the last wave takes aim once.
public sealed partial class Character
{
    /// <summary>How many turns the others have before the blow. Whoever is aimed at can mostly do nothing about it.</summary>
    const int FairWarning = 2;

    bool _takesAim;

    /// <summary>Whom the blow is for, if not for whoever stands in front.</summary>
    Character? _aimedAt;

    /// <summary>The HP that the fighter has got back in this round.</summary>
    int _regained;

    /// <summary>
    /// The damage of a blow for which the fighter has taken aim at the beginning of the round: all HP of whoever stands in front, but for those that were given back meanwhile.
    /// So any help is enough. 0 for everybody else.
    /// </summary>
    public int HeavyBlow
    {
        get
        {
            if (AimedAt is not { } victim) return 0;
            var enough = Math.Max(1, victim.HP - victim._regained);
            // Whoever resists the element takes a fifth less.
            return victim.GetElementEffect(characterElement) == "RESIST" ? enough * 5 / 4 + 1 : enough;
        }
    }

    /// <summary>Whoever will be struck by a <see cref="HeavyBlow"/>: mostly the one who stands in front.</summary>
    internal Character? AimedAt => _takesAim ? _aimedAt ?? Enemies.Find(static enemy => enemy.positionInTeam == 0) : null;

    bool HasDebuff => buffList.Exists(static buff => BuffKind.Of(buff.buffType).IsDebuff);

    /// <summary>The fighter has put all its spirit into its next blow, and everybody can see it.</summary>
    public bool IsTakingAim => _takesAim;

    /// <summary>It can take aim in this wave, so it needs something for that.</summary>
    public bool CanTakeAim => characterData.takesAim > 0;

    /// <summary>Any debuff spoils the aim, also one that is over before the blow. The blow itself ends it.</summary>
    internal void LoseAim() => _takesAim = false;

    /// <summary>Takes aim if nobody of this side has done so, and the others can still do something about it. That costs all spirit, so a script has nothing else to do then.</summary>
    internal void TakeAim()
    {
        (_takesAim, _regained) = (false, 0);
        if (characterData.takesAim == 0 || player.HasTakenAim || HasDebuff || Core.round < characterData.takesAim || CountWarnedTurns() < FairWarning) return;
        (_takesAim, player.HasTakenAim, SP) = (true, true, 0);
        Look.Refresh();
    }

    /// <summary>The turns before the blow in which somebody can do something about it.</summary>
    int CountWarnedTurns() => Core.fighterAttackQueueList.TakeWhile(next => next != this).Count(next => next.side != side && !next.IsHasBuff(Buff.BuffType.Stunned));

    /// <summary>Takes aim at once, at anybody. In a practice fight, no round decides when.</summary>
    public void TakeAimAt(Character victim) => (_takesAim, _aimedAt, SP) = (true, victim, 0);
}
