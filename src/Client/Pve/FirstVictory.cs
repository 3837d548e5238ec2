using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Pve;

/// <summary>What a stage pays only once, besides what each victory brings.</summary>
static class FirstVictory
{
    /// <summary>Empty for a stage that was won before.</summary>
    public static List<Item> Ahead(GameHost game, string stageId) => Find(game, stageId) is { } stage && !IsWon(game, stage) ? Of(stage) : [];

    /// <summary>What of a battle's rewards came for that; empty for any later victory.</summary>
    public static List<Item> In(GameHost game, string stageId, Reward rewards)
    {
        if (Find(game, stageId) is not { } stage) return [];
        var money = stage.firstRewards.Find(static thing => thing.item_id == Item.Qel)?.amount;
        return money > 0 && rewards.qel >= stage.qelReward + money ? Of(stage) : [];
    }

    static Stage? Find(GameHost game, string stageId) => game.Session.stages?.Find(stage => stage.stageId == stageId);

    /// <summary>An event stands outside the story, but leaves its stars.</summary>
    static bool IsWon(GameHost game, Stage stage) =>
        StagePlace.Find(stage.stageId) is { IsEvent: true } ? game.Backend.Stages.GetStageResultRate(stage.stageId) > 0 : StoryMap.IsWon(game.Session, stage);

    static List<Item> Of(Stage stage) => [.. stage.firstRewards.Select(static thing => MasterItemData.Take(thing.item_id, thing.amount)).OfType<Item>()];
}
