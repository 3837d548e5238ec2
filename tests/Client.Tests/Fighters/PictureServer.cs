using System.Net;
using System.Net.Sockets;

namespace Dorvane.Client.Tests.Fighters;

/// <summary>A server for pictures that records its requests.</summary>
sealed class PictureServer : IDisposable
{
    readonly HttpListener _listener = new();

    public PictureServer()
    {
        using (var free = new TcpListener(IPAddress.Loopback, 0))
        {
            free.Start();
            Address = $"http://127.0.0.1:{((IPEndPoint)free.LocalEndpoint).Port}/";
        }
        _listener.Prefixes.Add(Address);
        _listener.Start();
        _ = Answer();
    }

    public string Address { get; }

    /// <summary>The picture for all requests; null if there is none.</summary>
    public byte[]? Picture { get; set; }

    /// <summary>The server doesn't answer until this is completed.</summary>
    public Task Opening { get; set; } = Task.CompletedTask;

    public int Requests => Paths.Count;

    /// <summary>The requested paths.</summary>
    public List<string> Paths { get; } = [];

    public void Dispose() => _listener.Close();

    /// <summary>The number of answers that are cut off in the middle.</summary>
    public int Cuts { get; set; }

    async Task Answer()
    {
        while (_listener.IsListening)
        {
            HttpListenerContext request;
            try
            {
                request = await _listener.GetContextAsync();
            }
            catch (Exception closed) when (closed is HttpListenerException or ObjectDisposedException)
            {
                return;
            }
            Paths.Add(request.Request.Url!.AbsolutePath);
            if (Cuts-- > 0)
            {
                request.Response.ContentLength64 = 1000;
                request.Response.OutputStream.WriteByte(0);
                request.Response.Abort();
                continue;
            }
            await Opening;
            request.Response.StatusCode = Picture is null ? 404 : 200;
            request.Response.Close(Picture ?? [], willBlock: true);
        }
    }
}
