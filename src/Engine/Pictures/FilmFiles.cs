using System.Buffers;
using System.IO.MemoryMappedFiles;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;
using SkiaSharp;
using BitOperations = System.Numerics.BitOperations;

namespace Dorvane.Engine.Pictures;

/// <summary>
/// Stores films in files, so that the next start doesn't have to draw them again. The files are memory-mapped: the system can free what isn't shown.
/// A damaged file is treated as missing.
/// </summary>
/// <param name="folder">Contains one folder per build.</param>
/// <param name="build">The build that draws the films. The files of other builds are deleted.</param>
/// <param name="room">The limit in bytes for all films together. The ones unused for longest are deleted first.</param>
public sealed class FilmFiles(string folder, string build, long room = 256 << 20)
{
    /// <summary>The length of the file's header: a checksum of all that follows, and the number of frames.</summary>
    const int Head = 2;

    /// <summary>The length of a frame's entry: its size, its origin, and the length of its pixel data.</summary>
    const int Entry = 5;

    readonly string _folder = Path.Combine(folder, build);
    readonly Lock _tidying = new();
    long? _used;

    /// <summary>Null if the film is missing or damaged.</summary>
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

    /// <summary>Writes a film to its file and returns the mapped version, which replaces it. Returns the film itself if it can't be written.</summary>
    public PackedPicture[] Keep(string name, PackedPicture[] film, PictureShelf shelf)
    {
        var file = FileOf(name);
        // Written under a temporary name of its own, so that the final file is never incomplete or written twice at once.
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

    /// <summary>Checks the whole file without keeping its content in memory.</summary>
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

    /// <summary>Maps the file. The system only reads a frame when it is shown for the first time.</summary>
    static PackedPicture[] Open(string file, PictureShelf shelf)
    {
        using var map = MemoryMappedFile.CreateFromFile(file, FileMode.Open, null, 0, MemoryMappedFileAccess.Read);
        var view = map.CreateViewAccessor(0, 0, MemoryMappedFileAccess.Read);
        // All frames share the mapping; the last one that is disposed closes it.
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

    /// <summary>The checksum starts with the name, so that a file under a wrong name counts as damaged.</summary>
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
            // The size of the existing files is unknown until the first film of this start is stored.
            var isFirst = _used is null;
            _used += size;
            if (_used <= room) return;
            if (isFirst)
                foreach (var other in new DirectoryInfo(folder).GetDirectories())
                    if (other.Name != build) Remove(() => other.Delete(recursive: true));
            // Delete a little more than necessary, so that the next films fit without tidying up. That includes old temporary files.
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
            // Some systems lock files that are in use. They are deleted another time.
        }
    }
}
