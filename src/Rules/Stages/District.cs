using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Stages;

/// <summary>A part of the city. The story goes through them in the order of the table.</summary>
/// <param name="Zone">Its number in the story, from 1 on.</param>
/// <param name="Id">The id in saved choices.</param>
/// <param name="ZoneName">The name on leaderboards.</param>
/// <param name="AreaName">The name on the map.</param>
public sealed record District(int Zone, string Id, string ZoneName, string AreaName)
{
    public static IReadOnlyList<District> All { get; } =
        [.. GameData.Rows("districts.tsv").Select((row, index) => new District(index + 1, row["id"], row["zoneName"], row["areaName"]))];

    /// <summary>Null for a zone outside the city, such as the training hall.</summary>
    public static District? Find(int zone) => All.ElementAtOrDefault(zone - 1);
}
