namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// Remembers players whose searches led to no fight. After some time such a player is matched with nobody, so the game's next search ends with bots,
/// however many accounts let the player down.
/// </summary>
sealed class VainSearches(TimeProvider time)
{
    static readonly TimeSpan Longest = TimeSpan.FromSeconds(20);

    /// <summary>The longest pause between two searches that belong together. The game shows a result between them.</summary>
    static readonly TimeSpan ShortPause = TimeSpan.FromSeconds(30);

    /// <summary>How long a search is remembered: long enough for another match without a fight.</summary>
    static readonly TimeSpan Memory = TimeSpan.FromMinutes(5);

    /// <summary>The searches by player, so that a new connection changes nothing.</summary>
    readonly Dictionary<int, (DateTimeOffset Began, DateTimeOffset Ended)> _known = [];
    readonly Queue<(int Player, DateTimeOffset Ended)> _oldest = [];

    /// <summary>A search has led to no fight.</summary>
    /// <param name="began">When it began.</param>
    /// <param name="ended">When the match was over.</param>
    public void Add(int player, DateTimeOffset began, DateTimeOffset ended)
    {
        while (_oldest.TryPeek(out var old) && time.GetUtcNow() - old.Ended > Memory)
        {
            _oldest.Dequeue();
            if (_known.TryGetValue(old.Player, out var search) && search.Ended == old.Ended) _known.Remove(old.Player);
        }
        _known[player] = (Find(player, began)?.Began ?? began, ended);
        _oldest.Enqueue((player, ended));
    }

    /// <summary>Whether the player has searched in vain for long enough.</summary>
    /// <param name="began">When the current search began.</param>
    public bool AreEnough(int player, DateTimeOffset began) => Find(player, began) is { } search && time.GetUtcNow() - search.Began >= Longest;

    (DateTimeOffset Began, DateTimeOffset Ended)? Find(int player, DateTimeOffset began) => _known.TryGetValue(player, out var search) && began - search.Ended <= ShortPause ? search : null;
}
