/*
 * Checks what the game foresees about enemy blows and heals, and whether the answers it offers
 * help. Some tests play whole battles: SetUp builds a battle from a stage and a seed, PlayCore.Run
 * plays it, and a view (SpaceBar, Helper or Blinder) makes the choices in Ask and may keep what it
 * saw for the asserts. The others use FirstTurn.Look to get a fighter at its turn, change HP,
 * skills or order by hand, and then ask Danger, ComingTurn or AutoChoice directly. There the state
 * has to be arranged before the question, since the answer depends on it.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Tutorial;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Server.Settings;

namespace Dorvane.Client.Tests.Battle;

public sealed class DangerTests
{
    /// <summary>The first team, untrained, in the fights that <see cref="GoodDay"/> chooses for newcomers.</summary>
    [Theory]
    [InlineData("STG001_1")]
    [InlineData("STG001_2")]
    public void In_the_first_streets_Space_alone_wins_but_only_answers_win_all_stars(string stage)
    {
        var (careless, alert) = (new List<int>(), new List<int>());
        for (var first = 1000; first <= 10_000; first += 1000)
        {
            // The same seed goes into both runs, so the two star counts of a pair differ only by
            // whether SpaceBar answers.
            var seed = GoodDay.Find((ulong)first, BattleTerms.Repeats, one => SetUp(stage, one), GoodDay.News.Danger);
            careless.Add(CountStars(seed, answers: false));
            alert.Add(CountStars(seed, answers: true));
        }
        Assert.DoesNotContain(0, careless);
        // Of the ten careless runs, two may still reach three stars. Of the alert ones, at least
        // eight must.
        Assert.InRange(careless.Count(static stars => stars == 3), 0, 2);
        Assert.InRange(alert.Count(static stars => stars == 3), 8, 10);

        int CountStars(ulong seed, bool answers)
        {
            // Each run needs its own view and core. Only the view is replaced in the setup, and
            // the result is read after Run has returned.
            var battle = new PlayCore(SetUp(stage, seed) with { View = new SpaceBar(answers) });
            battle.Run();
            return battle.Result.resultRate;
        }
    }

    /// <summary>What the game calls help against a blow for which an enemy takes aim has to be help.</summary>
    [Theory]
    [InlineData("STG001_1")]
    [InlineData("STG001_2")]
    public void The_best_answer_to_an_aimed_blow_keeps_all_fighters_standing(string stage)
    {
        var (answers, losses) = (0, new List<ulong>());
        for (var seed = 1ul; seed <= 40; seed++)
        {
            var view = new Helper();
            new PlayCore(SetUp(stage, seed) with { View = view }).Run();
            // Counts battles, not blows, because a Helper answers once at most.
            if (view.Answered is not null) answers++;
            if (view.HasLost) losses.Add(seed);
        }
        // Without this lower limit the test would also pass if no danger was ever found, as there
        // would be no losses either.
        Assert.InRange(answers, 10, 40);
        Assert.Empty(losses);
    }

    /// <summary>Outside the first streets, an effect can fail by chance even if its enemy resists nothing.</summary>
    [Theory]
    [InlineData(true, 100)]
    [InlineData(false, 75)]
    public void A_rescue_is_no_surer_than_the_effect_that_brings_it(bool isGullible, int chance) => FirstTurn.Look(isGullible ? "STG001_1" : "STG002_1", fighter =>
    {
        // The changes go into a clone. Full accuracy, no dodge and no resistance leave the stage
        // as the only difference between the two cases, 100 and 75.
        var (enemy, dust) = (fighter.Enemies[0], ContentTable.Content.GetSkill("SKI_DUL_009")!.Clone());
        (dust.accuracy, dust.positionCanUseSkill, dust.positionSkillTarget, enemy.dodge, enemy.resDebuf) = (100, "oooo", "oooo", 0, 0);
        (enemy.maxHP, enemy.HP) = (500, 500);
        fighter.skillList.Add(dust);
        enemy.TakeAimAt(fighter);
        Assert.Equal(chance, new Danger(enemy, enemy.skillList[0], fighter).ForeseeChance(fighter, Choice.Use(fighter, dust, [enemy])));
    }, level: 1);

    [Theory]
    [InlineData("SKI_ACB_001_ULT", 2, true)]
    [InlineData("SKI_ACB_001_ULT", 3, true)]
    [InlineData("SKI_DTY_001_ULT", 2, false)]
    [InlineData("SKI_DTY_001_ULT", 3, true)]
    public void An_ultimate_with_a_debuff_stops_an_aimed_blow(string id, int level, bool stops) => FirstTurn.Look("STG002_1", fighter =>
    {
        // The level decides here: SKI_DTY_001_ULT has no chance to stop the blow at level 2, but
        // has one at level 3.
        var (enemy, ultimate) = (fighter.Enemies[0], ContentTable.Content.GetSkill(id)!.AtLevel(level));
        (enemy.maxHP, enemy.HP) = (500, 500);
        enemy.TakeAimAt(fighter);
        fighter.ultimateSkill = ultimate;
        // Only a chance above 0 is asked for, not its size.
        Assert.Equal(stops, new Danger(enemy, enemy.skillList[0], fighter).ForeseeChance(fighter, Choice.Use(fighter, ultimate, [enemy])) > 0);
    }, level: 1);

    [Fact]
    public void Only_a_fighter_who_gets_up_again_can_step_in_front_for_an_aimed_blow() => FirstTurn.Look("STG002_1", fighter =>
    {
        // A fighter in front moves back to place 1, and one from elsewhere moves to place 0.
        // Either way somebody new comes to the front: the mate from place 1 in the first case, the
        // fighter itself in the second.
        var (enemy, place) = (fighter.Enemies[0], fighter.positionInTeam == 0 ? 1 : 0);
        var front = fighter.player.fighterList.Find(static mate => mate.positionInTeam == 0)!;
        var comer = place == 0 ? fighter : fighter.player.fighterList.Find(mate => mate.positionInTeam == place)!;
        enemy.TakeAimAt(front);
        var danger = new Danger(enemy, enemy.skillList[0], front);
        Assert.False(danger.IsAnswered(fighter, Choice.Move(fighter, place)));
        // The trait goes to whoever ends up in front, not always to the fighter who moves. The
        // same danger is asked again, so IsAnswered has to look at the traits when it is called.
        comer.traits = [Trait.TraitType.SECOND_CHANCE];
        Assert.True(danger.IsAnswered(fighter, Choice.Move(fighter, place)));
    }, level: 1);

    /// <summary>White, who is always the first of a round, refills his partner's HP as soon as they are low, and heals himself once the partner has fallen.</summary>
    [Theory]
    [InlineData(160, true, null)]
    [InlineData(30, true, "Black")]
    [InlineData(30, false, "White")]
    public void The_player_is_warned_of_an_enemy_who_will_heal_much(int health, bool hasPartner, string? patient) => FirstTurn.Look("STG003_3", fighter =>
    {
        var (white, black) = (fighter.Enemies.Find(static one => one.fighterName == "White")!, fighter.Enemies.Find(static one => one.fighterName == "Black")!);
        (hasPartner ? black : white).HP = health;
        // White is alone then, so his own 30 HP are what he heals.
        if (!hasPartner) black.player.fighterList.Remove(black);
        Assert.Equal(patient, ComingTurn.FindGreatHeal(fighter)?.Restored?.fighterName);
    }, level: 6, wave: 2);

    /// <summary>While they are unhurt, the player can still plan for it. A stunned one can't help.</summary>
    [Theory]
    [InlineData(false, "White Black, Black White")]
    [InlineData(true, "Black White")]
    public void The_player_learns_early_who_will_refill_whose_HP(bool isStunned, string refills) => FirstTurn.Look("STG003_3", fighter =>
    {
        var white = fighter.Enemies.Find(static one => one.fighterName == "White")!;
        white.resDebuf = 0;
        if (isStunned) white.AddBuff(Buff.BuffType.Stunned, 1, "");
        // The order of the pairs counts, healer before patient. A stunned White drops out as
        // healer, but stays the patient of Black.
        Assert.Equal(refills, string.Join(", ", ComingTurn.FindRefills(fighter).Select(static one => $"{one.Healer.fighterName} {one.Patient.fighterName}")));
    }, level: 6, wave: 2);

    /// <summary>The enemy acts right after this fighter, and then a team-mate.</summary>
    [Theory]
    [InlineData(1, true, true)]
    [InlineData(1, false, false)]
    [InlineData(500, true, false)]
    public void A_team_that_finishes_a_wave_only_stops_for_a_blow_that_can_come_before_its_next_turn(int health, bool enemyIsNext, bool stops) => FirstTurn.Look("STG002_1", fighter =>
    {
        // This is the battle's own list, so clearing and refilling it below changes who acts next.
        var (enemy, order) = (fighter.Enemies[0], fighter.Core.fighterAttackQueueList);
        var mate = fighter.player.fighterList.Find(one => one != fighter)!;
        fighter.Enemies.RemoveAll(one => one != enemy);
        // All get 500 HP first, so that only the mate can be in danger, and only in the cases with
        // 1 HP.
        foreach (var own in fighter.player.fighterList) own.HP = own.maxHP = 500;
        mate.HP = health;
        order.Clear();
        order.AddRange(enemyIsNext ? [fighter, enemy, mate] : [fighter, mate, enemy]);
        // With 1 HP, the mate is threatened if the enemy comes before it, but not if the mate has
        // its turn first.
        Assert.Equal(stops ? (mate, enemy) : null, AutoChoice.FindThreat(fighter));
    }, level: 1);

    [Fact]
    public void No_warning_comes_for_a_blow_that_will_miss()
    {
        var view = new Blinder();
        new PlayCore(SetUp("STG001_1", 1) with { View = view }).Run();
        // The check for blinded enemies in Ask would mean nothing if no turn had held a danger
        // before.
        Assert.True(view.HasSeenDanger);
    }

    /// <summary>Looks at each turn as if the team was weak, and then as if all enemies were blinded, too.</summary>
    sealed class Blinder : IBattleView
    {
        readonly SpaceBar _space = new();

        public bool HasSeenDanger { get; private set; }

        void IBattleView.Ask(Player player, Character fighter)
        {
            // Kept in the order of the list, because the HP are given back by position below.
            var health = player.fighterList.ConvertAll(static one => one.HP);
            foreach (var one in player.fighterList) one.HP = 1;
            HasSeenDanger |= Danger.Find(fighter) is not null;
            foreach (var enemy in fighter.Enemies) enemy.AddBuff(Buff.BuffType.Blinded, 1, fighter.ID);
            Assert.Null(Danger.Find(fighter));
            // Blindness and HP are reset before SpaceBar chooses, so that the battle goes on from
            // the real state.
            foreach (var enemy in fighter.Enemies) enemy.RemoveBuff(Buff.BuffType.Blinded);
            foreach (var (one, points) in player.fighterList.Zip(health)) one.HP = points;
            ((IBattleView)_space).Ask(player, fighter);
        }
    }

    static BattleSetup SetUp(string stage, ulong seed) => new() { Seed = seed, Content = ContentTable.Content, Team = [.. BattleScreenTests.Team(1).OfType<Fighter>()], Stage = StageLibrary.Create(stage)! };

    /// <summary>Answers an aimed blow once, and then passes until it has come.</summary>
    sealed class Helper : IBattleView
    {
        readonly SpaceBar _space = new();

        /// <summary>The round of the answer. Null before that.</summary>
        public int? Answered { get; private set; }
        public bool HasLost { get; private set; }

        void IBattleView.Ask(Player player, Character fighter)
        {
            var core = fighter.Core;
            // Takes the first answer on the list as the best. If there is none, Answered stays
            // null and SpaceBar plays this turn, so a later danger can still be answered.
            if (Answered is null && Danger.Find(fighter) is { Striker.HeavyBlow: > 0 } danger && danger.FindAnswers(fighter) is [var best, ..])
            {
                Answered = core.round;
                // An empty message means that the choice was accepted.
                Assert.Empty(core.Choose(best));
            }
            else if (Answered == core.round) player.Pass(fighter);
            else
            {
                // After an answer in round 3, the team passes for the rest of round 3, and each of
                // its turns in round 4 looks for a fighter in last stand. From then on SpaceBar
                // plays, and later losses don't count.
                HasLost |= Answered == core.round - 1 && player.fighterList.Exists(static one => one.lastStand);
                ((IBattleView)_space).Ask(player, fighter);
            }
        }
    }
}
