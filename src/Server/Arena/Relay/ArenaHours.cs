using System.Globalization;
using System.Text.Json;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Arena.Relay;

/// <summary>When players are brought together, by the settings of the server.</summary>
sealed class ArenaHours(SettingsDocument document, TimeProvider time)
{
    public Consul Settings => document.Read().Deserialize<Consul>(GameJson.Options)!;

    /// <summary>What the relay answers to whom it can't bring together with others now; null when it can.</summary>
    public object? GetRefusal(int version)
    {
        var settings = Settings;
        if (version < NumberOf(settings.MIN_VERSION)) return new { m = RelayMethod.Error, message = "invalid_clien_version" };
        var today = new TimeMessage { start = settings.PVP_START_TIME, end = settings.PVP_END_TIME };
        return IsOpen(today) ? null : new { m = RelayMethod.Error, message = "tournament_closed", tournament_times = new[] { today } };
    }

    /// <summary>It grows with the version.</summary>
    static int NumberOf(string version) => version.Split('.').Zip([10_000, 100, 1], static (part, weight) => int.TryParse(part, out var number) ? number * weight : 0).Sum();

    /// <summary>Both minutes count as open, and a window may reach past midnight. What can't be read closes nobody out.</summary>
    bool IsOpen(TimeMessage window)
    {
        if (!TryRead(window.start, out var start) || !TryRead(window.end, out var end)) return true;
        var clock = time.GetUtcNow();
        var now = new TimeOnly(clock.Hour, clock.Minute);
        return start <= end ? now >= start && now <= end : now >= start || now <= end;
    }

    static bool TryRead(string text, out TimeOnly time) => TimeOnly.TryParseExact(text, "HH:mm", CultureInfo.InvariantCulture, DateTimeStyles.None, out time);
}
