using System.Net;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Hosting;

/// <summary>The address under which a client's requests are counted. Of an IPv6 address only the beginning counts: its owner has 2^80 of them.</summary>
static class Home
{
    public static IPAddress Of(HttpContext http) => Of(http.Connection.RemoteIpAddress ?? IPAddress.None);

    public static IPAddress Of(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6) return address.MapToIPv4();
        var bytes = address.GetAddressBytes();
        if (bytes.Length == 16) bytes.AsSpan(6).Clear();
        return new(bytes);
    }
}
