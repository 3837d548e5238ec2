namespace Dorvane.Rules.Battle;

public sealed partial class Character
{
    /// <summary>Skills that only make sense in certain situations, so scripts don't pick them at random.</summary>
    public static readonly IReadOnlyList<string> NeverByChance = ["SKI_DUL_005", "SKI_DUL_007", "SKI_TST_014", "SKI_TST_002"];

    /// <summary>Finds any skill of the fighter, including its cards, item and ultimate.</summary>
    public SkillCore.Skill? FindSkill(string id) =>
        skillList.Find(skill => skill.ID == id) ?? cardSkillList.Find(skill => skill.ID == id)
        ?? (ultimateSkill?.ID == id ? ultimateSkill : itemSkill?.ID == id ? itemSkill : null);

    /// <summary>The skill uses up spirit. The ultimate takes all of it.</summary>
    public bool Spends(SkillCore.Skill skill) => skill.magnitue4 > 0 || skill == ultimateSkill;

    /// <summary>The skills that take no spirit and work from a place of the team.</summary>
    public List<SkillCore.Skill> GetFreeSkills(int place) => skillList.FindAll(skill => skill.IsFree && !skill.IsUsedUp(skillUseCount) && skill.IsPositionCanUseSkill(place));

    /// <summary>True if spirit and place allow the skill and at least one target is in reach.</summary>
    public bool IsSkillUseable(SkillCore.Skill skill)
    {
        if (skill.magnitue4 > SP || !skill.IsPositionCanUseSkill(positionInTeam)) return false;
        foreach (var candidate in Core.GetTargetSkillFighterListBySideType(this, skill.useOnSide))
            if (skill.IsSkillTargetable(candidate.positionInTeam) > 0) return true;
        return false;
    }

    /// <summary>True if the fighter has an attack that it can use now. Draws nothing, so what its script is about to do stays the same.</summary>
    public bool CanAttack => skillList.Exists(skill => skill.skillAttackType == SkillCore.SkillAttackType.Attack && IsSkillUseable(skill));

    public SkillCore.Skill? GetRandomAttackSkill() => PickSkill(static skill => skill.skillAttackType == SkillCore.SkillAttackType.Attack);

    public SkillCore.Skill? GetRandomBuffSkill() =>
        PickSkill(static skill => skill.skillAttackType == SkillCore.SkillAttackType.CastBuff && skill.useOnSide == SkillCore.SideName.Ally && !NeverByChance.Contains(skill.ID))
        ?? GetRandomAttackSkill();

    public SkillCore.Skill? GetRandomDebuffSkill() =>
        PickSkill(static skill => skill.skillAttackType == SkillCore.SkillAttackType.CastBuff && skill.useOnSide == SkillCore.SideName.Enemy) ?? GetRandomAttackSkill();

    /// <summary>Draws a number for every suitable skill and takes the lowest. The first one wins a tie.</summary>
    SkillCore.Skill? PickSkill(Func<SkillCore.Skill, bool> fits)
    {
        var (best, lowest) = (default(SkillCore.Skill), int.MaxValue);
        foreach (var skill in skillList)
            if (fits(skill) && IsSkillUseable(skill) && Whim.Next(0, 100) is var draw && draw < lowest) (best, lowest) = (skill, draw);
        return best;
    }

    public SkillCore.Skill? GetExcuteComboSkill(Buff.BuffType comboBuffType) => skillList.Find(skill => skill.magnitue4 <= SP && skill.Lists(comboBuffType));

    /// <summary>The fighter class of a monster with a fighter's body, or an empty text.</summary>
    public string GetFighterMonsterClassName() =>
        isMonsterFighter ? Tables.FighterClasses.Each.FirstOrDefault(row => monsterID.Contains(row.Code))?.Id.ToString() ?? "" : "";
}
