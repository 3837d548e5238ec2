/*
 * Derives a fighter's battle stats from its class, level, element, body parts and core choices.
 * generateExtraStatus drives the work: it settles cards and element, then the base totals, then
 * skills and body part bonuses, and last the core bonuses and spirit points. Base values and core
 * bonuses stay apart in the total_ and extra_ fields, and GetBaseStatByType adds them up on
 * request. SetCorePath and UpdateUpgradeCoreSlot only store a choice; its bonus counts once the
 * stats are recalculated.
 */
using Dorvane.Rules.Messages;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Records;

public sealed partial class Fighter
{
    /// <summary>
    /// A higher limit also needs new cases in GetCorePathUpgradedAtLevel and SetCorePath, which
    /// know the levels 2 to 6.
    /// </summary>
    public const int HighestLevel = 6;

    /// <summary>Enough experience for the highest level. More would be lost.</summary>
    public const int MostExperience = 700;

    /// <summary>Recalculates everything that is derived from the server's fields. Can be called repeatedly.</summary>
    public void generateExtraStatus(bool reData, GameContent content)
    {
        // Comes first because it can fill in a missing element, which the core bonuses and the
        // spirit points below depend on.
        generateCards(content);
        max_level = HighestLevel;
        level = Math.Min(level, HighestLevel);
        // Without reData the skill set in customSkills stays as it is, even if it differs from the
        // text in custom_skill.
        if (reData) SetSkillMixerData();
        // Such a fighter keeps the totals and skills it already has; only its core bonuses are
        // worked out anew.
        if (isDefaultStats)
        {
            clearExtraStatus();
            SetCoreUpgradeStat();
            return;
        }

        // Assigns the totals afresh, so the body part bonuses added below don't pile up when this
        // runs again.
        SetupBaseState();
        clearExtraStatus();
        if (generation_id < 1)
        {
            // Below generation 1 the body parts bring neither skills nor stats. Only generation 0
            // also has its element reset to that of the class.
            skills = generateNormalSkillsByClass();
            if (generation_id == 0) generateDefaultElement();
        }
        else
        {
            generateNormalSkills(content);
            total_speed += CalculatBodyPartBonus("SPEED");
            total_attack += CalculatBodyPartBonus("ATTACK");
            total_health += CalculatBodyPartBonus("HP");
        }
        SetCoreUpgradeStat();
        // The skill list was rebuilt above with new entries, so the trained levels have to be
        // applied to it again.
        SetSkillLevel();
        SetSkillPointUpgrade();
        generateSpiritPoints();
    }

    public void SetupBaseState()
    {
        if (FighterClasses.Find(class_id) is { } row)
            (total_health, total_speed, total_attack, total_spirit) = (row.Health, row.Speed, row.Attack, 100);
    }

    public void clearExtraStatus()
    {
        // Each stat that SetCoreExtraStat can raise must be reset here, or its bonus would grow
        // with every recalculation.
        extra_health = extra_speed = extra_attack = extra_spirit = 0;
        extra_dodge = extra_criRate = extra_criDamage = extra_accuracy = extra_defense = extra_ResDebuff = extra_ResMove = extra_ResStun = 0;
    }

    /// <summary>The bonus from the elements of the body parts to "HP", "ATTACK" or "SPEED".</summary>
    public int CalculatBodyPartBonus(string statType) =>
        ((string?[])[body_part_body_element, body_part_top_element, body_part_face_element, body_part_pant_element])
        .Sum(part => MasterElementData.Find(part)?.Points.GetValueOrDefault(statType.ToUpperInvariant()) ?? 0);

    public void SetCoreUpgradeStat()
    {
        foreach (var step in MasterCoreTree.GetCoreLevelsBenefits(element) ?? [])
        {
            // Odd levels give a skill point instead of a stat.
            if (step.level % 2 == 1 || GetCorePathUpgradedAtLevel(step.level) is not (> 0 and var choice) || choice > step.benefit.Length) continue;
            // Choices count from 1: stats_upgrade_2 = 2 takes benefit[1] of level 4. A choice of 0
            // or one beyond the list has been skipped above.
            foreach (var (stat, amount) in step.benefit[choice - 1].benefitStat) SetCoreExtraStat(stat, amount);
        }
    }

