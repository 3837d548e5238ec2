using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Battle;

/// <summary>One fighter on the field.</summary>
public sealed partial class Character
{
    public Character(PlayCore core, Player player)
    {
        Core = core;
        this.player = player;
    }

    public PlayCore Core { get; private set; }
    Dice Dice => Core.dice;

    /// <summary>
    /// Random numbers for the fighter's script. They are separate from the battle's own, which don't depend on who chooses, and from those of other scripts:
    /// what the screen announces stays true when others act before.
    /// </summary>
    public Dice Whim { get; internal set; } = new(0);

    /// <summary>How the fighter is shown. Does nothing without a screen.</summary>
    public IFighterLook Look { get; internal set; } = IFighterLook.None;

    // Identity
    public Player player;
    public string ID = "";
    /// <summary>Counts all fighters of a battle, in the order in which they came in.</summary>
    public int Number { get; internal set; }
    public string monsterID = "";
    public string fighterName = "";
    public Fighter.Class characterType;
    public Fighter? fighter;
    public CharacterData characterData = new();
    public int side;
    public int size = 1;
    public int level;
    public string characterElement = "";
    public List<string> teamElements = [];
    public string enemyAi = "";
    public string greetingMessage = "";
    public bool isBoss;
    public bool isMonsterFighter;
    /// <summary>A decoy: it takes no turns and doesn't count as a fighter.</summary>
    public bool isDummy;
    public List<ExtraSkin>? extraSkin;

    // Abilities
    public int HP = 1, maxHP = 1, SP, maxSP, statusSP, Power, Speed, basePower, baseSpeed, protection;
    public float dodge, criRate, criDamage, accuracy, defense, resStun, resMove, resDebuf, extraHeal;
    public int totalTurn = 1;
    public List<SkillCore.Skill> skillList = [];
    public List<SkillCore.Skill> cardSkillList = [];
    public SkillCore.Skill? ultimateSkill;
    /// <summary>The skill of the item that the fighter has brought along.</summary>
    public SkillCore.Skill? itemSkill;
    /// <summary>The fighter has used its item in this turn and still has its action.</summary>
    public bool usingCombatItem;
    public SkillCore.Skill? previousUsedSkill;
    public Dictionary<string, int> skillUseCount = [];
    public Dictionary<string, Item.EquipmentEffect>? equipmentEffect;

    // State
    public bool hasLastStand, lastStand, isRaging, isPanic;
    public int enterLastStand;
    /// <summary>The next hit can't miss.</summary>
    public bool isGuaranteeHit;
    /// <summary>The current hit is taken by the fighter's guard.</summary>
    public bool isGuarded;
    /// <summary>The fighter has called others onto the field.</summary>
    public bool HasCalled { get; internal set; }
    /// <summary>The fighter has struck back in this turn.</summary>
    public bool isCounter;
    /// <summary>The fighter's first place in the order of the round, from 0, and the bonus to its speed in that draw.</summary>
    public int order, extraSpeed;
    public int landCri, damagedFromCri;

    public bool IsMonster => characterType == Fighter.Class.Monster;

    /// <summary>The fighter is neither fallen nor falling.</summary>
    public bool IsStanding => HP > 0 && moveState is not (MoveState.Dying or MoveState.Death);

    /// <summary>The other team, with those who are falling.</summary>
    public List<Character> Enemies => Core.GetEnemies(side);

    /// <summary>A body that a monster changes to when its HP falls below a limit.</summary>
    public readonly record struct ExtraSkin(string monsterID, int HP);

    /// <summary>The damage of an enemy's attacks, and whom they reach, in place of what the skills say.</summary>
    /// <param name="reach">As in the column "to" of the skills.</param>
    public readonly record struct OwnBlow(int low, int high, string reach);

    /// <summary>The data that a fighter is created from.</summary>
    public sealed record CharacterData
    {
        public string ID = "", monsterID = "", fighterName = "", enemyAi = "", greetingMessage = "", characterElement = "", ultimateSkill = "";
        public Fighter.Class characterType;
        public int side, size = 1, level, HP, SP, maxSP = 100, statusSP, Power, Speed, protection, takesAim, totalTurn = 1;
        public float dodge, criRate, criDamage, accuracy, defense, resStun, resMove, resDebuf;
        public bool hasLastStand, isBoss, isMonsterFighter, isDummy, aimsFirmly, aimsAgain;
        public Fighter? fighter;
        public List<string> skillList = [], cardSkillList = [];
        public List<Trait.TraitType> traits = [];
        public List<ExtraSkin>? extraSkin;
        public OwnBlow? ownBlow;
        public Dictionary<string, Item.EquipmentEffect>? equipmentEffect;
        /// <summary>The item brought along, and how many of it are left.</summary>
        public Item? combatItem;
        public int itemsLeft;

        // Body parts of a fighter that was put together by hand.
        public string topID = "", faceID = "", skinID = "", costumeAID = "", costumeBID = "", allID = "";

        /// <summary>Fighters start with full HP.</summary>
        public int maxHP => HP;
    }

