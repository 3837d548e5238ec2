using Dorvane.Rules.Records;
using Dorvane.Rules.Time;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Battle;

/// <summary>Base class of the scripts that play fighters. All fighters of a side with the same script share one instance; each wave of enemies gets a new one.</summary>
public abstract class BaseEnemyAi
{
    public enum TargetType { RNG, MAX_HP, MIN_HP, FRONTLINE, MID1, MID2, BACKLINE, STUNNED, BLED_ONLY, SINGLE_BLED_ONLY, MARKED, NONE }

    /// <summary>Effects that finish a team combination, and the buff that each needs on its target.</summary>
    static readonly (BuffType Finisher, BuffType Mark)[] Finishers =
    [
        (BuffType.ExecuteCombo, BuffType.SetCombo), (BuffType.ExecuteStunCombo, BuffType.Stunned),
        (BuffType.ExecuteLockCombo, BuffType.Locked), (BuffType.ExecuteWeakCombo, BuffType.Weakened),
    ];

    protected Character character = null!;
    protected List<Character> allies = [];
    protected List<Character> enemies = [];

    /// <summary>Draws the targets of this turn. It is separate, so that they don't depend on what the script has drawn before.</summary>
    Dice _aiming = null!;

    public virtual int[] preferedPosition => [0, 1, 2, 3];

    public SkillDecision? GetSkillDecision(Character fighter)
    {
        (character, _aiming) = (fighter, fighter.Whim.Fork());
        allies = fighter.player.fighterList;
        enemies = fighter.Enemies;
        return fighter.fighter?.customSkills is { Count: > 0 } set && GetCustomSkillDecision(set) is { } wish ? wish : Decide();
    }

    /// <summary>Follows the skill set that the player has put together: an opening skill, and buffs to keep active. Null leaves the turn to the script.</summary>
    SkillDecision? GetCustomSkillDecision(List<Fighter.CustomSkill> set)
    {
        if (character.previousUsedSkill is null && set.Find(static entry => entry.isFirstTurn) is { } first && Possible(first) is { } opening) return opening;
        var draw = Roll(100);
        foreach (var entry in set)
        {
            if (!entry.isAlwaysActive || character.Core.content.GetSkill(entry.skillCode)?.Icons is not { Count: > 0 } effects) continue;
            // Healing is used when an ally is hurt, a move when the fighter stands in the wrong place.
            var isWanted = !Character.NeverByChance.Contains(entry.skillCode)
                // castRate: how often to cast a buff that is still active, in per cent.
                ? !Holds(effects[0].Type) || (draw -= entry.castRate) < 0
                : effects.Exists(static effect => effect.Type == BuffType.Heal) ? SomeAllyhasHpLessThan(60) : !preferedPosition.Contains(Pos);
            if (isWanted && Possible(entry) is { } cast) return cast;
        }
        return null;

        SkillDecision? Possible(Fighter.CustomSkill entry) =>
            character.skillList.Find(skill => skill.ID == entry.skillCode) is { } skill && character.IsSkillUseable(skill) && !skill.IsUsedUp(character.skillUseCount) && !HidesTheLast(skill)
                ? UseSkillOnTarget(skill.ID, TargetType.MIN_HP) : null;

        // One fighter stays visible. Otherwise a whole team could hide again and again, and the fight would never end.
        bool HidesTheLast(SkillCore.Skill skill) =>
            skill.Lists(BuffType.Stealth) && allies.TrueForAll(ally => ally == character || ally.isDummy || ally.IsHasBuff(BuffType.Stealth));
    }

    /// <summary>A copy with the same memory. Asking it doesn't change this instance.</summary>
    public BaseEnemyAi Copy() => (BaseEnemyAi)MemberwiseClone();

    /// <summary>Null lets a random skill be used.</summary>
    protected abstract SkillDecision? Decide();

    // Vocabulary of the scripts

    protected int Pos => character.positionInTeam;
    protected Dice Dice => character.Whim;

    /// <summary>A random number from 0 to <paramref name="sides"/> - 1.</summary>
    protected int Roll(int sides) => Dice.Next(0, sides);

    /// <summary>The id of the last skill the fighter used.</summary>
    protected string Prev => character.previousUsedSkill?.ID ?? "";

    /// <summary>The enemy in this place, or null.</summary>
    protected Character? Enemy(int slot) => enemies.Find(enemy => enemy.positionInTeam == slot);

