using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Battle;

public static partial class SkillCore
{
    /// <summary>Costs, targets, numbers and texts of a skill. The table holds one of each; every fighter has its own copy, which its level and items change.</summary>
    public sealed class Skill
    {
        SkillProcess? _process;

        Row _row = null!;

        public string ID = "";
        public Fighter.Class characterType;
        public string name = "";
        public string iconPath = "";
        public string description = "";
        /// <summary>'o' for each place from which the skill can be used, from the back to the front.</summary>
        public string positionCanUseSkill = "oooo";

        /// <summary>For each place of the other team from the front: 'o' can be chosen, 'c' is hit together with the others.</summary>
        public string positionSkillTarget = "oooo";

        public SideName useOnSide = SideName.Enemy;
        public SkillAttackType skillAttackType;
        /// <summary>The skill is cast to restore HP or to remove harm.</summary>
        public bool isHealing;

        /// <summary>What the skill can do besides damage: stun its target, restore HP of a team-mate, or move an enemy to another place.</summary>
        public bool Stuns, Heals, Pushes;

        public SkillType skillType;
        /// <summary>-1 for a skill without damage.</summary>
        public int minDamage, maxDamage;
        public int criticalChance, accuracy;

        public bool DealsDamage => maxDamage > 0;

        public int level = 1;

        /// <summary>Numbers that the skill's own steps read.</summary>
        public int magnitue1, magnitue2;
        /// <summary>Spirit that the user gains.</summary>
        public int magnitue3;
        /// <summary>Spirit that the skill needs and spends.</summary>
        public int magnitue4;

        /// <summary>The element of the attack. Empty for the fighter's own.</summary>
        public string element = "";

        /// <summary>Defensive buffs that the skill ignores.</summary>
        public IReadOnlyList<Buff.BuffType> ignoreBuffList = [];

        /// <summary>The effects of an edited skill, untrained and trained. Null to use those of the game's table.</summary>
        public IReadOnlyList<SkillBuff>? iconBuffList, iconBuffListLv2;

        // Notes from the skill editor. Battles don't use them.
        public string additionalDescription = "", selfSkillText = "", targetSkillText = "";
        public int cardId, useable_Count;

        /// <summary>The name or path of the sound that plays when the skill lands.</summary>
        public string soundID = "";
        public List<Effect> effectList = [];
        public List<Action> actionList = [];
        public BgVfxType bgVfxType;
        /// <summary>How many blows an ultimate shows. 0 for one per target.</summary>
        public int hitCount = 1;
        public float damageDelay, fxDuration = 1;

        // Staging of an ultimate: the user disappears while it strikes, shows its effect before it sets out, or skips the taunt.
        public bool isHiddenFighter, isEarlyVfx, isSuperMoveIdleStaging;

        /// <summary>The film that is seen with the last blow of an ultimate. Empty for most.</summary>
        public string finale = "";

        /// <summary>How often the skill can be used per wave; -1 for no limit.</summary>
        public int limit = -1;

        /// <summary>Seconds from the moment the user sets out until the skill reaches its targets, and is seen and heard.</summary>
        public float Landing => effectList.Count > 0 ? effectList[0].timeStart : Character.GlideTime;

        // Bonuses from items until the fighter's next turn.
        public int extraMinDamage, extraMaxDamage, extraCriticalChance, extraAccuracy;
        public float extraDamage;

        /// <summary>1 for a skill that brings spirit, -1 for one that costs some.</summary>
        public int spUse => magnitue3 != 0 ? 1 : magnitue4 != 0 ? -1 : 0;

        /// <summary>The skill takes no spirit.</summary>
        public bool IsFree => magnitue4 <= 0;

        /// <summary>The implementation. Every copy has its own, bound to its numbers.</summary>
        public SkillProcess skillProcess
        {
            get
            {
                if (_process is null)
                {
                    _process = CreateProcess(ID);
                    _process.skill = this;
                }
                return _process;
            }
        }

        internal static Skill Read(Row row)
        {
            var skill = ReadNumbers(row);
            if (IsUltimate(skill.ID)) skill.SetUltimateLevel(1);
            return skill;
        }

        internal static Skill ReadNumbers(Row row) => new()
        {
            ID = row["id"],
            characterType = row.Enum<Fighter.Class>("class"),
            name = row["name"],
            skillAttackType = row["type"] == "attack" ? SkillAttackType.Attack : SkillAttackType.CastBuff,
            isHealing = row["type"] == "heal",
            Stuns = row.Words("does").Contains("stun"),
            Heals = row.Words("does").Contains("heal"),
            Pushes = row.Words("does").Contains("push"),
            useOnSide = row.Enum<SideName>("side"),
            positionCanUseSkill = row["from"],
            positionSkillTarget = row["to"],
            minDamage = row.Int("min"),
            maxDamage = row.Int("max"),
            criticalChance = row.Int("crit"),
            accuracy = row.Int("acc"),
            magnitue1 = row.Int("m1"),
            magnitue2 = row.Int("m2"),
            magnitue3 = row.Int("gain"),
            magnitue4 = row.Int("cost"),
            element = row["element"],
            description = row["description"],
            iconPath = "SkillIcon/" + row["id"],
            soundID = row["sound"],
            effectList = ReadEffects(row),
            actionList = ReadActions(row),
            bgVfxType = row.Enum<BgVfxType>("background"),
            hitCount = row["hits"].Length > 0 ? row.Int("hits") : 1,
            damageDelay = row.Float("delay"),
            fxDuration = row["hold"].Length > 0 ? row.Float("hold") : 1,
            limit = row["limit"].Length > 0 ? row.Int("limit") : -1,
            isHiddenFighter = row.Words("show").Contains("Hidden"),
            isEarlyVfx = row.Words("show").Contains("Early"),
            isSuperMoveIdleStaging = row.Words("show").Contains("Idle"),
            finale = row["finale"],
            ignoreBuffList = [.. row.Words("ignores").Select(Enum.Parse<Buff.BuffType>)],
            _row = row,
        };

