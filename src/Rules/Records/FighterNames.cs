namespace Dorvane.Rules.Records;

/// <summary>What fighters are called on the street.</summary>
public static class FighterNames
{
    // Many more than most players have fighters, so that each fighter of a player has its own name.
    static readonly string[] Names =
    [
        "Rook", "Anvil", "Sable", "Jinx", "Marrow", "Tilde", "Brick", "Vesper", "Kestrel", "Domino", "Ash", "Quill", "Havoc", "Lumen", "Onyx", "Pepper",
        "Ratchet", "Sparrow", "Tango", "Umber", "Viper", "Wick", "Yarrow", "Zephyr", "Bishop", "Cinder", "Dagger", "Echo", "Flint", "Gauge", "Hex", "Indigo",
        "Juno", "Knox", "Lynx", "Moxie", "Nova", "Otter", "Piston", "Rusty", "Slate", "Torch", "Velvet", "Wolf", "Axle", "Bramble", "Cobalt", "Drift",
        "Talon", "Basil", "Falcon", "Ginger", "Hazel", "Iris", "Jet", "Koda", "Lark", "Maple", "Nettle", "Opal", "Poppy", "Quartz", "Raven", "Saffron",
        "Thorn", "Willow", "Yuki", "Zinc", "Alto", "Birch", "Comet", "Dune", "Finch", "Jasper", "Lotus", "Magnet", "Nickel", "Orbit", "Pixel", "Tempo",
        "Vega", "Badger", "Clover", "Dusty", "Fable", "Gravel", "Heron", "Karma", "Lemon", "Mango", "Olive", "Panda", "Rascal", "Sorrel", "Tinker", "Waffle",
        "Biscuit", "Cricket", "Denim", "Felix", "Gizmo", "Hopper", "Marble", "Nutmeg", "Pickle", "Turbo", "Ziggy", "Cosmo", "Pebble", "Rumble", "Skipper", "Tulip",
        "Mocha", "Rowan", "Tully", "Acorn", "Cactus", "Muffin", "Pogo", "Quince", "Ruckus", "Thistle", "Wasabi", "Zest", "Bongo", "Fidget", "Latch", "Monty",
    ];

    public static string Of(int token_id) => Names[Math.Abs(token_id - 1001) % Names.Length];

    /// <summary>A name that none of the player's fighters has yet, unless all names are taken.</summary>
    public static string New(int token_id, IEnumerable<string> taken) =>
        Enumerable.Range(token_id, Names.Length).Select(Of).Except(taken, StringComparer.OrdinalIgnoreCase).FirstOrDefault(Of(token_id));
}
