using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>The rewards that a stage gives only once, in addition to those for each victory.</summary>
static class FirstVictory
{
    /// <summary>The rewards still to be won; empty for a stage that was won before.</summary>
    public static List<Item> Ahead(GameHost game, string stageId) => Find(game, stageId) is { } stage && !IsWon(game, stage) ? Of(stage) : [];

    /// <summary>Whether a reward is a thing and no currency.</summary>
    public static bool IsGift(Item reward) => reward.item_id is < Item.Dv or > Item.Energy;

    static Stage? Find(GameHost game, string stageId) => game.Session.stages?.Find(stage => stage.stageId == stageId);

    static bool IsWon(GameHost game, Stage stage) => game.Backend.Stages.GetStageResultRate(stage.stageId) > 0;

    static List<Item> Of(Stage stage) => [.. stage.firstRewards.Select(static thing => MasterItemData.Take(thing.item_id, thing.amount)).OfType<Item>()];
}
