using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Dorvane.Server.Hosting;

/// <summary>A connection that has become a line to the relay. Before each read it waits for what it was told to wait for.</summary>
sealed class OpenLine(Stream line, Func<CancellationToken, Task> wait) : Stream
{
    /// <summary>Holds for the line that this request may become.</summary>
    /// <param name="opened">Hears when it has become one.</param>
    public static void Watch(HttpContext http, Func<CancellationToken, Task> wait, Action opened)
    {
        if (MayBecome(http)) http.Features.Set<IHttpUpgradeFeature>(new Upgrade(http.Features.GetRequiredFeature<IHttpUpgradeFeature>(), wait, opened));
    }

    /// <summary>The request asks for it.</summary>
    public static bool MayBecome(HttpContext http) => http.Features.Get<IHttpUpgradeFeature>() is { IsUpgradableRequest: true };

    sealed class Upgrade(IHttpUpgradeFeature own, Func<CancellationToken, Task> wait, Action opened) : IHttpUpgradeFeature
    {
        public bool IsUpgradableRequest => own.IsUpgradableRequest;

        public async Task<Stream> UpgradeAsync()
        {
            var line = await own.UpgradeAsync();
            opened();
            return new OpenLine(line, wait);
        }
    }

    public override async ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken stop = default)
    {
        // An empty read only asks whether something has come.
        if (buffer.Length > 0) await wait(stop);
        return await line.ReadAsync(buffer, stop);
    }

    public override ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken stop = default) => line.WriteAsync(buffer, stop);
    public override Task FlushAsync(CancellationToken stop) => line.FlushAsync(stop);

    public override bool CanRead => true;
    public override bool CanWrite => true;
    public override bool CanSeek => false;
    public override long Length => throw new NotSupportedException();
    public override long Position { get => throw new NotSupportedException(); set => throw new NotSupportedException(); }
    public override int Read(byte[] buffer, int offset, int count) => throw new NotSupportedException();
    public override void Write(byte[] buffer, int offset, int count) => throw new NotSupportedException();
    public override void Flush() => line.Flush();
    public override long Seek(long offset, SeekOrigin origin) => throw new NotSupportedException();
    public override void SetLength(long value) => throw new NotSupportedException();

    protected override void Dispose(bool disposing)
    {
        if (disposing) line.Dispose();
        base.Dispose(disposing);
    }
}
