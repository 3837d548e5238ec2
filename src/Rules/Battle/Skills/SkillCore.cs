using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Battle;

/// <summary>The one table of all skills. Sign-in may change its numbers; the battle reads them.</summary>
public static partial class SkillCore
{
    public enum SideName { Ally, Enemy, AllyNotSelf, Self }

    public enum SkillAttackType { Attack, CastBuff }

    public enum SkillType { Normal, Ultimate, Card }

    public enum ExtraSkillStatType { CRITICAL, ACCURACY, MIN_DAMAGE, MAX_DAMAGE, DAMAGE, NONE }

    // Classes by the id of the skill they serve. Names from outside are looked up here and nowhere else.
    static readonly Dictionary<string, Type> Processes = typeof(SkillProcess).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(SkillProcess)) && !type.IsAbstract).ToDictionary(type => type.Name);

    static readonly Dictionary<string, Skill> Table = GameData.Rows("skills.tsv").Select(Skill.Read).ToDictionary(skill => skill.ID);

    /// <summary>From the number of a body part to the skill it brings; filled after sign-in.</summary>
    public static IReadOnlyDictionary<int, string>? normalSkillMapper { get; set; }

    public static IEnumerable<Skill> skillList => Table.Values;

    /// <summary>The table's record, or null for an id that it lacks. Take a <see cref="Skill.Clone"/> to change anything.</summary>
    public static Skill? GetSkill(string SetID) => Table.GetValueOrDefault(SetID);

    internal static SkillProcess CreateProcess(string id) =>
        Processes.TryGetValue(id, out var type) ? (SkillProcess)Activator.CreateInstance(type)! : new NoSkill();

    /// <summary>A record without a class: the turn passes without an action.</summary>
    sealed class NoSkill : SkillProcess
    {
        public override void Process(Character SetFighter, List<Character> SetTargetList) { }
    }
}
