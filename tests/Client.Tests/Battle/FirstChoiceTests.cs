using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Server.Settings;

namespace Dorvane.Client.Tests.Battle;

public sealed class FirstChoiceTests
{
    const int Medkit = 141;

    /// <summary>The second street has enemies who push fighters out of their places.</summary>
    [Theory]
    [InlineData("STG001_1", 5)]
    [InlineData("STG001_2", 5)]
    [InlineData("STG001_3", 2)]
    public void With_Space_alone_fighters_seldom_wait_three_turns_for_a_blow(string stage, int most)
    {
        var waits = Enumerable.Range(1, 100).Count(seed =>
        {
            var space = new Space();
            var battle = new PlayCore(new() { Seed = (ulong)seed, Content = ContentTable.Content, Team = [.. BattleScreenTests.Team(2).OfType<Fighter>()], Stage = StageLibrary.Create(stage)!, View = space });
            battle.Run();
            return space.LongestWait > 2;
        });
        Assert.InRange(waits, 0, most);
    }

    /// <summary>William has 400 HP. Teams that strike him first mostly lose.</summary>
    [Fact]
    public void In_the_arena_the_star_of_the_show_is_left_for_the_end()
    {
        var battle = new PlayCore(new()
        {
            Seed = 1,
            Content = ContentTable.Content,
            Team = [.. BattleScreenTests.Team(2).OfType<Fighter>()],
            Stage = StageLibrary.Create("STG_AIPVP29")!,
            Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI),
            View = new Undecided(),
        });
        battle.Run(longest: 60);
        var (fighter, enemies) = (battle.GetNowTurnFighter()!, battle.player2.fighterList);
        var blow = fighter.skillList.Find(static skill => skill is { DealsDamage: true, IsArea: false })!;
        Assert.NotEqual("ENE011", Advice.FindEnemy(fighter, blow, enemies, meant: enemies.Find(static enemy => enemy.monsterID == "ENE011")!).monsterID);
    }

    sealed class Undecided : IBattleView;

    [Theory]
    [InlineData("ooxx", 0)]
    [InlineData("ooox", 1)]
    public void No_enemy_is_pushed_out_of_reach_of_the_teams_free_blows(string reach, int expected) => FirstTurn.Look("STG001_3", fighter =>
    {
        var push = GameContent.BuiltIn.GetSkill("SKI_BDG_007")!.Clone();
        fighter.skillList.Clear();
        fighter.skillList.Add(push);
        foreach (var skill in fighter.player.fighterList.SelectMany(static mate => mate.skillList)) (skill.positionCanUseSkill, skill.positionSkillTarget) = ("oooo", reach);
        foreach (var enemy in fighter.Enemies) (enemy.maxHP, enemy.HP, enemy.skillList) = (500, 500, []);
        Assert.Equal([fighter.Enemies[expected].ID], FirstChoice.Find(fighter.player, fighter, struck: fighter.Enemies[1])!.Targets);
    });

    /// <summary>Another enemy is struck first if a blow on this one would use up a team-mate's mark, or if the fighter's element is weak against it.</summary>
    [Theory]
    [InlineData(false, "", 0)]
    [InlineData(false, "weak", 1)]
    [InlineData(true, "", 1)]
    public void The_first_target_is_neither_marked_nor_strong_against_the_fighters_element(bool isMarked, string element, int expected) => FirstTurn.Look("STG001_3", fighter =>
    {
        var (own, enemies) = (fighter.player, fighter.Enemies);
        own.fighterList.Find(static mate => mate.characterType == Fighter.Class.AllRounder)!.SP = 60;
        var blow = fighter.skillList.Find(static skill => skill.DealsDamage)!;
        fighter.skillList.Clear();
        fighter.skillList.AddRange([blow, blow.Clone()]);
        foreach (var skill in fighter.skillList) (skill.minDamage, skill.maxDamage, skill.magnitue4, skill.positionCanUseSkill, skill.positionSkillTarget, skill.element) = (10, 12, 0, "oooo", "oooo", "FIRE");
        // The first skill reaches only the marked enemy.
        if (isMarked) blow.positionSkillTarget = "oxxx";
        foreach (var enemy in enemies) (enemy.maxHP, enemy.HP, enemy.characterElement, enemy.skillList) = (500, 500, "FIRE", []);
        if (element.Length > 0) enemies[0].characterElement = MasterElementData.Find("FIRE")!.Weak.First();
        if (isMarked) enemies[0].AddBuff(Buff.BuffType.Weakened, 1, fighter.ID);
        Assert.Equal([enemies[expected].ID], FirstChoice.Find(own, fighter, null)!.Targets);
    });

    /// <summary>The fighter doesn't go on with a blow for several enemies when only one is left.</summary>
    [Theory]
    [InlineData(1, "oooo")]
    [InlineData(2, "cccc")]
    public void A_single_enemy_is_struck_with_a_blow_for_one_target(int enemies, string reach) => FirstTurn.Look("STG001_3", fighter =>
    {
        var single = fighter.skillList.Find(static skill => skill.DealsDamage)!;
        var area = single.Clone();
        fighter.skillList.Clear();
        fighter.skillList.AddRange([single, area]);
        foreach (var skill in fighter.skillList) (skill.positionCanUseSkill, skill.positionSkillTarget) = ("oooo", skill == area ? "cccc" : "oooo");
        fighter.previousUsedSkill = area;
        var others = fighter.Enemies;
        others.RemoveRange(enemies, others.Count - enemies);
        foreach (var enemy in others) (enemy.maxHP, enemy.HP) = (500, 500);
        Assert.Equal(reach, FirstChoice.Order(fighter.player, fighter).First().positionSkillTarget);
    });

    /// <param name="health">The HP of two team-mates, of 130 each. Nothing can hurt the first one just now.</param>
    [Theory]
    [InlineData(24, 90, 0)]
    [InlineData(24, 12, 1)]
    [InlineData(80, 90, 1)]
    public void A_heal_goes_to_the_fighter_who_needs_it_most(int health, int other, int expected) => FirstTurn.Look("STG001_3", fighter =>
    {
        var mates = fighter.player.fighterList.FindAll(mate => mate != fighter)[..2];
        foreach (var (mate, left) in mates.Zip([health, other])) (mate.maxHP, mate.HP) = (130, left);
        mates[0].AddBuff(Buff.BuffType.Immune, 2, fighter.ID);
        Assert.Equal(mates[expected], Advice.FindPatient(fighter, GameContent.BuiltIn.GetSkill("SKI_CRD_007")!.Clone(), mates));
    });

    static readonly Dictionary<string, (string ID, string Reach)> Moves = new()
    {
        ["kick"] = ("SKI_TST_004", "oxxx"),
        ["sweep"] = ("SKI_BDG_013", "ccxx"),
        ["push"] = ("SKI_BDG_007", "oxxx"),
    };

    /// <summary>What a move does now decides: damage that lands, enemies who fall, and whether the team can still reach them.</summary>
    /// <param name="last">The blow that the fighter used last, and its damage.</param>
    /// <param name="health">The HP of each of the two enemies.</param>
    [Theory]
    [InlineData("kick 10", "sweep 9", 500, "sweep")]
    [InlineData("kick 10", "sweep 4", 500, "kick")]
    [InlineData("kick 10", "sweep 4", 4, "sweep")]
    [InlineData("push 10", "kick 6", 500, "kick")]
    [InlineData("push 10", "kick 6", 6, "push")]
    public void Space_makes_the_move_that_does_most_now(string last, string other, int health, string expected)
    {
        FirstTurn.Look("STG002_1", fighter =>
        {
            foreach (var mate in fighter.player.fighterList)
            {
                mate.skillList.Clear();
                mate.cardSkillList.Clear();
            }
            foreach (var enemy in fighter.Enemies) (enemy.maxHP, enemy.HP, enemy.protection, enemy.characterElement) = (500, health, 0, "FIRE");
            fighter.skillList.AddRange([Make(last), Make(other)]);
            fighter.previousUsedSkill = fighter.skillList[0];
            Assert.Equal(Moves[expected].ID, FirstChoice.Find(fighter.player, fighter, struck: null)!.Skill);
        });

        static SkillCore.Skill Make(string move)
        {
            var ((id, reach), damage) = (Moves[move.Split(' ')[0]], int.Parse(move.Split(' ')[1]));
            var skill = GameContent.BuiltIn.GetSkill(id)!.Clone();
            (skill.minDamage, skill.maxDamage, skill.magnitue4, skill.positionCanUseSkill, skill.positionSkillTarget, skill.element) = (damage, damage + 1, 0, "oooo", reach, "FIRE");
            return skill;
        }
    }

    /// <summary>A free blow is worth more than 16 HP for a healthy fighter, even if the spirit is lost. One that beats the boss is worth more than any heal.</summary>
    /// <param name="health">Of the team, in per cent.</param>
    /// <param name="boss">The HP of the boss.</param>
    [Theory]
    [InlineData(80, 500, false)]
    [InlineData(40, 500, true)]
    [InlineData(40, 12, false)]
    public void Spirit_that_would_be_lost_heals_only_wounded_fighters_and_only_while_no_blow_beats_the_boss(int health, int boss, bool heals) => FirstTurn.Look("STG001_1", fighter =>
    {
        foreach (var mate in fighter.player.fighterList) mate.HP = mate.maxHP * health / 100;
        foreach (var enemy in fighter.Enemies) (enemy.maxHP, enemy.HP) = (500, 500);
        var leader = Cast.FindLeader(fighter.Core)!;
        (leader.HP, leader.hasLastStand) = (boss, false);
        var blow = fighter.skillList.Find(static skill => skill.DealsDamage)!;
        (blow.minDamage, blow.maxDamage, blow.positionCanUseSkill, blow.positionSkillTarget) = (14, 16, "oooo", "oooo");
        var heal = GameContent.BuiltIn.GetSkill("SKI_CRD_037")!.Clone();
        fighter.cardSkillList.Clear();
        fighter.cardSkillList.Add(heal);
        fighter.SP = 60;
        Assert.Equal(heals ? heal : null, SpiritUse.Find(fighter.player, fighter)?.Skill);
    }, wave: 99);

    /// <summary>To lock enemies in their places is worth less than the harder blow.</summary>
    /// <param name="damage">Of a card that strikes both enemies and locks them. A free blow on one of them takes 15 HP.</param>
    /// <param name="isUsedOnAuto">Automatic play lets it burn out only for a free blow that is clearly better.</param>
    [Theory]
    [InlineData(15, true, true)]
    [InlineData(6, false, true)]
    [InlineData(4, false, false)]
    public void Spirit_that_would_be_lost_isnt_used_for_a_weaker_blow(int damage, bool isUsed, bool isUsedOnAuto) => FirstTurn.Look("STG001_1", fighter =>
    {
        foreach (var enemy in fighter.Enemies) (enemy.maxHP, enemy.HP, enemy.protection) = (500, 500, 0);
        var blow = fighter.skillList.Find(static skill => skill.DealsDamage)!;
        (blow.minDamage, blow.maxDamage, blow.positionCanUseSkill, blow.positionSkillTarget) = (14, 16, "oooo", "oooo");
        var storm = GameContent.BuiltIn.GetSkill("SKI_DUL_001_ULT")!.Clone();
        (storm.minDamage, storm.maxDamage) = (damage, damage + 1);
        fighter.cardSkillList.Clear();
        fighter.cardSkillList.Add(storm);
        fighter.SP = fighter.maxSP;
        Assert.Equal(isUsed ? storm : null, SpiritUse.Find(fighter.player, fighter)?.Skill);
        Assert.Equal(isUsedOnAuto ? storm : null, SpiritUse.Find(fighter.player, fighter, isAuto: true)?.Skill);
    });

    /// <summary>The last HP of one enemy of several can wait. For a player who chooses the turns, Space takes them.</summary>
    [Fact]
    public void Automatic_play_uses_a_full_spirit_for_help_although_a_free_blow_would_beat_an_enemy() => FirstTurn.Look("STG002_1", fighter =>
    {
        foreach (var enemy in fighter.Enemies) (enemy.HP, enemy.hasLastStand) = (3, false);
        var blow = fighter.skillList.Find(static skill => skill.DealsDamage)!;
        (blow.minDamage, blow.maxDamage, blow.positionCanUseSkill, blow.positionSkillTarget) = (14, 16, "oooo", "oooo");
        var boost = GameContent.BuiltIn.GetSkill("SKI_CRD_111")!.Clone();
        fighter.cardSkillList.Clear();
        fighter.cardSkillList.Add(boost);
        fighter.SP = fighter.maxSP;
        fighter.EnterRagingMode();
        Assert.Null(FirstChoice.FindSpending(fighter.player, fighter));
        Assert.Equal(boost.ID, FirstChoice.Spend(fighter)?.Skill);
    });

    /// <summary>A free blow takes 15 HP from each of three enemies. A card would make the fighter stronger.</summary>
    /// <param name="damage">Of an ultimate that strikes one enemy.</param>
    [Theory]
    [InlineData(40, true)]
    [InlineData(12, false)]
    public void Spirit_that_would_be_lost_goes_into_the_ultimate_if_that_strikes_harder_than_any_free_blow(int damage, bool strikes)
    {
        FirstTurn.Look("STG001_3", fighter =>
        {
            foreach (var enemy in fighter.Enemies) (enemy.maxHP, enemy.HP, enemy.protection, enemy.characterElement) = (500, 500, 0, "FIRE");
            var (sweep, great, boost) = (Find("SKI_BDG_013"), Find("SKI_ACB_001_ULT"), Find("SKI_CRD_111"));
            (sweep.minDamage, sweep.maxDamage, sweep.positionCanUseSkill, sweep.positionSkillTarget, sweep.element) = (14, 16, "oooo", "cccx", "FIRE");
            (great.minDamage, great.maxDamage, great.element) = (damage, damage + 1, "FIRE");
            fighter.skillList.Clear();
            fighter.skillList.Add(sweep);
            fighter.cardSkillList.Clear();
            fighter.cardSkillList.Add(boost);
            (fighter.ultimateSkill, fighter.level, fighter.SP) = (great, Fighter.HighestLevel, fighter.maxSP);
            Assert.Equal(strikes ? great : boost, SpiritUse.Find(fighter.player, fighter)?.Skill);
        });

        static SkillCore.Skill Find(string id) => GameContent.BuiltIn.GetSkill(id)!.Clone();
    }

    /// <summary>A henchman stands in front, and the boss behind is nearly beaten. Fish Hook strikes harder than any free blow.</summary>
    [Theory]
    [InlineData("SKI_ACB_001_ULT")]
    [InlineData("SKI_BRL_001_ULT")]
    public void A_full_spirit_goes_into_the_ultimate_and_a_blow_finishes_the_boss(string ultimate) => FirstTurn.Look("STG001_1", fighter =>
    {
        foreach (var enemy in fighter.Enemies) (enemy.maxHP, enemy.HP) = (500, 80);
        var (leader, great) = (Cast.FindLeader(fighter.Core)!, GameContent.BuiltIn.GetSkill(ultimate)!.Clone());
        (leader.HP, leader.hasLastStand) = (15, true);
        (fighter.skillList, fighter.cardSkillList) = ([], [GameContent.BuiltIn.GetSkill("SKI_CRD_104")!.Clone()]);
        (fighter.ultimateSkill, fighter.level, fighter.SP) = (great, Fighter.HighestLevel, fighter.maxSP);
        var (skill, targets) = SpiritUse.Find(fighter.player, fighter)!.Value;
        Assert.Equal((great, great.DealsDamage ? leader : fighter), (skill, targets.Single()));
    }, wave: 99);

    /// <summary>A card takes as much on average as the enemy has, and the ultimate takes that in any case.</summary>
    [Fact]
    public void Spirit_that_would_be_lost_goes_into_the_surest_knock_out() => FirstTurn.Look("STG001_3", fighter =>
    {
        foreach (var enemy in fighter.Enemies) (enemy.maxHP, enemy.HP, enemy.protection, enemy.characterElement) = (500, 40, 0, "FIRE");
        var (card, great) = (GameContent.BuiltIn.GetSkill("SKI_CRD_010")!.Clone(), GameContent.BuiltIn.GetSkill("SKI_ACB_001_ULT")!.Clone());
        foreach (var (skill, low, high) in ((SkillCore.Skill, int, int)[])[(card, 30, 60), (great, 50, 60)]) (skill.minDamage, skill.maxDamage, skill.element, skill.accuracy) = (low, high, "FIRE", 100);
        (fighter.Power, fighter.skillList, fighter.cardSkillList) = (0, [], [card]);
        (fighter.ultimateSkill, fighter.level, fighter.SP) = (great, Fighter.HighestLevel, fighter.maxSP);
        Assert.Equal(great, SpiritUse.Find(fighter.player, fighter)?.Skill);
    });

    /// <summary>Nothing free works where the fighter stands, and its full spirit burns out in two turns.</summary>
    /// <param name="card">A blow, or a shield for the fighter itself.</param>
    [Theory]
    [InlineData("SKI_CRD_003", true)]
    [InlineData("SKI_CRD_002", false)]
    public void A_fighter_out_of_place_uses_full_spirit_for_a_blow_but_not_for_a_shield(string card, bool isUsed) => FirstTurn.Look("STG002_1", fighter =>
    {
        var own = fighter.player;
        while (fighter.positionInTeam < own.fighterList.Max(static one => one.positionInTeam)) fighter.Swap(own.fighterList[own.fighterList.IndexOf(fighter) + 1]);
        foreach (var enemy in fighter.Enemies) (enemy.maxHP, enemy.HP) = (500, 500);
        foreach (var mate in own.fighterList)
            foreach (var skill in mate.skillList) (skill.positionCanUseSkill, skill.positionSkillTarget) = (mate == fighter ? "xooo" : "oooo", "oooo");
        fighter.cardSkillList.Clear();
        fighter.cardSkillList.Add(GameContent.BuiltIn.GetSkill(card)!.Clone());
        fighter.IncreaseFS(fighter.maxSP);
        fighter.passiveBuffList.Clear();
        fighter.AddPassiveBuff(PassiveBuff.PassiveBuffType.Rage, 3, 20);
        var choice = FirstChoice.Find(own, fighter, struck: null)!;
        Assert.Equal(isUsed ? (SkillDecision.DecisionType.USE_SKILL, card) : (SkillDecision.DecisionType.MOVE, ""), (choice.Type, choice.Skill));
    });

    /// <summary>The player can then beat the striker before, or put another fighter there.</summary>
    /// <param name="from">From where the fighter in front can strike.</param>
    [Theory]
    [InlineData("xxxo", false, true)]
    [InlineData("xxoo", false, false)]
    [InlineData("xxxo", true, false)]
    public void A_push_that_costs_a_fighter_the_next_turn_is_announced(string from, bool standsFast, bool isAnnounced) => FirstTurn.Look("STG001_3", fighter =>
    {
        var front = fighter.player.fighterList.Find(static mate => mate.positionInTeam == 0)!;
        foreach (var skill in front.skillList) (skill.positionCanUseSkill, skill.positionSkillTarget) = (from, "oooo");
        if (standsFast) front.AddBuff(Buff.BuffType.HoldFast, 1, front.ID);
        var push = GameContent.BuiltIn.GetSkill("SKI_ENE002_002")!;
        Assert.Equal(isAnnounced, Advice.FindDisplaced(push, [front]).Contains(front));
        // A fighter in the last place can't be pushed any further.
        Assert.False(Advice.Displaces(push, front, front.player.fighterList.Max(static one => one.positionInTeam)));
    });

    /// <summary>Both can only strike from the same place. A fighter who couldn't strike for two turns gets it from a team-mate who has struck in this round.</summary>
    [Theory]
    [InlineData(true, false, true)]
    [InlineData(false, false, false)]
    [InlineData(true, true, false)]
    public void Fighters_who_can_only_strike_from_the_same_place_take_turns(bool hasMateActed, bool hasJustStruck, bool changes) => FirstTurn.Look("STG002_1", fighter =>
    {
        var (own, queue) = (fighter.player, fighter.Core.fighterAttackQueueList);
        while (fighter.positionInTeam > 0) fighter.Swap(own.fighterList[own.fighterList.IndexOf(fighter) - 1]);
        var (mate, blow) = (own.fighterList[1], fighter.skillList.Find(static skill => skill.DealsDamage)!);
        (blow.magnitue4, blow.positionCanUseSkill, blow.positionSkillTarget) = (0, "xxox", "oooo");
        foreach (var one in own.fighterList)
        {
            one.cardSkillList.Clear();
            one.skillList.Clear();
            one.skillList.Add(blow);
        }
        foreach (var enemy in fighter.Enemies) (enemy.maxHP, enemy.HP) = (500, 500);
        fighter.previousUsedSkill = hasJustStruck ? blow : GameContent.BuiltIn.GetSkill("SKI_BDG_011");
        queue.RemoveAll(one => one == mate || one.side != fighter.side);
        if (!hasMateActed) queue.Add(mate);
        Assert.Equal(changes ? mate : null, FirstChoice.FindSwap(own, fighter));
    });

    /// <param name="behind">From where the team-mate behind the fighter can strike. The one before it only can from its own place.</param>
    [Theory]
    [InlineData("oooo")]
    [InlineData("xoox")]
    public void MOVE_offers_the_change_after_which_most_of_the_team_can_strike(string behind) => FirstTurn.Look("STG001_3", fighter =>
    {
        var row = fighter.player.fighterList;
        while (fighter.positionInTeam != 1) fighter.Swap(row[row.IndexOf(fighter) + (fighter.positionInTeam > 1 ? -1 : 1)]);
        foreach (var mate in row)
            foreach (var skill in mate.skillList) (skill.positionCanUseSkill, skill.positionSkillTarget) = (mate.positionInTeam switch { 0 => "xxxo", 2 => behind, _ => "oooo" }, "oooo");
        Assert.Equal(2, RowOrder.FindLikeliest(fighter, fighter.player.GetSwapPartners(fighter))!.positionInTeam);
    });

    /// <summary>The fighter stands in the last place, from which it can't strike. If the others only can from the one before it, both can after several changes.</summary>
    /// <param name="from">From where the fighter can strike.</param>
    /// <param name="others">From where its team-mates can.</param>
    /// <param name="health">Of the last enemy.</param>
    [Theory]
    [InlineData("xooo", "oooo", 500, true)]
    [InlineData("xooo", "xoxx", 500, true)]
    [InlineData("xoxx", "xoxx", 500, false)]
    [InlineData("xooo", "oooo", 1, false)]
    public void A_fighter_leaves_a_useless_place_only_if_the_team_can_strike_more_often_then(string from, string others, int health, bool changes) => FirstTurn.Look("STG001_3", fighter =>
    {
        var own = fighter.player;
        while (fighter.positionInTeam < own.fighterList.Max(static one => one.positionInTeam)) fighter.Swap(own.fighterList[own.fighterList.IndexOf(fighter) + 1]);
        foreach (var one in own.fighterList)
        {
            one.cardSkillList.Clear();
            var blow = one.skillList.Find(static skill => skill.DealsDamage)!;
            one.skillList.Clear();
            one.skillList.Add(blow);
            (blow.minDamage, blow.maxDamage, blow.magnitue4, blow.positionCanUseSkill, blow.positionSkillTarget) = (10, 12, 0, one == fighter ? from : others, "oooo");
        }
        foreach (var enemy in fighter.Enemies.Skip(1)) enemy.HP = 0;
        (fighter.Enemies[0].maxHP, fighter.Enemies[0].HP) = (500, health);
        Assert.Equal(changes, FirstChoice.FindSwap(own, fighter) is not null);
    });

    /// <summary>In the first district, Space changes places before it spends spirit, because it would win too many stars otherwise. Automatic play saves its spirit everywhere until it is full, and there even longer.</summary>
    [Theory]
    [InlineData("STG001_3", false)]
    [InlineData("STG002_1", true)]
    public void Space_takes_the_stronger_blow_and_after_the_first_district_strikes_with_a_card_before_it_changes_places(string stage, bool spends) => FirstTurn.Look(stage, fighter =>
    {
        var own = fighter.player;
        while (fighter.positionInTeam < own.fighterList.Max(static one => one.positionInTeam)) fighter.Swap(own.fighterList[own.fighterList.IndexOf(fighter) + 1]);
        foreach (var enemy in fighter.Enemies) (enemy.maxHP, enemy.HP) = (500, 500);
        var weak = fighter.skillList.Find(static skill => skill.DealsDamage)!;
        (weak.minDamage, weak.maxDamage, weak.magnitue4, weak.positionCanUseSkill, weak.positionSkillTarget) = (10, 12, 0, "oooo", "oooo");
        var (strong, card) = (weak.Clone(), weak.Clone());
        (strong.minDamage, strong.maxDamage, card.magnitue4) = (30, 32, 40);
        foreach (var one in own.fighterList)
        {
            one.cardSkillList.Clear();
            one.skillList.Clear();
            one.skillList.Add(weak);
        }
        fighter.skillList.Add(strong);
        fighter.previousUsedSkill = weak;
        Assert.Same(strong, FirstChoice.Order(own, fighter).First());

        // Its free blows only work from another place.
        (weak.positionCanUseSkill, strong.positionCanUseSkill) = ("oooo", "xooo");
        fighter.skillList.Remove(weak);
        fighter.cardSkillList.Add(card);
        fighter.SP = 60;
        Assert.Equal(spends, FirstChoice.FindSpending(own, fighter)?.Skill == card);
        Assert.Null(FirstChoice.Spend(fighter));
        fighter.SP = fighter.maxSP;
        Assert.Equal(spends ? card.ID : null, FirstChoice.Spend(fighter)?.Skill);

        // A card that costs nothing is as good as a free blow, unless those from another place are far harder.
        card.magnitue4 = 0;
        Assert.Equal(SkillDecision.DecisionType.MOVE, FirstChoice.Find(own, fighter, struck: null)?.Type);
        (card.minDamage, card.maxDamage) = (24, 26);
        Assert.Same(card, FirstChoice.FindSpending(own, fighter)?.Skill);
        Assert.Equal(card.ID, FirstChoice.Spend(fighter)?.Skill);
    });

    /// <summary>The player has struck the enemy in front before. The last one leads them.</summary>
    /// <param name="weak">The places of the enemies that one blow beats.</param>
    [Theory]
    [InlineData("STG001_2", "", 0)]
    [InlineData("STG001_2", "1", 1)]
    [InlineData("STG001_2", "01", 0)]
    [InlineData("STG001_2", "012", 2)]
    [InlineData("STG001_3", "1", 1)]
    [InlineData("STG001_3", "12", 2)]
    public void Space_takes_the_knock_out_that_ends_most(string stage, string weak, int expected) => FirstTurn.Look(stage, fighter =>
    {
        var (battle, enemies) = (fighter.Core, fighter.Enemies);
        battle.wave = battle.currentStage!.eventBlockList.Count;
        enemies[2].characterData.monsterID = Cast.FindLeader(battle.currentStage)!;
        foreach (var skill in fighter.skillList) (skill.positionCanUseSkill, skill.positionSkillTarget) = ("oooo", "oooo");
        var (weaker, harder) = (fighter.skillList.Find(static skill => skill.DealsDamage)!.Clone(), fighter.skillList.Find(static skill => skill.DealsDamage)!.Clone());
        harder.maxDamage *= 2;
        foreach (var (place, enemy) in enemies.Index()) enemy.skillList = [place == 2 ? harder : weaker];
        foreach (var (place, enemy) in enemies.Index())
            (enemy.maxHP, enemy.HP, enemy.hasLastStand, enemy.lastStand) = (500, weak.Contains($"{place}") ? 1 : 500, place == 2, place == 2 && weak.Contains('2'));
        battle.fighterAttackQueueList.RemoveAll(one => one != fighter);
        battle.fighterAttackQueueList.Add(enemies[1]);
        Assert.Equal([enemies[expected].ID], FirstChoice.Find(fighter.player, fighter, struck: enemies[0])!.Targets);
    });

    /// <summary>No turn is wasted on an enemy who resists all debuffs, as long as there is another target or another skill.</summary>
    [Fact]
    public void No_debuff_is_chosen_in_advance_for_an_enemy_who_resists_it() => FirstTurn.Look("STG001_2", fighter =>
    {
        var (own, enemies) = (fighter.player, fighter.Enemies);
        var (debuff, help) = (GameContent.BuiltIn.GetSkill("SKI_ARD_009")!.Clone(), GameContent.BuiltIn.GetSkill("SKI_ARD_004")!.Clone());
        fighter.skillList.Clear();
        fighter.skillList.AddRange([debuff, help]);
        foreach (var skill in fighter.skillList) (skill.positionCanUseSkill, skill.positionSkillTarget) = ("oooo", "oooo");
        enemies[0].AddBuff(Buff.BuffType.Relentless, 3, enemies[0].ID);
        Assert.Equal([true, false, false], enemies.Select(enemy => Advice.IsInVain(debuff, enemy)));
        Assert.NotEqual(enemies[0].ID, FirstChoice.FindTargets(own, fighter, debuff, struck: enemies[0]).Single().ID);
        Assert.Equal(debuff, FirstChoice.Order(own, fighter).First());
        foreach (var enemy in enemies) enemy.AddBuff(Buff.BuffType.Relentless, 3, enemy.ID);
        Assert.Equal(help, FirstChoice.Order(own, fighter).First());
    });

    /// <summary>The caller reaches no enemy with a free blow, but its team-mates reach all of them.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void No_team_combination_is_spent_on_an_enemy_who_falls_to_a_free_blow(bool isInLastStand, int expected) => FirstTurn.Look("STG001_2", fighter =>
    {
        var (team, enemies) = (fighter.player.fighterList, fighter.Enemies);
        var combination = team.SelectMany(static mate => mate.cardSkillList).First(static card => card.skillProcess.isTeamCombo);
        fighter.skillList.Clear();
        foreach (var blow in team.SelectMany(static mate => mate.skillList)) (blow.positionCanUseSkill, blow.positionSkillTarget) = ("oooo", "oooo");
        foreach (var (at, enemy) in enemies.Index()) (enemy.maxHP, enemy.HP) = (500, 500 - at);
        enemies[0].lastStand = isInLastStand;
        Assert.Equal(enemies[expected], Combination.FindTarget(fighter, combination, enemies));
    });

    /// <summary>Enemies without buffs or spirit have none to lose, and marks are useless without a team combination.</summary>
    [Theory]
    [InlineData("SKI_STK_007")]
    [InlineData("SKI_CRD_112")]
    [InlineData("SKI_CRD_ACB_R_001")]
    public void No_skill_is_chosen_in_advance_that_would_change_nothing(string id) => FirstTurn.Look("STG001_2", fighter =>
    {
        var (own, enemies) = (fighter.player, fighter.Enemies);
        var (skill, help) = (GameContent.BuiltIn.GetSkill(id)!.Clone(), GameContent.BuiltIn.GetSkill("SKI_ARD_004")!.Clone());
        fighter.skillList.Clear();
        fighter.skillList.AddRange([skill, help]);
        foreach (var one in fighter.skillList) (one.positionCanUseSkill, one.positionSkillTarget, one.magnitue4) = ("oooo", "oooo", 0);
        var cards = own.fighterList.ConvertAll(static mate => mate.cardSkillList.ToList());
        foreach (var mate in own.fighterList) mate.cardSkillList.Clear();
        foreach (var enemy in enemies) enemy.SP = 0;
        Assert.Equal(help, FirstChoice.Order(own, fighter).First());
        foreach (var (mate, held) in own.fighterList.Zip(cards)) mate.cardSkillList.AddRange(held);
        enemies[0].SP = 20;
        enemies[0].AddBuff(Buff.BuffType.Shield, 1, enemies[0].ID);
        Assert.Equal(skill, FirstChoice.Order(own, fighter).First());
    });

    [Fact]
    public void Automatic_play_leaves_packed_items_to_the_player() => FirstTurn.Look("STG002_9", static fighter =>
    {
        fighter.HP = fighter.maxHP / 4;
        Assert.NotEqual(fighter.itemSkill!.ID, AutoChoice.Find(fighter)?.Skill);
    }, level: 6, wave: StageLibrary.Create("STG002_9")!.eventBlockList.Count, item: Medkit);

    /// <summary>No single blow takes the last HP of the fighter, but two of them do. A medkit is enough against that.</summary>
    [Theory]
    [InlineData(1, false, false)]
    [InlineData(2, false, true)]
    // Before the last wave, too: the next blow would be a knock-out.
    [InlineData(2, true, true)]
    public void Automatic_play_foresees_a_fall_to_several_enemies_together(int strikers, bool canHangOn, bool isCalled)
    {
        const string stage = "STG001_8";
        FirstTurn.Look(stage, fighter =>
        {
            var (battle, place) = (fighter.Core, string.Concat("xxxx".Select((other, at) => at == fighter.positionInTeam ? 'o' : other)));
            var enemies = fighter.Enemies.Take(strikers).ToList();
            foreach (var enemy in enemies)
            {
                (enemy.maxHP, enemy.HP, enemy.enemyAi) = (500, 500, "");
                enemy.skillList.RemoveAll(static skill => !skill.DealsDamage);
                foreach (var blow in enemy.skillList) (blow.positionCanUseSkill, blow.positionSkillTarget, blow.accuracy, blow.minDamage, blow.maxDamage) = ("oooo", place, 300, 20, 20);
            }
            fighter.HP = enemies.Max(enemy => enemy.skillList.Max(blow => blow.skillProcess.Foresee(enemy, fighter).High)) + 1;
            fighter.hasLastStand = canHangOn;
            battle.fighterAttackQueueList.RemoveAll(one => one != fighter);
            battle.fighterAttackQueueList.AddRange(enemies);
            Assert.Null(Danger.Find(fighter));
            Assert.Equal(isCalled ? fighter : null, Rescue.Find(fighter)?.Victim);
        }, level: 6, item: Medkit);
    }

    /// <summary>Takes the first choice in every turn, and counts for how many turns a fighter hasn't struck while the team is complete.</summary>
    sealed class Space : IBattleView
    {
        readonly Dictionary<Character, int> _waits = [];
        Character? _struck;

        public int LongestWait { get; private set; }

        void IBattleView.Ask(Player player, Character fighter)
        {
            var choice = FirstChoice.Find(player, fighter, _struck) ?? Choice.Pass(fighter);
            var strikes = fighter.FindSkill(choice.Skill) is { DealsDamage: true };
            if (strikes) _struck = fighter.Core.GetCharacterByID(choice.Targets[0]);
            _waits[fighter] = strikes ? 0 : _waits.GetValueOrDefault(fighter) + 1;
            if (player.fighterDeadList.Count == 0) LongestWait = Math.Max(LongestWait, _waits[fighter]);
            var before = CountStrikers();
            Assert.Equal("", fighter.Core.Choose(choice));
            if (choice.Type == SkillDecision.DecisionType.MOVE) Assert.True(CountStrikers() >= before);

            int CountStrikers() => player.fighterList.Count(static one => Advice.FindFree(one, one.positionInTeam) is not null);
        }
    }
}
