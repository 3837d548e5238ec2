using System.Globalization;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Arena;

/// <summary>The opening hours of the arena, and the waiting time after leaving a battle early. The relay makes the final decision on both.</summary>
public sealed class OpeningHours(ISavedSettings settings, Consul consul)
{
    /// <summary>Seconds until a player who has left a live battle early may search for the next one.</summary>
    public const int cooldownDuration = 600;

    static readonly TimeSpan MostPlayers = TimeSpan.FromHours(7);

    /// <summary>The opening hours in the time zone of most players, seven hours ahead of the settings.</summary>
    public string arenaStartTimeString => CalculateGMTTime(consul.PVP_START_TIME);
    public string arenaEndTimeString => CalculateGMTTime(consul.PVP_END_TIME);

    public static string CalculateGMTTime(string time) =>
        Consul.TryReadTime(time, out var utc) ? utc.Add(MostPlayers).ToString("HH:mm tt", CultureInfo.InvariantCulture) : time;

    /// <summary>Converts a time of the relay to the player's time zone. Text that isn't a time stays unchanged.</summary>
    public static string ConvertUTCToLocalTIme(string time, TimeZoneInfo zone, DateTime today) => Consul.TryReadTime(time, out var utc)
        ? TimeZoneInfo.ConvertTimeFromUtc(DateTime.SpecifyKind(today.Date + utc.ToTimeSpan(), DateTimeKind.Utc), zone).ToString("HH:mm", CultureInfo.InvariantCulture)
        : time;

    /// <param name="now">The server's time, in UTC.</param>
    public bool CompareArenaTime(DateTime now) => consul.IsArenaOpen(now);

    /// <summary>Also deletes the record of an early leave once it is old enough.</summary>
    public bool CanPlayerJoin(DateTime now)
    {
        var left = settings.GetString(SavedKeys.PlayerAfkTime);
        if (left.Length == 0) return true;
        if (DateTime.TryParse(left, CultureInfo.InvariantCulture, out var since) && now - since is var gone && gone >= TimeSpan.Zero && gone.TotalSeconds < cooldownDuration) return false;
        settings.DeleteKey(SavedKeys.PlayerAfkTime);
        return true;
    }
}
