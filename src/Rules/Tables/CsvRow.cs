using System.Globalization;

namespace Dorvane.Rules.Tables;

/// <summary>
/// One line of a content table. A comma always parts two cells; a cell that is missing or can't be read takes its default,
/// so one bad line never costs the others.
/// </summary>
sealed class CsvRow(string line)
{
    readonly string[] _cells = line.Split(',');

    /// <summary>The lines under the headings.</summary>
    public static IEnumerable<CsvRow> Read(string text) => text.Split('\n').Skip(1).Where(line => !string.IsNullOrWhiteSpace(line)).Select(line => new CsvRow(line));

    public string this[int column] => column < _cells.Length ? _cells[column].Trim() : "";

    /// <summary>All cells as they stand.</summary>
    public string[] Cells(int count) => [.. Enumerable.Range(0, count).Select(column => this[column])];

    public int Int(int column, int otherwise = 0) => int.TryParse(this[column], CultureInfo.InvariantCulture, out var number) ? number : otherwise;
    public float Float(int column) => float.TryParse(this[column], CultureInfo.InvariantCulture, out var number) ? number : 0;

    public T Enum<T>(int column, T otherwise = default, bool ignoreCase = true) where T : struct, Enum =>
        System.Enum.TryParse<T>(this[column], ignoreCase, out var value) && System.Enum.IsDefined(value) ? value : otherwise;
}