        public Skill Clone()
        {
            var copy = (Skill)MemberwiseClone();
            copy._process = null;
            return copy;
        }

        /// <summary>Training has made the skill do more. Some skills stay as they are.</summary>
        public bool HasGrown => level > 1 && _row["description2"].Length > 0;

        /// <summary>A copy at this level of training. The trained form may differ in damage, places, side and text.</summary>
        public Skill AtLevel(int trained)
        {
            var copy = Clone();
            copy.level = trained;
            if (trained != 2) return copy;
            if (_row["max2"].Length > 0) (copy.minDamage, copy.maxDamage) = (_row.Int("min2"), _row.Int("max2"));
            if (_row["from2"].Length > 0) copy.positionCanUseSkill = _row["from2"];
            if (_row["to2"].Length > 0) copy.positionSkillTarget = _row["to2"];
            if (_row["side2"].Length > 0) copy.useOnSide = _row.Enum<SideName>("side2");
            if (_row["description2"].Length > 0) copy.description = _row["description2"];
            return copy;
        }

        /// <summary>An ultimate grows with the fighter's core, not by training.</summary>
        internal void SetUltimateLevel(int grown)
        {
            skillType = SkillType.Ultimate;
            if (MasterUltimateSkillData.Find(ID) is not { } row) return;
            (level, name, description) = (grown, row.ultimateSkillName, row.GetDescription(grown));
            if (grown > 1 && row.Damage.Length > 0) (minDamage, maxDamage) = row.Damage[grown - 2];
        }

        public bool Ignores(Buff.BuffType buff) => ignoreBuffList.Contains(buff);

        /// <summary>The effects of the skill, as screens list them. A trained form without a list of its own shows the untrained one.</summary>
        public List<SkillBuff> Icons
        {
            get
            {
                if (iconBuffList is not null) return [.. level == 2 && iconBuffListLv2 is { Count: > 0 } trained ? trained : iconBuffList];
                return [.. _row.Words("icons" + Trained).Select(ReadIcon)];
            }
        }

        /// <summary>The end of the columns with this level's effects.</summary>
        string Trained => level > 1 && _row["icons2"].Length > 0 ? "2" : "";

        /// <summary>Reads a cell such as "Bled/Enemy/2".</summary>
        SkillBuff ReadIcon(string cell) =>
            cell.Split('/') is [var buff, var target, var amount] && Enum.TryParse<Buff.BuffType>(buff, out var type)
                && Enum.TryParse<Buff.BuffTargetType>(target, out var who)
                ? new(type, who, Amount(amount)) : throw new FormatException($"{ID} lists \"{cell}\" instead of a buff, who gets it and a count.");

        /// <summary>The effects that screens explain, sorted by target, with lost spirit first. The user's own spirit is left out.</summary>
        public IEnumerable<SkillBuff> ListedIcons => Sort(Icons);

        /// <summary>The effects that really come when the skill is used, and to whom, in the same order. Some skills list something else.</summary>
        public IEnumerable<SkillBuff> ComingIcons => Sort([.. skillProcess.LateIcons, .. FindBrought()]);

        List<SkillBuff> FindBrought()
        {
            if (iconBuffList is not null) return Icons;
            return _row.Words(level > 1 && _row["brings2"].Length > 0 ? "brings2" : "brings" + Trained) switch
            {
                [] => Icons,
                ["-"] => [],
                var cells => [.. cells.Select(ReadIcon)],
            };
        }

        public bool BringsDebuff => ComingIcons.Any(static icon => icon.Target == Buff.BuffTargetType.Enemy && BuffKind.Of(icon.Type).IsDebuff);

        public bool HealsOthers => useOnSide != SideName.Self && ComingIcons.Any(static icon => icon is { Type: Buff.BuffType.Heal, Target: not Buff.BuffTargetType.Self });

        static IEnumerable<SkillBuff> Sort(List<SkillBuff> icons) => icons
            .Where(static icon => icon is not { Target: Buff.BuffTargetType.Self, Type: Buff.BuffType.FightingSpiritUp or Buff.BuffType.FightingSpiritDown })
            .OrderBy(static icon => icon.Target).ThenBy(static icon => icon.Type != Buff.BuffType.FightingSpiritDown);

