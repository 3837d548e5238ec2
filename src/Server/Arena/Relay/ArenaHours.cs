using System.Globalization;
using System.Text.Json;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Arena.Relay;

/// <summary>When players are brought together, by the settings of the server.</summary>
sealed class ArenaHours(SettingsDocument document, TimeProvider time)
{
    public Consul Settings => document.Read().Deserialize<Consul>(GameJson.Options)!;

    /// <summary>As a number that grows with the version.</summary>
    public int OldestVersion => Settings.MIN_VERSION.Split('.').Zip([10_000, 100, 1], static (part, weight) => int.TryParse(part, out var number) ? number * weight : 0).Sum();

    public TimeMessage Today => Settings is { } settings ? new() { start = settings.PVP_START_TIME, end = settings.PVP_END_TIME } : new();

    /// <summary>Both minutes count as open, and a window may reach past midnight. What can't be read closes nobody out.</summary>
    public bool IsOpen
    {
        get
        {
            var window = Today;
            if (!TryRead(window.start, out var start) || !TryRead(window.end, out var end)) return true;
            var clock = time.GetUtcNow();
            var now = new TimeOnly(clock.Hour, clock.Minute);
            return start <= end ? now >= start && now <= end : now >= start || now <= end;
        }
    }

    static bool TryRead(string text, out TimeOnly time) => TimeOnly.TryParseExact(text, "HH:mm", CultureInfo.InvariantCulture, DateTimeStyles.None, out time);
}
