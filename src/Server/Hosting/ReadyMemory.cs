using System.Buffers;
using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Microsoft.AspNetCore.Connections;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Memory for what arrives on connections, in blocks. It is there from the start, because thousands of connections can need a block in the same instant:
/// to create them only then, and to collect the garbage that follows, would hold up everybody for a fifth of a second.
/// .NET's own memory for connections keeps only a few blocks.
/// </summary>
sealed class ReadyMemory : MemoryPool<byte>, IMemoryPoolFactory<byte>
{
    /// <summary>In bytes, as Kestrel expects.</summary>
    const int Length = 4096;

    readonly ConcurrentQueue<Block> _free = [];

    /// <param name="count">One for each connection. Further ones are created when they are needed, and not kept.</param>
    public ReadyMemory(int count)
    {
        for (var block = 0; block < count; block++) _free.Enqueue(new(_free));
    }

    /// <summary>Several groups of connections share the same memory.</summary>
    public MemoryPool<byte> Create(MemoryPoolOptions? options = null) => this;

    public override int MaxBufferSize => Length;

    public override IMemoryOwner<byte> Rent(int size = -1) => _free.TryDequeue(out var block) ? block : new Block(null);

    protected override void Dispose(bool disposing)
    {
    }

    sealed class Block(ConcurrentQueue<Block>? home) : IMemoryOwner<byte>
    {
        public Memory<byte> Memory { get; } = MemoryMarshal.CreateFromPinnedArray(GC.AllocateUninitializedArray<byte>(Length, pinned: true), 0, Length);
        public void Dispose() => home?.Enqueue(this);
    }
}
