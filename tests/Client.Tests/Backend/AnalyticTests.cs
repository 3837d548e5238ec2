/*
 * Sends the same battle result twice through one AnalyticManager, first without the player's
 * consent and then with it, and compares the file in the settings folder with what reaches the
 * game log.
 */
using Dorvane.Engine;
using DV;

namespace Dorvane.Client.Tests.Backend;

public sealed class AnalyticTests
{
    [Fact]
    public void Battles_are_counted_always_but_reported_only_with_consent()
    {
        var folder = Directory.CreateTempSubdirectory("dorvane-").FullName;
        var analytics = new AnalyticManager(new SavedSettings(folder));
        var log = GameLog.During(() =>
        {
            foreach (var consent in (bool[])[false, true])
            {
                analytics.HasConsent = consent;
                analytics.SendBattleEndEvent("STG_of_this_test", 1, 1, new() { isPassed = true }, []);
            }
        });
        // Two battles leave a single line, so the file isn't extended by a line per battle.
        Assert.Single(File.ReadAllLines(Path.Combine(folder, AnalyticManager.LogFile)));
        Directory.Delete(folder, recursive: true);

        var report = Assert.Single(log.Split('\n'), line => line.Contains("STG_of_this_test"));
        // The only report says 2, so the battle without consent was counted too.
        Assert.Contains("\"playCount\":2", report);
    }
}
