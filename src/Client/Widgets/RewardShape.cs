namespace Dorvane.Client.Widgets;

/// <summary>How a reward of a battle is shown.</summary>
public enum RewardShape
{
    /// <summary>With its name below. Pointing at it tells what it is good for.</summary>
    Tile,

    /// <summary>A small tile, below a <see cref="Poster"/>.</summary>
    Small,

    /// <summary>With what it is good for beside it.</summary>
    Line,

    /// <summary>As large as there is room, for what the player is about to use.</summary>
    Poster,
}
