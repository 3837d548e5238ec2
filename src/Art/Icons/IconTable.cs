namespace Dorvane.Art.Icons;

/// <summary>Tables that came into the build as they are: some of the icons' own, and those of the game that icons follow from.</summary>
static class IconTable
{
    /// <summary>The rows of a table, each a cell by its column's name. A cell that a row lacks is empty.</summary>
    public static IEnumerable<Func<string, string>> Rows(string name)
    {
        using var reader = new StreamReader(typeof(IconTable).Assembly.GetManifestResourceStream("Icons/" + name)!);
        var columns = reader.ReadLine()!.Split('\t');
        while (reader.ReadLine() is { } line)
        {
            var cells = line.Split('\t');
            if (line.Length > 0) yield return column => Array.IndexOf(columns, column) is var at && at < cells.Length ? cells[at] : "";
        }
    }
}
