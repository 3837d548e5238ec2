namespace Dorvane.Rules.Battle;

// In the first two streets, somebody of the last wave takes aim once. In some later stages and in the arena, enemies never stop.
public sealed partial class Character
{
    /// <summary>How many turns the others have before the blow. Whoever is aimed at can mostly do nothing about it.</summary>
    const int FairWarning = 2;

    /// <summary>From the round in which somebody takes aim to the next time.</summary>
    const int AimPause = 2;

    bool _takesAim;

    /// <summary>Whom the blow is for, if not for whoever stands in front.</summary>
    Character? _aimedAt;

    /// <summary>Somebody has healed or shielded the fighter in this round. So a shield isn't in vain if an earlier blow uses it up.</summary>
    bool _isHelped;

    /// <summary>
    /// The damage of a blow for which the fighter has taken aim at the beginning of the round: all HP of whoever stands in front, or half of them once somebody has helped there.
    /// So any help is enough, and the next enemy doesn't undo it. 0 for everybody else.
    /// </summary>
    public int HeavyBlow => ForeseeHeavyBlow();

    /// <param name="gained">A shield that the victim could have by then. It counts as help at once, or the blow would get lighter when another one has used it up.</param>
    internal int ForeseeHeavyBlow(Buff.BuffType? gained = null)
    {
        if (AimedAt is not { } victim) return 0;
        var enough = Math.Max(1, victim._isHelped || victim.HasShield(gained) ? victim.HP / 2 : victim.HP);
        // Whoever resists the element takes a fifth less.
        return victim.GetElementEffect(characterElement) == "RESIST" ? enough * 5 / 4 + 1 : enough;
    }

    /// <summary>Whoever will be struck by a <see cref="HeavyBlow"/>: mostly the one who stands in front.</summary>
    internal Character? AimedAt => _takesAim ? _aimedAt ?? Enemies.Find(static enemy => enemy.positionInTeam == 0) : null;

    /// <summary>Somebody who lets nothing distract it only waits until it can strike properly again.</summary>
    bool IsHindered => buffList.Exists(buff => characterData.aimsFirmly
        ? buff.buffType is Buff.BuffType.Blinded or Buff.BuffType.Disarm or Buff.BuffType.Stunned or Buff.BuffType.Provoked
        : BuffKind.Of(buff.buffType).IsDebuff);

    /// <summary>The fighter has put all its spirit into its next blow, and everybody can see it.</summary>
    public bool IsTakingAim => _takesAim;

    /// <summary>No debuff spoils its aim any more, so only help for its victim stops the blow.</summary>
    public bool AimsFirmly => _takesAim && IsHasBuff(Buff.BuffType.Relentless);

    /// <summary>It can take aim in this wave, so it needs something for that.</summary>
    public bool CanTakeAim => characterData.takesAim > 0;

    bool CanLoseAim => _takesAim && !AimsFirmly;

    /// <summary>Everything that enemies would do to somebody spoils the aim, also what the rules count as no debuff.</summary>
    public static bool SpoilsAim(Buff.BuffType effect) => effect is Buff.BuffType.Purge or Buff.BuffType.SetCombo || BuffKind.Of(effect).IsDebuff;

    /// <summary>The aim is lost at once, also by a debuff that is over before the blow. The blow itself ends it.</summary>
    internal void LoseAim() => _takesAim = false;

    /// <summary>The round for it has come, and nobody of this side has taken aim before, or at least not lately.</summary>
    bool IsTimeToAim => CanTakeAim && Core.round >= characterData.takesAim && (player.LastAim == 0 || characterData.aimsAgain && Core.round >= player.LastAim + AimPause);

    /// <summary>Takes aim if the others can still do something about it. That costs all spirit, so a script has nothing else to do then.</summary>
    internal void TakeAim()
    {
        (_takesAim, _isHelped) = (false, false);
        if (!IsTimeToAim || IsHindered || !IsFair || FindPlainStrike() is null) return;
        if (characterData.aimsFirmly) AddBuff(Buff.BuffType.Relentless, 1, ID);
        (_takesAim, player.LastAim, player.LastAimer, SP) = (true, Core.round, this, 0);
        Look.Refresh();
    }

    /// <summary>With what it can strike whom it aims at, or else whoever stands in front, without any spirit.</summary>
    internal SkillCore.Skill? FindPlainStrike() => GetFreeSkills(positionInTeam).Find(skill =>
        skill is { maxDamage: > 0, useOnSide: SkillCore.SideName.Enemy, IsArea: false } && skill.IsSkillTargetable(AimedAt?.positionInTeam ?? 0) == 1);

    /// <summary>
    /// The others can do something about the blow. Whoever takes aim again and again doesn't spare the last one of them who stands:
    /// some of these enemies do nothing else, and some fighters can't strike when they are alone, so the fight would never end.
    /// </summary>
    bool IsFair => characterData.aimsAgain && Enemies.Count == 1 || FindWarned().Count() >= FairWarning && (!characterData.aimsFirmly || FindWarned().Any(CanShelter));

    /// <summary>Who can do something about the blow before it comes, once for each turn.</summary>
    IEnumerable<Character> FindWarned() => Core.fighterAttackQueueList.TakeWhile(next => next != this).Where(next => next.side != side && !next.IsHasBuff(Buff.BuffType.Stunned));

    /// <summary>An enemy can shield or heal whoever stands in front.</summary>
    static bool CanShelter(Character helper)
    {
        var front = helper.player.fighterList.Find(static mate => mate.positionInTeam == 0);
        return helper.player.GetOfferedSkills(helper).Exists(skill => skill.useOnSide != SkillCore.SideName.Enemy && helper.player.GetRefusal(helper, skill).Length == 0
            && Aim.Of(helper, skill) is var aim && skill.ComingIcons.Any(icon => (icon.IsShield || icon.Type == Buff.BuffType.Heal)
                && (icon.Target == Buff.BuffTargetType.Self ? helper == front : front is not null && (aim.Singles.Contains(front) || aim.Group.Contains(front)))));
    }

    /// <summary>Takes aim at once, at anybody. In a practice fight, no round decides when. Only help that comes after that counts.</summary>
    public void TakeAimAt(Character victim) => (_takesAim, _aimedAt, SP, victim._isHelped) = (true, victim, 0, false);
}
