using System.Globalization;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Arena;

/// <summary>When the arena is open, as players read it, and whether somebody who has walked out of a battle may come back yet. The relay has the last word on both.</summary>
public sealed class OpeningHours(ISavedSettings settings, Consul consul)
{
    /// <summary>Seconds before who has left a live battle early may look for the next.</summary>
    public const int cooldownDuration = 600;

    static readonly TimeSpan MostPlayers = TimeSpan.FromHours(7);

    /// <summary>The hours as most players read them, seven hours ahead of the settings.</summary>
    public string arenaStartTimeString => CalculateGMTTime(consul.PVP_START_TIME);
    public string arenaEndTimeString => CalculateGMTTime(consul.PVP_END_TIME);

    public static string CalculateGMTTime(string time) =>
        Consul.TryReadTime(time, out var utc) ? utc.Add(MostPlayers).ToString("HH:mm tt", CultureInfo.InvariantCulture) : time;

    /// <summary>A time of the relay on the player's own clock. What is no time stays as it is.</summary>
    public static string ConvertUTCToLocalTIme(string time, TimeZoneInfo zone, DateTime today) => Consul.TryReadTime(time, out var utc)
        ? TimeZoneInfo.ConvertTimeFromUtc(DateTime.SpecifyKind(today.Date + utc.ToTimeSpan(), DateTimeKind.Utc), zone).ToString("HH:mm", CultureInfo.InvariantCulture)
        : time;

    /// <param name="now">The server's time, in UTC.</param>
    public bool CompareArenaTime(DateTime now) => consul.IsArenaOpen(now);

    /// <summary>Forgets the early leave once it is long enough ago.</summary>
    public bool CanPlayerJoin(DateTime now)
    {
        var left = settings.GetString(SavedKeys.PlayerAfkTime);
        if (left.Length == 0) return true;
        if (DateTime.TryParse(left, CultureInfo.InvariantCulture, out var since) && now - since is var gone && gone >= TimeSpan.Zero && gone.TotalSeconds < cooldownDuration) return false;
        settings.DeleteKey(SavedKeys.PlayerAfkTime);
        return true;
    }
}
