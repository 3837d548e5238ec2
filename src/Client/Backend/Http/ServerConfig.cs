using Dorvane.Rules.Records;
using Dorvane.Server;
using Dorvane.Server.Settings;

namespace DV;

/// <summary>
/// The addresses of all services. They are on one server, unless a partner has its own address.
/// Settings for partners are empty by default.
/// </summary>
/// <param name="partners">Null if there are none.</param>
public sealed class ServerConfig(Uri server, PartnerSettings? partners = null)
{
    readonly string _root = server.ToString().TrimEnd('/');

    /// <summary>The game's own API.</summary>
    public string baseUrl => _root + "/api";

    /// <summary>Development versions read test settings, and report to the partners' test systems.</summary>
    public bool isDev { get; } = partners?.IsDevelopment ?? false;

    public string consulUrl => _root + (isDev ? "/static-api/consul_dev.json" : "/static-api/consul.json");
    public string contentTableRoot => _root + "/csv/";
    public string mercenaryUrl => _root + "/temp-api/getmercenary.json";
    public string connectivityProbeUrl => _root + "/probe";
    public string serverTimeUrl => _root + "/servertime";
    public string publicIpUrl => _root + "/ip";
    /// <summary>The relay for live battles, with ws for http and wss for https.</summary>
    public string webSocketURL => "ws" + _root["http".Length..] + "/relay";

    public string rewardPortalRoot { get; } = Choose(partners?.RewardPortal, server, "");
    public string baseHalvoraUrl { get; } = Choose(partners?.HalvoraUrl, server, "v1");
    /// <summary>The server with the pictures of fighters that were minted elsewhere.</summary>
    public string assetHost { get; } = Choose(partners?.AssetHost, server, "");
    /// <summary>The storage with the cards of these fighters, such as "https://storage.example/". Empty if <see cref="assetHost"/> has them.</summary>
    public string cardStorage { get; } = partners?.CardStorage ?? "";

    public string halvoraClientId { get; } = partners?.HalvoraClientId ?? "";
    public string halvoraClientSecret { get; } = partners?.HalvoraClientSecret ?? "";
    public string halvoraLevelQuest { get; init; } = partners?.HalvoraLevelQuest ?? "";

    /// <summary>The key for encrypting battle reports. The server has the same one.</summary>
    public string payloadCipherKey { get; init; } = ServerOptions.SharedPayloadCipherKey;

    /// <summary>This device's public address, once it has been requested.</summary>
    public string publicIP { get; set; } = "";

    static string Choose(string? own, Uri server, string path) => (own is { Length: > 0 } ? own : new Uri(server, path).ToString()).TrimEnd('/');

    public static string GetBuildVersion() => typeof(ServerConfig).Assembly.GetName().Version!.ToString(3);

    public static int CalculateBuildVersionDigit(string version) => Consul.NumberOf(version);
}
