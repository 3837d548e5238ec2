namespace Dorvane.Server.Hosting;

/// <summary>Counts what was tried in vain, so that nobody finds a secret by trying. Whoever knows it and makes a slip or two hardly notices.</summary>
/// <param name="most">So many are allowed at first.</param>
/// <param name="memory">After this time one more is.</param>
/// <param name="time">The server's clock.</param>
/// <typeparam name="T">By what they are counted.</typeparam>
sealed class WrongTries<T>(int most, TimeSpan memory, TimeProvider time) where T : notnull
{
    readonly Lock _door = new();

    /// <summary>When the last one is forgotten.</summary>
    readonly Dictionary<T, DateTimeOffset> _known = [];

    public bool AreTooMany(T who) => Count(who) >= most;

    /// <summary>Those that aren't forgotten yet.</summary>
    public int Count(T who)
    {
        lock (_door) return _known.TryGetValue(who, out var end) ? (int)Math.Ceiling(Math.Max(0, (end - time.GetUtcNow()) / memory)) : 0;
    }

    public void Add(T who)
    {
        lock (_door)
        {
            var now = time.GetUtcNow();
            foreach (var (old, _) in _known.Where(one => one.Value <= now).ToList()) _known.Remove(old);
            _known[who] = _known.GetValueOrDefault(who, now) + memory;
        }
    }
}
