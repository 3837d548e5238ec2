/*
 * Plays the tutorial with keys and clicks and checks its pages, the practice battle and the real
 * fight that follows. Nearly all tests start in Begin, which signs in a learner and hands over the
 * player, the scene and the talk. Listen moves the pages on, AwaitTurn and AwaitAct lead to a turn
 * in the practice battle, and AwaitEnemy leads to the first one in the real fight.
 * Tutorial.Practice is null once the BREAK_IN page is reached, so from there on the tests use
 * scene.Panel, scene.World and scene.Battle.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Tutorial;
using Dorvane.Engine.Typography;
using Dorvane.Engine.Widgets;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Tutorial;

[Collection(ScreenCollection.Name)]
public sealed class TutorialTests(ScreenFixture screen)
{
    /// <summary>
    /// The learner's sign-in is what gives the scene a Tutorial, which the tests take for granted.
    /// Exact counts further down, such as the 10 to 14 deeds in the practice, are checked with the
    /// default seed, so another one may move them.
    /// </summary>
    void Begin(Action<GamePlayer, PlayScene, Talk> play, ulong? seed = 1) => screen.Play(player =>
    {
        player.SignIn("Riko", learns: true);
        var scene = player.Fight;
        play(player, scene, scene.Tutorial!.Talk);
    }, seed: seed);

    /// <summary>Continues the lesson with Space until a certain page, or its end. No page is cut short.</summary>
    internal static void Listen(GamePlayer player, Func<Dialog, bool>? until = null)
    {
        // The condition is asked before each press, so the page that meets it stays open, and if
        // it holds at once no key is pressed. The same Space also plays the practice turns, which
        // is how Listen alone gets as far as the break-in. If the condition never holds, it
        // returns at the lesson's end.
        for (var lesson = player.Fight.Tutorial!; !lesson.IsOver && until?.Invoke(lesson.Talk.Page) != true; player.Wait(.1f))
            if (lesson.Talk.CanGoOn) player.Press(Keys.Space);
    }

    /// <summary>Between two turns, the fight waits until the words have been read.</summary>
    static void ReadOn(GamePlayer player, PlayScene scene)
    {
        // The pattern doesn't match when Tutorial is null, so a call without a lesson does
        // nothing.
        if (scene.Tutorial is { IsReading: true, Talk.CanGoOn: true }) player.Press(Keys.Space);
    }

    /// <summary>Waits for the player's turn in the practice battle, and reads on before it.</summary>
    static UIPlayCore AwaitTurn(GamePlayer player, PlayScene scene)
    {
        var panel = scene.Tutorial!.Practice!.Panel;
        // ReadOn has to run at each look and not once before the wait: new words can come up
        // meanwhile, and the panel would not open until they are read.
        player.WaitFor(() =>
        {
            ReadOn(player, scene);
            return panel.IsOpen && (panel.Skills.IsAtRest || panel.Find("skills") is not null);
        });
        // Waits until the camera has stopped and the widgets are in place.
        player.Wait(.5f);
        // The pointer stays where the last click left it. A fixed place lets each turn start
        // alike, with no target marked by an old position.
        player.PointAt(new Point(960, 400));
        return panel;
    }

    /// <summary>Reads on to the turn in which something is asked for.</summary>
    static UIPlayCore AwaitAct(GamePlayer player, PlayScene scene, Dialog.Act act)
    {
        // Listen leaves the page open that asks for the act. AwaitTurn then reads its words away
        // if the fight is waiting for them, and the page stays the current one during the turn.
        Listen(player, page => page.act == act);
        return AwaitTurn(player, scene);
    }

    /// <summary>
    /// The filter runs at each enumeration, so a stored result would follow the fighters as they
    /// fall and rise. Ownership is asked of the real fight's world, although the bodies are those
    /// of the practice.
    /// </summary>
    static IEnumerable<FighterBody> Opponents(PlayScene scene) =>
        scene.Tutorial!.Practice!.World.Bodies.Where(body => !scene.World.IsOwn(body.Fighter) && body is { IsDown: false, HasLeft: false });

    /// <summary>Waits until an enemy has broken into the hall and the player can act.</summary>
    static void AwaitEnemy(GamePlayer player, PlayScene scene)
    {
        player.WaitFor(() => scene.Panel is { Skills.IsAtRest: false, News.IsShown: false });
        // The words are short.
        player.Wait(1);
    }

    [Fact]
    public void A_lesson_that_was_broken_off_is_not_offered_again()
    {
        // Both plays get the same profile directory, so the second starts from what the first has
        // stored there. With separate directories the second player would be a new one, and the
        // test would say nothing about a broken-off lesson.
        var profile = Directory.CreateTempSubdirectory("dorvane-").FullName;
        screen.Play(player => player.SignIn(learns: true), profile);
        screen.Play(player => player.SignInAgain("Lobby"), profile);
        Directory.Delete(profile, recursive: true);
    }

    [Fact]
    public void The_first_battle_is_explained_and_one_attack_guided_before_others_break_in() => Begin((player, scene, talk) =>
    {
        var panel = AwaitAct(player, scene, Dialog.Act.COMBINATION);
        Assert.True(player.Sees("Press the skill button.") && player.Sees("Select the position of opponent's unit to land."));
        player.Picture("lesson combination");
        // Choosing the skill takes no turn, so the panel is still open after this click. Only the
        // click on the enemy completes the choice and closes it.
        player.Click(panel.Find("combination")!.Value.Center);
        Assert.True(panel.IsOpen);
        player.Click(panel.Find("enemy")!.Value.Center);
        Assert.False(panel.IsOpen);
        player.WaitFor(() => player.Sees("Great! You did it!"));

        // All that is said before a fight is said before the enemies come, and the last words when they are there.
        Listen(player, static page => page.show == Dialog.Show.BREAK_IN);
        Assert.Null(scene.Tutorial!.Practice);
        AwaitEnemy(player, scene);
        player.WaitFor(() => player.Sees("Now, let the battle begin!"));
        // The first of them can be struck at once, and calls the others then.
        Assert.Single(scene.World.Bodies, static body => body.Elsewhere is not null);
        // One press does two things: it ends the last words and with them the lesson, and it makes
        // the first choice of the real fight. That is why Choices holds exactly one entry right
        // after it.
        player.Press(Keys.Space);
        Assert.True(scene.Tutorial.IsOver);
        Assert.Single(scene.Battle.Choices);
        player.WaitFor(() => scene.World.Bodies.All(static body => body.Elsewhere is null));
    });

    [Fact]
    public void An_enemy_who_enters_while_the_player_chooses_can_be_attacked() => Begin((player, scene, _) =>
    {
        Listen(player, static page => page.show == Dialog.Show.BREAK_IN);
        AwaitEnemy(player, scene);
        player.Press(Keys.Space);
        player.WaitFor(() => scene.Panel.IsOpen);
        // Exactly one enemy is still on its way when the panel opens. It is kept here, because
        // once it has arrived nothing in Elsewhere tells it from the others. Right then moves the
        // mark before Space strikes, and the last choice has to name this fighter.
        var late = Assert.Single(scene.World.Bodies, static body => body.Elsewhere is not null);
        player.WaitFor(() => late.Elsewhere is null);
        player.Press(Keys.Right);
        player.Press(Keys.Space);
        Assert.False(scene.Panel.IsOpen);
        Assert.Equal([late.Fighter.ID], scene.Battle.Choices[^1].Targets);
    });

    [Fact]
    public void The_practice_begins_with_an_attack_that_the_player_watches() => Begin((player, scene, _) =>
    {
        Assert.True(SeesBlow(within: 2));

        bool SeesBlow(float within)
        {
            // Looks about 20 times in two seconds, 0.1 seconds apart. A blow counts only while its
            // body is still acting, so much longer steps could miss it. No key is pressed, which
            // shows that the attack comes without the player.
            for (; within > 0; within -= .1f, player.Wait(.1f))
                if (scene.Tutorial!.Practice!.World.Bodies.Any(static body => body is { IsActing: true, HasStruck: true })) return true;
            return false;
        }
    });

    [Fact]
    public void No_page_goes_on_by_itself() => Begin((player, scene, talk) =>
    {
        foreach (var words in (string[])["Welcome to the training room", "allow me to introduce Vuvav", "It takes hard work"])
        {
            // Waiting for CanGoOn first means that the 30 seconds begin when the page is ready to
            // be left. Otherwise they would partly test how long it takes to open.
            player.WaitFor(() => player.Sees(words) && talk.CanGoOn);
            player.Wait(30);
            Assert.True(player.Sees(words));
            player.Press(Keys.Space);
        }
    });

    [Fact]
    public void Every_page_is_above_the_heads_and_says_what_to_do() => Begin((player, scene, talk) =>
    {
        var said = new List<string>();
        // The condition serves as an observer here. Listen asks it before each press, with no time
        // passing in between, so each page with words is checked before it is left. Pages that
        // can't go on yet are passed over, because their words may not be complete.
        Listen(player, page =>
        {
            if (!talk.CanGoOn || !talk.HasWords) return false;
            // Leaves out short labels such as SKIP with its 4 letters. A message drawn in a text
            // of 20 characters or fewer would be left out as well and then be missed below.
            said.AddRange(player.Texts.Where(static text => text.Length > 20));
            Assert.InRange(talk.Bottom, 0, 320);
            Assert.NotEqual("", talk.Order);
            return page.show == Dialog.Show.KNOCK;
        });
        // The script holds markup that is not drawn, so it is stripped before the comparison.
        // TakeWhile ends before the KNOCK page, the one at which Listen was told to stop.
        foreach (var page in Dialog.Read(TutorialController.Script).TakeWhile(static page => page.show != Dialog.Show.KNOCK))
            Assert.Contains(said, text => text.Contains(TextMarkup.Strip(page.message.Trim()), StringComparison.Ordinal));
        foreach (var order in (string[])["it softens the next blow", "it makes the next blow miss", "it stops both opponents", "you both strike whoever is marked", "nobody can strike from here"])
            Assert.Contains(said, text => text.Contains(order, StringComparison.Ordinal));
    });

    [Fact]
    public void A_click_on_the_words_leads_on_and_takes_no_turn() => Begin((player, scene, talk) =>
    {
        var panel = AwaitTurn(player, scene);
        player.WaitFor(() => talk.CanGoOn);
        // The words lie over the battle, so a click on them could also strike. Equal sums before
        // and after show that the page went on and no opponent was hit.
        var health = Opponents(scene).Sum(static body => body.Fighter.HP);
        player.Click(talk.Place.Center);
        player.WaitFor(() => player.Sees("allow me to introduce Vuvav"));
        Assert.Equal(health, Opponents(scene).Sum(static body => body.Fighter.HP));
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void In_the_second_turn_the_player_can_prevent_an_attack(bool sees) => Begin((player, scene, talk) =>
    {
        // The first turn is played with Space alone. It is the second in which an opponent is
        // winding up for a blow that can be prevented.
        AwaitTurn(player, scene);
        player.Press(Keys.Space);
        player.Wait(1);
        var panel = AwaitTurn(player, scene);
        var practice = scene.Tutorial!.Practice!.World;
        var striker = Assert.Single(practice.Bodies, static body => body.IsWindingUp);
        var own = practice.Bodies.Where(body => practice.IsOwn(body.Fighter)).ToList();
        var health = own.Sum(static body => body.Fighter.HP);
        player.WaitFor(() => !panel.News.IsShown);
        player.Picture("lesson next", after: 1);
        // Space alone does what the banner says.
        if (!sees) player.Press(Keys.Right);
        player.Press(Keys.Space);
        player.WaitFor(() => !panel.IsOpen);
        // If sees is true, Space strikes the marked opponent, which falls before its blow. If it
        // is false, Right has moved the mark to someone else, so the striker keeps its health and
        // the player's side must lose some.
        Assert.Equal(sees, striker.Fighter.HP < 1);
        if (!sees) player.WaitFor(() =>
        {
            ReadOn(player, scene);
            return own.Sum(static body => body.Fighter.HP) < health;
        });
    });

    [Fact]
    public void Clicks_beside_all_targets_show_what_to_click_before_the_fighter_chooses_for_itself() => Begin((player, scene, talk) =>
    {
        var panel = AwaitTurn(player, scene);
        player.WaitFor(() => talk.CanGoOn && !panel.News.IsShown);
        // The number matters: the first two clicks leave the panel open, and the third closes it,
        // because the fighter then chooses for itself.
        for (var click = 0; click < 2; click++) player.Click(new Point(1800, 700));
        Assert.True(panel.IsOpen);
        player.Click(new Point(1800, 700));
        Assert.False(panel.IsOpen);
    });

    [Theory]
    [InlineData(Dialog.Act.BUFF, "THE SHIELD HELD!")]
    [InlineData(Dialog.Act.DEBUFF, "BLINDED: IT MISSED!")]
    [InlineData(Dialog.Act.ULTIMATE, "DISARMED: NO BLOW AT ALL!")]
    public void A_page_about_a_card_comes_with_a_blow_that_it_answers(Dialog.Act act, string outcome) => Begin((player, scene, talk) =>
    {
        var panel = AwaitAct(player, scene, act);
        Assert.Single(Opponents(scene), static body => body.IsWindingUp);
        player.Picture("lesson do " + act, after: .5f);
        // The panel finds its skills by the name of the act in lower case, so BUFF is looked up as
        // "buff". Renaming a member of Dialog.Act without the panel's name leaves nothing to find,
        // and Value throws.
        player.Click(panel.Find($"{act}".ToLowerInvariant())!.Value.Center);
        player.Press(Keys.Space);
        player.WaitFor(() =>
        {
            ReadOn(player, scene);
            return player.Sees(outcome);
        });
    });

    [Theory]
    [InlineData(Dialog.Act.DEBUFF)]
    [InlineData(Dialog.Act.COMBINATION)]
    public void A_click_on_an_opponent_is_a_plain_blow_and_after_two_of_them_the_lesson_goes_on(Dialog.Act act) => Begin((player, scene, talk) =>
    {
        AwaitAct(player, scene, act);
        for (var blow = 0; blow < 2; blow++)
        {
            var panel = AwaitTurn(player, scene);
            // The page asks for the same act in both turns, but its words are shown only in the
            // first: HasWords is true for blow 0 and false for blow 1. After the second blow the
            // page has to be another one.
            Assert.Equal((act, true, blow == 0), (talk.Page.act, panel.Choice.HasToChoose, talk.HasWords));
            var enemy = Opponents(scene).First();
            // Full health is what the blow is measured against. An opponent hurt in an earlier
            // turn would meet the wait below at once, without being struck.
            enemy.Fighter.HP = enemy.Fighter.maxHP;
            player.PointAt(enemy.Place.Center);
            player.Wait(.5f);
            player.Click(enemy.Place.Center);
            Assert.False(panel.IsOpen);
            player.WaitFor(() => enemy.Fighter.HP < enemy.Fighter.maxHP);
        }
        AwaitTurn(player, scene);
        Assert.NotEqual(act, talk.Page.act);
    });

    /// <summary>On the hall's wall, on the words, and on a team-mate.</summary>
    [Theory]
    [InlineData(1800, 700)]
    [InlineData(960, 180)]
    [InlineData(420, 520)]
    public void Clicking_one_place_all_the_time_leads_to_the_real_fight_too(int x, int y) => Begin((player, scene, talk) =>
    {
        // With 0.2 seconds after each click, 500 clicks take at least 100 seconds of play, which
        // is the limit. Practice is read anew each time, since it turns null when the real fight
        // takes over.
        for (var click = 0; click < 500 && scene.Tutorial!.Practice is not null; click++)
        {
            player.Click(new Point(x, y));
            player.Wait(.2f);
        }
        Assert.Null(scene.Tutorial!.Practice);
    });

    [Fact]
    public void After_a_shove_no_attack_works_until_the_player_has_changed_places() => Begin((player, scene, talk) =>
    {
        AwaitAct(player, scene, Dialog.Act.MOVE);
        // Another action doesn't stand for it.
        for (var turn = 0; turn < 3; turn++)
        {
            player.Press(Keys.A);
            // As long as the page asks for a move, no attack may be the chosen skill. No choice at
            // all passes too, because a null Chosen is not equal to Attack.
            Assert.NotEqual(SkillCore.SkillAttackType.Attack, AwaitTurn(player, scene).Chosen?.skillAttackType);
        }
        Assert.Equal(Dialog.Act.MOVE, talk.Page.act);
        // S and then Space make the change of places. The page stops asking for an act after it,
        // and an attack is chosen again at the next turn.
        player.Press(Keys.S);
        player.Press(Keys.Space);
        player.WaitFor(() => talk.Page.act == Dialog.Act.NONE);
        Assert.Equal(SkillCore.SkillAttackType.Attack, AwaitTurn(player, scene).Chosen?.skillAttackType);
    });

    /// <summary>Strikes with nothing but plain blows, so that the opponents often strike, too.</summary>
    [Fact]
    public void Opponents_get_up_again_and_no_fighter_of_the_player_falls() => Begin((player, scene, talk) =>
    {
        // The fallen are gathered turn by turn, because an opponent that gets up again would be
        // missing from a look at the end. The own bodies are listed now, to be compared with that
        // set when the loop is over.
        var (own, fallen) = (scene.Tutorial!.Practice!.World.Bodies.Where(body => scene.World.IsOwn(body.Fighter)).ToList(), new HashSet<FighterBody>());
        for (AwaitTurn(player, scene); talk.Page.act != Dialog.Act.MOVE; AwaitTurn(player, scene))
        {
            // Opponents leaves out whoever lies down, so two at the start of each turn means that
            // those who fell have risen.
            Assert.Equal(2, Opponents(scene).Count());
            player.Press(Keys.Q);
            player.Click(Opponents(scene).First().Place.Center);
            fallen.UnionWith(scene.Tutorial.Practice.World.Bodies.Where(static body => body.Fighter.HP <= 0));
        }
        Assert.NotEmpty(fallen);
        Assert.Empty(fallen.Intersect(own));
    });

    [Fact]
    public void The_real_fight_waits_untouched_for_its_first_choice() => Begin((player, scene, talk) =>
    {
        player.WaitFor(() => scene.Battle.IsWaitingForChoice);
        var before = State();
        var deeds = 0;
        // The practice is gone when Listen returns, so its deeds have to be counted by a handler
        // that is attached beforehand.
        scene.Tutorial!.Practice!.Acted += () => deeds++;
        Listen(player, static page => page.show == Dialog.Show.BREAK_IN);
        // Meanwhile there was much to do in the other one, but not too much.
        Assert.InRange(deeds, 10, 14);
        Assert.Null(scene.Tutorial.Practice);
        Assert.True(scene.Battle.IsWaitingForChoice);
        Assert.Empty(scene.Battle.Choices);
        Assert.Equal(before, State());

        // One line for each fighter of both sides, with its place, health, points and number of
        // buffs. Compared as text, a difference shows which fighter has changed.
        string State() => string.Join('\n', scene.Battle.player1.fighterList.Concat(scene.Battle.player2.fighterList)
            .Select(static fighter => $"{fighter.ID} {fighter.positionInTeam} {fighter.HP} {fighter.SP} {fighter.buffList.Count}"));
    });

    [Fact]
    public void With_the_plainest_choices_the_first_real_blow_is_critical_and_the_fight_is_won_without_loss() => Begin((player, scene, talk) =>
    {
        Listen(player, static page => page.show == Dialog.Show.BREAK_IN);
        AwaitEnemy(player, scene);
        player.Press(Keys.Space);
        // There is no wait after the press, so the blow must have been worked out at once. HP
        // above 0 also demands that the enemy survives the critical hit.
        Assert.Contains(scene.Battle.player2.fighterList, static enemy => enemy is { HP: > 0, LastHit.IsCritical: true });
        for (; !scene.Battle.gameEnd; player.Wait(.1f))
            if (scene.Panel.IsOpen) player.Press(Keys.Space);
        Assert.True(scene.Battle.Result.isPassed);
        // Choices made by the script are in the same list and must not count. Here 5 or 6 of the
        // player's own have to be enough.
        Assert.InRange(scene.Battle.Choices.Count(static choice => !choice.ByScript), 5, 6);
        Assert.Empty(scene.Battle.player1.fighterDeadList);
    }, seed: null);

    [Fact]
    public void Skipping_the_lesson_takes_a_confirmation_and_counts_as_a_victory() => Begin((player, scene, talk) =>
    {
        player.WaitFor(() => talk.IsShown);
        player.Click("SKIP");
        player.Picture("lesson skip", after: 1);
        // Who presses Space all the time goes on with the lesson.
        player.Press(Keys.Space);
        // Space must not have confirmed the question: the fight has not ended and the talk is
        // still there. SKIP therefore has to be clicked once more before Confirm.
        Assert.Equal((false, true), (scene.Battle.gameEnd, talk.IsShown));
        player.Click("SKIP");
        player.Click("Confirm");
        player.Wait(.3f);
        Assert.True(scene.Battle.Result.isPassed);
        player.WaitForScene("PlayResult");
        player.WaitFor(() => player.Sees("join your team!"));
        // Both words have to be missing. The wait above makes sure that the page has been drawn,
        // as an empty one would pass this check too.
        Assert.False(player.Sees("VICTORY") || player.Sees("SCORE"));
    });

    [Fact]
    public void The_last_pages_can_be_skipped_too() => Begin((player, scene, talk) =>
    {
        // At this page the practice is already over, so the skip falls between it and the real
        // fight, where no battle has been played to its end.
        Listen(player, static page => page.show == Dialog.Show.BREAK_IN);
        player.Click("SKIP");
        player.Click("Confirm");
        player.WaitForScene("PlayResult");
        Assert.True(scene.Battle.Result.isPassed);
    });

    [Fact]
    public void Space_leads_on_from_the_result_once_it_strikes_no_more() => Begin((player, _, talk) =>
    {
        player.WaitFor(() => talk.IsShown);
        player.Click("SKIP");
        player.Click("Confirm");
        player.WaitForScene("PlayResult");
        // Six presses 0.4 seconds apart stand for a player who is still striking. For these 2.4
        // seconds they must not lead away from the result.
        for (var blow = 0; blow < 6; blow++)
        {
            player.Press(Keys.Space);
            player.Wait(.4f);
        }
        player.StaysIn("PlayResult");
        // The first reward is always something to wear in the next fight, which is put on at once.
        player.WaitFor(() => player.Sees("OPEN YOUR BOXES"));
        Hammer(() => player.Sees("YOUR TEAM GAINS MOST"));
        Assert.Contains(player.Game.Session.fighters!, static fighter => fighter.equipments is { Count: > 0 });
        // After a while, Space leads on even if the player has never paused.
        Hammer(() => player.Game.Scenes.CurrentName != "PlayResult");
        // The GRIT that has just been won is enough for two levels, and the second one makes a skill stronger.
        player.WaitForScene("Gym");
        player.WaitFor(() => player.Sees("LEVEL 2 FOR"));
        player.Wait(1.5f);
        player.Press(Keys.Enter);
        player.WaitFor(() => player.Sees("WHICH SKILL GETS STRONGER?"));
        player.Wait(4);
        // The gain has been seen by now, so one stroke is enough.
        player.Press(Keys.Enter);
        // One fighter has to meet all of this: level 3 with no skill point left shows that the
        // point was spent, and a skill above level 1 shows what it was spent on.
        player.WaitFor(() => player.Game.Session.fighters!.Exists(static fighter => fighter is { level: 3, skill_point: 0 } && fighter.skills!.Exists(static skill => skill.skill_level > 1)));
        // The next level takes rubies, so Space leads to the first street.
        player.Wait(8);
        player.Press(Keys.Space);
        player.WaitForScene("StageDetails");

        // Presses Space until the condition holds, at most 40 times with 0.4 seconds after each,
        // so for 16 seconds or more. The wait in the loop keeps a press from falling into a
        // pending request or a scene change. If the condition still fails, the message lists the
        // texts on the screen.
        void Hammer(Func<bool> isEnough)
        {
            for (var press = 0; press < 40 && !isEnough(); press++)
            {
                player.Press(Keys.Space);
                player.Wait(.4f);
                player.WaitFor(() => !player.Game.Screen.IsWaiting && !player.Game.Scenes.IsChanging);
            }
            Assert.True(isEnough(), string.Join(" | ", player.Texts));
        }
    });
}
