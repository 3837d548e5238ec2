namespace Dorvane.Rules.Time;

/// <summary>A seeded source of random numbers. All chance in a battle comes from it, so the same seed and choices give the same battle on every machine.</summary>
public sealed class Dice(ulong seed)
{
    ulong _state = seed;

    /// <summary>Always draws the middle of the range, so that a chance of more than half succeeds.</summary>
    bool _isEven;

    /// <summary>A dice without any luck.</summary>
    public static Dice Even => new(0) { _isEven = true };

    /// <summary>A copy that will draw the same numbers.</summary>
    public Dice Copy() => new(_state) { _isEven = _isEven };

    /// <summary>A whole number from <paramref name="from"/> up to, not including, <paramref name="to"/>. Equal or crossed bounds give <paramref name="from"/>.</summary>
    public int Next(int from, int to)
    {
        if (to <= from) return from;
        var range = (ulong)((long)to - from);
        return (int)(from + (long)(((Next() >> 32) * range) >> 32));
    }

    /// <summary>A fraction from 0 to 1, both included.</summary>
    public float NextFloat() => (Next() >> 40) / (float)((1 << 24) - 1);

    public T Pick<T>(IReadOnlyList<T> items) => items[Next(0, items.Count)];

    /// <summary>Picks an item by chance, independent of the order. If items are added or removed, the same draw mostly still picks the same one.</summary>
    /// <param name="number">Tells the items apart.</param>
    public T PickSteadily<T>(IEnumerable<T> items, Func<T, int> number)
    {
        var draw = Next();
        return items.MinBy(item => Mix(draw + (ulong)number(item)))!;
    }

    /// <summary>A dice of its own. This one goes on the same, however often that is used.</summary>
    public Dice Fork() => new(Next());

    /// <summary>Draws without a trace: the next draw is the same as without this call.</summary>
    public T Peek<T>(Func<T> draw)
    {
        var state = _state;
        var drawn = draw();
        _state = state;
        return drawn;
    }

    ulong Next() => _isEven ? 1ul << 63 : Mix(_state += 0x9E3779B97F4A7C15);

    /// <summary>SplitMix64: small, fast, and the same on every machine.</summary>
    static ulong Mix(ulong z)
    {
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }
}
