namespace Dorvane.Client.Widgets;

/// <summary>Something about a fighter that has got better, or would.</summary>
/// <param name="Icon">Its name among the icons.</param>
/// <param name="Before">As players read it, like <paramref name="After"/>.</param>
/// <param name="From">The same as a number, like <paramref name="To"/>.</param>
public sealed record Gain(string Icon, string Name, string Before, string After, float From, float To);
