using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>A fighter who has just joined the player for a victory.</summary>
/// <param name="Reason">"LEVEL 40: " if it joins for that. Empty if it is for the victory itself.</param>
/// <param name="Gifts">The items that it brings, for its first training.</param>
sealed record NewFriend(Fighter Fighter, string Reason, IReadOnlyList<Item> Gifts)
{
    /// <summary>"DIAMOND III: Alba joins you!", and what she brings.</summary>
    public string News => $"{Reason}<color=gold>{TextMarkup.Plain(Fighter.name)}</color> joins you!  {EventPrize.TellDowry(Gifts)}".TrimEnd();

    /// <summary>Claims the quest that rewards this victory with a fighter. Null if there is none. If the claim fails, the lobby still leads to it.</summary>
    public static async Task<NewFriend?> Welcome(GameHost game, BattleReport victory)
    {
        if ((game.Session.userQuests ?? []).Where(quest => quest.IsFighterWaiting && !victory.OlderFriends.Contains(quest.quest_id))
            .MaxBy(static quest => quest.fighter_rarity ?? 0) is not { } quest) return null;
        NewFriend? friend = null;
        await UseCase.Init().withAction(() => game.Backend.Quests.ClaimQuestRewards(quest.quest_id)).withErrorAction(static _ => { })
            .withSuccessAction(reply =>
            {
                if (reply.fighter is not { } fighter) return;
                OwnChoice.Keep(game, fighter);
                // If the player goes elsewhere first, other screens lead to the fighter.
                game.Settings.SetInt(SavedKeys.Unmet(game.Session), fighter.fighter_id);
                friend = new(fighter, TellReason(quest), [.. quest.GetRewards().Where(static thing => thing.item_id != Item.RandomFighter)]);
                game.Session.mintingGifts = friend.Gifts;
            }).excute();
        return friend;
    }

    static string TellReason(Quest quest) => quest.mission_type switch
    {
        Mission.Level => $"LEVEL {quest.total_sub_task}: ",
        Mission.Stars => $"{quest.total_sub_task} STARS: ",
        Mission.Rank => $"{MasterRankData.GetRank(quest.total_sub_task).rankName.ToUpperInvariant()}: ",
        _ => "",
    };

    /// <summary>Leads to the fighter, who can be trained there.</summary>
    /// <param name="leave">Leaves the screen by the given way.</param>
    public Way WayToMeet(GameHost game, Action<Action> leave) => new("MEET", "NEW IN YOUR CLUB", $"MEET {FighterWords.InCapitals(Fighter)}",
        () => leave(() => new MeetStep(Fighter).Take(game, game.SceneChanger.LoadSceneReplacement, static () => { })));
}
