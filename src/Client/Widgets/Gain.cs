namespace Dorvane.Client.Widgets;

/// <summary>An improvement of a fighter, made or only possible.</summary>
/// <param name="Before">The old value as text, like <paramref name="After"/>.</param>
/// <param name="From">The old value as a number, like <paramref name="To"/>.</param>
public sealed record Gain(string Icon, string Name, string Before, string After, float From, float To)
{
    const float FeltGrowth = 1.1f, FeltPoints = 5;

    /// <summary>The value is a percentage.</summary>
    public bool IsShare { get; init; }

    /// <summary>The player doesn't notice a gain up to this amount, even if it is a large share of the old value.</summary>
    public float Trifle { get; init; }

    /// <summary>The player notices it in a fight. Everything else is only worth a line.</summary>
    public bool IsFelt => IsShare ? To - From >= FeltPoints : IsMore(From, To) && To - From > Trifle;

    /// <summary>A number has grown so much that the player notices it.</summary>
    public static bool IsMore(float from, float to) => to > FeltGrowth * from;

    /// <summary>Several gains in one line.</summary>
    public static string Tell(IEnumerable<Gain> gains) => string.Join("   ", gains.Select(static gain => $"{gain.Name} {gain.Before} › <color=good>{gain.After}</color>"));
}
