using System.Globalization;
using System.Text.Json.Serialization;
using Dorvane.Rules.Messages;

namespace Dorvane.Rules.Records;

/// <summary>Settings that the operators can change without a new version of the game.</summary>
public sealed class Consul
{
    // Not used: zones open with the player's progress.
    public bool IS_ZONE1_ENABLE, IS_ZONE2_ENABLE, IS_ZONE3_ENABLE, IS_ZONE4_ENABLE, IS_ZONE5_ENABLE;
    public bool IS_ZONE6_ENABLE, IS_ZONE7_ENABLE, IS_ZONE8_ENABLE, IS_ZONE9_ENABLE, IS_ZONE10_ENABLE;

    // What is released. The defaults are for servers that don't say; our own server opens everything that is built.
    /// <summary>The index in the story of the first closed stage.</summary>
    public int? FIRST_CLOSED_STAGE;
    /// <summary>The map is closed from this index on. If the server doesn't name a closed stage, later ones are reached through the stage before.</summary>
    [JsonIgnore] public int EndOfMap => FIRST_CLOSED_STAGE ?? 15;
    /// <summary>Stages without a place on the map. They are reached through the stage before.</summary>
    public List<string> HIDDEN_STAGES = ["STG001_7", "STG001_8", "STG001_9"];

    [JsonPropertyName("is_minitournament_enable")] public bool IS_MINI_TOURNAMENT_ENABLE;
    [JsonPropertyName("is_partner_tournament_enable")] public bool IS_PARTNER_TOURNAMENT_ENABLE;
    [JsonPropertyName("skill4_unlock_level")] public int SKILL4_UNLOCK_LEVEL = 4;
    [JsonPropertyName("ultimate_skill_unlock_level")] public int ULTIMATE_SKILL_UNLOCK_LEVEL = 8;
    /// <summary>The ultimate never unlocks before the fourth skill.</summary>
    [JsonIgnore] public int UltimateLevel => Math.Max(SKILL4_UNLOCK_LEVEL, ULTIMATE_SKILL_UNLOCK_LEVEL);
    public string PVP_START_TIME = "13:00";
    public string PVP_END_TIME = "15:00";
    /// <summary>How long the search for an opponent may take, in seconds.</summary>
    public int FIND_MATCH_DURATION = 300;
    public bool IS_CUSTOM_PVP_ON;
    /// <summary>The lobby has an entrance to the market.</summary>
    public bool IS_SHOP_ENABLE = true;
    public bool IS_MAINTENANCE;
    public bool IS_ELIXIR_TOURNAMENT_ON;
    public string ELIXIR_TOURNAMENT_URL = "";
    public string MAINTENANCE_MESSAGE = "Sorry, we are down for maintenance. Please check again in a little while. Thank you!";
    public string MIN_VERSION = "0.8.60";
    public int? BANNERS_VERSION = 0;
    /// <summary>The banners as JSON text.</summary>
    public string BANNERS = "";

    /// <summary>The first and the last minute are included, and the hours may span midnight. If they can't be read, the arena is open.</summary>
    /// <param name="now">In UTC, like the hours.</param>
    public bool IsArenaOpen(DateTime now)
    {
        if (!TryReadTime(PVP_START_TIME, out var start) || !TryReadTime(PVP_END_TIME, out var end)) return true;
        var minute = new TimeOnly(now.Hour, now.Minute);
        return start <= end ? minute >= start && minute <= end : minute >= start || minute <= end;
    }

    public static bool TryReadTime(string text, out TimeOnly time) => TimeOnly.TryParseExact(text, "HH:mm", CultureInfo.InvariantCulture, DateTimeStyles.None, out time);

    /// <param name="version">As <see cref="NumberOf"/> gives it.</param>
    public bool IsTooOld(int version) => version < NumberOf(MIN_VERSION);

    /// <summary>A version as a number that grows with it: "0.8.60" is 860.</summary>
    public static int NumberOf(string version) =>
        version.Split('.').Zip([10_000, 100, 1], static (part, weight) => int.TryParse(part, out var number) ? number * weight : 0).Sum();

    public List<Banner>? GetBanners() => BANNERS.Length == 0 ? null : GameJson.Read<List<Banner>>(BANNERS);
}

/// <summary>News that the lobby shows once.</summary>
public sealed class Banner
{
    public string title = "[Event]";
    public string image_url = "";
    public string hyper_link = "";
}
