using System.Net;
using System.Text;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Hosting;

/// <summary>The address under which a client's requests are counted. Of an IPv6 address only the beginning counts: its owner has 2^80 of them.</summary>
static class Home
{
    public static IPAddress Of(HttpContext http) => Of(http.Connection.RemoteIpAddress ?? IPAddress.None);

    /// <summary>True for this very computer, under its usual address.</summary>
    public static bool IsHere(IPAddress address) => address.Equals(IPAddress.IPv6Loopback) || Of(address).Equals(IPAddress.Loopback);

    /// <summary>
    /// The client that a proxy names in the first bytes of a request; null for a program of this computer. If the name hasn't arrived yet, it is this computer:
    /// somebody can make the head so long.
    /// </summary>
    public static IPAddress? Find(ReadOnlySpan<byte> request)
    {
        const string header = "X-Forwarded-For:";
        var text = Encoding.Latin1.GetString(request);
        var end = text.IndexOf("\r\n\r\n", StringComparison.Ordinal);
        if (end < 0) return IPAddress.Loopback;
        // Only the last proxy is trusted.
        var line = Array.FindLast(text[..end].Split("\r\n"), static line => line.StartsWith(header, StringComparison.OrdinalIgnoreCase));
        return IPEndPoint.TryParse(line?[header.Length..].Split(',')[^1].Trim() ?? "", out var client) ? Of(client.Address) : null;
    }

    public static IPAddress Of(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6) return address.MapToIPv4();
        var bytes = address.GetAddressBytes();
        if (bytes.Length == 16) bytes.AsSpan(6).Clear();
        return new(bytes);
    }
}
