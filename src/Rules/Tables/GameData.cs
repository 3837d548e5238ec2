using System.Globalization;
using System.Reflection;

namespace Dorvane.Rules.Tables;

/// <summary>Reads the built-in tables: one row per line, with the names of the columns in the first line.</summary>
public static class GameData
{
    public static IEnumerable<Row> Rows(string file) => Rows(typeof(GameData).Assembly, file);

    /// <summary>Reads a table of another assembly.</summary>
    public static IEnumerable<Row> Rows(Assembly owner, string file)
    {
        using var reader = new StreamReader(owner.GetManifestResourceStream("Data/" + file) ?? throw new FileNotFoundException($"The game has no table {file}."));
        var columns = new Dictionary<string, int>();
        foreach (var name in reader.ReadLine()!.Split('\t')) columns.Add(name, columns.Count);
        while (reader.ReadLine() is { } line)
            if (line.Length > 0) yield return new Row(columns, line.Split('\t'));
    }
}

/// <summary>One row of a table. Missing cells are empty.</summary>
public sealed class Row(Dictionary<string, int> columns, string[] cells)
{
    public string this[string column] => columns[column] is var at && at < cells.Length ? cells[at] : "";

    /// <summary>An empty row of the same table.</summary>
    public Row Blank => new(columns, []);

    public int Int(string column) => this[column] is { Length: > 0 } text ? int.Parse(text, CultureInfo.InvariantCulture) : 0;
    public float Float(string column) => this[column] is { Length: > 0 } text ? float.Parse(text, CultureInfo.InvariantCulture) : 0;
    public T Enum<T>(string column) where T : struct, Enum => this[column] is { Length: > 0 } text ? System.Enum.Parse<T>(text) : default;

    /// <summary>The words of a cell, separated by spaces.</summary>
    public string[] Words(string column) => this[column].Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>The items in a cell with their amounts, by the ids in <see cref="MasterItemData"/>.</summary>
    public (int Item, int Amount)[] Things(string column) =>
        [.. Pairs(column).Select(static pair => (int.Parse(pair.Name, CultureInfo.InvariantCulture), (int)pair.Value))];

    /// <summary>The name:number pairs in a cell.</summary>
    public (string Name, float Value)[] Pairs(string column) =>
        [.. Words(column).Select(pair => pair.Split(':')).Select(pair => (pair[0], float.Parse(pair[1], CultureInfo.InvariantCulture)))];
}
