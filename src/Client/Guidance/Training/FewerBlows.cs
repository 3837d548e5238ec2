using Dorvane.Rules.Stages;

namespace Dorvane.Client.Guidance;

/// <summary>Tells what more damage is good for in the fight that the player has ahead.</summary>
static class FewerBlows
{
    /// <summary>Nobody counts more blows than that.</summary>
    const int Most = 6;

    /// <summary>"Thug in The Street 02 falls after 3 blows instead of 4". Empty if nobody there falls sooner.</summary>
    /// <param name="before">The least damage of a blow, so that the promise holds for every one that hits.</param>
    /// <param name="now">The same once it is harder.</param>
    public static string Tell(GameHost game, int before, int now)
    {
        if (before <= 0 || now <= before || Challenge.Ahead(game) is not { } ahead || StageLibrary.Create(ahead.Stage) is not { } stage) return "";
        // Those of the same name have more HP in later waves, and the promise holds for all of them. An element could weaken the blow.
        var kinds = stage.eventBlockList.SelectMany(static wave => wave.enemyList).GroupBy(static enemy => enemy.monsterName)
            .Where(static same => same.All(static enemy => enemy is { protection: 0, element: "" }));
        return kinds.Select(same => (Name: same.Key, Before: same.Max(enemy => Count(enemy, before)), Now: same.Max(enemy => Count(enemy, now))))
            .Where(static enemy => enemy.Now < enemy.Before && enemy.Before <= Most)
            .OrderBy(static enemy => (float)enemy.Now / enemy.Before)
            .Select(enemy => $"{enemy.Name} in {ahead.NameOnMap} falls after {Phrases.Count(enemy.Now, "blow")} instead of {enemy.Before}").FirstOrDefault() ?? "";

        // Whoever hangs on at the end takes one more.
        static int Count(StageMonster enemy, int damage) => (enemy.HP + damage - 1) / damage + (enemy.hasLastStand ? 1 : 0);
    }

    /// <summary>The same for a step that makes several attacks harder: "With Rampage, Thug in The Street 02 falls after 3 blows instead of 4".</summary>
    public static string Tell(GameHost game, FighterForecast forecast)
    {
        foreach (var blow in forecast.LeastDamage)
            if (Tell(game, blow.Before, blow.Now) is { Length: > 0 } told) return $"With {blow.Name}, {told}";
        return "";
    }
}
