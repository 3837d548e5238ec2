using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Stages;

/// <summary>The place of a stage in the game. Stages without a row in the table, like the tutorial, are opened from elsewhere and lead to no other stage.</summary>
/// <param name="Zone">0 for an event outside the story.</param>
/// <param name="Number">Counts within the zone.</param>
/// <param name="Difficulty">1 is normal, 2 hard.</param>
public sealed record StagePlace(string Stage, int Zone, int Number, int Difficulty, string Name)
{
    public const int Normal = 1, Hard = 2;

    /// <summary>How many stages the first district has. Once they are won, the hard ones open, and the event of the red gang.</summary>
    public const int StagesBeforeHard = 9;

    const int FirstEventIndex = 101;

    /// <summary>The normal story from its beginning to its end, then the hard one, then the events.</summary>
    public static IReadOnlyList<StagePlace> All { get; } = [.. GameData.Rows("stages.tsv").Select(Read)
        .OrderBy(place => place.IsEvent).ThenBy(place => place.Difficulty).ThenBy(place => place.Zone).ThenBy(place => place.Number)];

    /// <summary>The last stage of the normal story.</summary>
    public static StagePlace EndOfStory { get; } = All.Last(static place => place is { IsEvent: false, Difficulty: Normal });

    static readonly Dictionary<string, StagePlace> ByStage = All.ToDictionary(place => place.Stage);

    public bool IsEvent => Zone == 0;

    /// <summary>Opens after <see cref="StagesBeforeHard"/> stages.</summary>
    public bool IsForExperienced => Difficulty == Hard || Stage is "STGHell_1" or "STGH_1";

    /// <summary>The number in the whole story, without gaps. A new stage can change it. Events are numbered separately.</summary>
    public int Index => IsEvent ? FirstEventIndex - 1 + Number : CountUpTo(Difficulty, Mark);

    /// <summary>Identifies the place in stored data, because new stages don't change it.</summary>
    public int Mark => Zone * 1000 + Number;

    public static StagePlace? Find(string stage) => ByStage.GetValueOrDefault(stage);

    /// <summary>The number of story stages up to and including a mark.</summary>
    public static int CountUpTo(int difficulty, int mark) => All.Count(place => !place.IsEvent && place.Difficulty == difficulty && place.Mark <= mark);

    static StagePlace Read(Row row)
    {
        var (zone, number, difficulty) = (row.Int("zone"), row.Int("number"), row.Int("difficulty"));
        // Leaderboards cut off the last three characters to get the name of the zone.
        var name = row["name"] is { Length: > 0 } own ? own : $"{District.Find(zone)?.ZoneName}{(difficulty == Hard ? " Hard" : "")} {number:00}";
        return new(row["stage"], zone, number, difficulty, name);
    }
}
