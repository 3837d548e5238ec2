using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>The player's next important goal, and the progress toward it.</summary>
sealed record Goal
{
    /// <summary>The number of victories that lead to a new rank in the arena.</summary>
    const int Stars = 4;

    /// <summary>The icon of a fighter who isn't known yet.</summary>
    const string Somebody = "ui/recruit";

    /// <summary>Levels and stars take many steps, so a bar of this length shows how far the player is.</summary>
    const int BarSteps = 10;

    /// <summary>The next district, the boss at the end of the road, an event, or a rank of the arena.</summary>
    public required string Name { get; init; }

    /// <summary>The rest of the sentence after the name.</summary>
    public required string Text { get; init; }

    /// <summary>What is left to do: "in 3 fights". Empty if that is nothing.</summary>
    public required string Left { get; init; }

    /// <summary>The number of completed steps.</summary>
    public required int Done { get; init; }

    public required int Steps { get; init; }

    /// <summary>The screen where the player can continue.</summary>
    public required string Scene { get; init; }

    /// <summary>What it brings, in few words: "A RARE FIGHTER". Empty where the name says it.</summary>
    public string Prize { get; init; } = "";

    /// <summary>Null for a rank or a level.</summary>
    public FigureLook? Boss { get; init; }

    /// <summary>The division of the rank; 0 for anything else.</summary>
    public int Division { get; init; }

    /// <summary>Where there is neither a boss nor a rank.</summary>
    public string Icon { get; init; } = Somebody;

    /// <summary>The quest that the board opens with.</summary>
    public Quest? Quest { get; init; }

    /// <summary>Makes the screen open at the right place, and names it.</summary>
    public string Prepare(GameHost game)
    {
        if (Quest is not null) QuestWay.LeadTo(game, Quest);
        return Scene;
    }

    /// <summary>The face of the boss, the crest of the rank, or an icon.</summary>
    public Widget Picture(GameHost game, int size)
    {
        if (Boss is not null) return new FaceView(game, Boss, size);
        return Division > 0 ? RankBadge.Crest(game, Division, size) : game.Ui.IconImage(Icon, size);
    }

    public static Goal Of(GameHost game) =>
        Challenge.Of(game) switch
        {
            { Title: StoryMap.NextTitle, Stage: { } next } when StagePlace.Find(next.stageId) is { } place => OfStory(game, place),
            { Stage: null } dungeon => OfEvents(game, dungeon),
            _ => OfEvening(game, game.ServerClock.Now.DayOfYear),
        };

    /// <summary>Once the story and the events are won, each day another of the aims with a prize comes first.</summary>
    public static Goal OfEvening(GameHost game, int day)
    {
        var rank = OfArena(game);
        var nextRank = rank.Left.Length > 0 ? rank : null;
        Goal?[] all = [OfChest(game), nextRank, OfStars(game), OfForge(game), OfLevel(game)];
        var open = all.OfType<Goal>().ToList();
        return open.Count == 0 ? rank : open[day % open.Count];
    }

    /// <summary>Whether a quest brings more than one more fighter of a kind of which the player has a whole team.</summary>
    static bool IsWanted(GameHost game, Quest quest) =>
        quest.fighter_rarity is not { } rarity || (game.Session.fighters ?? []).Count(fighter => fighter.rarity_id >= rarity) < Team.Size;

    /// <summary>The chest of the week, for which somebody joins. Null once it is open.</summary>
    static Goal? OfChest(GameHost game)
    {
        var quests = game.Session.userQuests ?? [];
        var chest = quests.Find(static quest => quest is { quest_id: Quest.WeeklyChest, is_rewards_claimed: false, fighter_rarity: not null });
        if (chest is null || !IsWanted(game, chest)) return null;
        var finished = quests.Count(quest => quest.quest_type == chest.quest_type && quest != chest && quest.is_completed);
        var left = Math.Max(0, Quest.WeeklyChestNeeds - finished);
        var prize = EventPrize.Tell(chest);
        return new()
        {
            Name = chest.quest_name,
            Text = $"brings {prize}",
            Left = left == 0 ? "Now!" : Phrases.Count(left, "quest"),
            Done = Quest.WeeklyChestNeeds - left,
            Steps = Quest.WeeklyChestNeeds,
            Scene = "Quest",
            Prize = prize.ToUpperInvariant(),
            Quest = chest,
        };
    }

