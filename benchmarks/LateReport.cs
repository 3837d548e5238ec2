/*
 * Fights a fixed team of four through the listed stages and prints one line of figures for each.
 * Print equips the team once and hands the same list to Try, which runs the battles of a stage in
 * parallel with seeds 1 to battles, so that a second run starts from the same seeds. A Counter for
 * each battle plays the turns and notes the rounds. Only when these battles are done does Try
 * group the notes by wave and print.
 */
using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Server.Settings;
using static Dorvane.Rules.Records.Fighter.Class;

namespace Dorvane.Benchmarks;

/// <summary>How long a fully grown team needs for the waves of the last stages and for the highest bots of the arena if its player presses Space at every turn; see docs/balance.md.</summary>
public static class LateReport
{
    /// <summary>Who is in the team, and what they wear by slot.</summary>
    static readonly (Fighter.Class Kind, (int Slot, int Item)[] Worn)[] Team =
    [
        (Bodyguard, [(0, 10011), (1, 10013), (2, 20020), (3, 20009), (4, 20009)]),
        (AllRounder, [(0, 10020), (1, 10007), (2, 20018), (3, 20013), (6, 20018)]),
        (Duelist, [(0, 10007), (1, 10009), (2, 20025), (3, 20004), (5, 20005)]),
        (Trickster, [(0, 10010), (1, 10007), (3, 20012), (4, 20012), (5, 20008)]),
    ];

    /// <summary>
    /// Range takes a start and a count, so this gives STG_AIPVP25 to STG_AIPVP30. Try also looks a
    /// stage up here to choose between a fight against an AI player and a story battle.
    /// </summary>
    static readonly string[] Arena = [.. Enumerable.Range(25, 6).Select(static number => "STG_AIPVP" + number)];
    static readonly string[] Stages =
        ["STG003_9", "STG005_1", "STG006_1", "STG007_1", "STG008_1", "STG009_1", "STG010_1", "STG001_9_Hard", "STGDgn_HDM", "STGHell_1"];

    public static void Print(int battles)
    {
        var content = ContentTable.Content;
        List<Fighter> team = [.. Team.Select((one, at) => Equip(Fighter.Create(one.Kind, 1001 + at, Fighter.HighestLevel), one.Worn, content))];
        Console.WriteLine("stage            won  standing  rounds of each wave: half, nine of ten");
        foreach (var stage in Arena.Concat(Stages)) Try(stage, team, content, battles);
    }

    static Fighter Equip(Fighter fighter, (int Slot, int Item)[] worn, GameContent content)
    {
        foreach (var (slot, item) in worn) fighter.SetEquipment(slot, MasterItemData.Find(item)!);
        fighter.generateExtraStatus(true, content);
        return fighter;
    }

    static void Try(string stage, List<Fighter> team, GameContent content, int battles)
    {
        var fought = Enumerable.Range(1, battles).AsParallel().Select(seed =>
        {
            var player = new Counter();
            var battle = new PlayCore(new()
            {
                Seed = (ulong)seed,
                Content = content,
                Team = team,
                Stage = StageLibrary.Create(stage),
                Kind = Arena.Contains(stage) ? new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI) : BattleKind.Story,
                Settings = BalanceReport.Settings,
                View = player,
            });
            battle.Run();
            return (battle, player.Rounds);
        }).ToList();
        // Strangers who do one thing and leave are no wave.
        var rounds = fought.SelectMany(static one => one.Rounds).GroupBy(static wave => wave.Key, static wave => wave.Value).OrderBy(static wave => wave.Key).Select(static wave =>
        {
            // Only battles that got as far as this wave have a value here. With 20 values the
            // sorted indexes are 10 and 18, the eleventh and the nineteenth; a single value serves
            // as both.
            List<int> all = [.. wave.Order()];
            return $"{all[all.Count / 2],4}{all[all.Count * 9 / 10],3}";
        });
        Console.WriteLine($"{stage,-15}{BalanceReport.Share([.. fought.Select(static one => one.battle)]),4}%{fought.Average(static one => one.battle.player1.fighterList.Count),10:0.0}  {string.Join(" ", rounds)}");
    }

    /// <summary>Presses Space, and counts the rounds of each wave.</summary>
    sealed class Counter : IBattleView
    {
        readonly IBattleView _player = new SpaceBar();

        public Dictionary<int, int> Rounds { get; } = [];

        void IBattleView.Ask(Player player, Character fighter)
        {
            // Each question overwrites the entry, so what remains is the round of the last
            // question in that wave. A wave in which this view is asked nothing has no entry.
            Rounds[fighter.Core.wave] = fighter.Core.round;
            _player.Ask(player, fighter);
        }
    }
}
