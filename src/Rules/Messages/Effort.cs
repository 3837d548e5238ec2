using System.Buffers.Binary;
using System.Globalization;
using System.Numerics;
using System.Security.Cryptography;
using System.Text;

namespace Dorvane.Rules.Messages;

/// <summary>
/// Work that a computer can show to have done for a new player. A server asks for it where very many have come from one address:
/// whoever makes them by the thousand keeps his own computer busy for hours, and his neighbours wait for a few seconds.
/// </summary>
public static class Effort
{
    /// <summary>The least that a server asks for, and what a game tries at most: a moment, and half a minute.</summary>
    public const int Least = 20, Most = 28;

    /// <param name="key">By which the player signs in.</param>
    /// <param name="found">By <see cref="Find"/>.</param>
    /// <returns>How hard it was to find. Each step takes twice as many tries.</returns>
    public static int Measure(string key, string? found) => long.TryParse(found, out var number) ? Measure(Begin(key), number) : 0;

    /// <summary>Takes all processors for a while.</summary>
    public static string Find(string key, int steps)
    {
        var (found, threads) = (0L, Environment.ProcessorCount);
        Parallel.For(0, threads, (thread, others) =>
        {
            var text = Begin(key);
            for (long next = 1 + thread; !others.IsStopped; next += threads)
                if (Measure(text, next) >= steps)
                {
                    Interlocked.Exchange(ref found, next);
                    others.Stop();
                }
        });
        return found.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>With room for a number.</summary>
    static byte[] Begin(string key) => [.. SHA256.HashData(Encoding.UTF8.GetBytes(key)), .. new byte[sizeof(long)]];

    static int Measure(byte[] text, long number)
    {
        Span<byte> hash = stackalloc byte[SHA256.HashSizeInBytes];
        BinaryPrimitives.WriteInt64BigEndian(text.AsSpan(SHA256.HashSizeInBytes), number);
        SHA256.HashData(text, hash);
        return BitOperations.LeadingZeroCount(BinaryPrimitives.ReadUInt64BigEndian(hash));
    }
}
