using System.Diagnostics;
using Dorvane.Engine;
using DV;

namespace Dorvane.Client.Tests.Backend;

public sealed class AnalyticTests
{
    [Fact]
    public void Battles_are_counted_always_but_reported_only_with_consent()
    {
        var folder = Directory.CreateTempSubdirectory("dorvane-").FullName;
        using var log = new StringWriter();
        using var listener = new TextWriterTraceListener(log);
        Trace.Listeners.Add(listener);
        var analytics = new AnalyticManager(new SavedSettings(folder));
        foreach (var consent in (bool[])[false, true])
        {
            analytics.HasConsent = consent;
            analytics.SendBattleEndEvent("STG_of_this_test", 1, 1, new() { isPassed = true }, []);
        }
        Trace.Listeners.Remove(listener);
        Assert.Single(File.ReadAllLines(Path.Combine(folder, AnalyticManager.LogFile)));
        Directory.Delete(folder, recursive: true);

        var report = Assert.Single(log.ToString().Split('\n'), line => line.Contains("STG_of_this_test"));
        Assert.Contains("\"playCount\":2", report);
    }
}
