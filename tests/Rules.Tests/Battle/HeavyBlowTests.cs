/*
 * Covers the heavy blow: an enemy takes aim at the start of a round and strikes in its turn, and
 * the team can soften the blow in between. The tests set the aiming flags and speeds of enemies,
 * let the fight run to a given round, and look at IsTakingAim, AimsFirmly or HeavyBlow. Rounds are
 * therefore the clock here: an aim shows once its round has begun, and its outcome once the next
 * one has. The last test plays whole stages, with AimWatch as the view that records aims and
 * blows.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Tests.Battle;

/// <summary>
/// Where takesAim is set to 2, the tests expect the aim in round 2 at the earliest. A low baseSpeed
/// such as -500 puts the enemy behind the team in the order of turns, without which it wouldn't
/// aim.
/// </summary>
public class HeavyBlowTests
{
    /// <summary>
    /// Gives a new clone at every access, so that a hero's skill can be used or altered without
    /// touching the built-in table.
    /// </summary>
    static SkillCore.Skill CheerUp => GameContent.BuiltIn.GetSkill("SKI_TST_002")!.Clone();

    /// <summary>
    /// What a team mate does between the aim and the blow, given the fighter in front and the
    /// enemy. The theory refers to these by name, because attributes accept only constants and no
    /// delegates.
    /// </summary>
    static readonly Dictionary<string, Action<Character, Character>> Helps = new()
    {
        ["nothing"] = static (_, _) => { },
        ["a heal"] = static (front, _) => front.Heal(5, directHeal: true),
        ["a shield"] = static (front, _) => front.AddBuff(BuffType.Shield, 1, front.ID),
        ["a shield that another blow uses up"] = static (front, _) =>
        {
            // The shield is gone again when the heavy blow falls. The help has to count all the
            // same.
            front.AddBuff(BuffType.Shield, 1, front.ID);
            front.Damaged(Fight.Blow(10), 10, false, null, "");
            front.RemoveBuff(BuffType.Shield);
        },
        ["a debuff"] = static (front, enemy) => enemy.AddBuff(BuffType.Blinded, 1, front.ID),
        ["a debuff that is over before the blow"] = static (front, enemy) =>
        {
            // As with the used-up shield, what counts is that somebody reacted, not that the
            // debuff lasts until the blow.
            enemy.AddBuff(BuffType.Weakened, 1, front.ID);
            enemy.RemoveBuff(BuffType.Weakened);
        },
        ["a mark for a team combination"] = static (front, enemy) => enemy.AddBuff(BuffType.SetCombo, BuffEvent.None, BuffEvent.Damaged, 1, front.ID),
        ["a purge"] = static (_, enemy) => enemy.ClearAllBuff(),
        ["less spirit"] = static (front, enemy) => enemy.LoseSpirit(front, 20),
    };

    /// <summary>
    /// The third value stands for a firm aim. Against it, a heal or a shield still saves the
    /// victim, while a debuff or a purge of the enemy no longer does.
    /// </summary>
    [Theory]
    [InlineData("nothing", true)]
    [InlineData("a heal", false)]
    [InlineData("a shield", false)]
    [InlineData("a shield that another blow uses up", false)]
    [InlineData("a debuff", false)]
    [InlineData("a debuff that is over before the blow", false)]
    [InlineData("a heal", false, true)]
    [InlineData("a shield", false, true)]
    [InlineData("a mark for a team combination", false)]
    [InlineData("a purge", false)]
    [InlineData("less spirit", false)]
    [InlineData("a debuff", true, true)]
    [InlineData("a purge", true, true)]
    public void A_heavy_blow_takes_all_HP_unless_a_team_mate_has_reacted(string help, bool falls, bool aimsFirmly = false)
    {
        var fight = new Fight(team: 2, stage: new TestStage(1, enemies: 1));
        var (front, enemy, blow) = (fight.Hero(), fight.Enemy(), Fight.Blow(5, "oxxx"));
        (blow.ID, enemy.skillList, enemy.characterData.takesAim, enemy.characterData.aimsFirmly, enemy.baseSpeed) = ("SKI_ENE001_002", [blow], 2, aimsFirmly, -500);
        // The enemy takes a firm aim only if a team mate could heal or shield the front fighter,
        // so the firm cases need this skill. It is never used: the help comes from the answer
        // below.
        fight.Hero(1).skillList.Insert(0, CheerUp);
        fight.Answer = (player, fighter) =>
        {
            // HeavyBlow is above zero only from the aim to the blow, so nothing happens in round
            // 1. The front fighter's own turn is left out, because the help has to come from a
            // team mate.
            if (fighter != front && enemy.HeavyBlow > 0) Helps[help](front, enemy);
            player.Pass(fighter);
        };
        fight.Until(() => fight.Core.round == 2);
        // The threatened damage is exactly the HP that the victim has when the aim is taken.
        Assert.Equal(front.HP, enemy.HeavyBlow);
        fight.Until(() => fight.Core.round == 3);
        // A victim who loses all HP to the blow is left in the last stand, so that flag tells
        // whether the help has worked.
        Assert.Equal(falls, front.lastStand);
        // It only happens once.
        Assert.Equal(0, enemy.HeavyBlow);
    }

    [Fact]
    public void The_blow_takes_less_through_a_shield_than_once_another_one_has_used_it_up()
    {
        var fight = new Fight(team: 2, stage: new TestStage(1, enemies: 1));
        var (front, enemy, blow) = (fight.Hero(), fight.Enemy(), Fight.Blow(5, "oxxx"));
        enemy.skillList = [blow];
        // Takes aim directly, so no round has to be played before the forecasts.
        enemy.TakeAimAt(front);
        // Reads the upper end of the forecast. With a buff given, it foresees the blow as if the
        // victim had gained that buff, without adding it.
        int Loss(BuffType? gained = null) => blow.skillProcess.Foresee(enemy, front, gained).High;
        // Has to be taken before the real shield is added, so that the forecast can be compared
        // with the true effect.
        var promised = Loss(BuffType.Shield);
        front.AddBuff(BuffType.Shield, 1, front.ID);
        var shielded = Loss();
        front.Damaged(Fight.Blow(10), 10, false, null, "");
        front.RemoveBuff(BuffType.Shield);
        Assert.Equal(promised, shielded);
        // Without the shield the blow takes more than through it, but still not all HP, because
        // the help counts even when it is used up. Both bounds are inclusive, hence the +1 and -1.
        Assert.InRange(Loss(), shielded + 1, front.HP - 1);
    }

    /// <summary>No debuff spoils a firm aim, so a team-mate has to be able to help the victim.</summary>
    [Fact]
    public void An_enemy_takes_a_firm_aim_only_if_the_front_fighter_can_be_healed_or_shielded()
    {
        var fight = new Fight(team: 2, stage: new TestStage(1, enemies: 1)) { Answer = static (player, fighter) => player.Pass(fighter) };
        var enemy = fight.Enemy();
        (enemy.characterData.takesAim, enemy.characterData.aimsFirmly, enemy.baseSpeed) = (2, true, -500);
        // With no skills left, nobody can heal or shield, so the enemy has no reason to aim in
        // round 2.
        foreach (var hero in fight.Core.player1.fighterList) hero.skillList.Clear();
        fight.Until(() => fight.Core.round == 2);
        Assert.False(enemy.IsTakingAim);
        fight.Hero(1).skillList.Insert(0, CheerUp);
        // The enemy considers it anew in the next round, so one refusal doesn't end its chance.
        fight.Until(() => fight.Core.round == 3);
        Assert.True(enemy.AimsFirmly);
    }

    /// <summary>The enemy stands behind another one. Only its own place, or that of the fighter in front, is worth an answer.</summary>
    /// <param name="to">The places that the only skill of the team reaches.</param>
    [Theory]
    [InlineData("SKI_DUL_009", "ooox", true)]
    [InlineData("SKI_DUL_009", "oxxx", false)]
    [InlineData("SKI_TST_002", "oooo", true)]
    [InlineData("SKI_TST_002", "xooo", false)]
    public void An_enemy_takes_aim_only_if_the_team_has_an_answer_that_reaches(string skill, string to, bool takesAim)
    {
        // The enemy under test is the second one, in place 1. A skill against enemies that reaches
        // "ooox" covers it, but "oxxx" covers only the one in front. For a helping skill the place
        // that matters is the first of the team, which "xooo" leaves out.
        var fight = new Fight(team: 3, stage: new TestStage(1, enemies: 2)) { Answer = static (player, fighter) => player.Pass(fighter) };
        // Cloned because its places are changed below. It can be used from everywhere, so only the
        // places it reaches decide the result.
        var (enemy, answer) = (fight.Enemy(1), GameContent.BuiltIn.GetSkill(skill)!.Clone());
        (enemy.characterData.takesAim, enemy.baseSpeed, answer.positionCanUseSkill, answer.positionSkillTarget) = (2, -500, "oooo", to);
        foreach (var hero in fight.Core.player1.fighterList) hero.skillList.Clear();
        // The only skill in the whole team, so no other answer can justify the aim.
        fight.Hero(2).skillList.Add(answer);
        fight.Until(() => fight.Core.round == 2);
        Assert.Equal(takesAim, enemy.IsTakingAim);
    }

    /// <summary>A player who marks or beats the leader early still meets a heavy blow.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void One_enemy_takes_aim_and_another_one_only_in_its_place(bool isFirstHindered, int expected)
    {
        var fight = new Fight(team: 2, stage: new TestStage(1, enemies: 2)) { Answer = static (player, fighter) => player.Pass(fighter) };
        // A copy, so that the indices below keep meaning the same enemies whatever happens to the
        // fight's own list.
        var enemies = fight.Core.player2.fighterList.ToList();
        // The different speeds fix the order: the first enemy acts before the second, and both
        // after the team.
        foreach (var enemy in enemies) (enemy.characterData.takesAim, enemy.baseSpeed) = (2, enemy == enemies[0] ? -500 : -900);
        if (isFirstHindered) enemies[0].AddBuff(BuffType.Weakened, 5, "");
        fight.Until(() => fight.Core.round == 2);
        // Compares the whole list, so it also fails if both aim. Without the debuff the first
        // enemy does it; weakened, it leaves the aim to the second.
        Assert.Equal([enemies[expected]], enemies.FindAll(static enemy => enemy.HeavyBlow > 0));
    }

    /// <summary>The first one in the order of turns could do it each time.</summary>
    [Fact]
    public void The_last_boss_and_his_double_take_aim_by_turns_in_every_second_round()
    {
        var fight = new Fight(team: 3, stage: new TestStage(1, enemies: 2)) { Answer = static (player, fighter) => player.Pass(fighter) };
        var enemies = fight.Core.player2.fighterList.ToList();
        foreach (var enemy in enemies) (enemy.characterData.takesAim, enemy.characterData.aimsAgain, enemy.baseSpeed) = (2, true, enemy == enemies[0] ? -500 : -900);
        // Pairs of a round and the index of the enemy who aims in it. FindIndex gives -1 if nobody
        // does, as in round 3. In round 4 it is the second one's turn, though the first is still
        // earlier in the order.
        foreach (var (round, aiming) in ((int, int)[])[(2, 0), (3, -1), (4, 1)])
        {
            fight.Until(() => fight.Core.round == round);
            Assert.Equal(aiming, enemies.FindIndex(static enemy => enemy.IsTakingAim));
        }
    }

    /// <summary>A fighter who can't strike alone would stand forever before an enemy who does nothing else.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_enemies_who_take_aim_again_and_again_do_so_at_a_single_fighter(bool aimsAgain)
    {
        var fight = new Fight(team: 1, stage: new TestStage(1, enemies: 1)) { Answer = static (player, fighter) => player.Pass(fighter) };
        var enemy = fight.Enemy();
        (enemy.characterData.takesAim, enemy.characterData.aimsAgain, enemy.characterData.aimsFirmly) = (2, aimsAgain, aimsAgain);
        fight.Until(() => fight.Core.round == 2);
        // There is no team mate here who could help, which otherwise keeps an enemy from aiming.
        // Those who aim again and again do it anyway.
        Assert.Equal(aimsAgain, enemy.IsTakingAim);
    }

    /// <summary>Otherwise the blow would cost a star that the player couldn't save.</summary>
    [Fact]
    public void An_enemy_takes_aim_only_if_the_team_acts_before_the_blow()
    {
        var fight = new Fight(team: 2, stage: new TestStage(1, enemies: 1)) { Answer = static (player, fighter) => player.Pass(fighter) };
        var enemy = fight.Enemy();
        (enemy.characterData.takesAim, enemy.baseSpeed) = (2, 500);
        fight.Until(() => fight.Core.round == 2);
        Assert.Equal(0, enemy.HeavyBlow);
        // Now the enemy comes after the team, which counts from the next round on.
        enemy.baseSpeed = -500;
        fight.Until(() => fight.Core.round == 3);
        Assert.NotEqual(0, enemy.HeavyBlow);
    }

    /// <summary>A stunned fighter can't help.</summary>
    [Fact]
    public void An_enemy_takes_aim_only_if_two_of_the_team_act_before_the_blow()
    {
        var fight = new Fight(team: 2, stage: new TestStage(1, enemies: 1)) { Answer = static (player, fighter) => player.Pass(fighter) };
        var enemy = fight.Enemy();
        (enemy.characterData.takesAim, enemy.baseSpeed) = (2, -500);
        // Waits until only the enemy is left to act in round 1. A stun given earlier could be over
        // before round 2, where it has to leave just one fighter able to act.
        fight.Until(() => fight.Core.fighterAttackQueueList is [var last] && last == enemy);
        fight.Hero().AddBuff(BuffType.Stunned, 1, enemy.ID);
        fight.Until(() => fight.Core.round == 2);
        Assert.False(enemy.IsTakingAim);
        // The stun has run out by now, so two fighters can act again and the enemy aims.
        fight.Until(() => fight.Core.round == 3);
        Assert.True(enemy.IsTakingAim);
    }

    /// <summary>More than any stage has.</summary>
    const int LastWave = 99;

    /// <summary>Their scripts would often do something else.</summary>
    [Theory]
    [InlineData("STG_AIPVP1", 2)]
    [InlineData("STG_AIPVP2", 2)]
    [InlineData("STG_AIPVP3", 1)]
    [InlineData("STG_AIPVP4", 1)]
    [InlineData("STG_AIPVP5", 1)]
    [InlineData("STG_AIPVP6", 2)]
    [InlineData("STG001_7", 1)]
    [InlineData("STG002_7", 1)]
    [InlineData("STG003_7", 2)]
    public void Fighters_who_have_taken_aim_beat_the_enemy_in_front(string stage, int aiming)
    {
        var watch = new AimWatch();
        new PlayCore(new()
        {
            Seed = 1,
            Content = GameContent.BuiltIn,
            // They could stop the blows.
            Team = [.. Fight.Team(1, 1, Fighter.Class.Bodyguard), .. Fight.Team(1, 2), .. Fight.Team(1, 3, Fighter.Class.Duelist), .. Fight.Team(1, 4, Fighter.Class.Trickster)],
            Stage = StageLibrary.Create(stage),
            Kind = stage.Contains("PVP") ? new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI) : BattleKind.Story,
            StartAtWave = LastWave,
            View = watch,
        }).Run();
        Assert.Equal(aiming, watch.Aiming.Count);
        // Without this, a battle in which nobody strikes would pass with an empty list of
        // failures.
        Assert.True(watch.Blows > 0);
        Assert.Empty(watch.Failures);
    }

    /// <summary>Passes in all turns of the team, and notes who takes aim, and which heavy blows leave the enemy in front standing.</summary>
    sealed class AimWatch : IBattleView
    {
        /// <summary>
        /// The opponent in place 0 when an aiming fighter's turn began, or null in other turns.
        /// Noted at the start of the turn, so that the blow is judged by who stood there before it.
        /// </summary>
        Character? _front;

        /// <summary>
        /// A set, because the same fighter shows up in many turn orders but should count once.
        /// </summary>
        public HashSet<Character> Aiming { get; } = [];
        public int Blows { get; private set; }
        public List<string> Failures { get; } = [];

        /// <summary>
        /// Passing keeps the team from helping, so the blows should land in full.
        /// </summary>
        void IBattleView.Ask(Player player, Character fighter) => player.Pass(fighter);
        void IBattleView.TurnOrderChanged(IReadOnlyList<Character> order) => Aiming.UnionWith(order.Where(static fighter => fighter.IsTakingAim));
        void IBattleView.TurnStarted(Character fighter) => _front = fighter.IsTakingAim ? fighter.Enemies.Find(static enemy => enemy.positionInTeam == 0) : null;

        void IBattleView.Chosen(Choice choice)
        {
            // Choices in turns without an aim are of no interest.
            if (_front is null) return;
            Blows++;
            // A blow fails if it doesn't target the one in front, or if that fighter is neither in
            // the last stand nor at 0 HP. This relies on the damage having been dealt before the
            // choice is reported.
            if (!choice.Targets.Contains(_front.ID) || !_front.lastStand && _front.HP > 0)
                Failures.Add($"{choice.Fighter} has used {choice.Skill} on {string.Join(", ", choice.Targets)}. {_front.ID} in front has {_front.HP} HP.");
        }
    }
}
