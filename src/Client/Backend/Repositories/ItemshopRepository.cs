/*
 * Wraps the market, crafting and recruiting requests in typed methods: reads go through Get, and
 * changes through Post. Post adds a change number, so a purchase sent again with the same
 * arguments after a lost answer is carried out, and charged, only once.
 */
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

/// <summary>Requests about the market, crafting, and recruited fighters.</summary>
public sealed class ItemshopRepository(IGameSession session, ServerConfig config, ZadurUrurArudav client) : BaseApiRepository(session, config, client)
{
    public Task<ProductsResponse> GetAllProduct() => Get<ProductsResponse>("/item-shop/listing");

    /// <summary>
    /// Passes the id as text, unlike CraftItem, which passes a number.
    /// </summary>
    public Task<PurchaseResponse> Purchase(int product_id, int amount) =>
        Post<PurchaseResponse>("/item-shop/purchase", new PurchaseRequest(product_id.ToString(), amount));

    public Task<MintedFighter> MintOffChainFighter(int ticketType, int master1, int master2) =>
        Post<MintedFighter>("/fighter/off-chain/mint", new MintRequest(ticketType, master1, master2));

    public Task<CommonResponse> DeleteOffChainFighter(int fighter_id) => Post<CommonResponse>("/fighter/off-chain/terminate", new FighterRequest(fighter_id));
    public Task<GetRecipeResponse> GetAllRecipe() => Get<GetRecipeResponse>("/crafting/recipes");
    public Task<CraftResponse> CraftItem(int id, int amount) => Post<CraftResponse>("/crafting/craft", new CraftRequest(id, amount));
}
