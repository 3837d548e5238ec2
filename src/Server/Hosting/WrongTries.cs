namespace Dorvane.Server.Hosting;

/// <summary>Counts wrong tries, so that nobody finds a secret by guessing. A player who knows it and makes a slip or two hardly notices.</summary>
/// <param name="most">How many are allowed at first.</param>
/// <param name="memory">The time after which one more is allowed.</param>
/// <param name="time">The server's clock.</param>
/// <typeparam name="T">What the tries are counted by.</typeparam>
sealed class WrongTries<T>(int most, TimeSpan memory, TimeProvider time) where T : notnull
{
    readonly Lock _lock = new();

    /// <summary>When the last try of each is forgotten.</summary>
    readonly Dictionary<T, DateTimeOffset> _known = [];

    public bool AreTooMany(T who) => Count(who) >= most;

    /// <summary>Tries that aren't forgotten yet.</summary>
    public int Count(T who)
    {
        lock (_lock) return _known.TryGetValue(who, out var end) ? (int)Math.Ceiling(Math.Max(0, (end - time.GetUtcNow()) / memory)) : 0;
    }

    public void Add(T who)
    {
        lock (_lock)
        {
            var now = time.GetUtcNow();
            foreach (var (old, _) in _known.Where(one => one.Value <= now).ToList()) _known.Remove(old);
            _known[who] = _known.GetValueOrDefault(who, now) + memory;
        }
    }
}
