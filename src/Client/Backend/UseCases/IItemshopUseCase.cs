using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

/// <summary>The market, crafting, and recruited fighters. The session holds what has changed when an operation ends.</summary>
public interface IItemshopUseCase
{
    Task<ProductsResponse> GetAllProduct();
    Task<PurchaseResponse> Purchase(Product product, int amount);
    /// <summary>Recruits a fighter with what two masters teach, or without any whoever comes.</summary>
    Task<MintedFighter> MintOffChainFighter(int ticketType, int master1 = 0, int master2 = 0);
    Task DeleteOffChainFighter(int fighterID);
    /// <summary>Asks the server only the first time.</summary>
    Task<GetRecipeResponse> GetAllRecipe();
    Task<CraftResponse> CraftItem(int recipe_id, int amount);
}
