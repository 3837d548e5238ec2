/*
 * Serves the list of crafting recipes and turns a player's materials into random items. The recipe
 * table is read once into static lists, and the draws use the same rates that the list shows. A
 * craft request checks the level, spends the materials, draws all works and then adds experience
 * and inventory entries. Each draw settles the rarity first, then artifact or stone, then the item
 * itself; recipes for clothes leave that path once the rarity is known.
 */
using Dorvane.Rules.Tables;
using Dorvane.Server.Items;
using Dorvane.Server.Players;
using Dorvane.Server.Quests;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Crafting;

/// <summary>Makes artifacts, stones and clothes of materials, with the odds that each recipe shows.</summary>
static class CraftingEndpoints
{
    /// <summary>
    /// Static fields are initialised from top to bottom, so this has to stay above the fields that
    /// are built from it.
    /// </summary>
    static readonly List<Row> Rows = [.. GameData.Rows(typeof(CraftingEndpoints).Assembly, "recipes.tsv")];

    internal static readonly List<Recipe> Recipes = [.. Rows.Select(Read)];

    /// <summary>The part of the body that a recipe makes clothes for.</summary>
    static readonly Dictionary<int, char> PartOfRecipe = Rows.Where(static row => row["clothes"].Length > 0).ToDictionary(static row => row.Int("id"), static row => row["clothes"][0]);

    /// <summary>
    /// A key without items gives an empty sequence instead of an exception, so Make can ask by
    /// Contains whether a rarity has stones at all.
    /// </summary>
    static readonly ILookup<(Item.ItemRariy Rarity, bool IsArtifact), Item> Things = MasterItemData.masterItemList
        .Where(static item => item.item_id != Item.Trophy && (item.GetArtifact(ContentTable.Content) is not null || item.GetSpiritStone(ContentTable.Content) is not null))
        .ToLookup(static item => ((Item.ItemRariy)item.GetRarity(ContentTable.Content), item.IsArtifact));

    /// <summary>What a player can make first, one of each rarity. Each can be seen in a fight, and suits one of the founders.</summary>
    static readonly int[] FirstWorks = [20015, 20013, 20025, 10044, 10007];

