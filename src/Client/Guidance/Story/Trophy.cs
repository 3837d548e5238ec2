using Dorvane.Art.Scenery.Rooms;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Guidance;

/// <summary>Something great that the player has won. It can be seen in the hall of the club.</summary>
/// <param name="Name">Its name among the <see cref="Trophies"/>.</param>
/// <param name="Text">What it was won for.</param>
sealed record Trophy(string Name, string Text, bool IsWon)
{
    /// <summary>The last place in the arena that brings a cup.</summary>
    const int LastPlace = 3;

    public static List<Trophy> Of(GameHost game)
    {
        var (session, arena) = (game.Session, game.Session.userStatus?.pvp ?? new());
        var events = (session.userQuests ?? []).Where(static quest => quest.mission_type == Mission.BeatStage).OrderBy(static quest => quest.quest_id).Take(Trophies.Medals);
        List<Trophy> all =
        [
            new(Trophies.Belt, "The champions' belt: you have won the whole story", session.userStageIndex >= StagePlace.EndOfStory.Index),
            new(Trophies.Cup, "You are among the first three of the arena", arena is { pvp_score: > 0, pvp_rank: > 0 and <= LastPlace }),
            .. events.Select((quest, number) => new Trophy(Trophies.Medal(number), $"You have won the event {quest.quest_name}", game.Backend.Stages.GetStageResultRate(quest.attribute1) > 0)),
            .. District.All.Take(Trophies.Stars).Select((district, area) => new Trophy(Trophies.Star(area), $"{district.AreaName}: every star is yours", HasAllStars(game, area))),
        ];
        return all.FindAll(static trophy => trophy.IsWon);
    }

    static bool HasAllStars(GameHost game, int area) => StoryMap.ProgressOf(game, area, StagePlace.Normal) is { Stages: > 0 } district && district.Stars == district.Stages * StageResult.AllStars;
}
