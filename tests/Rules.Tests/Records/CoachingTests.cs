/*
 * Checks what two coaches mean for a recruit: the odds of its rarity and class, its type and its
 * price, and also how long a coach may go on. Coach makes a fighter with just class, rarity and
 * generation set, and Coaching.Of combines two of them. Swapping the coaches must leave the rarity
 * odds alone, but it can change the classes.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Tests.Records;

public sealed class CoachingTests
{
    static Fighter Coach(Fighter.Class kind = Fighter.Class.Duelist, Fighter.Rarity rarity = Fighter.Rarity.Common, int generation = 1) =>
        new() { class_id = (int)kind, rarity_id = (int)rarity, generation_id = generation };

    /// <summary>The odds in per cent for common, superior, rare, epic and legendary recruits.</summary>
    [Theory]
    [InlineData(Fighter.Rarity.Common, Fighter.Rarity.Common, 50.04f, 28.08f, 17.24f, 4f, .64f)]
    [InlineData(Fighter.Rarity.Superior, Fighter.Rarity.Common, 44.424f, 33.696f, 17.24f, 4f, .64f)]
    [InlineData(Fighter.Rarity.Rare, Fighter.Rarity.Common, 39.252f, 33.696f, 22.412f, 4f, .64f)]
    [InlineData(Fighter.Rarity.Legendary, Fighter.Rarity.Legendary, 24.624f, 39.312f, 27.584f, 7.2f, 1.28f)]
    [InlineData(Fighter.Rarity.Legendary, Fighter.Rarity.None, 44.4f, 34.08f, 20.24f, .64f, .64f)]
    public void Rarer_coaches_raise_the_odds_of_rare_recruits(Fighter.Rarity first, Fighter.Rarity second, params float[] rates)
    {
        // Rates are rounded to hide float errors. What a better coach adds is taken from common:
        // with one superior coach, superior rises by 5.616 from 28.08 to 33.696, common falls by
        // the same from 50.04 to 44.424, and the sum stays 100.
        foreach (var (one, other) in new[] { (first, second), (second, first) })
            Assert.Equal(rates, Coaching.Of(Coach(rarity: one), Coach(rarity: other)).RarityRates.Select(static odds => MathF.Round(odds.Rate, 3)));
    }

    /// <summary>
    /// Two different classes get 35 each, and the other 30 go to one further class or are split 15
    /// and 15. Bodyguard with Destroyer adds Brawler, but Destroyer with Bodyguard adds Acrobat. A
    /// monster gives no odds at all.
    /// </summary>
    [Theory]
    [InlineData(Fighter.Class.AllRounder, Fighter.Class.AllRounder, "AllRounder 100")]
    [InlineData(Fighter.Class.AllRounder, Fighter.Class.Duelist, "AllRounder 35, Duelist 35, Bodyguard 15, Brawler 15")]
    [InlineData(Fighter.Class.Brawler, Fighter.Class.Stalker, "Brawler 35, Stalker 35, Destroyer 15, Acrobat 15")]
    [InlineData(Fighter.Class.Brawler, Fighter.Class.Trickster, "Brawler 35, Trickster 35, Duelist 15, AllRounder 15")]
    [InlineData(Fighter.Class.Bodyguard, Fighter.Class.Destroyer, "Bodyguard 35, Destroyer 35, Brawler 30")]
    [InlineData(Fighter.Class.Destroyer, Fighter.Class.Bodyguard, "Destroyer 35, Bodyguard 35, Acrobat 30")]
    [InlineData(Fighter.Class.Bodyguard, Fighter.Class.Acrobat, "Bodyguard 35, Acrobat 35, Brawler 30")]
    [InlineData(Fighter.Class.Acrobat, Fighter.Class.Bodyguard, "Acrobat 35, Bodyguard 35, Brawler 30")]
    [InlineData(Fighter.Class.Monster, Fighter.Class.Acrobat, "")]
    public void The_classes_of_the_coaches_determine_those_of_recruits(Fighter.Class first, Fighter.Class second, string classes) =>
        Assert.Equal(classes, string.Join(", ", Coaching.Of(Coach(first), Coach(second)).classRate.Select(static odds => $"{odds.Class} {odds.Rate}")));

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, true)]
    [InlineData(2, false)]
    public void Only_later_generations_retire_after_three_recruits(int generation, bool goesOn)
    {
        var coach = Coach(generation: generation);
        // The count is exactly at the limit, so generation 2 must stop on reaching it, not only
        // beyond it.
        coach.coaching_count = Coaching.MostCoached;
        Assert.Equal(goesOn, coach.CanCoach());
    }

    /// <summary>
    /// Type, price and currency change together: generations 0 and 1 cost 1000 QEL, 1 and 2 cost
    /// 200 DV.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0, 1000, "QEL")]
    [InlineData(1, 2, 1, 200, "DV")]
    public void The_generations_of_the_coaches_determine_type_and_price_of_a_recruit(int first, int second, int type, int price, string currency)
    {
        var outcome = Coaching.Of(Coach(generation: first), Coach(generation: second));
        Assert.Equal((type, price, currency), (outcome.fighter_type, outcome.materialUse, outcome.materialCurrency));
    }
}
