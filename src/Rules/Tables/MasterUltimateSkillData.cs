namespace Dorvane.Rules.Tables;

/// <summary>Name and texts of a class's ultimate skill; the three levels are separated by "|".</summary>
/// <param name="InBattle">What players read in a battle, where the texts promise something else. Otherwise empty.</param>
/// <param name="Damage">The damage from the second level on, for a skill that deals any.</param>
public sealed record UltimateSkill(string ultimateSkillCode, string ultimateSkillName, string ultimateSkillDescription, string InBattle, (int Min, int Max)[] Damage)
{
    readonly string[] _texts = [.. (InBattle.Length > 0 ? InBattle : ultimateSkillDescription).Split('|').Select(static text => text[(text.IndexOf(':') + 1)..].Trim())];

    /// <summary>What the skill does in a battle at a level from 1 to 3, without "Level 1 :" in front.</summary>
    public string GetDescription(int level) => _texts[level - 1];
}

/// <summary>The ultimate skills of the eight classes.</summary>
public static class MasterUltimateSkillData
{
    public static IReadOnlyList<UltimateSkill> masterUltimateSkill { get; } =
        [.. GameData.Rows("ultimates.tsv").Select(row => new UltimateSkill(row["code"], row["name"], row["description"], row["battle"],
            [.. row.Words("damage").Select(range => range.Split('-')).Select(range => (int.Parse(range[0]), int.Parse(range[1])))]))];

    public static UltimateSkill? Find(string code) => masterUltimateSkill.FirstOrDefault(skill => skill.ultimateSkillCode == code);
}
