using System.Globalization;

namespace Dorvane.Rules.Tables;

/// <summary>
/// One row of a content table. Every comma separates two cells. A missing or unreadable cell gets its default,
/// so that one bad row never affects the others.
/// </summary>
sealed class CsvRow(string line)
{
    readonly string[] _cells = line.Split(',');

    /// <summary>All rows below the headings.</summary>
    public static IEnumerable<CsvRow> Read(string text) => text.Split('\n').Skip(1).Where(line => !string.IsNullOrWhiteSpace(line)).Select(line => new CsvRow(line));

    public string this[int column] => column < _cells.Length ? _cells[column].Trim() : "";

    /// <summary>Whether the row has so many cells, and a number or nothing in these. Otherwise it was cut off or written by mistake.</summary>
    public bool IsWhole(int length, params ReadOnlySpan<int> numbers)
    {
        foreach (var column in numbers)
            if (this[column].Length > 0 && !int.TryParse(this[column], CultureInfo.InvariantCulture, out _)) return false;
        return _cells.Length >= length;
    }

    /// <summary>The first cells as text.</summary>
    public string[] Cells(int count) => [.. Enumerable.Range(0, count).Select(column => this[column])];

    public int Int(int column, int otherwise = 0) => int.TryParse(this[column], CultureInfo.InvariantCulture, out var number) ? number : otherwise;
    public float Float(int column) => float.TryParse(this[column], CultureInfo.InvariantCulture, out var number) ? number : 0;

    public T Enum<T>(int column, T otherwise = default, bool ignoreCase = true) where T : struct, Enum =>
        System.Enum.TryParse<T>(this[column], ignoreCase, out var value) && System.Enum.IsDefined(value) ? value : otherwise;
}
