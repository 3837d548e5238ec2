using Dorvane.Rules.Records;

namespace Dorvane.Rules.Tables;

/// <summary>The sixteen skill cards that the game itself brings.</summary>
public static class MasterCardData
{
    public static IReadOnlyList<Card> defaultCards { get; } =
    [
        .. GameData.Rows("cards.tsv").Select(row => new Card
        {
            card_id = row.Int("id"),
            card_name = row["name"],
            card_type = row.Enum<Card.CardType>("type"),
            description = row["description"],
            script_id = row["script"],
            card_use_pos = "oooo",
            card_target_pos = "oooo",
        }),
    ];
}

/// <summary>Name and texts of a class's ultimate skill; the three levels are separated by "|".</summary>
/// <param name="Damage">From the second level on, for one that strikes.</param>
public sealed record UltimateSkill(string ultimateSkillCode, string ultimateSkillName, string ultimateSkillDescription, (int Min, int Max)[] Damage)
{
    /// <summary>What it does at a level from 1 to 3, without the "Level 1 :" before it.</summary>
    public string GetDescription(int level)
    {
        var text = ultimateSkillDescription.Split('|')[level - 1];
        return text[(text.IndexOf(':') + 1)..].Trim();
    }
}

/// <summary>The ultimate skills of the eight classes.</summary>
public static class MasterUltimateSkillData
{
    public static IReadOnlyList<UltimateSkill> masterUltimateSkill { get; } =
        [.. GameData.Rows("ultimates.tsv").Select(row => new UltimateSkill(row["code"], row["name"], row["description"],
            [.. row.Words("damage").Select(range => range.Split('-')).Select(range => (int.Parse(range[0]), int.Parse(range[1])))]))];

    public static UltimateSkill? Find(string code) => masterUltimateSkill.FirstOrDefault(skill => skill.ultimateSkillCode == code);
}
