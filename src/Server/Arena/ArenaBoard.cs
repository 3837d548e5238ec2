namespace Dorvane.Server.Arena;

/// <summary>
/// The arena's leaderboard of players and bots. With all pictures and teams it is too large to read for each request,
/// so on a shared server everybody gets the same one, which is about a second old.
/// </summary>
sealed class ArenaBoard(ServerOptions options, TimeProvider time)
{
    static readonly TimeSpan Age = TimeSpan.FromSeconds(1);

    sealed record Board(DateTimeOffset Time, List<Rival> Rivals);

    Board _last = new(default, []);

    /// <summary>Shared between requests, so the entries mustn't be changed.</summary>
    public List<Rival> Get(GameRequest request)
    {
        var (last, now) = (_last, time.GetUtcNow());
        // The first board is empty while the first request still reads: others that come at the same time read one too.
        // If the clock was set back, the last board is from the future, and as old as any other.
        if (options.IsShared && last.Rivals.Count > 0 && (now - last.Time).Duration() < Age) return last.Rivals;
        // While this request reads, others get the old board.
        _last = last with { Time = now };
        return (_last = new(now, [.. request.ReadBoard()])).Rivals;
    }
}
