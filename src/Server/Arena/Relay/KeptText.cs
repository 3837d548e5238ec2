using System.IO.Compression;
using System.Text;

namespace Dorvane.Server.Arena.Relay;

/// <summary>A compressed text, for messages that may be needed again. Takes a fifth of the memory, and a few microseconds to pack or unpack.</summary>
sealed class KeptText
{
    const int Quality = 2, Window = 16;

    readonly byte[] _packed;
    readonly int _length;

    public KeptText(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        _length = bytes.Length;
        var packed = new byte[BrotliEncoder.GetMaxCompressedLength(_length)];
        BrotliEncoder.TryCompress(bytes, packed, out var length, Quality, Window);
        _packed = packed[..length];
    }

    public override string ToString()
    {
        var bytes = new byte[_length];
        BrotliDecoder.TryDecompress(_packed, bytes, out _);
        return Encoding.UTF8.GetString(bytes);
    }
}