    /// <summary>An ally by its order in the team. Big allies take several places, but count once.</summary>
    protected Character? Ally(int index) => index >= 0 && index < allies.Count ? allies[index] : null;
    protected bool EnemyHolds(int slot, BuffType buff) => Enemy(slot)?.IsHasBuff(buff) ?? false;

    /// <summary>The place of the first enemy that is marked for a combination, or null.</summary>
    protected TargetType? SetUp => enemies.Find(static enemy => enemy.IsHasBuff(BuffType.SetCombo)) is { } marked ? GetTargetTypeByPosition(marked.positionInTeam) : null;

    protected bool Holds(BuffType buff) => character.IsHasBuff(buff);
    protected int Spirit => character.SP;
    protected int HpPercent => character.GetHpPercent();

    /// <summary>Uses a skill or the ultimate on random targets.</summary>
    protected SkillDecision Use(string skillId) => UseSkillDefaultTarget(skillId);

    protected SkillDecision Use(string skillId, TargetType targetType) => UseSkillOnTarget(skillId, targetType);

    /// <summary>Uses a skill on the targets that hold a buff.</summary>
    protected SkillDecision? Use(string skillId, BuffType on) => UseSkillOnTargetWithBuff(skillId, on);
    protected static SkillDecision Pass() => SkillDecision.Pass();
    protected static SkillDecision Move(int position) => new() { decisionType = SkillDecision.DecisionType.MOVE, targetMovePosition = position };

    protected bool SomeAllyhasHpLessThan(int percent) => allies.Exists(ally => ally.GetHpPercent() < percent);
    protected bool SomeAllyhasBuff(BuffType buff) => allies.Exists(ally => ally.IsHasBuff(buff));
    protected bool SomeAllyhasBuff() => allies.Exists(static ally => ally.buffList.Count > 0);
    protected bool SomeEnemieshasBuff(BuffType buff) => enemies.Exists(enemy => enemy.IsHasBuff(buff));
    protected bool isAllyAlive(string enemyId) => allies.Exists(ally => ally.monsterID == enemyId);
    protected bool SpecificAllyHP(string enemyId, int percent) => allies.Exists(ally => ally.monsterID == enemyId && ally.GetHpPercent() < percent);
    protected Character? GetLowestHPFighter() => allies.MinBy(static ally => ally.HP);
    protected Character? GetLowestHPEnemy() => enemies.MinBy(static enemy => enemy.HP);

    public static TargetType GetTargetTypeByPosition(int position) =>
        position switch { 0 => TargetType.FRONTLINE, 1 => TargetType.MID1, 2 => TargetType.MID2, _ => TargetType.BACKLINE };

    /// <summary>Passes if the fighter lacks the skill. Ultimates aren't searched.</summary>
    protected SkillDecision UseSkillOnTarget(string skillId, TargetType targetType)
    {
        var skill = character.skillList.Find(one => one.ID == skillId) ?? character.cardSkillList.Find(one => one.ID == skillId);
        return skill is null ? Pass() : new() { skillUse = skill, targetfighters = GetTargetFighters(skill, targetType) };
    }

    protected SkillDecision UseSkillDefaultTarget(string skillId)
    {
        var skill = character.skillList.Find(one => one.ID == skillId) ?? (character.ultimateSkill?.ID == skillId ? character.ultimateSkill : null);
        return skill is null ? Pass() : new() { skillUse = skill, targetfighters = GetTargetFighters(skill, TargetType.RNG) };
    }

    /// <summary>Uses a skill on all allies with this monster id.</summary>
    protected SkillDecision UseSkillOnTargetEnemy(string skillId, string enemyId) => character.skillList.Find(one => one.ID == skillId) is { } skill
        ? new() { skillUse = skill, targetfighters = allies.FindAll(ally => ally.monsterID == enemyId) } : Pass();

    /// <summary>Aims at the targets that hold a buff, or at random ones if there are none.</summary>
    protected SkillDecision? UseSkillOnTargetWithBuff(string skillId, BuffType buff)
    {
        if (character.skillList.Find(one => one.ID == skillId) is not { } skill) return null;
        var holders = Candidates(skill).FindAll(candidate => candidate.IsHasBuff(buff));
        if (skill.skillProcess.isTeamCombo) holders = [.. holders.Where(holder => skill.IsSkillTargetable(holder.positionInTeam) == 1).Take(1)];
        return new() { skillUse = skill, targetfighters = holders.Count > 0 ? holders : GetTargetFighters(skill, TargetType.RNG) };
    }

