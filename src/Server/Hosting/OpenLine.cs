using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Server.Hosting;

/// <summary>What a web socket reads from. Each piece counts like a request: the web socket answers pings by itself, and a client could send millions of them.</summary>
sealed class OpenLine(Stream line, Func<CancellationToken, Task> count) : Stream
{
    /// <summary>In bytes. A ping has six.</summary>
    const int LongestPiece = 200;

    /// <summary>Puts such a line under the request's web socket, if it opens one.</summary>
    public static Task Watch(HttpContext http, RequestDelegate next)
    {
        var limits = http.RequestServices.GetRequiredService<Limits>();
        if (http.Features.Get<IHttpUpgradeFeature>() is { IsUpgradableRequest: true } own) http.Features.Set<IHttpUpgradeFeature>(new Upgrade(own, stop => limits.Listen(http, stop)));
        return next(http);
    }

    sealed class Upgrade(IHttpUpgradeFeature own, Func<CancellationToken, Task> count) : IHttpUpgradeFeature
    {
        public bool IsUpgradableRequest => true;
        public async Task<Stream> UpgradeAsync() => new OpenLine(await own.UpgradeAsync(), count);
    }

    public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken stop = default)
    {
        var length = await line.ReadAsync(buffer[..Math.Min(buffer.Length, LongestPiece)], stop);
        await count(stop);
        return length;
    }

    public override ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken stop = default) => line.WriteAsync(buffer, stop);
    public override Task FlushAsync(CancellationToken stop) => line.FlushAsync(stop);

    // A web socket needs nothing else.
    public override bool CanRead => true;
    public override bool CanWrite => true;
    public override bool CanSeek => false;
    public override long Length => throw new NotSupportedException();
    public override long Position { get => throw new NotSupportedException(); set => throw new NotSupportedException(); }
    public override void Flush() => throw new NotSupportedException();
    public override int Read(byte[] buffer, int offset, int count) => throw new NotSupportedException();
    public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();
    public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
    public override void SetLength(long value) => throw new NotSupportedException();
    protected override void Dispose(bool disposing) => line.Dispose();
}
