using System.Globalization;
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Tables;

/// <summary>A bonus that a team earns by the elements of its fighters.</summary>
public sealed record ElementBonousData(string bonusElement, string bonusName, string bonusDescription, ElementBonousData.ElementBonus[] bonusDetails)
{
    public enum BonusType { MAX_HP, ATTACK, RES_STUN, RES_MOVE, CRI_RATE, CRI_DAMAGE, DODGE, SPEED, DEFENSE, RES_DEBUFF, ACCURACY }

    public readonly record struct ElementBonus(BonusType bonusType, int bonusMagnitude);
}

/// <summary>What the bonuses of a team add to one stat, and how a screen shows it.</summary>
/// <param name="element">Whose bonus it is. Empty for none.</param>
public readonly record struct ElementBonusCalculationDetail(int calculatedBonus, string element)
{
    public string calculatedBonusText => element.Length == 0 ? "" : $" <color={MasterElementData.GetElementColor(element)}>+{calculatedBonus.ToString(CultureInfo.InvariantCulture)}";
}

/// <summary>One element: its colour, its place in the wheel, and its bonuses for fighters that level up.</summary>
public sealed record ElementRow(
    string Name, string Colour, string[] Weak, string[] Strong, IReadOnlyDictionary<string, int> Points,
    (Fighter.ExtraStatsType Stat, float Amount)[][] Benefits, ElementBonousData Bonus);

/// <summary>An element with its legend. Some of them aren't used by any fighter.</summary>
public sealed record ElementData(string element, string description)
{
    public string icon => "Element/" + element;
}

/// <summary>The five elements, their wheel and the bonuses of a team.</summary>
public static class MasterElementData
{
    public enum Element { EMPTY, WIND, WATER, EARTH, ELECTRIC, FIRE }

    static readonly Dictionary<string, ElementRow> All = GameData.Rows("elements.tsv").Select(Read).ToDictionary(row => row.Name, StringComparer.OrdinalIgnoreCase);

    static ElementRow Read(Row row)
    {
        (Fighter.ExtraStatsType, float)[] Benefit(string column) =>
            [.. row.Pairs(column).Select(pair => (Enum.Parse<Fighter.ExtraStatsType>(pair.Name), pair.Value))];
        var name = row["element"];
        return new ElementRow(name, row["colour"], row.Words("weak"), row.Words("strong"), row.Pairs("points").ToDictionary(pair => pair.Name, pair => (int)pair.Value),
            [Benefit("benefit2"), Benefit("benefit3")],
            new ElementBonousData(name == "EMPTY" ? "Empty" : name, $"<color={row["bonusColour"]}>{row["bonus"]}</color>", row["bonusText"],
                [.. row.Pairs("bonusStats").Select(pair => new ElementBonousData.ElementBonus(Enum.Parse<ElementBonousData.BonusType>(pair.Name), (int)pair.Value))]));
    }

    /// <summary>Background stories without any effect on the rules.</summary>
    public static IReadOnlyList<ElementData> masterElementList { get; } =
        [.. GameData.Rows("elementlist.tsv").Select(row => new ElementData(row["element"], row["description"]))];

    public static IEnumerable<ElementRow> Each => All.Values;

    /// <summary>Finds an element by name, in upper or lower case.</summary>
    public static ElementRow? Find(string? element) => element is not null && All.TryGetValue(element, out var row) ? row : null;

    /// <summary>True only for the exact spelling that the server uses.</summary>
    internal static bool IsBattleElement(string? element) => Find(element) is { } row && row.Name == element && element != "EMPTY";

    public static List<string> GetTeamElement(IEnumerable<Fighter?> fighterTeam) => GetTeamElement(fighterTeam.Select(fighter => fighter?.element));

    public static List<string> GetTeamElement(IEnumerable<string?> elements) => [.. elements.Where(IsBattleElement).Select(element => element!)];

    /// <summary>Two or more fighters of the same element earn its bonus; four different elements earn a common one.</summary>
    public static List<ElementBonousData> GetElementBonusDescription(IEnumerable<string>? elementList)
    {
        var groups = (elementList ?? []).Where(IsBattleElement).GroupBy(element => element).ToList();
        var bonuses = groups.Where(group => group.Count() > 1).Select(group => All[group.Key].Bonus).ToList();
        if (bonuses.Count == 0 && groups.Count == 4) bonuses.Add(All["EMPTY"].Bonus);
        return bonuses;
    }

    public static ElementBonusCalculationDetail GetExtraElementBousStats(ElementBonousData.BonusType bonusType, float originalStat, List<ElementBonousData>? elementBonus)
    {
        var result = new ElementBonusCalculationDetail(0, "");
        foreach (var bonus in elementBonus ?? [])
            foreach (var detail in bonus.bonusDetails)
                if (detail.bonusType == bonusType)
                {
                    // A percentage of 0 would be nothing, so a stat of 0 gets the plain number.
                    var amount = originalStat == 0 ? detail.bonusMagnitude : (int)MathF.Round(originalStat / 100 * detail.bonusMagnitude);
                    result = new(amount, bonus.bonusElement);
                }
        return result;
    }

    /// <summary>The colour for a rich-text tag.</summary>
    public static string GetElementColor(string element) => Find(element)?.Colour ?? "#FFFFFF";
}
