/*
 * Plays random battles and checks that running one again from its terms and written choices ends
 * the same way. Begin picks the terms, terms.SetUp turns them into a setup, and the nested views
 * answer when a battle asks for a choice. The recorded choices then go through PlayedChoices.Write
 * and Repeat to Repetition.Run, where null means that they were refused. Other tests copy a battle
 * midway or let Repetition.GoOn finish it. The players' dice have fixed seeds, so a failing seed
 * can be played again.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Tests.Battle;

/// <summary>The server repeats each battle. The result must be the same for every honest player.</summary>
public sealed class RepetitionTests
{
    /// <summary>
    /// Sorted, because the tests pick a stage by its index, and a seed has to mean the same stage
    /// in each run.
    /// </summary>
    static readonly string[] Stages = [.. StageLibrary.Names.Order()];

    /// <summary>Switches between manual and automatic play at random moments, even while a script is thinking.</summary>
    sealed class Player(BattleTerms terms, BattleKind kind, ulong seed) : IBattleView
    {
        /// <summary>The number of rounds in one wave after which the player gives up.</summary>
        public const int Patience = 200;

        /// <summary>
        /// Choices come from one die, and frame lengths, delays and changes to automatic play from
        /// the other, so the timing doesn't use up numbers meant for choices.
        /// </summary>
        readonly Dice _person = new(seed), _moods = new(~seed);
        Action? _answer;

        public PlayCore Fight(GameContent content)
        {
            var stage = StageLibrary.Create(terms.stage)!;
            var battle = new PlayCore(terms.SetUp(terms.seed, stage, kind, content) with { View = this, Failed = static _ => { } });
            var isLazy = kind.IsStage && _moods.Next(0, 3) > 0;
            // The limit keeps a battle without an end from hanging the test. Such a battle is
            // returned unfinished.
            for (var frames = 0; frames < 1_000_000 && !battle.gameEnd; frames++)
            {
                // Frames of uneven length, so that a result which depended on the frame rate would
                // differ from the repetition.
                battle.Advance(.2f * _moods.NextFloat());
                if (_moods.Next(0, 10) == 0)
                {
                    _answer?.Invoke();
                    _answer = null;
                }
                if (isLazy && _moods.Next(0, 60) == 0) battle.player1.SetAutoBattle(!battle.player1.AI);
                if (battle.round > Patience) battle.GiveUp();
            }
            return battle;
        }

        void IBattleView.Ask(Rules.Battle.Player player, Character fighter)
        {
            // The screen shows what is coming, and the server doesn't look. So that mustn't change anything.
            fighter.Core.Rehearse(fighter.Core.fighterAttackQueueList.Skip(1));
            // Only stores the choice. Fight makes it once a throw allows it, unless StopAsking
            // comes first.
            _answer = () => RandomBattle.Choose(player, fighter, _person);
        }

        /// <summary>
        /// Without this, a late answer could still choose for a fighter after the question was
        /// withdrawn.
        /// </summary>
        void IBattleView.StopAsking() => _answer = null;
    }

    /// <summary>Every stage gets another team.</summary>
    static (BattleTerms Terms, BattleKind Kind) Begin(string stage, int seed) => (new()
    {
        seed = seed,
        stage = stage,
        team = RandomBattle.Team(new((ulong)seed), 10_001),
        skill4_unlock_level = 4,
        ultimate_skill_unlock_level = 6,
    }, stage.StartsWith("STG_AIPVP", StringComparison.Ordinal) ? new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI) : BattleKind.Story);

    static PlayCore? Repeat(BattleTerms terms, BattleKind kind, string choices) =>
        Repetition.Run(terms.SetUp(terms.seed, StageLibrary.Create(terms.stage)!, kind, RandomBattle.Content), choices)?.Battle;

    /// <summary>Makes random choices, and copies the battle while it waits for them.</summary>
    /// <param name="every">The number of turns from one copy to the next. 0 for none.</param>
    sealed class Copier(Dice person, int every) : IBattleView
    {
        int _turns;

        public List<PlayCore> Copies { get; } = [];

        void IBattleView.Planned(Character fighter, Choice choice) => Copy(fighter.Core);

        void IBattleView.Ask(Rules.Battle.Player player, Character fighter)
        {
            // Copies before choosing, so the copy still has this decision ahead of it and its own
            // person must make it.
            Copy(fighter.Core);
            if (fighter.Core.round > Player.Patience) fighter.Core.GiveUp();
            else RandomBattle.Choose(player, fighter, person);
        }

        void Copy(PlayCore battle)
        {
            // With every at 8, the 8th, 16th and 24th call make a copy. Both dice are copied in
            // their present state, so the copy throws the same numbers without using up any of the
            // original's. Its view gets 0 and makes no further copies.
            if (every > 0 && ++_turns % every == 0) Copies.Add(battle.Copy(new Copier(person.Copy(), 0), battle.dice.Copy()));
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Copies_of_a_battle_go_on_in_the_same_way_and_leave_it_alone(bool isAutomatic)
    {
        for (var seed = 0; seed < Stages.Length; seed++)
        {
            var (terms, kind) = Begin(Stages[seed], seed);
            var end = End(Fight(new(new((ulong)seed), every: 0)));
            // The distance between copies varies from 8 to 16: seed 8 gives 16, and seed 9 gives 8
            // again.
            var copier = new Copier(new((ulong)seed), every: 8 + seed % 9);
            Assert.Equal(end, End(Fight(copier)));
            foreach (var copy in copier.Copies)
            {
                // The copies run after the original has ended. Anything they still shared with it
                // would already be changed and could lead to another end.
                copy.Run(longest: 36_000);
                Assert.Equal(end, End(copy));
            }

            PlayCore Fight(Copier view)
            {
                var battle = new PlayCore(terms.SetUp(terms.seed, StageLibrary.Create(terms.stage)!, kind, RandomBattle.Content) with { AutoBattle = isAutomatic, View = view });
                Assert.True(battle.Run(longest: 36_000));
                return battle;
            }
        }

        // Puts the end of a battle into one text, so a single comparison covers choices, order and
        // HP of the fighters, result and quests, and a failure shows both ends.
        static string End(PlayCore battle) =>
            $"{battle.currentStage!.stageId}: {battle.wave}, {battle.round}, {PlayedChoices.SignOf(battle.Choices)}, {string.Join(' ', battle.player1.fighterList.Concat(battle.player2.fighterList).Select(static one => $"{one.ID}:{one.HP}"))}, {GameJson.Write(battle.Result)}, {GameJson.Write(battle.Quests)}";
    }

    [Fact]
    public void Repeating_the_choices_gives_the_same_result()
    {
        for (var seed = 0; seed < 4 * Stages.Length; seed++)
        {
            var (terms, kind) = Begin(Stages[seed % Stages.Length], seed);
            var battle = new Player(terms, kind, (ulong)seed).Fight(RandomBattle.Content);
            // A player who gives up sends no choices.
            if (battle.round > Player.Patience) continue;
            var choices = PlayedChoices.Write(battle.Choices);
            // The terms take a detour through JSON, so a field that got lost on the way could
            // change the repeated battle.
            var again = Repeat(GameJson.Read<BattleTerms>(GameJson.Write(terms))!, kind, choices);
            Assert.True(again is not null, $"{terms.stage}, seed {seed}: {choices}");
            Assert.Equal(GameJson.Write(battle.Result), GameJson.Write(again.Result));
        }
    }

    /// <summary>Makes a few choices, and leaves the rest to automatic play.</summary>
    sealed class Starter(ulong seed) : IBattleView
    {
        readonly Dice _person = new(seed);
        int _choices = 5;

        void IBattleView.Ask(Rules.Battle.Player player, Character fighter)
        {
            // Counts down from 5, so the first five questions get a random answer, and the sixth
            // finds 0 and switches to automatic play.
            if (_choices-- > 0) RandomBattle.Choose(player, fighter, _person);
            else player.SetAutoBattle(true);
        }
    }

    [Fact]
    public void Going_on_unseen_shows_what_automatic_play_leads_to()
    {
        for (var seed = 1; seed <= 12; seed++)
        {
            var (terms, kind) = Begin("STGHell_1", seed);
            var battle = new PlayCore(SetUp(seed) with { View = new Starter((ulong)seed) });
            // May stop before the end, so the return value isn't checked. The later Run goes on
            // from this point.
            battle.Run(longest: 90);
            // A copy of the list, because the battle adds to its choices when it goes on below.
            var choices = battle.Choices.ToList();
            var future = Repetition.GoOn(SetUp(seed), choices, lastWave: 99);
            Assert.Null(Repetition.GoOn(SetUp(seed + 1), choices, lastWave: 99));
            battle.Run();
            Assert.Equal(PlayedChoices.Write(battle.Choices), PlayedChoices.Write(future!.Choices));

            BattleSetup SetUp(int day) => terms.SetUp(day, StageLibrary.Create(terms.stage)!, kind, RandomBattle.Content) with { Failed = static _ => { } };
        }
    }

    /// <summary>Fails in every third turn, when it should ask the player.</summary>
    sealed class BrokenScreen : IBattleView
    {
        readonly Dice _person = new(1);
        int _turns;

        void IBattleView.Ask(Rules.Battle.Player player, Character fighter)
        {
            if (++_turns % 3 == 0) throw new InvalidOperationException();
            RandomBattle.Choose(player, fighter, _person);
        }
    }

    /// <summary>The server's repetition doesn't fail there, so it has to learn that the turn was lost.</summary>
    [Theory]
    [InlineData("STG_AIPVP1")]
    [InlineData("STG001_1")]
    public void A_battle_can_be_repeated_although_the_screen_has_failed(string stage)
    {
        var (terms, kind) = Begin(stage, 1);
        var battle = new PlayCore(terms.SetUp(terms.seed, StageLibrary.Create(stage)!, kind, RandomBattle.Content) with { View = new BrokenScreen(), Failed = static _ => { } });
        Assert.True(battle.Run());
        Assert.NotNull(Repeat(terms, kind, PlayedChoices.Write(battle.Choices)));
    }

    /// <summary>Choices that aren't allowed in the arena, belong to another battle, leave out the end or never reach one, and malformed texts.</summary>
    [Theory]
    [InlineData("STG_AIPVP1", "40")]
    [InlineData("STG001_1", "0")]
    [InlineData("STG001_1", "0 +SKI_ACB_001 +ENE0011;40")]
    [InlineData("STG001_1", "endless")]
    [InlineData("STG001_1", "2000000000")]
    [InlineData("STG001_1", "")]
    [InlineData("STG001_1", "0 7;40")]
    [InlineData("STG001_1", "0 -;0 -;40")]
    [InlineData("STG001_1", "0 -1 >;-40;x")]
    public void Incomplete_or_invalid_choices_dont_win_a_battle(string stage, string choices)
    {
        var (terms, kind) = Begin(stage, 1);
        // Builds 2000 entries, from "0 -;" and "2 -;" up to "3998 -;", and ends with 4999.
        if (choices == "endless") choices = string.Concat(Enumerable.Range(0, 2000).Select(static turn => $"{turn * 2} -;")) + 4999;
        // The added 0 stands where a written text has its checksum, so "40" is sent as "40 0".
        Assert.Null(Repeat(terms, kind, choices + " 0"));
    }

    /// <summary>The number of choices alone can be guessed.</summary>
    [Fact]
    public void A_repetition_needs_the_right_checksum()
    {
        var (terms, kind) = Begin("STG001_1", 1);
        var choices = PlayedChoices.Write(new Player(terms, kind, 1).Fight(RandomBattle.Content).Choices);
        // The unchanged text has to pass first. Only then does the refusal below show that the
        // checksum was the reason.
        Assert.NotNull(Repeat(terms, kind, choices));
        Assert.Null(Repeat(terms, kind, choices[..choices.LastIndexOf(' ')] + " 0"));
    }
}
