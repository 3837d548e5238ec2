/*
 * Checks how blows and their consequences are shown: numbers, standstills, signs, speeches,
 * banners, the leaders' bars and automatic play. A test usually copies a skill, sets accuracy,
 * positions and HP so that the result is certain, and uses it through player1 or, for an enemy,
 * through battle.Choose. The rules settle the blow at once, while scene.World plays it later;
 * UntilLanding, Tempo and the bodies tell how far it is. Some tests call world.Blows.Strike
 * instead, which shows a blow without the rules, so they set the HP themselves.
 */
using Dorvane.Art.Figures;
using Dorvane.Art.Sound;
using Dorvane.Client.Battle;
using Dorvane.Engine;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Battle;

/// <summary>How attacks are shown, on fast and slow computers.</summary>
[Collection(ScreenCollection.Name)]
public sealed class BlowTests(ScreenFixture screen)
{
    /// <param name="frames">The durations of the frames in milliseconds, repeated in a loop.</param>
    [Theory]
    [InlineData(17)]
    [InlineData(33)]
    [InlineData(83)]
    [InlineData(30, 150, 45, 90, 120)]
    public void Blow_damage_number_sound_and_standstill_come_in_the_same_frame(params int[] frames) => screen.Fight("STG001_5", (player, scene) =>
    {
        // Lets the opening settle, so that its words and actions don't mix with those of the blow.
        player.Wait(2);
        var battle = scene.Battle;
        var fighter = battle.GetNowTurnFighter()!;
        // An empty refusal means that the skill can be used now. The fighter is whoever begins, so
        // the skill can't be named in advance.
        var skill = battle.player1.GetOfferedSkills(fighter).First(skill => battle.player1.GetRefusal(fighter, skill).Length == 0);
        (skill.accuracy, fighter.criRate) = (300, 1000);
        var target = Aim.Of(fighter, skill).Singles[0];
        (target.maxHP, target.HP, target.dodge) = (500, 500, 0);
        Assert.Equal("", battle.player1.UseSkill(fighter, skill, [target]));
        var (striker, victim) = (scene.World.Find(fighter)!, scene.World.Find(target)!);
        // The only action that the battle has scheduled for the hit is its sound.
        var planned = battle.clock.Running;
        // Declared outside the loop because the condition at its end reads it.
        bool[] seen;
        var frame = 0;
        // Runs until the first of the four signs appears, and then expects all of them. If the
        // sound came one frame early, the result would be false, false, false, true, and the test
        // would fail.
        do
        {
            Assert.True(frame < 100, "the blow does not land");
            // The durations repeat in a loop: with five of them, the sixth frame takes the first
            // again. They are given in milliseconds, but Update wants seconds.
            player.Game.Update(frames[frame++ % frames.Length] / 1000f);
            seen = [striker.HasStruck, victim.HasWords, scene.World.Tempo.IsStill, battle.clock.Running < planned];
        }
        while (!seen.Contains(true));
        Assert.Equal([true, true, true, true], seen);
    });

