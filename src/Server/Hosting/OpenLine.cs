using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Dorvane.Server.Hosting;

/// <summary>A request that can become a relay connection (a web socket).</summary>
/// <param name="own">The server's own feature, which does the work.</param>
/// <param name="opened">Called when the connection is open.</param>
sealed class OpenLine(IHttpUpgradeFeature own, Action opened) : IHttpUpgradeFeature
{
    public static void Watch(HttpContext http, Action opened)
    {
        if (MayBecome(http)) http.Features.Set<IHttpUpgradeFeature>(new OpenLine(http.Features.GetRequiredFeature<IHttpUpgradeFeature>(), opened));
    }

    /// <summary>True if the request asks for it.</summary>
    public static bool MayBecome(HttpContext http) => http.Features.Get<IHttpUpgradeFeature>() is { IsUpgradableRequest: true };

    public bool IsUpgradableRequest => own.IsUpgradableRequest;

    public async Task<Stream> UpgradeAsync()
    {
        var line = await own.UpgradeAsync();
        opened();
        return line;
    }
}
