using System.Buffers.Binary;
using System.Globalization;
using System.Numerics;
using System.Security.Cryptography;
using System.Text;

namespace Dorvane.Rules.Messages;

/// <summary>
/// Proof of work for new accounts. The server asks for it when very many accounts come from one address:
/// creating thousands of them then takes a computer hours, while other players at that address wait for a few seconds.
/// </summary>
public static class Effort
{
    /// <summary>The lowest difficulty that a server asks for, and the highest that a client accepts: a moment, and half a minute of work.</summary>
    public const int Least = 20, Most = 28;

    /// <param name="key">See <see cref="TokenLoginRequest.GetEffortKey"/>; with a password, the user name.</param>
    /// <param name="found">The result of <see cref="Find"/>.</param>
    /// <returns>The difficulty that was reached. Each step takes twice as many tries.</returns>
    public static int Measure(string key, string? found) => long.TryParse(found, out var number) ? Measure(Begin(key), number) : 0;

    /// <summary>Keeps all processors busy for a while.</summary>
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

    /// <summary>The hash of the key, with room for a number.</summary>
    static byte[] Begin(string key) => [.. SHA256.HashData(Encoding.UTF8.GetBytes(key)), .. new byte[sizeof(long)]];

    static int Measure(byte[] text, long number)
    {
        Span<byte> hash = stackalloc byte[SHA256.HashSizeInBytes];
        BinaryPrimitives.WriteInt64BigEndian(text.AsSpan(SHA256.HashSizeInBytes), number);
        SHA256.HashData(text, hash);
        return BitOperations.LeadingZeroCount(BinaryPrimitives.ReadUInt64BigEndian(hash));
    }
}
