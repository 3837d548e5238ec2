/*
 * Tests turn order, lost turns, the timing of buffs, rage, and exceptions from the view, on small
 * fights with fixed values. Speeds and starting spirit are mostly set before UntilAsked runs the
 * core to the point where a hero must choose. A test then acts through Fight.Use or Pass, lets the
 * core go on with UntilAsked or Until, and looks at whose turn it is or what HP and spirit are
 * left. InOrder supplies the fights in which three heroes must act before the enemies.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Tests.Battle;

public class TurnTests
{
    [Fact]
    public void Speed_determines_the_turn_order_and_double_turns_are_consecutive()
    {
        var fight = new Fight(team: 3);
        fight.Hero(0).Speed = 0;
        fight.Hero(1).Speed = 80;
        fight.Hero(1).totalTurn = 2;
        fight.Hero(2).Speed = 400;
        fight.Enemy(0).Speed = 160;
        fight.Enemy(1).Speed = 240;
        // By speed this is 400, 240, 160, 80, 80, 0. The totalTurn of 2 puts Hero(1) in twice,
        // side by side. The queue still holds Hero(2), although its turn has already begun.
        Character[] expected = [fight.Hero(2), fight.Enemy(1), fight.Enemy(0), fight.Hero(1), fight.Hero(1), fight.Hero(0)];
        fight.UntilAsked();
        Assert.Equal(expected, fight.Core.fighterAttackQueueList);
    }

    /// <summary>A battle in which three heroes act one after the other, before the enemies.</summary>
    static Fight InOrder()
    {
        var fight = new Fight(team: 3);
        foreach (var (hero, speed) in fight.Core.player1.fighterList.Zip([400, 300, 200])) hero.Speed = speed;
        return fight;
    }

    [Fact]
    public void A_turn_allows_only_one_action()
    {
        var fight = InOrder();
        fight.UntilAsked();
        var (first, second) = (fight.Hero(0), fight.Hero(1));
        var player = fight.Core.player1;

        // The first Pass uses up the turn. The second one, the swap and the blow come before the
        // core has moved on, and must change nothing.
        player.Pass(first);
        player.Pass(first);
        player.SwapFighterToPosition(first, 2);
        Assert.NotEmpty(Fight.Use(first, Fight.Blow(9), fight.Enemy()));
        Assert.False(fight.Core.IsWaitingForChoice);
        Assert.Equal(50, fight.Enemy().HP);
        Assert.Equal(0, first.positionInTeam);

        fight.UntilAsked();
        Assert.Equal(second, fight.Core.GetNowTurnFighter());
        // A count of 1 shows that the second Pass was not recorded as another skipped turn.
        Assert.Equal(1, fight.Core.Quests.skip_turn_count);
    }

    [Fact]
    public void Ending_a_turn_twice_skips_no_fighter()
    {
        var fight = InOrder();
        fight.UntilAsked();
        fight.Core.EndTurn();
        // The core has not advanced since the first call, so this one must not use up the turn of
        // Hero(1), who is next.
        fight.Core.EndTurn();
        foreach (var next in (Character[])[fight.Hero(1), fight.Hero(2)])
        {
            fight.UntilAsked();
            Assert.Equal(next, fight.Core.GetNowTurnFighter());
            fight.Core.player1.Pass(next);
        }
    }

    /// <summary>
    /// After a slow turn 35 becomes 25, otherwise 15 becomes 25. The other rows show the limits: 20
    /// falls only to 15, and 30 rises only to 35, not by the full ten.
    /// </summary>
    [Theory]
    [InlineData(35, true, 25)]
    [InlineData(20, true, 15)]
    [InlineData(15, false, 25)]
    [InlineData(30, false, 35)]
    public void Slow_turns_shorten_the_next_one_until_the_player_is_quick_again(float last, bool wasSlow, float next) => Assert.Equal(next, TurnTime.Next(last, wasSlow));

    [Fact]
    public void A_guaranteed_hit_expires_at_the_fighters_next_turn()
    {
        var fight = new Fight(team: 1);
        fight.Hero().isGuaranteeHit = true;
        // The only hero is asked in its own turn, so the flag set before the fight must be gone as
        // soon as that turn begins.
        fight.UntilAsked();
        Assert.False(fight.Hero().isGuaranteeHit);
    }

    [Fact]
    public void Stunned_or_panicking_fighters_lose_their_turn()
    {
        var fight = InOrder();
        fight.Hero(0).AddBuff(BuffType.Stunned, 1, "");
        fight.Hero(1).EnterPanic();
        // Neither of the first two heroes may be asked, so the first stop has to be at Hero(2).
        fight.UntilAsked();
        Assert.Equal(fight.Hero(2), fight.Core.GetNowTurnFighter());
    }

    [Theory]
    [InlineData("SKI_NO_SUCH_SKILL")]
    [InlineData("SKI_ENE001_001")]
    public void A_turn_ends_soon_even_if_the_skill_does_nothing(string id)
    {
        var fight = new Fight();
        fight.UntilAsked();
        var fighter = fight.Core.GetNowTurnFighter()!;
        var skill = Fight.Blow(0);
        skill.ID = id;
        // There are no targets, so one of the two kinds of skills has nothing to do at all.
        fight.Core.FighterUseSkillToTargets(fighter, [], skill);
        // Time is taken from the core's clock, so the limit of 3 does not depend on how fast the
        // test itself runs.
        var time = fight.Core.clock.Now;
        fight.Until(() => fight.Core.GetNowTurnFighter() != fighter);
        Assert.InRange(fight.Core.clock.Now - time, 0, 3);
    }

    [Fact]
    public void In_a_training_stage_only_people_act()
    {
        // The hero only passes, so the enemies survive and the fight can reach round 3. Full HP at
        // the end shows that they did nothing meanwhile.
        var fight = new Fight(stage: new TestStage(1) { isTraining = true }) { Answer = static (player, fighter) => player.Pass(fighter) };
        fight.Until(() => fight.Core.round == 3);
        Assert.All(fight.Core.Choices, static choice => Assert.False(choice.ByScript));
        Assert.Equal(fight.Hero().maxHP, fight.Hero().HP);
    }

    [Fact]
    public void The_next_fighter_keeps_its_turn_when_one_falls_in_its_own()
    {
        var fight = InOrder();
        fight.UntilAsked();
        var (first, second) = (fight.Hero(0), fight.Hero(1));
        (first.HP, first.lastStand) = (1, true);
        // The first hero has 1 HP left, so the counter to its own blow kills it in the middle of
        // its turn. Removing it from the queue must not make the second hero lose its place.
        fight.Enemy().Power = 100;
        fight.Enemy().AddBuff(BuffType.Counter, 1, "");
        Fight.Use(first, Fight.Blow(1), fight.Enemy());
        fight.UntilAsked();
        Assert.Contains(first, fight.Core.player1.fighterDeadList);
        Assert.Equal(second, fight.Core.GetNowTurnFighter());
    }

    [Fact]
    public void Buffs_act_before_they_expire_only_at_the_end_of_the_fighters_own_turn()
    {
        var fight = new Fight(team: 1);
        fight.Hero().Speed = 400;
        fight.UntilAsked();
        var hero = fight.Hero();
        // The last stack of poison still hurts if it counts down at the end of the fighter's own turn. At the end of any turn it is removed first.
        hero.AddBuff(BuffType.Poisoned, BuffEvent.TurnSelfEnd, BuffEvent.TurnSelfEnd, 1, "");
        var before = hero.HP;
        fight.Core.player1.Pass(hero);
        // Waiting until the turn has gone to another fighter makes sure that the events at its end
        // have run before HP is compared.
        fight.Until(() => fight.Core.GetNowTurnFighter() != hero);
        Assert.True(hero.HP < before);

        fight.UntilAsked();
        hero.AddBuff(BuffType.Poisoned, BuffEvent.TurnAnyEnd, BuffEvent.TurnAnyEnd, 1, "");
        // HP is read anew, because the enemies may have hurt the hero since the first comparison.
        before = hero.HP;
        fight.Core.player1.Pass(hero);
        fight.Until(() => fight.Core.GetNowTurnFighter() != hero);
        Assert.Equal(before, hero.HP);
    }

    [Theory]
    [InlineData(false, 80, false)]
    [InlineData(true, 100, true)]
    public void Full_spirit_starts_rage_and_passing_ends_it_outside_the_arena(bool isArena, int spirit, bool rages)
    {
        var fight = new Fight(team: 2, opponents: isArena ? 2 : 0, pvp: PvpType.HUMAN_VS_AI);
        fight.Hero().Speed = 400;
        fight.Hero().SP = 100;
        fight.UntilAsked();
        // Rage starts in both cases. Only the Pass tells them apart: in the arena the spirit stays
        // at 100, elsewhere it drops to 80 and rage ends.
        Assert.True(fight.Hero().isRaging);
        fight.Core.player1.Pass(fight.Hero());
        Assert.Equal((spirit, rages), (fight.Hero().SP, fight.Hero().isRaging));
    }

    /// <summary>A fighter that enters rage in its own turn has one more turn before it loses its spirit. One that acts later in the round keeps it.</summary>
    [Theory]
    [InlineData(400, 0, 2, 1)]
    [InlineData(1, 100, null, null, null, null)]
    public void The_remaining_turns_of_full_spirit_are_known(int speed, int left, params int?[] expected)
    {
        var fight = new Fight(team: 2, opponents: 2, pvp: PvpType.HUMAN_VS_AI);
        var hero = fight.Hero();
        (hero.Speed, hero.SP) = (speed, 100);
        // The weak blow keeps the heroes alive through the rounds that are counted here.
        foreach (var enemy in fight.Core.player2.fighterList) enemy.skillList = [Fight.Blow(1)];
        var told = new List<int?>();
        while (told.Count < expected.Length)
        {
            fight.UntilAsked();
            var asked = fight.Core.GetNowTurnFighter()!;
            // The question comes before the Pass, so the count includes the current turn. The fast
            // hero hears 2, then 1, and ends with no spirit. The slow one gets null four times and
            // keeps its 100.
            if (asked == hero) told.Add(fight.Core.TurnsUntilBurnOut(hero));
            fight.Core.player1.Pass(asked);
        }
        // Until now the loop passed by hand. From here the heroes need an automatic answer, or the
        // core would wait for a choice and never reach the next round.
        fight.Answer = static (player, fighter) => player.Pass(fighter);
        var round = fight.Core.round;
        fight.Until(() => fight.Core.round > round);
        Assert.Equal(expected, told);
        Assert.Equal(left, hero.SP);
    }

    /// <summary>A turn that is lost to a stun can't be used to spend the spirit.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void A_stunned_fighter_has_one_turn_less_to_use_its_full_spirit(bool isStunned, int turns)
    {
        var fight = new Fight(stage: new TestStage(2, enemies: 1));
        (fight.Hero().Speed, fight.Hero(1).Speed) = (400, 1);
        fight.UntilAsked();
        var mate = fight.Hero(1);
        mate.AddPassiveBuff(PassiveBuff.PassiveBuffType.Rage, 2, 20);
        (mate.resStun, mate.resDebuf) = (0, 0);
        // The resistances are set to 0 first, since a resisted stun would leave the mate its turn.
        // If the stun holds, the remaining count falls from 1 to 0.
        if (isStunned) mate.AddBuff(Buff.BuffType.Stunned, 1, "");
        Assert.Equal(turns, fight.Core.TurnsUntilBurnOut(mate));
    }

    /// <summary>The next wave begins with a new round, which takes the full spirit of a fighter whose last turn of rage was still to come.</summary>
    [Theory]
    [InlineData(1, true, 0)]
    [InlineData(2, false, 100)]
    public void A_full_spirit_can_burn_out_with_the_wave(int turns, bool burns, int left)
    {
        var fight = new Fight(stage: new TestStage(2, enemies: 1));
        (fight.Hero().Speed, fight.Hero(1).Speed) = (400, 1);
        fight.UntilAsked();
        var mate = fight.Hero(1);
        (mate.SP, mate.isRaging) = (100, true);
        mate.AddPassiveBuff(PassiveBuff.PassiveBuffType.Rage, turns, 20);
        // The forecast is asked while the wave still lasts, and the spirit left after the change
        // of wave then has to confirm it.
        Assert.Equal(burns, fight.Core.BurnsOutWithWave(mate));
        // The blow kills the only enemy before the slow mate has acted, so the wave ends with that
        // turn still open.
        Fight.Use(fight.Hero(), Fight.Blow(500), fight.Enemy());
        fight.Until(() => fight.Core is { wave: 2, round: 1 });
        Assert.Equal(left, mate.SP);
    }

    /// <summary>A screen that throws an exception when it should ask the player, or when it should show the choice.</summary>
    sealed class BrokenScreen(bool whileAsking) : IBattleView
    {
        /// <summary>
        /// If asking works, it must lead to an action at once, because ActionStarted is where the
        /// other case fails.
        /// </summary>
        void IBattleView.Ask(Player player, Character fighter)
        {
            if (whileAsking) throw new InvalidOperationException();
            Fight.Use(fighter, Fight.Blow(1), fighter.Core.player2.fighterList[0]);
        }

        void IBattleView.ActionStarted(Character fighter, ActionShow show) => throw new InvalidOperationException();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_exception_costs_only_the_turn(bool whileAsking)
    {
        var failures = 0;
        var setup = new BattleSetup
        {
            Seed = 1,
            Content = GameContent.BuiltIn,
            Team = Fight.Team(1, 1),
            Stage = new TestStage(1, hp: 500),
            View = new BrokenScreen(whileAsking),
        };
        // Without a Failed handler the exception leaves Run and reaches the caller.
        Assert.Throws<InvalidOperationException>(() => new PlayCore(setup).Run());

        // The copy of the setup adds a handler, so the core reports an exception and plays on. The
        // view can serve both battles, as it holds nothing but its flag.
        var battle = new PlayCore(setup with { Failed = _ => failures++ });
        while (battle.round < 4) battle.Advance(.1f);
        // At least three failures are expected by round 4. The upper limit catches a core that
        // runs into the same exception again with each Advance.
        Assert.InRange(failures, 3, 12);
    }
}
