using Dorvane.Art.Scenery.Rooms;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Lobby;

/// <summary>Something great that the player has won. It can be seen in the hall of the club from then on.</summary>
/// <param name="Name">Its name among the <see cref="Trophies"/>.</param>
/// <param name="Text">What it was won for.</param>
sealed record Trophy(string Name, string Text, bool IsWon)
{
    /// <summary>The last place in the arena that brings a cup.</summary>
    const int LastPlace = 3;

    /// <summary>All trophies of the player, and which of them have arrived since the last visit.</summary>
    public static (List<Trophy> Won, List<Trophy> New) Of(GameHost game)
    {
        var seen = game.Settings.GetString(SavedKeys.SeenTrophies(game.Session)).Split(',');
        var won = All(game, seen).Where(static trophy => trophy.IsWon).ToList();
        return (won, won.FindAll(trophy => !seen.Contains(trophy.Name)));
    }

    public static void Remember(GameHost game, IEnumerable<Trophy> won) =>
        game.Settings.SetString(SavedKeys.SeenTrophies(game.Session), string.Join(',', won.Select(static trophy => trophy.Name)));

    static IEnumerable<Trophy> All(GameHost game, string[] seen)
    {
        var (session, arena) = (game.Session, game.Session.userStatus?.pvp ?? new());
        var events = (session.userQuests ?? []).Where(static quest => quest.mission_type == Mission.BeatStage).OrderBy(static quest => quest.quest_id).Take(Trophies.Medals);
        return
        [
            new(Trophies.Belt, "The champions' belt: you have won the whole story", session.userStageIndex >= StagePlace.EndOfStory.Index),
            // It stays when others have overtaken the player.
            new(Trophies.Cup, "You have been among the first three of the arena", arena is { pvp_score: > 0, pvp_rank: > 0 and <= LastPlace } || seen.Contains(Trophies.Cup)),
            .. events.Select((quest, number) => new Trophy(Trophies.Medal(number), $"You have won the event {quest.quest_name}", game.Backend.Stages.GetStageResultRate(quest.attribute1) > 0)),
            .. District.All.Take(Trophies.Stars).Select((district, area) => new Trophy(Trophies.Star(area), $"{district.AreaName}: every star is yours", HasAllStars(game, area))),
        ];
    }

    static bool HasAllStars(GameHost game, int area) => StoryMap.ProgressOf(game, area, StagePlace.Normal) is { Stages: > 0 } district && district.Stars == district.Stages * StageResult.AllStars;
}
