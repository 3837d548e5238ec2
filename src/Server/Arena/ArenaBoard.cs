namespace Dorvane.Server.Arena;

/// <summary>
/// Players and bots, the best first. All their pictures and teams are a lot to read and to hold for each who looks,
/// so on a shared server everybody sees the same board, which is about a second old.
/// </summary>
sealed class ArenaBoard(ServerOptions options, TimeProvider time)
{
    static readonly TimeSpan Age = TimeSpan.FromSeconds(1);

    sealed record Board(DateTimeOffset Time, List<Rival> Rivals);

    Board _last = new(default, []);

    /// <summary>They are shared: nobody writes into them.</summary>
    public List<Rival> Get(GameRequest request)
    {
        var (last, now) = (_last, time.GetUtcNow());
        // Everybody can come at once when the server has just started.
        if (options.IsAlone && last.Rivals.Count > 0 && now - last.Time < Age) return last.Rivals;
        // While this one reads, the others see the old one.
        _last = last with { Time = now };
        return (_last = new(now, [.. request.ReadBoard()])).Rivals;
    }
}
