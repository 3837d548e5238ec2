/*
 * Compares the content tables with what the game reads from them, and the odds and prices shown
 * with what players really get. Some tests count raw lines or cells and expect the same number of
 * parsed rules; others walk through stages, products or recipes. Where chance is involved, they
 * draw many times from the shared _luck and check the results as a sample. Lines is the helper
 * that counts a raw table and checks its columns.
 */
using Dorvane.Art.Icons;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Server.Crafting;
using Dorvane.Server.Hosting;
using Dorvane.Server.Roster;
using Dorvane.Server.Settings;
using Dorvane.Server.Stages;

namespace Dorvane.Server.Tests.Settings;

/// <summary>The game skips lines that it can't read without an error, so only these tests find them.</summary>
public class ContentTests
{
    /// <summary>
    /// Shared by the tests that draw items or clothes. xUnit runs the tests of one class one after
    /// another, so they don't draw at the same time.
    /// </summary>
    static readonly Luck _luck = new(1);

    [Fact]
    public void All_artifacts_and_stones_are_read_with_all_their_rules()
    {
        var (artifacts, stones) = (ContentTable.All["artifact-data-2.csv"], ContentTable.All["stone-data-2.csv"]);
        var content = ContentTable.Content;
        foreach (var item in MasterItemData.masterItemList)
        {
            // If the artifact wasn't read, the right side is a pair of nulls, so the test fails
            // with the code of the missing item instead of an exception.
            if (item.IsArtifact) Assert.Equal((item.item_code, item.item_name), (item.GetArtifact(content)?.item_code, item.GetArtifact(content)?.name));
            if (item.IsStone) Assert.Equal((item.item_code, item.item_name), (item.GetSpiritStone(content)?.item_code, item.GetSpiritStone(content)?.name));
        }
        // Each line of the table stands for one rule, and an artifact with several rules takes
        // several lines. A line that was skipped makes the sum on the right smaller than the count
        // on the left.
        Assert.Equal(Lines(artifacts, columns: 22), content.Artifacts.Sum(row => Rules(row.effect)));
        Assert.Equal(Lines(stones, columns: 20), content.Stones.Sum(row => Rules(row.effect)));

        static int Rules(Item.EquipmentEffect? effect) => effect!.effectList.Values.Sum(rules => rules.Count);
    }

    [Fact]
    public void Only_the_last_boss_gives_the_trophy()
    {
        // The list must hold exactly this one stage, so a second stage with the trophy fails as
        // well as none.
        Assert.Equal([StagePlace.EndOfStory.Stage], StageCatalogue.All.Where(static stage => stage.firstRewards.Exists(static thing => thing.item_id == Item.Trophy)).Select(static stage => stage.stageId));
        Assert.DoesNotContain(Enumerable.Range(0, 5000).Select(_ => CraftingEndpoints.Make(Recipe.Scouted, _luck)), static item => item.item_id == Item.Trophy);
    }

    /// <summary>Each district begins with easier fights. If these paid less than the end of the one before, going on would feel like a step back.</summary>
    [Fact]
    public void Each_first_victory_of_the_story_promises_more_money_and_a_new_district_pays_more_than_the_last()
    {
        var story = StagePlace.All.Where(static place => place is { IsEvent: false, Difficulty: StagePlace.Normal }).Select(static place => StageCatalogue.Find(place.Stage)!).ToList();
        // Pairs each stage with the one after it. This relies on StagePlace.All being in the order
        // of the story.
        foreach (var (before, next) in story.Zip(story.Skip(1)))
        {
            // An equal amount passes.
            Assert.True(First(next) >= First(before), $"{next.stageId} promises less than {before.stageId}");
            // Only at a change of zone does the whole income of a first victory count, and it has
            // to grow. If the last stage pays 100 and promises 50, the next must come to more than
            // 150.
            if (next.zoneId != before.zoneId) Assert.True(next.qelReward + First(next) > before.qelReward + First(before), $"{next.stageId} pays less than {before.stageId}");
        }

        static int First(Stage stage) => stage.firstRewards.Find(static thing => thing.item_id == Item.Qel)!.amount;
    }