    /// <summary>Otherwise the player wouldn't see that a critical hit takes more.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void A_critical_blow_shows_first_what_it_would_take_without_its_luck(float speed) => screen.Fight("STG001_5", (player, scene) =>
    {
        // The time measured below is real time, and the same limits apply at both speeds.
        scene.SetSpeed(speed);
        var (battle, fighter) = (scene.Battle, scene.Battle.GetNowTurnFighter()!);
        // A copy, because the content is shared with other tests. With damage from 20 to 21 and a
        // certain critical hit, the two numbers are clearly apart.
        var skill = GameContent.BuiltIn.GetSkill("SKI_ARD_001")!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, skill.positionSkillTarget, skill.minDamage, skill.maxDamage, fighter.criRate) = (300, "oooo", "oooo", 20, 21, 1000);
        var target = battle.player2.fighterList[0];
        (target.maxHP, target.HP, target.dodge, target.hasLastStand) = (500, 500, 0, false);
        // Foreseen before the blow, while both fighters are still as they were. Low is the number
        // that must appear first.
        var (plain, body) = (skill.skillProcess.Foresee(fighter, target).Low, scene.World.Find(target)!);
        fighter.skillList.Insert(0, skill);
        Assert.Equal("", battle.player1.UseSkill(fighter, skill, [target]));
        player.WaitFor(() => body.HasWords);
        // At the moment of landing, the plain number has to be the only text over the victim.
        Assert.Equal([$"{plain}"], body.Words);
        var time = 0f;
        // Goes on frame by frame until the text names a critical hit and ends with the HP that are
        // really lost. If 40 of 500 are gone, it has to end with "40".
        for (; !body.Words.Any(words => words.Contains("Critical") && words.EndsWith($"{500 - target.HP}")); time += 1 / 60f) player.Game.Update(1 / 60f);
        Assert.InRange(time, .1f, .25f);
        // The plain number must have been replaced, not joined by a second text.
        Assert.True(500 - target.HP > plain && body.Words.Count() == 1);
    });

    /// <summary>
    /// Joins the impacts of all skills with those of all tools, and looks up the sound of each
    /// among the known effects. A new skill or tool without a known sound fails here.
    /// </summary>
    [Fact]
    public void Every_blow_can_be_heard() => Assert.All(GameContent.BuiltIn.Skills.Select(Impact.Of).Concat(Enum.GetValues<BlowTool>().Select(Impact.Of)), static impact => Assert.Contains(impact.Sound, SoundLibrary.EffectNames));

    [Fact]
    public void A_banner_makes_room_for_the_number_of_a_blow() => screen.Fight("STG001_5", (player, scene) =>
    {
        player.Wait(2);
        player.Press(Keys.Space);
        // Announced when the attack has already been chosen, so that the banner and the blow
        // compete for the same space.
        scene.Panel.News.Announce("LOOK UP HERE", 9);
        // First the blow is still more than .3 seconds away, and the banner must be readable. The
        // short wait after it gives the screen time to draw.
        player.WaitFor(() => scene.World.UntilLanding > .3f);
        player.Wait(.05f);
        Assert.True(player.Sees("LOOK UP HERE"));
        // From the landing on, the space belongs to the number, so the banner has to be gone
        // almost at once.
        player.WaitFor(() => scene.World.UntilLanding <= 0);
        player.Wait(.05f);
        Assert.False(player.Sees("LOOK UP HERE"));
    });

    [Fact]
    public void Last_stand_is_shown_with_the_last_of_several_blows() => screen.Fight("STG001_5", (player, scene) =>
    {
        var (battle, world) = (scene.Battle, scene.World);
        var fighter = battle.GetNowTurnFighter()!;
        // This skill strikes several times, so there is a time between the first and the last
        // landing in which the sign could come too early.
        var cyclone = GameContent.BuiltIn.GetSkill("SKI_CRD_003")!.Clone();
        (cyclone.accuracy, cyclone.magnitue4) = (300, 0);
        fighter.skillList[0] = cyclone;
        // With 2 HP left and last stand still to come, the attack is sure to cause it.
        var target = battle.player2.fighterList[0];
        (target.HP, target.dodge, target.hasLastStand) = (2, 0, true);
        Assert.Equal("", battle.player1.UseSkill(fighter, cyclone, [target]));
        // The first blow has landed, but the last one is still to come. The rules already know of
        // the last stand here.
        player.WaitFor(() => world.UntilLastBlow > 0 && world.UntilLanding <= 0);
        var body = world.Find(target)!;
        // Stops .05 seconds before the last blow, because in the steps after that the sign may
        // rightly appear.
        while (world.UntilLastBlow > .05f)
        {
            Assert.False(HasSign());
            player.Wait(.02f);
        }
        player.Wait(1);
        Assert.True(HasSign());

        // The sign can be at any of the first four places, which are 31 pixels apart: 8, 39, 70
        // and 101 pixels from the bar's left edge.
        bool HasSign() => Enumerable.Range(0, 4).Any(sign => body.Bars.BuffAt(new(body.Bars.Place.X + 8 + 31 * sign, body.Bars.Place.Bottom + 16))?.buffType == Buff.BuffType.LastStand);
    });

    [Fact]
    public void The_sign_of_an_element_says_whom_it_hurts_more() => screen.Fight("STG001_1", player =>
    {
        var body = player.AwaitChoice().World.Bodies[0];
        // Sets the element by hand, so that the expected sentence doesn't depend on who stands
        // first.
        body.Fighter.characterElement = "EARTH";
        player.Wait(1);
        player.PointAt(body.ElementPlace.Center);
        player.WaitFor(() => player.Sees("hurts WIND and ELECTRIC more, WATER and FIRE less."));
    });

    /// <param name="whose">The fighter who speaks, or the one beside it.</param>
    [Theory]
    [InlineData(0, "PUSHED AWAY")]
    [InlineData(1, "PUSHED AWAY, AND TOO DIZZY TO STAND")]
    public void What_happens_to_a_fighter_can_be_read_before_any_words(int whose, string note) => screen.Fight("STG001_1", (player, scene) =>
    {
        var team = scene.Battle.player1.fighterList;
        // With 0, both names stand for the same body, so the note competes with its own speech.
        // With 1, the note is over the neighbour and must still hold back the speech.
        var (body, other) = (scene.World.Find(team[0])!, scene.World.Find(team[whose])!);
        // Words from the start of the battle would be taken for the note, so they have to be gone
        // first.
        player.WaitFor(() => !body.HasWords && !other.HasWords);
        // The speech is asked for before the note, yet the note must be seen first. The order of
        // the calls is therefore part of the test.
        body.Look.Speak("My guard is up!");
        other.Look.ShowNote(note);
        // Only a picture shows where the words are.
        player.Picture("words before a speech", after: .3f);
        Assert.Equal((true, false), (other.HasWords, body.IsSpeaking));
        // The speech isn't lost, but comes as soon as the note has gone.
        player.WaitFor(() => !other.HasWords);
        Assert.True(body.IsSpeaking);
    });

    /// <summary>Otherwise the player would notice it only when an attack doesn't work any more.</summary>
    [Fact]
    public void A_push_is_named_for_a_moment() => screen.Fight("STG001_2", (player, scene) =>
    {
        var (battle, order) = (scene.Battle, scene.Battle.fighterAttackQueueList);
        // The second enemy pushes the first fighter of the team, while another fighter may have
        // the turn.
        var (thug, fighter, front) = (battle.player2.fighterList[1], battle.GetNowTurnFighter()!, battle.player1.fighterList[0]);
        // In a position text such as "oxxx", an "o" marks a place that counts, so the push can
        // only go to the front. Without resistance and dodge it can't fail.
        var shove = GameContent.BuiltIn.GetSkill("SKI_ENE002_002")!.Clone();
        (shove.accuracy, shove.positionSkillTarget, front.resMove, front.dodge) = (300, "oxxx", 0, 0);
        (thug.enemyAi, thug.skillList) = ("", [shove]);
        // The order is written anew, so that the thug acts right after the fighter who passes with
        // A.
        order.Clear();
        order.AddRange([fighter, thug, battle.player1.fighterList[2]]);
        player.Press(Keys.A);
        player.WaitFor(() => Says());
        player.Picture("push", after: .35f);
        // Starts at .35, because taking the picture has already used up that much of the time.
        var time = .35f;
        // Counts in steps of .05 seconds until the words are gone, so the measured time can be too
        // long by about one step.
        for (; Says(); time += .05f) player.Wait(.05f);
        Assert.InRange(time, .8f, 1.5f);

        bool Says() => scene.World.Find(front)!.Words.Contains("PUSHED BACK");
    });

    /// <summary>From a light attack through a heavy and a critical one to the last one of a wave.</summary>
    [Fact]
    public void Heavier_blows_cause_a_longer_standstill() => screen.Fight("STG001_5", (_, scene) =>
    {
        var (battle, world) = (scene.Battle, scene.World);
        var enemies = battle.player2.fighterList;
        var victim = world.Find(enemies[0])!;
        // The elements are worked out from left to right. Beat has to be the last, because it sets
        // all enemies to 0 HP, and the lighter blows would then be measured in a wave that is
        // over.
        float[] lost = [Strike(new(3, false, false, true, null, "", 0)), Strike(new(20, false, false, true, null, "", 0)), Strike(new(30, true, false, true, null, "", 0)), Beat()];
        // The sorted list must equal the list itself, and no value may occur twice. Together that
        // means that each standstill is longer than the one before.
        Assert.Equal(lost.Order(), lost);
        Assert.Equal(lost.Length, lost.Distinct().Count());

        float Beat()
        {
            foreach (var enemy in enemies) enemy.HP = 0;
            return Strike(new(3, false, true, true, null, "", 0));
        }

        // Adds up over 2 seconds how much less time passes in the battle than in reality. Six
        // frames of complete standstill give .1 seconds, and slow motion counts in part.
        float Strike(IFighterLook.Hit hit)
        {
            world.Blows.Strike(victim, hit);
            var time = 0f;
            for (var frame = 0; frame < 120; frame++) time += 1 / 60f - world.Tempo.ToBattleTime(1 / 60f);
            return time;
        }
    });

    [Fact]
    public void The_same_damage_looks_heavier_on_a_fighter_with_less_HP() => screen.Fight("STG001_5", (_, scene) =>
    {
        var enemy = scene.Battle.player2.fighterList[0];
        var body = scene.World.Find(enemy)!;
        // Pairs of damage and full HP, from the lightest to the heaviest. 5 of 60 is a larger
        // share than 15 of 300, but must not feel heavier, so the bare damage has to count as
        // well.
        var weights = ((int, int)[])[(5, 60), (15, 300), (15, 60), (30, 60)];
        var felt = weights.Select(one =>
        {
            // The weight is asked for right after the full HP have been changed, on the same body,
            // so nothing else differs between the four cases.
            enemy.maxHP = one.Item2;
            return body.Victim.WeightOf(one.Item1);
        }).ToList();
        // Equal neighbours would pass here. The line below demands that the ends are far apart.
        Assert.Equal(felt.Order(), felt);
        Assert.True(felt[0] < .25f && felt[^1] > .9f);
    });

    /// <param name="health">The HP that one of the player's fighters has left.</param>
    [Theory]
    [InlineData(500, true)]
    [InlineData(5, false)]
    public void When_the_leader_has_fallen_the_team_can_finish_the_wave_while_no_fighter_is_in_danger(int health, bool isOffered) => screen.Fight("STG001_2", (player, scene) =>
    {
        var own = scene.Battle.player1.fighterList;
        // All are out of danger first, and then the last fighter gets the HP of the test case:
        // with 5 of 500 it is in danger.
        foreach (var fighter in own) (fighter.maxHP, fighter.HP) = (500, 500);
        own[^1].HP = health;
        var world = scene.World;
        var leader = scene.Battle.player2.fighterList.Find(world.Cast.IsLeader)!;
        var other = scene.Battle.player2.fighterList.Find(enemy => enemy != leader)!;
        // The fall of an ordinary enemy must not count as the rout. It gets HP again afterwards,
        // so that an enemy is still standing when the leader falls.
        Fall(other);
        Assert.False(world.Knockouts.IsRout);
        other.HP = 10;
        Fall(leader);
        Assert.True(world.Knockouts.IsRout);
        player.WaitFor(() => player.Sees("IS DOWN!"));
        // Gives the remaining enemies enough HP to last through the turns that follow. Otherwise
        // the wave could end before the offer is looked for.
        foreach (var enemy in scene.Battle.player2.fighterList)
            if (enemy != leader) (enemy.maxHP, enemy.HP) = (500, 500);
        player.Press(Keys.A);
        // The panel has to close first, or AwaitChoice could still find the turn that has just
        // been passed.
        player.WaitFor(() => !scene.Panel.IsOpen);
        player.AwaitChoice();
        player.Picture($"leader fallen {health}", after: .4f);
        Assert.Equal(isOffered, player.Sees("FINISH"));
        if (!isOffered) return;
        player.Press(Keys.Z);
        Assert.True(scene.Panel.IsAuto);
        var before = scene.Battle.Choices.Count;
        player.Picture("finishing", after: 1.5f);
        // Automatic play must really act: at least two more choices are recorded within the time
        // of the picture.
        Assert.True(scene.Battle.Choices.Count >= before + 2);
        // Now a fighter is in danger while the team plays by itself. The next choice has to be the
        // player's again, without the offer.
        own[^1].HP = 5;
        player.AwaitChoice();
        Assert.Equal((true, false, false), (player.Sees("YOUR TURN!"), player.Sees("FINISH"), scene.Panel.IsAuto));

        // Sets the HP first, because Strike only shows the blow, and what it makes of the fall
        // depends on the state it finds.
        void Fall(Character enemy)
        {
            enemy.HP = 0;
            world.Blows.Strike(world.Find(enemy)!, new(30, false, true, true, null, "", 0));
        }
    }, before: game => game.Battle = game.Battle! with { StartAtWave = 2, Index = 2 });

    /// <summary>Above a giant there is room for two lines at most.</summary>
    [Fact]
    public void Effects_of_the_same_moment_cover_neither_each_other_nor_the_numbers() => screen.Fight("STG001_4", (player, scene) =>
    {
        HashSet<string> read = [];
        // Gives each body five texts in the same moment: a loss, a healing and three effects.
        foreach (var body in scene.World.Bodies)
        {
            var look = body.Look;
            look.ShowLoss(6, IFighterLook.LossKind.Bleed);
            look.ShowHeal(21);
            foreach (var effect in (Buff.BuffType[])[Buff.BuffType.AttackUp, Buff.BuffType.SpeedUp, Buff.BuffType.Bled]) look.ShowBuff(effect);
        }
        // Watches 30 steps of .1 seconds, long enough for texts that had to wait for their turn.
        for (var frame = 0; frame < 30; frame++)
        {
            player.Wait(.1f);
            if (frame % 6 == 2) player.Picture($"words {frame}");
            var places = scene.World.Bodies.SelectMany(static body => body.Texts.Shown.Select(static text => text.Place)).ToList();
            // Compares each pair once, since the second index stays below the first. An overlap of
            // up to 2 pixels in one direction is let through.
            for (var one = 0; one < places.Count; one++)
                for (var other = 0; other < one; other++)
                    Assert.False(Rectangle.Intersect(places[one], places[other]) is { Width: > 2, Height: > 2 }, $"{frame}: {places[one]} {places[other]}");
            // The tallest body has the least room, so its texts can't all be there at once. They
            // are collected over time instead.
            read.UnionWith(scene.World.Bodies.MaxBy(static body => body.Place.Height)!.Words);
        }
        // No text may be dropped for lack of room: the loss, the healing and the three effects
        // must all have been seen.
        Assert.Equal(5, read.Count);
    }, wave: 2);

    [Fact]
    public void A_leader_has_a_bar_of_its_own_until_it_has_fallen() => screen.Fight("STG001_1", (player, scene) =>
    {
        var leader = scene.Battle.player2.fighterList.Find(scene.World.Cast.IsLeader)!;
        (leader.maxHP, leader.HP) = (77, 77);
        // The steps build on each other: 77 less 10 leaves 67, the first 999 ends in last stand,
        // and the second fells the leader.
        foreach (var (damage, says) in ((int, string)[])[(10, "67 / 77"), (999, "LAST STAND"), (999, "DOWN")])
        {
            leader.DamagedWithOutAttack(damage);
            player.WaitFor(() => player.Sees(says));
            // The name has to stay on the bar in all three states, even after the fall.
            Assert.True(player.Sees(leader.fighterName.ToUpperInvariant()));
        }
        player.WaitFor(() => !player.Sees("DOWN"));
    }, wave: 2);

    [Fact]
    public void The_bar_of_a_leader_falls_with_each_blow_of_an_ultimate() => screen.Fight("STG001_1", (player, scene) =>
    {
        var (fighter, leader) = (scene.Battle.GetNowTurnFighter()!, scene.World.Bodies.First(body => scene.World.Cast.IsLeader(body.Fighter)));
        (leader.Fighter.maxHP, leader.Fighter.HP) = (500, 500);
        (fighter.ultimateSkill!.accuracy, fighter.ultimateSkill.positionSkillTarget) = (300, "oooo");
        // Fills the fighter up, so that F can choose the ultimate. The click after it picks the
        // leader as its target.
        fighter.IncreaseFS(100);
        player.Wait(1);
        player.Press(Keys.F);
        player.Click(leader.Middle.ToPoint());
        // Starts with the health before the attack. Each later entry is a value that differs from
        // the one before, so the list shows the steps of the bar.
        var seen = new List<float> { leader.SeenHealth };
        player.WaitFor(() =>
        {
            if (leader.SeenHealth != seen[^1]) seen.Add(leader.SeenHealth);
            return scene.Panel.IsOpen;
        });
        // More than three entries mean at least three separate changes. One fall at the end would
        // give just two.
        Assert.True(seen.Count > 3, string.Join(", ", seen));
        Assert.Equal(seen.OrderDescending(), seen);
        // What the bar shows when the panel opens again has to agree with the rules, out of 500
        // HP.
        Assert.Equal(leader.Fighter.HP / 500f, seen[^1]);
    }, wave: 2, before: game =>
    {
        // All four places get an Acrobat, so whoever has the first turn brings the same kind of
        // ultimate. The session's list is built again below, or it would still hold the old
        // fighters.
        for (var slot = 0; slot < Team.Size; slot++) game.Session.teams![0].fighters[slot] = Fighter.Create(Fighter.Class.Acrobat, 1001 + slot, 6);
        game.Session.fighters = [.. game.Session.teams![0].fighters.OfType<Fighter>()];
    });

    [Fact]
    public void A_leader_threatens_once_when_it_has_lost_half_of_its_HP() => screen.Fight("STG001_1", player =>
    {
        var world = player.AwaitChoice().World;
        var leader = world.Bodies.First(body => world.Cast.IsLeader(body.Fighter));
        // The first blow comes before the HP are halved and causes no threat, the second finds
        // them at half and does, and the third shows that it isn't repeated.
        foreach (var threatens in (bool[])[false, true, false])
        {
            world.Blows.Strike(leader, new(5, false, false, true, null, "", 0));
            player.Wait(1.2f);
            Assert.Equal(threatens, leader.IsSpeaking);
            // Leaves time for the speech to end, or it would be taken for a new one in the next
            // round.
            player.Wait(3);
            leader.Fighter.HP = leader.Fighter.maxHP / 2;
        }
    }, wave: 2);

    [Fact]
    public void The_last_master_strikes_hardest() => screen.Fight("STG010_1", (_, scene) =>
    {
        // Splits the enemies into the leader and the others, and foresees the damage of all their
        // skills.
        var blows = scene.Battle.player2.fighterList.ToLookup(scene.World.Cast.IsLeader, static enemy => enemy.skillList.ConvertAll(skill => skill.skillProcess.Foresee(enemy)));
        // Even the weakest result of the leader must be above the best one of the others. Single
        // throws if there isn't exactly one leader.
        Assert.True(blows[true].Single().Min(static blow => blow.Low) > blows[false].Max(static others => others.Max(static blow => blow.High)));
    }, wave: 4);

    [Fact]
    public void An_enemy_who_is_left_alone_loses_heart() => screen.Fight("STG001_5", (_, scene) =>
    {
        var (world, enemies) = (scene.World, scene.Battle.player2.fighterList);
        // Before each fall the rout must not have begun, so it has to come with the last but one
        // enemy and not earlier.
        foreach (var enemy in enemies.SkipLast(1))
        {
            Assert.False(world.Knockouts.IsRout);
            enemy.HP = 0;
            world.Blows.Strike(world.Find(enemy)!, new(30, false, true, true, null, "", 0));
        }
        Assert.True(world.Knockouts.IsRout);
    });

    [Fact]
    public void A_great_attack_is_announced_briefly_when_it_comes_again() => screen.Fight("STG001_5", (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        var first = Announce();
        // The lower limit makes sure that the second announcement is shown at all. Without it, a
        // time of 0 would pass.
        Assert.InRange(Announce(), .1f, first / 2);

        // Shows the action directly on the panel, without a real attack, and counts in steps of
        // .05 seconds until its word has gone.
        float Announce()
        {
            scene.Panel.ShowAction(fighter, new(fighter.ultimateSkill!, ActionKind.Ultimate, 1));
            var seconds = 0f;
            for (; player.Sees("ULTIMATE"); seconds += .05f) player.Wait(.05f);
            return seconds;
        }
    });

    [Fact]
    public void A_master_speaks_no_longer_after_a_wave_that_was_finished_quickly() => screen.Fight("STG010_1", (player, scene) =>
    {
        var master = scene.Battle.player2.fighterList.Find(scene.World.Cast.IsLeader)!;
        // Puts the clock into the state of a wave that is being finished quickly. The entrance
        // right after it has to run at its normal length.
        scene.World.Tempo.Run(scale: 1, pace: 50);
        ((IBattleView)scene).BossEntered(master);
        player.Wait(1);
        // Seen after 1 second and gone after 6: the entrance is neither skipped nor drawn out.
        Assert.Contains("BOSS", player.Texts);
        player.Wait(5);
        Assert.DoesNotContain("BOSS", player.Texts);
    }, wave: 4);

    [Fact]
    public void A_master_is_introduced_in_the_middle_of_the_picture_even_if_the_wave_before_was_finished_quickly() => screen.Fight("STG010_1", (player, scene) =>
    {
        var master = scene.World.Bodies.Single(body => scene.World.Cast.IsLeader(body.Fighter));
        // The rush is on only while the entrance is called, and is switched off right after it, as
        // if the new wave began at that moment.
        scene.World.IsRushed = true;
        ((IBattleView)scene).BossEntered(master.Fighter);
        scene.World.IsRushed = false;
        player.Wait(2);
        // Within a tenth of the width on either side of the middle.
        Assert.InRange(master.Feet.X, Canvas.Width * .4f, Canvas.Width * .6f);
        // During its entrance, the master also has to be the last of the bodies.
        Assert.Same(master, scene.World.Bodies[^1]);
    }, wave: 4);

    [Fact]
    public void Only_the_latest_word_is_over_a_fighter_while_a_wave_is_finished() => screen.Fight("STG001_5", (_, scene) =>
    {
        var texts = scene.World.Find(scene.Battle.player2.fighterList[0])!.Texts;
        // In the rush, a new word takes the place of the one before, instead of waiting for it.
        scene.World.IsRushed = true;
        foreach (var word in (string[])["Provoked", "Holdfast", "Weakened"]) texts.Show(word, BattleText.Harm);
        texts.ShowNumber("17", BattleText.Damage);
        // The texts are looked at after two updates, the second of which takes no time.
        texts.Update(.01f);
        texts.Update(0);
        // The number doesn't count as a word. It stays beside the last one, while the first two
        // have gone.
        Assert.Equal(["Weakened", "17"], texts.Shown.Select(static text => text.Text));
    });

    [Fact]
    public void A_decided_wave_can_be_left_to_the_team_and_automatic_play_goes_on_until_a_boss_comes() => screen.Fight("STG010_1", player =>
    {
        const string offer = "FINISH";
        var scene = player.AwaitChoice();
        // With all enemies standing, nothing is decided yet, so there must be no offer.
        Assert.False(player.Sees(offer));
        var enemies = scene.Battle.player2.fighterList;
        foreach (var enemy in enemies)
        {
            // As long as an enemy can take aim, nothing is decided.
            (enemy.lastStand, enemy.dodge, enemy.characterData.takesAim) = (true, 0, 0);
            // One enemy stays with 1 HP, so that the wave is decided but not over. The others are
            // felled twice: in the rules with DamagedWithOutAttack, and on the screen with Strike.
            if (enemy == enemies[^1]) enemy.HP = 1;
            else
            {
                enemy.DamagedWithOutAttack(999);
                scene.World.Blows.Strike(scene.World.Find(enemy)!, new(30, false, true, true, null, "", 0));
            }
        }
        player.Press(Keys.A);
        player.WaitFor(() => player.Sees(offer));
        player.Picture("decided wave", after: 3);
        player.Press(Keys.Z);
        player.WaitFor(() => scene.Battle.wave == 2);
        // The offer was for this wave only, so automatic play has to stop with it.
        Assert.False(scene.Panel.IsAuto || player.Sees(offer));
        // Makes the new wave easy, so that automatic play gets through it. This has to be repeated
        // for each wave, because the enemies are new.
        Weaken();
        player.Press(Keys.Z);
        player.WaitFor(() => scene.Panel.IsAuto);
        // Wave 2 is running when the loop begins, so its first round waits for wave 3. In the last
        // round, automatic play must have stopped by itself.
        for (var wave = 3; wave <= scene.Battle.score.maxWaveCount; wave++)
        {
            var isLast = wave == scene.Battle.score.maxWaveCount;
            Assert.True(scene.Panel.Auto.GoesOn);
            player.WaitFor(() =>
            {
                // A turn that can save a fighter is the player's.
                if (scene.Panel.IsOpen && scene.Panel.Auto.GoesOn) player.Press(Keys.A);
                return scene.Battle.wave == wave;
            });
            Assert.Equal(!isLast, scene.Panel.IsAuto);
            // A click that was meant to stop it doesn't start it again.
            if (isLast)
            {
                // Z usually switches automatic play, but right after the stop it must have no
                // effect.
                player.Press(Keys.Z);
                Assert.False(scene.Panel.IsAuto);
            }
            player.Picture($"automatic play, wave {wave}", after: 3);
            // The last boss keeps his strength, because the rest of the test needs him standing.
            if (!isLast) Weaken();
        }
        // A click on the long bar of a leader sends the team there.
        player.WaitFor(() => scene.Panel.IsOpen);
        Assert.True(player.Sees("YOUR TURN!") && player.Sees("AUTO LEAVES THE LAST BOSS TO YOU"));
        // The banner is soon over, but the player can take any time.
        player.Picture("automatic play has ended", after: 10);
        // The text in capitals belongs to the banner and is gone after 10 seconds. This one,
        // written differently, has to stay.
        Assert.True(player.Sees("Your turn!"));
        player.Press(Keys.Z);
        // Saving a fighter from his bomb is left to the player, too.
        player.WaitFor(() =>
        {
            // Passing the turns that are left to the player lets automatic play take over again.
            if (scene.Panel.IsOpen) player.Press(Keys.A);
            return scene.Panel.IsAuto;
        });
        // A fixed point on the canvas that has to lie on the leader's bar. If the bar moves, this
        // must move with it.
        player.Click(new Point(930, 70));
        player.WaitFor(() => scene.Panel.Auto.Prey is { fighterName: "Jester" });
        player.Picture("automatic play against a boss", after: 3);

        // With 1 HP and no enemy who takes aim, a wave is decided quickly and holds no danger that
        // would call the player.
        void Weaken()
        {
            foreach (var enemy in scene.Battle.player2.fighterList) (enemy.HP, enemy.characterData.takesAim) = (1, 0);
        }
    });

    /// <summary>This team always falls before the last boss comes.</summary>
    [Fact]
    public void Automatic_play_calls_the_player_before_it_would_lose() => screen.Fight("STG_FSOR", (player, scene) =>
    {
        player.Press(Keys.Z);
        player.WaitFor(() =>
        {
            // Before that, the player is called to save a fighter.
            if (scene.Panel is { IsOpen: true, Auto.Rescue: not null }) player.Press(Keys.A);
            // Also ends when the battle is over. A defeat without a warning is then reported by
            // the last check, instead of by a wait that runs out.
            return scene.Battle.gameEnd || player.Sees("AUTO WOULD LOSE ");
        });
        player.Picture("automatic play would lose", after: .4f);
        Assert.Equal((false, false), (scene.Battle.gameEnd, scene.Panel.IsAuto));
    }, level: 1);

    /// <summary>Its button is lit meanwhile, and switches it off as always.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Automatic_play_leaves_each_rescue_to_the_player_and_then_goes_on(bool isSwitchedOff) => screen.Fight("STG002_1", (player, scene) =>
    {
        // The number of choices is kept, so that the end of the test can tell whether new ones
        // were made.
        var (battle, fighter, striker, before) = (scene.Battle, scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList[0], scene.Battle.Choices.Count);
        // Enough HP for the wave to last through the whole test.
        foreach (var enemy in battle.player2.fighterList) (enemy.maxHP, enemy.HP) = (500, 500);
        striker.enemyAi = "";
        // The striker keeps only skills that do damage, so its next action is sure to be a threat.
        striker.skillList.RemoveAll(static skill => !skill.DealsDamage);
        // Puts an "o" at the fighter's place and leaves the rest as "x": position 2 gives "xxox".
        // The striker can then aim at no one else.
        var place = string.Concat("xxxx".Select((other, at) => at == fighter.positionInTeam ? 'o' : other));
        foreach (var skill in striker.skillList) (skill.positionCanUseSkill, skill.positionSkillTarget, skill.accuracy, skill.minDamage, skill.maxDamage) = ("oooo", place, 300, 5, 5);
        // Only the fighter and the striker are left in the order, so the deadly blow comes next.
        // The fighter has 1 HP and no last stand, and the skills do 5 damage.
        battle.fighterAttackQueueList.RemoveAll(one => one != fighter);
        battle.fighterAttackQueueList.Add(striker);
        (fighter.HP, fighter.hasLastStand) = (1, false);
        player.Press(Keys.Z);
        player.WaitFor(() => scene.Panel.IsOpen && player.Sees("YOUR TURN!"));
        player.Picture("auto leaves a rescue", after: .4f);
        // Automatic play rests but isn't over: IsAuto is false, while GoesOn is still true.
        Assert.Equal((false, true, true), (scene.Panel.IsAuto, scene.Panel.Auto.GoesOn, player.Sees($"SAVE {scene.World.NameOf(fighter).ToUpperInvariant()}")));
        Assert.Equal(1, battle.round);
        // With a rescue pending, Z ends automatic play for good instead of starting it.
        if (isSwitchedOff) player.Press(Keys.Z);
        // An item doesn't end the turn. It is enough here, so the rest of the turn is automatic again.
        battle.player1.UseSkill(fighter, fighter.itemSkill!, [fighter]);
        // After it has been switched off, nobody finishes the turn, so the player has to pass by
        // hand.
        if (isSwitchedOff)
        {
            player.WaitFor(() => scene.Panel.IsOpen);
            player.Press(Keys.A);
        }
        // The item was one new choice. More than that shows that the battle has moved on, by
        // itself or after the pass.
        player.WaitFor(() => (scene.Panel.IsAuto || scene.Panel.IsOpen) && battle.Choices.Count > before + 1);
        Assert.Equal(!isSwitchedOff, scene.Panel.Auto.GoesOn);
    }, before: game =>
    {
        // Each fighter needs a combat item, because the test saves the fighter with its itemSkill.
        foreach (var fighter in game.Session.fighters!) fighter.SetEquipment(Fighter.CombatItemSlot, MasterItemData.Find(141)!);
    });

    /// <summary>The choice may have ended the danger.</summary>
    [Fact]
    public void Why_automatic_play_has_stopped_is_told_until_the_player_has_chosen() => screen.Fight("STGDgn_HDM", (player, scene) =>
    {
        player.Press(Keys.Z);
        player.WaitFor(() => scene.Panel.IsOpen && player.Sees("AUTO leaves the last boss to you"));
        // Far longer than a banner would stay, so this must be a text that waits for the player.
        player.Wait(20);
        Assert.True(player.Sees("AUTO leaves the last boss to you"));
        // Any choice counts, even a pass. After it the reason must disappear almost at once.
        player.Press(Keys.A);
        player.Wait(.1f);
        Assert.False(player.Sees("AUTO leaves the last boss to you"));
    }, level: 3, wave: 7);

    /// <summary>The fighters don't just stand there after the last attack of a wave.</summary>
    [Fact]
    public void The_winners_of_a_wave_cheer_until_the_next_one() => screen.Fight("STG001_5", (player, scene) =>
    {
        foreach (var enemy in scene.Battle.player2.fighterList)
        {
            // In last stand, one call is enough to fell an enemy. The wave then ends after the
            // player has passed.
            enemy.lastStand = true;
            enemy.DamagedWithOutAttack(999);
        }
        player.Press(Keys.A);
        player.WaitFor(() => scene.World.Triumph is not null);
        // Triumph has three states: null while nobody has won a wave, and otherwise a bool, which
        // must be true here.
        Assert.True(scene.World.Triumph);
        player.WaitFor(() => scene.Battle.wave == 2);
        player.Wait(.1f);
        // Must be null again once wave 2 is there, or the team would cheer at its new enemies.
        Assert.Null(scene.World.Triumph);
    });

    [Theory]
    [InlineData("SKI_ACB_001", 2)]
    [InlineData("SKI_CRD_003", 4)]
    [InlineData("SKI_CRD_043", 1)]
    public void Each_of_several_blows_causes_a_standstill_and_the_last_one_knocks_out(string id, int blows) => screen.Fight("STG001_5", (player, scene) =>
    {
        var battle = scene.Battle;
        var (fighter, target) = (battle.GetNowTurnFighter()!, battle.player2.fighterList[0]);
        // The target gets 1 HP in last stand, so the rules settle its fall with the attack. The
        // screen must still play all blows before the body goes down.
        var skill = GameContent.BuiltIn.GetSkill(id)!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, fighter.SP) = (300, "oooo", fighter.maxSP);
        (target.HP, target.lastStand, target.dodge) = (1, true, 0);
        fighter.skillList.Insert(0, skill);
        Assert.Equal("", battle.player1.UseSkill(fighter, skill, [target]));
        var victim = scene.World.Find(target)!;
        var (felt, wasStill) = (0, false);
        // The frame in which the body goes down is still counted, because the condition is tested
        // after the standstill has been noted.
        for (var frame = 0; !victim.IsDown; frame++)
        {
            // 600 frames are 10 seconds of the battle.
            Assert.True(frame < 600, "the victim does not fall");
            player.Game.Update(1 / 60f);
            // Counts the beginnings of standstills. One that lasts for several frames counts once,
            // because the frame before was still as well.
            if (scene.World.Tempo.IsStill && !wasStill) felt++;
            wasStill = scene.World.Tempo.IsStill;
        }
        Assert.Equal(blows, felt);
    });

    /// <param name="strikes">Whose turn it is: the player's team's or the enemies'.</param>
    [Theory]
    [InlineData("STG001_2", "SKI_ACB_012", true)]
    [InlineData("STG001_2", "SKI_ACB_012", false)]
    [InlineData("STG001_2", "SKI_TST_014", false)]
    [InlineData("STG001_2", "SKI_CRD_092", true)]
    [InlineData("STG010_1", "SKI_ACB_012", true)]
    public void All_targets_of_a_skill_are_in_the_picture(string stage, string id, bool strikes) => screen.Fight(stage, (player, scene) =>
    {
        player.Wait(2);
        var (battle, world) = (scene.Battle, scene.World);
        var (own, enemies) = (battle.player1.fighterList, battle.player2.fighterList);
        // For the enemies, the last one in their row acts, whether or not it is its turn yet.
        var (fighter, skill) = (strikes ? battle.GetNowTurnFighter()! : enemies[^1], GameContent.BuiltIn.GetSkill(id)!.Clone());
        (skill.accuracy, skill.positionCanUseSkill, fighter.SP, fighter.criRate) = (300, "oooo", fighter.maxSP, -1000);
        // With 60 of 100 HP, nobody falls from an ordinary hit, and nobody is too healthy to be
        // healed.
        foreach (var one in own.Concat(enemies)) (one.maxHP, one.HP, one.dodge) = (100, 60, 0);
        fighter.skillList.Insert(0, skill);
        // The comparison is made first, then the exclusive or. A skill against enemies goes to the
        // enemies if the team strikes and to the team if they strike; a skill for one's own side
        // does the opposite.
        List<Character> targets = [.. skill.useOnSide == SkillCore.SideName.Enemy ^ strikes ? own : enemies];
        // The enemy has to get its turn, so the player's team plays by itself until then.
        if (!strikes) player.Press(Keys.Z);
        // The choice is offered again and again until the answer is empty, because it is refused
        // as long as another fighter has the turn.
        player.WaitFor(() => battle.Choose(Choice.Use(fighter, skill, targets) with { ByScript = !strikes }).Length == 0);
        player.WaitFor(() => world.Star is not null && world.UntilLanding <= 0);
        // Checks each frame from the landing until nobody is the star any more. Bodies that stand
        // aside may be cut off by the edge; targets that act may not.
        for (; world.Star is not null; player.Game.Update(1 / 60f))
            Assert.All(world.Bodies.Where(body => body.IsActing && targets.Contains(body.Fighter)), static body => Assert.True(body.Place.Left >= 0 && body.Place.Right <= Canvas.Width, $"{body.Name}: {body.Place}"));
    }, wave: 99);

    /// <summary>The leader loses half of its HP, but its anger has to wait for the last blow.</summary>
    [Fact]
    public void All_fighters_in_a_team_combination_are_seen_to_strike() => screen.Fight("STG001_1", (player, scene) =>
    {
        var (battle, world) = (scene.Battle, scene.World);
        var (fighter, leader) = (battle.GetNowTurnFighter()!, battle.player2.fighterList.Find(world.Cast.IsLeader)!);
        var mate = battle.player1.fighterList.Find(other => other != fighter)!;
        (leader.maxHP, leader.HP, leader.dodge, fighter.SP) = (100, 60, 0, fighter.maxSP);
        // The effect is credited to the mate, who is then expected to join the attack.
        leader.AddBuff(Buff.BuffType.Weakened, 2, mate.ID);
        var combination = GameContent.BuiltIn.GetSkill("SKI_CRD_006")!.Clone();
        combination.accuracy = 300;
        fighter.skillList.Insert(0, combination);
        Assert.Equal("", battle.player1.UseSkill(fighter, combination, [leader]));
        var strikers = new List<Character>();
        // Lasts as long as the fighter is the star. The old state of the standstill is stored
        // after each round, so that only its beginning is noticed.
        for (var wasStill = false; world.Star == world.Find(fighter); wasStill = world.Tempo.IsStill)
        {
            player.Game.Update(1 / 60f);
            // At the start of each standstill, whoever has struck is written down.
            if (world.Tempo.IsStill && !wasStill) strikers.AddRange(world.Bodies.Where(static body => body.HasStruck).Select(static body => body.Fighter));
        }
        // The mate comes first and the fighter second, and neither may be noted twice.
        Assert.Equal([mate, fighter], strikers);
        // The sum on the screen must equal what the leader has lost of its 60 HP by the rules.
        Assert.Equal(60 - leader.HP, world.Shown.Dealt.Damage);
    }, wave: 2);

    [Fact]
    public void The_fighter_who_has_beaten_the_leader_is_remembered_though_another_ends_the_fight() => screen.Fight("STG009_1", (player, scene) =>
    {
        var (battle, world) = (scene.Battle, scene.World);
        var leader = battle.player2.fighterList.Find(world.Cast.IsLeader)!;
        var first = Beat([leader]);
        Assert.Equal(first, world.Knockouts.LastStriker);
        // Waits for the panel to close, because AwaitChoice could otherwise return in the turn
        // that is still ending.
        player.WaitFor(() => !scene.Panel.IsOpen);
        player.AwaitChoice();
        // The two strikers have to be different, or the last check would prove nothing.
        Assert.NotEqual(first, Beat([.. battle.player2.fighterList.Where(static enemy => enemy.IsStanding)]));
        player.WaitFor(() => battle.gameEnd);
        // The end of the battle must not replace the one who felled the leader.
        Assert.Equal(first, world.Knockouts.LastStriker);

        // Lets the fighter whose turn it is fell all given enemies with one skill, waits until
        // they are down, and returns that fighter. For several enemies, the positions change from
        // "oooo" to "cccc", so that one use strikes them together.
        Character Beat(List<Character> enemies)
        {
            var (fighter, skill) = (battle.GetNowTurnFighter()!, GameContent.BuiltIn.GetSkill("SKI_ACB_001")!.Clone());
            (skill.accuracy, skill.positionCanUseSkill, skill.positionSkillTarget, fighter.SP) = (300, "oooo", enemies.Count > 1 ? "cccc" : "oooo", fighter.maxSP);
            foreach (var enemy in enemies) (enemy.HP, enemy.lastStand, enemy.dodge) = (1, true, 0);
            fighter.skillList.Insert(0, skill);
            Assert.Equal("", battle.player1.UseSkill(fighter, skill, enemies));
            player.WaitFor(() => enemies.TrueForAll(enemy => world.Find(enemy)!.IsDown));
            return fighter;
        }
    }, wave: 99);

    [Fact]
    public void A_group_attack_shows_each_number_over_its_victim_and_then_the_sum_over_the_team() => screen.Fight("STG001_5", (player, scene) =>
    {
        var (battle, enemy) = (scene.Battle, scene.Battle.player2.fighterList[0]);
        var skill = GameContent.BuiltIn.GetSkill("SKI_ACB_001")!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, skill.positionSkillTarget, skill.magnitue4, enemy.criRate) = (300, "oooo", "cccc", 0, 1000);
        // The enemy has no other skill, and its critical rate makes all numbers large, which is
        // the hardest case for the space over the heads.
        enemy.skillList = [skill];
        player.Press(Keys.Z);
        var choice = Choice.Use(enemy, skill, battle.player1.fighterList) with { ByScript = true };
        // Refused until it is the enemy's turn, so it is tried again until the answer is empty.
        player.WaitFor(() => battle.Choose(choice).Length == 0);
        var victims = battle.player1.fighterList.ConvertAll(one => scene.World.Find(one)!);
        player.WaitFor(() => victims.TrueForAll(static body => body.Words.Any(static words => words.Contains("Critical", StringComparison.Ordinal))));
        player.Picture("critical numbers of a group", after: .3f);
        // No text of one victim may reach across the middle of another's head, or it would be read
        // as that one's damage.
        Assert.All(victims, body => Assert.DoesNotContain(victims, other => other != body && body.Texts.Shown.Select(static text => text.Place).Any(place => place.Left < other.Head.X && place.Right > other.Head.X)));
        // The sum comes after the single numbers and has to be made of more than one.
        player.WaitFor(() => scene.World.Shown.Dealt is { Numbers: > 1, IsOwn: true } && player.Sees($"{scene.World.Shown.Dealt.Damage} TOTAL"));
        player.Picture("sum of an enemy's attack", after: .3f);
        // The left half belongs to the player's team, which was struck here.
        Assert.InRange(player.MiddleOf($"{scene.World.Shown.Dealt.Damage} TOTAL").X, 0, Canvas.Width / 2);
    });

    [Fact]
    public void The_word_for_the_last_blow_comes_with_the_fall() => screen.Fight("STG001_2", (player, scene) =>
    {
        var leader = scene.Battle.player2.fighterList.Find(scene.World.Cast.IsLeader)!;
        // Fells everybody but the leader, from a copy of the list, so that the leader's fall alone
        // decides the last wave.
        foreach (var enemy in scene.Battle.player2.fighterList.Where(enemy => enemy != leader).ToList())
        {
            enemy.lastStand = true;
            enemy.DamagedWithOutAttack(999);
        }
        player.Press(Keys.A);
        // The wait for an enemy list of one makes sure that the fallen have left before the next
        // choice is awaited.
        player.WaitFor(() => scene.Battle.player2.fighterList.Count == 1);
        player.AwaitChoice();
        var fighter = scene.Battle.GetNowTurnFighter()!;
        var skill = GameContent.BuiltIn.GetSkill("SKI_ACB_001")!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, skill.positionSkillTarget) = (300, "oooo", "oooo");
        (leader.HP, leader.lastStand, leader.dodge) = (1, true, 0);
        fighter.skillList.Insert(0, skill);
        Assert.Equal("", scene.Battle.player1.UseSkill(fighter, skill, [leader]));
        // The HP are gone as soon as the rules have settled the blow. The word is expected later,
        // but still before the battle is declared over.
        player.WaitFor(() => leader.HP < 1);
        player.WaitFor(() => player.Sees("KNOCKOUT!"));
        Assert.False(scene.Battle.gameEnd);
        // Six pictures at .4 seconds follow the fall for 2.4 seconds, to be judged by eye.
        for (var at = 1; at <= 6; at++) player.Picture($"last fall {at}", after: .4f);
    }, wave: StageLibrary.Create("STG001_2")!.eventBlockList.Count);
}
