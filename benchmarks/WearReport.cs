/*
 * Tries each stone and artifact in each slot where one of the starting fighters may wear it, and
 * prints the best use of each. Every use is a series of fights of the team against itself, with
 * one fighter on the first side replaced by a wearer. The fights run in parallel and share the
 * team, so it must stay unchanged meanwhile.
 */
using Dorvane.Benchmarks.Evenings;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Dorvane.Server.Roster;
using Dorvane.Server.Settings;

namespace Dorvane.Benchmarks;

/// <summary>What each stone and artifact is worth to the four fighters that everybody begins with: how often they beat themselves once one of them wears it.</summary>
public static class WearReport
{
    public static void Print(int fights)
    {
        var content = ContentTable.Content;
        var team = Bout.Founders;
        foreach (var fighter in team) Fighters.Complete(fighter, "");
        var uses = from item in MasterItemData.masterItemList
                   where item.IsStone || item.IsArtifact
                   from fighter in team
                   from slot in Enumerable.Range(0, Fighter.LastCardSlot + 1)
                   where fighter.WhyNotEquip(item, slot, content).Length == 0
                   select (Item: item, Fighter: fighter, Slot: slot);
        // This also runs the lazy query above, once.
        var tried = uses.AsParallel().Select(use => (use.Item, use.Fighter, use.Slot, Won: Sparring.Try(content, BalanceReport.Settings, [.. team.Select(one =>
        {
            if (one != use.Fighter) return one;
            // A copy, because the same team is also the opponent: equipping the original would arm
            // both sides.
            var wearer = one.Copy();
            wearer.SetEquipment(use.Slot, use.Item);
            return wearer;
        })], team, fights))).ToList();
        Console.WriteLine($"{"thing",-30} {"best for",-12} {"slot",4} {"won",5}");
        // Things that nobody may wear have no group and no row. Won is a share, so .62 prints as
        // 62%.
        foreach (var best in tried.GroupBy(static one => one.Item).Select(static one => one.MaxBy(static use => use.Won)).OrderByDescending(static one => one.Won))
            Console.WriteLine($"{best.Item.item_name,-30} {(Fighter.Class)best.Fighter.class_id,-12} {best.Slot,4} {100 * best.Won,4:0}%  {best.Item.item_id}");
    }
}