    /// <summary>The battle data of a roster fighter. In tournaments cores and items add nothing.</summary>
    public static CharacterData GetCharacterDataByFighter(Fighter fighter, bool isTournament, GameContent content)
    {
        fighter.generateExtraStatus(true, content);
        return new()
        {
            ID = fighter.fighter_id.ToString(),
            fighterName = fighter.name,
            characterType = (Fighter.Class)fighter.class_id,
            fighter = fighter,
            level = fighter.level,
            HP = isTournament ? fighter.total_health : Stat(Fighter.ExtraStatsType.EXTRA_HP),
            statusSP = Stat(Fighter.ExtraStatsType.EXTRA_HP),
            Power = isTournament ? fighter.total_attack : Stat(Fighter.ExtraStatsType.EXTRA_ATTACK),
            Speed = isTournament ? fighter.total_speed : Stat(Fighter.ExtraStatsType.EXTRA_SPEED),
            dodge = Stat(Fighter.ExtraStatsType.EXTRA_DODGE),
            criRate = Stat(Fighter.ExtraStatsType.EXTRA_CRIRATE),
            criDamage = Stat(Fighter.ExtraStatsType.EXTRA_CRIDAMAGE),
            accuracy = Stat(Fighter.ExtraStatsType.EXTRA_ACCURACY),
            defense = Stat(Fighter.ExtraStatsType.EXTRA_DEFENSE),
            resStun = Stat(Fighter.ExtraStatsType.EXTRA_RESSTUN),
            resMove = Stat(Fighter.ExtraStatsType.EXTRA_RESMOVE),
            resDebuf = Stat(Fighter.ExtraStatsType.EXTRA_RESDEBUFF),
            hasLastStand = true,
            characterElement = fighter.element ?? "",
            skillList = [.. (fighter.skills ?? []).Select(skill => skill.skill_code)],
            cardSkillList = [.. fighter.cards.Select(card => card.script_id)],
            ultimateSkill = FighterClasses.Find(fighter.class_id)?.UltimateSkill ?? "",
            equipmentEffect = fighter.GetEquipmentEffect(content),
            combatItem = isTournament ? null : fighter.combatItem,
            itemsLeft = fighter.combatItem?.amount ?? 1,
            traits = [.. TraitData.Of(fighter)],
        };

        int Stat(Fighter.ExtraStatsType type) => fighter.GetBaseStatByType(type);
    }

    public void SetData(CharacterData Set, List<string> elements)
    {
        characterData = Set;
        (fighter, ID, monsterID, fighterName, characterType) = (Set.fighter, Set.ID, Set.monsterID, Set.fighterName, Set.characterType);
        (side, size, level, enemyAi, greetingMessage) = (Set.side, Math.Max(1, Set.size), Set.level, Set.enemyAi, Set.greetingMessage);
        (isBoss, isMonsterFighter, isDummy, extraSkin, hasLastStand) = (Set.isBoss, Set.isMonsterFighter, Set.isDummy, Set.extraSkin, Set.hasLastStand);
        (characterElement, teamElements, totalTurn, equipmentEffect, traits) = (Set.characterElement, elements, Set.totalTurn, Set.equipmentEffect, Set.traits);

        var bonuses = MasterElementData.GetElementBonusDescription(elements);
        float With(ElementBonousData.BonusType kind, float value) =>
            bonuses.Count == 0 ? value : value + MasterElementData.GetExtraElementBousStats(kind, value, bonuses).calculatedBonus;
        HP = maxHP = (int)With(ElementBonousData.BonusType.MAX_HP, Set.HP);
        (SP, maxSP, statusSP, protection, criDamage) = (Set.SP, Set.maxSP, Set.statusSP, Set.protection, Set.criDamage);
        Speed = baseSpeed = (int)With(ElementBonousData.BonusType.SPEED, Set.Speed);
        Power = basePower = (int)With(ElementBonousData.BonusType.ATTACK, Set.Power);
        dodge = With(ElementBonousData.BonusType.DODGE, Set.dodge);
        criRate = With(ElementBonousData.BonusType.CRI_RATE, Set.criRate);
        accuracy = With(ElementBonousData.BonusType.ACCURACY, Set.accuracy);
        defense = With(ElementBonousData.BonusType.DEFENSE, Set.defense);
        resStun = With(ElementBonousData.BonusType.RES_STUN, Set.resStun);
        resMove = With(ElementBonousData.BonusType.RES_MOVE, Set.resMove);
        resDebuf = With(ElementBonousData.BonusType.RES_DEBUFF, Set.resDebuf);

        // Attacks come before casts, and within each skills that bring spirit before those that cost some.
        skillList = [.. Set.skillList.Where(static id => !SkillCore.IsUltimate(id)).Select(Learn).OfType<SkillCore.Skill>()
            .OrderBy(skill => skill.skillAttackType).ThenByDescending(skill => skill.spUse)];
        cardSkillList = [.. Set.cardSkillList.Where(static id => !SkillCore.IsUltimate(id)).Select(id => Core.content.GetSkill(id)?.Clone()).OfType<SkillCore.Skill>()];
        ultimateSkill = Core.content.GetSkill(Set.ultimateSkill)?.Clone();
        ultimateSkill?.SetUltimateLevel(GetUltimateSkillLevel());
        itemSkill = Set.combatItem is { } item ? Core.content.GetSkill(MasterItemData.Find(item.item_id)?.skill ?? "")?.Clone() : null;
        OnGameStartEffect();
    }

    /// <summary>The fighter's own copy of a skill, at the level to which it is trained.</summary>
    SkillCore.Skill? Learn(string id)
    {
        var skill = Core.content.GetSkill(id)?.AtLevel(fighter?.GetSkilllevel(id) ?? 1);
        if (skill is { DealsDamage: true } && characterData.ownBlow is var (low, high, reach)) (skill.minDamage, skill.maxDamage, skill.positionSkillTarget) = (low, high, reach);
        return skill;
    }

    /// <summary>1 to 3, by the core's level.</summary>
    public int GetUltimateSkillLevel() => fighter?.GetCoreLevel() switch { > 3 => 3, 3 => 2, _ => 1 };

    public void ResetToBaseStatus() => (Power, Speed) = (basePower, baseSpeed);
}