    static Recipe Read(Row row)
    {
        // The first material is required: a row without one would throw while the static fields
        // are being filled.
        var first = row.Things("material1")[0];
        // The cast to a nullable tuple makes a missing second material null. Without it,
        // FirstOrDefault would return item 0 with amount 0, and Craft would try to spend that.
        var second = row.Things("material2").Select(static thing => ((int Item, int Amount)?)thing).FirstOrDefault();
        return new()
        {
            recipe_id = row.Int("id"),
            recipe_name = row["name"],
            code = row["code"],
            required_lv = row.Int("level"),
            exp = row.Int("exp"),
            material1_id = first.Item,
            material1_amount = first.Amount,
            material2_id = second?.Item,
            material2_amount = second?.Amount,
            oc_artifact_rate = row.Int("artifact"),
            oc_stone_rate = row["clothes"].Length > 0 ? 0 : 100 - row.Int("artifact"),
            oc_rarity_common_rate = row.Int("common"),
            oc_rarity_rare_rate = row.Int("rare"),
            oc_rarity_epic_rate = row.Int("epic"),
            oc_rarity_legendary_rate = row.Int("legendary"),
            description = row["description"],
        };
    }

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapGet("/crafting/recipes", () => new GetRecipeResponse { recipes = Recipes });
        api.MapPost("/crafting/craft", Craft);
    }

    static CraftResponse Craft(CraftRequest body, GameRequest request)
    {
        var recipe = Recipes.Find(one => one.recipe_id == body.recipe_id) ?? throw Refusal.NotFound("This recipe");
        var status = request.GetStatus();
        // Comes before the spending, so a refusal here costs no materials.
        if (status.craft_level < recipe.required_lv) throw new Refusal($"{recipe.recipe_name} needs crafting level {recipe.required_lv}.");
        request.Spend(recipe.material1_id, recipe.material1_amount * body.amount);
        if (recipe.material2_id is { } second) request.Spend(second, (recipe.material2_amount ?? 0) * body.amount);

        var fitting = new Fitting(request);
        // ToList makes all draws happen here, once. The works share one Fitting, and only the
        // first of them can count as the player's first.
        var made = Enumerable.Range(0, body.amount).Select(turn => Make(recipe, request.Luck, isFirst: status.IsNewToCrafting && turn == 0, fitting)).ToList();
        request.Execute("UPDATE player SET craft_exp = craft_exp + @exp WHERE user_id = @UserId", new { exp = recipe.exp * body.amount, request.UserId });
        // Called once for a request, however many works it makes.
        request.Count(Mission.Craft);
        return new()
        {
            craft_items = [.. made.Select(item => new ItemCraft
            {
                rid = request.AddEntry(item.item_id, 1),
                item_id = item.item_id,
                item_amount = 1,
                item_name = item.item_name,
                item_type = item.item_type,
                item_code = item.item_code,
                description = item.description,
            })],
        };
    }

    /// <param name="isFirst">It is the player's first work: Superior where it would be Common, and something that is seen in a fight.</param>
    /// <param name="fitting">Chooses among the things of the same rarity. All are possible without it.</param>
    internal static Item Make(Recipe recipe, Luck luck, bool isFirst = false, Fitting? fitting = null)
    {
        (Item.ItemRariy Rarity, int Rate)[] odds =
        [
            (Item.ItemRariy.COMMON, recipe.oc_rarity_common_rate ?? 0), (Item.ItemRariy.RARE, recipe.oc_rarity_rare_rate ?? 0),
            (Item.ItemRariy.EPIC, recipe.oc_rarity_epic_rate ?? 0), (Item.ItemRariy.LEGENDARY, recipe.oc_rarity_legendary_rate ?? 0),
        ];
        // With rates of 60, 30, 8 and 2, a draw of 75 becomes 15 after the first rate and -15
        // after the second, so the result is rare.
        var drawn = luck.Below(odds.Sum(static one => one.Rate));
        var rarity = odds.First(one => (drawn -= one.Rate) < 0).Rarity;
        // Clothes ignore both isFirst and the fitting.
        if (PartOfRecipe.TryGetValue(recipe.recipe_id, out var part)) return Pick(Clothes.Find(part, rarity));
        // Superior has no rate of its own: it takes its share from the common one.
        if (rarity == Item.ItemRariy.COMMON && (isFirst || luck.Below(10) < Recipe.SuperiorInTen)) rarity = Item.ItemRariy.SUPERIOR;

        // There are no stones of the highest rarity. Its share counts as the artifacts', so that both rates hold overall.
        var onlyArtifacts = odds.Where(one => !Things.Contains((one.Rarity, false))).Sum(static one => one.Rate);
        // If only legendary lacks stones, at a rate of 2 in 100, and artifacts have 30, the other
        // rarities give an artifact in 28 of 98 draws. Together that is 2 + 28 = 30 in 100. This
        // relies on rarity rates that add up to 100.
        var isArtifact = !Things.Contains((rarity, false)) || luck.Below(100 - onlyArtifacts) < recipe.oc_artifact_rate - onlyArtifacts;
        var kinds = fitting?.Choose(Things[(rarity, isArtifact)]) ?? [.. Things[(rarity, isArtifact)]];
        // Falls back to all kinds when none of the first works has the drawn rarity and type.
        var made = Pick(isFirst && kinds.Where(static kind => FirstWorks.Contains(kind.item_id)).ToList() is { Count: > 0 } works ? works : kinds);
        fitting?.Keep(made);
        return made;

        Item Pick(IEnumerable<Item> kinds) => luck.Pick(kinds.ToList());
    }
}
