using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Settings;

/// <summary>The switches and limits of this server. What its operator writes into settings.json, beside the database, counts from the next sign-in on.</summary>
sealed class SettingsDocument(ServerOptions options)
{
    public const string FileName = "settings.json";

    static readonly Consul Defaults = new()
    {
        IS_MINI_TOURNAMENT_ENABLE = true,
        IS_PARTNER_TOURNAMENT_ENABLE = true,
        SKILL4_UNLOCK_LEVEL = 4,
        ULTIMATE_SKILL_UNLOCK_LEVEL = 6,
        PVP_START_TIME = "00:00",
        PVP_END_TIME = "23:59",
        // Few people play on one server: the bots step in soon.
        FIND_MATCH_DURATION = 20,
        IS_CUSTOM_PVP_ON = true,
    };

    public JsonObject Read()
    {
        var document = JsonSerializer.SerializeToNode(Defaults, GameJson.Options)!.AsObject();
        var file = Path.Combine(options.DataFolder, FileName);
        if (File.Exists(file))
            foreach (var (key, value) in ReadOwn(file)) document[key] = value;
        return document;
    }

    static Dictionary<string, JsonNode?> ReadOwn(string file)
    {
        try
        {
            return GameJson.Read<Dictionary<string, JsonNode?>>(File.ReadAllText(file)) ?? [];
        }
        catch (JsonException fault)
        {
            throw new Refusal($"The server's {FileName} can't be read: {fault.Message}", StatusCodes.Status500InternalServerError);
        }
    }
}