    [Fact]
    public void Every_card_can_come_with_clothes_of_its_class()
    {
        // Starts with all card skills; each one that a recruit gets is crossed off below.
        var missing = GameContent.BuiltIn.Skills.Where(skill => skill.ID.Contains("_CRD_")).Select(skill => skill.ID).ToHashSet();
        Assert.Equal(missing, ContentTable.Content.Cards.Select(card => card.script_id).ToHashSet());
        // Stops as soon as every card was seen. The limit only matters if one never turns up.
        for (var recruit = 0; recruit < 20_000 && missing.Count > 0; recruit++)
        {
            // The class changes with each recruit and the rarity after every eight, so 40 recruits
            // cover all pairs. Recruit 13, for example, has class 13 % 8 + 1 = 6 and rarity 13 / 8
            // % 5 + 1 = 2.
            var kind = (Fighter.Class)(recruit % 8 + 1);
            var (top, body) = Wardrobe.Choose(kind, (Fighter.Rarity)(recruit / 8 % 5 + 1), _luck);
            var fighter = new Fighter { class_id = (int)kind, token_id = 10_001, body_part_top_id = top, body_part_body_id = body };
            fighter.generateCards(ContentTable.Content);
            Assert.Equal(2, fighter.cards.Select(card => card.card_id).Distinct().Count());
            foreach (var card in fighter.cards)
            {
                // The card table repeats name, text and numbers of the skill, so both have to
                // agree, and the class must be the one that wears the clothes.
                var skill = GameContent.BuiltIn.GetSkill(card.script_id)!;
                Assert.Equal((kind, skill.name, skill.description, skill.magnitue4, skill.maxDamage),
                    (skill.characterType, card.card_name, card.description, card.card_sp_use, card.card_max_damage));
                missing.Remove(card.script_id);
            }
        }
        Assert.Empty(missing);
    }

    /// <summary>With a misspelt tab or currency, a product would be nowhere, or couldn't be paid.</summary>
    [Fact]
    public void Every_product_is_on_a_page_of_the_market_and_has_a_price()
    {
        Assert.All(GameData.Rows(typeof(ContentTable).Assembly, "products.tsv").Select(static row => new Product { product_name = row["name"], category = row["category"], price = row["price"] }), static product =>
        {
            // One tab that accepts the category is enough.
            Assert.True(Enumerable.Range(0, Product.Tabs.Count).Any(product.CheckCategory), $"{product.product_name} is on no page");
            Assert.True(product.Price() is not null, $"{product.product_name} has no price");
        });
    }

    /// <summary>
    /// Each part of a cell is named by an item number. A name that is no number fails in int.Parse,
    /// and an unknown item fails too.
    /// </summary>
    [Theory]
    [InlineData("products.tsv", "items")]
    [InlineData("recipes.tsv", "material1")]
    [InlineData("recipes.tsv", "material2")]
    [InlineData("quests.tsv", "items")]
    [InlineData("rewards.tsv", "drops")]
    [InlineData("rewards.tsv", "first")]
    public void Goods_materials_and_rewards_contain_no_development_items(string table, string column) =>
        Assert.All(GameData.Rows(typeof(ContentTable).Assembly, table).SelectMany(row => row.Pairs(column)),
            part => Assert.DoesNotContain("[D]", MasterItemData.Find(int.Parse(part.Name))!.item_name));

    [Fact]
    public void Recipes_have_a_picture_and_real_odds_match_the_shown_ones()
    {
        const int Tries = 4000;
        Assert.All(CraftingEndpoints.Recipes, recipe => Assert.True(IconLibrary.Has($"recipe/{recipe.recipe_id}"), $"{recipe.recipe_name} has no picture"));
        foreach (var recipe in CraftingEndpoints.Recipes.Append(Recipe.Scouted))
        {
            var made = Enumerable.Range(0, Tries).Select(_ => CraftingEndpoints.Make(recipe, _luck)).ToList();
            // Compares shares in percent and allows five points either way. With 1100 of 4000 the
            // share is 27.5, which passes for a shown 25. A rate that isn't shown counts as 0.
            void Share(float? shown, Func<Item, bool> counts) => Assert.InRange(100.0 * made.Count(counts) / Tries - (shown ?? 0), -5, 5);
            Assert.All(made, item => Assert.Equal(recipe.MakesClothes, item.IsClothes));
            Share(recipe.oc_artifact_rate, item => item.IsArtifact);
            Share(recipe.oc_rarity_rare_rate, item => RarityOf(item) == Item.ItemRariy.RARE);
            Share(recipe.oc_rarity_epic_rate, item => RarityOf(item) == Item.ItemRariy.EPIC);
            Share(recipe.oc_rarity_legendary_rate, item => RarityOf(item) == Item.ItemRariy.LEGENDARY);
            if (recipe.MakesClothes) continue;
            // The share is taken of everything made, not of the artifacts alone, so RateOf has to
            // give the chance of both together.
            foreach (var (rarity, _) in recipe.RarityRates) Share(recipe.RateOf(rarity, isArtifact: true), item => item.IsArtifact && (int)RarityOf(item) == (int)rarity);
        }

        static Item.ItemRariy RarityOf(Item item) => (Item.ItemRariy)item.GetRarity(ContentTable.Content);
    }

    /// <summary>Counts the lines under the headings, and checks their columns: an additional comma would shift all later cells.</summary>
    static int Lines(string text, int columns)
    {
        // Dropping empty entries keeps a line break at the end of the text from counting as a
        // line.
        var lines = text.Split('\n', StringSplitOptions.RemoveEmptyEntries);
        Assert.All(lines, line => Assert.Equal(columns, line.Split(',').Length));
        return lines.Length - 1;
    }
}