    public void SetCoreExtraStat(ExtraStatsType type, float magnitude)
    {
        // A magnitude below 1 is a fraction and becomes per cent: 0.05 gives 5, while 12 stays 12.
        // Rounding comes before the cast because a float product can end just below the whole
        // number, which the cast alone would cut off.
        var amount = (int)MathF.Round(magnitude < 1 ? magnitude * 100 : magnitude);
        switch (type)
        {
            case ExtraStatsType.EXTRA_DODGE: extra_dodge += amount; break;
            case ExtraStatsType.EXTRA_CRIRATE: extra_criRate += amount; break;
            case ExtraStatsType.EXTRA_CRIDAMAGE: extra_criDamage += amount; break;
            case ExtraStatsType.EXTRA_ACCURACY: extra_accuracy += amount; break;
            case ExtraStatsType.EXTRA_DEFENSE: extra_defense += amount; break;
            case ExtraStatsType.EXTRA_RESSTUN: extra_ResStun += amount; break;
            case ExtraStatsType.EXTRA_RESDEBUFF: extra_ResDebuff += amount; break;
            case ExtraStatsType.EXTRA_RESMOVE: extra_ResMove += amount; break;
            case ExtraStatsType.EXTRA_ATTACK: extra_attack += amount; break;
            case ExtraStatsType.EXTRA_SPEED: extra_speed += amount; break;
            case ExtraStatsType.EXTRA_HP: extra_health += amount; break;
        }
    }

    public int GetCorePathUpgradedAtLevel(int level) => level switch
    {
        2 => stats_upgrade_1 ?? 0,
        3 => skillpoint_upgrade_1,
        4 => stats_upgrade_2 ?? 0,
        5 => skillpoint_upgrade_2,
        6 => stats_upgrade_3 ?? 0,
        _ => 0,
    };

    /// <summary>Applies a core choice that the server has accepted, and raises the fighter by one level.</summary>
    public void UpdateUpgradeCoreSlot(int lv, int index)
    {
        SetCorePath(lv, index);
        // Tests the level before it is raised, so the point comes with the steps from 2 to 3 and
        // from 4 to 5. UpgradeSkill spends it.
        if (level is 2 or 4) skill_point++;
        level++;
    }

    /// <summary>Changes what was chosen on a level. With 0 nothing was.</summary>
    public void SetCorePath(int lv, int index)
    {
        // The counterpart of GetCorePathUpgradedAtLevel; both must map a level to the same field.
        // Other levels change nothing.
        switch (lv)
        {
            case 2: stats_upgrade_1 = index; break;
            case 3: skillpoint_upgrade_1 = index; break;
            case 4: stats_upgrade_2 = index; break;
            case 5: skillpoint_upgrade_2 = index; break;
            case 6: stats_upgrade_3 = index; break;
        }
    }

    /// <summary>The level of the core, which also determines that of the ultimate.</summary>
    public int GetCoreLevel()
    {
        if (isDefaultStats) return 2;
        // Levels 1 to 6 give core levels 0 to 5 and update the stored value. Any other level
        // returns what was stored before.
        if (level is >= 1 and <= HighestLevel) CoreLevel = level - 1;
        return CoreLevel;
    }

    /// <summary>
    /// Follows from the level alone and overwrites what SetCorePath stored for levels 3 and 5:
    /// level 2 gives (0, 0), level 4 gives (1, 0), level 6 gives (1, 1).
    /// </summary>
    public void SetSkillPointUpgrade() => (skillpoint_upgrade_1, skillpoint_upgrade_2) = (level > 2 ? 1 : 0, level > 4 ? 1 : 0);

