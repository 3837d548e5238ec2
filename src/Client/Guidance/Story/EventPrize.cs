using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Guidance;

/// <summary>The great prize for the first victory in an event, and whoever joins for one in the story. It is paid as a quest, in addition to the battle's own rewards.</summary>
static class EventPrize
{
    /// <summary>The quest with the prize, also once the player has taken it. Null if the stage has none.</summary>
    public static Quest? Find(GameHost game, string stage) =>
        game.Session.userQuests?.Find(quest => (quest.mission_type == Mission.BeatStage || quest.fighter_rarity is not null) && quest.attribute1 == stage);

    /// <summary>The quest with the prize. Null if the stage has none, or if the player has taken it.</summary>
    public static Quest? Of(GameHost game, string stage) => Find(game, stage) is { is_rewards_claimed: false } prize ? prize : null;

    /// <summary>The quest for the last hard stage, for which somebody joins. Null once it is done.</summary>
    public static Quest? OfHardStreets(GameHost game) =>
        game.Session.userQuests?.Find(static quest => quest is { mission_type: Mission.HardStory, fighter_rarity: not null, is_completed: false });

    /// <summary>What a quest brings that matters most: "an epic fighter".</summary>
    public static string Tell(Quest quest) => (Fighter.Rarity?)quest.fighter_rarity switch
    {
        null => string.Join(", ", quest.GetRewards().Select(static thing => ItemWords.Count(thing))),
        Fighter.Rarity.Legendary => "a legend",
        Fighter.Rarity.Epic => "an epic fighter",
        var rarity => $"a {rarity.ToString()!.ToLowerInvariant()} fighter",
    };

    /// <summary>The best that the first victories in these stages bring: the rarest fighter who joins for one, or else the money. Empty if all are won.</summary>
    public static string TellBest(GameHost game, IReadOnlyCollection<StagePlace> places)
    {
        if (places.Select(place => Of(game, place.Stage)).Where(static prize => prize?.fighter_rarity is not null).MaxBy(static prize => prize!.fighter_rarity) is { } friend) return Tell(friend);
        var money = places.SelectMany(place => FirstVictory.Ahead(game, place.Stage)).Where(static thing => thing.item_id == Item.Qel).Sum(static thing => thing.amount ?? 0);
        return money == 0 ? "" : $"{money:N0} QEL";
    }

    /// <summary>"+120 GRIT for training": what somebody who joins for a quest brings along. Empty if that is nothing. No training takes QEL.</summary>
    public static string TellDowry(IEnumerable<Item> dowry)
    {
        var money = dowry.Where(static thing => thing.item_id is Item.Grit or Item.Dv or Item.Ruby)
            .Select(static thing => $"<color=good>+{thing.amount:N0}</color> <sprite=item/{thing.item_id}>{thing.item_name}").ToList();
        return money.Count == 0 ? "" : $"{string.Join("  ", money)}  <color=quiet>for training";
    }

    /// <summary>Whether a new level of the player's own brings a gift. Only then is it worth a celebration.</summary>
    public static bool HasGift(GameHost game, int level) => game.Session.userQuests?.Exists(quest => quest.mission_type == Mission.Level && quest.total_sub_task == level) == true;

    /// <summary>What a new level of the player's own brings, or else the next one that brings something.</summary>
    public static string TellGiftOfLevel(GameHost game, int level)
    {
        var gift = game.Session.userQuests?.Where(quest => quest.mission_type == Mission.Level && quest.total_sub_task >= level).MinBy(static quest => quest.total_sub_task);
        if (gift?.GetRewards().FirstOrDefault() is not { } thing) return "Your rivals can see it";
        var when = gift.total_sub_task == level ? "Your gift:" : $"Level {gift.total_sub_task} brings";
        var told = $"{when} <color=gold>{Tell(gift)}</color>";
        if (thing.GetArtifact(game.Content) is { } artifact) return $"{told}\n<size=24>{artifact.name} on a skill: {artifact.description.Replace("its skill", "it", StringComparison.Ordinal)}";
        if (thing.GetSpiritStone(game.Content) is { } stone) return $"{told}\n<size=24>{stone.name} on a fighter: {stone.description}";
        return told;
    }

    /// <summary>How the prize is won, or where it waits. Once the player has it, what each further victory pays.</summary>
    static string Announce(GameHost game, Quest prize)
    {
        if (!prize.is_completed) return prize.description;
        if (!prize.is_rewards_claimed) return "Won! Claim your prize in QUESTS.";
        var stage = game.Session.stages?.Find(stage => stage.stageId == prize.attribute1);
        return stage is null ? "Prize won!" : $"Prize won! Each victory still pays <color=white>{stage.qelReward:N0} QEL</color>.";
    }

    /// <summary>The prize in words, with its picture, or with a tick once the event is won.</summary>
    /// <param name="wraps">The width of the text.</param>
    /// <param name="isLarge">Whether the prize stands for all that can be won.</param>
    public static HorizontalStackPanel Sign(GameHost game, Quest prize, int wraps, bool isLarge = false)
    {
        var (size, style) = isLarge ? (92, TextStyles.Subtitle) : (64, TextStyles.Body);
        var ui = game.Ui;
        var things = prize.GetRewards().ToList();
        var icon = game.Backend.Stages.GetStageResultRate(prize.attribute1) > 0 ? "ui/check" : prize.fighter_rarity is null ? "exp" : "ui/recruit";
        return new HorizontalStackPanel { Spacing = 14, Tooltip = string.Join(", ", things.Select(thing => ItemWords.Count(thing))) }.With(
            ui.IconImage(icon, size).Middle(),
            ui.Text(Announce(game, prize), style with { Color = Palette.Gold }, wraps: wraps).Middle());
    }
}
