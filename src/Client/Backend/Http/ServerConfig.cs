using Dorvane.Rules.Records;
using Dorvane.Server;

namespace DV;

/// <summary>
/// Where everything is that the game asks for. It all stands on one server unless an address is set apart;
/// the keys of partners are empty until an operator fills them in.
/// </summary>
public sealed class ServerConfig(Uri server)
{
    readonly string _root = server.ToString().TrimEnd('/');

    /// <summary>The game's own interface.</summary>
    public string baseUrl => _root + "/api";

    /// <summary>A test version reads test settings and reports to the test side of partners.</summary>
    public bool isDev { get; init; }

    public string consulUrl => _root + (isDev ? "/static-api/consul_dev.json" : "/static-api/consul.json");
    public string contentTableRoot => _root + "/csv/";
    public string mercenaryUrl => _root + "/temp-api/getmercenary.json";
    public string connectivityProbeUrl => _root + "/probe";
    public string serverTimeUrl => _root + "/servertime";
    public string publicIpUrl => _root + "/ip";
    /// <summary>Where live battles meet: ws for http, wss for https.</summary>
    public string webSocketURL => "ws" + _root["http".Length..] + "/relay";

    public string rewardPortalRoot { get; init; } = server.ToString().TrimEnd('/');
    public string baseHalvoraUrl { get; init; } = new Uri(server, "v1").ToString();
    /// <summary>Keeps the pictures of fighters that were minted elsewhere.</summary>
    public string assetHost { get; init; } = server.ToString().TrimEnd('/');
    /// <summary>The storage that has their cards, such as "https://storage.example/"; empty when the host has them itself.</summary>
    public string cardStorage { get; init; } = "";

    public string halvoraClientId { get; init; } = "";
    public string halvoraClientSecret { get; init; } = "";

    /// <summary>Seals the reports of battles; the server holds the same text.</summary>
    public string payloadCipherKey { get; init; } = ServerOptions.SharedPayloadCipherKey;

    /// <summary>This device as others see it, once somebody has asked.</summary>
    public string publicIP { get; set; } = "";

    public static string GetBuildVersion() => typeof(ServerConfig).Assembly.GetName().Version!.ToString(3);

    public static int CalculateBuildVersionDigit(string version) => Consul.NumberOf(version);
}