    /// <summary>The next recipe that the player's crafting opens. Null if there is none, or none is known yet.</summary>
    static Goal? OfForge(GameHost game)
    {
        if (game.Session is not { userStatus.craft_level: var level, receipeResponse.recipes: { } recipes }) return null;
        var next = recipes.Where(recipe => recipe.required_lv > level).MinBy(static recipe => recipe.required_lv);
        if (next is null) return null;
        return new()
        {
            Name = next.recipe_name,
            Text = "is your next recipe",
            Left = Phrases.Count(next.required_lv - level, "crafting level"),
            Done = level * BarSteps / next.required_lv,
            Steps = BarSteps,
            Scene = "Crafting",
            Icon = $"recipe/{next.recipe_id}",
        };
    }

    static Goal OfEvents(GameHost game, Challenge next)
    {
        var (left, all) = (StreetEvent.Unbeaten(game).Count(), StreetEvent.Open(game).Count());
        return new()
        {
            Name = $"Event {next.Name}",
            Text = EventPrize.Of(game, next.Battle.Stage) is { fighter_rarity: not null } prize ? $"brings {EventPrize.Tell(prize)}" : "waits for you",
            Left = Phrases.Count(left, "event"),
            Done = all - left,
            Steps = all,
            Scene = "Dungeon",
            Boss = StreetEvent.Find(next.Battle.Stage)?.Look,
        };
    }

    /// <summary>The next level of the player's own for which a fighter joins. Null after the last one.</summary>
    static Goal? OfLevel(GameHost game)
    {
        var next = game.Session.userQuests?
            .Where(quest => quest is { mission_type: Mission.Level, fighter_rarity: not null, is_completed: false } && IsWanted(game, quest))
            .MinBy(static quest => quest.total_sub_task);
        if (next is null) return null;
        var (level, needed) = (game.Session.userStatus?.level ?? 0, next.total_sub_task);
        return new()
        {
            Name = $"Your level {needed}",
            Text = $"brings {EventPrize.Tell(next)}",
            Left = Phrases.Count(needed - level, "level"),
            Done = level * BarSteps / needed,
            Steps = BarSteps,
            Scene = "SelectStage",
            Prize = EventPrize.Tell(next).ToUpperInvariant(),
        };
    }

    /// <summary>The next number of stars that brings something. Null after the last one.</summary>
    static Goal? OfStars(GameHost game)
    {
        if (NextStars(game) is not { } next || !IsWanted(game, next)) return null;
        var prize = TellPrize(game, next);
        return new()
        {
            Name = $"{next.total_sub_task} story stars",
            Text = $"bring {prize}",
            Left = Phrases.Count(StarsUntil(next), "story star"),
            Done = next.completed_sub_tasks * BarSteps / next.total_sub_task,
            Steps = BarSteps,
            Scene = "SelectStage",
            Prize = prize.ToUpperInvariant(),
            Icon = next.fighter_rarity is null ? $"item/{next.GetRewards().First().item_id}" : Somebody,
        };
    }

    /// <summary>The quest for the next number of stars.</summary>
    public static Quest? NextStars(GameHost game) => game.Session.userQuests?
        .Where(static quest => quest is { mission_type: Mission.Stars, is_completed: false })
        .MinBy(static quest => quest.total_sub_task);

    public static int StarsUntil(Quest quest) => quest.total_sub_task - quest.completed_sub_tasks;

