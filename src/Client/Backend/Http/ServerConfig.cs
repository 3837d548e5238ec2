using Dorvane.Rules.Records;
using Dorvane.Server;
using Dorvane.Server.Settings;

namespace DV;

/// <summary>
/// Where everything is that the game asks for. It all stands on one server unless an address is set apart;
/// what belongs to partners is empty until somebody fills it in.
/// </summary>
/// <param name="partners">Null where there are none.</param>
public sealed class ServerConfig(Uri server, PartnerSettings? partners = null)
{
    readonly string _root = server.ToString().TrimEnd('/');

    /// <summary>The game's own interface.</summary>
    public string baseUrl => _root + "/api";

    /// <summary>Only the game's own server hears who the player is.</summary>
    public bool IsOwn(Uri address) => Uri.Compare(address, server, UriComponents.SchemeAndServer, UriFormat.Unescaped, StringComparison.OrdinalIgnoreCase) == 0;

    /// <summary>A test version reads test settings and reports to the test side of partners.</summary>
    public bool isDev { get; } = partners?.IsDevelopment ?? false;

    public string consulUrl => _root + (isDev ? "/static-api/consul_dev.json" : "/static-api/consul.json");
    public string contentTableRoot => _root + "/csv/";
    public string mercenaryUrl => _root + "/temp-api/getmercenary.json";
    public string connectivityProbeUrl => _root + "/probe";
    public string serverTimeUrl => _root + "/servertime";
    public string publicIpUrl => _root + "/ip";
    /// <summary>Where live battles meet: ws for http, wss for https.</summary>
    public string webSocketURL => "ws" + _root["http".Length..] + "/relay";

    public string rewardPortalRoot { get; } = Choose(partners?.RewardPortal, server, "");
    public string baseHalvoraUrl { get; } = Choose(partners?.HalvoraUrl, server, "v1");
    /// <summary>Keeps the pictures of fighters that were minted elsewhere.</summary>
    public string assetHost { get; } = Choose(partners?.AssetHost, server, "");
    /// <summary>The storage that has their cards, such as "https://storage.example/"; empty when the host has them itself.</summary>
    public string cardStorage { get; } = partners?.CardStorage ?? "";

    public string halvoraClientId { get; } = partners?.HalvoraClientId ?? "";
    public string halvoraClientSecret { get; } = partners?.HalvoraClientSecret ?? "";
    public string halvoraLevelQuest { get; init; } = partners?.HalvoraLevelQuest ?? "";

    /// <summary>Seals the reports of battles; the server holds the same text.</summary>
    public string payloadCipherKey { get; init; } = ServerOptions.SharedPayloadCipherKey;

    /// <summary>This device as others see it, once somebody has asked.</summary>
    public string publicIP { get; set; } = "";

    static string Choose(string? own, Uri server, string path) => (own is { Length: > 0 } ? own : new Uri(server, path).ToString()).TrimEnd('/');

    public static string GetBuildVersion() => typeof(ServerConfig).Assembly.GetName().Version!.ToString(3);

    public static int CalculateBuildVersionDigit(string version) => Consul.NumberOf(version);
}
