/*
 * Measures each long-term goal as a count done out of a total, with a text for the next step and
 * the screen that leads there. One method builds each aim from the session and the backend, and Of
 * puts them in order. OpenAimsWindow lists them, marks the first that isn't reached, and on a
 * click runs Choose, if there is one, before it opens Scene. An aim is a snapshot, so progress
 * shows only once Of is called again.
 */
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>Something great that is left once the story is won.</summary>
/// <param name="Text">The next step on the way there.</param>
/// <param name="Scene">The screen that leads there.</param>
/// <param name="Choose">Makes that screen open at the right place.</param>
sealed record OpenAim(string Icon, string Name, string Text, int Done, int All, string Scene, Action? Choose = null)
{
    public bool IsReached => Done >= All;

    /// <summary>All of them, those first that <see cref="Goal"/> names first. What is reached comes last.</summary>
    public static List<OpenAim> Of(GameHost game)
    {
        OpenAim?[] aims = [HardStreets(game), Events(game), Arena(game), Friends(game), Levels(game), Stones(game), Forge(game), Stars(game)];
        // OfType drops the forge while it is null. False sorts before true and OrderBy is stable,
        // so within each half the order of the array stays, and it decides which aim is marked as
        // next.
        return [.. aims.OfType<OpenAim>().OrderBy(static aim => aim.IsReached)];
    }

    static OpenAim HardStreets(GameHost game)
    {
        var districts = Enumerable.Range(0, District.All.Count).Select(area => StoryMap.ProgressOf(game, area, StagePlace.Hard)).ToList();
        var next = StoryMap.NextStage(game, isHard: true);
        var text = next is null ? "" : $"Next: {next.stageName}";
        // The prize is told only while its quest is not completed, so the text can end after the
        // stage name.
        if (next is not null && EventPrize.OfHardStreets(game) is { } prize) text += $". The last one brings {EventPrize.Tell(prize)}";
        return new("ui/crown", "The hard streets", text, districts.Sum(static one => one.Won), districts.Sum(static one => one.Stages), "SelectStage", LeadTo(game, next));
    }

    static OpenAim Events(GameHost game)
    {
        const string icon = "ui/adventure", name = "The events";
        var all = StreetEvent.Open(game).Count();
        var unbeaten = StreetEvent.Unbeaten(game).ToList();
        // With nothing unbeaten the aim counts as reached and leads to the list of events.
        // Otherwise the first unbeaten one is chosen and its details open; with 5 open and 2
        // unbeaten, it shows 3 of 5.
        if (unbeaten is not [var boss, ..]) return new(icon, name, "", all, all, "Dungeon");
        var text = $"Next: {boss.Name}. {EventPrize.Of(game, boss.Stage)?.description}";
        return new(icon, name, text, all - unbeaten.Count, all, "StageDetails", () => boss.Battle.Choose(game));
    }

    static OpenAim Arena(GameHost game)
    {
        // Without a user status the score counts as 0. Progress is the division of that score out
        // of the number of rank levels.
        var (rank, score) = (Goal.OfArena(game), game.Session.userStatus?.pvp.pvp_score ?? 0);
        return new("ui/arena", "The highest rank in the arena", $"{rank.Name} {rank.Text}", MasterRankData.GetDivision(score), MasterRankData.rankLevel.Count, "Arena_V2");
    }

    static OpenAim Friends(GameHost game)
    {
        // Chests come again every day and week.
        var friends = (game.Session.userQuests ?? []).FindAll(static quest => quest is { fighter_rarity: not null, quest_id: not (Quest.DailyChest or Quest.WeeklyChest) });
        // A fighter who already waits goes before any quest still to be done. Progress counts
        // claimed rewards and not completed quests, so a prize left unclaimed still keeps the aim
        // open.
        var next = friends.Find(static quest => quest.IsFighterWaiting) ?? friends.Find(static quest => !quest.is_rewards_claimed);
        var text = next switch
        {
            null => "",
            { IsFighterWaiting: true } => $"Waits for you: {next.quest_name}",
            _ => TellWay(game, next),
        };
        return new("ui/fighters", "Every fighter who wants to join you", text, friends.Count(static quest => quest.is_rewards_claimed), friends.Count, "Quest",
            next is null ? null : () => QuestWay.LeadTo(game, next));
    }

    /// <summary>What brings a fighter. A level of the player's own can be far, so this says how far, and where most of the experience is won.</summary>
    static string TellWay(GameHost game, Quest quest)
    {
        // Other quests, and a level that can't be worked out, fall back on the quest's own
        // description.
        if (quest.mission_type != Mission.Level || PlayerLevel.Of(game.Session.userStatus) is not { Needed: > 0 } now) return quest.description;
        var way = $"Your level {quest.total_sub_task}: {Phrases.Count(quest.total_sub_task - now.Level, "level")} to go";
        // Only stages with a result above 0, those already won, are compared. If there are none,
        // the distance alone is told.
        var best = (game.Session.stages ?? []).Where(stage => game.Backend.Stages.GetStageResultRate(stage.stageId) > 0).MaxBy(static stage => stage.extReward);
        return best is null ? way : $"{way}. {best.stageName} brings the most EXP";
    }

    static OpenAim Levels(GameHost game)
    {
        var team = game.Backend.Teams.GetMembers();
        // Levels start at 1, so each fighter counts the levels gained: levels 1, 4 and 10 give 0 +
        // 3 + 9 = 12.
        return new("ui/up", "Your whole team at the highest level", "Unlocks their ultimates",
            team.Sum(static fighter => fighter.level - 1), team.Count * (Fighter.HighestLevel - 1), "Gym");
    }

    static OpenAim Stones(GameHost game)
    {
        int[] sockets = [0, 1];
        var team = game.Backend.Teams.GetMembers();
        // Both sockets of each member count, filled or not, in the total: four members with three
        // stones show 3 of 8.
        return new("ui/chest", "A stone in every socket of your team", "Open boxes or craft them",
            team.Sum(fighter => sockets.Count(socket => !LevelGift.IsFree(fighter, socket))), team.Count * sockets.Length, "Fighters");
    }

    /// <summary>Null for a moment after the start, when the recipes are still unknown.</summary>
    static OpenAim? Forge(GameHost game)
    {
        if (game.Session.receipeResponse?.recipes.MaxBy(static recipe => recipe.required_lv) is not { } last) return null;
        // The cap keeps progress from passing the total once the player is beyond the last recipe.
        // Both are counted from level 1, so level 4 of a required 10 shows 3 of 9.
        var level = Math.Min(game.Session.userStatus?.craft_level ?? 1, last.required_lv);
        return new($"recipe/{last.recipe_id}", $"The {last.recipe_name} in the forge",
            $"Crafting level {last.required_lv} opens it: {last.oc_rarity_legendary_rate}% of what it makes is legendary", level - 1, last.required_lv - 1, "Crafting");
    }

    static OpenAim Stars(GameHost game)
    {
        var (won, all) = StoryMap.CountStars(game);
        var next = StoryMap.StageToMaster(game);
        var text = next is null ? "" : $"<color=gold>{StoryMap.TellMissingStars(game)}</color>, next in {next.stageName}";
        return new("ui/star", "Three stars on every stage of the story", text, won, all, "SelectStage", LeadTo(game, next));
    }

    /// <summary>
    /// Null leaves the screen to open without a choice. Otherwise the stage is stored only on the
    /// click, not while the list is built.
    /// </summary>
    static Action? LeadTo(GameHost game, Stage? stage) => stage is null ? null : () => StoryMap.Choose(game, stage);
}
