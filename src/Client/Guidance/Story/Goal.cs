using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Guidance;

/// <summary>Where the road of the story leads: to the next district, or to the boss at its end.</summary>
/// <param name="Text">The rest of the sentence after the name.</param>
/// <param name="Prize">What the player wins there, "a rare fighter". Empty if that is nothing new.</param>
/// <param name="Done">How many of its stages are won.</param>
sealed record Goal(string Name, string Text, string Prize, int Done, int Steps, FigureLook Boss)
{
    /// <summary>"in 3 fights"</summary>
    public string Left => $"in {Phrases.Count(Steps - Done, "fight")}";

    /// <summary>Null once the story is won. Then it is for the <see cref="Legends"/> that everybody plays.</summary>
    public static Goal? Of(GameHost game) =>
        StoryMap.NextStage(game, isHard: false) is { difficulty: StagePlace.Normal } next && StagePlace.Find(next.stageId) is { } place ? Beyond(game, place) : null;

    /// <param name="next">The next stage on the road.</param>
    public static Goal Beyond(GameHost game, StagePlace next)
    {
        var released = game.Session.consul ?? new();
        var story = StagePlace.All
            .Where(place => !place.IsEvent && place.Difficulty == next.Difficulty)
            .Where(place => place.Index < released.EndOfMap && !released.HIDDEN_STAGES.Contains(place.Stage)).ToList();
        // The last districts have only one stage each, so they are treated as one road.
        var road = story.FindAll(place => place.Zone == next.Zone || IsAlone(place) && IsAlone(next));
        var (done, end) = (road.IndexOf(next), road[^1]);
        var boss = MasterOf(end);
        var goal = new Goal(boss.monsterName, $"waits in {end.Name}", EventPrize.TellBest(game, road), done, road.Count, FighterLooks.Of(boss).AsLeader());
        // The next district is a greater goal than the boss of this one, who may have appeared before.
        var beyond = StagePlace.All.Where(place => place.Zone == end.Zone + 1 && place.Difficulty == next.Difficulty).ToList();
        return beyond.Count == 0 ? goal : goal with
        {
            Name = District.Find(beyond[0].Zone)!.AreaName,
            Text = "is the next district",
            Prize = EventPrize.TellBest(game, beyond),
            Boss = FighterLooks.Of(MasterOf(beyond[^1])).AsLeader(),
        };

        static StageMonster MasterOf(StagePlace place) => Cast.MasterOf(StageLibrary.Create(place.Stage)!);

        static bool IsAlone(StagePlace place) => StagePlace.All.Count(other => !other.IsEvent && other.Zone == place.Zone && other.Difficulty == place.Difficulty) == 1;
    }
}
