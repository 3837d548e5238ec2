using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;
using Dorvane.Server.Hosting;
using Dorvane.Server.Roster;
using Dorvane.Server.Settings;

namespace Dorvane.Benchmarks;

/// <summary>
/// What a rarer fighter is worth once it has learnt everything and wears the best of a full bag: its power,
/// and how many fights a team wins with it against itself with a common one in its place. See docs/balance.md.
/// </summary>
public static class RarityReport
{
    /// <summary>How often two teams fight from each side.</summary>
    const int Fights = 10;

    const int FirstRecruit = 10_000;

    static readonly Luck _luck = new(1);

    static readonly Fighter.Rarity[] Rarities = [Fighter.Rarity.Common, Fighter.Rarity.Superior, Fighter.Rarity.Rare, Fighter.Rarity.Epic, Fighter.Rarity.Legendary];

    /// <summary>The ways to train two of three skills.</summary>
    static readonly (int First, int Second)[] Skills = [(1, 2), (1, 3), (2, 3)];

    static readonly Item[] Things = [.. MasterItemData.masterItemList.Where(static item => item.IsStone || item.IsArtifact)];

    public static void Print(int teams)
    {
        Console.WriteLine($"{"",-12}{string.Concat(Rarities.Select(static rarity => $"{rarity,16}"))}");
        var all = FighterClasses.Each.SelectMany(row =>
        {
            var tried = Enumerable.Range(1, teams).AsParallel().Select(seed => Try(row.Id, new((ulong)seed))).ToList();
            PrintLine($"{row.Id}", tried);
            return tried;
        }).ToList();
        PrintLine("all", all);

        static void PrintLine(string name, List<List<(int Power, float Won)>> tried) =>
            Console.WriteLine($"{name,-12}{string.Concat(Rarities.Select((_, at) => $"{tried.Average(one => one[at].Power),10:0}{100 * tried.Average(one => one[at].Won),5:0}%"))}");
    }

    /// <summary>The same team with a member of each rarity, who chooses from the same bag.</summary>
    static List<(int Power, float Won)> Try(Fighter.Class kind, Dice dice)
    {
        var team = BalanceReport.Draw(dice, kind).Select(one => Dress(Train(one, dice.Next(FirstRecruit, int.MaxValue), Fighter.Rarity.Rare), Fill(dice))).ToList();
        var (bag, number) = (Fill(dice), dice.Next(FirstRecruit, int.MaxValue));
        var members = Rarities.Select(rarity => Dress(Train(kind, number, rarity), bag)).ToList();
        return members.ConvertAll(member => (Power.Of([member], ContentTable.Content, BalanceReport.Settings),
            Sparring.Try(ContentTable.Content, BalanceReport.Settings, With(member), With(members[0]), Fights)));

        List<Fighter> With(Fighter member) => team.ConvertAll(one => one.class_id == (int)kind ? member : one);
    }

    /// <summary>Up to two of each thing, as a club has them after some evenings. Without numbers they would take no element points.</summary>
    static List<Item> Fill(Dice dice) => [.. Things.SelectMany(item => Enumerable.Range(0, dice.Next(0, 3)).Select(_ => item.Copy())).Select(static (item, at) =>
    {
        item.rid = at + 1;
        return item;
    })];

    /// <summary>A fighter at the highest level, with the two skills trained that give it most power.</summary>
    static Fighter Train(Fighter.Class kind, int number, Fighter.Rarity rarity)
    {
        var (cap, shirt) = Wardrobe.Choose(kind, rarity, _luck);
        return Skills.Select(skills =>
        {
            var fighter = Fighter.Create(kind, number, Fighter.HighestLevel);
            (fighter.rarity_id, fighter.generation_id) = ((int)rarity, rarity > Fighter.Rarity.Common ? Coaching.Generation : 0);
            (fighter.body_part_top_id, fighter.body_part_body_id, fighter.cards) = (cap, shirt, []);
            (fighter.skill_upgrade_1, fighter.skill_upgrade_2) = skills;
            Fighters.Complete(fighter, "");
            fighter.generateExtraStatus(true, ContentTable.Content);
            return fighter;
        }).MaxBy(static fighter => Power.Of([fighter], ContentTable.Content, BalanceReport.Settings))!;
    }

    /// <summary>Puts on what makes the fighter strongest. Artifacts share its element points, so it tries all that fit together.</summary>
    static Fighter Dress(Fighter fighter, List<Item> bag)
    {
        var worth = new GearWorth(fighter, [], ContentTable.Content, BalanceReport.Settings);
        var choices = Enumerable.Range(0, Fighter.LastCardSlot + 1).Select(slot => bag.GroupBy(static item => item.item_id).Select(same => (Same: same.ToList(), Gain: worth.Gain(slot, same.First())))
            .Where(static one => one.Gain > 0).OrderByDescending(static one => one.Gain).ToList()).ToList();
        var (best, most) = (fighter, 0f);
        Choose(fighter, 0, 0);
        return best;

        void Choose(Fighter dressed, int slot, float sum)
        {
            if (sum > most) (best, most) = (dressed, sum);
            if (sum + choices.Skip(slot).Sum(static one => one.Count > 0 ? one[0].Gain : 0) <= most) return;
            foreach (var (same, gain) in choices[slot])
            {
                if (same.Find(item => dressed.equipments?.Exists(worn => worn.rid == item.rid) != true) is not { } free || dressed.WhyNotEquip(free, slot, ContentTable.Content).Length > 0) continue;
                var next = dressed.Copy();
                next.SetEquipment(slot, free);
                Choose(next, slot + 1, sum + gain);
            }
            Choose(dressed, slot + 1, sum);
        }
    }
}
