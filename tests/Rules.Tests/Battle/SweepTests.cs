/*
 * Plays whole battles from numbered seeds and checks that they end, that the skills get used, and
 * that equal setup and choices give equal results. Sweep builds one RandomBattle per seed and
 * turns an exception into a failure that names the battle. The Crowd stage puts the enemy scripts
 * into fights in which a Dice answers for the heroes. Two Machine objects run separate cores and
 * exchange their choices as JSON, after which logs and tallies must agree. Outcome turns the
 * tallies into text, so that battles compare by value.
 */
using System.Text.Json;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Tests.Battle;

/// <summary>Plays many complete battles. A failure prints what is needed to repeat it.</summary>
public sealed class SweepTests
{
    /// <summary>
    /// Seeds run from 0 to battles - 1, so a failing battle comes up again in the next run. The
    /// first failure ends the loop, because Assert.Fail throws.
    /// </summary>
    static void Sweep(int battles, Action<RandomBattle> play)
    {
        for (var seed = 0; seed < battles; seed++)
        {
            var battle = new RandomBattle((ulong)seed);
            try
            {
                play(battle);
            }
            catch (Exception wrong)
            {
                // Failed assertions in play arrive here too, as they are exceptions. Assert.Fail
                // throws a new one, so the old stack trace has to travel in the text.
                Assert.Fail($"{wrong.Message}\n{battle}\n{wrong.StackTrace}");
            }
        }
    }

    [Fact]
    public void A_thousand_random_battles_end_and_use_every_skill()
    {
        var used = new HashSet<string>();
        Sweep(1000, battle => used.UnionWith(battle.Run().Core.Choices.Select(static choice => choice.Skill)));
        Assert.Empty(RandomBattle.Skills.Except(used));
    }

    /// <summary>Three enemies with all enemy skills. Two follow a script, the last one chooses at random.</summary>
    sealed class Crowd(string script) : BaseStage
    {
        public static readonly string[] Skills = [.. GameContent.BuiltIn.Skills.Select(static skill => skill.ID).Where(static id => id.Contains("_ENE"))];

        public override List<EventBlock> eventBlockList =>
            [new()
            {
                // The property builds new monsters whenever it is read, so no damage can carry
                // over through this list.
                enemyList = [.. new[] { script, script, "" }.Select(static ai => new StageMonster("ENE002", "Thug", ai, 600, 100, 10, Skills) { hasLastStand = true })],
            }];

        public override string stageId => "TEST";
        public override int zoneId => 1;
        public override int stageIndex => 1;
        public override string stageName => script;
        public override string bgPath => "";
        public override string bgmPath => "";
    }

    [Fact]
    public void Every_script_works_and_every_enemy_skill_is_used()
    {
        var used = new HashSet<string>();
        // Sorting comes before numbering, so a script keeps its seed from run to run while the set
        // of names stays the same.
        foreach (var (seed, script) in PlayerAI.ScriptNames.Order().Index())
        {
            var person = new Dice((ulong)seed);
            var fight = new Fight(team: 4, new Crowd(script), seed: (ulong)seed) { Answer = (player, fighter) => RandomBattle.Choose(player, fighter, person) };
            foreach (var hero in fight.Core.player1.fighterList) hero.HP = hero.maxHP = 1500;
            try
            {
                // Some enemies heal as fast as they are hurt, but the turns must go on.
                Assert.True(fight.Core.Run(longest: 900) || fight.Core.round > 10, "It stands still");
            }
            catch (Exception wrong)
            {
                Assert.Fail($"{script}, seed {seed}: {wrong.Message}\n{string.Join("; ", fight.Log.TakeLast(6))}\n{wrong.StackTrace}");
            }
            // Only choices marked ByScript count. The union grows over the scripts, so no single
            // fight has to show the whole set of enemy skills.
            used.UnionWith(fight.Core.Choices.Where(static choice => choice.ByScript).Select(static choice => choice.Skill));
        }
        Assert.Empty(Crowd.Skills.Except(used));
    }

