using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Battle;

/// <summary>What skills are made of. Which there are, and with which numbers, stands in the <see cref="GameContent"/>.</summary>
public static partial class SkillCore
{
    public enum SideName { Ally, Enemy, AllyNotSelf, Self }

    public enum SkillAttackType { Attack, CastBuff }

    public enum SkillType { Normal, Ultimate, Card }

    public enum ExtraSkillStatType { CRITICAL, ACCURACY, MIN_DAMAGE, MAX_DAMAGE, DAMAGE, NONE }

    // Classes by the id of the skill they serve. Names from outside are looked up here and nowhere else.
    static readonly Dictionary<string, Type> Processes = typeof(SkillProcess).Assembly.GetTypes()
        .Where(type => type.IsSubclassOf(typeof(SkillProcess)) && !type.IsAbstract).ToDictionary(type => type.Name);

    static readonly Dictionary<string, Row> Rows = GameData.Rows("skills.tsv").ToDictionary(row => row["id"]);

    /// <summary>All records as the game brings them, in their order.</summary>
    internal static IReadOnlyList<Skill> BuiltIn { get; } = [.. Rows.Values.Select(Skill.Read)];

    /// <summary>A new record, as the game's table has it under this id. Of an id that the table lacks it knows nothing.</summary>
    public static Skill Create(string id) => Skill.ReadNumbers(Rows.TryGetValue(id, out var row) ? row : Rows.Values.First().Blank);

    static SkillProcess CreateProcess(string id) =>
        Processes.TryGetValue(id, out var type) ? (SkillProcess)Activator.CreateInstance(type)! : new NoSkill();

    /// <summary>A record without a class: the turn passes without an action.</summary>
    sealed class NoSkill : SkillProcess
    {
        public override void Process(Character SetFighter, List<Character> SetTargetList) { }
    }
}
