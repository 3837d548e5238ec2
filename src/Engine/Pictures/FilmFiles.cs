using System.Buffers;
using System.IO.MemoryMappedFiles;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using SkiaSharp;
using BitOperations = System.Numerics.BitOperations;

namespace Dorvane.Engine.Pictures;

/// <summary>
/// Films in files, for the next time that somebody wants to see them. They are read where they lie, so the system can take back the memory of whatever isn't shown.
/// A file that is damaged in any way counts as none.
/// </summary>
/// <param name="folder">Holds a folder for each build.</param>
/// <param name="build">Who draws the films. What another build has left goes.</param>
/// <param name="room">Bytes that they may take together. Those that nobody has asked for longest make room for others.</param>
public sealed class FilmFiles(string folder, string build, long room = 256 << 20)
{
    /// <summary>Numbers before the moments: the sum of all that follows, and how many moments there are.</summary>
    const int Head = 2;

    /// <summary>Numbers for each moment: its size, its origin, and how many numbers hold its pixels.</summary>
    const int Entry = 5;

    readonly string _folder = Path.Combine(folder, build);
    readonly Lock _tidying = new();
    long? _used;

    /// <summary>Null when the film isn't here, or not as it was kept.</summary>
    public PackedPicture[]? Find(string name, PictureShelf shelf)
    {
        var file = FileOf(name);
        if (!File.Exists(file)) return null;
        try
        {
            if (!IsWhole(file, name)) return null;
            File.SetLastWriteTimeUtc(file, DateTime.UtcNow);
            return Open(file, shelf);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Writes a film down. What comes back takes its place; it is the same film where nothing can be written.</summary>
    public PackedPicture[] Keep(string name, PackedPicture[] film, PictureShelf shelf)
    {
        var file = FileOf(name);
        // Never half a film under the final name, and never two who write the same file.
        var part = $"{file}.{Guid.NewGuid():N}";
        try
        {
            Directory.CreateDirectory(_folder);
            Write(part, name, film);
            File.Move(part, file, overwrite: true);
            MakeRoom(new FileInfo(file).Length);
            var kept = Open(file, shelf);
            foreach (var moment in film) moment.Dispose();
            return kept;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Remove(() => File.Delete(part));
            return film;
        }
    }

    string FileOf(string name) => Path.Combine(_folder, Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(name))));

    static void Write(string file, string name, PackedPicture[] film)
    {
        var index = new uint[Head + film.Length * Entry];
        index[1] = (uint)film.Length;
        foreach (var (number, moment) in film.Index())
        {
            var entry = index.AsSpan(Head + number * Entry, Entry);
            (entry[0], entry[1], entry[4]) = ((uint)moment.Width, (uint)moment.Height, (uint)moment.Packed.Length);
            (entry[2], entry[3]) = (BitConverter.SingleToUInt32Bits(moment.Origin.X), BitConverter.SingleToUInt32Bits(moment.Origin.Y));
        }
        index[0] = Sum(index.AsSpan(1), Start(name));
        foreach (var moment in film) index[0] = Sum(moment.Packed, index[0]);
        using var stream = File.Create(file);
        stream.Write(MemoryMarshal.AsBytes(index.AsSpan()));
        foreach (var moment in film) stream.Write(MemoryMarshal.AsBytes(moment.Packed));
    }

    /// <summary>Reads all of it once, and keeps nothing of that in the game's own memory.</summary>
    static bool IsWhole(string file, string name)
    {
        using var handle = File.OpenHandle(file, options: FileOptions.SequentialScan);
        var length = RandomAccess.GetLength(handle);
        if (length < Head * sizeof(uint) || length % sizeof(uint) != 0) return false;
        var part = ArrayPool<uint>.Shared.Rent(1 << 14);
        try
        {
            var (expected, sum) = (0u, Start(name));
            for (long at = 0; at < length;)
            {
                var bytes = MemoryMarshal.AsBytes(part.AsSpan())[..(int)Math.Min(part.Length * sizeof(uint), length - at)];
                if (RandomAccess.Read(handle, bytes, at) != bytes.Length) return false;
                var numbers = MemoryMarshal.Cast<byte, uint>(bytes);
                if (at == 0)
                {
                    expected = numbers[0];
                    numbers = numbers[1..];
                }
                sum = Sum(numbers, sum);
                at += bytes.Length;
            }
            return sum == expected;
        }
        finally
        {
            ArrayPool<uint>.Shared.Return(part);
        }
    }

    /// <summary>The system reads a moment when it is shown for the first time.</summary>
    static PackedPicture[] Open(string file, PictureShelf shelf)
    {
        using var map = MemoryMappedFile.CreateFromFile(file, FileMode.Open, null, 0, MemoryMappedFileAccess.Read);
        var view = map.CreateViewAccessor(0, 0, MemoryMappedFileAccess.Read);
        // The moments share it, and the last one to go closes it.
        using var all = SKData.Create(view.SafeMemoryMappedViewHandle.DangerousGetHandle(), (int)new FileInfo(file).Length, (_, _) => view.Dispose());
        var numbers = MemoryMarshal.Cast<byte, uint>(all.AsSpan());
        var film = new PackedPicture[numbers[1]];
        var start = Head + film.Length * Entry;
        for (var i = 0; i < film.Length; i++)
        {
            var entry = numbers.Slice(Head + i * Entry, Entry);
            var origin = new Vector2(BitConverter.UInt32BitsToSingle(entry[2]), BitConverter.UInt32BitsToSingle(entry[3]));
            film[i] = new(shelf, (int)entry[0], (int)entry[1], origin, all.Subset((ulong)start * sizeof(uint), entry[4] * sizeof(uint)));
            start += (int)entry[4];
        }
        return film;
    }

    /// <summary>A film under another's name is as wrong as a damaged one.</summary>
    static uint Start(string name) => name.Aggregate(0u, static (sum, letter) => BitOperations.Crc32C(sum, letter));

    static uint Sum(ReadOnlySpan<uint> numbers, uint sum)
    {
        foreach (var number in numbers) sum = BitOperations.Crc32C(sum, number);
        return sum;
    }

    void MakeRoom(long size)
    {
        lock (_tidying)
        {
            // Before the first film of this start nobody knows how much there is.
            var isFirst = _used is null;
            _used += size;
            if (_used <= room) return;
            if (isFirst)
                foreach (var other in new DirectoryInfo(folder).GetDirectories())
                    if (other.Name != build) Remove(() => other.Delete(recursive: true));
            // The next ones shouldn't have to tidy up again. Half written files are as old as the others.
            var (limit, left) = (room * 7 / 8, 0L);
            foreach (var file in new DirectoryInfo(_folder).GetFiles().OrderByDescending(static file => file.LastWriteTimeUtc))
                if (left + file.Length <= limit) left += file.Length;
                else Remove(file.Delete);
            _used = left;
        }
    }

    static void Remove(Action delete)
    {
        try
        {
            delete();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            // Some systems keep what is still shown. It goes another time.
        }
    }
}
