using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>Lets new fighters make their entrance.</summary>
static class Newcomers
{
    /// <summary>Shows a fighter whom the player has just won.</summary>
    /// <param name="gifts">What has come with the fighter, and may pay for its training.</param>
    public static void Show(GameHost game, Fighter newcomer, IEnumerable<Item>? gifts = null)
    {
        Expect(game, newcomer, gifts ?? []);
        game.SceneChanger.LoadScene("Gacha");
    }

    /// <summary>Shows the fighter among the things that the player has just bought.</summary>
    /// <returns>False if there is none.</returns>
    public static bool Show(GameHost game, PurchaseResponse bought)
    {
        if (bought.purchasedItems.Find(static item => item.fighter is not null)?.fighter is not { } newcomer) return false;
        Show(game, newcomer, bought.purchasedItems.Where(static item => item.fighter is null).Select(static item => Quest.TakeReward(item.item_id, item.amount)).OfType<Item>());
        return true;
    }

    /// <summary>Makes the scene show this fighter when it opens.</summary>
    public static void Expect(GameHost game, Fighter newcomer, IEnumerable<Item> gifts)
    {
        OwnChoice.Keep(game, newcomer);
        (game.Session.mintedFighter, game.Session.mintingGifts) = (newcomer, [.. gifts]);
        game.Settings.SetInt(SavedKeys.NewFighter, newcomer.rarity_id);
    }

    /// <summary>Claims a quest for which somebody joins, and shows the fighter at once.</summary>
    /// <param name="go">Opens a scene: the quest board, if nobody comes.</param>
    public static void Welcome(GameHost game, Quest quest, Action<string> go) => game.Popups.Ask(() => game.Backend.Quests.ClaimQuestRewards(quest.quest_id), reply =>
    {
        if (reply.fighter is { } friend) Expect(game, friend, quest.GetRewards());
        go(reply.fighter is null ? "Quest" : "Gacha");
    }, onError: () => go("Quest"));
}
