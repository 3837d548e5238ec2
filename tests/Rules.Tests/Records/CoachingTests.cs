using Dorvane.Rules.Records;

namespace Dorvane.Rules.Tests.Records;

public sealed class CoachingTests
{
    static Fighter Coach(Fighter.Class kind, Fighter.Rarity rarity = Fighter.Rarity.Common) => new() { class_id = (int)kind, rarity_id = (int)rarity, generation_id = 1 };

    /// <summary>How often somebody common, superior, rare, epic or legendary comes, in per cent.</summary>
    [Theory]
    [InlineData(Fighter.Rarity.Common, Fighter.Rarity.Common, 50.04f, 28.08f, 17.24f, 4f, .64f)]
    [InlineData(Fighter.Rarity.Superior, Fighter.Rarity.Common, 44.424f, 33.696f, 17.24f, 4f, .64f)]
    [InlineData(Fighter.Rarity.Legendary, Fighter.Rarity.Rare, 26.544f, 39.312f, 27.584f, 5.6f, .96f)]
    [InlineData(Fighter.Rarity.Legendary, Fighter.Rarity.Legendary, 24.624f, 39.312f, 27.584f, 7.2f, 1.28f)]
    [InlineData(Fighter.Rarity.Legendary, Fighter.Rarity.None, 44.4f, 34.08f, 20.24f, .64f, .64f)]
    public void Better_coaches_bring_up_better_fighters(Fighter.Rarity first, Fighter.Rarity second, params float[] rates)
    {
        foreach (var (one, other) in new[] { (first, second), (second, first) })
            Assert.Equal(rates, Coaching.Of(Coach(Fighter.Class.Duelist, one), Coach(Fighter.Class.Stalker, other)).RarityRates.Select(static odds => MathF.Round(odds.Rate, 3)));
    }

    [Theory]
    [InlineData(Fighter.Class.Brawler, Fighter.Class.Brawler, "Brawler 100")]
    [InlineData(Fighter.Class.AllRounder, Fighter.Class.Duelist, "AllRounder 35, Duelist 35, Bodyguard 15, Brawler 15")]
    [InlineData(Fighter.Class.Brawler, Fighter.Class.Stalker, "Brawler 35, Stalker 35, Destroyer 15, Acrobat 15")]
    [InlineData(Fighter.Class.Bodyguard, Fighter.Class.Trickster, "Bodyguard 35, Trickster 35, Duelist 15, AllRounder 15")]
    [InlineData(Fighter.Class.Bodyguard, Fighter.Class.Destroyer, "Bodyguard 35, Destroyer 35, Brawler 30")]
    [InlineData(Fighter.Class.Destroyer, Fighter.Class.Bodyguard, "Destroyer 35, Bodyguard 35, Acrobat 30")]
    [InlineData(Fighter.Class.Acrobat, Fighter.Class.Bodyguard, "Acrobat 35, Bodyguard 35, Brawler 30")]
    public void Who_comes_takes_after_the_coaches_or_is_of_a_kind_with_them(Fighter.Class first, Fighter.Class second, string classes) =>
        Assert.Equal(classes, string.Join(", ", Coaching.Of(Coach(first), Coach(second)).classRate.Select(static odds => $"{odds.Class} {odds.Rate}")));
}
