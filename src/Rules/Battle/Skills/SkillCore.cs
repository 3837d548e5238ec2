using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Battle;

/// <summary>The parts of a skill. The skills themselves, with their numbers, are in the <see cref="GameContent"/>.</summary>
public static partial class SkillCore
{
    public enum SideName { Ally, Enemy, AllyNotSelf, Self }

    public enum SkillAttackType { Attack, CastBuff }

    public enum SkillType { Normal, Ultimate, Card }

    public enum ExtraSkillStatType { CRITICAL, ACCURACY, MIN_DAMAGE, MAX_DAMAGE, DAMAGE, NONE }

    /// <summary>A card, which a fighter carries besides the skills of its class, has this in its id.</summary>
    public static bool IsCard(string id) => id.Contains("CRD", StringComparison.Ordinal);

    /// <summary>The ultimate of a class.</summary>
    public static bool IsUltimate(string id) => id.Contains("ULT", StringComparison.Ordinal);

    // Implementations by skill id. Ids from outside can only select one of these.
    static readonly Dictionary<string, Type> Processes = typeof(SkillProcess).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(SkillProcess)) && !type.IsAbstract).ToDictionary(type => type.Name);

    static readonly Dictionary<string, Row> Rows = GameData.Rows("skills.tsv").ToDictionary(row => row["id"]);

    /// <summary>All built-in skills, in the order of the table.</summary>
    internal static IReadOnlyList<Skill> BuiltIn { get; } = [.. Rows.Values.Select(Skill.Read)];

    /// <summary>A new skill with the numbers of the game's table, or an empty one for an unknown id.</summary>
    public static Skill Create(string id) => Skill.ReadNumbers(Rows.TryGetValue(id, out var row) ? row : Rows.Values.First().Blank);

    static SkillProcess CreateProcess(string id) =>
        Processes.TryGetValue(id, out var type) ? (SkillProcess)Activator.CreateInstance(type)! : new NoSkill();

    /// <summary>For skills without an implementation: the turn passes without an action.</summary>
    sealed class NoSkill : SkillProcess
    {
        public override void Process(Character SetFighter, List<Character> SetTargetList) { }
    }
}
