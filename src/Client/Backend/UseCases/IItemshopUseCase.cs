using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

/// <summary>The market, crafting and recruiting. When an operation ends, the session is up to date.</summary>
public interface IItemshopUseCase
{
    Task<ProductsResponse> GetAllProduct();
    Task<PurchaseResponse> Purchase(Product product, int amount);
    /// <summary>Recruits a fighter who learns from two masters, or a random one without masters.</summary>
    Task<MintedFighter> MintOffChainFighter(int ticketType, int master1 = 0, int master2 = 0);
    Task DeleteOffChainFighter(int fighterID);
    /// <summary>Asks the server only once.</summary>
    Task<GetRecipeResponse> GetAllRecipe();
    Task<CraftResponse> CraftItem(int recipe_id, int amount);
}