    /// <summary>Who joins for a quest, or else all that it brings.</summary>
    public static string TellPrize(GameHost game, Quest quest) => quest.fighter_rarity is null
        ? string.Join(", ", quest.GetRewards().Select(thing => ItemWords.Count(thing)))
        : EventPrize.Tell(quest);

    static Goal OfStory(GameHost game, StagePlace next)
    {
        var released = game.Session.consul ?? new();
        var story = StagePlace.All
            .Where(place => !place.IsEvent && place.Difficulty == next.Difficulty)
            .Where(place => place.Index < released.EndOfMap && !released.HIDDEN_STAGES.Contains(place.Stage)).ToList();
        // The last districts have only one stage each, so they are treated as one road.
        var road = story.FindAll(place => place.Zone == next.Zone || IsAlone(place) && IsAlone(next));
        var (done, end) = (road.IndexOf(next), road[^1]);
        var isHard = next.Difficulty == StagePlace.Hard;
        var boss = MasterOf(end);
        var goal = new Goal
        {
            Name = boss.monsterName,
            Text = $"waits in {end.Name}",
            Left = $"in {Phrases.Count(road.Count - done, "fight")}",
            Done = done,
            Steps = road.Count,
            Scene = "SelectStage",
            Boss = FighterLooks.Of(boss).AsLeader(),
        };
        if (isHard) return EventPrize.OfHardStreets(game) is { } prize ? goal with { Text = $"is worth {EventPrize.Tell(prize)}" } : goal;
        // The next district is a greater goal than the boss of this one, who may have appeared before.
        var beyond = StagePlace.All.LastOrDefault(place => place.Zone == end.Zone + 1 && place.Difficulty == next.Difficulty);
        return beyond is null ? goal : goal with
        {
            Name = District.Find(beyond.Zone)!.AreaName,
            Text = "is the next district",
            Boss = FighterLooks.Of(MasterOf(beyond)).AsLeader(),
        };

        static StageMonster MasterOf(StagePlace place) => Cast.MasterOf(StageLibrary.Create(place.Stage)!);

        static bool IsAlone(StagePlace place) => StagePlace.All.Count(other => !other.IsEvent && other.Zone == place.Zone && other.Difficulty == place.Difficulty) == 1;
    }

    /// <summary>The next rank of the arena, and after the last one the player's place.</summary>
    public static Goal OfArena(GameHost game)
    {
        var arena = game.Session.userStatus?.pvp ?? new();
        var (division, stars) = (MasterRankData.GetDivision(arena.pvp_score), MasterRankData.GetStar(arena.pvp_score));
        var rank = MasterRankData.GetRank(division);
        if (division == MasterRankData.rankLevel.Count)
            return new()
            {
                Name = rank.rankName,
                Text = arena.pvp_rank > 1 ? $"is yours, and place {arena.pvp_rank} of all" : "is yours, and the first place",
                Left = "",
                Done = Stars,
                Steps = Stars,
                Scene = "Arena_V2",
                Division = division,
            };
        var next = MasterRankData.GetRank(division + 1);
        var quest = game.Session.userQuests?.Find(quest => quest is { mission_type: Mission.Rank, is_completed: false } && quest.total_sub_task == division + 1 && IsWanted(game, quest));
        var prize = quest is null ? "" : TellPrize(game, quest);
        return new()
        {
            Name = next.rankName,
            // Only some ranks pay more than the one before.
            Text = prize.Length > 0 ? $"brings {prize}"
                : next.Tokens > rank.Tokens ? $"pays {next.Tokens} tokens a victory"
                : "is your next rank",
            Left = Phrases.Count(Stars - stars, "victory", "victories"),
            Done = stars,
            Steps = Stars,
            Scene = "Arena_V2",
            Prize = prize.Length > 0 ? prize.ToUpperInvariant() : "YOUR NEXT RANK",
            Division = division + 1,
        };
    }
}
