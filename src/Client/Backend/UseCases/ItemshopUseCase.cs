using Dorvane.Rules.Records;

namespace DV;

/// <inheritdoc cref="IItemshopUseCase"/>
sealed class ItemshopUseCase(IGameSession session, ItemshopRepository repository, IQuestUseCase quests, IUserUseCase user, AnalyticManager analytics)
    : BaseUseCase, IItemshopUseCase
{
    const int SingleScout = 3001, CraftQuest = 3;

    public Task GetAllProduct() => repository.GetAllProduct();

    public async Task Purchase(Product product, int amount)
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
        SendOnSuccessEvent(reply);
    }

    public Task MintOffChainFighter(int ticketType) => repository.MintOffChainFighter(ticketType);

    public async Task DeleteOffChainFighter(int fighterID)
    {
        await repository.DeleteOffChainFighter(fighterID);
        session.fighters?.RemoveAll(fighter => fighter.fighter_id == fighterID);
        foreach (var team in session.teams ?? []) team.fighters = [.. team.fighters.Select(member => member?.fighter_id == fighterID ? null : member)];
        SendOnSuccessEvent();
    }

    public async Task GetAllRecipe() => SendOnSuccessEvent(session.receipeResponse ??= await repository.GetAllRecipe());

    public async Task CraftItem(int recipe_id, int amount)
    {
        var reply = await repository.CraftItem(recipe_id, amount);
        await quests.QuestComplete(CraftQuest, 1);
        await Optional(user.GetWallet);
        await Optional(user.UpdateUserStatus);
        SendOnSuccessEvent(reply);
        await Optional(user.GetItem);
        await quests.CompleteElixirCraftEvent(recipe_id);
    }
}
