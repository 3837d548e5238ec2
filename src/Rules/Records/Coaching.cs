namespace Dorvane.Rules.Records;

/// <summary>Odds and prices of recruiting. The screen shows them, and the server uses the same numbers.</summary>
public static class Coaching
{
    const float CoachRate = 35;

    /// <summary>The generation of new recruits above common rarity.</summary>
    public const int Generation = 3;

    /// <summary>The price of recruiting with two coaches: in DV, or in QEL if one of them has no generation.</summary>
    public const int PriceInDv = 200, PriceInQel = 1000;

    /// <summary>How many recruits a fighter from generation 2 on can coach.</summary>
    public const int MostCoached = 3;

    static readonly Fighter.Class[] Tanks = [Fighter.Class.Bodyguard, Fighter.Class.Brawler, Fighter.Class.AllRounder, Fighter.Class.Duelist];
    static readonly Fighter.Class[] Fighters = [Fighter.Class.Brawler, Fighter.Class.Destroyer, Fighter.Class.Stalker, Fighter.Class.Acrobat];
    static readonly Fighter.Class[] Utility = [Fighter.Class.AllRounder, Fighter.Class.Duelist, Fighter.Class.Trickster, Fighter.Class.Acrobat];

    // A class in several groups counts as a member of the first.
    static readonly Fighter.Class[][] Groups = [Tanks, Fighters, Utility];

    /// <summary>The odds of a scout, who uses no coaches: any class.</summary>
    public static PotentialOutcome Scouted { get; } = new(0, 1000, "QEL")
    {
        rarityCommonRate = 50,
        raritySuperiorRate = 30,
        rarityRareRate = 15,
        rarityEpicRate = 4,
        rarityLegendaryRate = 1,
        classRate = [.. Enumerable.Range(1, 8).Select(static one => ((Fighter.Class)one, 12.5f))],
    };

    /// <summary>The odds of a recruit for arena tokens: rare or better.</summary>
    public static PotentialOutcome Veteran { get; } = Scouted with
    {
        rarityCommonRate = 0,
        raritySuperiorRate = 0,
        rarityRareRate = 70,
        rarityEpicRate = 25,
        rarityLegendaryRate = 5,
    };

    /// <summary>The odds of a fighter that is bought as an item; null for any other item.</summary>
    public static PotentialOutcome? FindOdds(int item_id) => item_id switch { Item.RandomFighter => Scouted, Item.ArenaFighter => Veteran, _ => null };

    /// <summary>The odds of a recruit with these two coaches.</summary>
    public static PotentialOutcome Of(Fighter coach1, Fighter coach2)
    {
        Fighter[] coaches = [coach1, coach2];
        float Rate(float start, float bonus, Fighter.Rarity from) => start + bonus * coaches.Count(coach => coach.rarity_id >= (int)from);

        var (superior, rare, epic, legendary) = coaches.Any(coach => coach.rarity_id == (int)Fighter.Rarity.None)
            ? (34.08f, 20.24f, 0.64f, 0.64f)
            : (Rate(28.08f, 5.616f, Fighter.Rarity.Superior), Rate(17.24f, 5.172f, Fighter.Rarity.Rare),
                Rate(4, 1.6f, Fighter.Rarity.Epic), Rate(0.64f, 0.32f, Fighter.Rarity.Legendary));
        var isRegular = coaches.Any(coach => coach.generation_id < 1);
        return new PotentialOutcome(isRegular ? 0 : 1, isRegular ? PriceInQel : PriceInDv, isRegular ? "QEL" : "DV")
        {
            rarityCommonRate = 100 - (legendary + (epic + (rare + superior))),
            raritySuperiorRate = superior,
            rarityRareRate = rare,
            rarityEpicRate = epic,
            rarityLegendaryRate = legendary,
            classRate = GetClassRate((Fighter.Class)coach1.class_id, (Fighter.Class)coach2.class_id),
        };
    }

    static List<(Fighter.Class, float)> GetClassRate(Fighter.Class first, Fighter.Class second)
    {
        if (first == second) return [(first, 100)];
        var (group1, group2) = (GroupOf(first), GroupOf(second));
        // Monsters can't coach.
        if (group1 is null || group2 is null) return [];
        var others = Array.Find(Groups, group => group.Contains(first) && group.Contains(second))?.Where(one => one != first && one != second).ToArray()
            ?? (group1 == Tanks && group2 == Utility ? [Fighter.Class.Duelist, Fighter.Class.AllRounder]
                : group1 == Tanks || first == Fighter.Class.Acrobat ? [Fighter.Class.Brawler]
                : [Fighter.Class.Acrobat]);
        return [(first, CoachRate), (second, CoachRate), .. others.Select(one => (one, (100 - 2 * CoachRate) / others.Length))];
    }

    static Fighter.Class[]? GroupOf(Fighter.Class one) => Array.Find(Groups, group => group.Contains(one));
}

/// <summary>The odds of a recruit in per cent, and the price.</summary>
public sealed record PotentialOutcome(int fighter_type, int materialUse, string materialCurrency)
{
    public int generation_id { get; init; } = Coaching.Generation;
    public required float rarityCommonRate { get; init; }
    public required float raritySuperiorRate { get; init; }
    public required float rarityRareRate { get; init; }
    public required float rarityEpicRate { get; init; }
    public required float rarityLegendaryRate { get; init; }

    /// <summary>The classes of the two coaches come first.</summary>
    public required IReadOnlyList<(Fighter.Class Class, float Rate)> classRate { get; init; }

    /// <summary>All five rarities, the common one first.</summary>
    public IReadOnlyList<(Fighter.Rarity Rarity, float Rate)> RarityRates =>
    [
        (Fighter.Rarity.Common, rarityCommonRate), (Fighter.Rarity.Superior, raritySuperiorRate), (Fighter.Rarity.Rare, rarityRareRate),
        (Fighter.Rarity.Epic, rarityEpicRate), (Fighter.Rarity.Legendary, rarityLegendaryRate),
    ];
}
