using Dorvane.Rules.Tables;
using Dorvane.Server.Roster;

namespace Dorvane.Server.Settings;

/// <summary>Content that can change without a new version of the game.</summary>
static class ContentTable
{
    static readonly Dictionary<string, string> All = new()
    {
        ["normalMove-data.csv"] = Lineage.WriteMoves(),
        ["card-data.csv"] = Wardrobe.WriteCards(),
        ["part-data.csv"] = Wardrobe.WriteParts(),
        ["artifact-data-2.csv"] = Read("artifacts.csv"),
        ["stone-data-2.csv"] = Read("stones.csv"),
    };

    /// <summary>The content that players get from these tables. The server checks equipment and repeats battles with it.</summary>
    public static GameContent Content { get; } = GameContent.BuiltIn.WithMoves(All["normalMove-data.csv"]).WithCards(All["card-data.csv"])
        .WithCardMapper(All["part-data.csv"]).WithArtifacts(All["artifact-data-2.csv"]).WithStones(All["stone-data-2.csv"]);

    public static string? Find(string file) => All.GetValueOrDefault(file);

    static string Read(string name)
    {
        using var reader = new StreamReader(typeof(ContentTable).Assembly.GetManifestResourceStream("Data/" + name)!);
        return reader.ReadToEnd();
    }
}
