using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Something that a fighter has just got.</summary>
/// <param name="Gain">What it brings, in a few words.</param>
/// <param name="IsFelt">Whether the next fight shows the difference.</param>
sealed record NewGear(Item Item, string Gain, bool IsFelt);