    List<Character> Candidates(SkillCore.Skill skill) => character.Core.GetTargetSkillFighterListBySideType(character, skill.useOnSide);

    List<Character> GetTargetFighters(SkillCore.Skill skill, TargetType targetType)
    {
        var aim = Aim.Of(character, skill, seesStealth: true);
        if (skill.skillProcess.isTeamCombo && skill.IsSkillTargetable(Pos) == 1) return [];
        if (targetType == TargetType.RNG) return aim.Choose(_aiming);
        if (aim.Group.Count > 0) return targetType == TargetType.BLED_ONLY ? aim.Group.FindAll(static target => target.IsHasBuff(BuffType.Bled)) : aim.Group;
        var singles = aim.Singles;
        if (singles.Count == 0) return [];
        // A provoking fighter is always the target.
        var chosen = singles.Find(static target => target.IsHasBuff(BuffType.Provoked)) ?? targetType switch
        {
            TargetType.MAX_HP => singles.MaxBy(static target => target.HP),
            TargetType.MIN_HP => singles.MinBy(static target => (target.IsHasBuff(BuffType.Immune), target.HP)),
            TargetType.FRONTLINE => singles.Find(static target => target.positionInTeam == 0),
            TargetType.MID1 => singles.Find(static target => target.positionInTeam == 1),
            TargetType.MID2 => singles.Find(static target => target.positionInTeam == 2),
            TargetType.BACKLINE => singles.Find(static target => target.positionInTeam == 3),
            TargetType.STUNNED => singles.Find(static target => target.IsHasBuff(BuffType.Stunned)) ?? singles[0],
            TargetType.SINGLE_BLED_ONLY => singles.Find(static target => target.IsHasBuff(BuffType.Bled)) ?? singles[0],
            TargetType.MARKED => singles.Find(static target => target.IsHasBuff(BuffType.Marked)) ?? singles[0],
            _ => null,
        };
        return chosen is null ? aim.Choose(_aiming) : [chosen];
    }

    // Default behaviour of the fighter classes

    /// <summary>Moves to a preferred place, finishes a team combination, or uses a random suitable skill.</summary>
    protected SkillDecision GetDefaultSkillDecision()
    {
        if (!preferedPosition.Contains(Pos) && !character.IsLock() && Roll(100) <= 69
            && MoveToPreferPositionDecision() is { decisionType: not SkillDecision.DecisionType.PASS_TURN } move) return move;

        if (character.fighter is not null)
            foreach (var (finisher, mark) in Finishers)
                if (enemies.Find(enemy => enemy.IsHasBuff(mark)) is { } marked && character.GetExcuteComboSkill(finisher) is { } combo)
                    return UseSkillOnTarget(combo.ID, GetTargetTypeByPosition(marked.positionInTeam));

        var draw = Roll(100);
        var skill = character.HasBuff()
            ? (draw <= 69 ? character.GetRandomAttackSkill() : null) ?? character.GetRandomDebuffSkill()
            : draw <= 49 ? character.GetRandomAttackSkill() ?? character.GetRandomDebuffSkill() : character.GetRandomBuffSkill();
        return skill is null ? Pass() : UseSkillOnTarget(skill.ID, TargetType.MIN_HP);
    }

    /// <summary>Moves one place toward the preferred ones. Passes if the neighbour there is locked.</summary>
    protected SkillDecision MoveToPreferPositionDecision()
    {
        var step = Pos > preferedPosition.Max() ? -1 : Pos < preferedPosition.Min() && preferedPosition.Min() < allies.Count ? 1 : 0;
        return step != 0 && allies.Find(ally => ally.positionInTeam == Pos + step) is { } neighbour && !neighbour.IsLock() ? Move(Pos + step) : Pass();
    }

    /// <summary>Whether a disarmed fighter falls back on this skill.</summary>
    protected virtual bool SuitsDisarmed(SkillCore.Skill skill) => true;

    /// <summary>For disarmed fighters, which can still cast.</summary>
    public SkillDecision? GetNonPhysicalSkillDecision() =>
        character.skillList.Find(skill => skill.skillAttackType == SkillCore.SkillAttackType.CastBuff && !skill.IsUsedUp(character.skillUseCount)
            && skill.skillProcess is { isUsableOnDisarmed: true, isSuperMove: false } && SuitsDisarmed(skill)) is { } skill
        ? new() { skillUse = skill, targetfighters = GetTargetFighters(skill, TargetType.RNG) } : null;
}
