namespace Dorvane.Rules.Battle;

// The leaders of the first two streets take aim once in a fight.
public sealed partial class Character
{
    bool _takesAim, _hasTakenAim;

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
            if (!_takesAim || (_aimedAt ?? Enemies.Find(static enemy => enemy.positionInTeam == 0)) is not { } victim) return 0;
            var enough = Math.Max(1, victim.HP - victim._regained);
            // Whoever resists the element takes a fifth less.
            return victim.GetElementEffect(characterElement) == "RESIST" ? enough * 5 / 4 + 1 : enough;
        }
    }

    bool HasDebuff => buffList.Exists(static buff => BuffKind.Of(buff.buffType).IsDebuff);

    /// <summary>Any debuff spoils the aim, also one that is over before the blow.</summary>
    void LoseAim() => _takesAim = false;

    /// <summary>Takes aim if somebody has a turn before the blow, and can still do something about it. That costs all spirit, so a script has nothing else to do then.</summary>
    internal void TakeAim()
    {
        (_takesAim, _regained) = (false, 0);
        if (characterData.takesAim == 0 || _hasTakenAim || HasDebuff || Core.round < characterData.takesAim || !Core.fighterAttackQueueList.TakeWhile(next => next != this).Any(next => next.side != side)) return;
        (_takesAim, _hasTakenAim, SP) = (true, true, 0);
    }

    /// <summary>Takes aim at once, at anybody. In a practice fight, no round decides when.</summary>
    public void TakeAimAt(Character victim) => (_takesAim, _aimedAt, SP) = (true, victim, 0);
}
