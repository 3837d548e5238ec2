using System.Diagnostics;
using System.Globalization;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

/// <summary>
/// Reports how the game is played. Events are written to a file in the player's folder, are sent nowhere, and need the player's consent.
/// </summary>
public sealed class AnalyticManager(ISavedSettings settings)
{
    /// <summary>The event log, with one event per line. When it is full, it becomes the old one, so there are never more than two files.</summary>
    public const string LogFile = "play-log.txt", OldLogFile = "play-log-old.txt";

    const string Consent = "ANALYTICS_CONSENT";
    const int LargestLog = 1 << 20;

    public bool HasConsent
    {
        get => settings.GetInt(Consent) != 0;
        set => settings.SetInt(Consent, value ? 1 : 0);
    }

    public void SetUserId(string userId) => SendCustomEvent("login", new() { ["userId"] = userId });

    public void SendProductPurchaseEvent(string itemId, int amount, string currency) =>
        SendCustomEvent("productPurchase", new() { ["productId"] = itemId, ["amount"] = amount, ["currency"] = currency });

    public void SendSkipCutSceneEvent(string pageNo) => SendCustomEvent("skipCutScene", new() { ["pageNo"] = pageNo });
    public void SendCutSceneFinishEvent() => SendCustomEvent("cutSceneFinish", []);

    public void SendUseSkillEvent(string fighter_class, string skill_code) =>
        SendCustomEvent("useSkill", new() { ["class"] = fighter_class, ["skill_code"] = skill_code });

    public void SendBattleStartEvent(string stageId) => SendCustomEvent("battleStart", new() { ["stageName"] = stageId });

    public void SendBattleEndEvent(string stageId, int userLevel, int difficulty, StageResult result, IEnumerable<Fighter> fighters)
    {
        var report = new Dictionary<string, object>
        {
            ["stageName"] = stageId,
            ["userLevel"] = userLevel,
            ["difficulty"] = difficulty,
            ["progress"] = result.progress,
            ["wave"] = result.wave,
            ["score"] = result.score,
            ["isPass"] = result.isPassed,
            ["playCount"] = GetPlayCount(stageId),
        };
        foreach (var (index, fighter) in fighters.Index()) report["FighterClassName" + index] = fighter.class_name;
        SendCustomEvent("battleEnded", report);
    }

    /// <summary>How often the stage was played on this device, including this time.</summary>
    int GetPlayCount(string stageId)
    {
        var key = "PLAY_COUNT" + stageId;
        var count = settings.GetInt(key) + 1;
        settings.SetInt(key, count);
        return count;
    }

    void SendCustomEvent(string eventName, Dictionary<string, object> parameters)
    {
        if (!HasConsent) return;
        var report = $"[Analytic] SendCustomEvent: {eventName} - {GameJson.Write(parameters)}";
        Trace.WriteLine(report);
        if (settings.Folder.Length > 0) Write(report);
    }

    void Write(string report)
    {
        var file = Path.Combine(settings.Folder, LogFile);
        try
        {
            if (new FileInfo(file) is { Exists: true, Length: > LargestLog }) File.Move(file, Path.Combine(settings.Folder, OldLogFile), overwrite: true);
            File.AppendAllText(file, $"{DateTime.Now.ToString("s", CultureInfo.InvariantCulture)} {report}{Environment.NewLine}");
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // A write error, such as a full disk, must not end the battle that is being logged.
            Trace.TraceWarning(failure.Message);
        }
    }
}
