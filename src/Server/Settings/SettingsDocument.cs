using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Logging;

namespace Dorvane.Server.Settings;

/// <summary>
/// The switches and limits of this server, from settings.json beside the database. Changes to the file take effect at once.
/// While there is a mistake in it, players who sign in are told so, and everything else goes on with the last valid settings.
/// </summary>
sealed class SettingsDocument(ServerOptions options, ILogger<SettingsDocument>? log = null)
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
        // Few people play on one server, so bots step in soon.
        FIND_MATCH_DURATION = 8,
        IS_CUSTOM_PVP_ON = true,
    };

    /// <summary>The document is public, so only settings that the game knows get into it: no codes and no partners' keys, not even misspelt ones.</summary>
    const string Codes = "ACCESS_CODES";

    /// <summary>A door without a code of its own keeps this one.</summary>
    static readonly Dictionary<string, string> DefaultCodes = new() { ["ARENA"] = "LORNQUIVADESH", ["TOVREK"] = "TOVREKNIGHT" };

    /// <summary>The news as long as settings.json has neither news nor codes of its own: it tells everybody the event's code.</summary>
    static readonly string News = GameJson.Write(
        new List<Banner> { new() { title = $"TOVREKX is open in the dungeon. The password is {DefaultCodes["TOVREK"]}." } });

    /// <param name="Version">The file's time and length. It is read again when they change.</param>
    /// <param name="Text">The document for everybody.</param>
    /// <param name="Fault">What is wrong with the file. Everything else is from before the mistake.</param>
    sealed record State((DateTime, long) Version, string Text, Consul Settings, Dictionary<string, string> Codes, string? Fault = null);

    State? _last;

    /// <summary>The document that everybody can read.</summary>
    public string Text => Look() switch { { Fault: { } fault } => throw new Refusal(fault, StatusCodes.Status500InternalServerError), var state => state.Text };

    public Consul Settings => Look().Settings;

    /// <summary>By the names of the doors.</summary>
    public IReadOnlyDictionary<string, string> AccessCodes => Look().Codes;

    State Look()
    {
        var file = new FileInfo(Path.Combine(options.DataFolder, FileName));
        var version = file.Exists ? (file.LastWriteTimeUtc, file.Length) : default;
        return _last is { } last && last.Version == version ? last : _last = Read(file, version);
    }

    State Read(FileInfo file, (DateTime, long) version)
    {
        try
        {
            return Read(file.Exists ? GameJson.Read<Dictionary<string, JsonNode?>>(File.ReadAllText(file.FullName)) ?? [] : [], version);
        }
        catch (Exception slip) when (slip is JsonException or IOException or UnauthorizedAccessException)
        {
            var fault = $"The server's {FileName} can't be read: {slip.Message}";
            if (_last?.Fault != fault) log?.LogError("{Fault}", fault);
            return (_last ?? Read([], version)) with { Version = version, Fault = fault };
        }
    }

    static State Read(Dictionary<string, JsonNode?> written, (DateTime, long) version)
    {
        var document = JsonSerializer.SerializeToNode(Defaults, GameJson.Options)!.AsObject();
        if (!written.ContainsKey(Codes)) document[nameof(Consul.BANNERS)] = News;
        foreach (var (key, value) in written)
            if (document.ContainsKey(key)) document[key] = value;
        var codes = new Dictionary<string, string>(DefaultCodes);
        foreach (var (door, code) in written.GetValueOrDefault(Codes).Deserialize<Dictionary<string, string>>(GameJson.Options) ?? [])
            codes[door] = CanBeTyped(code) ? code : throw new JsonException($"The code of {door} needs letters, digits and underlines, and nothing else.");
        // Deserialized here, so that values of a wrong type are found by the server and not by the game.
        var settings = document.Deserialize<Consul>(GameJson.Options)!;
        Check(settings);
        return new(version, document.ToJsonString(GameJson.Options), settings, codes);
    }

    /// <summary>Finds mistakes that the game would pass over: there would be no news, and the arena would never close.</summary>
    static void Check(Consul settings)
    {
        if (settings.BANNERS.Length > 0 && GameJson.TryRead<List<Banner>>(settings.BANNERS) is null) throw new JsonException("BANNERS is no list of news.");
        foreach (var time in (string[])[settings.PVP_START_TIME, settings.PVP_END_TIME])
            if (!Consul.TryReadTime(time, out _)) throw new JsonException($"\"{time}\" is no time like \"08:00\".");
    }

    /// <summary>The game's field for codes takes no other characters, so nobody could get in.</summary>
    static bool CanBeTyped(string? code) => code is { Length: > 0 } && code.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter == '_');
}
