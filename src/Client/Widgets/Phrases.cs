namespace Dorvane.Client.Widgets;

/// <summary>Numbers and lists, as a sentence names them.</summary>
static class Phrases
{
    /// <summary>"1 level", "3 levels".</summary>
    /// <param name="many">For names that don't just get an s.</param>
    public static string Count(int number, string one, string? many = null) => $"{number} {(number == 1 ? one : many ?? one + "s")}";

    /// <summary>"Bishop, Juno and Slate".</summary>
    public static string List(IReadOnlyList<string> names, string and = "and") =>
        names.Count < 2 ? string.Concat(names) : $"{string.Join(", ", names.SkipLast(1))} {and} {names[^1]}";

    /// <summary>"Bishop, Juno and 3 more".</summary>
    public static string First(IReadOnlyList<string> names, int most) => List(names.Count > most ? [.. names.Take(most), $"{names.Count - most} more"] : names);
}
