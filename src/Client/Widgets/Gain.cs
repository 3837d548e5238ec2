namespace Dorvane.Client.Widgets;

/// <summary>An improvement of a fighter, made or only possible.</summary>
/// <param name="Before">The old value as text, like <paramref name="After"/>.</param>
/// <param name="From">The old value as a number, like <paramref name="To"/>.</param>
public sealed record Gain(string Icon, string Name, string Before, string After, float From, float To);
