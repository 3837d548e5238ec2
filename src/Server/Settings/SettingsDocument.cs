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
        FIRST_CLOSED_STAGE = int.MaxValue,
        HIDDEN_STAGES = [],
        IS_MINI_TOURNAMENT_ENABLE = true,
        IS_PARTNER_TOURNAMENT_ENABLE = true,
        SKILL4_UNLOCK_LEVEL = 4,
        ULTIMATE_SKILL_UNLOCK_LEVEL = 6,
        PVP_START_TIME = "00:00",
        PVP_END_TIME = "23:59",
        // Few people play on one server: the bots step in soon.
        FIND_MATCH_DURATION = 8,
        IS_CUSTOM_PVP_ON = true,
    };

    /// <summary>Everybody can read this document, so the codes of the doors are left out of it.</summary>
    const string Codes = "ACCESS_CODES";

    static readonly Dictionary<string, string> DefaultCodes = new() { ["ARENA"] = "LORNQUIVADESH", ["TOVREK"] = "TOVREKNIGHT" };

    /// <summary>Where the operator has neither news nor codes of his own, everybody may read the word of the event.</summary>
    static readonly string News = GameJson.Write(new List<Banner> { new() { title = $"TOVREKX is open in the dungeon. The word for its door is {DefaultCodes["TOVREK"]}." } });

    /// <summary>By the names of the doors.</summary>
    public Dictionary<string, string> ReadCodes() => ReadFile(written => written.GetValueOrDefault(Codes).Deserialize<Dictionary<string, string>>(GameJson.Options) ?? DefaultCodes);

    public JsonObject Read() => ReadFile(written =>
    {
        var document = JsonSerializer.SerializeToNode(Defaults, GameJson.Options)!.AsObject();
        if (!written.ContainsKey(Codes)) document[nameof(Consul.BANNERS)] = News;
        foreach (var (key, value) in written)
            if (key != Codes) document[key] = value;
        // The game has to understand it too: a text can't stand for a number.
        document.Deserialize<Consul>(GameJson.Options);
        return document;
    });

    T ReadFile<T>(Func<Dictionary<string, JsonNode?>, T> read)
    {
        var file = Path.Combine(options.DataFolder, FileName);
        try
        {
            return read(File.Exists(file) ? GameJson.Read<Dictionary<string, JsonNode?>>(File.ReadAllText(file)) ?? [] : []);
        }
        catch (JsonException fault)
        {
            throw new Refusal($"The server's {FileName} can't be read: {fault.Message}", StatusCodes.Status500InternalServerError);
        }
    }
}
