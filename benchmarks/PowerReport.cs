using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;
using Dorvane.Server.Roster;
using Dorvane.Server.Settings;
using static Dorvane.Rules.Records.Fighter.Class;

namespace Dorvane.Benchmarks;

/// <summary>Whether the power on the screens agrees with the fights: teams fight against themselves with one or two other members; see docs/balance.md.</summary>
public static class PowerReport
{
    /// <summary>How often two teams fight from each side, and which share of victories is clear.</summary>
    const int Fights = 10;
    const float Clear = .7f;

    /// <summary>With so much more power, a team should win three of four fights.</summary>
    const double Lead = 600;

    /// <summary>Teams get here in the first hour.</summary>
    const int FirstLevel = 3;

    const int FirstFounder = 1001, FirstRecruit = 10_000;

    /// <summary>Everybody begins with these.</summary>
    static readonly Fighter.Class[] Founders = [AllRounder, Bodyguard, Duelist, Trickster];

    static readonly Fighter.Class[] Classes = [.. FighterClasses.Each.Select(static row => row.Id)];
    static readonly Item[] Things = [.. MasterItemData.masterItemList.Where(static item => item.IsStone || item.IsArtifact)];

    /// <param name="Power">How much power the team gains.</param>
    /// <param name="Joined">How many fighters of each class it gains.</param>
    /// <param name="Won">The share of fights that it wins against itself as it was.</param>
    sealed record Change(int Power, int[] Joined, float Won);

    public static void Print(int teams)
    {
        var changes = Enumerable.Range(1, teams).AsParallel().Select(static seed => Try(new((ulong)seed))).ToList();
        var clear = changes.FindAll(static one => one.Won is >= Clear or <= 1 - Clear);
        Console.WriteLine($"The team that clearly wins has less power in {100f * clear.Count(static one => one.Power > 0 != one.Won > .5f) / clear.Count:0.0}% of {clear.Count} cases.\n");
        var best = Fit(changes).Zip(Classes, static (more, kind) => Power.SkillsOf(kind) + more).ToList();
        Console.WriteLine("skills of       now  best");
        foreach (var (kind, worth) in Classes.Zip(best)) Console.WriteLine($"{kind,-12}{Power.SkillsOf(kind),7}{worth - best.Min(),6}");
    }

    static Change Try(Dice dice)
    {
        var level = dice.Next(FirstLevel, Fighter.HighestLevel + 1);
        var club = Founders.Select((kind, at) => Train(kind, FirstFounder + at, Fighter.Rarity.Common, level, dice))
            .Concat(Founders.Select(_ => Train(dice.Pick(Classes), dice.Next(FirstRecruit, int.MaxValue), (Fighter.Rarity)dice.Next(1, 6), level, dice))).OrderBy(_ => dice.NextFloat()).ToList();
        var (before, after) = (LineUp(club.Take(Team.Size)), LineUp(club.Skip(dice.Next(1, 3)).Take(Team.Size)));
        return new(PowerOf(after) - PowerOf(before), Array.ConvertAll(Classes, kind => Count(after, kind) - Count(before, kind)),
            Sparring.Try(ContentTable.Content, BalanceReport.Settings, after, before, Fights));
    }

    /// <summary>The order in which the fewest stand where their class does badly.</summary>
    static List<Fighter> LineUp(IEnumerable<Fighter> members) =>
        Orders([.. members.OrderBy(static one => BalanceReport.Place((Fighter.Class)one.class_id))]).MinBy(static order => order.Where(static (member, place) => member.IsMisplacedAt(place)).Count())!;

    static IEnumerable<List<Fighter>> Orders(List<Fighter> members) =>
        members.Count == 0 ? [[]] : members.SelectMany(first => Orders(members.FindAll(one => one != first)).Select(rest => (List<Fighter>)[first, .. rest]));

    static int PowerOf(List<Fighter> team) => Power.Of(team, ContentTable.Content, BalanceReport.Settings);

    static int Count(List<Fighter> team, Fighter.Class kind) => team.Count(one => one.class_id == (int)kind);

    /// <summary>A fighter with about this level, and a few things that help.</summary>
    static Fighter Train(Fighter.Class kind, int id, Fighter.Rarity rarity, int level, Dice dice)
    {
        var fighter = Fighter.Create(kind, id, Math.Max(1, level - dice.Next(0, 3)));
        (fighter.rarity_id, fighter.generation_id) = ((int)rarity, rarity > Fighter.Rarity.Common ? Coaching.Generation : 0);
        Fighters.Complete(fighter, "");
        fighter.generateExtraStatus(true, ContentTable.Content);
        for (var tries = 10 * fighter.level; tries > 0; tries--)
        {
            var (slot, thing) = (dice.Next(0, Fighter.LastCardSlot + 1), dice.Pick(Things));
            if (new GearWorth(fighter, [], ContentTable.Content, BalanceReport.Settings).Gain(slot, thing) > 0) fighter.SetEquipment(slot, thing);
        }
        return fighter;
    }

    /// <summary>What would have to be added to each class, so that the power foretells the fights best.</summary>
    static int[] Fit(List<Change> changes)
    {
        var more = new int[Classes.Length];
        var least = Miss();
        for (var step = 256; step > 4; step /= 2)
            for (var hasImproved = true; hasImproved;)
            {
                hasImproved = false;
                for (var at = 0; at < more.Length; at++)
                    foreach (var change in new[] { step, -step })
                    {
                        more[at] += change;
                        if (Miss() is var miss && miss < least) (least, hasImproved) = (miss, true);
                        else more[at] -= change;
                    }
            }
        return more;

        // How unlikely the fights would be, as a logarithm.
        double Miss() => changes.Sum(one =>
        {
            var lead = (one.Power + one.Joined.Zip(more, static (count, worth) => count * worth).Sum()) / Lead;
            return one.Won * Math.Log(1 + Math.Exp(-lead)) + (1 - one.Won) * Math.Log(1 + Math.Exp(lead));
        });
    }
}
