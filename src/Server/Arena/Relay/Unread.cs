namespace Dorvane.Server.Arena.Relay;

/// <summary>Counts what a client of the relay hasn't read yet. A client that has stopped reading is treated as gone.</summary>
sealed class Unread(TimeProvider time)
{
    /// <summary>In letters.</summary>
    const int Most = 1_000_000;

    /// <summary>Even a slow client has read everything now and then.</summary>
    static readonly TimeSpan Longest = TimeSpan.FromSeconds(30);

    readonly Lock _lock = new();
    int _letters;
    DateTimeOffset _since;

    /// <summary>False when too much is unread, or has been for too long.</summary>
    public bool TryAdd(int letters)
    {
        lock (_lock)
        {
            if (_letters == 0) _since = time.GetUtcNow();
            _letters += letters;
            return _letters <= Most && time.GetUtcNow() - _since <= Longest;
        }
    }

    public void Remove(int letters)
    {
        lock (_lock) _letters -= letters;
    }
}
