using Dorvane.Client.Guidance;

namespace Dorvane.Client.Arena;

/// <summary>What the next victories in the arena are good for.</summary>
static class ArenaOutlook
{
    /// <summary>"2 victories: Gold I brings an epic fighter". Empty in the highest rank.</summary>
    public static string Tell(GameHost game) => Goal.OfArena(game) is { Left.Length: > 0 } next ? $"{next.Left}: <color=gold>{next.Name}</color> {next.Text}" : "";
}
