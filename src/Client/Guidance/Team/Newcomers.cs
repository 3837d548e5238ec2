using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>Opens the scene in which a new fighter makes its entrance.</summary>
static class Newcomers
{
    /// <summary>Shows a fighter whom the player has just won.</summary>
    /// <param name="gifts">The items that have come with the fighter. They may pay for its training.</param>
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

    /// <summary>Prepares the entrance of this fighter, without opening the scene.</summary>
    public static void Expect(GameHost game, Fighter newcomer, IEnumerable<Item> gifts)
    {
        OwnChoice.Keep(game, newcomer);
        (game.Session.mintedFighter, game.Session.mintingGifts) = (newcomer, [.. gifts]);
        game.Settings.SetInt(SavedKeys.NewFighter, newcomer.rarity_id);
    }

    /// <summary>Claims a quest that is rewarded with a fighter, and shows the fighter at once.</summary>
    /// <param name="go">Opens a scene. It is the quest board if the server gives no fighter.</param>
    public static void Welcome(GameHost game, Quest quest, Action<string> go) => game.Popups.Ask(() => game.Backend.Quests.ClaimQuestRewards(quest.quest_id), reply =>
    {
        if (reply.fighter is { } friend) Expect(game, friend, quest.GetRewards());
        go(reply.fighter is null ? "Quest" : "Gacha");
    }, onError: () => go("Quest"));
}
