using System.Text.Json.Serialization;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Records;

public sealed partial class Item
{
    /// <summary>What an artifact or a stone does, by the event at which it acts.</summary>
    public sealed class EquipmentEffect
    {
        public enum EventType { NONE, ALWAYS, GAME_START, ROUND_START, SELF_TURN, ENEMY_TURN }

        const string Stone = "STONE";

        public Dictionary<EventType, List<Effect>> effectList = [];

        /// <summary>The name of a socket among the effects of a fighter: "STONE1" or "STONE2".</summary>
        public static string KeyOfStone(int socket) => Stone + (socket + 1);

        /// <summary>A stone affects its whole wearer, an artifact only the skill or card that is the key.</summary>
        public static bool IsOfStone(string key) => key.StartsWith(Stone, StringComparison.Ordinal);

        /// <summary>All buffs that the effects add, remove or change.</summary>
        [JsonIgnore]
        public IEnumerable<Buff.BuffType> Buffs => effectList.Values.SelectMany(static effects => effects)
            .SelectMany(static effect => (Buff.BuffType[])[effect.buffType1, effect.buffType2]).Where(static buff => buff != Buff.BuffType.None);

        /// <summary>Whether a skill sets off the artifact on it. A card that is cast, and doesn't strike, never does.</summary>
        public static bool IsSetOffBy(SkillCore.Skill skill) => !SkillCore.IsCard(skill.ID) || skill.skillAttackType != SkillCore.SkillAttackType.CastBuff;

        /// <summary>Whether an artifact changes what the skill does that it is on. Some only help the other skills of their wearer.</summary>
        public bool Changes(SkillCore.Skill skill) => effectList.Any(moment => (moment.Key != EventType.SELF_TURN || IsSetOffBy(skill))
            && moment.Value.Exists(effect => effect.fighterStatType != Fighter.ExtraStatsType.EXTRA_HEAL || skill.ComingIcons.Any(static icon => icon.Type == Buff.BuffType.Heal)));

        /// <summary>Whether an artifact raises a stat of its wearer from the start, on any skill.</summary>
        [JsonIgnore] public bool HelpsEverywhere => FilterEffect(EventType.GAME_START)?.Exists(static effect => effect.effectType == Effect.EffectType.FIGHTER_STAT) == true;

        public List<Effect>? FilterEffect(EventType eventType) => effectList.GetValueOrDefault(eventType);

        /// <summary>One effect: its condition, its chance, and what it changes.</summary>
        public sealed class Effect
        {
            public enum ConditionType
            {
                NONE, ATK_ENEMY_HIT, ATK_ENEMY_CRI, ATK_ENEMY_MISS, DAMAGED, DODGE, TEAM_DIE, CHECK_HP_LESS, CHECK_HP_MORE, CHECK_POS,
                CHECK_TEAM_LESS, CHECK_TEAM_MORE, CHECK_COMPARE_TEAM_MORE_ENEMY, CHECK_COMPARE_TEAM_LESS_ENEMY, CHECK_QUEUE_FIRST, CHECK_QUEUE_LAST,
            }

            public enum EffectType { NONE, FIGHTER_STAT, SKILL_STAT, ADD_BUFF, CHANGE_BUFF, RANDOM_ADD_BUFF, RANDOM_REMOVE_BUFF, RANDOM_SKILL_STAT }

            public ConditionType conditionType;
            public float conditionMagnitude;
            public BaseEnemyAi.TargetType conditionPosition;
            public EffectType effectType;
            public int chance = 100;
            public int turn;
            public float magnitude1;
            /// <summary>The upper end of a random amount.</summary>
            public float magnitude2;

            public SkillCore.ExtraSkillStatType skillStatType = SkillCore.ExtraSkillStatType.NONE;
            public Fighter.ExtraStatsType fighterStatType;
            public Buff.BuffType buffType1 = Buff.BuffType.None;
            public Buff.BuffType buffType2 = Buff.BuffType.None;
            public Buff.BuffTargetType target;

            /// <summary>The condition is about the state of the battle, not about an event.</summary>
            [JsonIgnore] public bool IsStateCheck => conditionType >= ConditionType.CHECK_HP_LESS;

            /// <summary>An effect with a chance of 100 % draws nothing from the dice.</summary>
            public bool IsApplyable(Dice dice) => chance == 100 || dice.Next(1, 101) <= chance;

            public int CalculateStatMagnitude(Dice dice)
            {
                if (effectType == EffectType.RANDOM_SKILL_STAT) return dice.Next(Nearest(magnitude1), Nearest(magnitude2) + 1);
                // Fractions below 1 stand for percentage points.
                return magnitude1 >= 1 ? Nearest(magnitude1) : Nearest(magnitude1 * 100);
            }

            public bool CheckAttackEvent(bool isHit, bool isCri, bool isDodge, Dice dice) => conditionType switch
            {
                ConditionType.ATK_ENEMY_HIT or ConditionType.DAMAGED => isHit,
                ConditionType.ATK_ENEMY_CRI => isCri,
                ConditionType.ATK_ENEMY_MISS => !isHit,
                ConditionType.DODGE => isDodge,
                _ => false,
            } && IsApplyable(dice);

            /// <summary>Draws before it checks the state, so that the order of draws doesn't depend on it.</summary>
            public bool CheckState(State state, Dice dice)
            {
                if (conditionType is ConditionType.CHECK_QUEUE_FIRST or ConditionType.CHECK_QUEUE_LAST && (state.QueueLength == 0 || state.QueueIndex < 0)) return false;
                if (!IsApplyable(dice)) return false;
                var line = conditionMagnitude < 1 ? Nearest(state.MaxHP / 100f * (conditionMagnitude * 100)) : conditionMagnitude;
                return conditionType switch
                {
                    ConditionType.CHECK_HP_LESS => state.HP < line,
                    ConditionType.CHECK_HP_MORE => line < state.HP,
                    ConditionType.CHECK_POS => state.Position == conditionPosition,
                    ConditionType.CHECK_TEAM_LESS => conditionMagnitude > state.Members,
                    ConditionType.CHECK_TEAM_MORE => conditionMagnitude < state.Members,
                    ConditionType.CHECK_COMPARE_TEAM_MORE_ENEMY => state.Enemies < state.Members,
                    ConditionType.CHECK_COMPARE_TEAM_LESS_ENEMY => state.Members < state.Enemies,
                    ConditionType.CHECK_QUEUE_FIRST => state.QueueIndex == 0,
                    ConditionType.CHECK_QUEUE_LAST => state.QueueLength == state.QueueIndex + 1,
                    _ => false,
                };
            }

            static int Nearest(float value) => (int)MathF.Round(value);

            /// <summary>The state that conditions can check.</summary>
            public readonly record struct State(int HP, int MaxHP, BaseEnemyAi.TargetType Position, int Members, int Enemies, int QueueIndex, int QueueLength);
        }
    }
}
