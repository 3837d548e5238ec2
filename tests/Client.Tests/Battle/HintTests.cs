/*
 * Checks which explanations a player reads on the screen during a battle, and when they have to
 * stay away. A test changes the running battle through the scene, then acts and reads through the
 * player, who has mouse, keys and the texts on the screen. Tests about coming turns rewrite
 * fighterAttackQueueList and the enemies' skills, then call AskAnew, since the panel has to be
 * opened again for the new order. PointAtTurn then opens the explanation of one face in that
 * order. What takes time to appear is awaited with WaitFor, while a text that must be missing is
 * checked after a wait or another sign.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Widgets;
using Dorvane.Engine.Typography;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using static Dorvane.Rules.Records.Fighter.Class;

namespace Dorvane.Client.Tests.Battle;

/// <summary>The explanations during a battle, and when they aren't shown.</summary>
[Collection(ScreenCollection.Name)]
public sealed class HintTests(ScreenFixture screen)
{
    [Fact]
    public void Above_a_stunned_enemy_stands_why_no_blow_is_coming() => screen.Fight("STG001_1", (player, scene) =>
    {
        var (order, enemy) = (scene.Battle.fighterAttackQueueList, scene.Battle.player2.fighterList[0]);
        enemy.AddBuff(Buff.BuffType.Stunned, 9, "");
        // With all enemies out of the order, index 1 is the turn right after the fighter who is
        // choosing, and the stunned enemy is the only one left to foretell.
        order.RemoveAll(static fighter => fighter.side == 2);
        order.Insert(1, enemy);
        AskAnew(scene);
        player.WaitFor(() => player.Sees("STUNNED"));
        PointAtTurn(player, 1);
        Assert.True(player.Sees("Next: stunned"));
    });

    /// <summary>The name of such a skill says nothing, so what it changes is read above the enemy, or above its only target.</summary>
    [Theory]
    [InlineData("SKI_ENE003_001_Boss", "COMES TO THE FRONT")]
    [InlineData("SKI_ENE003_001_Boss", "STAYS IN FRONT", 0)]
    [InlineData("SKI_ENE004_003", "HEALS UP TO 50 HP, 4 SHIELDS")]
    [InlineData("SKI_ENE003_003_Boss", "HEALS ALL, ALL HIT HARDER")]
    [InlineData("SKI_ENE002_002_BossT", "HALVES YOUR TEAM'S NEXT BLOWS, SLOWS IT")]
    [InlineData("SKI_ENE002_004_R", "GUARDS THUG")]
    [InlineData("SKI_ENE003_004", "'S NEXT BLOW")]
    public void What_an_enemys_skill_without_damage_changes_stands_over_a_head(string skill, string says, int? place = null) => screen.Fight("STG001_3", (player, scene) =>
    {
        var (battle, order) = (scene.Battle, scene.Battle.fighterAttackQueueList);
        // Without a place, the last enemy gets the skill. That is why the same boss skill "comes
        // to the front" by default, but "stays in front" with place 0.
        var enemy = battle.player2.fighterList[place is { } index ? index : ^1];
        (enemy.enemyAi, enemy.skillList) = ("", [GameContent.BuiltIn.GetSkill(skill)!.Clone()]);
        // At 20 of 100 HP, each enemy has room for 80 more, so a heal of 50 isn't cut short.
        foreach (var one in battle.player2.fighterList) (one.maxHP, one.HP) = (100, 20);
        var fighter = battle.GetNowTurnFighter()!;
        order.Clear();
        order.AddRange([fighter, enemy]);
        AskAnew(scene);
        player.WaitFor(() => player.Sees(says));
        player.Picture("hint change " + skill, after: 1);
        PointAtTurn(player, 1);
        // The sign is in capitals and the explanation isn't, so case is ignored. Both parts have
        // to stand in one text, or the sign alone would satisfy the check.
        Assert.Contains(player.Texts, text => text.Contains("Next:", StringComparison.Ordinal) && text.Contains(says, StringComparison.OrdinalIgnoreCase));
        // There is only room for one sign above a head.
        enemy.AddBuff(Buff.BuffType.Disarm, 1, fighter.ID);
        AskAnew(scene);
        player.WaitFor(() => player.Sees(says));
        // The wait above has found the change of the skill, so the signs are drawn by now and the
        // missing one isn't merely late.
        Assert.False(player.Sees("DISARMED"));
    });

    /// <summary>Shows a changed turn order, and lets the player choose for the first fighter in it.</summary>
    static void AskAnew(PlayScene scene)
    {
        // The open panel belongs to the old order, so it is closed before the new one is shown.
        // The first fighter in the order has to be one of player 1, as the panel opens for that
        // player.
        scene.Panel.ClosePanelSkillAttack();
        scene.Panel.ShowOrder(scene.Battle.fighterAttackQueueList);
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, scene.Battle.fighterAttackQueueList[0]);
    }

    /// <summary>Points at a face in the turn order.</summary>
    /// <param name="gap">The distance to the faces of the next round.</param>
    static void PointAtTurn(GamePlayer player, int turn, int gap = 0)
    {
        // The order has to be on the screen: Find gives null for what isn't there, and Value would
        // throw.
        var place = player.Fight.Panel.Find("order")!.Value;
        // Faces are 86 apart and the middle of the first is at 45, so turn 1 is at 131 and turn 2
        // at 217. With a gap of 44, turn 1 becomes 175.
        player.PointAt(new Point(place.X + 45 + 86 * turn + gap, place.Y + 50));
        player.Wait(.1f);
    }

    /// <summary>The first enemy pushes away the fighter that the second one would hit.</summary>
    [Fact]
    public void What_a_push_can_still_change_is_called_uncertain() => screen.Fight("STG001_3", (player, scene) =>
    {
        var (battle, order) = (scene.Battle, scene.Battle.fighterAttackQueueList);
        var (team, enemies, fighter) = (battle.player1.fighterList, battle.player2.fighterList, battle.GetNowTurnFighter()!);
        // Zip stops at the shorter list, so only the first two enemies get a new skill, in this
        // order.
        foreach (var (enemy, skill) in enemies.Zip((string[])["SKI_ENE002_002", "SKI_ENE002_001"]))
        {
            (enemy.enemyAi, enemy.skillList) = ("", [GameContent.BuiltIn.GetSkill(skill)!.Clone()]);
            // Both can only reach the first place. When the first enemy pushes team[0] out of it,
            // team[1] moves up and gets the Punch, which is why the text below names team[1].
            enemy.skillList[0].positionSkillTarget = "oxxx";
        }
        order.Clear();
        order.AddRange([fighter, enemies[0], enemies[1], team.First(mate => mate != fighter)]);
        AskAnew(scene);
        player.Picture("hint perhaps", after: 1);
        PointAtTurn(player, 2);
        Assert.True(player.Sees($"Then: perhaps Punch on {team[1].fighterName}"));
        player.Picture("hint perhaps, pointed");
    });

    /// <summary>In the first streets that is certain.</summary>
    [Theory]
    [InlineData("STG001_1", "MISSES")]
    [InlineData("STG001_5", "% MISS")]
    [InlineData("STG002_1", "% MISS")]
    public void How_likely_a_blinded_enemy_misses_is_told_with_its_coming_blow(string stage, string says) => screen.Fight(stage, (player, scene) =>
    {
        var (battle, order) = (scene.Battle, scene.Battle.fighterAttackQueueList);
        var (enemy, fighter) = (battle.player2.fighterList[0], battle.GetNowTurnFighter()!);
        (enemy.enemyAi, enemy.skillList) = ("", [GameContent.BuiltIn.GetSkill("SKI_ENE002_001")!.Clone()]);
        order.Clear();
        order.AddRange([fighter, .. battle.player2.fighterList.Take(2)]);
        // The round without the buff comes first and shows that the words are due to the blindness
        // and don't stand there anyway.
        foreach (var isBlinded in (bool[])[false, true])
        {
            if (isBlinded) enemy.AddBuff(Buff.BuffType.Blinded, 1, fighter.ID);
            AskAnew(scene);
            // A text that mustn't come can't be awaited, so the other case gives it a second to
            // appear.
            if (isBlinded) player.WaitFor(() => player.Sees(says));
            else player.Wait(1);
            Assert.Equal(isBlinded, player.Sees(says));
        }
        player.Picture("hint blinded " + stage, after: 1);
    });

    [Fact]
    public void What_a_shield_leaves_of_the_next_blow_and_a_lost_weapon_are_seen_over_the_fighters() => screen.Fight("STG001_3", (player, scene) =>
    {
        var (battle, order) = (scene.Battle, scene.Battle.fighterAttackQueueList);
        var (enemy, fighter, victim) = (battle.player2.fighterList[0], battle.GetNowTurnFighter()!, battle.player1.fighterList[0]);
        (enemy.enemyAi, enemy.skillList) = ("", [GameContent.BuiltIn.GetSkill("SKI_ENE002_001")!.Clone()]);
        // Only the first place can be hit, so the blow is sure to be foretold for the victim, who
        // has the shield.
        enemy.skillList[0].positionSkillTarget = "oxxx";
        order.Clear();
        order.AddRange([fighter, enemy]);
        victim.AddBuff(Buff.BuffType.Shield, 1, victim.ID);
        Open();
        // The panel names the numbers in a sentence.
        var left = SkillWords.Range(enemy.skillList[0].skillProcess.Foresee(enemy, victim));
        // The sign consists of the range alone. Sees would be content with a longer text that
        // contains it, so the whole trimmed text is compared.
        player.WaitFor(() => player.Texts.Any(text => text.Trim() == left));
        player.Picture("hint shielded");
        // The buff is added before the panel opens again, because the signs are made for the order
        // and the state at that time.
        enemy.AddBuff(Buff.BuffType.Disarm, 1, victim.ID);
        Open();
        player.WaitFor(() => player.Sees("DISARMED"));
        player.Picture("hint disarmed", after: 1);

        void Open()
        {
            AskAnew(scene);
        }
    });

    [Fact]
    public void Both_turns_of_an_enemy_who_acts_twice_are_foretold_and_come_true() => screen.Fight("STG002_6", (player, scene) =>
    {
        var (battle, order) = (scene.Battle, scene.Battle.fighterAttackQueueList);
        // Single throws unless exactly one enemy has two turns, so a changed stage is noticed
        // here.
        var (boss, fighter) = (battle.player2.fighterList.Single(static enemy => enemy.totalTurn == 2), battle.GetNowTurnFighter()!);
        order.Clear();
        // The boss stands in the order twice in a row, once for each of its turns, so both are
        // told in one explanation.
        order.AddRange([fighter, boss, boss, battle.player1.fighterList.First(mate => mate != fighter)]);
        // One more recharge fills it up, which decides the second turn.
        boss.SP = 80;
        AskAnew(scene);
        player.Picture("hint two turns", after: 1);
        PointAtTurn(player, 1);
        Assert.True(player.Sees("Next: Recharge (gains spirit)\nThen: Full Power on ") && player.Sees("takes all HP"));
        player.Press(Keys.A);
        // The panel has to close first. Otherwise AwaitChoice could take the choice that was just
        // made for the next one.
        player.WaitFor(() => !scene.Panel.IsOpen);
        player.AwaitChoice();
        // Choices may also hold earlier turns of the boss, so only its last two count. They are
        // compared by name with what was foretold.
        Assert.Equal(["Recharge", "Full Power"], battle.Choices.Where(choice => choice.Fighter == boss.ID).Select(choice => boss.FindSkill(choice.Skill)!.name).TakeLast(2));
    }, wave: 2);

    [Fact]
    public void A_prepared_blow_that_can_open_the_next_round_is_announced_in_the_last_turn_before_it() => screen.Fight("STG002_6", (player, scene) =>
    {
        var (battle, order) = (scene.Battle, scene.Battle.fighterAttackQueueList);
        var (boss, fighter) = (battle.player2.fighterList.Single(static enemy => enemy.totalTurn == 2), battle.GetNowTurnFighter()!);
        boss.SP = 80;
        // The order holds only the rest of this round. With a teammate still to come, the next
        // round isn't announced yet; with the fighter alone, it is.
        foreach (var (turns, isNear) in ((Character[], bool)[])[([fighter, battle.player1.fighterList.First(mate => mate != fighter)], false), ([fighter], true)])
        {
            order.Clear();
            order.AddRange(turns);
            AskAnew(scene);
            player.Picture($"hint next round, {isNear}", after: 1);
            // The faces of the next round stand 44 further to the right, behind the end of this
            // one.
            PointAtTurn(player, 1, gap: 44);
            Assert.Equal(isNear, player.Sees("Next round: perhaps Recharge (gains spirit)\nThen: perhaps Full Power on"));
            // Moves the mouse away from the order, so no explanation is left over for the next
            // pass.
            player.PointAt(new Point(960, 600));
        }
    }, wave: 2);

    [Fact]
    public void A_later_blow_on_several_names_only_those_whom_it_can_beat() => screen.Fight("STG003_4", (player, scene) =>
    {
        var (battle, order) = (scene.Battle, scene.Battle.fighterAttackQueueList);
        var (fighter, enemies, team) = (battle.GetNowTurnFighter()!, battle.player2.fighterList, battle.player1.fighterList);
        order.Clear();
        order.AddRange([fighter, .. enemies.Take(2), team.First(mate => mate != fighter)]);
        // With 500 HP, nobody is in danger, until the loop below makes some of them weak.
        foreach (var mate in team) (mate.maxHP, mate.HP) = (500, 500);
        foreach (var enemy in enemies) (enemy.enemyAi, enemy.skillList) = ("", [GameContent.BuiltIn.GetSkill("SKI_ENE002_001")!.Clone()]);
        // This makes the second enemy's blow hit the whole team, while the first one still strikes
        // a single fighter.
        enemies[1].skillList[0].positionSkillTarget = "cccc";
        // First only team[2] can be beaten, so the tag mustn't speak of all. Then the whole team
        // is down to 2 HP, and it must.
        foreach (var (weak, seen) in ((Character[], bool)[])[([team[2]], false), ([.. team], true)])
        {
            foreach (var mate in weak) mate.HP = 2;
            AskAnew(scene);
            player.Picture($"hint tag of a blow on all, {weak.Length} weak", after: 1);
            // This asks for a text that is exactly "ALL", whereas the next check finds "ALL HP"
            // inside a longer text, and does so in both passes.
            Assert.Equal(seen, player.Texts.Contains("ALL"));
            Assert.Contains(player.Texts, static text => text.Contains("ALL HP", StringComparison.Ordinal));
        }
    });

    [Theory]
    [InlineData(500, "")]
    [InlineData(1, "K.O.")]
    public void A_coming_blow_is_shown_in_numbers_and_only_a_danger_is_also_said(int health, string outcome) => screen.Fight("STG003_4", (player, scene) =>
    {
        var (battle, order) = (scene.Battle, scene.Battle.fighterAttackQueueList);
        var fighter = battle.GetNowTurnFighter()!;
        order.Clear();
        order.AddRange([fighter, .. battle.player2.fighterList.Take(2), battle.player1.fighterList.First(mate => mate != fighter)]);
        // Without a last stand, a fighter with 1 HP is really beaten by the blow, and the tag has
        // to say "K.O.".
        foreach (var mate in battle.player1.fighterList) (mate.maxHP, mate.HP, mate.hasLastStand) = (500, health, false);
        // An explanation is made to wait, to see whether it gives way: it is shown at 500 HP, but
        // not while a knockout threatens.
        scene.World.Explanations!.Add("something new", () => "NEW");
        AskAnew(scene);
        player.Picture($"hint tags, {health} HP", after: 1);
        var blow = ComingTurn.FindNext(fighter)!;
        // Without a danger, the tag is the range of damage that the skill foresees for its first
        // target, worked out here in the same way.
        var tag = outcome.Length > 0 ? outcome : SkillWords.Range(blow.Skill!.skillProcess.Foresee(blow.Striker, blow.Targets[0]));
        Assert.Contains(player.Texts, text => text.Trim().StartsWith(tag, StringComparison.Ordinal));
        Assert.Equal((false, outcome.Length > 0), (player.Sees("is next"), player.Sees("last HP and costs a star")));
        Assert.Equal(outcome.Length == 0, scene.World.Explanations.IsShown);
    });

    [Fact]
    public void An_enemy_who_will_heal_another_is_shown_as_a_threat() => screen.Fight("STG001_1", (player, scene) =>
    {
        var (order, enemies) = (scene.Battle.fighterAttackQueueList, scene.Battle.player2.fighterList);
        // The helper is found by the addition to its name, and the boss by the highest maximum of
        // HP.
        var (healer, boss) = (enemies.Single(enemy => scene.World.NameOf(enemy).EndsWith("(helper)", StringComparison.Ordinal)), enemies.MaxBy(static enemy => enemy.maxHP)!);
        (healer.SP, boss.HP) = (healer.maxSP, 4);
        order.RemoveAll(static fighter => fighter.side == 2);
        order.Insert(1, healer);
        AskAnew(scene);
        // The heal is a quarter of the maximum in whole numbers: 50 HP would give +12. The boss
        // has only 4 HP left, so there is room for it.
        player.WaitFor(() => player.Texts.Any(text => text.Trim() == $"+{boss.maxHP / 4}"));
        PointAtTurn(player, 1);
        Assert.True(player.Sees($"First Aid Kit heals {scene.World.NameOf(boss)}, +{boss.maxHP / 4} HP"));
        player.Picture("hint healer", after: .5f);
    }, wave: 2);

    [Theory]
    [InlineData("STG001_2", 1, "Bad Dog (front)", "Bad Dog (back)")]
    [InlineData("STG001_1", 2, "Bottle Thug Girl (helper)", "Bottle Thug Girl (boss)")]
    public void Enemies_of_the_same_name_are_told_apart_until_one_is_left(string stage, int wave, string one, string other) => screen.Fight(stage, (_, scene) =>
    {
        // A copy of the list, because an enemy falls below. Both are also looked up before that,
        // as their names change once one is alone.
        var enemies = scene.Battle.player2.fighterList.ToList();
        var (first, last) = (enemies.Single(enemy => scene.World.NameOf(enemy) == one), enemies.Single(enemy => scene.World.NameOf(enemy) == other));
        // The last stand is set first, so that the damage takes the enemy out of the battle and
        // doesn't just bring it down to that state.
        first.lastStand = true;
        first.DamagedWithOutAttack(999);
        Assert.DoesNotContain("(", scene.World.NameOf(last));
    }, wave: wave);

    [Fact]
    public void The_first_stun_is_explained_before_it_comes() => screen.Fight("STG001_1", (player, scene) =>
    {
        var (order, enemy, victim) = (scene.Battle.fighterAttackQueueList, scene.Battle.player2.fighterList[0], scene.Battle.player1.fighterList[0]);
        (victim.resStun, victim.resDebuf) = (0, 0);
        // No fighter is stunned here before the first turn.
        victim.CountTurn(isLost: false);
        // Each skill stuns and reaches only the first place, so the warning comes whichever one
        // the enemy picks. The resistances are zero, or the stun might be ruled out.
        foreach (var skill in enemy.skillList) (skill.Stuns, skill.positionSkillTarget, skill.useOnSide) = (true, "oxxx", SkillCore.SideName.Enemy);
        order.RemoveAll(static fighter => fighter.side == 2);
        order.Insert(1, enemy);
        AskAnew(scene);
        player.WaitFor(() => player.Sees($"can cost {scene.World.NameOf(victim)} a turn."));
    });

    [Fact]
    public void A_skill_without_a_suitable_enemy_says_what_it_needs_and_marks_no_target() => screen.Fight("STG001_1", (player, scene) =>
    {
        // With 60 SP, a lack of spirit isn't what keeps the skill from being used, so the text has
        // to name the missing effect on the enemy.
        foreach (var fighter in scene.Battle.player1.fighterList) fighter.SP = 60;
        player.PassUntil(scene, AllRounder);
        player.Wait(1);
        player.PointAt("Team Combination");
        Assert.True(player.Sees("Target enemy must be affected"));
        Assert.True(player.Sees(" mark an enemy: Show Time!"));
        player.Picture("hint need", after: .3f);
        // The panel marks targets under this name, so null means that no enemy is offered.
        Assert.Null(scene.Panel.Find("enemy"));
    });

    [Fact]
    public void A_locked_ultimate_says_when_the_fighter_learns_it() => screen.Fight("STG001_1", (player, scene) =>
    {
        player.Wait(1);
        // The fight starts at level 1, below the level 6 that the text names.
        player.PointAt(scene.Battle.GetNowTurnFighter()!.ultimateSkill!.name);
        Assert.True(player.Sees("Reach level 6 to unlock the ultimate skill!"));
        player.Picture("hint locked ultimate", after: .3f);
        // More spirit wouldn't help.
        player.Press(Keys.F);
        Assert.False(player.Sees("Not enough fighting spirit"));
    }, level: 1);

    [Fact]
    public void Each_button_is_explained_even_when_the_mouse_moves_quickly() => screen.Fight("STG001_1", (player, scene) =>
    {
        player.Wait(1);
        var skills = scene.Battle.player1.GetOfferedSkills(scene.Battle.GetNowTurnFighter()!);
        // Goes through the buttons and back, so each explanation has to replace that of either
        // neighbour: A, B, C, B, A. Skip(1) keeps the last from coming twice in a row, and
        // AsEnumerable picks the Reverse that leaves a List as it is.
        foreach (var skill in skills.Concat(skills.AsEnumerable().Reverse().Skip(1)))
        {
            player.PointAt(skill.name);
            // No wait comes before this, so the text has to be there at once. Strip takes out the
            // markup, which the screen doesn't show as text.
            Assert.True(player.Sees(TextMarkup.Strip(SkillWords.Describe(skill, scene.Battle.GetNowTurnFighter()!))), $"{skill.name} says nothing");
        }
        player.PointAt("PASS");
        Assert.True(player.Sees("Skip this turn."));
        player.PointAt("MOVE");
        Assert.True(player.Sees("Choose a teammate"));
        // Away from the skills, the panel tells what can be done now.
        player.PointAt("Pause");
        Assert.True(player.Sees("Click a fighter with an arrow"));
    });

    [Fact]
    public void Holding_a_skill_opens_its_details_without_choosing_it() => screen.Fight("STG001_1", (player, scene) =>
    {
        player.Wait(1);
        var fighter = scene.Battle.GetNowTurnFighter()!;
        player.Click(fighter.skillList[0].name);
        // The first skill is chosen by a click before, so a hold that also chose the second would
        // show in the last check.
        player.Hold(fighter.skillList[1].name, .8f);
        Assert.True(player.Game.Screen.HasPopup);
        player.Wait(1);
        // Closes the window, and doesn't strike.
        player.Press(Keys.Space);
        Assert.False(player.Game.Screen.HasPopup);
        player.PointAt("Pause");
        // With the mouse away from the skills, the panel describes the chosen one, which still has
        // to be the first.
        Assert.True(player.Sees(TextMarkup.Strip(SkillWords.Describe(fighter.skillList[0], fighter))));
    });

    [Fact]
    public void Pointing_at_faces_and_buff_icons_explains_them() => screen.Fight("STG001_1", (player, scene) =>
    {
        var fighter = scene.Battle.player1.fighterList[0];
        fighter.AddBuff(Buff.BuffType.DodgeUp, 2, fighter.ID);
        player.Wait(1);
        player.Press(Keys.Right);
        var bars = scene.World.Find(fighter)!.Bars.Place;
        // The icons stand below the bars: 8 to the right and 16 down is inside the first one.
        player.Click(new Point(bars.X + 8, bars.Bottom + 16));
        Assert.True(player.Sees("dodge next attack by 40%"));
        // Passive effects come first.
        fighter.AddPassiveBuff(PassiveBuff.PassiveBuffType.Rage, 3, 20);
        fighter.AddPassiveBuff(PassiveBuff.PassiveBuffType.ResStun, 2, 50);
        // The effects were added directly to the fighter, so its icons are brought up to date
        // before the same point is clicked again.
        fighter.Look.Refresh();
        player.Click(new Point(bars.X + 8, bars.Bottom + 16));
        Assert.True(player.Sees("Res Stun (2 Turns)"));
        player.Wait(.1f);
        player.Picture("hint");

        var order = scene.Panel.Find("order")!.Value;
        // 130 from the left edge is the second face, which belongs to index 1 of the turn order.
        player.Click(new Point(order.X + 130, order.Center.Y));
        Assert.True(player.Sees(scene.World.Find(scene.Battle.fighterAttackQueueList[1])!.Name + "\nHP"));
        player.Hold(new Point(order.X + 130, order.Center.Y), .4f);
        Assert.False(player.Sees("Resist stun"), "a slow click is no question");
        // The details need a longer hold: .4 seconds don't open them, .8 do.
        player.Hold(new Point(order.X + 130, order.Center.Y), .8f);
        Assert.True(player.Sees("Resist stun"));
    });

    [Fact]
    public void Pointing_at_a_buff_in_a_skill_text_explains_it() => screen.Fight("STG001_1", (player, scene) =>
    {
        player.Wait(1);
        var skill = scene.Battle.GetNowTurnFighter()!.skillList[0];
        // Enough of them that one is in the middle of the text.
        skill.description = "[Bled][Bled][Bled][Bled][Bled]";
        player.Press(Keys.Q);
        // The brackets aren't shown, so the five words form one text, and its middle lies in the
        // third.
        player.PointAt("BleedBleedBleedBleedBleed");
        Assert.True(player.Sees("Bleed : Deal 7%"));
        player.PointAt(skill.name);
        // The explanation has to go when the mouse leaves the word for the name of the skill.
        Assert.False(player.Sees("Bleed : Deal 7%"));
    });

    [Fact]
    public void Skill_details_describe_the_equipped_artifact() => screen.Fight("STG001_1", player =>
    {
        var fighter = player.Fight.Battle.player1.fighterList[0];
        var artifact = player.Game.Content.Artifacts[0];
        fighter.fighter!.SetEquipment(Fighter.FirstSkillSlot, new() { item_id = artifact.id });
        // The artifact is in the first skill slot, so the details are opened for the skill whose
        // code stands first in the fighter's record.
        new SkillDetail(player.Game, fighter, fighter.skillList.Find(skill => skill.ID == fighter.fighter.skills![0].skill_code)!).Open();
        player.Wait(.5f);
        player.Picture("battle 9 artifact");
        Assert.True(player.Sees(artifact.description));
    });

    [Fact]
    public void Fighter_cards_are_hidden_during_announcements() => screen.Fight("STG001_1", (player, scene) =>
    {
        player.Press(Keys.Right);
        // The mouse stays on a fighter.
        player.PointAt(scene.PlaceOf(scene.Battle.player1.fighterList[0]));
        player.Wait(.5f);
        Assert.True(player.Sees("\nHP"));
        // The announcement lasts one second: the card is gone after half of it, and back one
        // second later without a move of the mouse.
        scene.Panel.News.Announce("WAVE 2", 1);
        player.Wait(.5f);
        Assert.False(player.Sees("\nHP"));
        player.Wait(1);
        Assert.True(player.Sees("\nHP"));
        scene.Battle.Victory();
        // After a victory the card stays away for good, so this waits longer than the announcement
        // above took to pass.
        player.Wait(3.2f);
        Assert.False(player.Sees("\nHP"));
    });
}
