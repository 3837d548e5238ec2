using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Widgets;

/// <summary>Names items, and tells in a few words what they are good for.</summary>
public static class ItemWords
{
    /// <summary>The use of a <see cref="Item.IsMaterial"/>.</summary>
    public static string TellCrafting(Item material) => material.IsBlueprint ? "For crafting clothes to sell." : "For crafting new gear.";

    /// <summary>What an item is good for, in a few words: its effect, or else the use of its kind.</summary>
    public static string TellUseBriefly(GameHost game, Item item)
    {
        if (ItemWindow.TellEffect(game, item) is { Length: > 0 } effect) return effect;
        return TellCurrency(game, item.item_id) ?? Balance.Of(item.item_id)?.Use ?? TellKind(game, item);
    }

    /// <summary>The name of a reward, and what it is good for. With a currency, also where it comes from.</summary>
    public static string Explain(GameHost game, Item item) => $"{NameOf(item)}: {Balance.Of(item.item_id)?.Use ?? TellUseBriefly(game, item)}";

    /// <summary>"300 QEL", "Energy Drink x2".</summary>
    public static string Count(Item item)
    {
        if (item.amount is not > 1) return NameOf(item);
        return Balance.Holds(item) ? $"{item.amount:N0} {NameOf(item)}" : $"{item.item_name} x{item.amount:N0}";
    }

    /// <summary>The short name of a currency, or else that of the item.</summary>
    public static string NameOf(Item item) => Balance.Of(item.item_id)?.Name ?? item.item_name;

    /// <summary>What a currency is good for now, or null for anything else.</summary>
    public static string? TellCurrency(GameHost game, int id) => id switch
    {
        Item.Grit => "Trains fighters in the GYM.",
        Item.Dv => IsTrained(game) ? "Buys the best goods in the market." : "Trains fighters past level 3, with rubies.",
        Item.Qel => "Buys goods and new fighters.",
        Item.Ruby => "Trains fighters past level 3, with DV.",
        _ => null,
    };

    /// <summary>What all items of a kind are good for.</summary>
    public static string TellKind(GameHost game, Item item) => TellCurrency(game, item.item_id) ?? item switch
    {
        { item_id: Item.SkipPass } => "Claims rewards without a fight.",
        { item_id: Item.RandomFighter or Item.ArenaFighter } => "A new fighter for your club.",
        { IsBox: true } => "Full of surprises.",
        { IsEnergy: true } or { IsBoost: true } => MasterItemData.Find(item.item_id)?.description ?? "",
        { IsArtifact: true } or { IsStone: true } => "Put it on a fighter.",
        { IsCombatItem: true } => "Give it to a fighter.",
        { IsClothes: true } => "Upgrade it, and sell it for more.",
        _ => TellCrafting(item),
    };

    /// <summary>The team has the highest level, so it needs nothing more for the next one.</summary>
    static bool IsTrained(GameHost game) => game.Backend.Teams.GetMembers().All(static fighter => fighter.level >= Fighter.HighestLevel);
}
