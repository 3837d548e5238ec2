using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Dorvane.Server.Hosting;

/// <summary>A request that can become a line to the relay.</summary>
/// <param name="own">What makes a line of it.</param>
/// <param name="opened">Hears when it has become one.</param>
sealed class OpenLine(IHttpUpgradeFeature own, Action opened) : IHttpUpgradeFeature
{
    public static void Watch(HttpContext http, Action opened)
    {
        if (MayBecome(http)) http.Features.Set<IHttpUpgradeFeature>(new OpenLine(http.Features.GetRequiredFeature<IHttpUpgradeFeature>(), opened));
    }

    /// <summary>The request asks for it.</summary>
    public static bool MayBecome(HttpContext http) => http.Features.Get<IHttpUpgradeFeature>() is { IsUpgradableRequest: true };

    public bool IsUpgradableRequest => own.IsUpgradableRequest;

    public async Task<Stream> UpgradeAsync()
    {
        var line = await own.UpgradeAsync();
        opened();
        return line;
    }
}
