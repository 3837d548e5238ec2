/*
 * Checks the advice that the player gets in a fight: which skill and enemy are marked in advance,
 * what is said about a coming blow, and which turns are praised later. The tests write HP, dodge,
 * reach and the order of turns straight into the running battle, and then call AskAgain or
 * OpenPanelSkillAttack so that the panel judges the new situation. Begin waits for the first
 * choice and puts the explanations aside, and PassUntil goes on to the class that a test needs.
 * Signs and texts take time to appear, hence the waits before many checks.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Engine.Typography;
using Dorvane.Engine.Widgets;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;
using DV;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using static Dorvane.Rules.Records.Item.EquipmentEffect;

namespace Dorvane.Client.Tests.Battle;

[Collection(ScreenCollection.Name)]
public sealed class TipTests(ScreenFixture screen)
{
    /// <summary>
    /// One enemy winds up for a blow that would take the last HP of a fighter with 1 HP. The panel
    /// may warn, but it may neither choose nor strike, until the player aims once and confirms
    /// once, by mouse or by key. With 500 HP the same enemy is no reason to wait.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_blow_that_costs_a_star_waits_for_the_players_own_answer(bool hasMouse) => screen.Fight("STG001_1", player =>
    {
        var scene = Begin(player);
        Open(health: 1);
        // The warning comes first. Which skill helps is told only after the player has pressed
        // something, as the check for SAVES shows before and after Space.
        player.WaitFor(() => player.Sees("last HP."));
        Assert.False(player.Sees("SAVES"));
        // Assert.Single also proves that just one enemy winds up, and keeps him for the checks
        // below.
        var striker = Assert.Single(scene.World.Bodies, static body => body.IsWindingUp);
        // After ten seconds a passing animation would be over, so this shows that the enemy holds
        // the pose for as long as the player thinks.
        player.Wait(10);
        Assert.True(striker.IsWindingUp);
        // Space alone strikes another enemy.
        Assert.NotEqual(scene.Panel.Find("enemy"), striker.PlaceWithBars);
        // Nothing is chosen in advance, and Space changes nothing.
        for (var press = 0; press < 4; press++) player.Press(Keys.Space);
        // Three things hold after four presses: the panel is still open, nothing is chosen, and
        // the help is named by now.
        Assert.Equal((true, null, true), (scene.Panel.IsOpen, scene.Panel.Chosen, player.Sees("SAVES")));
        player.PointAt(new Point(960, 300));
        player.Picture("tip star at stake", after: .3f);
        // A card that is named as help goes where it helps, and a click on an enemy first aims at him.
        Choose();
        Assert.Equal((true, striker.PlaceWithBars), (scene.Panel.IsOpen, scene.Panel.Find("enemy")));
        player.Picture($"tip star answered {hasMouse}", after: .3f);
        Choose();
        // HP may have dropped below zero, and Math.Max makes that count as zero.
        Assert.Equal((0, false), (Math.Max(0, striker.Fighter.HP), striker.IsWindingUp));
        Assert.True(Assert.Single(scene.Panel.CleverTurns).IsRescue);
        // The turns between have to pass before the order can be arranged a second time.
        player.WaitFor(() => scene.Panel.IsOpen);
        Open(health: 500);
        Assert.DoesNotContain(scene.World.Bodies, static body => body.IsWindingUp);
        // A fighter who falls after all wasn't saved.
        foreach (var own in scene.Battle.player1.fighterList) own.HP = 0;
        Assert.DoesNotContain(scene.Panel.CleverTurns, static turn => turn.IsRescue);

        void Choose()
        {
            // The mouse takes the enemy himself and the key takes the first skill. Both need two
            // steps, the first to aim and the second to strike.
            if (hasMouse) player.Click(striker.Middle.ToPoint());
            else player.Press(Keys.Q);
        }

        // Arranges the danger anew for whoever has the turn. Only health differs between the
        // calls: 1 makes the coming blow deadly, 500 makes it harmless.
        void Open(int health)
        {
            foreach (var own in scene.Battle.player1.fighterList) (own.maxHP, own.HP) = (500, health);
            // With 1 HP and a dodge far below zero, whatever hits an enemy fells him, so chance
            // can't spoil the rescue. Fallen enemies are skipped, since HP would bring them back.
            foreach (var enemy in scene.Battle.player2.fighterList.Where(static enemy => enemy.IsStanding)) (enemy.HP, enemy.dodge) = (1, -1000);
            // Four times "o" lets a skill work from all four places and reach all four, so places
            // play no part here.
            foreach (var skill in scene.Battle.GetNowTurnFighter()!.skillList) (skill.positionCanUseSkill, skill.positionSkillTarget) = ("oooo", "oooo");
            // The next enemy stands behind another one.
            var (order, next) = (scene.Battle.fighterAttackQueueList, scene.Battle.player2.fighterList.Last(static enemy => enemy.IsStanding));
            // He is taken out before the index is looked up. If he stood ahead of the fighter, the
            // index would otherwise be one too high after the removal.
            order.Remove(next);
            // Right behind the fighter means that no team-mate gets a turn before the blow, so
            // this is the last chance to stop it.
            order.Insert(order.IndexOf(scene.Battle.GetNowTurnFighter()!) + 1, next);
            scene.AskAgain(scene.Battle.GetNowTurnFighter()!);
        }
    });

    /// <summary>
    /// The whole team has 1 HP, and the one good answer is a stun. In the arena as well, Space must
    /// leave this decision to the player.
    /// </summary>
    [Fact]
    public void In_the_arena_space_lets_no_blow_take_the_last_HP() => screen.Fight("STG_AIPVP3", (player, scene) =>
    {
        var (battle, fighter) = (scene.Battle, scene.Battle.GetNowTurnFighter()!);
        foreach (var own in battle.player1.fighterList) own.HP = 1;
        // No enemy can be beaten in one blow, but stunned.
        foreach (var enemy in battle.player2.fighterList) (enemy.maxHP, enemy.HP, enemy.resStun, enemy.resDebuf) = (500, 500, 0, 0);
        // The reach is changed on a clone, so the skill that GetSkill returned keeps its own.
        var taser = GameContent.BuiltIn.GetSkill("SKI_ITM_001_C")!.Clone();
        taser.positionSkillTarget = "oooo";
        fighter.skillList.Add(taser);
        scene.AskAgain(fighter);
        Assert.Null(scene.Panel.Chosen);
        player.WaitFor(() => player.Sees("'s last HP."));
        player.Picture("tip arena at stake", after: .5f);
        // The first press could choose something and the second could carry it out, so both are
        // tried before the panel has to be unchanged.
        player.Press(Keys.Space);
        player.Press(Keys.Space);
        // An open panel means that the turn wasn't spent, and null that nothing was chosen on the
        // way.
        Assert.Equal((true, null), (scene.Panel.IsOpen, scene.Panel.Chosen));
    }, before: game => game.Battle = game.Battle! with { Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI) });

    /// <summary>
    /// The fighter whose turn it is can't stop the blow, but a team-mate who comes before the enemy
    /// can. The panel has to name that mate now, and mark the right skill when his turn comes.
    /// </summary>
    [Theory]
    [InlineData("STG_AIPVP3")]
    [InlineData("STG003_1")]
    public void The_skill_of_a_fighter_who_can_help_is_marked(string stage) => screen.Fight(stage, (player, scene) =>
    {
        var (battle, order, fighter) = (scene.Battle, scene.Battle.fighterAttackQueueList, scene.Battle.GetNowTurnFighter()!);
        // The enemy who takes aim is the last one, out of reach of the skills that are cut down to
        // the first place below.
        var (mate, striker) = (battle.player1.fighterList.First(one => one != fighter), battle.player2.fighterList[^1]);
        // Only one of the team has anything that reaches the enemy who takes aim.
        foreach (var own in battle.player1.fighterList) own.skillList.RemoveRange(1, own.skillList.Count - 1);
        // Cards are separate from the skills and could reach the enemy too, so they have to go as
        // well.
        foreach (var own in battle.player1.fighterList) own.cardSkillList.Clear();
        // In positionSkillTarget the first letter stands for the front, so "oxxx" reaches only the
        // enemy who stands there.
        foreach (var own in battle.player1.fighterList) own.skillList[0].positionSkillTarget = "oxxx";
        // The clone gets full accuracy and all places, and the enemy loses dodge and resistance,
        // so this mate has a real answer.
        var dust = GameContent.BuiltIn.GetSkill("SKI_DUL_009")!.Clone();
        (dust.accuracy, dust.positionCanUseSkill, dust.positionSkillTarget, striker.dodge, striker.resDebuf) = (100, "oooo", "oooo", 0, 0);
        mate.skillList.Add(dust);
        foreach (var enemy in battle.player2.fighterList) (enemy.maxHP, enemy.HP) = (500, 500);
        striker.TakeAimAt(battle.player1.fighterList[0]);
        // The queue becomes fighter, mate, enemy. If the mate came after the enemy, his help would
        // be too late and wouldn't be named.
        order.RemoveAll(one => one != fighter);
        order.AddRange([mate, striker]);
        scene.AskAgain(fighter);
        player.WaitFor(() => player.Sees($"{scene.World.NameOf(mate)} can stop this."));
        player.Picture($"tip helper named {stage}", after: .5f);
        // The fighter gives his turn away, as the advice suggests, and the mate is next.
        player.Press(Keys.A);
        player.WaitFor(() => scene.Panel.IsOpen && battle.GetNowTurnFighter() == mate);
        player.Press(Keys.Space);
        // Either wording will do, because it depends on the stage whether the help is certain.
        player.WaitFor(() => player.Sees("SAVES") || player.Sees("MAY SAVE"));
        player.Picture($"tip helper marked {stage}", after: 2);
    }, before: game =>
    {
        if (stage == "STG_AIPVP3") game.Battle = game.Battle! with { Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI) };
    });

    /// <summary>The enemy resists most debuffs, so the fighter who has one can hardly stop the blow, and a shield only halves it.</summary>
    [Fact]
    public void A_shield_is_not_called_a_way_to_stop_a_blow() => screen.Fight("STG003_1", (player, scene) =>
    {
        var (battle, order, fighter) = (scene.Battle, scene.Battle.fighterAttackQueueList, scene.Battle.GetNowTurnFighter()!);
        var (mate, striker) = (battle.player1.fighterList.First(one => one != fighter), battle.player2.fighterList[^1]);
        foreach (var own in battle.player1.fighterList) own.cardSkillList.Clear();
        // A resistance of 60 leaves a debuff 100 - 60 = 40 percent, which is the number both texts
        // have to show.
        foreach (var enemy in battle.player2.fighterList) (enemy.maxHP, enemy.HP, enemy.dodge, enemy.resDebuf) = (500, 500, 0, 60);
        (fighter.skillList, mate.skillList) = ([fighter.skillList[0], Everywhere("SKI_TST_009")], [Everywhere("SKI_BDG_011")]);
        // The blow is aimed at the mate who has the shield, so the text has to tell an answer that
        // softens it from one that stops it.
        striker.TakeAimAt(mate);
        order.RemoveAll(one => one != fighter);
        // The mate acts between the fighter and the enemy, so his shield would still come in time.
        order.AddRange([mate, striker]);
        scene.AskAgain(fighter);
        var (name, helper) = (scene.World.NameOf(fighter), scene.World.NameOf(mate));
        player.Wait(1);
        Assert.True(player.Sees("A debuff stops it (40%), a heal or shield halves it."));
        // The text gives the weak chance of the fighter first and then names the mate, without
        // claiming that the shield stops the blow.
        Assert.True(player.Sees($"{name} has only a 40% chance. {helper} can answer this with a shield."));
        player.Picture("tip shield named", after: .5f);

        // Returns a copy of a skill that works from all places and reaches all, so that only its
        // effect decides about the advice.
        static SkillCore.Skill Everywhere(string id)
        {
            var skill = GameContent.BuiltIn.GetSkill(id)!.Clone();
            (skill.positionCanUseSkill, skill.positionSkillTarget) = ("oooo", "oooo");
            return skill;
        }
    });

    /// <summary>
    /// The panel tells the odds before the player commits to a rescue. When the blow misses, the
    /// screen has to say that the danger remains, so that the loss that follows is understood.
    /// </summary>
    [Fact]
    public void The_chance_of_a_rescue_is_said_before_it_and_a_miss_after_it() => screen.Fight("STG001_1", player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.Duelist);
        var (battle, order, fighter) = (scene.Battle, scene.Battle.fighterAttackQueueList, scene.Battle.GetNowTurnFighter()!);
        foreach (var own in battle.player1.fighterList) own.HP = 1;
        foreach (var enemy in battle.player2.fighterList) (enemy.maxHP, enemy.HP) = (500, 500);
        // Accuracy 90 against the dodge of 50 below gives the 45% that is checked: half of 90, and
        // not the difference, which would be 40.
        foreach (var skill in fighter.skillList) (skill.positionCanUseSkill, skill.positionSkillTarget, skill.accuracy) = ("oooo", "oooo", 90);
        var striker = battle.player2.fighterList[^1];
        (striker.HP, striker.hasLastStand, striker.dodge) = (1, false, 50);
        order.Remove(striker);
        // The enemy strikes right after this fighter, so felling him now is a rescue and not just
        // a blow.
        order.Insert(order.IndexOf(fighter) + 1, striker);
        scene.AskAgain(fighter);
        player.Press(Keys.Q);
        // There is no target before the panel has settled, and the search for the right enemy can
        // only start from one.
        player.WaitFor(() => scene.Panel.Find("enemy") is not null);
        while (scene.Panel.Find("enemy") != scene.World.Find(striker)!.PlaceWithBars) player.Press(Keys.Right);
        player.WaitFor(() => player.Sees("45% chance to save "));
        player.Picture("tip rescue chance", after: .3f);
        // The chance has been read by now, so the dodge may rise until the blow can't hit. Set
        // earlier, it would have changed the text above.
        striker.dodge = 1000;
        player.Press(Keys.Space);
        player.WaitFor(() => player.Sees("MISSED! ") && player.Sees(" STILL COMES"));
        player.Picture("tip rescue missed", after: .2f);
    });

    /// <summary>
    /// A heal of 40 percent meets a fighter who lacks just 9 HP. The text has to promise 9 and give
    /// the full strength in brackets: with 100 HP at most that would read "HP +9 (can heal 40)".
    /// </summary>
    [Fact]
    public void A_heal_promises_no_more_HP_than_the_fighter_has_lost() => screen.Fight("STG001_1", player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.Duelist);
        var fighter = scene.Battle.GetNowTurnFighter()!;
        // Without an ultimate and with a single card, R can only mean the heal.
        fighter.ultimateSkill = null;
        fighter.cardSkillList.Clear();
        fighter.cardSkillList.Add(GameContent.BuiltIn.GetSkill("SKI_CRD_007")!.Clone());
        fighter.SP = 80;
        // Tough enemies leave no quick knock-out, so the advice isn't drawn away from the heal.
        foreach (var enemy in scene.Battle.player2.fighterList) (enemy.maxHP, enemy.HP) = (500, 500);
        var mate = scene.Battle.player1.fighterList.Find(other => other != fighter)!;
        // Everybody is healed before one loses 9 HP, so that mate is the only one whom the card
        // can help.
        foreach (var other in scene.Battle.player1.fighterList) other.HP = other.maxHP;
        mate.HP -= 9;
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        player.Press(Keys.R);
        // The division drops the remainder, as the text does: 40 percent of 52 HP is 20.
        player.WaitFor(() => player.Sees($"HP +9 (can heal {mate.maxHP * 40 / 100})"));
    });

    /// <summary>
    /// A coming blow is aimed at a place, so whoever stands there when it lands is hit. The sign
    /// over the victim has to follow a swap that the player only considers, and return when he
    /// turns to something else.
    /// </summary>
    [Fact]
    public void Before_a_click_the_player_sees_the_next_victim_of_a_blow_and_resistant_enemies() => screen.Fight("STG001_2", player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.Trickster);
        var (own, fighter, boss) = (scene.Battle.player1, scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList[^1]);
        // Enemies and team get the same HP, less in front, so the places are what sets the
        // fighters apart.
        foreach (var one in scene.Battle.player2.fighterList.Concat(own.fighterList)) (one.maxHP, one.HP) = (200, one.positionInTeam == 0 ? 60 : 120);
        while (fighter.positionInTeam != 1) fighter.Swap(own.fighterList[own.fighterList.IndexOf(fighter) + (fighter.positionInTeam > 1 ? -1 : 1)]);
        var front = own.fighterList[0];
        foreach (var skill in fighter.skillList) (skill.positionCanUseSkill, skill.positionSkillTarget) = ("oooo", "oooo");
        front.AddBuff(Buff.BuffType.Shield, 2, front.ID);
        // Relentless gives the enemy the resistance to debuffs that the last part of the test
        // looks for.
        boss.AddBuff(Buff.BuffType.Relentless, 2, boss.ID);
        boss.TakeAimAt(front);
        // The body shows the buff and the aim only after its look has been refreshed, since both
        // were set directly.
        boss.Look.Refresh();
        scene.Battle.fighterAttackQueueList.RemoveAll(one => one != fighter);
        // Only this enemy follows, so there is one coming blow and one sign to find.
        scene.Battle.fighterAttackQueueList.Add(boss);
        scene.AskAgain(fighter);
        player.Wait(2);
        Assert.Equal(front, FindVictim());
        player.Picture("tip before the swap");
        player.Press(Keys.S);
        player.PointAt(scene.PlaceOf(front));
        // With the swap in view, the fighter would stand in front, so the sign moves to him
        // although nobody has moved yet.
        player.WaitFor(() => FindVictim() == fighter);
        player.Picture("tip whom it hits after the swap", after: .4f);
        player.Press(Keys.E);
        // Choosing a skill drops the thought of a swap, so the blow is back on the one in front.
        player.WaitFor(() => FindVictim() == front);
        // The skill avoids the resistant enemy by itself, and for that reason the warning about
        // him isn't shown yet.
        Assert.NotEqual(scene.World.Find(boss)!.PlaceWithBars, scene.Panel.Find("enemy"));
        Assert.False(player.Sees("RESISTS DEBUFFS"));
        player.Picture("tip who resists", after: .4f);
        player.PointAt(scene.PlaceOf(boss));
        // As soon as the mouse rests on the resistant enemy, the player has to learn what is wrong
        // with that aim.
        player.WaitFor(() => player.Sees($"{scene.World.NameOf(boss)} RESISTS DEBUFFS"));
        player.Picture("tip who resists, aimed", after: .4f);

        // Finds the fighter whose head is nearest to the sign, measured sideways only. With the
        // sign at 500 and heads at 420 and 560, the distances are 80 and 60, so the second one is
        // the victim. Faces above 200 or below 600 belong elsewhere on the screen, and Single
        // fails if there isn't exactly one between.
        Character? FindVictim()
        {
            // The sign has the striker's face.
            var sign = player.Widgets().OfType<FaceView>().Select(static face => face.Place()).Single(static place => place.Y is > 200 and < 600);
            return own.fighterList.MinBy(one => Math.Abs(scene.World.Find(one)!.Head.X - sign.Center.X));
        }
    }, level: 1, wave: 2);

    /// <summary>Space strikes the marked enemy, which shouldn't be one who has only come to stand under a resting mouse.</summary>
    /// <param name="falls">The other enemy falls to the next blow. Otherwise a shield keeps most off the one under the mouse.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_better_target_is_marked_although_the_mouse_rests_on_another_enemy(bool falls) => screen.Fight("STG001_2", player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.Duelist);
        var (own, enemies) = (scene.Battle.player1, scene.Battle.player2.fighterList);
        var (fighter, rested) = (scene.Battle.GetNowTurnFighter()!, enemies[0]);
        foreach (var skill in own.fighterList.SelectMany(static one => one.skillList)) (skill.positionCanUseSkill, skill.positionSkillTarget) = ("oooo", "oooo");
        // With 900 HP nobody falls to the first blow, so the targets differ only by what is
        // changed after the click.
        foreach (var enemy in enemies) (enemy.maxHP, enemy.HP, enemy.hasLastStand) = (900, 900, false);
        scene.Battle.fighterAttackQueueList.RemoveAll(one => one != fighter);
        // Only a team-mate follows, so no enemy acts between the two choices and the mouse stays
        // where it was.
        scene.Battle.fighterAttackQueueList.Add(own.fighterList.Find(one => one != fighter)!);
        scene.AskAgain(fighter);
        player.Wait(1);
        player.PointAt(scene.PlaceOf(rested));
        player.Wait(.5f);
        player.Click(scene.PlaceOf(rested));
        // The change comes after the click, so the first blow is struck at the old target and only
        // the next choice sees the better one.
        if (falls) enemies[2].HP = 1;
        else
            foreach (var enemy in enemies[..2]) enemy.AddBuff(Buff.BuffType.Shield, 2, enemy.ID);
        // Waiting for another fighter matters, because the panel of the first one may still be
        // open just after the click.
        player.WaitFor(() => scene.Panel.IsOpen && scene.Battle.GetNowTurnFighter() != fighter);
        player.Wait(1);
        Assert.NotEqual(fighter, scene.Battle.GetNowTurnFighter());
        // If the mouse were no longer over that enemy, the last check would prove nothing.
        Assert.Equal(rested, scene.World.FighterAt(player.Game.Input.Position, enemies));
        Assert.Equal(scene.World.Find(enemies[2])!.PlaceWithBars, scene.Panel.Find("enemy"));
    }, level: 1);

    /// <summary>
    /// The panel has to lead a debuff to the enemy who lifts the crate, since that stops the blow.
    /// Its warning belongs to the victim, and may neither move nor double while the mouse passes
    /// over the enemies.
    /// </summary>
    [Fact]
    public void A_debuff_aims_at_the_enemy_who_lifts_something_huge_and_one_sign_stays_over_the_victim() => screen.Fight("STG001_1", player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.Duelist);
        var (fighter, enemies, order) = (scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList, scene.Battle.fighterAttackQueueList);
        foreach (var one in enemies.Concat(scene.Battle.player1.fighterList)) (one.maxHP, one.HP) = (500, 500);
        var lifter = enemies[2];
        // He may not have a turn left in this round, and without one there would be no blow to
        // warn of.
        if (!order.Contains(lifter)) order.Add(lifter);
        var victim = scene.Battle.player1.fighterList[0];
        lifter.TakeAimAt(victim);
        // The aim was set directly, so the body needs this to show what he lifts.
        lifter.Look.Refresh();
        scene.AskAgain(fighter);
        player.WaitFor(() => player.Sees("whole crate takes all of") && player.Sees("Any debuff stops it."));
        player.Wait(2);
        player.Press(Keys.W);
        player.WaitFor(() => player.Sees(" to save ") && player.Sees("any debuff stops the blow"));
        // Choosing the debuff is enough to aim it at the lifter. The player doesn't have to look
        // for him.
        Assert.Equal(scene.World.Find(lifter)!.PlaceWithBars, scene.Panel.Find("enemy"));
        player.Picture("tip crate", after: .5f);
        foreach (var enemy in enemies)
        {
            player.PointAt(scene.PlaceOf(enemy));
            player.Wait(.5f);
            // Colours are written into the text as markup, which is stripped before the search.
            // Single also fails if a second sign with these words has appeared.
            var sign = player.Widgets().OfType<TextView>().Single(static text => TextMarkup.Strip(text.Text).Contains("ALL HP", StringComparison.Ordinal)).Place();
            // The nearest head tells whose sign it is, and it has to stay the same fighter for all
            // enemies under the mouse.
            Assert.Equal(victim, scene.Battle.player1.fighterList.MinBy(one => Math.Abs(scene.World.Find(one)!.Head.X - sign.Center.X)));
        }
    }, level: 1, wave: 2);

    /// <summary>
    /// The loss is explained by the blow that led to it. The test lets the blow land unanswered,
    /// ends the battle, and reads the cause that the result keeps.
    /// </summary>
    [Fact]
    public void After_a_heavy_blow_the_player_reads_what_would_have_helped() => screen.Fight("STG001_7", (player, scene) =>
    {
        var (battle, order, lifter) = (scene.Battle, scene.Battle.fighterAttackQueueList, scene.Battle.player2.fighterList[1]);
        // Everyone but the present fighter loses his turn, so nobody can interfere before the
        // lifter strikes.
        order.RemoveAll(one => one != battle.GetNowTurnFighter());
        order.Add(lifter);
        lifter.TakeAimAt(battle.player1.fighterList[0]);
        player.Press(Keys.A);
        // The blow comes at the end of the first round, so it has landed once the second one
        // begins.
        player.WaitFor(() => battle.round > 1);
        // The defeat is declared directly, because one heavy blow doesn't end the battle by
        // itself.
        battle.Defeat();
        player.WaitFor(() => player.Game.LastBattle is not null);
        Assert.Equal("Big Thug's beer barrel took all HP. Any heal, shield or debuff helps", TextMarkup.Strip(player.Game.LastBattle!.Cause));
    });

    /// <summary>The chosen skill saves a team-mate, and the full spirit burns out when this round ends.</summary>
    [Theory]
    [InlineData("STG001_2")]
    [InlineData("STG001_5")]
    public void No_other_advice_leads_away_from_a_rescue(string stage) => screen.Fight(stage, player =>
    {
        // Two pieces of advice compete here: to stop the enemy, and to spend the full spirit
        // before it is lost. The setup makes both true at once, and the rescue has to win.
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.Duelist);
        var (fighter, enemies, order) = (scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList, scene.Battle.fighterAttackQueueList);
        var striker = enemies[0];
        order.RemoveAll(one => one != fighter);
        order.Add(striker);
        // Only the enemy who strikes has 1 HP, and none can dodge or stand up again, so one sure
        // blow at him is the rescue.
        foreach (var enemy in enemies) (enemy.maxHP, enemy.HP, enemy.dodge, enemy.hasLastStand) = (500, enemy == striker ? 1 : 500, -1000, false);
        foreach (var mate in scene.Battle.player1.fighterList) mate.HP = 1;
        fighter.IncreaseFS(fighter.maxSP);
        // At level 1 the ultimate can't be used, which leaves the cards as the only way to spend
        // the spirit.
        fighter.level = 1;
        // Cards that do 1 or 2 damage are a poor use of the turn compared with the rescue.
        foreach (var card in fighter.cardSkillList) (card.minDamage, card.maxDamage) = (1, 2);
        fighter.AddPassiveBuff(PassiveBuff.PassiveBuffType.Rage, 1, 20);
        scene.AskAgain(fighter);
        player.WaitFor(() => player.Sees("and costs a star."));
        player.Press(Keys.Q);
        player.Picture("tip saves " + stage, after: .5f);
        Assert.True(player.Sees(" to save "));
    }, wave: 99);

    /// <summary>
    /// Full spirit is about to burn out, and the panel picks what uses it best: the ultimate if the
    /// level allows it, otherwise a card, otherwise nothing that costs spirit.
    /// </summary>
    [Fact]
    public void In_the_last_turn_of_full_spirit_Space_uses_the_ultimate_before_a_card() => screen.Fight("STG001_1", player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.AllRounder);
        var fighter = scene.Battle.GetNowTurnFighter()!;
        fighter.level = Fighter.HighestLevel;
        foreach (var other in scene.Battle.player2.fighterList) (other.maxHP, other.HP) = (500, 500);
        fighter.IncreaseFS(fighter.maxSP);
        // An older rage could last longer, so the list is emptied and the new one with a single
        // turn decides.
        fighter.passiveBuffList.Clear();
        fighter.AddPassiveBuff(PassiveBuff.PassiveBuffType.Rage, 1, 20);
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        // Both parts count: the ultimate is chosen in advance, and the player is told that it has
        // to be now.
        Assert.Equal((fighter.ultimateSkill, true), (scene.Panel.Chosen, player.Sees("USE NOW")));
        fighter.Look.Refresh();
        player.Picture("tip spends", after: .5f);
        // This level is too low for the ultimate, so the choice has to fall back on a card.
        fighter.level = 1;
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        Assert.Contains(scene.Panel.Chosen!, fighter.cardSkillList);
        player.Picture("tip spends a card", after: .5f);
        // Where nothing can use it, nothing asks for that.
        fighter.level = 1;
        // Four times "x" means that a card works from no place.
        foreach (var card in fighter.cardSkillList) card.positionCanUseSkill = "xxxx";
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        // Either nothing is chosen, or something that costs no spirit. The first gives null, which
        // counts as 0 here.
        Assert.Equal(0, scene.Panel.Chosen?.magnitue4 ?? 0);
        fighter.Look.Refresh();
        player.Picture("tip cannot spend", after: .5f);
        fighter.level = Fighter.HighestLevel;
        // An enemy in last stand falls to any blow, but that can wait, even for an ultimate that only makes the fighter stronger.
        var enemy = scene.Battle.player2.fighterList[0];
        (enemy.lastStand, enemy.HP) = (true, 1);
        // This ultimate strikes nobody. It still has to come before an easy knock-out, because the
        // enemy will be there next turn and the spirit won't.
        fighter.ultimateSkill = GameContent.BuiltIn.GetSkill("SKI_BRL_001_ULT")!.Clone();
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        Assert.Equal((fighter.ultimateSkill, true), (scene.Panel.Chosen, player.Sees("USE NOW")));
    });

    /// <summary>
    /// The hint is for a player who aims at somebody else while an enemy provokes. It would be of
    /// no use while the provoker himself is the target.
    /// </summary>
    [Fact]
    public void A_hint_names_an_enemy_who_provokes() => screen.Fight("STG001_1", player =>
    {
        var scene = Begin(player);
        var enemy = scene.Battle.player2.fighterList[0];
        player.Press(Keys.Q);
        Assert.False(player.Sees("draw the attack"));
        enemy.AddBuff(Buff.BuffType.Provoked, 3, enemy.ID);
        // Going to another skill and back makes the panel judge the first one again, now with the
        // buff in place.
        player.Press(Keys.W);
        player.Press(Keys.Q);
        // The first enemy is still the target, and he is the one who provokes, so nothing can be
        // drawn away.
        Assert.False(player.Sees("draw the attack"));
        // One step to the right puts the aim on another enemy, and now the hint has to appear.
        player.Press(Keys.Right);
        Assert.True(player.Sees($"{enemy.fighterName} provokes you and may draw the attack."));
        // With this reach the hint has to appear as soon as the skill is chosen, without a step to
        // another enemy.
        scene.Battle.GetNowTurnFighter()!.skillList[0].positionSkillTarget = "cccc";
        player.Press(Keys.W);
        player.Press(Keys.Q);
        Assert.True(player.Sees($"{enemy.fighterName} provokes you and may draw the attack."));
    });

    /// <summary>Half of the blows on a guarded enemy hit the guard instead, so none of them is promised to be a knock-out.</summary>
    [Fact]
    public void A_guard_is_named_before_a_blow_and_spoils_the_promise_of_a_knock_out() => screen.Fight("STG001_3", player =>
    {
        // The same skill is judged twice, before and after a guard covers the weak enemy. After
        // that, a member of the player's own team gets a guard as well.
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.Bodyguard);
        var (own, enemies, fighter) = (scene.Battle.player1, scene.Battle.player2.fighterList, scene.Battle.GetNowTurnFighter()!);
        foreach (var skill in fighter.skillList) (skill.positionCanUseSkill, skill.positionSkillTarget) = ("oooo", "oooo");
        // Nobody may be left standing by a last stand, or the weak enemy wouldn't fall even
        // without a guard.
        foreach (var enemy in enemies) (enemy.maxHP, enemy.HP, enemy.hasLastStand) = (300, 300, false);
        var (weak, guard, victim) = (enemies[1], enemies[0], own.fighterList.Find(mate => mate != fighter)!);
        // With 1 HP he is the obvious target, which the first check confirms before the guard
        // changes the picture.
        weak.HP = 1;
        // The enemy strikes the fighter in front.
        foreach (var skill in guard.skillList) (skill.positionSkillTarget, skill.useOnSide) = ("oxxx", SkillCore.SideName.Enemy);
        while (victim.positionInTeam != 0) victim.Swap(own.fighterList[own.fighterList.IndexOf(victim) - 1]);
        (victim.HP, victim.hasLastStand) = (2, true);
        scene.Battle.fighterAttackQueueList.RemoveAll(one => one != fighter);
        // The guard is also the one who strikes next, so his blow at the front has a victim for
        // the second half.
        scene.Battle.fighterAttackQueueList.Add(guard);
        Open();
        player.Press(Keys.Q);
        // This is the comparison: without a guard, the sure knock-out is marked.
        Assert.Equal(scene.World.Find(weak)!.PlaceWithBars, scene.Panel.Find("enemy"));
        // The last argument names the one who guards, and the text below finds his name through
        // it.
        weak.AddBuff(Buff.BuffType.Guarded, 1, guard.ID);
        weak.Look.Refresh();
        Open();
        player.Press(Keys.Q);
        // The weak enemy may no longer be the target by himself, so the mouse has to aim at him
        // for the text about the guard.
        player.PointAt(scene.PlaceOf(weak));
        player.Wait(.5f);
        player.Picture("tip guarded enemy");
        Assert.True(player.Sees($"{scene.World.NameOf(guard)} may take it: 50%."));

        // The same for the player's own team.
        victim.AddBuff(Buff.BuffType.Guarded, 1, fighter.ID);
        victim.Look.Refresh();
        Open();
        player.Wait(.5f);
        player.Picture("tip guarded");
        Assert.True(player.Sees("50%"));

        // The battle was changed directly, so the panel has to judge again, and the signs get half
        // a second to follow.
        void Open()
        {
            scene.AskAgain(fighter);
            player.Wait(.5f);
        }
    });

    /// <summary>
    /// A mark is worth something only if the caller can act on it. The stun takes the caller out,
    /// so the mark may no longer be advised.
    /// </summary>
    [Fact]
    public void No_enemy_is_marked_for_a_stunned_caller_and_a_resistant_one_is_named() => screen.Fight("STG001_1", player =>
    {
        var scene = Begin(player);
        // No fighter is stunned here before the first turn.
        player.PassUntil(scene, Fighter.Class.AllRounder);
        // Two passes in a row make sure that the trickster has the turn and that the one who calls
        // has already had his.
        player.PassUntil(scene, Fighter.Class.Trickster);
        var (team, enemies) = (scene.Battle.player1, scene.Battle.player2.fighterList);
        var (fighter, caller) = (scene.Battle.GetNowTurnFighter()!, team.fighterList.Find(static mate => mate.characterType == Fighter.Class.AllRounder)!);
        // With 60 spirit the caller can afford the combination, so only the stun can rule it out
        // later.
        caller.IncreaseFS(60);
        foreach (var enemy in enemies) (enemy.maxHP, enemy.HP) = (500, 500);
        // No team-mate joins a combination against an enemy who is only stunned.
        enemies[0].AddBuff(Buff.BuffType.Stunned, 1, fighter.ID);
        // The stun was given by the fighter himself, and still it doesn't count as a mark.
        Assert.True(enemies[0].IsHasBuff(Buff.BuffType.Stunned) && !Combination.IsMark(enemies[0], Buff.BuffType.Stunned));
        // The caller is found while he can act. Without this, the null after his stun would prove
        // little.
        Assert.Equal(caller, Combination.FindMark(fighter)?.Mate);
        caller.AddBuff(Buff.BuffType.Stunned, 1, "");
        Assert.Null(Combination.FindMark(fighter));

        // All enemies get the resistance, so it doesn't matter whom the skill takes as its target.
        foreach (var enemy in enemies) enemy.AddBuff(Buff.BuffType.ResUp, 2, enemy.ID);
        player.Wait(.5f);
        player.Click("Show Time!");
        // The raised resistance has to show up as a low chance before the player spends the turn.
        Assert.True(player.Sees("Works: 25%."));
        player.Picture("tip resists");
    });

    /// <summary>
    /// An item that is worn on a skill adds an effect of its own. The card has to announce it with
    /// its chance, and the body that was struck has to carry its name.
    /// </summary>
    [Fact]
    public void A_card_says_what_the_thing_on_it_does_and_the_victim_what_has_struck_it() => screen.Fight("STG001_1", player =>
    {
        const int bat = 20025;
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.Duelist);
        var fighter = scene.Battle.GetNowTurnFighter()!;
        var blow = fighter.skillList.Find(static skill => skill.DealsDamage)!;
        // Skills have their slots behind the first one, in the order of the fighter's skills: for
        // the second skill, the index is 1 and the item goes to FirstSkillSlot + 1.
        fighter.fighter!.SetEquipment(Fighter.FirstSkillSlot + fighter.fighter.skills!.FindIndex(own => own.skill_code == blow.ID), MasterItemData.Find(bat)!);
        // The stun for one turn is built by hand, so the test doesn't depend on the effects that
        // the item list gives the bat.
        var stun = new Effect
        {
            conditionType = Effect.ConditionType.ATK_ENEMY_HIT,
            effectType = Effect.EffectType.ADD_BUFF,
            buffType1 = Buff.BuffType.Stunned,
            target = Buff.BuffTargetType.Enemy,
            turn = 1,
        };
        // Effects are kept by the ID of the skill and then by event, so this stun belongs to this
        // one blow.
        fighter.equipmentEffect = new() { [blow.ID] = new() { effectList = new() { [EventType.SELF_TURN] = [stun] } } };
        // The enemy has to survive the blow, or there would be nobody left to be stunned and to
        // carry the words.
        foreach (var enemy in scene.Battle.player2.fighterList) (enemy.maxHP, enemy.HP) = (500, 500);
        (blow.accuracy, blow.positionCanUseSkill, blow.positionSkillTarget) = (300, "oooo", "oooo");
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        player.Click(blow.name);
        player.WaitFor(() => player.Sees("Baseball Bat: 15% ") && player.Sees("Stunned"));
        player.Picture("tip bat", after: .5f);
        player.Press(Keys.Space);
        // The words have to be on an enemy. A sign over one of the player's own team wouldn't
        // count.
        player.WaitFor(() => scene.World.Bodies.Any(body => !scene.World.IsOwn(body.Fighter) && body.Words.Contains("Baseball Bat")));
        player.Picture("tip bat strikes", after: .2f);
    });

    /// <summary>The stone heals with critical blows, and the player shouldn't know before the blow lands that it will be one.</summary>
    [Fact]
    public void A_stone_is_named_only_when_the_blow_that_wakes_it_has_landed() => screen.Fight("STG001_1", player =>
    {
        const int bloodyStone = 10011;
        // The blow is made sure to hit and to be critical, because only that wakes the stone. Its
        // name must wait until the blow has landed, or it would give the result away.
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.Duelist);
        var fighter = scene.Battle.GetNowTurnFighter()!;
        var blow = fighter.skillList.Find(static skill => skill.DealsDamage)!;
        // Slot 0 isn't tied to one skill, unlike the slot of the bat in the test before.
        fighter.fighter!.SetEquipment(0, MasterItemData.Find(bloodyStone)!);
        // Putting the stone on changes the equipment only. The effects that the battle uses have
        // to be worked out again from it.
        fighter.equipmentEffect = fighter.fighter.GetEquipmentEffect(player.Game.Content);
        (blow.accuracy, blow.criticalChance, blow.positionCanUseSkill, blow.positionSkillTarget) = (300, 300, "oooo", "oooo");
        // At full HP the stone would have nothing to heal, and its name might not be shown.
        fighter.HP /= 2;
        foreach (var enemy in scene.Battle.player2.fighterList) (enemy.maxHP, enemy.HP) = (500, 500);
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        player.Click(blow.name);
        player.Press(Keys.Space);
        player.WaitFor(() => scene.World.Find(fighter)!.Words.Contains("Bloody Stone"));
        // Nothing is left until the landing at the moment when the name appears, so it wasn't
        // shown too early.
        Assert.Equal(0, scene.World.UntilLanding);
    });

    /// <summary>
    /// The panel announces a combination that can be called right away, reminds the player of it
    /// beside a weaker choice, and keeps quiet where it would waste spirit.
    /// </summary>
    [Fact]
    public void The_panel_says_when_a_team_combination_is_possible() => screen.Fight("STG001_1", (player, scene) =>
    {
        // This setting says that the cards have been explained, so that explanation doesn't stand
        // where the announcement is expected.
        player.Game.Settings.SetInt(SavedKeys.CardsExplained(player.Game.Session), 1);
        player.PassUntil(scene, Fighter.Class.AllRounder);
        var caller = scene.Battle.GetNowTurnFighter()!;
        caller.IncreaseFS(60);
        // At 500 HP no free blow fells an enemy, so the combination is worth its price.
        foreach (var enemy in scene.Battle.player2.fighterList) (enemy.maxHP, enemy.HP) = (500, 500);
        // The mark comes from a team-mate and not from the caller, since it is the others who join
        // in.
        scene.Battle.player2.fighterList[0].AddBuff(Buff.BuffType.Weakened, 3, scene.Battle.player1.fighterList.Find(mate => mate != caller)!.ID);
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, caller);
        player.Picture("tip call", after: 1);
        Assert.True(player.Sees("NOW: TEAM COMBINATION!"));
        Assert.False(player.Sees("MARKED:"));
        Assert.True(player.Sees("Everyone who marked it joins in."));
        // Beside another blow, the player reads what would be better.
        player.Press(Keys.Q);
        Assert.True(player.Sees("Team Combination is ready. Press T."));
        // Where a free blow takes the last HP, spirit would be wasted.
        (scene.Battle.player2.fighterList[0].HP, scene.World.Explanations) = (1, null);
        // The first enemy now has 1 HP, so a blow that costs nothing does the same as the
        // combination.
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, caller);
        Assert.False(player.Sees("NOW: TEAM COMBINATION!"));
    });

    /// <summary>
    /// The same wrong place is told in a stage of the first district and kept quiet in one of the
    /// second, where the player should know it.
    /// </summary>
    [Theory]
    [InlineData("STG001_3", true)]
    [InlineData("STG002_1", false)]
    public void In_the_first_district_the_panel_names_the_best_places_of_a_misplaced_fighter(string stage, bool isTold) => screen.Fight(stage, (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        // The fighter begins in a good place, so the hint has to be missing before the swap.
        Assert.False(player.Sees("fights best in place"));
        // The mate is picked by his place: it has to be one where this fighter counts as
        // misplaced.
        fighter.Swap(fighter.player.fighterList.Find(mate => fighter.fighter!.IsMisplacedAt(mate.positionInTeam))!);
        scene.AskAgain(fighter);
        player.Wait(1);
        Assert.Equal(isTold, player.Sees("fights best in place"));
    });

    /// <summary>
    /// A blow on a marked enemy could use up the mark that the team needs. The cases compare how
    /// long the mark lasts with how tempting another enemy is.
    /// </summary>
    [Fact]
    public void The_first_target_isnt_an_enemy_who_is_marked_for_a_team_combination() => screen.Fight("STG001_2", player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.Trickster);
        var (own, fighter, enemies) = (scene.Battle.player1, scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList);
        own.fighterList.Find(static mate => mate.characterType == Fighter.Class.AllRounder)!.IncreaseFS(60);
        // Without enemies in the queue, no coming blow can influence the choice of the target.
        scene.Battle.fighterAttackQueueList.RemoveAll(static other => other.side == 2);
        foreach (var skill in fighter.skillList) (skill.positionCanUseSkill, skill.positionSkillTarget) = ("oooo", "oooo");
        // The values are the HP of the third enemy, the turns of the mark on the first, the
        // expected target, and whether a warning has to appear at the marked one. With (500, 1, 1,
        // true) the mark would be used up, so the second enemy is taken. With 2 turns it survives
        // a blow, and the first enemy stays the target.
        foreach (var (health, marks, aimed, warns) in ((int, int, int, bool)[])
        [
            (500, 0, 0, false),
            (1, 0, 2, false),
            (500, 1, 1, true),
            (500, 2, 0, false),
            (1, 1, 2, true),
        ])
        {
            foreach (var enemy in enemies) (enemy.maxHP, enemy.HP, enemy.hasLastStand) = (500, 500, false);
            enemies[2].HP = health;
            // The mark of the previous case would otherwise still be there and add to the new one.
            enemies[0].buffList.Clear();
            if (marks > 0) enemies[0].AddBuff(Buff.BuffType.Weakened, marks, fighter.ID);
            scene.AskAgain(fighter);
            player.WaitFor(() => scene.Panel.Find("enemy") is not null);
            var which = $"{health} HP, {marks} marks";
            Assert.True(scene.World.Find(enemies[aimed])!.PlaceWithBars == scene.Panel.Find("enemy"), which);
            // The warning is shown beside the marked enemy, so the aim is moved there first. Three
            // steps are enough to pass all others in a row of four.
            for (var step = 0; step < 3 && scene.Panel.Find("enemy") != scene.World.Find(enemies[0])!.PlaceWithBars; step++) player.Press(Keys.Right);
            player.Wait(.1f);
            // The description of the case is given as the message, because the loop would
            // otherwise not tell which one has failed.
            Assert.True(warns == player.Sees("This uses up the mark for "), which);
        }
    });

    /// <summary>
    /// In the last wave the leader matters more than an easy knock-out. That has to hold for a
    /// combination and for a plain blow that can finish him.
    /// </summary>
    [Theory]
    [InlineData("STG001_2")]
    [InlineData("STG001_3")]
    public void A_leader_is_the_first_target_of_a_team_combination_and_of_the_last_blow(string stage) => screen.Fight(stage, player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.AllRounder);
        var (own, fighter, enemies) = (scene.Battle.player1, scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList);
        fighter.IncreaseFS(60);
        foreach (var skill in fighter.skillList) (skill.positionCanUseSkill, skill.positionSkillTarget) = ("oooo", "oooo");
        // The last enemy is the leader of the last wave.
        scene.Battle.wave = scene.Battle.currentStage!.eventBlockList.Count;
        var leader = enemies[^1];
        // The enemy takes over the ID that Cast finds for the leader of this stage, so the panel
        // recognises him whoever he was before.
        leader.characterData.monsterID = Cast.FindLeader(scene.Battle.currentStage)!;
        scene.Battle.fighterAttackQueueList.RemoveAll(static other => other.side == 2);
        // A case is the key, the HP of the leader and his last stand: a combination against 200
        // HP, then a plain blow against 1 HP, with the last stand and without it.
        foreach (var (key, health, stands) in ((Keys, int, bool)[])[(Keys.T, 200, false), (Keys.Q, 1, true), (Keys.Q, 1, false)])
        {
            foreach (var enemy in enemies)
            {
                (enemy.maxHP, enemy.HP) = (500, 300);
                // All enemies are marked, so the mark can't be the reason to prefer the leader.
                enemy.AddBuff(Buff.BuffType.Weakened, 3, own.fighterList.Find(mate => mate != fighter)!.ID);
            }
            // The first enemy is a lure: he would fall to one blow and stands nearer than the
            // leader.
            enemies[0].HP = 1;
            (leader.HP, leader.lastStand, leader.hasLastStand) = (health, stands, stands);
            scene.AskAgain(fighter);
            player.WaitFor(() => scene.Panel.Find("enemy") is not null);
            player.Press(key);
            Assert.True(scene.World.Find(leader)!.PlaceWithBars == scene.Panel.Find("enemy"), $"{key}, {health} HP");
        }
    });

    /// <summary>
    /// Spirit that nothing can spend burns out. The player would take that for a mistake of his
    /// own, so the panel gives the reason and the level that changes it.
    /// </summary>
    [Fact]
    public void A_fighter_without_a_use_for_spirit_is_told_why_it_burns_out() => screen.Fight("STG001_1", (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        fighter.level = 1;
        // Cards without a cost can't use up spirit, and the low level rules out the ultimate, so
        // nothing is left to spend it on.
        foreach (var card in fighter.cardSkillList) card.magnitue4 = 0;
        fighter.IncreaseFS(fighter.maxSP);
        // The rage is what makes the full spirit burn out, and here it begins without waiting for
        // the battle to start it.
        fighter.EnterRagingMode();
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        player.WaitFor(() => player.Sees("FULL SPIRIT:"));
        player.Picture("tip no use for spirit", after: .3f);
        Assert.True(player.Sees("Only the ultimate could spend it, from level 6."));
    });

    /// <summary>
    /// The explanation belongs to the fighter who is full. While someone else has the turn it would
    /// only distract, so it has to wait.
    /// </summary>
    [Fact]
    public void A_full_spirit_is_explained_in_the_turn_of_its_fighter() => screen.Fight("STG001_2", (player, scene) =>
    {
        player.PassUntil(scene, Fighter.Class.Trickster);
        var duelist = scene.Battle.player1.fighterList.Find(static mate => mate.characterType == Fighter.Class.Duelist)!;
        duelist.IncreaseFS(duelist.maxSP);
        scene.AskAgain(scene.Battle.GetNowTurnFighter()!);
        player.Wait(1);
        // The duelist is already full at this moment, and the panel has been asked again, so only
        // the wrong turn keeps the text away.
        Assert.False(player.Sees("FULL SPIRIT:"));
        player.PassUntil(scene, Fighter.Class.Duelist);
        player.WaitFor(() => player.Sees($"FULL SPIRIT: {duelist.fighterName}"));
    });

    /// <summary>
    /// A refused skill names the team-mate whose place would make it work. A click on that mate
    /// then carries out the swap, with no need to choose the move first.
    /// </summary>
    [Fact]
    public void One_click_changes_places_with_the_team_mate_that_a_refusal_names() => screen.Fight("STG001_2", player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.AllRounder);
        var (own, fighter) = (scene.Battle.player1, scene.Battle.GetNowTurnFighter()!);
        // Rampage doesn't work from the front.
        fighter.Swap(own.fighterList[0]);
        scene.Panel.OpenPanelSkillAttack(own, fighter);
        player.Wait(.5f);
        // A click on a team-mate would help that one now.
        player.Press(Keys.E);
        // The skill that doesn't work from the front is chosen last, so the refusal is what the
        // click answers.
        player.Press(Keys.Q);
        // The mate in the second place is the nearest one from whose place the skill works.
        var mate = own.fighterList.Find(static one => one.positionInTeam == 1)!;
        Assert.True(player.Sees($"swap places with {mate.fighterName}"));
        player.Picture("tip swap", after: .5f);
        player.Click(scene.PlaceOf(mate));
        // Both places are compared together, so the check passes only when the two have really
        // changed places.
        player.WaitFor(() => (fighter.positionInTeam, mate.positionInTeam) == (1, 0));
    });

    /// <summary>
    /// Follows a combination from the first hint over the mark to the call and its praise. The tips
    /// have to appear in that order, and Space must not spoil the mark on the way.
    /// </summary>
    [Fact]
    public void Tips_lead_to_a_team_combination_that_the_result_names() => screen.Fight("STG001_1", player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.Trickster);
        var caller = scene.Battle.player1.fighterList.Find(static fighter => fighter.characterType == Fighter.Class.AllRounder)!;
        caller.IncreaseFS(60);
        foreach (var enemy in scene.Battle.player2.fighterList) (enemy.maxHP, enemy.HP) = (500, 500);
        var toughest = scene.Battle.player2.fighterList[^1];
        // With the most HP of all, this enemy is the one whom the mark is expected to hit.
        toughest.HP = toughest.maxHP = 600;
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, scene.Battle.GetNowTurnFighter()!);
        Assert.True(player.Sees($"Show Time! marks an enemy for {caller.fighterName}'s Team Combination!"));
        player.Picture("tip mark", after: .5f);
        // Space alone doesn't follow it.
        Assert.NotEqual("Show Time!", scene.Panel.Chosen?.name);
        player.Click("Show Time!");
        player.Press(Keys.Space);
        player.WaitFor(() => !scene.Panel.IsOpen);
        Assert.True(toughest.IsHasBuff(Buff.BuffType.Weakened));
        var (hasAnswered, isNamed) = (false, false);
        // The answer of the caller and the sign on the enemy are short and needn't come together,
        // so both are collected over two seconds in steps of .1.
        for (var time = 0f; time < 2; time += .1f, player.Wait(.1f))
        {
            hasAnswered |= scene.World.Find(caller)!.IsSpeaking;
            // The tips speak of marks, and the sign has another name.
            isNamed |= scene.World.Find(toughest)!.Words.Any(static text => text.EndsWith("Weakened (marked)", StringComparison.Ordinal));
        }
        Assert.True(hasAnswered && isNamed);
        // Until then, Space spares the marked enemy.
        for (player.AwaitChoice(); scene.Battle.GetNowTurnFighter() != caller; player.AwaitChoice())
        {
            player.Press(Keys.Space);
            player.WaitFor(() => !scene.Panel.IsOpen);
        }
        // The blows that led here were ordinary ones, so the list of clever turns is still empty
        // before the call.
        Assert.Empty(scene.Panel.CleverTurns);
        Assert.True(player.Sees("NOW: TEAM COMBINATION!"));
        // T chooses the combination, and Space confirms it.
        player.Press(Keys.T);
        player.Press(Keys.Space);
        player.WaitFor(() => player.Sees("CLEVER: ALL TOGETHER!"));
        // The blows of both are added up.
        player.WaitFor(() => player.Sees($"{toughest.maxHP - toughest.HP} TOTAL"));
        // The clever turn is counted once, although several fighters took part in it.
        Assert.Equal(["1 team combination"], scene.Panel.CleverTurns.Select(static turn => turn.Words));
        // Cards aren't explained any more after that.
        Assert.Equal(1, player.Game.Settings.GetInt(SavedKeys.CardsExplained(player.Game.Session)));
    });

    /// <summary>
    /// Stopping a coming blow is praised only when the player has aimed at the enemy himself. In
    /// the second case praised is empty, so Space alone may leave no clever turn behind.
    /// </summary>
    [Theory]
    [InlineData(true, "1 blow stopped")]
    [InlineData(false)]
    public void Stopping_a_blow_is_left_to_the_player_and_praised(bool aims, params string[] praised) => screen.Fight("STG001_1", player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.Duelist);
        var fighter = scene.Battle.GetNowTurnFighter()!;
        // An accuracy of 1000 keeps a miss from deciding whether the blow is stopped.
        foreach (var skill in fighter.skillList) (skill.accuracy, skill.positionCanUseSkill) = (1000, "oooo");
        // If no enemy has a turn left in this round, the first one is taken and added below,
        // because a blow can only be stopped if it is still to come.
        var striker = scene.Battle.fighterAttackQueueList.Find(enemy => enemy.side != fighter.side) ?? scene.Battle.player2.fighterList[0];
        if (!scene.Battle.fighterAttackQueueList.Contains(striker)) scene.Battle.fighterAttackQueueList.Add(striker);
        foreach (var enemy in scene.Battle.player2.fighterList) (enemy.maxHP, enemy.HP, enemy.dodge, enemy.hasLastStand) = (500, 1, 0, false);
        // Space strikes the first enemy. Where only the striker falls, it would be that one.
        if (striker.positionInTeam == 0) striker.Swap(scene.Battle.player2.fighterList.Find(enemy => enemy != striker)!);
        scene.AskAgain(fighter);
        // The panel doesn't point at the enemy who strikes, so the player's own aim is what earns
        // the praise.
        Assert.NotEqual(scene.World.Find(striker)!.PlaceWithBars, scene.Panel.Find("enemy"));
        player.Wait(1);
        // Where nobody aims, the loop doesn't run at all. Otherwise it takes up to three steps to
        // get to the enemy who strikes.
        for (var step = 0; aims && step < 3 && scene.World.Find(striker)!.PlaceWithBars != scene.Panel.Find("enemy"); step++) player.Press(Keys.Right);
        player.Press(Keys.Space);
        player.WaitFor(() => !scene.Panel.IsOpen);
        // This check only applies to the case with an aim. In the other one, another enemy was
        // hit.
        Assert.True(!aims || striker.HP < 1);
        Assert.Equal(praised, scene.Panel.CleverTurns.Select(static turn => turn.Words));
    });

    /// <summary>
    /// The enemies miss in both cases. Only if the player's own skill has blinded them does a miss
    /// count as his doing.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_blow_that_misses_is_the_players_merit_if_he_has_blinded_the_enemy(bool blinds) => screen.Fight("STG001_1", player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.AllRounder);
        // The skill doesn't blind all enemies, and not all blinded ones miss.
        foreach (var enemy in scene.Battle.player2.fighterList) enemy.AddBuff(Buff.BuffType.Blinded, 1, enemy.ID);
        // With this dodge all blows at the team miss, so the two cases differ only by who has
        // blinded the enemies.
        foreach (var own in scene.Battle.player1.fighterList) own.dodge = 1000;
        if (blinds) player.Press(Keys.W);
        // In the second case the turn is given away, and the blindness comes from the enemies
        // themselves.
        player.Press(blinds ? Keys.Space : Keys.A);
        player.WaitFor(() => !scene.Panel.IsOpen);
        // The enemies need their turns before a miss can be counted, so two more rounds go by in
        // which the team does nothing.
        for (var round = scene.Battle.round; scene.Battle.round < round + 2; player.AwaitChoice()) player.Press(Keys.A);
        Assert.Equal(blinds, scene.Panel.CleverTurns.Any(static turn => turn.Words.Contains("forced miss", StringComparison.Ordinal)));
    });

    /// <summary>
    /// First the fighter in front has no free blow, and the panel sends him to another place. Once
    /// he can call a combination, that advice has to give way.
    /// </summary>
    [Fact]
    public void A_fighter_who_can_call_a_team_combination_isnt_sent_to_a_better_place() => screen.Fight("STG001_2", (player, scene) =>
    {
        player.PassUntil(scene, Fighter.Class.AllRounder);
        var (own, fighter) = (scene.Battle.player1, scene.Battle.GetNowTurnFighter()!);
        foreach (var enemy in scene.Battle.player2.fighterList) (enemy.maxHP, enemy.HP) = (500, 500);
        // From the front, this one has no free blow.
        own.SwapFighterToPosition(fighter, 0);
        // The swap ends the turn, so the panel closes, and the test has to wait until this
        // fighter's turn comes again.
        player.WaitFor(() => !scene.Panel.IsOpen);
        player.AwaitChoice();
        player.PassUntil(scene, Fighter.Class.AllRounder);
        // Space does what the line says, though blinding the enemies would work from there.
        Assert.True(player.Sees("Swap places"));

        fighter.IncreaseFS(60);
        // The mark from a team-mate was the last thing missing, after the spirit in the line
        // above.
        scene.Battle.player2.fighterList[0].AddBuff(Buff.BuffType.Weakened, 2, own.fighterList.Find(mate => mate != fighter)!.ID);
        scene.Panel.OpenPanelSkillAttack(own, fighter);
        Assert.True(player.Sees("NOW: TEAM COMBINATION!"));
        Assert.True(scene.Panel.Chosen!.skillProcess.isTeamCombo);
    });

    /// <summary>
    /// A fighter who swaps into a place only to push out another who needs it as much would start
    /// an endless exchange. The panel must then say that nothing works, until a place is free for
    /// him.
    /// </summary>
    [Fact]
    public void Two_fighters_who_need_the_same_places_dont_keep_changing_them() => screen.Fight("STG001_2", player =>
    {
        var scene = Begin(player);
        var (own, fighter) = (scene.Battle.player1, scene.Battle.GetNowTurnFighter()!);
        // Both only fight from the first two places. There stand the other one, and a fighter who can fight anywhere.
        fighter.Swap(own.fighterList[2]);
        var rival = own.fighterList[1];
        foreach (var mate in own.fighterList)
        {
            // Without cards, the skills below are all that a fighter has, and cards that work from
            // elsewhere can't hide the problem.
            mate.cardSkillList.Clear();
            foreach (var skill in mate.skillList) (skill.positionCanUseSkill, skill.magnitue4) = (mate == fighter || mate == rival ? "xxoo" : "oooo", 0);
        }
        scene.Panel.OpenPanelSkillAttack(own, fighter);
        // Neither of the places that the fighter needs can be had without harm to the rival or
        // gain for him, so he is left to decide.
        Assert.True(player.Sees("Nothing works from here: MOVE or PASS."));
        player.Picture("tip no way out", after: .5f);
        // Once there is room, Space leads there.
        rival.Swap(own.fighterList[0]);
        scene.Panel.OpenPanelSkillAttack(own, fighter);
        var place = fighter.positionInTeam;
        player.Press(Keys.Space);
        // One place further forward is where the skills work, and the rival no longer loses
        // anything by it.
        player.WaitFor(() => fighter.positionInTeam == place - 1);
    });

    /// <summary>
    /// A move into a place that is about to be struck by a pushing blow is wasted, since the
    /// fighter would be thrown out of it again. FindSwap has to refuse it, both for this round and
    /// for the next.
    /// </summary>
    [Fact]
    public void No_fighter_is_sent_to_a_place_from_which_a_coming_blow_pushes_it_away() => screen.Fight("STG001_2", player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.AllRounder);
        var (own, fighter) = (scene.Battle.player1, scene.Battle.GetNowTurnFighter()!);
        foreach (var enemy in scene.Battle.player2.fighterList) (enemy.maxHP, enemy.HP) = (500, 500);
        // This one stands in front, and only strikes from the next place.
        fighter.Swap(own.fighterList[0]);
        // In positionCanUseSkill the last letter stands for the front, so "xxox" means the second
        // place only.
        foreach (var skill in fighter.skillList) skill.positionCanUseSkill = "xxox";
        var striker = scene.Battle.player2.fighterList[0];
        scene.Battle.fighterAttackQueueList.RemoveAll(other => other.side != fighter.side);
        scene.Battle.fighterAttackQueueList.Add(striker);
        // A blow at the front, "oxxx", doesn't touch the second place, so the swap is advised. A
        // blow at the second, "xoxx", would push the fighter out of there, so FindSwap returns
        // null.
        foreach (var (reach, comes) in ((string, bool)[])[("oxxx", false), ("xoxx", true)])
        {
            // All skills of the enemy get the same reach and the push, so it doesn't matter which
            // one he would use.
            foreach (var skill in striker.skillList) (skill.positionSkillTarget, skill.useOnSide, skill.Pushes) = (reach, SkillCore.SideName.Enemy, true);
            scene.Panel.OpenPanelSkillAttack(own, fighter);
            Assert.Equal(comes, FirstChoice.FindSwap(own, fighter) is null);
        }
        // Nor if that blow only comes in the next round, or the fighter would go back there again and again.
        scene.Battle.fighterAttackQueueList.Remove(striker);
        Assert.Null(FirstChoice.FindSwap(own, fighter));
        // A player who wants to move all the same has to aim, and is warned.
        player.Press(Keys.S);
        player.WaitFor(() => player.Sees("Whose place?"));
        // Space would confirm a target that is set in advance. None is, so the fighter has to be
        // in his old place.
        player.Press(Keys.Space);
        Assert.Equal(0, fighter.positionInTeam);
    });

    /// <summary>
    /// The item of the fighter can save him, and the texts have to tell three states apart: the
    /// rescue is chosen and still to be confirmed, something else is chosen, and the danger is
    /// over.
    /// </summary>
    [Fact]
    public void A_chosen_rescue_reads_as_still_to_come_and_any_other_choice_as_none() => screen.Fight("STG001_2", player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.Bodyguard);
        var (fighter, boss, order) = (scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList[^1], scene.Battle.fighterAttackQueueList);
        fighter.HP = fighter.maxHP / 2;
        // Relentless rules out the easy way of a debuff, so the rescue has to come from the item.
        boss.AddBuff(Buff.BuffType.Relentless, 2, boss.ID);
        boss.TakeAimAt(fighter);
        boss.Look.Refresh();
        order.RemoveAll(one => one != fighter);
        order.Add(boss);
        scene.AskAgain(fighter);
        var name = scene.World.NameOf(fighter);
        player.Wait(2);
        Assert.True(player.Sees("Relentless "));
        // G chooses the combat item that was handed out before the fight.
        player.Press(Keys.G);
        Assert.True(player.Sees($"Click again, or press SPACE, to save {name}"));
        player.Picture("tip rescue chosen", after: .5f);
        player.Press(Keys.Q);
        // Turning to a blow drops the rescue without a word from the player, so the panel has to
        // say what that means.
        Assert.True(player.Sees($"This doesn't save {name}."));
        player.Picture("tip rescue forgotten", after: .5f);
        player.Press(Keys.G);
        player.Press(Keys.Space);
        // The item doesn't end the turn: the panel is open again for the same fighter, and the
        // flag tells that the item has been used.
        player.WaitFor(() => scene.Panel.IsOpen && fighter.usingCombatItem);
        Assert.Null(Danger.Find(fighter));
        player.Picture("tip rescue done", after: 1);
        player.Press(Keys.Q);
        // The danger is gone, so the same choice as before may no longer bring the warning.
        Assert.False(player.Sees("This doesn't save"));
    }, level: 1, wave: 2, before: static game =>
    {
        // The items have to be in the session before the battle is built, which is why this
        // happens in before and not in the test.
        foreach (var fighter in game.Session.fighters!) fighter.combatItem = new() { item_id = 139, amount = 2 };
    });

    /// <summary>
    /// A button that can't be used has to name what is missing: a mark, another place, or an enemy
    /// who doesn't resist the mark.
    /// </summary>
    [Fact]
    public void A_dark_button_says_what_it_lacks_and_who_has_resisted_a_mark_is_named() => screen.Fight("STG001_1", player =>
    {
        var scene = Begin(player);
        var (own, enemy) = (scene.Battle.player1, scene.Battle.player2.fighterList[0]);
        foreach (var mate in own.fighterList) mate.SP = 60;
        player.PassUntil(scene, Fighter.Class.AllRounder);
        var fighter = scene.Battle.GetNowTurnFighter()!;
        // Rules out just the place where the fighter stands. The letters run from the back to the
        // front, hence 3 - positionInTeam: from place 1, the letter with index 2 becomes "x" and
        // the result is "ooxo".
        fighter.skillList[1].positionCanUseSkill = string.Concat(Enumerable.Range(0, 4).Select(place => place == 3 - fighter.positionInTeam ? 'x' : 'o'));
        scene.AskAgain(fighter);
        player.Wait(1);
        Assert.True(player.Sees("no mark") && player.Sees("from "));
        player.PointAt("Team Combination");
        Assert.True(player.Sees("First let "));
        // With a resistance of 100 the debuff that follows is refused, and the panel remembers who
        // did that.
        enemy.resDebuf = 100;
        enemy.AddBuff(Buff.BuffType.Weakened, 1, fighter.ID);
        player.Picture("tip mark resisted", after: .5f);
        // The mouse has to leave the button and come back, so that its text is told again after
        // the resisted mark.
        player.PointAt(new Point(960, 300));
        player.PointAt("Team Combination");
        Assert.True(player.Sees($"{scene.World.NameOf(enemy)} resisted the mark."));
        player.Picture("tip dark buttons", after: .5f);
    });

    /// <summary>The skill that marks is only named before the first one.</summary>
    [Fact]
    public void A_later_team_combination_is_announced_when_it_only_needs_a_mark() => screen.Fight("STG001_3", player =>
    {
        // Begin isn't used here, so the explanations stay as they are in a normal fight.
        var scene = player.AwaitChoice();
        player.PassUntil(scene, Fighter.Class.Trickster);
        var (fighter, caller) = (scene.Battle.GetNowTurnFighter()!, scene.Battle.player1.fighterList.Find(static one => one.characterType == Fighter.Class.AllRounder)!);
        foreach (var enemy in scene.Battle.player2.fighterList) (enemy.maxHP, enemy.HP) = (500, 500);
        var hint = $"{scene.World.NameOf(caller)}'s Team Combination only needs a mark.";
        // The caller lacks the spirit at this point, so a mark isn't the only thing missing and
        // the hint would be wrong.
        Assert.False(player.Sees(hint));
        caller.IncreaseFS(60);
        scene.AskAgain(fighter);
        player.WaitFor(() => player.Sees(hint));
        player.Picture("tip mark later", after: .5f);
    });

    /// <summary>
    /// Two hints are possible for the same mate: to mark an enemy for him, and to heal him. As long
    /// as he is well the mark is named, and as soon as he is in his last stand the heal comes
    /// first.
    /// </summary>
    [Fact]
    public void Who_has_no_HP_left_is_healed_before_a_combination_is_prepared() => screen.Fight("STG001_1", player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.Trickster);
        var (fighter, mate) = (scene.Battle.GetNowTurnFighter()!, scene.Battle.player1.fighterList.Find(static one => one.characterType == Fighter.Class.AllRounder)!);
        foreach (var enemy in scene.Battle.player2.fighterList) (enemy.maxHP, enemy.HP) = (500, 500);
        scene.Battle.fighterAttackQueueList.RemoveAll(one => one.side != fighter.side);
        // The caller follows in the same round, so a mark set now would still be there for him.
        scene.Battle.fighterAttackQueueList.Add(mate);
        mate.IncreaseFS(60);
        scene.AskAgain(fighter);
        player.Wait(1);
        // This shows that the advice about the mark is really due, before the heal has to replace
        // it.
        Assert.True(player.Sees("marks an enemy for"));
        // Nobody threatens a knock-out, which would be said first.
        foreach (var enemy in scene.Battle.player2.fighterList) enemy.AddBuff(Buff.BuffType.Stunned, 1, "");
        (mate.HP, mate.lastStand) = (1, true);
        // The stuns and the last stand were set directly, so the panel has to judge again.
        scene.AskAgain(fighter);
        player.Wait(1);
        Assert.True(player.Sees($"{scene.World.NameOf(mate)} has no HP left. Cheer Up! heals. Press W."));
        player.Picture("tip heal first");
    });

    /// <summary>
    /// Brings a test to the first choice of the fight. Explanations is set to null so that lessons
    /// for beginners don't take the place of the tips, and this has to wait for the scene, because
    /// the world belongs to it.
    /// </summary>
    static PlayScene Begin(GamePlayer player)
    {
        var scene = player.AwaitChoice();
        scene.World.Explanations = null;
        return scene;
    }
}
