using System.Security.Cryptography;
using Dorvane.Rules.Time;

namespace Dorvane.Server.Hosting;

/// <summary>The random numbers for recruits, finds and battles. They can't be foreseen, except in tests that give a seed.</summary>
sealed class Luck(ulong? seed = null)
{
    readonly Dice? _dice = seed is { } given ? new(given) : null;

    /// <summary>A number from 0 up to, but not including, <paramref name="count"/>.</summary>
    public int Below(int count)
    {
        if (_dice is null) return RandomNumberGenerator.GetInt32(count);
        lock (_dice) return _dice.Next(0, count);
    }

    /// <summary>62 random bits. The highest one of a positive number stays free, because each START AGAIN adds 1 to the seed.</summary>
    public long SeedOfBattle() => (long)Below(int.MaxValue) << 31 | (long)Below(int.MaxValue);

    public T Pick<T>(IReadOnlyList<T> choices) => choices[Below(choices.Count)];

    public void Shuffle<T>(T[] things)
    {
        for (var left = things.Length; left > 1; left--)
        {
            var drawn = Below(left);
            (things[left - 1], things[drawn]) = (things[drawn], things[left - 1]);
        }
    }
}
