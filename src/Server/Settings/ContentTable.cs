using System.IO.Compression;
using System.Text;
using Dorvane.Rules.Tables;
using Dorvane.Server.Roster;

namespace Dorvane.Server.Settings;

/// <summary>Content that can change without a new version of the game.</summary>
static class ContentTable
{
    internal static readonly Dictionary<string, string> All = new()
    {
        ["normalMove-data.csv"] = Lineage.WriteMoves(),
        ["card-data.csv"] = Wardrobe.WriteCards(),
        ["part-data.csv"] = Wardrobe.WriteParts(),
        ["artifact-data-2.csv"] = Read("artifacts.csv"),
        ["stone-data-2.csv"] = Read("stones.csv"),
    };

    /// <summary>The content that players get from these tables. The server checks equipment and repeats battles with it.</summary>
    public static GameContent Content { get; } =
        GameContent.Tables.Aggregate(GameContent.BuiltIn, static (content, table) => table.Read(content, All[table.File]));

    static readonly Dictionary<string, byte[]> Packed = All.ToDictionary(static table => table.Key, static table => Pack(table.Value));

    /// <summary>A table packed with gzip; null for an unknown name.</summary>
    public static byte[]? FindPacked(string file) => Packed.GetValueOrDefault(file);

    static byte[] Pack(string table)
    {
        using var packed = new MemoryStream();
        using (var gzip = new GZipStream(packed, CompressionLevel.SmallestSize)) gzip.Write(Encoding.UTF8.GetBytes(table));
        return packed.ToArray();
    }

    static string Read(string name)
    {
        using var reader = new StreamReader(typeof(ContentTable).Assembly.GetManifestResourceStream("Data/" + name)!);
        return reader.ReadToEnd();
    }
}
