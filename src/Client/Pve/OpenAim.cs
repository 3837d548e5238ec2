/*
 * Turns the player's progress into a list of long-term aims, each with a count of done and all
 * steps and the screen where it goes on. Of first gathers the state from the session, the team,
 * the story map and the quests, then makes one record per aim and moves the reached ones to the
 * end. Choose is null where a screen needs no preparation; otherwise it has to run for the screen
 * to open at the right place. Texts are mostly empty once nothing is left to point to.
 */
using Dorvane.Client.Dungeon;
using Dorvane.Client.Quests;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Pve;

/// <summary>Something great that is left once the story is won.</summary>
/// <param name="Text">The next step on the way there.</param>
/// <param name="Scene">The screen that leads there.</param>
/// <param name="Choose">Makes that screen open at the right place.</param>
sealed record OpenAim(string Icon, string Name, string Text, int Done, int All, string Scene, Action? Choose = null)
{
    /// <summary>
    /// An aim without any steps counts as reached too, because 0 &gt;= 0: for example the events
    /// while none is open.
    /// </summary>
    public bool IsReached => Done >= All;

    /// <summary>All of them, those first that <see cref="Goal"/> names first. What is reached comes last.</summary>
    public static List<OpenAim> Of(GameHost game)
    {
        var (session, team) = (game.Session, game.Backend.Teams.GetMembers());
        // Adds up won and existing hard stages over all districts. The third value isn't used and
        // is 0 only to keep the shape of the tuple.
        var hard = District.All.Index().Select(district => StoryMap.ProgressOf(game, district.Index, StagePlace.Hard)).Aggregate(static (sum, one) => (sum.Won + one.Won, sum.Stages + one.Stages, 0));
        var events = DungeonController.Open(game).Count();
        var unbeaten = DungeonController.Unbeaten(game).ToList();
        var boss = unbeaten.FirstOrDefault();
        var (rank, arena) = (Goal.OfArena(game), session.userStatus?.pvp ?? new());
        // Chests come again every day and week.
        var friends = (session.userQuests ?? []).Where(static quest => quest is { fighter_rarity: not null, quest_id: not (Quest.DailyChest or Quest.WeeklyChest) }).ToList();
        // A fighter who is ready to join goes before one who still has to be earned. Null once
        // every reward is claimed.
        var friend = friends.Find(static quest => quest.IsFighterWaiting) ?? friends.Find(static quest => !quest.is_rewards_claimed);
        var (next, toMaster) = (StoryMap.NextStage(game, isHard: true), StoryMap.StageToMaster(game));
        var (wonStars, allStars) = StoryMap.CountStars(game);
        // Counts the filled sockets. A team of five has 5 * 2 = 10 of them.
        var (stones, sockets) = (team.Sum(static fighter => Sockets.Count(socket => !LevelGift.IsFree(fighter, socket))), team.Count * Sockets.Length);
        // It is unknown for a moment after the start.
        var (recipe, crafting) = (session.receipeResponse?.recipes.MaxBy(static one => one.required_lv), session.userStatus?.craft_level ?? 1);
        // The order here is the order shown among aims that are equally reached or not. Being
        // first in the arena is a step beyond the last division, hence the + 1 on both sides.
        // Levels are counted from 1, so a new fighter adds 0 steps. A recipe for level 10 at
        // crafting level 4 gives 3 of 9, and Math.Min keeps higher levels from passing the end.
        // Without a known recipe, that aim is left out.
        OpenAim[] aims =
        [
            new("ui/crown", "The hard streets", next is null ? "" : $"Next: {next.stageName}{(EventPrize.OfHardStreets(game) is { } prize ? $". The last one brings {EventPrize.Tell(prize)}" : "")}", hard.Won, hard.Stages, "SelectStage", Lead(next)),
            new("ui/adventure", "The events", boss is null ? "" : $"Next: {boss.Name}. {EventPrize.Of(game, boss.Stage)?.description}", events - unbeaten.Count, events,
                boss is null ? "Dungeon" : "StageDetails", boss is null ? null : () => boss.Choose(game)),
            new("ui/arena", "The first place in the arena", $"{rank.Name} {rank.Text}", MasterRankData.GetDivision(arena.pvp_score) + (arena.pvp_rank == 1 ? 1 : 0), MasterRankData.rankLevel.Count + 1, "Arena_V2"),
            new("ui/fighters", "Every fighter who wants to join you", friend is null ? "" : friend.IsFighterWaiting ? $"Waits for you: {friend.quest_name}" : TellWay(game, friend), friends.Count(static quest => quest.is_rewards_claimed), friends.Count, "Quest",
                friend is null ? null : () => QuestController.LeadTo(game, friend)),
            new("ui/up", "Your whole team at the highest level", "Unlocks their ultimates", team.Sum(static fighter => fighter.level - 1), team.Count * (Fighter.HighestLevel - 1), "Gym"),
            new("ui/chest", "A stone in every socket of your team", "Open boxes or craft them", stones, sockets, "Fighters"),
            .. recipe is null ? Array.Empty<OpenAim>() : [new($"recipe/{recipe.recipe_id}", $"The {recipe.recipe_name} in the forge", $"Crafting level {recipe.required_lv} opens it: {recipe.oc_rarity_legendary_rate}% of what it makes is legendary",
                Math.Min(crafting, recipe.required_lv) - 1, recipe.required_lv - 1, "Crafting")],
            new("ui/star", "Three stars on every stage of the story", toMaster is null ? "" : $"<color=gold>{StoryMap.TellMissingStars(game)}</color>, next in {toMaster.stageName}. {(Goal.NextStars(game) is { } gift ? $"{Goal.StarsUntil(gift)} more bring {Goal.TellPrize(game, gift)}" : "With three stars, you can skip a stage")}", wonStars, allStars, "SelectStage", Lead(toMaster)),
        ];
        // False sorts before true, and OrderBy is stable, so both groups keep their order from
        // above.
        return [.. aims.OrderBy(static aim => aim.IsReached)];

        Action? Lead(Stage? stage) => stage is null ? null : () => StoryMap.Choose(game, stage);
    }

    /// <summary>What brings a fighter. A level of the player's own can be far, so this says how far, and where most of the experience is won.</summary>
    static string TellWay(GameHost game, Quest quest)
    {
        // Other kinds of quests, and a level about which nothing can be told, fall back to the
        // quest's own description.
        if (quest.mission_type != Mission.Level || PlayerLevel.Of(game.Session.userStatus) is not { Needed: > 0 } now) return quest.description;
        // Only stages with a result above 0 are compared. If there is none, the hint is dropped
        // from the sentence.
        var best = (game.Session.stages ?? []).Where(stage => game.Backend.Stages.GetStageResultRate(stage.stageId) > 0).MaxBy(static stage => stage.extReward);
        // At level 17, a quest for level 20 reads "Your level 20: 3 levels to go".
        var left = quest.total_sub_task - now.Level;
        return $"Your level {quest.total_sub_task}: {(left == 1 ? "1 level" : $"{left} levels")} to go{(best is null ? "" : $". {best.stageName} brings the most EXP")}";
    }

    /// <summary>
    /// The socket numbers to check on each fighter. The length also gives the total, so both counts
    /// follow a change here.
    /// </summary>
    static readonly int[] Sockets = [0, 1];
}
