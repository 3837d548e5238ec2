namespace Dorvane.Server.Players;

/// <summary>A reward for every day on which the player looks in, in a round of seven.</summary>
static class DailyRewards
{
    // The last one pays for a new fighter.
    static readonly (int Item, int Amount)[] Week = [(Item.Qel, 150), (157, 1), (Item.Ruby, 20), (Item.Qel, 300), (Item.Dv, 5), (147, 1), (Item.Qel, Coaching.PriceInQel)];

    /// <param name="count">Rewards taken so far.</param>
    /// <param name="lastDate">The day of the last one.</param>
    public static DailyCheckin Today(DateTimeOffset now, int count, string lastDate)
    {
        var isClaimed = lastDate == Calendar.Day(now);
        return new DailyCheckin
        {
            day = (isClaimed ? count - 1 : count) % Week.Length + 1,
            is_claim = isClaimed,
            rewards = [.. Week.Select((reward, index) => new DailyCheckin.DailyCheckinReward
            {
                day = index + 1, reward_item_id = reward.Item, reward_amount = reward.Amount,
            })],
        };
    }
}
