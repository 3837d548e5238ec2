using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Dorvane.Server.Settings;
using Growth = Dorvane.Server.Players.Growth;

namespace Dorvane.Benchmarks.Evenings;

/// <summary>Who belongs into a team, as the game advises.</summary>
static class TeamChoice
{
    /// <summary>So many recruits of each class are compared with the team.</summary>
    const int MostOfClass = 2;

    /// <summary>Everybody where their class does well; bodyguards in front.</summary>
    public static List<Fighter> InOrder(IEnumerable<Fighter> team) =>
        [.. TrainedSkills.Arrange(ContentTable.Content, [.. team.OrderBy(static one => BalanceReport.UsualPlaceOf((Fighter.Class)one.class_id))]).OfType<Fighter>()];

    /// <summary>Lets recruits into the team: always the one with whom it has most power, all without equipment, and the recruit trained like the others as soon as that can be paid.</summary>
    public static List<Fighter> Improve(List<Fighter> current, List<Fighter> fighters, double grit)
    {
        var level = current.Min(static one => one.level);
        var team = current.ConvertAll(static member => Bare(member, member.level));
        var recruits = fighters.Except(current).Where(one => one.rarity_id > 1 && Growth.Fighter(level).Base - one.exp <= grit).Select(one => Bare(one, Math.Max(level, one.level)))
            .GroupBy(static one => one.class_id).SelectMany(static same => same.OrderByDescending(static one => BarePower.Of([one], ContentTable.Content, BalanceReport.Settings)).Take(MostOfClass)).ToList();
        while (recruits.SelectMany(recruit => Replace(team, recruit)).Where(next => next.DistinctBy(static one => one.fighter_id).Count() == next.Count)
            .MaxBy(PowerOf) is { } best && PowerOf(best) >= PowerOf(team) * (1 + TeamAdvice.Worth)) team = best;
        return team;

        static int PowerOf(List<Fighter> lineUp) => BarePower.Of(InOrder(lineUp), ContentTable.Content, BalanceReport.Settings);
    }

    /// <summary>The teams in which the newcomer replaces a member who is trained no better.</summary>
    static IEnumerable<List<Fighter>> Replace(List<Fighter> team, Fighter comer) =>
        (team.FindAll(member => member.class_id == comer.class_id) is { Count: > 0 } alike ? alike : team).Where(leaver => leaver.level <= comer.level).Select(leaver => team.ConvertAll(one => one == leaver ? comer : one));

    /// <summary>The share of its power that a team gains by a newcomer on the highest level, who wears what helps from the fighter it replaces.</summary>
    public static float GainOf(Fighter newcomer, List<Fighter> current)
    {
        var (team, comer) = (current.ConvertAll(static member => Train(member, Fighter.HighestLevel)), Train(newcomer, Fighter.HighestLevel));
        return team.Max(leaver => PowerOf(team.ConvertAll(member => member == leaver ? Dress(comer, leaver) : member))) / (float)PowerOf(team) - 1;

        static int PowerOf(List<Fighter> lineUp) => Power.Of(InOrder(lineUp), ContentTable.Content, BalanceReport.Settings);
    }

    /// <summary>The newcomer with the things of the leaver that help.</summary>
    static Fighter Dress(Fighter comer, Fighter leaver)
    {
        foreach (var worn in leaver.equipments ?? [])
        {
            var (thing, worth) = (MasterItemData.Find(worn.item_id)!.Copy(), new GearWorth(comer, [], ContentTable.Content, BalanceReport.Settings));
            thing.rid = worn.rid;
            if (Enumerable.Range(0, Fighter.LastCardSlot + 1).Select(slot => (Slot: slot, Gain: worth.Gain(slot, thing))).MaxBy(static use => use.Gain) is not (var best, > 0)) continue;
            comer = comer.Copy();
            comer.SetEquipment(best, thing);
        }
        return comer;
    }

    static Fighter Bare(Fighter fighter, int level)
    {
        var bare = Train(fighter, level);
        (bare.equipments, bare.combatItem) = ([], null);
        return bare;
    }

    static Fighter Train(Fighter fighter, int level)
    {
        var trained = fighter.Copy();
        while (trained.level < level) trained.UpdateUpgradeCoreSlot(trained.level + 1, Upkeep.FirstCore);
        if (level >= Upkeep.FirstSkill && trained.skill_upgrade_1 is not > 0) trained.skill_upgrade_1 = 1;
        if (level >= Upkeep.SecondSkill && trained.skill_upgrade_2 is not > 0) trained.skill_upgrade_2 = 2;
        trained.generateExtraStatus(true, ContentTable.Content);
        return trained;
    }
}
