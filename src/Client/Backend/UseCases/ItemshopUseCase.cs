using Dorvane.Rules.Records;

namespace DV;

/// <inheritdoc cref="IItemshopUseCase"/>
sealed class ItemshopUseCase(IGameSession session, ItemshopRepository repository, IQuestUseCase quests, IUserUseCase user, AnalyticManager analytics)
    : BaseUseCase, IItemshopUseCase
{
    const int SingleScout = 3001, CraftQuest = 3;

    public Task<ProductsResponse> GetAllProduct() => repository.GetAllProduct();

    public async Task<PurchaseResponse> Purchase(Product product, int amount)
    {
        var reply = await repository.Purchase(product.product_id, amount);
        var currency = product.Price()?.Currency ?? "";
        analytics.SendProductPurchaseEvent(product.product_id.ToString(), amount, currency);

        // The purchase stands from here on, whatever becomes of the loads.
        var isEnergy = "ENERGY".Equals(product.items.FirstOrDefault()?.item_code, StringComparison.OrdinalIgnoreCase);
        if (isEnergy || currency == "PVP_TOKEN") await Optional(user.UpdateUserStatus);
        await Optional(user.GetFightersList);
        if (product.product_id != SingleScout) await Optional(user.GetItem);
        await Optional(user.GetWallet);
        return reply;
    }

    public async Task<MintedFighter> MintOffChainFighter(int ticketType)
    {
        var reply = await repository.MintOffChainFighter(ticketType);
        await Optional(user.GetFightersList, user.GetWallet);
        return reply;
    }

    public async Task DeleteOffChainFighter(int fighterID)
    {
        await repository.DeleteOffChainFighter(fighterID);
        session.fighters?.RemoveAll(fighter => fighter.fighter_id == fighterID);
        foreach (var team in session.teams ?? []) team.fighters = [.. team.fighters.Select(member => member?.fighter_id == fighterID ? null : member)];
        // What the fighter wore is free again.
        await Optional(user.GetItem);
    }

    public async Task<GetRecipeResponse> GetAllRecipe() => session.receipeResponse ??= await repository.GetAllRecipe();

    public async Task<CraftResponse> CraftItem(int recipe_id, int amount)
    {
        var reply = await Change(() => repository.CraftItem(recipe_id, amount), user.GetWallet, user.UpdateUserStatus, user.GetItem);
        await quests.QuestComplete(CraftQuest, 1);
        await Optional(user.GetWallet, user.UpdateUserStatus, user.GetItem);
        _ = quests.CompleteElixirCraftEvent(recipe_id);
        return reply;
    }
}
