/*
 * Sends a HEAD request to the configured address and turns the outcome into a bool, where an error
 * status counts as unreachable too.
 */
using DV;

namespace Dorvane.Client.Startup;

/// <summary>Checks whether the server can be reached at all.</summary>
static class NetworkManager
{
    static readonly HttpClient Client = new(SecondTryHandler.OverNetwork()) { Timeout = TimeSpan.FromSeconds(8) };

    public static async Task<bool> CheckInternet(ServerConfig config)
    {
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Head, config.connectivityProbeUrl);
            using var answer = await Client.SendAsync(request);
            return answer.IsSuccessStatusCode;
        }
        catch (Exception failure) when (failure is HttpRequestException or TaskCanceledException)
        {
            // HttpClient reports its timeout as TaskCanceledException, so eight seconds without an
            // answer also give false.
            return false;
        }
    }
}
