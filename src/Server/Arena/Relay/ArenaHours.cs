using Dorvane.Server.Settings;

namespace Dorvane.Server.Arena.Relay;

/// <summary>Whether players can be matched now, by the server's settings.</summary>
sealed class ArenaHours(SettingsDocument document, TimeProvider time)
{
    public Consul Settings => document.Settings;

    /// <summary>The relay's answer to a player who can't be matched now; null for a player who can.</summary>
    /// <param name="isRoom">For a room with a code, which is open at any time.</param>
    /// <param name="version">The version of the player's game.</param>
    public object? GetRefusal(bool isRoom, int version)
    {
        var settings = Settings;
        if (isRoom) return settings.IS_CUSTOM_PVP_ON ? null : new { m = RelayMethod.Error, message = "Rooms are closed on this server." };
        if (settings.IsTooOld(version)) return new { m = RelayMethod.Error, message = "invalid_clien_version" };
        if (settings.IsArenaOpen(time.GetUtcNow().UtcDateTime)) return null;
        var today = new TimeMessage { start = settings.PVP_START_TIME, end = settings.PVP_END_TIME };
        return new { m = RelayMethod.Error, message = "tournament_closed", tournament_times = new[] { today } };
    }
}
