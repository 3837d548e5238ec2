namespace Dorvane.Rules.Battle;

public sealed partial class Character
{
    /// <summary>Skills whose use needs a reason that a random choice does not have.</summary>
    public static readonly IReadOnlyList<string> NeverByChance = ["SKI_DUL_005", "SKI_DUL_007", "SKI_TST_014", "SKI_TST_002"];

    /// <summary>Any skill that the fighter has, also its cards, its item and its ultimate.</summary>
    public SkillCore.Skill? FindSkill(string id) =>
        skillList.Find(skill => skill.ID == id) ?? cardSkillList.Find(skill => skill.ID == id)
        ?? (ultimateSkill?.ID == id ? ultimateSkill : itemSkill?.ID == id ? itemSkill : null);

    /// <summary>Spirit, place and at least one target are there.</summary>
    public bool IsSkillUseable(SkillCore.Skill skill)
    {
        if (skill.magnitue4 > SP || !skill.IsPositionCanUseSkill(positionInTeam)) return false;
        foreach (var candidate in Core.GetTargetSkillFighterListBySideType(this, skill.useOnSide))
            if (skill.IsSkillTargetable(candidate.positionInTeam) > 0) return true;
        return false;
    }

    public SkillCore.Skill? GetRandomAttackSkill() => PickSkill(static skill => skill.skillAttackType == SkillCore.SkillAttackType.Attack);

    public SkillCore.Skill? GetRandomBuffSkill() =>
        PickSkill(static skill => skill.skillAttackType == SkillCore.SkillAttackType.CastBuff && skill.useOnSide == SkillCore.SideName.Ally && !NeverByChance.Contains(skill.ID))
        ?? GetRandomAttackSkill();

    public SkillCore.Skill? GetRandomDebuffSkill() =>
        PickSkill(static skill => skill.skillAttackType == SkillCore.SkillAttackType.CastBuff && skill.useOnSide == SkillCore.SideName.Enemy) ?? GetRandomAttackSkill();

    /// <summary>Every fitting skill draws a number; the lowest is taken, the earlier one on a tie.</summary>
    SkillCore.Skill? PickSkill(Func<SkillCore.Skill, bool> fits)
    {
        var (best, lowest) = (default(SkillCore.Skill), int.MaxValue);
        foreach (var skill in skillList)
            if (fits(skill) && IsSkillUseable(skill) && Core.Whim.Next(0, 100) is var draw && draw < lowest) (best, lowest) = (skill, draw);
        return best;
    }

    public SkillCore.Skill? GetExcuteComboSkill(Buff.BuffType comboBuffType) => skillList.Find(skill => skill.magnitue4 <= SP && skill.Lists(comboBuffType));

    /// <summary>The class that a monster with a fighter's body belongs to, or an empty text.</summary>
    public string GetFighterMonsterClassName() =>
        isMonsterFighter ? Tables.FighterClasses.Each.FirstOrDefault(row => monsterID.Contains(row.Code))?.Id.ToString() ?? "" : "";
}
