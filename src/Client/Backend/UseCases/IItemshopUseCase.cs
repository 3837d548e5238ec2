using Dorvane.Rules.Records;

namespace DV;

/// <summary>The market, crafting, and recruited fighters.</summary>
public interface IItemshopUseCase
{
    /// <summary>The goods come as the <see cref="ProductsResponse"/> of the request.</summary>
    Task GetAllProduct();
    /// <summary>Ends with ALL_SUCCESS and the <see cref="PurchaseResponse"/>, when the session knows all that has changed.</summary>
    Task Purchase(Product product, int amount);
    /// <summary>The new fighter comes as the <see cref="MintedFighter"/> of the request.</summary>
    Task MintOffChainFighter(int ticketType);
    /// <summary>Ends with ALL_SUCCESS.</summary>
    Task DeleteOffChainFighter(int fighterID);
    /// <summary>Ends with ALL_SUCCESS and the <see cref="GetRecipeResponse"/>.</summary>
    Task GetAllRecipe();
    /// <summary>Ends with ALL_SUCCESS and the <see cref="CraftResponse"/>; the inventory is loaded after that.</summary>
    Task CraftItem(int recipe_id, int amount);
}
