using System.Text.Json.Serialization;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Records;

/// <summary>A task and its rewards.</summary>
public sealed class Quest
{
    // Quests that both client and server refer to by number.
    public const int StartStage = 2, Craft = 3, ClearStage = 4, StartArena = 5, WinArena = 6, EarnGrit = 13, EarnExp = 14, DailyChest = 15, WeeklyChest = 16;

    // The lists of quests, by their type.
    public const int Daily = 1, Weekly = 2, Story = 4;

    /// <summary>How many quests of a list have to be done for its chest.</summary>
    public const int DailyChestNeeds = 5, WeeklyChestNeeds = 7;

    public int quest_id;
    public string quest_name = "";
    /// <summary><see cref="Daily"/>, <see cref="Weekly"/> or <see cref="Story"/>.</summary>
    public int quest_type;
    public string mission_type = "";
    public string description = "";
    public string attribute1 = "";
    public string? attribute2;
    public List<QuestRewardItem> rewards = [];
    public bool is_completed;
    public bool is_rewards_claimed;
    public int completed_sub_tasks;
    public int total_sub_task;
    public int? qel_reward;
    public int? grit_reward;
    public int? dv_reward;

    /// <summary>The rarity of the fighter among the rewards, if there is one.</summary>
    public int? fighter_rarity;
    public MissionType missionType;

    public enum MissionType { LOGIN, COMPLETE_STAGE }

    /// <summary>Sort order: unclaimed rewards first, claimed quests last.</summary>
    public int GetOrder() => !is_completed ? 1 : is_rewards_claimed ? 0 : 5;

    /// <summary>The rewards can be claimed.</summary>
    [JsonIgnore] public bool IsWaiting => is_completed && !is_rewards_claimed;

    /// <summary>The rewards can be claimed, and a fighter is among them.</summary>
    [JsonIgnore] public bool IsFighterWaiting => IsWaiting && rewards.Exists(static reward => reward.item_id == Item.RandomFighter);

    /// <summary>All rewards as items with their amounts, currencies last.</summary>
    public IEnumerable<Item> GetRewards()
    {
        (int Id, int? Amount)[] money = [(Item.Grit, grit_reward), (Item.Qel, qel_reward), (Item.Dv, dv_reward)];
        foreach (var (id, amount) in rewards.Select(reward => (reward.item_id, (int?)reward.amount)).Concat(money.Where(one => one.Amount > 0)))
        {
            if (TakeReward(id, amount) is { } item) yield return item;
        }
    }

    /// <summary>Something that the player gets. Money is named like the balance that it is added to.</summary>
    public static Item? TakeReward(int id, int? amount)
    {
        var item = MasterItemData.Take(id, amount);
        if (item is not null && id == Item.Grit) item.item_name = "GRIT";
        return item;
    }

    /// <summary>The scene where the quest can be done, or an empty text.</summary>
    public string GetSceneNav() => quest_id switch
    {
        2 or 4 or 9 or 10 or 13 or 14 => "SelectStage",
        3 or 8 => "Crafting",
        5 or 6 or 11 or 12 => "Arena_V2",
        _ => "",
    };
}

public sealed class QuestRewardItem
{
    public int item_id;
    public int amount;
}
