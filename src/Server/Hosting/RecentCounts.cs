namespace Dorvane.Server.Hosting;

/// <summary>Counts what each has done lately, such as wrong passwords, and forgets one after another.</summary>
/// <param name="most">Further ones aren't counted, so nobody has to wait for hours.</param>
/// <param name="memory">The time after which one is forgotten.</param>
/// <param name="time">The server's clock.</param>
/// <typeparam name="T">What is counted by.</typeparam>
sealed class RecentCounts<T>(int most, TimeSpan memory, TimeProvider time) where T : notnull
{
    readonly Lock _lock = new();

    /// <summary>When the last one of each is forgotten.</summary>
    readonly Dictionary<T, TimeSpan> _known = [];

    readonly long _began = time.GetTimestamp();

    /// <summary>Not the time of day: that can be set back by hours, and nothing would be forgotten until then.</summary>
    TimeSpan Now => time.GetElapsedTime(_began);

    /// <summary>Old entries are removed when there are so many: a search at each new one would take too long beside an attack.</summary>
    int _full = 1000;

    public bool AreTooMany(T who) => Count(who) >= most;

    /// <summary>Those that aren't forgotten yet.</summary>
    public int Count(T who)
    {
        lock (_lock) return _known.TryGetValue(who, out var end) ? (int)Math.Ceiling(Math.Max(0, (end - Now) / memory)) : 0;
    }

    public void Forget(T who)
    {
        lock (_lock) _known.Remove(who);
    }

    public void Add(T who)
    {
        if (AreTooMany(who)) return;
        lock (_lock)
        {
            var now = Now;
            if (_known.Count >= _full)
            {
                foreach (var (old, _) in _known.Where(one => one.Value <= now).ToList()) _known.Remove(old);
                _full = Math.Max(_full, 2 * _known.Count);
            }
            _known[who] = (_known.TryGetValue(who, out var end) && end > now ? end : now) + memory;
        }
    }
}
