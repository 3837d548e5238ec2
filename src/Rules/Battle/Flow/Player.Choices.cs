using Dorvane.Rules.Records;

namespace Dorvane.Rules.Battle;

// What a person can choose, and short forms for making choices.
public sealed partial class Player
{
    public const string WrongPlace = "Fighter was not in a position to use this skill.";

    /// <summary>The skills on a fighter's panel: skills, cards, the item in stages, and the ultimate last. Some may not be usable now.</summary>
    public List<SkillCore.Skill> GetOfferedSkills(Character fighter)
    {
        var slots = fighter.level < core.settings.SKILL4_UNLOCK_LEVEL ? 3 : 4;
        List<SkillCore.Skill> offered = [.. fighter.skillList.Take(slots), .. fighter.cardSkillList.Take(2)];
        if (core.Kind.IsStage && fighter.itemSkill is { } item) offered.Add(item);
        if (fighter.ultimateSkill is { } ultimate) offered.Add(ultimate);
        return offered;
    }

    /// <summary>Why a fighter can't use a skill now; an empty text when it can.</summary>
    public string GetRefusal(Character fighter, SkillCore.Skill skill)
    {
        if (skill == fighter.itemSkill)
        {
            if (!core.Kind.IsStage) return "No items in the arena";
            if (fighter.characterData.itemsLeft < 1) return "Not enough item to use!!";
            if (fighter.usingCombatItem) return "Only one item per turn.";
        }
        var isUltimate = skill == fighter.ultimateSkill;
        if (fighter.SP < (isUltimate ? fighter.maxSP : skill.magnitue4)) return "Not enough fighting spirit";
        if (GetLock(fighter, skill) is { Length: > 0 } locked) return locked;
        if (skill.IsUsedUp(fighter.skillUseCount)) return "<size=30>Skill has reached its limit of use. You can use this skill again in the next game.";
        if (skill.skillProcess.BringsFighter && fighterList.Count >= Team.Size) return "Fighters must be less than 4.";
        var disarmed = skill.skillAttackType == SkillCore.SkillAttackType.Attack && fighter.IsHasBuff(Buff.BuffType.Disarm);
        return isUltimate || !disarmed && skill.IsPositionCanUseSkill(fighter.positionInTeam) ? "" : WrongPlace;
    }

    /// <summary>When a fighter will learn a skill that is an ultimate; an empty text if it knows the skill already.</summary>
    public string GetLock(Character fighter, SkillCore.Skill skill) => skill == fighter.ultimateSkill && fighter.level < core.settings.UltimateLevel
        ? $"Reach level {core.settings.UltimateLevel} to unlock the ultimate skill!" : "";

    /// <summary>Team-mates next to a fighter with which it can change places.</summary>
    public List<Character> GetSwapPartners(Character fighter) => fighter.IsHasBuff(Buff.BuffType.Locked) ? []
        : fighterList.FindAll(mate => Math.Abs(mate.positionInTeam - fighter.positionInTeam) == 1 && !mate.IsHasBuff(Buff.BuffType.Locked));

    /// <summary>Why a fighter can't use a skill on these targets; an empty text when it can.</summary>
    public string GetRefusal(Character fighter, SkillCore.Skill skill, List<Character> targets)
    {
        if (!GetOfferedSkills(fighter).Contains(skill)) return "This fighter hasn't learned that skill yet.";
        var refusal = GetRefusal(fighter, skill);
        if (refusal.Length > 0) return refusal;
        return Aim.Of(fighter, skill).Allows(targets) ? skill.skillProcess.IsUseable(fighter, targets) : "The target is out of reach.";
    }

    /// <summary>Uses a skill on one fighter or on a whole group, see <see cref="Aim"/>. Returns why not, or an empty text.</summary>
    public string UseSkill(Character fighter, SkillCore.Skill skill, IReadOnlyList<Character> targets) => core.Choose(Choice.Use(fighter, skill, targets));

    /// <summary>Changes places with a team-mate that <see cref="GetSwapPartners"/> names. Returns why not, or an empty text.</summary>
    public string SwapFighterToPosition(Character fighter, int position) => core.Choose(Choice.Move(fighter, position));

    /// <summary>Passes the turn. Outside the arena that costs spirit and ends rage.</summary>
    public string Pass(Character fighter) => core.Choose(Choice.Pass(fighter));
}
