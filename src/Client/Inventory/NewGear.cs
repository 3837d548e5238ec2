using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Something that a fighter has just got.</summary>
/// <param name="Gain">What it brings, in a few words.</param>
/// <param name="IsFelt">Whether the next fight shows the difference.</param>
/// <param name="Before">What they had in the same place. It is in the bag now.</param>
sealed record NewGear(Item Item, string Gain, bool IsFelt, Item? Before);
