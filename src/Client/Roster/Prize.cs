using Dorvane.Client.Inventory;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Equipment that the story still offers that would improve a fighter and that the bag lacks.</summary>
/// <param name="Item">The equipment.</param>
/// <param name="Stage">The stage whose first victory brings it.</param>
/// <param name="Next">The next stage on the way there.</param>
/// <param name="Fights">The number of victories until the player has it.</param>
sealed record Prize(Item Item, Stage Stage, Stage Next, int Fights)
{
    /// <summary>Prizes further ahead are ignored.</summary>
    const int MostFights = 9;

    /// <summary>The nearest prize, or null when none of them improves the fighter.</summary>
    public static Prize? Of(GameHost game, Fighter fighter)
    {
        var ahead = from next in ((bool[])[false, true]).Select(isHard => StoryMap.NextStage(game, isHard)).OfType<Stage>().DistinctBy(static stage => stage.stageId)
                    from stage in game.Session.stages!
                    where stage.difficulty == next.difficulty && stage.stageIndex >= next.stageIndex && stage.stageIndex < next.stageIndex + MostFights
                    orderby stage.stageIndex - next.stageIndex
                    from item in FirstVictory.Ahead(game, stage.stageId)
                    where !Outfit.HasFree(game, item) && Outfit.Improves(game, fighter, item)
                    select new Prize(item, stage, next, stage.stageIndex - next.stageIndex + 1);
        return ahead.FirstOrDefault();
    }

    /// <summary>"The Street 05, in 5 fights"</summary>
    public string Where => $"{Stage.stageName}{(Fights == 1 ? "" : $", in {Fights} fights")}";
}
