using System.Text.Json;
using System.Text.Json.Nodes;

namespace Dorvane.Server.Settings;

/// <summary>
/// Where the services of partners are and how the game signs in there, from the environment or else from "PARTNERS" in settings.json.
/// Without an address the game's own server stands in for them.
/// </summary>
public sealed class PartnerSettings
{
    internal const string Key = "PARTNERS";

    readonly Dictionary<string, string> _written = [];

    /// <param name="folder">Where the settings.json of this computer lies.</param>
    public PartnerSettings(string folder)
    {
        var file = Path.Combine(folder, SettingsDocument.FileName);
        try
        {
            if (File.Exists(file))
                _written = GameJson.Read<Dictionary<string, JsonNode?>>(File.ReadAllText(file))?.GetValueOrDefault(Key)
                    .Deserialize<Dictionary<string, string>>(GameJson.Options) ?? [];
        }
        catch (Exception slip) when (slip is JsonException or IOException or UnauthorizedAccessException)
        {
            // The server reports the mistake when the game asks for its settings.
        }
    }

    /// <summary>A test version reads test settings, and reports to the partners' test services.</summary>
    public bool IsDevelopment => Find("DEVELOPMENT") is "1" or "true";
    public string RewardPortal => Find("REWARD_PORTAL");
    public string HalvoraUrl => Find("HALVORA_URL");
    public string HalvoraClientId => Find("HALVORA_CLIENT_ID");
    public string HalvoraClientSecret => Find("HALVORA_CLIENT_SECRET");
    /// <summary>The partner's quest for a fighter of level 8. The test service has another one.</summary>
    public string HalvoraLevelQuest => Find("HALVORA_LEVEL_QUEST");
    public string AssetHost => Find("ASSET_HOST");
    public string CardStorage => Find("CARD_STORAGE");

    /// <summary>Empty when it isn't set.</summary>
    string Find(string name) => Environment.GetEnvironmentVariable("DORVANE_" + name) ?? _written.GetValueOrDefault(name, "");
}
