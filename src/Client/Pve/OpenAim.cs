using Dorvane.Client.Dungeon;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Pve;

/// <summary>Something great that is left once the story is won.</summary>
/// <param name="Text">The next step on the way there.</param>
/// <param name="Scene">The screen that leads there.</param>
sealed record OpenAim(string Icon, string Name, string Text, int Done, int All, string Scene)
{
    public bool IsReached => Done >= All;

    /// <summary>All of them, those first that <see cref="Goal"/> names first. What is reached comes last.</summary>
    public static List<OpenAim> Of(GameHost game)
    {
        var (session, team) = (game.Session, game.Backend.Teams.GetMembers());
        var hard = Count(StagePlace.Hard);
        var normal = Count(StagePlace.Normal);
        var events = DungeonController.Open(game).Count();
        var unbeaten = DungeonController.Unbeaten(game).ToList();
        var rank = Goal.OfArena(game);
        // Chests come again every day and week.
        var friends = (session.userQuests ?? []).Where(static quest => quest is { fighter_rarity: not null, quest_id: not (Quest.DailyChest or Quest.WeeklyChest) }).ToList();
        var friend = friends.Find(static quest => quest.IsFighterWaiting) ?? friends.Find(static quest => !quest.is_rewards_claimed);
        var (stones, sockets) = (team.Sum(static fighter => Sockets.Count(socket => !LevelGift.IsFree(fighter, socket))), team.Count * Sockets.Length);
        OpenAim[] aims =
        [
            new("ui/crown", "The hard streets", StoryMap.NextStage(game, isHard: true) is { } next ? $"Next: {next.stageName}{(EventPrize.OfHardStreets(game) is { } prize ? $". The last one brings {EventPrize.Tell(prize)}" : "")}" : "", hard.Won, hard.Stages, "SelectStage"),
            new("ui/adventure", "The events", unbeaten.Count > 0 ? $"Next: {unbeaten[0].Name}. {EventPrize.Of(game, unbeaten[0].Stage)?.description}" : "", events - unbeaten.Count, events, "Dungeon"),
            new("ui/arena", "The top of the arena", $"{rank.Name} {rank.Text}", MasterRankData.GetDivision(session.userStatus?.pvp.pvp_score ?? 0), MasterRankData.rankLevel.Count, "Arena_V2"),
            new("ui/fighters", "Every fighter who wants to join you", friend is null ? "" : friend.IsFighterWaiting ? $"Waits for you: {friend.quest_name}" : friend.description, friends.Count(static quest => quest.is_rewards_claimed), friends.Count, "Quest"),
            new("ui/up", "Your whole team at the highest level", "Unlocks their ultimates", team.Sum(static fighter => fighter.level - 1), team.Count * (Fighter.HighestLevel - 1), "Gym"),
            new("ui/chest", "A stone in every socket of your team", "Open boxes or craft them", stones, sockets, "Fighters"),
            new("ui/star", "Three stars on every stage", StoryMap.StageToMaster(game) is { } stage ? $"Next: {stage.stageName}. Three stars let you skip a stage" : "", normal.Stars + hard.Stars, (normal.Stages + hard.Stages) * StagingController.AllStars, "SelectStage"),
        ];
        return [.. aims.OrderBy(static aim => aim.IsReached)];

        (int Won, int Stages, int Stars) Count(int difficulty) => District.All.Index().Select(district => StoryMap.ProgressOf(game, district.Index, difficulty))
            .Aggregate(static (sum, one) => (sum.Won + one.Won, sum.Stages + one.Stages, sum.Stars + one.Stars));
    }

    static readonly int[] Sockets = [0, 1];
}
