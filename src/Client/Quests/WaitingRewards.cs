using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Quests;

/// <summary>The rewards of finished quests that can be claimed together. Fighters are left out, because each has an entrance of its own.</summary>
static class WaitingRewards
{
    /// <summary>The most kinds of things that are shown in a row beside the screen's content. More get a page of their own.</summary>
    const int MostInRow = 3;

    public const string Notice = "Claim Reward Succesfully!!!";

    public static List<Quest> Of(IGameSession session) =>
        (session.userQuests ?? []).FindAll(static quest => quest.IsWaiting && !quest.IsFighterWaiting);

    /// <summary>"CLAIM 3 REWARDS", and below it which fighters can be claimed after that.</summary>
    public static string Call(IGameSession session)
    {
        var (count, friends) = (Of(session).Count, (session.userQuests ?? []).FindAll(static quest => quest.IsFighterWaiting));
        var call = count == 1 ? "CLAIM YOUR REWARD" : $"CLAIM {count} REWARDS";
        return friends switch
        {
            [] => call,
            [var friend] => $"{call}\n<size=22>then {EventPrize.Tell(friend)} joins you",
            _ => $"{call}\n<size=22>then {friends.Count} fighters join you",
        };
    }

    /// <summary>Claims them one after the other, and shows all that they have brought.</summary>
    /// <param name="claimed">Called when the server has paid, even if only some of them.</param>
    /// <param name="onError">Called when the server has refused one.</param>
    public static void Claim(GameHost game, Action claimed, Action onError)
    {
        var wanted = Of(game.Session).ConvertAll(static quest => quest.quest_id);
        game.Popups.Ask(() => game.Backend.Quests.ClaimQuestRewards(wanted), Show, onError: () =>
        {
            // Rewards that were claimed before the error are paid.
            if (Claimed().Any()) Show();
            onError();
        });

        IEnumerable<Quest> Claimed() => game.Session.userQuests!.Where(quest => quest.is_rewards_claimed && wanted.Contains(quest.quest_id));

        void Show()
        {
            var things = Claimed().SelectMany(static quest => quest.GetRewards()).GroupBy(static item => item.item_id)
                .Select(same => Unveiling.Thing(game, same.Key, same.Sum(static item => item.amount ?? 1))).ToList();
            if (things.Count > MostInRow)
                new Unveiling(game, "Your rewards", "chest/closed", things) { Offer = got => WearOffer.Make(game, got) }.Open();
            else game.Popups.ShowReceived(things, Notice);
            claimed();
        }
    }
}
