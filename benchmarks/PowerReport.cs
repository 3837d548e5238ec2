using Dorvane.Benchmarks.Evenings;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;
using Dorvane.Server.Roster;
using Dorvane.Server.Settings;
using static Dorvane.Rules.Records.Fighter.Class;

namespace Dorvane.Benchmarks;

/// <summary>
/// Whether the power on the screens agrees with the fights: teams fight against themselves with one or two other members,
/// and both fight on the late stages. See docs/balance.md.
/// </summary>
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

    /// <summary>Fights there take long, so only one team of so many goes there, and fights so often on each stage.</summary>
    const int OneOf = 5, LateFights = 3;

    static readonly string[] LateStages = ["STG003_9", "STG010_1", "STG001_9_Hard", "STGHell_1"];

    /// <summary>The teams carry medkits.</summary>
    const int Medkit = 141, Medkits = 5;

    static readonly Fighter.Class[] Classes = [.. FighterClasses.Each.Select(static row => row.Id)];
    static readonly string[] Elements = [.. MasterElementData.Each.Select(static row => row.Bonus.bonusElement)];

    /// <summary>Their skills are better than those of their class.</summary>
    static readonly Fighter.Rarity[] Finest = [Fighter.Rarity.Epic, Fighter.Rarity.Legendary];

    static readonly Item[] Things = [.. MasterItemData.masterItemList.Where(static item => item.IsStone || item.IsArtifact)];

    /// <param name="Power">How much power the team gains.</param>
    /// <param name="Gained">How many fighters of each class it gains, and which element bonuses.</param>
    /// <param name="Won">The share of fights that it wins against itself as it was. On the late stages it is more than a half if it wins more there than before.</param>
    sealed record Change(int Power, int[] Gained, float Won);

    public static void Print(int teams)
    {
        var changes = Enumerable.Range(1, teams).AsParallel().Select(static seed => Try(new((ulong)seed))).ToList();
        var late = Enumerable.Range(1, teams / OneOf).AsParallel().Select(static seed => TryLate(new((ulong)seed))).ToList();
        PrintWrong("The team that clearly wins", changes);
        PrintWrong("The team that clearly wins more on late stages", late);
        var more = Fit([.. changes, .. Enumerable.Repeat(late, OneOf).SelectMany(static one => one)]);
        Console.WriteLine("\nskills of       now  best");
        var best = Classes.Select((kind, at) => Power.SkillsOf(kind) + more[at]).ToList();
        foreach (var (kind, worth) in Classes.Zip(best)) Console.WriteLine($"{kind,-12}{Power.SkillsOf(kind),7}{worth - best.Min(),6}");
        Console.WriteLine("\nbonus of        now  best, for each member");
        foreach (var (element, worth) in Elements.Zip(more.Skip(Classes.Length))) Console.WriteLine($"{element,-12}{Power.BonusOf(element),7}{Power.BonusOf(element) + worth / Team.Size,6}");
        Console.WriteLine("\nrarity         now  best");
        foreach (var (rarity, worth) in Finest.Zip(more.Skip(Classes.Length + Elements.Length))) Console.WriteLine($"{rarity,-12}{Power.FinestOf(rarity),7}{Power.FinestOf(rarity) + worth,6}");
    }

    static void PrintWrong(string who, List<Change> changes)
    {
        var clear = changes.FindAll(static one => one.Won is >= Clear or <= 1 - Clear);
        Console.WriteLine($"{who} has less power in {100f * clear.Count(static one => one.Power > 0 != one.Won > .5f) / clear.Count:0.0}% of {clear.Count} cases.");
    }

    static Change Try(Dice dice)
    {
        var (before, after) = Draw(dice, dice.Next(FirstLevel, Fighter.HighestLevel + 1));
        return Compare(before, after, Sparring.Try(ContentTable.Content, BalanceReport.Settings, after, before, Fights));
    }

    static Change TryLate(Dice dice)
    {
        var (before, after) = Draw(dice, Fighter.HighestLevel);
        return Compare(before, after, .5f + (WinLate(after) - WinLate(before)) / 2);
    }

    /// <summary>The share of fights that a team wins on the late stages.</summary>
    static float WinLate(List<Fighter> team)
    {
        foreach (var member in team)
        {
            member.combatItem = MasterItemData.Find(Medkit)!.Copy();
            member.combatItem.amount = Medkits;
        }
        return LateStages.Average(stage => Enumerable.Range(1, LateFights).Count(seed => Bout.Fight(team, stage, (ulong)seed).Battle.HasWon) / (float)LateFights);
    }

    static Change Compare(List<Fighter> before, List<Fighter> after, float won) =>
        new(PowerOf(after) - PowerOf(before), [.. Count(after).Zip(Count(before), static (now, then) => now - then)], won);

    /// <summary>Two teams of the same club.</summary>
    static (List<Fighter> Before, List<Fighter> After) Draw(Dice dice, int level)
    {
        var club = Founders.Select((kind, at) => Train(kind, FirstFounder + at, Fighter.Rarity.Common, level, dice))
            .Concat(Founders.Select(_ => Train(dice.Pick(Classes), dice.Next(FirstRecruit, int.MaxValue), (Fighter.Rarity)dice.Next(1, 6), level, dice))).OrderBy(_ => dice.NextFloat()).ToList();
        return (LineUp(club.Take(Team.Size)), LineUp(club.Skip(dice.Next(1, 3)).Take(Team.Size)));
    }

    /// <summary>The order in which the fewest stand where their class does badly.</summary>
    static List<Fighter> LineUp(IEnumerable<Fighter> members) =>
        Orders([.. members.OrderBy(static one => BalanceReport.UsualPlaceOf((Fighter.Class)one.class_id))]).MinBy(static order => order.Where(static (member, place) => member.IsMisplacedAt(place)).Count())!;

    static IEnumerable<List<Fighter>> Orders(List<Fighter> members) =>
        members.Count == 0 ? [[]] : members.SelectMany(first => Orders(members.FindAll(one => one != first)).Select(rest => (List<Fighter>)[first, .. rest]));

    static int PowerOf(List<Fighter> team) => Power.Of(team, ContentTable.Content, BalanceReport.Settings);

    /// <summary>The members of each class, and 1 for each element bonus that the team has.</summary>
    static int[] Count(List<Fighter> team)
    {
        var bonuses = MasterElementData.GetElementBonusDescription(MasterElementData.GetTeamElement(team));
        return [.. Classes.Select(kind => team.Count(one => one.class_id == (int)kind)), .. Elements.Select(element => bonuses.Count(bonus => bonus.bonusElement == element)),
            .. Finest.Select(rarity => team.Count(one => one.rarity_id == (int)rarity))];
    }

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

    /// <summary>What would have to be added to each class and element bonus, so that the power foretells the fights best.</summary>
    static int[] Fit(List<Change> changes)
    {
        var more = new int[Classes.Length + Elements.Length + Finest.Length];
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
            var lead = (one.Power + one.Gained.Zip(more, static (count, worth) => count * worth).Sum()) / Lead;
            return one.Won * Math.Log(1 + Math.Exp(-lead)) + (1 - one.Won) * Math.Log(1 + Math.Exp(lead));
        });
    }
}