    /// <summary>
    /// The server's text takes precedence. If it is missing or can't be read, the fighter gets 10
    /// points of its own element, or none without an element, so the element must be settled
    /// before.
    /// </summary>
    public void generateSpiritPoints() => spiritPoints =
        spirit_points is { } text && GameJson.TryRead<Dictionary<string, int>>(text) is { } points ? points
        : element is null ? [] : new() { [element] = 10 };

    /// <summary>The total of a stat in a battle.</summary>
    public int GetBaseStatByType(ExtraStatsType type) => type switch
    {
        ExtraStatsType.EXTRA_ATTACK => total_attack + extra_attack,
        ExtraStatsType.EXTRA_SPEED => total_speed + extra_speed,
        ExtraStatsType.EXTRA_HP => total_health + extra_health,
        >= ExtraStatsType.EXTRA_DODGE and <= ExtraStatsType.EXTRA_RESMOVE => (int)MathF.Round(GetTotalExtraStats(type)),
        _ => 0,
    };

    /// <summary>Only the bonus to a stat.</summary>
    public float GetTotalExtraStats(ExtraStatsType type) => type switch
    {
        ExtraStatsType.EXTRA_DODGE => extra_dodge,
        ExtraStatsType.EXTRA_CRIRATE => extra_criRate,
        ExtraStatsType.EXTRA_CRIDAMAGE => extra_criDamage,
        ExtraStatsType.EXTRA_ACCURACY => extra_accuracy,
        ExtraStatsType.EXTRA_DEFENSE => extra_defense,
        ExtraStatsType.EXTRA_RESSTUN => extra_ResStun,
        ExtraStatsType.EXTRA_RESDEBUFF => extra_ResDebuff,
        ExtraStatsType.EXTRA_RESMOVE => extra_ResMove,
        ExtraStatsType.EXTRA_REDUCEDAMAGEFROMAOE => extra_ReduceDamageFromAOE,
        ExtraStatsType.EXTRA_DAMAGETONONEFIGHTER => extra_DamageToNoneFighter,
        ExtraStatsType.EXTRA_ULTIMATESKILLDAMAGE => extra_UltimateSkillDamage,
        ExtraStatsType.EXTRA_TEAMCOMBODAMAGE => extra_TeamComboDamage,
        ExtraStatsType.EXTRA_DEBUFFEXECUTEDAMAGE => extra_DebuffExecuteDamage,
        ExtraStatsType.EXTRA_REDUCEDAMAGEOVERTIME => extra_ReduceDamageOvertime,
        ExtraStatsType.EXTRA_REDUCEDAMAGEFROMNONEFIGHTER => extra_ReduceDamageFromNoneFighter,
        ExtraStatsType.EXTRA_DEBUFFDAMAGE => extra_DebuffDamage,
        ExtraStatsType.EXTRA_ATTACK => extra_attack,
        ExtraStatsType.EXTRA_SPEED => extra_speed,
        ExtraStatsType.EXTRA_HP or ExtraStatsType.HEALINGOUTGOING => extra_health,
        _ => 0,
    };

    /// <summary>The thirteen steps of the class's core tree: one stone with one path, six with two.</summary>
    public List<FighterUpgradeMilestone> GetUpgradeMileStone()
    {
        var list = new List<FighterUpgradeMilestone>();
        if (FighterClasses.Find(class_id) is not { } row) return list;
        // Needs four entries in Milestones: stone 1 reads entry 0, stones 2 to 4 read 1 to 3, and
        // stone 5 gets (5 - 2) % 3 + 1 = 1 again.
        for (var stone = 1; stone <= 7; stone++)
        {
            // The stones 5 to 7 repeat 2 to 4.
            var paths = row.Milestones[stone == 1 ? 0 : (stone - 2) % 3 + 1].Split(',');
            // Each name between commas is one path, numbered from 1. With "ADD_" in front it must
            // be a member of UpgradeType, otherwise Enum.Parse throws.
            for (var path = 1; path <= paths.Length; path++)
                list.Add(new(stone, path, class_id, stone * 10, Enum.Parse<FighterUpgradeMilestone.UpgradeType>("ADD_" + paths[path - 1])));
        }
        return list;
    }
}