    [Fact]
    public void Set_up_and_choices_alone_determine_a_battle() => Sweep(400, static battle =>
    {
        battle.Dawdle();
        var (again, log) = battle.Repeat();
        Assert.Equal(battle.Log, log);
        Assert.Equal(Outcome(battle.Core), Outcome(again));
    });

    /// <summary>
    /// The serializer leaves out fields unless IncludeFields is set, and a difference in a field of
    /// the tally would then go unseen.
    /// </summary>
    static string Outcome(PlayCore core) => JsonSerializer.Serialize(new[] { core.GetTally(1), core.GetTally(2) }, new JsonSerializerOptions { IncludeFields = true });

    /// <summary>One client of a live battle. It asks its own player, and receives the choices of the other one.</summary>
    sealed class Machine(int side, ulong seed) : IBattleView
    {
        public readonly List<string> Log = [];
        readonly Queue<string> _arrived = new();
        /// <summary>
        /// The side is added so that the two players choose differently: with seed 5 their dice
        /// start from 6 and 7, while both cores get 5.
        /// </summary>
        readonly Dice _person = new(seed + (ulong)side);
        Machine? _far;

        public PlayCore Core { get; private set; } = null!;
        int IBattleView.Side => side;

        /// <summary>
        /// Both machines must be connected before either plays, since this creates the Core and Ask
        /// needs _far.
        /// </summary>
        public void Connect(Machine far)
        {
            _far = far;
            Core = new(new()
            {
                Seed = seed,
                Content = GameContent.BuiltIn,
                Team = Fight.Team(4, 1, Fighter.Class.Brawler),
                Opponents = Fight.Team(4, 11, Fighter.Class.Acrobat),
                Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_HUMAN),
                View = this,
                Log = new((name, line) => Log.Add($"{name}: {line}")),
            });
        }

        /// <summary>
        /// The core asks for fighters of both sides, and the other side's are left to the queue.
        /// Choose must have recorded its choice by the time it returns, because the last entry of
        /// Choices is what gets sent.
        /// </summary>
        void IBattleView.Ask(Player player, Character fighter)
        {
            if (player.side != side) return;
            RandomBattle.Choose(player, fighter, _person);
            _far!._arrived.Enqueue(JsonSerializer.Serialize(Core.Choices[^1]));
        }

        public void Play(float seconds)
        {
            Core.Advance(seconds);
            // The order of the conditions matters: a choice leaves the queue only when the core
            // waits for one. One that comes early stays there for a later call.
            if (Core.IsWaitingForChoice && _arrived.TryDequeue(out var text)) Assert.Empty(Core.Choose(JsonSerializer.Deserialize<Choice>(text)!));
        }
    }

    [Fact]
    public void Two_computers_run_the_same_live_battle()
    {
        for (var seed = 0ul; seed < 20; seed++)
        {
            var (one, two) = (new Machine(1, seed), new Machine(2, seed));
            one.Connect(two);
            two.Connect(one);
            for (var frames = 0; !(one.Core.gameEnd && two.Core.gameEnd); frames++)
            {
                Assert.True(frames < 100_000, $"Seed {seed} has no end");
                // The unequal steps let the second core run about four times as fast, so the
                // result may depend neither on frame length nor on which machine is ahead.
                one.Play(.05f);
                two.Play(.21f);
            }
            Assert.Equal(one.Log, two.Log);
            Assert.Equal(Outcome(one.Core), Outcome(two.Core));
            Assert.NotEqual(one.Core.GetTally(1).Result.isPassed, one.Core.GetTally(2).Result.isPassed);
        }
    }

    /// <summary>
    /// If the seed had no effect, the tests that compare two runs would prove little. This one
    /// rules that out for seeds 1 and 5.
    /// </summary>
    [Fact]
    public void Another_seed_gives_another_battle() => Assert.NotEqual(new RandomBattle(1).Run().Log, new RandomBattle(5).Run().Log);
}
