using Dorvane.Rules.Tables;
using Dorvane.Server.Crafting;
using Dorvane.Server.Items;
using Dorvane.Server.Players;
using Dorvane.Server.Quests;
using Dorvane.Server.Roster;

namespace Dorvane.Server.Market;

/// <summary>What the market sells, and how many of it each player can still buy.</summary>
static class MarketEndpoints
{
    static readonly List<Row> Rows = [.. GameData.Rows(typeof(MarketEndpoints).Assembly, "products.tsv")];

    /// <summary>How many the player has bought ever, this week and today. Not a record: SQLite gives the sums of an empty result no type.</summary>
    sealed class Bought
    {
        public int product_id { get; init; }
        public int ever { get; init; }
        public int this_week { get; init; }
        public int this_day { get; init; }
    }

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapGet("/item-shop/listing", (GameRequest request) => new ProductsResponse { products = GetProducts(request) });
        api.MapPost("/item-shop/purchase", Purchase);
    }

    /// <param name="only">The id of a single product. A purchase only needs that one: adding up thousands of old purchases would keep all other writers waiting.</param>
    static List<Product> GetProducts(GameRequest request, string? only = null)
    {
        var (today, week) = (Calendar.Day(request.Now), Calendar.Week(request.Now));
        var bought = request.Query<Bought>($"""
            SELECT product_id, sum(amount) AS ever, sum(iif(day BETWEEN @week AND @today, amount, 0)) AS this_week, sum(iif(day = @today, amount, 0)) AS this_day
            FROM purchase WHERE user_id = @UserId {(only is null ? "" : "AND product_id = @only")} GROUP BY product_id
            """, new { request.UserId, only, today, week }).ToDictionary(static row => row.product_id);
        return [.. Rows.Where(row => IsOnSale(row) && (only ?? row["id"]) == row["id"]).Select(row =>
        {
            var own = bought.GetValueOrDefault(row.Int("id"));
            int? Limit(string column) => row[column].Length > 0 ? row.Int(column) : null;
            string? Date(string column) => row[column].Length > 0 ? row[column] + " 00:00:00" : null;
            return new Product
            {
                product_id = row.Int("id"),
                product_name = row["name"],
                product_code = row["code"],
                category = row["category"],
                price = row["price"],
                description = row["description"],
                listing_date = Date("from"),
                expiry_date = Date("until"),
                daily_limit_per_user = Limit("day"),
                limit_per_week = Limit("week"),
                limit_per_user = Limit("user"),
                purchased_count = own?.ever ?? 0,
                purchased_week_count = own?.this_week ?? 0,
                purchased_day_count = own?.this_day ?? 0,
                items = [.. row.Things("items").Select(static thing => (Item: MasterItemData.Find(thing.Item)!, thing.Amount)).Select(part => new Product.ProductItem
                {
                    item_id = part.Item.item_id, item_name = part.Item.item_name, item_code = part.Item.item_code, amount = part.Amount,
                })],
            };
        })];

        // Days are texts that sort by date.
        bool IsOnSale(Row row) => string.CompareOrdinal(row["from"], today) <= 0 && (row["until"].Length == 0 || string.CompareOrdinal(today, row["until"]) < 0);
    }

    static PurchaseResponse Purchase(PurchaseRequest body, GameRequest request)
    {
        var product = GetProducts(request, body.product_id).SingleOrDefault() ?? throw Refusal.NotFound("This product");
        if (product.GetItemLeftAmount(request.Now.DateTime) < body.amount) throw new Refusal($"{product.product_name} is sold out for now.");
        var (currency, price) = product.Price()!.Value;
        request.Pay(currency, price * body.amount);
        request.Execute("""
            INSERT INTO purchase (user_id, product_id, day, amount) VALUES (@UserId, @product_id, @day, @amount)
            ON CONFLICT DO UPDATE SET amount = amount + excluded.amount
            """, new { request.UserId, product.product_id, day = Calendar.Day(request.Now), body.amount });
        request.Count(Mission.Buy);

        var (reply, fitting) = (new PurchaseResponse(), new Fitting(request));
        foreach (var item in product.items)
        {
            var amount = (int)item.amount!.Value * body.amount;
            if (Coaching.FindOdds(item.item_id) is { } odds) GiveRecruits(request, reply, item.item_id, amount, odds, isFirst: product.purchased_count == 0);
            // The box of an equipment scout is opened at once.
            else if (product.product_id == Product.EquipmentScout)
                for (var i = 0; i < amount; i++) GiveThing(request, reply, CraftingEndpoints.Make(Recipe.Scouted, request.Luck, fitting: fitting).item_id, 1);
            else GiveThing(request, reply, item.item_id, amount);
        }
        return reply;
    }

    static void GiveThing(GameRequest request, PurchaseResponse reply, int item_id, int amount)
    {
        request.Give(item_id, amount);
        reply.purchasedItems.Add(new() { item_id = item_id, amount = amount });
    }

    /// <param name="isFirst">
    /// The first recruit from each offer has a class that the team lacks, and comes with the GRIT for its first training.
    /// Later ones are random. Otherwise players could dismiss their recruits to get a certain class again and again.
    /// </param>
    static void GiveRecruits(GameRequest request, PurchaseResponse reply, int item_id, int amount, PotentialOutcome odds, bool isFirst)
    {
        for (var i = 0; i < amount; i++)
            reply.purchasedItems.Add(new() { item_id = item_id, amount = 1, fighter = request.Scout(isFirst && i == 0 ? odds with { classRate = [(request.FindMissingClass(), 100)] } : odds) });
        if (isFirst) GiveThing(request, reply, Item.Grit, Growth.FirstSkill);
    }
}
