namespace Dorvane.Rules.Battle;

// A fighter can take aim at the beginning of a round. Its next attack is then a heavy blow, which takes all HP of the enemy in front, unless the enemies react before.
// In the first two streets, one enemy of the last wave does so once. In some later stages and in the arena, enemies do it again and again.
public sealed partial class Character
{
    /// <summary>A fighter only takes aim if its enemies have this many turns before the blow. One isn't enough: it could be the victim's, who can mostly do nothing about it.</summary>
    const int FairWarning = 2;

    /// <summary>A debuff that works less often is no answer to the blow, in per cent.</summary>
    const int FairChance = 50;

    /// <summary>In rounds, from one aim of a side to its next.</summary>
    const int AimPause = 2;

    bool _takesAim;

    /// <summary>The victim of the blow. Null for the enemy in front.</summary>
    Character? _aimedAt;

    /// <summary>The fighter was healed or shielded in this round. Noted, because an earlier blow can use up the shield.</summary>
    bool _isHelped;

    /// <summary>
    /// The damage of the heavy blow: all HP of the victim, or half of them if the victim was healed or shielded in this round. 0 if the fighter hasn't taken aim.
    /// </summary>
    public int HeavyBlow => ForeseeHeavyBlow();

    /// <param name="gained">A shield that the victim could have by then.</param>
    internal int ForeseeHeavyBlow(Buff.BuffType? gained = null)
    {
        if (AimedAt is not { } victim) return 0;
        var enough = Math.Max(1, victim._isHelped || victim.HasShield(gained) ? victim.HP / 2 : victim.HP);
        // A victim that resists the element takes a fifth less, so the blow is raised by as much.
        return victim.GetElementEffect(characterElement) == "RESIST" ? enough * 5 / 4 + 1 : enough;
    }

    /// <summary>The victim of the coming <see cref="HeavyBlow"/>, mostly the enemy in front. Null if the fighter hasn't taken aim.</summary>
    internal Character? AimedAt => _takesAim ? _aimedAt ?? Enemies.Find(static enemy => enemy.positionInTeam == 0) : null;

    /// <summary>A debuff keeps the fighter from taking aim. With a firm aim, only those matter that would weaken the blow itself.</summary>
    bool IsHindered => buffList.Exists(buff => characterData.aimsFirmly
        ? buff.buffType is Buff.BuffType.Blinded or Buff.BuffType.Disarm or Buff.BuffType.Stunned or Buff.BuffType.Provoked
        : BuffKind.Of(buff.buffType).IsDebuff);

    /// <summary>The fighter's next attack is a heavy blow, which the screen announces.</summary>
    public bool IsTakingAim => _takesAim;

    /// <summary>No debuff spoils its aim any more, so only help for its victim stops the blow.</summary>
    public bool AimsFirmly => _takesAim && IsHasBuff(Buff.BuffType.Relentless);

    /// <summary>It can take aim in this wave.</summary>
    public bool CanTakeAim => characterData.takesAim > 0;

    /// <summary>It can, and it hasn't been this side's only time.</summary>
    public bool CanStillTakeAim => CanTakeAim && (player.LastAim == 0 || characterData.aimsAgain);

    bool CanLoseAim => _takesAim && !AimsFirmly;

    /// <summary>Whether an effect ends the aim: all debuffs, and three other effects that only enemies cause.</summary>
    public static bool SpoilsAim(Buff.BuffType effect) => effect is Buff.BuffType.Purge or Buff.BuffType.SetCombo or Buff.BuffType.FightingSpiritDown || BuffKind.Of(effect).IsDebuff;

    /// <summary>Called when a skill takes spirit from the fighter. If an enemy has used it, the aim is gone, too.</summary>
    internal void LoseSpirit(Character user, int percent)
    {
        if (CanLoseAim && user.side != side) LoseAim();
        DecreaseFS(percent);
    }

    /// <summary>Called when a debuff hits the fighter, and after the blow.</summary>
    internal void LoseAim() => _takesAim = false;

    /// <summary>The round for it has come, and no fighter of this side has taken aim before, or at least not lately.</summary>
    bool IsTimeToAim => CanStillTakeAim && Core.round >= characterData.takesAim && (player.LastAim == 0 || Core.round >= player.LastAim + AimPause);

    /// <summary>Takes aim if the enemies still have time to react. That costs all spirit.</summary>
    internal void TakeAim()
    {
        (_takesAim, _isHelped) = (false, false);
        if (!IsTimeToAim || IsHindered || !IsFair || FindPlainStrike() is null) return;
        if (characterData.aimsFirmly) AddBuff(Buff.BuffType.Relentless, 1, ID);
        (_takesAim, player.LastAim, player.LastAimer, SP) = (true, Core.round, this, 0);
        Look.Refresh();
    }

    /// <summary>An attack on a single target that needs no spirit and reaches the victim, or the enemy in front before there is one.</summary>
    internal SkillCore.Skill? FindPlainStrike() => GetFreeSkills(positionInTeam).Find(skill =>
        skill is { DealsDamage: true, useOnSide: SkillCore.SideName.Enemy, IsArea: false } && skill.IsSkillTargetable(AimedAt?.positionInTeam ?? 0) == 1);

    /// <summary>
    /// The enemies have time to react to the blow, and one of them can stop it. A fighter who takes aim again and again also strikes a last enemy who can't:
    /// otherwise a fight could go on for ever, because some fighters can't attack when they are alone.
    /// </summary>
    bool IsFair => characterData.aimsAgain && Enemies.Count == 1 || FindWarned().Count() >= FairWarning && FindWarned().Any(CanBeStoppedBy);

    /// <summary>The enemies who act before the blow, once for each of their turns.</summary>
    IEnumerable<Character> FindWarned() => Core.fighterAttackQueueList.TakeWhile(next => next != this).Where(next => next.side != side && !next.IsHasBuff(Buff.BuffType.Stunned));

    /// <summary>Whether an enemy can do something about the blow from its place: hinder this fighter, shield or heal the victim, or let somebody take the blow who gets up again.</summary>
    bool CanBeStoppedBy(Character helper)
    {
        var player = helper.player;
        if (player.fighterList.Find(static mate => mate.positionInTeam == 0) is not { } front) return false;
        return front.GetsUpAgain || player.GetSwapPartners(helper).Exists(mate => mate == front && helper.GetsUpAgain || helper == front && mate.GetsUpAgain)
            || player.GetOfferedSkills(helper).Exists(skill => player.GetRefusal(helper, skill).Length == 0
                && Aim.Of(helper, skill) is var aim && skill.ComingIcons.Any(icon => icon.Target == Buff.BuffTargetType.Enemy
                    ? Reaches(aim, this) && !characterData.aimsFirmly && SpoilsAim(icon.Type) && (!BuffKind.Of(icon.Type).IsDebuff || ForeseeBuff(icon.Type) >= FairChance)
                    : (icon.IsShield || icon.Type == Buff.BuffType.Heal) && (icon.Target == Buff.BuffTargetType.Self ? helper == front : Reaches(aim, front))));

        static bool Reaches(Aim aim, Character target) => aim.Singles.Contains(target) || aim.Group.Contains(target);
    }

    /// <summary>Takes aim at this victim at once, as tests need it. Earlier help for the victim doesn't count.</summary>
    public void TakeAimAt(Character victim) => (_takesAim, _aimedAt, SP, victim._isHelped) = (true, victim, 0, false);
}
