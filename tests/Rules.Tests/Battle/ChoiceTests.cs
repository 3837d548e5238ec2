/*
 * Plays small battles up to a chosen moment and checks what becomes of a choice: whether it is
 * refused, foreseen, redirected to another fighter or announced. Nearly every test builds its own
 * Fight, lets it run with UntilAsked or Until, changes the fighters directly and compares the
 * result with the list in Core.Choices, the fighters' HP or a forecast. Forecasts are collected
 * inside the Answer callback, before the player passes, because they must be taken while the
 * enemy's turn still lies ahead. Redirection depends on chance, so those tests count over many
 * seeds and allow a margin.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Tests.Battle;

public class ChoiceTests
{
    [Theory]
    [InlineData("free", "")]
    [InlineData("dear", "Not enough fighting spirit")]
    [InlineData("used up", "<size=30>Skill has reached its limit of use. You can use this skill again in the next game.")]
    [InlineData("wrong place", "Fighter was not in a position to use this skill.")]
    [InlineData("disarmed", "Fighter was not in a position to use this skill.")]
    [InlineData("early ultimate", "Reach level 8 to unlock the ultimate skill!")]
    public void Invalid_choices_are_refused_with_a_reason(string why, string refusal)
    {
        var fight = new Fight(team: 1);
        fight.UntilAsked();
        var hero = fight.Hero();
        // The from pattern runs from the back place to the front, so "ooox" bars place 0, where
        // the only hero stands.
        var skill = why switch
        {
            "dear" => Fight.Blow(1, cost: 40),
            "wrong place" => Fight.Blow(1, from: "ooox"),
            _ => Fight.Blow(1),
        };
        // The use count is kept by skill ID, and a count equal to the limit already blocks the
        // skill.
        if (why == "used up") (skill.limit, hero.skillUseCount[skill.ID]) = (2, 2);
        if (why == "disarmed") hero.AddBuff(BuffType.Disarm, 1, "");
        // 100 spirit rules out the cost as the reason for refusal. What remains is the level, as
        // Fight creates its heroes at level 3.
        if (why == "early ultimate") (hero.ultimateSkill, hero.SP) = (skill, 100);
        Assert.Equal(refusal, Fight.Use(hero, skill, fight.Enemy()));
        // A refused choice leaves the battle waiting for another one, while an accepted one ends
        // the wait.
        Assert.Equal(refusal.Length > 0, fight.Core.IsWaitingForChoice);
    }

    /// <summary>The forecast holds as long as nothing changes that the script depends on.</summary>
    [Fact]
    public void An_enemys_forecast_action_comes_true()
    {
        var seen = new List<Choice>();
        var fight = new Fight(team: 1, new TestStage(1, enemies: 1, hp: 500));
        fight.Answer = (player, fighter) =>
        {
            // Forecasts and actions are later matched just by their position, so the test relies
            // on one forecast per enemy turn.
            if (fight.Core.Foresee(fight.Enemy()) is { } choice) seen.Add(choice);
            player.Pass(fighter);
        };
        fight.Until(() => fight.Core.Choices.Count(static choice => choice.ByScript) == 6);
        Assert.Equal(fight.Core.Choices.Where(static choice => choice.ByScript).Select(static choice => choice.Skill).Take(5), seen.Select(static choice => choice.Skill).Take(5));
    }

    /// <summary>Each of three dogs bites the fighter that was announced in the player's last turn, also the last of them.</summary>
    [Fact]
    public void What_one_enemy_does_changes_nothing_about_the_next_ones_target()
    {
        var (fight, seen) = (new Fight(team: 4, new TestStage(1, enemies: 3, hp: 500)), new List<Choice>());
        // So much HP keeps the heroes standing for twelve rounds, so the targets don't change
        // because somebody falls.
        foreach (var hero in fight.Core.player1.fighterList) hero.HP = hero.maxHP = 5000;
        fight.Answer = (player, fighter) =>
        {
            // What was seen of those who haven't acted yet is seen anew.
            var done = fight.Core.Choices.Count(static choice => choice.ByScript);
            // The first entries belong to enemies that have acted and are kept, the rest is
            // outdated. With 3 actions done and 6 forecasts seen, entries 3 to 5 go. An action
            // that had not been foreseen would make the count negative and RemoveRange throw.
            seen.RemoveRange(done, seen.Count - done);
            // The order of the attack queue makes the forecasts line up with the later actions.
            // OfType drops the null of an enemy without a forecast.
            seen.AddRange(fight.Core.fighterAttackQueueList.Where(static other => other.side == 2).Select(fight.Core.Foresee).OfType<Choice>());
            player.Pass(fighter);
        };
        fight.Until(() => fight.Core.round == 12);
        var all = fight.Core.Choices.Where(static choice => choice.ByScript).ToList();
        // The last forecasts may not have been acted on yet when round 12 begins, so the surplus
        // is cut off.
        Assert.Equal(all.Select(static choice => choice.ToString()), seen.Take(all.Count).Select(static choice => choice.ToString()));
    }

    /// <summary>The arena looks before each turn whether a last fighter can still attack.</summary>
    [Fact]
    public void The_last_opponent_in_the_arena_does_what_was_foreseen()
    {
        var (fight, seen) = (new Fight(team: 4, opponents: 1, pvp: PvpType.HUMAN_VS_AI), new Dictionary<int, string>());
        var (bot, kick) = (fight.Enemy(), Fight.Blow(1));
        // Blow gives its skills the same ID. Without another one for the kick, the comparison by
        // skill couldn't tell the two apart.
        kick.ID = "SKI_ENE001_002";
        bot.skillList = [Fight.Blow(1), kick];
        fight.Answer = (player, fighter) =>
        {
            // The key is the index that the bot's action will get in Choices. With 4 choices made,
            // the hero's pass becomes number 4 and the bot's action number 5. That holds only if
            // the bot comes directly after the current fighter, hence the look at the second place
            // in the queue.
            if (fight.Core.fighterAttackQueueList.Skip(1).FirstOrDefault() == bot) seen[fight.Core.Choices.Count + 1] = fight.Core.Foresee(bot)!.Skill;
            player.Pass(fighter);
        };
        fight.Until(() => fight.Core.round == 12);
        Assert.Equal(seen.Values, seen.Keys.Select(at => fight.Core.Choices[at].Skill));
    }

    /// <summary>
    /// The second enemy can hit just the front place, so its target shows who stands there. Foresee
    /// looks at the line-up as it is, Rehearse first plays the shove of the first enemy, which
    /// brings the other hero to the front.
    /// </summary>
    [Fact]
    public void A_push_before_an_enemys_turn_is_taken_into_account_and_leaves_no_trace()
    {
        var fight = new Fight(team: 2, new TestStage(1, enemies: 2)).TakeOver();
        var (first, second) = (fight.Enemy(), fight.Enemy(1));
        // The built-in content is shared, so the enemy gets a copy of the skill. Its spirit is set
        // to exactly the cost of the shove.
        var shove = GameContent.BuiltIn.GetSkill("SKI_ENE002_002")!.Clone();
        (first.skillList, first.enemyAi, first.SP) = ([shove], "", shove.magnitue4);
        (second.skillList, second.enemyAi) = ([Fight.Blow(1, to: "oxxx")], "");
        var before = State();
        var now = fight.Core.Foresee(second)!;
        // The choices come in the order of the fighters passed in, so the last one is that of the
        // second enemy.
        var then = fight.Core.Rehearse([first, second]).Choices[^1];
        Assert.Equal((fight.Hero().ID, fight.Hero(1).ID), (now.Targets[0], then.Targets[0]));
        // Places, HP and buffs must be as before, since a rehearsal may not touch the running
        // battle. The heroes looked up one line earlier depend on this too.
        Assert.Equal(before, State());

        // The order of the two lists is part of the text, so a swap shows even if HP and buffs
        // stay the same.
        string State() => string.Join(", ", fight.Core.player1.fighterList.Concat(fight.Core.player2.fighterList).Select(static one => $"{one.ID} at {one.positionInTeam} with {one.HP} HP, {Fight.Held(one)}"));
    }

    /// <summary>
    /// One valid choice is spoilt in a different way per case. Choose answers with an empty text if
    /// it accepts.
    /// </summary>
    [Theory]
    [InlineData("as it should be", "")]
    [InlineData("another's turn", "It isn't this fighter's turn.")]
    [InlineData("a skill of others", "This fighter has no such skill.")]
    [InlineData("too far", "The target is out of reach.")]
    [InlineData("a team-mate", "The target is out of reach.")]
    [InlineData("nobody", "The target is out of reach.")]
    [InlineData("two at once", "The target is out of reach.")]
    [InlineData("one of a group for all", "The target is out of reach.")]
    [InlineData("place 9", "Nobody there can swap places with this fighter now.")]
    [InlineData("a trick", "Not enough fighting spirit")] // scripts pay nothing, but not in live battles
    public void Choices_from_other_computers_are_validated(string what, string refusal)
    {
        var fight = new Fight(team: 2, opponents: 3, pvp: PvpType.HUMAN_VS_HUMAN);
        // Either side may be asked first, so enemies and team-mates are taken from the view of the
        // fighter whose turn it is.
        var hero = fight.UntilAsked().Core.GetNowTurnFighter()!;
        var enemies = hero.Enemies;
        // The pattern reaches the first two of three enemies, which puts the last one out of
        // reach. The cost of 40 applies to the trick alone, so that no other case fails for lack
        // of spirit.
        hero.skillList = [Fight.Blow(1, to: "ooxx", cost: what == "a trick" ? 40 : 0)];
        // A group skill has to name its whole group. This case later names the first enemy three
        // times, so the number of targets is right and only their identity is wrong.
        if (what == "one of a group for all") hero.skillList = [Fight.Blow(1, to: "cccc")];
        var choice = Choice.Use(hero, hero.skillList[0], [enemies[1]]);
        choice = what switch
        {
            "another's turn" => choice with { Fighter = enemies[0].ID },
            "a skill of others" => choice with { Skill = "SKI_ENE011_001_SP" },
            "too far" => choice with { Targets = [enemies[^1].ID, enemies[^1].ID] },
            "a team-mate" => choice with { Targets = [hero.player.fighterList.Find(mate => mate != hero)!.ID] },
            "nobody" => choice with { Targets = ["?"] },
            "one of a group for all" => choice with { Targets = [.. enemies.Select(_ => enemies[0].ID)] },
            "two at once" => choice with { Targets = [enemies[0].ID, enemies[1].ID] },
            "place 9" => Choice.Move(hero, 9),
            "a trick" => choice with { ByScript = true },
            _ => choice,
        };
        Assert.Equal(refusal, fight.Core.Choose(choice));
        // A refused choice must not be recorded either.
        Assert.Equal(refusal.Length == 0 ? [choice] : [], fight.Core.Choices);
    }

    [Fact]
    public void A_fighter_in_the_fifth_place_counts_as_in_the_fourth()
    {
        // Place 4 is read like place 3. The target pattern runs from front to back, so that is its
        // last character, but the from pattern runs from back to front, so there it is the first.
        var (blow, near) = (Fight.Blow(1, to: "xxxo", from: "oxxx"), Fight.Blow(1, to: "ooox", from: "xooo"));
        Assert.Equal((1, true, 0, false), (blow.IsSkillTargetable(4), blow.IsPositionCanUseSkill(4), near.IsSkillTargetable(4), near.IsPositionCanUseSkill(4)));
    }

    [Theory]
    [InlineData(-1, 3)]
    [InlineData(0, 4)]
    public void The_fourth_skill_is_locked_until_its_level(int above, int skills)
    {
        // The hero gets five skills, and neither cards nor an ultimate that could add to the
        // count. One level below the limit 3 are offered, at the limit 4, and the fifth in neither
        // case.
        var fight = new Fight(team: 1);
        var hero = fight.Hero();
        hero.level = fight.Core.settings.SKILL4_UNLOCK_LEVEL + above;
        (hero.skillList, hero.cardSkillList, hero.ultimateSkill) = ([.. Enumerable.Range(0, 5).Select(static _ => Fight.Blow(1))], [], null);
        Assert.Equal(skills, fight.Core.player1.GetOfferedSkills(hero).Count);
    }

    [Fact]
    public void Fighters_can_swap_only_with_neighbours_that_arent_locked()
    {
        var fight = new Fight(team: 4);
        fight.UntilAsked();
        Assert.Equal([fight.Hero(1), fight.Hero(3)], fight.Core.player1.GetSwapPartners(fight.Hero(2)));
        fight.Hero(2).AddBuff(BuffType.Locked, 2, "");
        // The lock works in both directions: fighter 2 can't move, and its neighbours lose it as a
        // partner. Fighter 3 has no other neighbour and is left with none.
        Assert.Equal([fight.Hero(0)], fight.Core.player1.GetSwapPartners(fight.Hero(1)));
        Assert.Empty(fight.Core.player1.GetSwapPartners(fight.Hero(2)));
        Assert.Empty(fight.Core.player1.GetSwapPartners(fight.Hero(3)));
    }

    /// <summary>How often the second enemy takes an attack aimed at the first, in 400 battles with different seeds.</summary>
    static int Redirected(BuffType buff, string to, int aimedAt, bool person)
    {
        var times = 0;
        for (var seed = 0ul; seed < 400; seed++)
        {
            var fight = new Fight(team: 1, seed: seed);
            var (aimed, other) = (fight.Enemy(0), fight.Enemy(1));
            // The two buffs sit on opposite sides: a guarded fighter carries the ID of its guard,
            // while a provoking fighter carries the buff itself.
            if (buff == BuffType.Guarded) aimed.AddBuff(buff, 1, other.ID);
            else other.AddBuff(buff, BuffEvent.None, BuffEvent.Damaged, 3, "");
            // With this speed the hero is asked before an enemy's turn can use up the buffs.
            fight.Hero().Speed = 400;
            fight.UntilAsked();
            List<Character> targets = [.. fight.Core.player2.fighterList.Take(aimedAt)];
            // A person's choice goes through the player's UseSkill, the other way hands the
            // targets straight to the battle. The cases need both, as they expect different
            // shares.
            if (person) Fight.Use(fight.Hero(), Fight.Blow(20, to), targets);
            else fight.Core.FighterUseSkillToTargets(fight.Hero(), targets, Fight.Blow(20, to));
            // A blow that hurts both fighters doesn't count. With 50 HP neither falls to a single
            // blow of about 20.
            if (other.HP < 50 && aimed.HP == 50) times++;
        }
        return times;
    }

    /// <summary>
    /// Dividing the count by 4 turns 400 battles into percent. An expected 60 allows 8 points
    /// either way, which is 208 to 272 battles, but an expected 0 must be met exactly. With "oxxx"
    /// the provoking fighter stands out of reach in the second place.
    /// </summary>
    [Theory]
    [InlineData(BuffType.Provoked, "oooo", 1, true, 60)]
    [InlineData(BuffType.Provoked, "oxxx", 1, true, 0)]
    [InlineData(BuffType.Provoked, "cccc", 2, false, 51)]
    [InlineData(BuffType.Guarded, "oooo", 1, false, 50)]
    [InlineData(BuffType.Guarded, "cccc", 2, false, 0)]
    public void Provoking_and_guarding_fighters_redirect_attacks(BuffType buff, string to, int aimedAt, bool person, int percent) =>
        Assert.InRange(Redirected(buff, to, aimedAt, person) / 4.0, percent == 0 ? 0 : percent - 8, percent == 0 ? 0 : percent + 8);

    [Fact]
    public void Of_several_targets_the_others_are_reached_as_often_as_foreseen()
    {
        var (fight, skill) = (new Fight(), Fight.Blow(20, "cccc"));
        var enemies = fight.UntilAsked().Core.player2.fighterList;
        enemies[1].AddBuff(BuffType.Provoked, BuffEvent.None, BuffEvent.Damaged, 3, "");
        Assert.Equal(100, PlayCore.ForeseeReach(skill, enemies, enemies[1]));
        // A battle counts as redirected if the first enemy stays unhurt, so this share and the
        // foreseen chance to reach that enemy add up to about 100. If 51 percent are redirected,
        // the forecast has to be near 49.
        Assert.InRange(Redirected(BuffType.Provoked, "cccc", 2, person: true) / 4.0 + PlayCore.ForeseeReach(skill, enemies, enemies[0]), 92, 108);
    }

    [Theory]
    [InlineData("oooo", 50)]
    [InlineData("cccc", 100)]
    public void A_guard_may_take_a_single_blow(string to, int percent)
    {
        var (fight, skill) = (new Fight(), Fight.Blow(20, to));
        var (aimed, guard) = (fight.UntilAsked().Enemy(0), fight.Enemy(1));
        aimed.AddBuff(BuffType.Guarded, 1, guard.ID);
        Assert.Equal(percent, PlayCore.ForeseeReach(fight.Hero(), skill, aimed));
        // A fallen guard takes no blows, so the chance returns to 100 for a single target as well.
        guard.HP = 0;
        Assert.Equal(100, PlayCore.ForeseeReach(fight.Hero(), skill, aimed));
    }

    [Fact]
    public void Provoking_doesnt_redirect_a_combination_to_an_unmarked_fighter()
    {
        // One battle could pass by luck, because provoking redirects by chance.
        for (var seed = 0ul; seed < 20; seed++)
        {
            var fight = new Fight(seed: seed);
            var (hero, marked, provoking) = (fight.Hero(), fight.Enemy(0), fight.Enemy(1));
            (hero.Speed, hero.SP, marked.resDebuf) = (400, 90, 0);
            fight.UntilAsked();
            // The mark names the other hero as its source. Both buffs are added after the wait, so
            // that no turn has worn them off.
            marked.AddBuff(BuffType.SetCombo, BuffEvent.None, BuffEvent.TurnSelfEnd, 1, fight.Hero(1).ID);
            provoking.AddBuff(BuffType.Provoked, BuffEvent.None, BuffEvent.Damaged, 3, "");
            // The empty answer shows that the skill was accepted. Otherwise an unhurt provoking
            // fighter would prove nothing.
            Assert.Empty(Fight.Use(hero, GameContent.BuiltIn.GetSkill("SKI_CRD_006")!.Clone(), marked));
            Assert.Equal(provoking.maxHP, provoking.HP);
        }
    }

    [Fact]
    public void A_scripts_plan_is_announced_and_a_person_can_still_take_over()
    {
        var witness = new Witness();
        // Fight can't be used here, as it is its own view and doesn't switch on the automatic
        // battle.
        var battle = new PlayCore(new() { Seed = 1, Content = GameContent.BuiltIn, Team = Fight.Team(2, 1), Stage = new TestStage(1), AutoBattle = true, View = witness });
        var taken = new List<Choice>();
        for (var step = 0; step < 18_000 && !battle.gameEnd; step++)
        {
            battle.Advance(PlayCore.StepTime);
            // More plans than choices means that one is announced but not carried out. The
            // takeover happens once, at the first such moment on the player's side.
            if (taken.Count > 0 || witness.Planned.Count == witness.Chosen.Count || battle.GetNowTurnFighter()!.side == 2) continue;
            taken.Add(witness.Planned[^1]);
            battle.player1.SetAutoBattle(false);
            battle.Advance(PlayCore.StepTime * 2);
            Assert.True(battle.IsWaitingForChoice);
            // The script now plans this turn anew, so the abandoned plan is one too many in the
            // list and is taken out before the comparison.
            battle.player1.SetAutoBattle(true);
        }
        Assert.True(battle.gameEnd);
        Assert.Single(taken);
        witness.Planned.Remove(taken[0]);
        Assert.Equal(witness.Planned.Select(choice => choice.ToString()), witness.Chosen.Select(choice => choice.ToString()));
    }

    /// <summary>
    /// Records plans and choices in the order of their announcement. The battle calls it through
    /// the interface, whose other members keep their default behaviour.
    /// </summary>
    sealed class Witness : IBattleView
    {
        public readonly List<Choice> Planned = [], Chosen = [];

        void IBattleView.Planned(Character fighter, Choice choice) => Planned.Add(choice);
        void IBattleView.Chosen(Choice choice) => Chosen.Add(choice);
    }
}
