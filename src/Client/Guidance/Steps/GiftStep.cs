using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Unpacks the prize of an event, or the gift for a new level of the player.</summary>
sealed class GiftStep(Quest quest) : GrowthStep($"item/{quest.GetRewards().First().item_id}", $"TAKE YOUR {(IsPrize(quest) ? "PRIZE" : "GIFT")}", string.Join(", ", quest.GetRewards().Select(ItemWords.Count)))
{
    public override bool IsGift => true;

    public static GrowthStep? Find(GameHost game) => FindPrize(game) ?? (FindGift(game) is { } gift ? new GiftStep(gift) : null);

    /// <summary>The prize of an event that the player has won. Null if it is a fighter.</summary>
    public static GrowthStep? FindPrize(GameHost game) =>
        game.Session.userQuests?.Find(static quest => IsPrize(quest) && quest is { is_completed: true, is_rewards_claimed: false, fighter_rarity: null }) is { } prize ? new GiftStep(prize) : null;

    /// <summary>The gift for a level that the player has reached. The quest may not be marked as completed yet: after a battle, the session has the new level, but still the old quests.</summary>
    public static Quest? FindGift(GameHost game) => game.Session.userQuests?.Find(quest => quest.mission_type == Mission.Level && !quest.is_rewards_claimed
        && quest.total_sub_task <= game.Session.userStatus?.level);

    public override void Take(GameHost game, Action<string> go, Action done) =>
        game.Popups.Ask(() => game.Backend.Quests.ClaimQuestRewards(quest.quest_id), _ => Unpack(game, quest, done), onError: () => go("Quest"));

    /// <summary>Shows what a quest has brought, and offers to put it on.</summary>
    /// <param name="unpacked">Called when the player has closed the window.</param>
    public static void Unpack(GameHost game, Quest quest, Action unpacked)
    {
        var things = quest.GetRewards().Select(thing => Unveiling.Thing(game, thing.item_id, thing.amount ?? 1));
        new Unveiling(game, IsPrize(quest) ? "Your prize" : "Your gift", "chest/closed", things) { Offer = got => WearOffer.Make(game, got) }.Open(unpacked);
    }

    static bool IsPrize(Quest quest) => quest.mission_type == Mission.BeatStage;
}
