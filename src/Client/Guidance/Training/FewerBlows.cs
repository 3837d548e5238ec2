using Dorvane.Rules.Stages;

namespace Dorvane.Client.Guidance;

/// <summary>Explains more damage by the player's next fight: an enemy falls after fewer blows.</summary>
static class FewerBlows
{
    /// <summary>With more blows, one less wouldn't be noticed.</summary>
    const int Most = 6;

    /// <summary>"Thug in The Street 02 falls after 3 blows instead of 4". Empty if no enemy there falls sooner.</summary>
    /// <param name="before">The least damage of a blow, so that the promise holds for every one that hits.</param>
    /// <param name="now">The same once it is harder.</param>
    public static string Tell(GameHost game, int before, int now)
    {
        if (before <= 0 || now <= before || Challenge.Ahead(game) is not { } ahead || StageLibrary.Create(ahead.Stage) is not { } stage) return "";
        // Enemies of the same name have more HP in later waves, and the promise has to be true for all of them. Those with an element are left out, because it could weaken the blow.
        var kinds = stage.eventBlockList.SelectMany(static wave => wave.enemyList).GroupBy(static enemy => enemy.monsterName)
            .Where(static same => same.All(static enemy => enemy is { protection: 0, element: "" }));
        return kinds.Select(same => (Name: same.Key, Before: same.Max(enemy => Count(enemy, before)), Now: same.Max(enemy => Count(enemy, now))))
            .Where(static enemy => enemy.Now < enemy.Before && enemy.Before <= Most)
            .OrderBy(static enemy => (float)enemy.Now / enemy.Before)
            .Select(enemy => $"{enemy.Name} in {ahead.NameOnMap} falls after {Phrases.Count(enemy.Now, "blow")} instead of {enemy.Before}").FirstOrDefault() ?? "";

        // An enemy with a last stand takes one more.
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