        /// <summary>Reads a number, or a reference to one of the skill's own: "m3", "m1+1".</summary>
        int Amount(string text)
        {
            if (text[0] != 'm') return int.Parse(text);
            var own = text[1] switch { '1' => magnitue1, '2' => magnitue2, '3' => magnitue3, _ => magnitue4 };
            return text.Length > 2 ? own + int.Parse(text[2..]) : own;
        }

        /// <summary>True if the skill has this effect. Scripts use it to find skills that finish a combination.</summary>
        public bool Lists(Buff.BuffType buff) => iconBuffList is null ? _row["icons"].Contains(buff + "/") : iconBuffList.Any(icon => icon.Type == buff);

        /// <summary>A player's skill set can keep the skill's effect active. Attacks are left to the script: a team that uses only its best one would hardly be beaten.</summary>
        public bool CanStayActive => skillAttackType == SkillAttackType.CastBuff && useOnSide != SideName.Enemy;

        /// <summary>What an enemy does who isn't in front yet.</summary>
        public const string ToFront = "comes to the front";

        /// <summary>What an enemy's skill without damage changes, in a few words. "{0}" stands for the HP that it brings, "{1}" for <see cref="ToFront"/>, "{2}" for whom it helps. Empty for all other skills.</summary>
        public string Change => iconBuffList is null ? _row["change"] : "";

        public bool IsPositionCanUseSkill(int SetPositionInTeam) =>
            positionCanUseSkill.Length == 4 && SetPositionInTeam >= 0 && positionCanUseSkill[3 - Slot(SetPositionInTeam)] == 'o';

        // Big team-mates can push the last fighter behind the fourth place. It then counts as standing in the fourth.
        static int Slot(int position) => Math.Min(position, 3);

        /// <summary>0 out of reach, 1 can be chosen, 2 is hit together with others.</summary>
        public int IsSkillTargetable(int SetPositionInTeam) =>
            positionSkillTarget.Length != 4 || SetPositionInTeam < 0 ? 0 : positionSkillTarget[Slot(SetPositionInTeam)] switch { 'c' => 2, 'o' => 1, _ => 0 };

        public bool IsArea => positionSkillTarget.Contains('c');

        /// <summary>The skill has been used as often as a wave allows.</summary>
        public bool IsUsedUp(Dictionary<string, int> skillUseCount) =>
            limit != -1 && skillUseCount.GetValueOrDefault(ID) >= limit;

        internal void ResetExtras()
        {
            minDamage -= extraMinDamage;
            maxDamage -= extraMaxDamage;
            criticalChance -= extraCriticalChance;
            accuracy -= extraAccuracy;
            (extraMinDamage, extraMaxDamage, extraCriticalChance, extraAccuracy, extraDamage) = (0, 0, 0, 0, 0);
        }

        /// <summary>Adds an item's bonus. Returns true if the skill is now so accurate that the next hit can't miss.</summary>
        internal bool AddExtra(Item.EquipmentEffect.Effect effect, bool forTurn, Dice dice)
        {
            if (effect.skillStatType == ExtraSkillStatType.DAMAGE)
            {
                extraDamage = forTurn ? effect.magnitude1 : extraDamage + effect.magnitude1;
                return false;
            }
            if (effect.skillStatType == ExtraSkillStatType.NONE) return false;
            var amount = effect.CalculateStatMagnitude(dice);
            switch (effect.skillStatType)
            {
                case ExtraSkillStatType.CRITICAL: criticalChance += amount; if (forTurn) extraCriticalChance = amount; break;
                case ExtraSkillStatType.ACCURACY: accuracy += amount; if (forTurn) extraAccuracy = amount; break;
                case ExtraSkillStatType.MIN_DAMAGE: minDamage += amount; if (forTurn) extraMinDamage = amount; break;
                case ExtraSkillStatType.MAX_DAMAGE: maxDamage += amount; if (forTurn) extraMaxDamage = amount; break;
            }
            return forTurn && effect.skillStatType == ExtraSkillStatType.ACCURACY && accuracy >= 200;
        }

        public void OverrideCardSkill(Card _card)
        {
            (name, description, magnitue4) = (_card.card_name, _card.description, _card.card_sp_use);
            (positionCanUseSkill, positionSkillTarget) = (_card.card_use_pos, _card.card_target_pos);
            (minDamage, maxDamage, criticalChance, accuracy) = (_card.card_min_damage, _card.card_max_damage, _card.card_cri_chance, _card.card_accuracy);
            // An unknown side leaves the current one.
            if (_card.useOnSide is >= 0 and < 4) useOnSide = (SideName)_card.useOnSide;
        }

        /// <summary>Takes numbers and text from a row of the server's table of moves.</summary>
        public void OverrideNormalSkill(string[] _skill)
        {
            static int Number(string text) => int.TryParse(text, out var number) ? number : 0;
            (minDamage, maxDamage, criticalChance, accuracy) = (Number(_skill[4]), Number(_skill[5]), Number(_skill[6]), Number(_skill[7]));
            (positionCanUseSkill, positionSkillTarget, description) = (_skill[8], _skill[9], _skill[10]);
        }
    }
}
