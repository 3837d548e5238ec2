using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Stages;

/// <summary>Where a stage stands in the game. Stages without a line in the table, like the lesson, are entered from elsewhere and lead nowhere.</summary>
/// <param name="Zone">0 is an event beside the story.</param>
/// <param name="Number">Counts within the zone.</param>
/// <param name="Difficulty">1 is normal, 2 hard.</param>
public sealed record StagePlace(string Stage, int Zone, int Number, int Difficulty, string Name)
{
    public const int Normal = 1, Hard = 2;

    /// <summary>As many stages must be won before the hard ones open, and the event of the red gang.</summary>
    public const int StagesBeforeHard = 9;

    const int FirstEventIndex = 101;

    /// <summary>The normal story from its beginning to its end, then the hard one, then the events.</summary>
    public static IReadOnlyList<StagePlace> All { get; } = [.. GameData.Rows("stages.tsv").Select(Read)
        .OrderBy(place => place.IsEvent).ThenBy(place => place.Difficulty).ThenBy(place => place.Zone).ThenBy(place => place.Number)];

    static readonly Dictionary<string, StagePlace> ByStage = All.ToDictionary(place => place.Stage);

    public bool IsEvent => Zone == 0;

    /// <summary>Opens with <see cref="StagesBeforeHard"/>.</summary>
    public bool IsForExperienced => Difficulty == Hard || Stage is "STGHell_1" or "STGH_1";

    /// <summary>Its number in the whole story, without gaps; a new stage can change it. Events are counted apart.</summary>
    public int Index => IsEvent ? FirstEventIndex - 1 + Number : CountUpTo(Difficulty, Mark);

    /// <summary>Stands for the place in whatever is stored: no other stage can shift it.</summary>
    public int Mark => Zone * 1000 + Number;

    public static StagePlace? Find(string stage) => ByStage.GetValueOrDefault(stage);

    /// <summary>How many stages of the story lie before a mark, its own included.</summary>
    public static int CountUpTo(int difficulty, int mark) => All.Count(place => !place.IsEvent && place.Difficulty == difficulty && place.Mark <= mark);

    static StagePlace Read(Row row)
    {
        var (zone, number, difficulty) = (row.Int("zone"), row.Int("number"), row.Int("difficulty"));
        // The boards cut the last three letters off to name the zone.
        var name = row["name"] is { Length: > 0 } own ? own : $"{District.Find(zone)?.ZoneName}{(difficulty == Hard ? " Hard" : "")} {number:00}";
        return new(row["stage"], zone, number, difficulty, name);
    }
}
