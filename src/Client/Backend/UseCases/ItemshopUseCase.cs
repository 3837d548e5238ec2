using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

/// <inheritdoc cref="IItemshopUseCase"/>
sealed class ItemshopUseCase(IGameSession session, ItemshopRepository repository, IQuestUseCase quests, IUserUseCase user, AnalyticManager analytics)
    : BaseUseCase, IItemshopUseCase
{
    public async Task<ProductsResponse> GetAllProduct()
    {
        var reply = await repository.GetAllProduct();
        session.products = reply.products;
        return reply;
    }

    public async Task<PurchaseResponse> Purchase(Product product, int amount)
    {
        var currency = product.Price()?.Currency ?? "";
        // Logged first, because failed purchases show as well what players would like to buy.
        analytics.SendProductPurchaseEvent(product.product_id.ToString(), amount, currency);
        // The fighters change even without a recruit: those who had used up a combat item carry it again.
        List<Func<Task>> loads = [user.GetFightersList, user.GetWallet];
        if (product.IsEnergy || currency == "PVP_TOKEN") loads.Add(user.UpdateUserStatus);
        // Recruits count for quests, and all other things go into the bag.
        if (product.items.Exists(IsRecruit)) loads.Add(quests.GetQuest);
        if (!product.items.TrueForAll(IsRecruit)) loads.Add(user.GetItem);
        var reply = await Change(() => repository.Purchase(product.product_id, amount), [.. loads]);
        product.IncreasePurchaseCount(amount);
        return reply;

        static bool IsRecruit(Product.ProductItem item) => Coaching.FindOdds(item.item_id) is not null;
    }

    public Task<MintedFighter> MintOffChainFighter(int ticketType, int master1, int master2) =>
        Change(() => repository.MintOffChainFighter(ticketType, master1, master2), user.GetFightersList, user.GetWallet, quests.GetQuest);

    public async Task DeleteOffChainFighter(int fighterID)
    {
        await LoadIfRefused(() => repository.DeleteOffChainFighter(fighterID), user.GetFightersList);
        session.fighters?.RemoveAll(fighter => fighter.fighter_id == fighterID);
        foreach (var team in session.teams ?? [])
        {
            team.fighters = [.. team.fighters.Select(member => member?.fighter_id == fighterID ? null : member)];
            team.KeepMembers();
        }
        // Updates the items, because the fighter's equipment is free again.
        await Optional(user.GetItem);
    }

    public async Task<GetRecipeResponse> GetAllRecipe() => session.receipeResponse ??= await repository.GetAllRecipe();

    public async Task<CraftResponse> CraftItem(int recipe_id, int amount)
    {
        var reply = await Change(() => repository.CraftItem(recipe_id, amount), user.GetWallet, user.UpdateUserStatus, user.GetItem);
        _ = quests.QuestComplete(Quest.Craft, 1);
        _ = quests.CompleteElixirCraftEvent(recipe_id);
        return reply;
    }
}
