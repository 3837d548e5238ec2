using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Battle;

public static partial class SkillCore
{
    /// <summary>
    /// What a skill costs, hits and says. The table holds one of each; every fighter has its own copy, which its level and its items change.
    /// </summary>
    public sealed class Skill
    {
        SkillProcess? _process;

        public string ID = "";
        public Fighter.Class characterType;
        public string name = "";
        public string iconPath = "";
        public string description = "";
        /// <summary>How the skill is shown: a name in the table of shows.</summary>
        public string staging = "";

        /// <summary>'o' for each place the skill works from, written from the back to the front.</summary>
        public string positionCanUseSkill = "oooo";

        /// <summary>For each place of the other team from the front: 'o' can be chosen, 'c' is hit together with the others.</summary>
        public string positionSkillTarget = "oooo";

        public SideName useOnSide = SideName.Enemy;
        public SkillAttackType skillAttackType;
        public SkillType skillType;
        /// <summary>-1 deals no damage.</summary>
        public int minDamage, maxDamage;
        public int criticalChance, accuracy;
        public int level = 1;

        /// <summary>Numbers that the skill's own steps read.</summary>
        public int magnitue1, magnitue2;
        /// <summary>Spirit that the user gains.</summary>
        public int magnitue3;
        /// <summary>Spirit that the skill needs and spends.</summary>
        public int magnitue4;

        public string element = "";
        public int cardId;

        // What items add until the fighter's next turn.
        public int extraMinDamage, extraMaxDamage, extraCriticalChance, extraAccuracy;
        public float extraDamage;

        /// <summary>1 for a skill that brings spirit, -1 for one that costs some.</summary>
        public int spUse => magnitue3 != 0 ? 1 : magnitue4 != 0 ? -1 : 0;

        /// <summary>What the skill does. Each copy has its own, bound to its numbers.</summary>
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

        internal static Skill Read(Row row) => new()
        {
            ID = row["id"],
            characterType = row.Enum<Fighter.Class>("class"),
            name = row["name"],
            skillAttackType = row["type"] == "cast" ? SkillAttackType.CastBuff : SkillAttackType.Attack,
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
            staging = row["show"],
            description = row["description"],
            iconPath = "SkillIcon/" + row["id"],
            skillType = row["id"].Contains("ULT") ? SkillType.Ultimate : SkillType.Normal,
        };

        public Skill Clone()
        {
            var copy = (Skill)MemberwiseClone();
            copy._process = null;
            return copy;
        }

        /// <summary>Takes the numbers, places and side of a trained skill.</summary>
        public void SetLevel(int trained)
        {
            if (trained == 2)
            {
                var process = skillProcess;
                (minDamage, maxDamage, useOnSide, positionCanUseSkill, positionSkillTarget) = (
                    GetLevelMinDamage(2), GetLevelMaxDamage(2), process.lv2UseOnSide, process.lv2PositionCanUseSkill, process.lv2PositionSkillTarget);
            }
            level = trained;
        }

        public int GetLevelMinDamage(int level) => level == 2 ? (int)MathF.Round(skillProcess.lv2MinDamage) : minDamage;
        public int GetLevelMaxDamage(int level) => level == 2 ? (int)MathF.Round(skillProcess.lv2MaxDamage) : maxDamage;

        public bool IsPositionCanUseSkill(int SetPositionInTeam) =>
            positionCanUseSkill.Length == 4 && SetPositionInTeam is >= 0 and < 4 && positionCanUseSkill[3 - SetPositionInTeam] == 'o';

        /// <summary>0 out of reach, 1 can be chosen, 2 is hit together with others.</summary>
        public int IsSkillTargetable(int SetPositionInTeam) =>
            positionSkillTarget.Length != 4 || SetPositionInTeam is < 0 or > 3 ? 0 : positionSkillTarget[SetPositionInTeam] switch { 'c' => 2, 'o' => 1, _ => 0 };

        public bool IsArea => positionSkillTarget.Contains('c');

        /// <summary>The skill has been used as often as a wave allows.</summary>
        public bool IsUsedUp(Dictionary<string, int> skillUseCount) =>
            skillProcess.limit != -1 && skillUseCount.GetValueOrDefault(ID) >= skillProcess.limit;

        public SkillTypeGroup GetSkillType() => skillAttackType == SkillAttackType.Attack ? SkillTypeGroup.ATTACK
            : useOnSide == SideName.Enemy ? SkillTypeGroup.DEBUFF : SkillTypeGroup.BUFF;

        internal void ResetExtras()
        {
            minDamage -= extraMinDamage;
            maxDamage -= extraMaxDamage;
            criticalChance -= extraCriticalChance;
            accuracy -= extraAccuracy;
            (extraMinDamage, extraMaxDamage, extraCriticalChance, extraAccuracy, extraDamage) = (0, 0, 0, 0, 0);
        }

        /// <summary>Adds what an item gives; true when the skill has become so sure that the next hit can't miss.</summary>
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
            // Beyond the sides there are, the number means: leave it.
            if (_card.useOnSide is >= 0 and < 4) useOnSide = (SideName)_card.useOnSide;
        }

        /// <summary>Takes a row of the server's table of moves.</summary>
        public void OverrideNormalSkill(string[] _skill)
        {
            static int Number(string text) => int.TryParse(text, out var number) ? number : 0;
            (minDamage, maxDamage, criticalChance, accuracy) = (Number(_skill[4]), Number(_skill[5]), Number(_skill[6]), Number(_skill[7]));
            (positionCanUseSkill, positionSkillTarget, description) = (_skill[8], _skill[9], _skill[10]);
        }
    }
}
