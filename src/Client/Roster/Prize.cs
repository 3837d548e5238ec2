using Dorvane.Client.Inventory;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

/// <summary>Something on the way through the story that a fighter would wear.</summary>
/// <param name="Item">What it is.</param>
/// <param name="Stage">The first victory there brings it.</param>
/// <param name="Next">Where the way there goes on.</param>
/// <param name="Fights">So many are left, the one for it included.</param>
sealed record Prize(Item Item, Stage Stage, Stage Next, int Fights)
{
    /// <summary>Nobody looks further ahead.</summary>
    const int MostFights = 9;

    /// <summary>The nearest one; null where nothing ahead is better than what the fighter has.</summary>
    public static Prize? Of(GameHost game, Fighter fighter)
    {
        var ahead = from next in ((bool[])[false, true]).Select(isHard => StoryMap.NextStage(game, isHard)).OfType<Stage>().DistinctBy(static stage => stage.stageId)
                    from stage in game.Session.stages!
                    where stage.difficulty == next.difficulty && stage.stageIndex >= next.stageIndex && stage.stageIndex < next.stageIndex + MostFights
                    orderby stage.stageIndex - next.stageIndex
                    from item in FirstVictory.Ahead(game, stage.stageId)
                    where Outfit.Improves(game, fighter, item)
                    select new Prize(item, stage, next, stage.stageIndex - next.stageIndex + 1);
        return ahead.FirstOrDefault();
    }

    /// <summary>"The Street 05, in 5 fights"</summary>
    public string Where => $"{Stage.stageName}{(Fights == 1 ? "" : $", in {Fights} fights")}";
}
