using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>A line-up is the fighters of a team in the order of their places, the front one first. Null is a free place.</summary>
static class LineUps
{
    /// <summary>The session creates new objects when it loads the roster again, so only the id counts.</summary>
    public static bool Has(this IEnumerable<Fighter?> lineUp, Fighter fighter) => lineUp.Any(member => member?.fighter_id == fighter.fighter_id);

    /// <summary>The team as an array with all places, including the free ones.</summary>
    public static Fighter?[] Placed(this IReadOnlyList<Fighter?> team) => [.. Enumerable.Range(0, Team.Size).Select(team.ElementAtOrDefault)];
}
