using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Server.Settings;
using static Dorvane.Rules.Records.Fighter.Class;

namespace Dorvane.Benchmarks;

/// <summary>The road through the story: each stage fought by a team as it is when it gets there, see docs/balance.md.</summary>
public static class RoadReport
{
    static readonly Fighter.Class[] Team = [Brawler, AllRounder, Duelist, Trickster];

    /// <summary>Who wins every stage twice and shares the grit between four has this level from this stage on.</summary>
    static readonly (int From, int Level)[] Levels = [(25, 6), (20, 5), (16, 4), (12, 3), (7, 2), (1, 1)];

    /// <summary>Two stones, an artifact on each skill, and something to heal with: what the forge, the shops and the boxes have given by then.</summary>
    static readonly (int From, string Name, int[] Items, int Healing)[] Kits =
    [
        (25, "epic", [10018, 10022, 20018, 20017, 20016], 140),
        (16, "superior", [10044, 10026, 20016, 20017, 20018], 140),
        (10, "common", [10033, 10035, 20005, 20006, 20006], 139),
        (1, "-", [], 0),
    ];

    public static void Print(int battles)
    {
        Console.WriteLine("stage      level  wears      on its own  stars  by a planner  stars  HP left  longest wave  lost in wave");
        foreach (var place in StagePlace.All.Where(place => StageLibrary.Create(place.Stage) is not null))
        {
            // The hard story opens with the second zone, and events are for whoever has seen everything.
            var way = place.IsEvent ? int.MaxValue : place.Difficulty == StagePlace.Hard ? place.Index + 9 : place.Index;
            var level = Levels.First(step => way >= step.From).Level;
            var (_, kit, items, healing) = Kits.First(step => way >= step.From);
            List<PlayCore> Play(bool plans) =>
                BalanceReport.Repeat(battles, plans, seed => new() { Seed = seed, Content = ContentTable.Content, Team = Equip(level, items, healing), Stage = StageLibrary.Create(place.Stage) });
            var (alone, planned) = (Play(false), Play(true));
            var (won, lost) = (planned.FindAll(battle => battle.HasWon), alone.FindAll(battle => !battle.HasWon));
            float Average(Func<PlayCore, float> of) => won.Count == 0 ? 0 : won.Average(of);
            Console.WriteLine(
                $"{place.Stage,-13} {level,2}  {kit,-10} {BalanceReport.Share(alone),9}% {Stars(alone),6:0.0} {BalanceReport.Share(planned),12}% {Stars(planned),6:0.0} "
                + $"{Average(battle => battle.player1.fighterList.Sum(fighter => (float)fighter.HP / fighter.maxHP) / Team.Length),8:0%} {Average(battle => Math.Max(battle.Quests.max_round_use, battle.round)),13:0.0} {(lost.Count == 0 ? "" : lost.Average(battle => battle.wave).ToString("0.0")),13}");
        }

        static double Stars(List<PlayCore> fought) => fought.Average(battle => battle.Result.resultRate);
    }

    static List<Fighter> Equip(int level, int[] items, int healing)
    {
        var team = BalanceReport.Enlist(Team, 1001, level);
        foreach (var fighter in team)
        {
            foreach (var (slot, item) in items.Index()) fighter.SetEquipment(slot, new() { item_id = item });
            if (healing > 0) fighter.SetEquipment(Fighter.CombatItemSlot, new() { item_id = healing, amount = 3 });
        }
        return team;
    }
}
