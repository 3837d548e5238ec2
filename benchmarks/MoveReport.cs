/*
 * Compares two ways of playing the same battles. Print takes each stage twice, first with heeds
 * false and then with it true, and Fight runs both over the same seeds, so that the two lines
 * differ by the player's choices alone. Mover stands between the battle and a Planner: it answers
 * a question itself when a swap is advised and otherwise passes it on. It counts its swaps, which
 * Fight averages with the results.
 */
using Dorvane.Benchmarks.Evenings;
using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Server.Tests;

namespace Dorvane.Benchmarks;

/// <summary>The value of the advice to change places: the four starting fighters play each stage once without following it, and once always following it.</summary>
public static class MoveReport
{
    static readonly string[] Stages = ["STG001_1", "STG001_2", "STG001_3", "STG001_4", "STG001_5", "STG001_9", "STG002_3"];

    public static void Print(int battles)
    {
        Console.WriteLine("stage         moves   won  rounds  HP left");
        foreach (var stage in Stages)
            foreach (var heeds in (bool[])[false, true]) Fight(stage, heeds, battles);
    }

    static void Fight(string stage, bool heeds, int battles)
    {
        var fought = Enumerable.Range(1, battles).AsParallel().Select(seed =>
        {
            var person = new Mover(heeds);
            var battle = new PlayCore(new BattleSetup
            {
                Seed = (ulong)seed,
                Content = GameContent.BuiltIn,
                Team = Bout.Founders,
                Stage = StageLibrary.Create(stage),
                View = person,
                Settings = BalanceReport.Settings,
            });
            battle.Run();
            return (Battle: battle, person.Moves);
        }).ToList();
        // HP below zero counts as zero, so that a fallen fighter doesn't reduce the sum of the
        // others: 30 and -5 leave 30.
        Console.WriteLine($"{stage,-12} {fought.Average(static one => one.Moves),6:0.0} {BalanceReport.Share([.. fought.Select(static one => one.Battle)]),4}%"
            + $" {fought.Average(static one => one.Battle.round),7:0.0} {fought.Average(static one => one.Battle.player1.fighterList.Sum(static fighter => Math.Max(0, fighter.HP))),8:0}");
    }

    /// <summary>A <see cref="Planner"/> who can follow the advice.</summary>
    sealed class Mover(bool heeds) : IBattleView
    {
        readonly IBattleView _planner = new Planner();

        public int Moves { get; private set; }

        void IBattleView.Ask(Player player, Character fighter)
        {
            // Without heeds the advice isn't even looked up, so the first line of each stage shows
            // 0 moves.
            if (!heeds || FirstChoice.FindSwap(player, fighter) is not { } mate)
            {
                _planner.Ask(player, fighter);
                return;
            }
            Moves++;
            player.SwapFighterToPosition(fighter, mate.positionInTeam);
        }
    }
}
