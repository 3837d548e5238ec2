using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Finds the stones and artifacts that nobody in the club needs.</summary>
static class Spares
{
    /// <summary>From so many on, the bag offers to sell them all.</summary>
    public const int Heap = 10;

    /// <summary>
    /// Compares everything in the bag for everybody in the club, so it takes a moment.
    /// Whatever a team would put on stays, and one of each kind that would be the best for anybody else. Legends are never spare, nor the last one of something epic,
    /// because somebody new may be glad of it.
    /// </summary>
    public static List<Item> Find(GameHost game)
    {
        var free = (game.Session.items ?? []).FindAll(IsSpare);
        // Without copies there is nothing to clear away.
        if (free.DistinctBy(static item => item.item_id).Count() == free.Count) return [];
        var teams = game.Backend.Teams.getTeams().SelectMany(static team => team.fighters).OfType<Fighter>().DistinctBy(static fighter => fighter.fighter_id).ToList();
        var taken = GearShare.Among(game, teams, packs: false).SelectMany(static share => share.Things).Select(static thing => thing.Item.rid).ToHashSet();
        var wanted = (game.Session.fighters ?? []).SelectMany(fighter => BestOutfit.Find(game, fighter)).Select(static use => use.Item.item_id).ToHashSet();
        return [.. free.Where(item => !taken.Contains(item.rid) && !IsLegend(game, item)).GroupBy(static item => item.item_id)
            .SelectMany(same => same.Skip(wanted.Contains(same.Key) || same.First().GetRarity(game.Content) == (int)Item.ItemRariy.EPIC ? 1 : 0))];
    }

    /// <summary>Something to wear that nobody wears.</summary>
    static bool IsSpare(Item item) => item is { amount: > 0, IsWorn: false, item_id: not Item.Trophy } && (item.IsArtifact || item.IsStone);

    static bool IsLegend(GameHost game, Item item) => item.GetRarity(game.Content) == (int)Item.ItemRariy.LEGENDARY;
}
