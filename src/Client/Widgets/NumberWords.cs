namespace Dorvane.Client.Widgets;

static class NumberWords
{
    /// <summary>"1 level", "3 levels".</summary>
    /// <param name="many">For names that don't just get an s.</param>
    public static string Count(int number, string one, string? many = null) => $"{number} {(number == 1 ? one : many ?? one + "s")}";
}
