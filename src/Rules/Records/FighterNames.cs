namespace Dorvane.Rules.Records;

/// <summary>What fighters are called on the street.</summary>
public static class FighterNames
{
    static readonly string[] Names =
    [
        "Rook", "Anvil", "Sable", "Jinx", "Marrow", "Tilde", "Brick", "Vesper", "Kestrel", "Domino", "Ash", "Quill", "Havoc", "Lumen", "Onyx", "Pepper",
        "Ratchet", "Sparrow", "Tango", "Umber", "Viper", "Wick", "Yarrow", "Zephyr", "Bishop", "Cinder", "Dagger", "Echo", "Flint", "Gauge", "Hex", "Indigo",
        "Juno", "Knox", "Lynx", "Moxie", "Nova", "Otter", "Piston", "Rusty", "Slate", "Torch", "Velvet", "Wolf", "Axle", "Bramble", "Cobalt", "Drift",
    ];

    /// <summary>Whether one of the four fighters that every player starts with has this name.</summary>
    public static bool IsFounder(string name) => Names.Take(Team.Size).Contains(name, StringComparer.OrdinalIgnoreCase);

    public static string Of(int token_id) => Names[Math.Abs(token_id - 1001) % Names.Length];

    /// <summary>A name that none of the player's fighters has yet, unless all names are taken.</summary>
    public static string New(int token_id, IEnumerable<string> taken) =>
        Enumerable.Range(token_id, Names.Length).Select(Of).Except(taken, StringComparer.OrdinalIgnoreCase).FirstOrDefault(Of(token_id));
}
