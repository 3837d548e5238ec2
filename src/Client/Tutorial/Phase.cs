namespace Dorvane.Client.Tutorial;

/// <summary>Where the lesson is: how far the fight has come, and whether a page is still to be done or the next one to come.</summary>
public enum Phase
{
    /// <summary>The fight runs to its first turn before anybody sees it.</summary>
    Unseen,

    /// <summary>The curtain opens on an attack that the player doesn't choose.</summary>
    Opening,

    /// <summary>Whoever has struck greets the player.</summary>
    Meeting,

    /// <summary>The player has read a page, or still does, and acts until it is done.</summary>
    Page,

    /// <summary>All are glad about the attack that was guided.</summary>
    Cheering,

    /// <summary>The page is done, and the next one comes with the player's next turn.</summary>
    Done,

    /// <summary>Everything has been explained, so the last round begins with the player's next turn. Until then, whoever falls gets up for it.</summary>
    Explained,
    LastRound,

    /// <summary>All bow to each other.</summary>
    Parting,

    /// <summary>The practice has ended, and the next page comes at once.</summary>
    Parted,

    /// <summary>There is nothing left to do but to read.</summary>
    Reading,

    /// <summary>The opponents make room for the real battle.</summary>
    Leaving,
    Left,

    /// <summary>The real battle is shown, with the last words.</summary>
    InEarnest,

    /// <summary>The player has struck there, and is about to hear when the ultimate will be his.</summary>
    Struck,
    Over,
}
