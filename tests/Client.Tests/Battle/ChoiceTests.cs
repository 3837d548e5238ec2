/*
 * Plays battles with simulated keys, clicks and waits, and checks what the panel says, which
 * target it marks and which decisions reach the battle. Each test hands a lambda to screen.Fight
 * and gets the player, who acts and reads the screen, and in many tests the scene with its battle,
 * world and panel. Tests that get only the player wait for the panel themselves, some of them
 * after changing the fighters. Skills, HP and buffs are overwritten to bring about the case in
 * question. Where the player's own decisions are counted, choices with ByScript are left out.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Engine;
using Dorvane.Engine.Input;
using Dorvane.Engine.Theme;
using Dorvane.Engine.Typography;
using Dorvane.Engine.Widgets;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Battle;

/// <summary>How players choose actions, with the mouse and the keyboard.</summary>
[Collection(ScreenCollection.Name)]
public sealed class ChoiceTests(ScreenFixture screen)
{
    [Fact]
    public void A_refused_skill_says_why_and_doesnt_take_the_turn() => screen.Fight("STG001_1", (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        // F asks for the ultimate, which lacks spirit. The skill chosen before stays chosen, so
        // the click on a team-mate below is judged by that skill and refused for a different
        // reason.
        player.Press(Keys.F);
        Assert.True(player.Sees("Not enough fighting spirit"));
        var mate = scene.Battle.player1.fighterList.First(mate => mate != fighter);
        player.Click(scene.PlaceOf(mate));
        Assert.True(player.Sees("is for enemies."));
        // An open panel and the same fighter on turn show together that neither refusal became a
        // decision.
        Assert.Equal((true, fighter), (scene.Panel.IsOpen, scene.Battle.GetNowTurnFighter()));
    });

    [Fact]
    public void The_longest_row_of_numbers_stays_in_its_panel() => screen.Fight("STG001_5", (player, scene) =>
    {
        var (fighter, enemies) = (scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList);
        var skill = fighter.skillList[0];
        (skill.positionSkillTarget, skill.criticalChance, skill.limit) = ("cccc", 30, 3);
        var element = skill.skillProcess.GetElement(fighter);
        // Each element is tried out on the first enemy until the skill's element has an effect on
        // it other than resistance. First throws if none of the five fits. The loop below then
        // gives the element found to all enemies, which also overwrites the trial value.
        var weak = new[] { "WATER", "FIRE", "EARTH", "ELECTRIC", "WIND" }.First(one =>
        {
            enemies[0].characterElement = one;
            return enemies[0].GetElementEffect(element) is not ("" or "RESIST");
        });
        foreach (var enemy in enemies) (enemy.characterElement, enemy.dodge) = (weak, 20);
        // The skill was changed while the panel was already open. Going to another skill and back
        // makes Q a new choice, made after the change.
        player.Press(Keys.W);
        player.Press(Keys.Q);
        player.Wait(.2f);
        player.Picture("longest numbers");
        var row = player.Widgets().OfType<TextView>().Single(static text => text.Text.Contains("hurts"));
        Assert.Matches("hurts.*more.*ALL.*Limit", row.Text);
        // The row stands beside the skill's name, so it may take the panel's width less 30 and
        // less the name. The lower bound of 200 keeps a short row, which would fit anyway, from
        // passing as the longest.
        Assert.InRange(new TextLayout(row.Text, row.Style).Size.X, 200, row.Parent.ContainerBounds.Width - 30 - new TextLayout(skill.name, TextStyles.Body).Size.X);
    });

    /// <summary>The longest texts are those of skills with gear that don't work from the fighter's place.</summary>
    [Fact]
    public void The_longest_texts_of_skills_stay_in_their_panel() => screen.Fight("STG001_5", (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        fighter.fighter!.SetEquipment(Fighter.FirstSkillSlot, new() { item_id = player.Game.Content.Artifacts.MaxBy(static one => one.description.Length)!.id });
        // Entry 0 has to stay, because the loop below overwrites it. Without the other skills, the
        // cards and the ultimate, the skill under test is the only one left in these lists.
        fighter.skillList.RemoveRange(1, fighter.skillList.Count - 1);
        fighter.cardSkillList.Clear();
        fighter.ultimateSkill = null;
        fighter.SP = fighter.maxSP;
        // The strings of places run against positionInTeam: the character at 3 - position stands
        // for the fighter's own place. A fighter at position 1 gets "ooxo", so the skill works
        // from everywhere but there.
        var elsewhere = "oooo".Remove(3 - fighter.positionInTeam, 1).Insert(3 - fighter.positionInTeam, "x");
        // Descriptions are measured after AtLevel(2), so the order goes by the same texts that the
        // panel then shows.
        foreach (var skill in player.Game.Content.Skills.Where(static one => !one.ID.Contains("ENE", StringComparison.Ordinal)).Select(static one => one.AtLevel(2)).OrderByDescending(static one => one.description.Length).Take(40))
        {
            fighter.skillList[0] = skill;
            fighter.fighter.skills![0].skill_code = skill.ID;
            skill.positionCanUseSkill = elsewhere;
            scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
            // Takes the mouse away first, so that the next line is a real movement onto the name,
            // even if it stands where the last skill's name stood.
            player.PointAt(new Point(900, 500));
            player.PointAt(skill.name);
            var text = player.Widgets().OfType<SkillInfo>().Single().Text;
            // The layout gets the text's own width, so its height counts the wrapped lines. The
            // text is also the failure message and shows which description ran over the edge.
            Assert.True(text.Top + new TextLayout(text.Text, text.Style, text.Width!.Value).Size.Y <= text.Parent.ContainerBounds.Height, text.Text);
        }
    });

    [Fact]
    public void The_panel_shows_the_damage_to_the_marked_enemy() => screen.Fight("STG001_1", (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        // Panel.Find("enemy") gives the place of the marked target. An enemy whose PlaceWithBars
        // differs from it is one that isn't marked yet.
        var other = scene.Battle.player2.fighterList.Find(enemy => scene.World.Find(enemy)!.PlaceWithBars != scene.Panel.Find("enemy"))!;
        // The shield has to make this enemy's forecast differ from that of the marked one. With
        // equal numbers the check before the mouse moves would fail, since the panel would show
        // them already.
        other.AddBuff(Buff.BuffType.ShieldEx, 2, other.ID);
        var skill = scene.Panel.Chosen!;
        var (low, high) = skill.skillProcess.Foresee(fighter, other);
        Assert.False(player.Sees($"Deal {low}-{high} DMG"));
        player.PointAt(scene.PlaceOf(other));
        // No other number stands beside it.
        Assert.True(player.Sees($"Deal {low}-{high} DMG") && !player.Sees(SkillWords.Damage(skill, fighter)));
    });

    [Fact]
    public void The_panel_adds_up_the_damage_of_a_group_attack() => screen.Fight("STG001_1", (player, scene) =>
    {
        var (fighter, enemies) = (scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList);
        var skill = fighter.skillList[0];
        (skill.positionCanUseSkill, skill.positionSkillTarget) = ("oooo", "cccc");
        // A shield on one enemy makes the losses unequal, so multiplying one enemy's loss by their
        // number can't give the right sum.
        enemies[1].AddBuff(Buff.BuffType.ShieldEx, 2, enemies[1].ID);
        player.Press(Keys.Q);
        // Low and high ends are added up separately. Forecasts of 3-5, 3-5 and 1-2 would have to
        // appear as "ALL 7-12".
        var losses = enemies.ConvertAll(enemy => skill.skillProcess.Foresee(fighter, enemy));
        Assert.True(player.Sees($"ALL {losses.Sum(loss => loss.Low)}-{losses.Sum(loss => loss.High)}"));
    });

    [Fact]
    public void Enemies_keep_their_places_on_the_screen_between_two_choices() => screen.Fight("STG001_5", (player, scene) =>
    {
        var first = scene.Battle.GetNowTurnFighter();
        var before = FindEnemies();
        // A passes the turn, so the player strikes no enemy between the two measurements.
        player.Press(Keys.A);
        player.WaitFor(() => scene.Panel.IsOpen && scene.Battle.GetNowTurnFighter() != first);
        // Zip pairs the enemies by their order in the list, so both calls must find the same ones.
        // Each pair of feet may differ by up to 4.
        Assert.All(FindEnemies().Zip(before), static places => Assert.InRange(Vector2.Distance(places.First, places.Second), 0, 4));

        List<Vector2> FindEnemies()
        {
            // Waiting lets movements settle, and the drawing gives the bodies their current
            // places. Feet read without it could be out of date.
            player.Wait(1.5f);
            player.Game.Draw();
            return scene.Battle.player2.fighterList.ConvertAll(enemy => scene.World.Find(enemy)!.Feet);
        }
    });

    /// <summary>Crowded waves with alligators, killers, a giant, hammers and capes: every head is visible and can be clicked.</summary>
    [Theory]
    [InlineData("STG005_1")]
    [InlineData("STG007_1")]
    public void All_heads_can_be_clicked_and_all_bars_are_on_the_screen(string stage) => screen.Fight(stage, (player, scene) =>
    {
        player.Wait(1.5f);
        player.Game.Draw();
        // The point is the body's own head. If a neighbour in the crowd took the click there,
        // FighterAt would return that one and the comparison would fail.
        Assert.All(scene.World.Bodies, body => Assert.Equal(body.Fighter, scene.World.FighterAt(body.Head.ToPoint(), [])));
        Assert.All(scene.World.Bodies, static body => Assert.True(Canvas.Bounds.Contains(body.Bars.WholePlace)));
    }, wave: 99);

    [Fact]
    public void All_buff_icons_of_a_fighter_are_visible_above_the_panel() => screen.Fight("STG001_5", (player, scene) =>
    {
        var enemy = scene.Battle.player2.fighterList[0];
        // Only kinds with a glyph can show a sign. Take(11) is an upper limit, and each buff is
        // put on by the enemy itself.
        foreach (var kind in BuffKind.Each.Where(kind => kind.IsPositive && kind.Glyph is not null && kind.Expire != Buff.BuffEvent.None && kind.Type != Buff.BuffType.Guarded).Take(11)) enemy.AddBuff(kind.Type, 2, enemy.ID);
        player.Wait(2);
        player.Game.Draw();
        var signs = new HashSet<Buff>();
        // Feels over the picture from the middle of the screen down to the panel's floor, in steps
        // of 8 across and 4 down. A sign smaller than such a step could slip through. Many points
        // hit the same sign, hence the set.
        for (var y = Canvas.Height / 2; y < scene.Panel.Floor; y += 4)
            for (var x = 0; x < Canvas.Width; x += 8)
                if (scene.World.SignAt(new(x, y)) is (var whose, { } sign) && whose == enemy)
                {
                    signs.Add(sign);
                    // The scan goes on to just above the floor, but a sign may not be hit in the
                    // last rows. With a floor at 500, a hit at 496 fails, because 495 is the
                    // limit.
                    Assert.InRange(y, 0, scene.Panel.Floor - 5);
                }
        // The first argument is the set that has to be contained: each buff on the enemy must have
        // been found as a sign.
        Assert.Superset(enemy.buffList.ToHashSet(), signs);
    });

    [Fact]
    public void A_refusal_disappears_with_the_next_choice() => screen.Fight("STG001_5", player =>
    {
        player.AwaitChoice();
        player.Wait(.5f);
        player.Press(Keys.F);
        Assert.True(player.Sees("Not enough fighting spirit"));
        player.Press(Keys.Q);
        Assert.False(player.Sees("Not enough fighting spirit"));
    });

    /// <param name="key">An ultimate without spirit, an item that heals nobody, or none: then the player clicks on a team-mate.</param>
    [Theory]
    [InlineData(Keys.F, "Not enough fighting spirit")]
    [InlineData(Keys.G, "heals nobody else.")]
    [InlineData(Keys.None, "is for enemies.")]
    public void After_a_refusal_Space_uses_the_skill_chosen_before_however_soon(Keys key, string refusal) => screen.Fight("STG001_5", (player, scene) =>
    {
        player.Wait(1);
        player.Game.Draw();
        if (key != Keys.None) player.Press(key);
        else player.Click(scene.PlaceOf(scene.Battle.player1.fighterList.Find(mate => mate != scene.Battle.GetNowTurnFighter())!));
        // The refused action must not replace Chosen, whose name the hint offers for Space.
        Assert.True(player.Sees(refusal) && player.Sees($"SPACE uses {scene.Panel.Chosen!.name}."));
        player.Press(Keys.Space);
        // Assert.Single fails on no choice as well as on several, and returns the one it finds. So
        // the refusal left no choice behind and Space made exactly one.
        Assert.Equal(SkillDecision.DecisionType.USE_SKILL, Assert.Single(scene.Battle.Choices, static choice => !choice.ByScript).Type);
    }, before: game =>
    {
        // G can only be refused for healing nobody if the fighter carries an item at all, so the
        // session's fighters get one before the battle.
        foreach (var fighter in game.Session.fighters!) fighter.combatItem = new() { item_id = 139, amount = 2 };
    });

    /// <param name="reach">The places that the skill reaches, one by one or together.</param>
    /// <param name="isNamed">The panel says so, because there is nothing to aim at.</param>
    [Theory]
    [InlineData("oxxx", true)]
    [InlineData("ccxx", true)]
    [InlineData("ooxx", false)]
    public void A_second_click_on_a_card_uses_it_on_the_marked_target(string reach, bool isNamed) => screen.Fight("STG001_5", (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        var skill = fighter.skillList.Find(static skill => skill.DealsDamage)!;
        (skill.positionCanUseSkill, skill.positionSkillTarget) = ("oooo", reach);
        // Opens the panel anew, so that it marks a target by the reach just written into the
        // skill.
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        player.Wait(.5f);
        player.Game.Draw();
        var card = scene.Panel.Find("attack")!.Value.Center;
        player.Click(card);
        // The first click only chooses. "oxxx" has one place and "ccxx" strikes its places
        // together, so there is nothing to aim at and the hint appears. "ooxx" leaves a choice
        // between two places and shows none.
        Assert.Equal((true, isNamed), (scene.Panel.IsOpen, player.Sees($"Click {skill.name} again")));
        // Has to be read before the second click, which closes the panel.
        var marked = scene.World.Bodies.Single(body => body.PlaceWithBars == scene.Panel.Find("enemy"));
        player.Click(card);
        Assert.False(scene.Panel.IsOpen);
        // Contains rather than equality, because a group attack has more targets than the marked
        // one.
        Assert.Contains(marked.Fighter.ID, scene.Battle.Choices[^1].Targets);
    });

    [Fact]
    public void Changing_places_and_passing_take_the_turn() => screen.Fight("STG001_1", (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        // The fighter's place is noted before the swap, since positionInTeam changes with it and
        // the partner is later expected there.
        var (partner, place) = (scene.Battle.player1.GetSwapPartners(fighter)[0], fighter.positionInTeam);
        player.Wait(.5f);
        player.Click("MOVE");
        // Pointing at a skill in between changes nothing, and enemies are no valid target for a move.
        player.PointAt(scene.Battle.player1.GetOfferedSkills(fighter)[0].name);
        player.Click(scene.PlaceOf(scene.Battle.player2.fighterList[0]));
        Assert.Equal((place, fighter), (fighter.positionInTeam, scene.Battle.GetNowTurnFighter()));
        player.Click(scene.PlaceOf(partner));
        player.WaitFor(() => scene.Panel.IsOpen && scene.Battle.GetNowTurnFighter() != fighter);
        Assert.Equal(place, partner.positionInTeam);

        var next = scene.Battle.GetNowTurnFighter()!;
        player.Wait(.5f);
        Assert.True(player.Sees("MOVE"));
        // All team-mates are locked, because any of them may be next after PASS. MOVE was visible
        // just before, so its absence afterwards comes from the lock.
        foreach (var mate in scene.Battle.player1.fighterList) mate.AddBuff(Buff.BuffType.Locked, 3, "");
        player.Click("PASS");
        player.WaitFor(() => scene.Panel.IsOpen && scene.Battle.GetNowTurnFighter() != next);
        Assert.False(player.Sees("MOVE"), "who is locked can't go anywhere");
    });

    [Fact]
    public void A_click_on_an_enemy_out_of_reach_turns_to_an_attack_that_gets_there_unless_the_player_has_picked_one() => screen.Fight("STG001_1", (player, scene) =>
    {
        var (fighter, far) = (scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList[^1]);
        // Two attacks that work from everywhere: near reaches only the first place, wide all four.
        // The low damage of 1 to 2 makes wide the weaker one, and near is expected to be chosen at
        // first.
        var (near, wide) = (fighter.skillList[0].Clone(), scene.Battle.player1.fighterList.Find(mate => mate != fighter)!.skillList[0].Clone());
        (near.positionCanUseSkill, near.positionSkillTarget, wide.positionCanUseSkill, wide.positionSkillTarget) = ("oooo", "oxxx", "oooo", "oooo");
        (wide.minDamage, wide.maxDamage) = (1, 2);
        fighter.skillList = [near, wide];
        scene.AskAgain(fighter);
        player.Wait(1);
        // The panel has chosen near by itself. That is why the click on the far enemy may switch
        // to wide.
        Assert.Equal(near, scene.Panel.Chosen);
        // Fighters have their places once they are drawn.
        player.Look();
        player.Click(scene.PlaceOf(far));
        player.Wait(.1f);
        Assert.Equal((true, wide, scene.World.Find(far)!.PlaceWithBars), (scene.Panel.IsOpen, scene.Panel.Chosen, scene.Panel.Find("enemy")));
        // Now near is the player's own pick. The same click as before must keep it and give a
        // reason instead of switching.
        player.Press(Keys.Q);
        player.Click(scene.PlaceOf(far));
        Assert.Equal((near, true), (scene.Panel.Chosen, player.Sees($"{near.name} only reaches the front.")));
    });

    [Fact]
    public void The_keyboard_alone_can_attack_pass_and_switch_to_automatic_play() => screen.Fight("STG001_1", (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        // Must be another skill than skillList[0], or the check of the ID after Space couldn't
        // tell pointing from choosing.
        var other = scene.Battle.player1.GetOfferedSkills(fighter).Last();
        // The keys use the selected skill, wherever the mouse is.
        var about = TextMarkup.Strip(SkillWords.Describe(other, fighter));
        player.Wait(1);
        player.PointAt(other.name);
        Assert.True(player.Sees(about));
        player.Picture("battle keys 1 another skill");
        player.Press(Keys.Space);
        // The mouse still points at the other skill and its description is shown, yet Space has to
        // use the first one.
        Assert.Equal(fighter.skillList[0].ID, Assert.Single(scene.Battle.Choices, static choice => !choice.ByScript).Skill);
        player.WaitFor(() => scene.Panel.IsOpen && scene.Battle.GetNowTurnFighter() != fighter);
        Assert.Contains(scene.Battle.player1.fighterList, mate => mate.SP > 0);

        // The mouse hasn't moved since.
        var next = scene.Battle.GetNowTurnFighter()!;
        player.Wait(1);
        player.Press(Keys.Space);
        player.WaitFor(() => scene.Panel.IsOpen && scene.Battle.GetNowTurnFighter() != next);
        next = scene.Battle.GetNowTurnFighter()!;
        player.Press(Keys.A);
        player.WaitFor(() => scene.Panel.IsOpen && scene.Battle.GetNowTurnFighter() != next);
        // Two turns were played with Space and one with A. A count of 1 shows that A passed and
        // that Space didn't.
        Assert.Equal(1, scene.Battle.Quests.skip_turn_count);

        player.Press(Keys.X);
        player.Press(Keys.Z);
        Assert.Equal((true, true, "TRUE"), (scene.IsFast, scene.Panel.IsAuto, player.Game.Settings.GetString(DV.SavedKeys.AutoBattler(player.Game.Session))));
        // The battle's clock runs at double speed, too.
        var before = scene.Seconds;
        player.Wait(2);
        // Two seconds of waiting have to add 4 to the scene's seconds, give or take .2.
        Assert.Equal(4, scene.Seconds - before, .2f);
        player.EndBattle();
        // The fast mode stays switched on after the battle, but the clock itself is back at normal
        // speed.
        Assert.Equal((true, 1), (scene.IsFast, scene.Clock.Scale));
    });

    [Fact]
    public void A_resting_mouse_chooses_no_skill_for_the_next_fighter() => screen.Fight("STG001_1", (player, scene) =>
    {
        for (var turn = 0; turn < 3; turn++)
        {
            var fighter = scene.Battle.GetNowTurnFighter()!;
            // The panel slides under the mouse while it opens.
            for (var frame = 0; frame < 20; frame++)
            {
                // Twenty steps of .05 make one second. Drawing after each step lets the panel pass
                // under the mouse little by little instead of jumping to its final place.
                player.Wait(.05f);
                player.Game.Draw();
            }
            // Only the first turn uses the mouse, which then rests on the second skill's name. In
            // the next two turns Space alone has to end the turn, which the wait below checks.
            if (turn == 0) player.Click(fighter.skillList[1].name);
            player.Press(Keys.Space);
            player.WaitFor(() => scene.Panel.IsOpen && scene.Battle.GetNowTurnFighter() != fighter);
        }
    });

    [Fact]
    public void Letter_keys_choose_skills_and_arrow_keys_change_the_target() => screen.Fight("STG001_2", (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        var skills = fighter.skillList;
        player.Wait(1);
        // No enemy can be beaten in one blow, so the nearest one is marked first.
        foreach (var enemy in scene.Battle.player2.fighterList) (enemy.maxHP, enemy.HP) = (500, 500);
        foreach (var skill in skills)
            (skill.useOnSide, skill.positionCanUseSkill, skill.positionSkillTarget, skill.magnitue4) = (SkillCore.SideName.Enemy, "oooo", "oooo", 0);
        // Goes backwards and ends with the first skill. If Q came first, it could seem to work
        // only because that skill was already chosen.
        foreach (var (key, skill) in new[] { (Keys.E, skills[2]), (Keys.W, skills[1]), (Keys.Q, skills[0]) })
        {
            player.Press(key);
            Assert.True(player.Sees(TextMarkup.Strip(SkillWords.Describe(skill, fighter))), $"{key} is not for {skill.name}");
        }

        // Asks the panel anew at each call, so the value follows the mark. It throws if nothing is
        // marked.
        int Aimed() => scene.Panel.Find("enemy")!.Value.Center.X;
        var nearest = Aimed();
        player.Press(Keys.Right);
        var next = Aimed();
        player.Press(Keys.Left);
        // Right moves the mark to an enemy further right, and Left brings it back from there.
        Assert.True(nearest < next && Aimed() < next);

        // Another skill keeps the target that the player has chosen.
        (skills[1].minDamage, skills[1].maxDamage) = (0, 0);
        player.Press(Keys.Right);
        player.Press(Keys.W);
        Assert.Equal(next, Aimed());
    });

    [Fact]
    public void A_healing_skill_aims_at_the_fighter_with_the_least_HP() => screen.Fight("STG001_1", player =>
    {
        var scene = player.Fight;
        var team = scene.Battle.player1.fighterList;
        // The fighters are changed before the panel opens, so whoever comes first already has the
        // healing skill. All have half their HP, and one is then set to 3.
        foreach (var fighter in team)
        {
            var heal = GameContent.BuiltIn.GetSkill("SKI_ARD_005")!.Clone();
            (heal.positionCanUseSkill, heal.magnitue4) = ("oooo", 0);
            (fighter.skillList, fighter.HP) = ([heal], fighter.maxHP / 2);
        }
        team[2].HP = 3;
        player.WaitFor(() => scene.Panel.IsOpen);
        player.Wait(1);
        player.Press(Keys.Q);
        // Makes sure that the marked place belongs to one fighter only. If two shared it, the next
        // line would prove little. The name "enemy" stands for the target, here a team-mate.
        Assert.Single(team, fighter => scene.World.Find(fighter)!.PlaceWithBars == scene.Panel.Find("enemy"));
        Assert.Equal(scene.World.Find(team[2])!.PlaceWithBars, scene.Panel.Find("enemy"));
    });

    /// <summary>The mouse still lies where the last team-mate was healed.</summary>
    [Fact]
    public void The_next_heal_aims_at_the_most_wounded_fighter_and_not_at_one_under_a_resting_mouse() => screen.Fight("STG001_1", (player, scene) =>
    {
        var (team, order) = (scene.Battle.player1.fighterList, scene.Battle.fighterAttackQueueList);
        foreach (var fighter in team)
        {
            var heal = GameContent.BuiltIn.GetSkill("SKI_ARD_005")!.Clone();
            (heal.positionCanUseSkill, heal.magnitue4) = ("oooo", 0);
            (fighter.skillList, fighter.HP) = ([heal], fighter.maxHP / 2);
        }
        var (first, next) = (order[0], team.First(fighter => fighter != order[0]));
        // Splits the two fighters who don't act. In a team A, B, C, D with A first in the queue, B
        // is next, C is weak and D is healed. With only three fighters, weak and healed would be
        // the same one.
        var (healed, weak) = (team.Last(fighter => fighter != first && fighter != next), team.First(fighter => fighter != first && fighter != next));
        // Only the two healers are left in the queue, so no enemy changes the HP between their
        // turns.
        order.Clear();
        order.AddRange([first, next]);
        scene.AskAgain(first);
        player.Wait(1);
        player.Press(Keys.Q);
        player.Click(scene.World.Find(healed)!.Middle.ToPoint());
        // Lowered only after the first heal was aimed, so just the second one has to find this
        // fighter.
        weak.HP = 3;
        player.WaitFor(() => scene.Panel.IsOpen && scene.Battle.GetNowTurnFighter() == next);
        player.Wait(1);
        // Confirms that the mouse really still lies on the fighter healed before. Otherwise the
        // next line wouldn't test the resting mouse.
        Assert.Equal(healed, scene.World.FighterAt(player.Game.Input.Position, team));
        Assert.Equal(scene.World.Find(weak)!.PlaceWithBars, scene.Panel.Find("enemy"));
    });

    [Fact]
    public void A_single_fighter_without_skills_can_pass() => screen.Fight("STG001_1", player =>
    {
        var scene = player.Fight;
        var fighter = scene.Battle.player1.fighterList.Single();
        fighter.skillList.Clear();
        fighter.SP = 60;
        player.WaitFor(() => scene.Panel.IsOpen);
        player.Wait(.5f);
        player.Picture("battle 8 alone");
        // Only cards are left.
        Assert.True(player.Sees("Choose a skill or PASS."));
        Assert.True(player.Sees("LV. 6"), "the ultimate does not say when it opens");
        player.Click("MOVE");
        Assert.True(player.Sees("Nobody can swap places"));
        player.Click("PASS");
        // With a single fighter, the one on turn can't show that a new turn has begun. So the
        // panel has to close first and then open again.
        player.WaitFor(() => !scene.Panel.IsOpen);
        player.WaitFor(() => scene.Panel.IsOpen);
        // Space never plays a card that the player hasn't chosen.
        player.Press(Keys.Space);
        Assert.All(scene.Battle.Choices.Where(static choice => !choice.ByScript), static choice => Assert.Equal(SkillDecision.DecisionType.PASS_TURN, choice.Type));
        // One pass comes from the click on PASS, the other from Space, which has no chosen skill
        // to use.
        Assert.Equal(2, scene.Battle.Quests.skip_turn_count);
    }, level: 3, before: game => game.Session.teams![0].fighters = [game.Session.fighters![0], null, null, null]);

    [Fact]
    public void Space_leads_out_of_a_place_where_only_cards_work_that_cost_too_much() => screen.Fight("STG010_1", player =>
    {
        var scene = player.Fight;
        foreach (var fighter in scene.Battle.player1.fighterList)
        {
            // Each fighter gets clones, because the places written below depend on where that
            // fighter stands.
            fighter.skillList = [.. fighter.skillList.Select(static skill => skill.Clone())];
            // Puts the 'x' on the fighter's own place, counted from the other end: position 0
            // gives "ooox". None of these skills then works from there.
            foreach (var skill in fighter.skillList)
                skill.positionCanUseSkill = new([.. Enumerable.Range(0, 4).Select(place => place == 3 - fighter.positionInTeam ? 'x' : 'o')]);
            fighter.SP = 0;
        }
        player.WaitFor(() => scene.Panel.IsOpen);
        player.Wait(.5f);
        player.Press(Keys.F);
        player.Picture("battle 8 out of place");
        player.Press(Keys.Space);
        // With no usable skill and no spirit, Space makes a move instead of a pass.
        Assert.Equal(SkillDecision.DecisionType.MOVE, Assert.Single(scene.Battle.Choices, static choice => !choice.ByScript).Type);
    });

    [Fact]
    public void Clicking_a_fighter_targets_it() => screen.Fight("STG001_1", (player, scene) =>
    {
        player.Wait(1);
        player.Game.Draw();
        var (man, dog) = (scene.World.Find(scene.Battle.player2.fighterList[0])!, scene.World.Find(scene.Battle.player2.fighterList[1])!);
        // A point on the dog's head that lies outside the area a human figure would take up there.
        var head = Enumerable.Range(0, 40)
            .SelectMany(x => Enumerable.Range(0, 40).Select(y => new Point(man.Place.Center.X + x * 5, dog.Place.Y + dog.Place.Height * y / 40)))
            .First(point => dog.Picture.Covers(point, 0) && !dog.Place.Contains(point) && !man.Picture.Covers(point, 20));
        // The point is on the dog's picture but outside its Place, so the answer must follow the
        // drawn shape and not the rectangle.
        Assert.Same(dog.Fighter, scene.World.FighterAt(head, [man.Fighter, dog.Fighter]));
        Assert.Same(man.Fighter, scene.World.FighterAt(man.Place.Center, [man.Fighter, dog.Fighter]));
        // A point just beside the dog.
        var beside = Enumerable.Range(0, 200).Select(step => new Point(dog.Place.Right + 100 - step, dog.Place.Center.Y)).First(point => dog.Picture.Covers(point, 0)) + new Point(25, 0);
        // The search comes from the right and stops at the dog's edge, and the point is then set
        // back by 25. Such a near miss still has to count for the dog.
        Assert.Same(dog.Fighter, scene.World.FighterAt(beside, []));
    });

    /// <summary>The second enemy isn't aimed at yet. The camera moves while the button is down, or the click hits the sign over its head.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_click_counts_for_the_enemy_on_whom_it_began(bool isOnSign) => screen.Fight("STG001_1", (player, scene) =>
    {
        var (fighter, enemies) = (scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList);
        fighter.skillList[0].positionSkillTarget = "oooo";
        player.Wait(2);
        player.Press(Keys.Q);
        var (enemy, order) = (enemies[1], scene.Battle.fighterAttackQueueList);
        // Moves the enemy to second place in the queue, right behind the fighter who is choosing.
        order.Remove(enemy);
        order.Insert(1, enemy);
        if (isOnSign) enemy.AddBuff(Buff.BuffType.Blinded, 1, fighter.ID);
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        if (isOnSign) player.WaitFor(() => player.Sees("MISSES"));
        else scene.World.Camera.Start(zoom: 1.8f, speed: 8);
        // Short enough for the camera to be still moving when the button goes down.
        player.Wait(.04f);
        player.Game.Draw();
        var body = scene.World.Find(enemy)!;
        // The point is worked out once. In the camera case the body moves away under the mouse
        // during the half second, so the target must be the one from the beginning of the click.
        player.Hold(isOnSign ? player.MiddleOf("MISSES") : body.Middle.ToPoint(), .5f);
        Assert.Equal([enemy.ID], Assert.Single(scene.Battle.Choices, static choice => !choice.ByScript).Targets);
    });

    [Theory]
    [InlineData(.1f)]
    [InlineData(.4f)]
    public void A_held_enemy_is_explained_and_a_click_strikes_on_a_slow_computer_too(float frame) => screen.Fight("STG001_1", player =>
    {
        var (scene, mouse) = (player.AwaitChoice(), (ScriptedInput)player.Game.Input.Source);
        player.Wait(2);
        player.Press(Keys.Q);
        player.PointAt(scene.World.Find(scene.Battle.player2.fighterList[0])!.Middle.ToPoint());
        // A long hold explains the enemy in a popup and must not count as an attack when the
        // button is released.
        Press(1.6f);
        Assert.True(player.Game.Screen.HasPopup);
        Assert.DoesNotContain(scene.Battle.Choices, static choice => !choice.ByScript);
        player.Press(Keys.Escape);
        player.Wait(1);
        Press(frame);
        Assert.Single(scene.Battle.Choices, static choice => !choice.ByScript);

        void Press(float seconds)
        {
            mouse.Press();
            // Time passes only in steps of one frame: 1.6 seconds take about 4 updates at .4 and
            // 16 at .1, and Press(frame) takes just one.
            for (; seconds > 0; seconds -= frame) player.Game.Update(frame);
            mouse.Release();
            // One more update is needed for the game to notice the release.
            player.Game.Update(frame);
        }
    });

    [Fact]
    public void Escape_first_cancels_the_choice_and_then_pauses() => screen.Fight("STG001_1", (player, scene) =>
    {
        player.Wait(1);
        player.Click("MOVE");
        Assert.True(player.Sees("Swap places"));
        player.Press(Keys.Escape);
        // Both must be false: the first Escape takes back the move and doesn't also pause.
        Assert.Equal((false, false), (player.Sees("Swap places"), player.Sees("PAUSE")));
        player.Press(Keys.Escape);
        Assert.True(player.Sees("PAUSE"));
    });

    [Fact]
    public void A_skill_without_possible_targets_says_so_and_isnt_preselected() => screen.Fight("STG001_1", player =>
    {
        var scene = player.Fight;
        var first = scene.Battle.player1.fighterList.Select(fighter => fighter.skillList[0]).ToList();
        foreach (var skill in first) (skill.positionCanUseSkill, skill.positionSkillTarget) = ("oooo", "xxxx");
        player.WaitFor(() => scene.Panel.IsOpen);
        // Though the first skills reach no place, nothing is said until the player asks for one
        // with Q. A message here would mean that it had been preselected.
        Assert.False(player.Sees("can't reach anyone"));
        player.Press(Keys.Q);
        Assert.True(player.Sees("can't reach anyone"));
    });

    [Fact]
    public void Fighters_in_stealth_cant_be_targeted() => screen.Fight("STG001_1", (player, scene) =>
    {
        var (fighter, enemy) = (scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList[0]);
        (fighter.skillList[0].positionCanUseSkill, fighter.skillList[0].positionSkillTarget) = ("oooo", "oooo");
        enemy.AddBuff(Buff.BuffType.Stealth, 2, enemy.ID);
        player.Press(Keys.Q);
        player.Wait(.5f);
        // The skill reaches all places, so only the stealth can be the reason for the refusal.
        player.Click(scene.PlaceOf(enemy));
        Assert.True(player.Sees("You can't aim at a fighter in stealth."));
        Assert.True(scene.Panel.IsOpen);
    });
}
