namespace Dorvane.Server.Arena.Relay;

/// <summary>What a line to the relay hasn't taken yet. Whoever doesn't read what it is sent is as good as gone.</summary>
sealed class Unread(TimeProvider time)
{
    /// <summary>In letters.</summary>
    const int Most = 1_000_000;

    /// <summary>Even a slow line has a moment now and then in which everything is read.</summary>
    static readonly TimeSpan Longest = TimeSpan.FromSeconds(30);

    readonly Lock _door = new();
    int _letters;
    DateTimeOffset _since;

    /// <summary>False when it is too much, or has been too long.</summary>
    public bool TryAdd(int letters)
    {
        lock (_door)
        {
            if (_letters == 0) _since = time.GetUtcNow();
            _letters += letters;
            return _letters <= Most && time.GetUtcNow() - _since <= Longest;
        }
    }

    public void Remove(int letters)
    {
        lock (_door) _letters -= letters;
    }
}
