namespace Dorvane.Rules.Battle;

// What a person is offered and what it chooses. A screen, the far end of a live battle and a test all play through this.
public sealed partial class Player
{
    /// <summary>What a fighter's panel shows: its skills, its cards, and its ultimate last. Some may be out of use for now.</summary>
    public List<SkillCore.Skill> GetOfferedSkills(Character fighter)
    {
        var slots = fighter.level < core.settings.SKILL4_UNLOCK_LEVEL ? 3 : 4;
        List<SkillCore.Skill> offered = [.. fighter.skillList.Take(slots), .. fighter.cardSkillList.Take(2)];
        if (fighter.ultimateSkill is { } ultimate) offered.Add(ultimate);
        return offered;
    }

    /// <summary>Why a fighter can't use a skill now; an empty text when it can.</summary>
    public string GetRefusal(Character fighter, SkillCore.Skill skill)
    {
        var isUltimate = skill == fighter.ultimateSkill;
        if (fighter.SP < (isUltimate ? fighter.maxSP : skill.magnitue4)) return "Not enough fighting spirit";
        if (isUltimate && fighter.level < core.settings.ULTIMATE_SKILL_UNLOCK_LEVEL)
            return $"Reach level {core.settings.ULTIMATE_SKILL_UNLOCK_LEVEL} to unlock the ultimate skill!";
        if (skill.IsUsedUp(fighter.skillUseCount)) return "<size=30>Skill has reached its limit of use. You can use this skill again in the next game.";
        var disarmed = skill.skillAttackType == SkillCore.SkillAttackType.Attack && fighter.IsHasBuff(Buff.BuffType.Disarm);
        return isUltimate || !disarmed && skill.IsPositionCanUseSkill(fighter.positionInTeam) ? "" : "Fighter was not in a position to use this skill.";
    }

    /// <summary>Team-mates next to a fighter with which it can change places.</summary>
    public List<Character> GetSwapPartners(Character fighter) => fighter.IsHasBuff(Buff.BuffType.Locked) ? []
        : fighterList.FindAll(mate => Math.Abs(mate.positionInTeam - fighter.positionInTeam) == 1 && !mate.IsHasBuff(Buff.BuffType.Locked));

    /// <summary>Uses a skill on one fighter or on a whole group, see <see cref="Aim"/>. Returns why not, or an empty text.</summary>
    public string UseSkill(Character fighter, SkillCore.Skill skill, IReadOnlyList<Character> targets)
    {
        var refusal = GetRefusal(fighter, skill);
        if (refusal.Length > 0) return refusal;
        List<Character> chosen = [.. targets];
        if (skill.useOnSide == SkillCore.SideName.AllyNotSelf) chosen.Remove(fighter);
        refusal = skill.skillProcess.IsUseable(fighter, chosen);
        if (refusal.Length > 0) return refusal;
        core.FighterUseSkillToTargets(fighter, Provoke(fighter, skill, chosen), skill);
        return "";
    }

    /// <summary>A provoking fighter within reach often draws the choice of a single target to itself.</summary>
    List<Character> Provoke(Character fighter, SkillCore.Skill skill, List<Character> chosen)
    {
        if (skill.useOnSide != SkillCore.SideName.Enemy || chosen.Count != 1) return chosen;
        var provoking = core.GetTargetSkillFighterListBySideType(fighter, skill.useOnSide)
            .FindLast(enemy => enemy.IsHasBuff(Buff.BuffType.Provoked) && skill.IsSkillTargetable(enemy.positionInTeam) > 0);
        return provoking is not null && core.dice.Next(0, 100) <= 59 && skill.skillProcess.IsUseable(fighter, [provoking]).Length == 0 ? [provoking] : chosen;
    }

    /// <summary>Changes places with a team-mate. Whether that is allowed, <see cref="GetSwapPartners"/> says.</summary>
    public void SwapFighterToPosition(Character fighter, int position)
    {
        if (!core.TryAct(fighter)) return;
        fighter.TakePlace(position);
        core.EndTurn();
    }

    /// <summary>Lets the turn go by. Outside the arena that costs spirit and ends a rage.</summary>
    public void Pass(Character fighter)
    {
        if (!core.TryAct(fighter)) return;
        if (!core.Kind.IsArena)
        {
            fighter.DecreaseFS(20);
            fighter.ExistRagingMode();
        }
        if (side == 1) core.Quests.skip_turn_count++;
        core.EndTurn();
    }
}
