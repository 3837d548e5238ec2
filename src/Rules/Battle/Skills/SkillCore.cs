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

    static readonly Dictionary<string, Row> Rows = GameData.Rows("skills.tsv").ToDictionary(row => row["id"]);

    /// <summary>From the number of a body part to the skill it brings; filled after sign-in.</summary>
    public static IReadOnlyDictionary<int, string>? normalSkillMapper { get; set; }

    /// <summary>All records in their order. The workshop puts others in their place; of several with one id the first counts.</summary>
    public static IReadOnlyList<Skill> skillList
    {
        get;
        set => (field, _byId) = (value, ById(value));
    } = [.. Rows.Values.Select(Skill.Read)];

    static Dictionary<string, Skill> _byId = ById(skillList);

    static Dictionary<string, Skill> ById(IEnumerable<Skill> skills) => skills.DistinctBy(skill => skill.ID).ToDictionary(skill => skill.ID);

    /// <summary>The table's record, or null for an id that it lacks. Take a <see cref="Skill.Clone"/> to change anything.</summary>
    public static Skill? GetSkill(string SetID) => _byId.GetValueOrDefault(SetID);

    /// <summary>A new record, as the game's table has it under this id. Of an id that the table lacks it knows nothing.</summary>
    public static Skill Create(string id) => Skill.ReadNumbers(Rows.TryGetValue(id, out var row) ? row : Rows.Values.First().Blank);

    internal static SkillProcess CreateProcess(string id) =>
        Processes.TryGetValue(id, out var type) ? (SkillProcess)Activator.CreateInstance(type)! : new NoSkill();

    /// <summary>A record without a class: the turn passes without an action.</summary>
    sealed class NoSkill : SkillProcess
    {
        public override void Process(Character SetFighter, List<Character> SetTargetList) { }
    }
}
