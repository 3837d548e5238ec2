/*
 * Checks what MintingUseCase predicts for a new fighter from its two coaches: the odds of each
 * rarity, the possible classes, and the type and price. Nothing is minted and no server is needed.
 * With fills in the values that a test doesn't vary, and Coach asks for the prediction.
 */
using DV;

namespace Dorvane.Client.Tests.Backend;

public class MintingUseCaseTests
{
    static PotentialOutcome Coach(Fighter one, Fighter other) => new MintingUseCase().GetPotentialOutcome(one, other);

    static Fighter With(Fighter.Class kind = Fighter.Class.Duelist, int rarity = 1, int generation = 1) =>
        new() { class_id = (int)kind, rarity_id = rarity, generation_id = generation };

    /// <summary>
    /// The five odds of each case add up to 100, for example 50.04 + 28.08 + 17.24 + 4 + 0.64.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 50.04, 28.08, 17.24, 4, 0.64)]
    [InlineData(5, 5, 24.624, 39.312, 27.584, 7.2, 1.28)]
    [InlineData(3, 1, 39.252, 33.696, 22.412, 4, 0.64)]
    [InlineData(0, 5, 44.4, 34.08, 20.24, 0.64, 0.64)]
    public void Rare_coaches_raise_the_odds(int rarity1, int rarity2, float common, float superior, float rare, float epic, float legendary)
    {
        var odds = Coach(With(rarity: rarity1), With(rarity: rarity2));
        Assert.Equal([common, superior, rare, epic, legendary],
            new[] { odds.rarityCommonRate, odds.raritySuperiorRate, odds.rarityRareRate, odds.rarityEpicRate, odds.rarityLegendaryRate }.Select(rate => MathF.Round(rate, 3)));
    }

    /// <summary>
    /// Two different classes get 35 each, and the other 30 go to one further class or are split
    /// between two. The order can matter: Bodyguard with Destroyer adds Brawler, but the reverse
    /// adds Acrobat. A Monster yields no classes.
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
    public void Coaches_pass_on_their_classes(Fighter.Class first, Fighter.Class second, string classes) =>
        Assert.Equal(classes, string.Join(", ", Coach(With(first), With(second)).classRate.Select(one => $"{one.Class} {one.Rate}")));

    /// <summary>
    /// A coach of generation 0 is enough for type 0 and a price in QEL.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0, 1000, "QEL")]
    [InlineData(1, 2, 1, 200, "DV")]
    public void One_regular_coach_makes_a_regular_fighter(int generation1, int generation2, int type, int price, string currency)
    {
        var outcome = Coach(With(generation: generation1), With(generation: generation2));
        Assert.Equal((type, price, currency), (outcome.fighter_type, outcome.materialUse, outcome.materialCurrency));
    }
}
