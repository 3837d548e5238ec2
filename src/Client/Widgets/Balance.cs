using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Widgets;

/// <summary>An item that is shown as a balance instead of in the bag.</summary>
/// <param name="Use">What it is good for, and where it comes from.</param>
public sealed record Balance(string Icon, string Name, string Use)
{
    static readonly Dictionary<int, Balance> All = new()
    {
        [Item.Energy] = new("energy", "Energy", "Every battle costs some. You regain 1 point a minute."),
        [Item.Grit] = new("currency/0", "GRIT", "Trains your fighters. You earn some with every victory."),
        [Item.Qel] = new("currency/1", "QEL", "Buys market goods, new fighters and better equipment. Every victory brings some."),
        [Item.Dv] = new("currency/2", "DV", "Pays for levels 4 and up, and for the best market goods. Earned with first victories and quests."),
        [Item.Ruby] = new("ruby", "RUBY", "Pays for levels 4 and up, together with DV. Earned with first victories and quests, or bought in the market."),
    };

    /// <summary>Null for a thing in the bag.</summary>
    public static Balance? Of(int item) => All.GetValueOrDefault(item);

    public static bool Holds(Item thing) => All.ContainsKey(thing.item_id);

    /// <summary>What a currency is good for and where it comes from. Other things are only named.</summary>
    public static string Explain(string name) => All.Values.FirstOrDefault(balance => balance.Name == name) is { } known ? $"{name}: {known.Use}" : name;

    /// <summary>First its use, then the general description. Null for a thing in the bag.</summary>
    public static string? Explain(int item) => Of(item) is not { } balance ? null
        // The two words that describe GRIT would say nothing here.
        : item == Item.Grit ? balance.Use : $"{balance.Use}\n\n<color=quiet>{MasterItemData.Find(item)?.description}";
}
