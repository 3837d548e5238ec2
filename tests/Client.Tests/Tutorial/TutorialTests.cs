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
    void Begin(Action<GamePlayer, PlayScene, Talk> play, ulong? seed = 1) => screen.Play(player =>
    {
        player.SignIn("Riko", learns: true);
        var scene = player.Fight;
        play(player, scene, scene.Tutorial!.Talk);
    }, seed: seed);

    /// <summary>Continues the dialogue with Space until a certain page, or the end of the tutorial. No page is cut short.</summary>
    internal static void Listen(GamePlayer player, Func<Dialog, bool>? until = null)
    {
        for (var talk = player.Fight.Tutorial!.Talk; !talk.IsOver && until?.Invoke(talk.Page) != true; player.Wait(.1f))
            if (talk.CanGoOn) GoOn(player);
    }

    /// <summary>Space answers no danger, so a skill has to be chosen then.</summary>
    static void GoOn(GamePlayer player) => player.Press(player.Sees("It's your choice") ? Keys.Q : Keys.Space);

    /// <summary>Waits for something in the practice battle, and reads on between two turns.</summary>
    static void Await(GamePlayer player, PlayScene scene, Func<bool> condition)
    {
        for (var (talk, practice) = (scene.Tutorial!.Talk, scene.Tutorial.Practice!); !condition(); player.Wait(.1f))
        {
            player.WaitFor(() => condition() || practice.IsWaiting && talk.CanGoOn);
            if (!condition()) player.Press(Keys.Space);
        }
    }

    /// <summary>Waits for the player's turn in the practice battle.</summary>
    static UIPlayCore AwaitTurn(GamePlayer player, PlayScene scene)
    {
        Await(player, scene, () => scene.Tutorial!.Practice!.Panel is { IsOpen: true } panel && (panel.Skills.IsAtRest || panel.Find("skills") is not null));
        // Waits until the camera has stopped and the widgets are in place.
        player.Wait(.5f);
        player.PointAt(new Point(960, 400));
        return scene.Tutorial!.Practice!.Panel;
    }

    /// <summary>Waits until somebody has broken into the hall and the player can act.</summary>
    static void AwaitEnemy(GamePlayer player, PlayScene scene)
    {
        player.WaitFor(() => scene.Panel is { Skills.IsAtRest: false, News.IsShown: false });
        // The words are short.
        player.Wait(1);
    }

    [Fact]
    public void A_lesson_that_was_broken_off_is_not_offered_again()
    {
        var profile = Directory.CreateTempSubdirectory("dorvane-").FullName;
        screen.Play(player => player.SignIn(learns: true), profile);
        screen.Play(player => player.SignInAgain("Lobby"), profile);
        Directory.Delete(profile, recursive: true);
    }

    [Fact]
    public void The_first_battle_is_explained_and_one_attack_guided_before_others_break_in() => Begin((player, scene, talk) =>
    {
        Listen(player, static page => page.actionType == Dialog.ActionType.TARGET_CLICK);
        Assert.Equal("combination", talk.Page.target);
        var panel = AwaitTurn(player, scene);
        // No target is marked until the player has selected the skill.
        Assert.Null(panel.Find("enemy"));
        player.Click(new Point(960, 500));
        player.Click(panel.Find("attack")!.Value.Center);
        player.Press(Keys.A);
        Assert.Equal("combination", talk.Page.target);
        player.Click(panel.Find("combination")!.Value.Center);
        // The player needn't wait for the end of the text.
        Assert.Equal("enemy", talk.Page.target);
        Assert.True(panel.IsOpen);
        player.Click(panel.Find("enemy")!.Value.Center);
        Assert.False(panel.IsOpen);
        player.WaitFor(() => player.Sees("did it"));

        // All that is said before a fight is said before the enemies come, and the last words when they are there.
        Listen(player, static page => page.show == Dialog.Show.BREAK_IN);
        Assert.Null(scene.Tutorial!.Practice);
        AwaitEnemy(player, scene);
        player.WaitFor(() => talk.IsThere);
        Assert.Equal(44, talk.PageIndex);
        // The first of them can be struck at once, and calls the others then.
        Assert.Single(scene.World.Bodies, static body => body.Elsewhere is not null);
        player.Press(Keys.Space);
        Assert.True(talk.IsOver);
        Assert.Single(scene.Battle.Choices);
        player.WaitFor(() => scene.World.Bodies.All(static body => body.Elsewhere is null));
    });

    [Fact]
    public void Who_runs_in_while_the_player_chooses_can_be_struck() => Begin((player, scene, _) =>
    {
        Listen(player, static page => page.show == Dialog.Show.BREAK_IN);
        AwaitEnemy(player, scene);
        player.Press(Keys.Space);
        player.WaitFor(() => scene.Panel.IsOpen);
        var late = Assert.Single(scene.World.Bodies, static body => body.Elsewhere is not null);
        player.WaitFor(() => late.Elsewhere is null);
        player.Press(Keys.Right);
        player.Press(Keys.Space);
        Assert.False(scene.Panel.IsOpen);
        Assert.Equal([late.Fighter.ID], scene.Battle.Choices[^1].Targets);
    });

    [Fact]
    public void They_fight_before_the_player_who_has_just_come_in() => Begin((player, scene, _) =>
    {
        Assert.True(SeesBlow(within: 2));

        bool SeesBlow(float within)
        {
            for (; within > 0; within -= .1f, player.Wait(.1f))
                if (scene.Tutorial!.Practice!.World.Bodies.Any(static body => body is { IsActing: true, HasStruck: true })) return true;
            return false;
        }
    });

    [Fact]
    public void No_words_go_on_by_themselves_and_between_two_turns_somebody_acts_after_each_click() => Begin((player, scene, talk) =>
    {
        Stays("Welcome to the training room, new coach! This is where champions are made, and I'll be your guide on this journey.");
        player.Press(Keys.Space);
        Stays("allow me to introduce Vuvav");
        player.Press(Keys.Space);
        player.WaitFor(() => scene.Tutorial!.Practice!.World.Star is { } star && !scene.World.IsOwn(star.Fighter));
        Stays("Training is serious business");

        void Stays(string words)
        {
            player.WaitFor(() => player.Sees(words) && talk.CanGoOn);
            player.Wait(30);
            Assert.True(player.Sees(words));
        }
    });

    [Fact]
    public void Each_explanation_comes_alone_and_whole_with_the_click_that_it_is_about_and_nobody_who_talks_asks_for_one() => Begin((player, scene, talk) =>
    {
        (int Page, string Order)[] expected =
        [
            (13, "least HP"), (14, "fills the spirit"), (18, "lick"), (19, "an orange skill"), (20, "Now click an opponent"), (21, "softens the next blow"), (22, "makes the next blow miss"),
            (23, "stops both opponents"), (24, "full spirit soon burns out"), (28, "stands on yellow"), (29, "on pink"), (33, "Sable is marked"), (34, "Click "), (37, "Click MOVE"), (38, "first opponent up there"),
        ];
        var seen = new Dictionary<int, string>();
        for (var practice = scene.Tutorial!.Practice!; !practice.IsLastRound; player.Wait(.5f))
        {
            if (!(practice.Panel.IsOpen || practice.IsWaiting) || !talk.CanGoOn) continue;
            if (practice.IsWaiting) Assert.Equal(TutorialController.HowToReadOn, talk.Order);
            // The mark belongs to no page.
            else if (practice.Exercise?.Act == Dialog.Act.MARK) Assert.Contains("it marks Sable", talk.Order, StringComparison.Ordinal);
            else if (talk.IsChat) Assert.Equal(practice.HasActed ? "" : TutorialController.HowToStrike, talk.Order);
            else if (talk.HasWords && seen.TryAdd(talk.PageIndex, talk.Order)) Assert.Contains(TextMarkup.Strip(talk.Page.message.Trim()), string.Join('\n', player.Texts), StringComparison.Ordinal);
            player.Press(Keys.Space);
        }
        Assert.Equal(expected.Select(static one => one.Page), seen.Keys);
        Assert.All(expected, one => Assert.Contains(one.Order, seen[one.Page], StringComparison.Ordinal));
    });

    [Fact]
    public void Only_whoever_was_asked_for_the_weakest_and_strikes_another_hears_who_had_less_HP() => Begin((player, scene, talk) =>
    {
        var practice = scene.Tutorial!.Practice!;
        for (; !talk.Order.Contains("least HP", StringComparison.Ordinal); player.Wait(.5f))
            if ((practice.Panel.IsOpen || practice.IsWaiting) && talk.CanGoOn) player.Press(Keys.Space);
        player.WaitFor(() => practice.Panel.IsOpen && talk.CanGoOn);
        var other = practice.World.Bodies.Where(body => !scene.World.IsOwn(body.Fighter)).MaxBy(static body => body.Fighter.HP / (float)body.Fighter.maxHP)!;
        player.Click(other.Middle.ToPoint());
        player.WaitFor(() => player.Sees("HAD EVEN LESS HP"));
        player.Picture("lesson with a correction", after: .5f);
        player.WaitFor(() => practice.Panel.IsOpen && talk.CanGoOn && talk.Order.StartsWith("Click an opponent: each hit", StringComparison.Ordinal));
        other = practice.World.Bodies.Where(body => !scene.World.IsOwn(body.Fighter)).MaxBy(static body => body.Fighter.HP / (float)body.Fighter.maxHP)!;
        player.Click(other.Middle.ToPoint());
        for (var time = 0f; time < 4; time += .25f, player.Wait(.25f)) Assert.False(player.Sees("LESS HP"));
    });

    [Fact]
    public void Every_page_is_shown_whole_and_leaves_room_for_the_fight_and_short_ones_share_a_text() => screen.Play(player =>
    {
        var pages = Dialog.Read(TutorialController.Script);
        foreach (var page in pages)
        {
            var words = Say(page);
            Assert.Equal(page.message.Trim(), words.View.GetChildren(true).OfType<TextView>().Single().Text);
            Assert.InRange(words.View.Height!.Value, 1, 176);
        }
        var talk = Say(pages[15], pages[16], pages[17]);
        Assert.Equal((0, 1), talk.Pages);
        Assert.True(talk.GoOn());
        Assert.Equal((2, 2), talk.Pages);
        Assert.False(talk.GoOn());

        Subtitles Say(params ReadOnlySpan<Dialog> said)
        {
            var words = new Subtitles(player.Game.Ui, Talk.TextWidth);
            for (var page = 0; page < said.Length; page++) words.Add(page, "", said[page].message, lines: 3);
            words.Show();
            return words;
        }
    });

    [Fact]
    public void A_click_on_the_words_leads_on_and_is_answered_and_leaves_the_turn_to_the_player() => Begin((player, scene, talk) =>
    {
        var panel = AwaitTurn(player, scene);
        player.WaitFor(() => talk.CanGoOn);
        var enemies = scene.Tutorial!.Practice!.World.Bodies.Where(body => !scene.World.IsOwn(body.Fighter)).ToList();
        var health = enemies.Sum(static body => body.Fighter.HP);
        // Each click brings the next sentences, and after those the next page.
        for (var click = 0; click < 5 && talk.PageIndex < 2; click++) player.Click(talk.Place.Center);
        player.WaitFor(() => talk.PageIndex > 1);
        player.WaitFor(() => scene.Tutorial.Practice.World.Bodies.Any(static body => body.HasStruck));
        // Whoever stands behind a partner would strike that one.
        Assert.DoesNotContain(scene.Tutorial.Practice.World.Bodies, static body => body is { HasStruck: true, Slot: > 0 });
        player.Wait(1);
        Assert.True(panel.IsOpen);
        Assert.Equal(health, enemies.Sum(static body => body.Fighter.HP));
    });

    [Fact]
    public void The_player_strikes_whom_he_likes_and_brings_the_next_words_by_it() => Begin((player, scene, talk) =>
    {
        var panel = AwaitTurn(player, scene);
        var enemy = scene.Tutorial!.Practice!.World.Bodies.Last(body => !scene.World.IsOwn(body.Fighter) && body.Fighter.positionInTeam == 1);
        var health = enemy.Fighter.HP;
        player.Click(enemy.Place.Center);
        Assert.False(panel.IsOpen);
        player.WaitFor(() => enemy.Fighter.HP < health);
        AwaitTurn(player, scene);
        Assert.InRange(talk.PageIndex, 3, 5);
    });

    /// <param name="isContrary">Strikes somebody else than the words say.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Every_loss_of_HP_is_seen_as_a_blow_and_no_call_comes_before_its_turn_is_ready(bool isContrary) => Begin((player, scene, talk) =>
    {
        var health = new Dictionary<FighterBody, int>();
        for (var untilKey = 0f; scene.Tutorial!.Practice is { HasParted: false } practice; untilKey -= .05f)
        {
            player.Wait(.01f);
            foreach (var body in practice.World.Bodies)
            {
                if (health.TryGetValue(body, out var before) && body.Fighter.HP < before)
                    Assert.True(practice.World.Star is not null || body.Words.Any(static text => text.Contains(" -", StringComparison.Ordinal)), $"{body.Name} has lost HP for no reason on page {talk.PageIndex}.");
                health[body] = body.Fighter.HP;
            }
            Assert.False(talk.Task.act != Dialog.Act.NONE && !talk.IsAhead && player.Sees("Click a fighter with an arrow"), $"There is no arrow on page {talk.PageIndex}.");
            if (untilKey > 0 || !practice.IsWaiting && practice.Panel is not { IsOpen: true, News.IsShown: false } || talk is { IsThere: false } and not { GivesWay: true }) continue;
            if (isContrary) player.Press(Keys.Right);
            GoOn(player);
            untilKey = 1;
        }
    });

    [Fact]
    public void While_people_talk_a_banner_says_what_to_do_and_their_words_are_gone_after_it() => Begin((player, scene, talk) =>
    {
        AwaitTurn(player, scene);
        player.Press(Keys.Space);
        var panel = scene.Tutorial!.Practice!.Panel;
        player.WaitFor(() => !panel.IsOpen);
        Await(player, scene, () => panel is { IsOpen: true, News.IsShown: true });
        player.Wait(.2f);
        Assert.True(player.Sees("'S HIT ON ") && player.Sees("Hello, coach.") && talk.Order.Length == 0);
        player.Press(Keys.Space);
        player.Wait(.1f);
        Assert.False(panel.IsOpen || player.Sees("Hello, coach."));
        player.WaitFor(() => player.Sees("Now be on your guard!!"));
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void In_the_second_turn_a_blow_comes_unless_the_player_strikes_whoever_is_next(bool sees) => Begin((player, scene, talk) =>
    {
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
        // Space alone does what the words say.
        if (!sees) player.Press(Keys.Right);
        player.Press(Keys.Space);
        player.WaitFor(() => !panel.IsOpen);
        Assert.Equal(sees, striker.Fighter.HP < 1);
        if (sees) player.WaitFor(() => practice.Bodies.SelectMany(static body => body.Words).Contains("GOT YOU FIRST!"));
        else Await(player, scene, () => own.Sum(static body => body.Fighter.HP) < health);
    });

    /// <summary>On the first page, and where a card is asked for.</summary>
    [Theory]
    [InlineData(Dialog.Act.NONE, "Click a fighter with an arrow")]
    [InlineData(Dialog.Act.DEBUFF, "Try Scatter, or strike an opponent.")]
    public void A_click_beside_all_targets_is_answered_in_the_same_way_on_every_page_and_never_strikes(Dialog.Act act, string answer) => Begin((player, scene, talk) =>
    {
        Listen(player, page => page.act == act);
        player.WaitFor(() => talk is { IsThere: true, CanGoOn: true });
        var panel = AwaitTurn(player, scene);
        var world = scene.Tutorial!.Practice!.World;
        var mate = world.Bodies.Single(body => world.IsOwn(body.Fighter) && body.Fighter != world.Turns.Current);
        player.Click(new Point(1800, 700));
        player.WaitFor(() => player.Sees(answer));
        player.Click(mate.Place.Center);
        player.WaitFor(() => player.Sees($"{mate.Name} is on your side. {answer}"));
        Assert.True(panel.IsOpen);
        // Whoever still doesn't find anybody isn't left standing there.
        player.Click(new Point(1800, 700));
        Assert.False(panel.IsOpen);
        Assert.True(player.Sees("won't wait any longer!"));
    });

    /// <param name="obeys">Uses the card that the page asks for. Otherwise a blow knocks the striker out first.</param>
    [Theory]
    [InlineData(Dialog.Act.BUFF, false, "CLEVER: JUST IN TIME!")]
    [InlineData(Dialog.Act.BUFF, true, "THE SHIELD HELD!")]
    [InlineData(Dialog.Act.DEBUFF, false, "CLEVER: JUST IN TIME!")]
    [InlineData(Dialog.Act.DEBUFF, true, "BLINDED: IT MISSED!")]
    [InlineData(Dialog.Act.ULTIMATE, false, "CLEVER: JUST IN TIME!")]
    public void A_page_about_a_card_comes_with_a_blow_that_it_answers_and_an_own_answer_is_as_good(Dialog.Act act, bool obeys, string outcome) => Begin((player, scene, talk) =>
    {
        Listen(player, page => page.act == act);
        player.WaitFor(() => talk is { IsThere: true, CanGoOn: true });
        var (page, panel) = (talk.PageIndex, AwaitTurn(player, scene));
        var striker = Assert.Single(scene.Tutorial!.Practice!.World.Bodies, static body => body.IsWindingUp);
        striker.Fighter.HP = 1;
        if (obeys) player.Click(panel.Find($"{act}".ToLowerInvariant())!.Value.Center);
        else player.Press(Keys.Q);
        // The words stay until it is done.
        player.Wait(.1f);
        Assert.True(talk.IsShown);
        for (var aim = 0; !obeys && aim < 2 && panel.Find("enemy") != striker.PlaceWithBars; aim++) player.Press(Keys.Right);
        player.Press(Keys.Space);
        Await(player, scene, () => player.Sees(outcome));
        AwaitTurn(player, scene);
        Assert.True(talk.PageIndex > page);
    });

    /// <summary>Brings the last round, and whoever announces a blow in it.</summary>
    static FighterBody AwaitLastRound(GamePlayer player, PlayScene scene, Action<PracticeFight>? before = null)
    {
        var (practice, talk) = (scene.Tutorial!.Practice!, scene.Tutorial.Talk);
        Listen(player, static page => page.show == Dialog.Show.ORDER);
        player.WaitFor(() => talk is { IsThere: true, CanGoOn: true });
        before?.Invoke(practice);
        player.Press(Keys.Space);
        player.WaitFor(() => practice.Panel is { IsOpen: true, News.IsShown: false } && practice.World.Bodies.Any(static body => body.IsWindingUp));
        player.Wait(1);
        return practice.World.Bodies.Single(static body => body.IsWindingUp);
    }

    [Fact]
    public void Whoever_falls_just_before_the_last_round_stands_in_it() => Begin((player, scene, talk) =>
    {
        var fallen = 0;
        var striker = AwaitLastRound(player, scene, practice =>
        {
            foreach (var opponent in practice.World.Bodies.Where(body => !scene.World.IsOwn(body.Fighter))) opponent.Fighter.HP = 1;
            practice.Acted += () => fallen = practice.World.Bodies.Count(static body => body.Fighter.HP < 1);
        });
        Assert.Equal(1, fallen);
        Assert.False(striker.IsStirring);
        Assert.DoesNotContain(scene.Tutorial!.Practice!.World.Bodies, static body => body.IsStirring);
    });

    /// <param name="key">A card finds whoever has announced the blow. Space does nothing but show what would help, and whoever passes loses the point.</param>
    [Theory]
    [InlineData(Keys.Q, "KNOCKED OUT FIRST: NO BLOW AT ALL!")]
    [InlineData(Keys.W, "BLINDED: IT MISSED!")]
    [InlineData(Keys.Space, " : 1")]
    public void In_the_last_round_a_blow_costs_a_point_unless_the_player_finds_an_answer(Keys key, string outcome) => Begin((player, scene, talk) =>
    {
        var striker = AwaitLastRound(player, scene);
        var practice = scene.Tutorial!.Practice!;
        // The panel only asks, and nothing is chosen yet.
        Assert.Equal((true, false, null), (player.Sees("What can Rook do about it?"), player.Sees("SAVES"), practice.Panel.Chosen));
        Assert.False(talk.IsThere);
        player.Picture($"lesson last round {key}");
        player.Press(key);
        player.Wait(.1f);
        Assert.Equal(key == Keys.Space, player.Sees("SAVES"));
        player.Picture($"lesson last round {key} pressed", after: .3f);
        player.Press(Keys.Space);
        if (key == Keys.Space) player.Press(Keys.A);
        player.WaitFor(() => player.Sees(outcome));
        Assert.Equal(outcome == " : 1", player.Sees("POINT!"));
        // Whoever has ignored the blow reads what would have helped.
        if (outcome == " : 1") player.WaitFor(() => player.Sees($"NEXT TIME STOP {striker.Name.ToUpperInvariant()} FIRST"));
        // Then there is nothing left to do but to read. A click on the words that say so leads on, too.
        player.WaitFor(() => practice.HasParted && talk is { IsThere: true, CanGoOn: true });
        var page = talk.Task;
        player.Click(new Point(960, 960));
        player.WaitFor(() => !talk.IsThere || talk.Task != page);
    });

    [Fact]
    public void Whom_the_words_ask_for_is_marked_also_while_the_mouse_rests_on_somebody_else() => Begin((player, scene, talk) =>
    {
        var practice = scene.Tutorial!.Practice!;
        Listen(player, page =>
        {
            if (page.show == Dialog.Show.ORDER) return true;
            if (practice.World.Bodies.FirstOrDefault(static body => body.Name == "Sable") is { } sable) player.PointAt(sable.Place.Center);
            return false;
        });
        player.WaitFor(() => talk is { IsThere: true, CanGoOn: true } && practice.Panel.IsOpen);
        player.Picture("lesson order");
        Assert.Contains($"click {practice.World.Bodies.Single(body => body.PlaceWithBars == practice.Panel.Find("enemy")).Name}.", talk.Order, StringComparison.Ordinal);
    });

    [Fact]
    public void Another_card_than_the_one_asked_for_can_be_chosen_once_it_is_explained() => Begin((player, scene, talk) =>
    {
        Listen(player, static page => page.act == Dialog.Act.DEBUFF);
        player.WaitFor(() => talk is { IsThere: true, CanGoOn: true });
        var panel = AwaitTurn(player, scene);
        Assert.True(panel.Choice.HasToChoose);
        // To knock out whoever is next would be an answer, too.
        foreach (var opponent in scene.Tutorial!.Practice!.World.Bodies.Where(body => !scene.World.IsOwn(body.Fighter))) opponent.Fighter.HP = opponent.Fighter.maxHP;
        player.Click(panel.Find("attack")!.Value.Center);
        Assert.False(panel.Choice.HasToChoose);
        Assert.True(player.Sees(panel.Chosen!.description.Split(' ')[0]) && panel.Chosen.skillAttackType == SkillCore.SkillAttackType.Attack);
        player.Press(Keys.Space);
        Assert.False(panel.IsOpen);
        // Then the player is asked for the other one again, and hears why.
        Assert.True(AwaitTurn(player, scene).Choice.HasToChoose);
        Assert.Equal(Dialog.Act.DEBUFF, talk.Task.act);
        Assert.True(player.Sees("Click \"Scatter\": it makes the next blow miss."));
        // Whoever goes another way again needn't do it at all.
        player.Click(panel.Find("attack")!.Value.Center);
        player.Press(Keys.Space);
        AwaitTurn(player, scene);
        Assert.Equal(Dialog.Act.ULTIMATE, talk.Task.act);
    });

    [Fact]
    public void The_ultimate_is_asked_for_again_after_another_answer_to_the_blow() => Begin((player, scene, talk) =>
    {
        Listen(player, static page => page.act == Dialog.Act.ULTIMATE);
        player.WaitFor(() => talk is { IsThere: true, CanGoOn: true });
        var panel = AwaitTurn(player, scene);
        player.Click(panel.Find("debuff")!.Value.Center);
        player.Press(Keys.Space);
        Assert.False(panel.IsOpen);
        Assert.True(AwaitTurn(player, scene).Choice.HasToChoose);
        Assert.True(player.Sees(": it stops both opponents."));
        player.Picture("lesson ultimate again", after: .5f);
    });

    /// <summary>Also with a mouse that still rests there, and on the page whose own card chooses the target.</summary>
    [Theory]
    [InlineData(Dialog.Act.DEBUFF)]
    [InlineData(Dialog.Act.COMBINATION)]
    public void A_click_on_an_opponent_is_a_plain_blow_while_the_words_ask_for_a_card(Dialog.Act act) => Begin((player, scene, talk) =>
    {
        Listen(player, page => page.act == act);
        player.WaitFor(() => talk is { IsThere: true, CanGoOn: true });
        for (var blow = 0; blow < 2; blow++)
        {
            var panel = AwaitTurn(player, scene);
            Assert.True(panel.Choice.HasToChoose);
            var enemy = scene.Tutorial!.Practice!.World.Bodies.First(body => !scene.World.IsOwn(body.Fighter) && body is { IsDown: false, HasLeft: false });
            enemy.Fighter.HP = enemy.Fighter.maxHP;
            player.PointAt(enemy.Place.Center);
            player.Wait(.5f);
            player.Click(enemy.Place.Center);
            Assert.False(panel.IsOpen);
            Assert.False(player.Sees("or strike an opponent."));
            player.WaitFor(() => enemy.Fighter.HP < enemy.Fighter.maxHP);
        }
    });

    [Fact]
    public void Whoever_keeps_clicking_on_an_opponent_strikes_it_and_wastes_no_ultimate() => Begin((player, scene, talk) =>
    {
        Listen(player, static page => page.act == Dialog.Act.ULTIMATE);
        player.WaitFor(() => talk is { IsThere: true, CanGoOn: true });
        var panel = AwaitTurn(player, scene);
        var enemy = scene.Tutorial!.Practice!.World.Bodies.First(body => !scene.World.IsOwn(body.Fighter) && body is { IsDown: false, HasLeft: false });
        enemy.Fighter.HP = enemy.Fighter.maxHP;
        for (var click = 0; click < 4 && panel.IsOpen; click++) player.Click(enemy.Head.ToPoint());
        Assert.False(panel.IsOpen);
        Assert.True(enemy.Fighter.HP < enemy.Fighter.maxHP);
        Assert.DoesNotContain(enemy.Fighter.player.fighterList, static opponent => opponent.IsHasBuff(Buff.BuffType.Disarm));
    });

    [Fact]
    public void The_card_against_all_opponents_takes_a_click_on_it_and_one_on_any_of_them() => Begin((player, scene, talk) =>
    {
        Listen(player, static page => page.act == Dialog.Act.DEBUFF);
        player.WaitFor(() => talk is { IsThere: true, CanGoOn: true });
        var panel = AwaitTurn(player, scene);
        player.WaitFor(() => player.Sees("Click \"Scatter\": "));
        player.Click(panel.Find("debuff")!.Value.Center);
        player.WaitFor(() => player.Sees("Now click an opponent."));
        player.Click(scene.Tutorial!.Practice!.World.Bodies.Last(body => !scene.World.IsOwn(body.Fighter) && body is { IsDown: false, HasLeft: false }).Place.Center);
        player.WaitFor(() => player.Sees("BLINDED: IT MISSED!"));
    });

    [Fact]
    public void A_shield_meets_a_blow_and_no_help() => Begin((player, scene, talk) =>
    {
        Listen(player, static page => page.act == Dialog.Act.BUFF);
        player.WaitFor(() => talk is { IsThere: true, CanGoOn: true });
        AwaitTurn(player, scene);
        var fighter = scene.Tutorial!.Practice!.World.Turns.Current!;
        var health = fighter.HP = fighter.maxHP / 4;
        player.Press(Keys.E);
        player.Press(Keys.Space);
        player.WaitFor(() => fighter.HP != health);
        Assert.InRange(fighter.HP, 1, health - 1);
    });

    [Fact]
    public void Space_strikes_whom_the_words_name_wherever_the_mouse_still_rests() => Begin((player, scene, talk) =>
    {
        var panel = AwaitTurn(player, scene);
        var tired = scene.Tutorial!.Practice!.World.Bodies.MinBy(static body => body.Fighter.HP)!;
        // She falls, and gets up with a new body.
        player.Click(tired.Place.Center);
        Await(player, scene, () => panel.IsOpen && scene.Tutorial.Practice.World.Turns.Next is { } next && scene.World.IsOwn(next));
        player.Wait(1);
        // Figures can be pointed at once they have been seen.
        player.Game.Draw();
        player.Wait(.1f);
        var named = scene.Tutorial.Practice.World.Bodies.Single(static body => body.IsWindingUp);
        Assert.NotEqual(tired.Name, named.Name);
        player.Press(Keys.Space);
        player.WaitFor(() => !panel.IsOpen);
        Assert.True(named.Fighter.HP < 1);
    });

    [Theory]
    [InlineData(Dialog.Act.BUFF, Keys.E)]
    [InlineData(Dialog.Act.DEBUFF, Keys.W)]
    [InlineData(Dialog.Act.ULTIMATE, Keys.F)]
    [InlineData(Dialog.Act.MOVE, Keys.S)]
    public void What_is_explained_is_done_by_the_players_own_hand(Dialog.Act act, Keys key) => Begin((player, scene, talk) =>
    {
        Listen(player, page => page.act == act);
        player.WaitFor(() => talk is { IsThere: true, CanGoOn: true });
        var (page, task) = (talk.PageIndex, talk.Task);
        // Another action doesn't lead to the next page at once, and nothing stands for a change of places.
        for (var turn = 0; turn < (act == Dialog.Act.MOVE ? 3 : 1); turn++)
        {
            AwaitTurn(player, scene);
            player.Wait(8);
            player.Press(Keys.A);
        }
        Assert.Same(task, talk.Task);
        AwaitTurn(player, scene);
        player.WaitFor(() => scene.Tutorial!.Practice!.World.IsOwn(scene.Tutorial.Practice.World.Turns.Current!));
        player.Picture("lesson do " + act, after: .5f);
        // Nothing else is advised, however tempting it is.
        foreach (var opponent in scene.Tutorial!.Practice!.World.Bodies.Where(body => !scene.World.IsOwn(body.Fighter))) opponent.Fighter.HP = 1;
        player.Press(key);
        player.Wait(.1f);
        Assert.False(player.Sees("Press Q"));
        player.Press(Keys.Space);
        player.WaitFor(() => talk.PageIndex > page && talk.Task != task);
    });

    [Fact]
    public void Before_every_choice_the_row_of_turns_shows_whom_the_player_has_next() => Begin((player, scene, talk) =>
    {
        var practice = scene.Tutorial!.Practice!;
        var row = practice.Panel.Root.GetChildren(true).OfType<TurnStrip>().Single();
        var (wasOpen, kept) = (false, 0);
        Character? next = null;
        Listen(player, page =>
        {
            if (practice.Panel.IsOpen)
            {
                if (!wasOpen && next is not null)
                {
                    Assert.Same(next, practice.World.Turns.Current);
                    kept++;
                }
                // After the ultimate, the team-mate has a free hit.
                next = page.act == Dialog.Act.ULTIMATE ? null : row.Order.Skip(1).FirstOrDefault(scene.World.IsOwn);
            }
            wasOpen = practice.Panel.IsOpen;
            return page.actionType == Dialog.ActionType.TARGET_CLICK;
        });
        Assert.True(kept > 3);
    });

    [Fact]
    public void A_click_that_reads_on_never_strikes_and_whoever_can_do_what_is_asked_then_has_the_turn() => Begin((player, scene, talk) =>
    {
        Listen(player, static page => page.act == Dialog.Act.ULTIMATE);
        AwaitTurn(player, scene);
        player.Press(Keys.F);
        player.Press(Keys.Space);
        // The team-mate has a free hit, and asks for its target.
        Await(player, scene, () => talk.PageIndex > 26);
        var panel = AwaitTurn(player, scene);
        var (striker, enemies) = (scene.Tutorial!.Practice!.World.Turns.Current, scene.Tutorial.Practice.World.Bodies.Where(body => !scene.World.IsOwn(body.Fighter)).ToList());
        player.WaitFor(() => talk.CanGoOn);
        var health = enemies.Sum(static body => body.Fighter.HP);
        for (; talk.Task.act != Dialog.Act.COMBINATION; player.WaitFor(() => talk.CanGoOn)) player.Click(talk.Place.Center);
        player.WaitFor(() => panel.Find("combination") is not null);
        Assert.False(player.Sees("Yellow: where to stand"));
        Assert.NotSame(striker, scene.Tutorial.Practice.World.Turns.Current);
        Assert.Equal(health, enemies.Sum(static body => body.Fighter.HP));
    });

    [Fact]
    public void Another_blow_than_the_team_combination_counts_and_no_page_comes_twice() => Begin((player, scene, talk) =>
    {
        Listen(player, static page => page.actionType == Dialog.ActionType.TARGET_CLICK);
        for (var blow = 0; blow < 2; blow++)
        {
            var panel = AwaitTurn(player, scene);
            Assert.Equal(("combination", blow == 0), (talk.Page.target, talk.HasWords));
            player.Click(panel.Find("attack")!.Value.Center);
            player.Click(scene.Tutorial!.Practice!.World.Bodies.First(body => !scene.World.IsOwn(body.Fighter) && body is { IsDown: false, HasLeft: false }).Place.Center);
            Assert.False(panel.IsOpen);
        }
        // Whoever strikes alone again reads on, and needn't do it at all.
        AwaitTurn(player, scene);
        Assert.Equal("enemy", talk.Page.target);
        player.Press(Keys.Space);
        player.WaitFor(() => player.Sees("did it"));
    });

    /// <summary>On the hall's wall, on the words, and on a team-mate.</summary>
    [Theory]
    [InlineData(1800, 700)]
    [InlineData(960, 180)]
    [InlineData(420, 520)]
    public void Whoever_only_hammers_on_one_place_comes_to_the_real_fight_too(int x, int y) => Begin((player, scene, talk) =>
    {
        for (var click = 0; click < 500 && scene.Tutorial!.Practice is not null; click++)
        {
            player.Click(new Point(x, y));
            player.Wait(.2f);
        }
        Assert.Null(scene.Tutorial!.Practice);
    });

    [Fact]
    public void A_click_on_the_words_is_answered_where_they_ask_for_a_card() => Begin((player, scene, talk) =>
    {
        Listen(player, static page => page.actionType == Dialog.ActionType.TARGET_CLICK);
        AwaitTurn(player, scene);
        player.WaitFor(() => talk.CanGoOn);
        var page = talk.PageIndex;
        player.Click(talk.Place.Center);
        player.WaitFor(() => player.Sees("Try Team Combination, or strike an opponent."));
        Assert.Equal(page, talk.PageIndex);
    });

    /// <summary>Reads on to the turn in which the player marks an opponent.</summary>
    static UIPlayCore AwaitMark(GamePlayer player, PlayScene scene)
    {
        var practice = scene.Tutorial!.Practice!;
        Listen(player, page => page.act == Dialog.Act.COMBINATION || practice.Exercise?.Act == Dialog.Act.MARK);
        Assert.Equal(Dialog.Act.MARK, practice.Exercise?.Act);
        return AwaitTurn(player, scene);
    }

    [Fact]
    public void The_player_marks_an_opponent_with_one_click_before_the_team_combination_is_asked_for() => Begin((player, scene, talk) =>
    {
        var panel = AwaitMark(player, scene);
        var practice = scene.Tutorial!.Practice!;
        var marker = practice.World.Turns.Current!;
        Assert.True(player.Sees("it marks Sable for a team combination"));
        Assert.DoesNotContain(marker.Enemies, static enemy => enemy.IsHasBuff(Buff.BuffType.Weakened));
        player.PointAt(panel.Find("debuff")!.Value.Center);
        player.Picture("lesson mark 1 asked", after: 1);
        // The skill does more, but this is what the mark is.
        Assert.True(player.Sees("Weakened : Takes 50% more Damage"));
        player.Click(panel.Find("debuff")!.Value.Center);
        player.WaitFor(() => player.Sees(" IS MARKED!"));
        var marked = Assert.Single(marker.Enemies, static enemy => enemy.IsHasBuff(Buff.BuffType.Weakened));
        player.Picture("lesson mark 2 seen", after: .5f);
        player.WaitFor(() => panel.IsOpen && talk.Page.act == Dialog.Act.COMBINATION);
        AwaitTurn(player, scene);
        // The team-mate has the spirit for it, and nobody has to give any.
        Assert.NotSame(marker, practice.World.Turns.Current);
        Assert.True(player.Sees(practice.World.NameOf(marked) + " is marked"));
        player.Picture("lesson mark 3 combination", after: 1);
        player.Press(Keys.Space);
        player.Press(Keys.Space);
        player.WaitFor(() => player.Sees("YOU ALL STRUCK"));
    });

    [Fact]
    public void Whoever_marks_nobody_is_asked_again_and_then_the_team_mate_does_it() => Begin((player, scene, talk) =>
    {
        AwaitMark(player, scene);
        var practice = scene.Tutorial!.Practice!;
        var marker = practice.World.Turns.Current;
        for (var blow = 0; blow < 2; blow++)
        {
            Assert.Equal((marker, Dialog.Act.MARK), (practice.World.Turns.Current, practice.Exercise?.Act));
            player.Press(Keys.Q);
            player.Press(Keys.Space);
            AwaitTurn(player, scene);
        }
        Await(player, scene, () => practice.Panel.IsOpen && talk.Page.act == Dialog.Act.COMBINATION && player.Sees(" is marked"));
        Assert.NotSame(marker, practice.World.Turns.Current);
    });

    [Fact]
    public void Each_threat_is_another_one_and_the_end_has_a_result() => Begin((player, scene, talk) =>
    {
        var seen = new HashSet<string>();
        Listen(player, page =>
        {
            seen.UnionWith(player.Texts);
            return page.show == Dialog.Show.BREAK_IN;
        });
        foreach (var words in (string[])["SHIELD ", "MAKE ", "STOP THEM BOTH!", "YOU WIN!"])
            Assert.Contains(seen, text => text.Contains(words, StringComparison.Ordinal));
        Assert.True(seen.Count(static text => text.StartsWith("STOP ", StringComparison.Ordinal) && text.Contains("'S ", StringComparison.Ordinal)) > 1);
    });

    [Fact]
    public void After_a_shove_no_attack_works_until_the_player_has_changed_places() => Begin((player, scene, talk) =>
    {
        Listen(player, static page => page.act == Dialog.Act.MOVE);
        Assert.NotEqual(SkillCore.SkillAttackType.Attack, AwaitTurn(player, scene).Chosen?.skillAttackType);
        Assert.True(player.Sees("Swap places") && player.Sees("Click MOVE, or press SPACE."));
        player.Press(Keys.S);
        player.Press(Keys.Space);
        player.WaitFor(() => talk.Page.act == Dialog.Act.NONE);
        Assert.Equal(SkillCore.SkillAttackType.Attack, AwaitTurn(player, scene).Chosen?.skillAttackType);
    });

    [Fact]
    public void Whoever_falls_in_practice_gets_up_again_and_none_of_the_players_own_does() => Begin((player, scene, talk) =>
    {
        var practice = scene.Tutorial!.Practice!;
        var (own, fallen) = (practice.World.Bodies.Where(body => scene.World.IsOwn(body.Fighter)).ToList(), new HashSet<FighterBody>());
        for (AwaitTurn(player, scene); talk.Task.actionType == Dialog.ActionType.CLICK; AwaitTurn(player, scene))
        {
            Assert.Equal(4, practice.World.Bodies.Count(static body => body is { HasLeft: false, IsDown: false }));
            // The one with the turn gets as much spirit as the card says.
            var (fighter, spirit) = (practice.World.Turns.Current!, practice.World.Turns.Current!.SP);
            var struck = practice.World.Bodies.First(body => !scene.World.IsOwn(body.Fighter));
            var health = struck.Fighter.HP;
            player.Press(Keys.Q);
            player.Click(struck.Place.Center);
            // Nobody falls by less than what is shown.
            Assert.Equal(Math.Max(0, health - struck.Fighter.LastHit!.Value.Damage), struck.Fighter.HP);
            Assert.Equal(Math.Min(100, spirit + 20), fighter.SP);
            fallen.UnionWith(practice.World.Bodies.Where(static body => body.Fighter.HP <= 0));
        }
        Assert.NotEmpty(fallen);
        // Each of them is a point.
        Assert.True(player.Sees($"{fallen.Count} : 0"));
        Assert.Empty(fallen.Intersect(own));
    });

    [Fact]
    public void The_real_fight_waits_untouched_for_its_first_choice() => Begin((player, scene, talk) =>
    {
        player.WaitFor(() => scene.Battle.IsWaitingForChoice);
        var before = State();
        var deeds = 0;
        scene.Tutorial!.Practice!.Acted += () => deeds++;
        Listen(player, static page => page.show == Dialog.Show.BREAK_IN);
        // Meanwhile there was much to do in the other one, but not too much.
        Assert.InRange(deeds, 10, 16);
        Assert.Null(scene.Tutorial.Practice);
        Assert.True(scene.Battle.IsWaitingForChoice);
        Assert.Empty(scene.Battle.Choices);
        Assert.Equal(before, State());

        string State() => string.Join('\n', scene.Battle.player1.fighterList.Concat(scene.Battle.player2.fighterList)
            .Select(static fighter => $"{fighter.ID} {fighter.positionInTeam} {fighter.HP} {fighter.SP} {fighter.buffList.Count}"));
    });

    [Fact]
    public void With_the_plainest_choices_the_first_real_blow_is_critical_and_the_fight_is_won_without_loss() => Begin((player, scene, talk) =>
    {
        Listen(player, static page => page.show == Dialog.Show.BREAK_IN);
        AwaitEnemy(player, scene);
        player.Press(Keys.Space);
        Assert.Contains(scene.Battle.player2.fighterList, static enemy => enemy is { HP: > 0, LastHit.IsCritical: true });
        for (; !scene.Battle.gameEnd; player.Wait(.1f))
            if (scene.Panel.IsOpen) player.Press(Keys.Space);
        Assert.True(scene.Battle.Result.isPassed);
        Assert.InRange(scene.Battle.Choices.Count(static choice => !choice.ByScript), 5, 6);
        Assert.Empty(scene.Battle.player1.fighterDeadList);
    }, seed: null);

    [Theory]
    [InlineData(Keys.T)]
    [InlineData(Keys.Space)]
    [InlineData(Keys.Enter)]
    public void Every_page_waits_for_its_reader_and_the_first_blow_takes_two_keys(Keys key) => Begin((player, scene, talk) =>
    {
        // So long the three of the first strip are read.
        player.Wait(25);
        var page = talk.PageIndex;
        player.Wait(30);
        Assert.Equal(page, talk.PageIndex);
        Listen(player, static page => page.actionType == Dialog.ActionType.TARGET_CLICK);
        var panel = AwaitTurn(player, scene);
        player.Press(key);
        Assert.Equal("enemy", talk.Page.target);
        player.Wait(1);
        player.Press(key == Keys.T ? Keys.Space : key);
        Assert.False(panel.IsOpen);
        player.WaitFor(() => player.Sees("did it"));
    });

    [Fact]
    public void Each_of_three_clicks_between_the_practice_and_the_fight_leaves_its_mark_on_the_door() => Begin((player, scene, talk) =>
    {
        Listen(player, static page => page.show == Dialog.Show.PART);
        player.Wait(20);
        foreach (var blow in (string[])["BANG!", "CRACK!"])
        {
            Assert.False(player.Sees(blow));
            player.Press(Keys.Space);
            player.WaitFor(() => player.Sees(blow));
            // Whoever reads for long isn't disturbed.
            player.Wait(2);
            for (var second = 0f; second < 10; second += .5f, player.Wait(.5f)) Assert.False(player.Sees(blow));
        }
        player.Press(Keys.Space);
        player.WaitFor(() => talk.Page.show == Dialog.Show.BREAK_IN);
    });

    [Fact]
    public void Whoever_sends_a_guard_in_place_of_a_shield_is_thanked_too() => Begin((player, scene, talk) =>
    {
        Listen(player, static page => page.act == Dialog.Act.BUFF);
        player.WaitFor(() => talk is { IsThere: true, CanGoOn: true });
        var panel = AwaitTurn(player, scene);
        player.Press(Keys.E);
        Assert.Equal("Spiritual Guard", panel.Chosen?.name);
        player.Press(Keys.Space);
        player.WaitFor(() => player.Sees("TOOK IT: ONLY"));
        player.WaitFor(() => scene.Tutorial!.Practice!.World.Bodies.Any(static body => body is { Name: "Rook", IsSpeaking: true }));
    });

    /// <summary>Each number that an opponent announces follows from its card, unless it takes aim before.</summary>
    [Fact]
    public void A_blow_that_takes_more_than_its_card_says_is_aimed_and_costs_all_spirit() => Begin((player, scene, talk) =>
    {
        var body = AwaitLastRound(player, scene);
        var striker = body.Fighter;
        var blow = striker.skillList.Find(static skill => skill.skillAttackType == SkillCore.SkillAttackType.Attack)!;
        Assert.Equal((0, true), (striker.SP, striker.HeavyBlow > blow.maxDamage));
        player.WaitFor(() => body.IsLifting);
        player.Picture("lesson aim", after: 2);
    });

    [Fact]
    public void Who_skips_the_lesson_is_asked_and_has_won() => Begin((player, scene, talk) =>
    {
        player.WaitFor(() => talk.IsThere);
        player.Click("SKIP");
        player.Picture("lesson skip", after: 1);
        // Who presses Space all the time goes on with the lesson.
        player.Press(Keys.Space);
        Assert.Equal((false, true), (scene.Battle.gameEnd, talk.IsThere));
        player.Click("SKIP");
        player.Click("Confirm");
        player.Wait(.3f);
        Assert.True(scene.Battle.Result.isPassed);
        player.WaitForScene("PlayResult");
        player.WaitFor(() => player.Sees("join your team!"));
        Assert.False(player.Sees("VICTORY") || player.Sees("SCORE"));
    });

    [Theory]
    [InlineData(33)]
    [InlineData(37)]
    [InlineData(43)]
    public void Later_pages_can_be_skipped_too(int page) => Begin((player, scene, talk) =>
    {
        Listen(player, _ => talk.PageIndex >= page);
        player.Click("SKIP");
        player.Click("Confirm");
        player.WaitForScene("PlayResult");
        Assert.True(scene.Battle.Result.isPassed);
    });

    [Fact]
    public void Space_leads_on_from_the_result_once_it_strikes_no_more() => Begin((player, _, talk) =>
    {
        player.WaitFor(() => talk.IsThere);
        player.Click("SKIP");
        player.Click("Confirm");
        player.WaitForScene("PlayResult");
        for (var blow = 0; blow < 6; blow++)
        {
            player.Press(Keys.Space);
            player.Wait(.4f);
        }
        player.StaysIn("PlayResult");
        // The first reward is the same for everybody: a box with something to wear in the next fight, which is put on at once.
        player.WaitFor(() => player.Sees("OPEN THE BOX"));
        Hammer(() => player.Sees("YOUR TEAM GAINS MOST"));
        Assert.Single(player.Game.Session.fighters!, static fighter => fighter.equipments is { Count: > 0 });
        // Whoever never pauses gets on, too, when the next step has been there for a while.
        Hammer(() => player.Game.Scenes.CurrentName != "PlayResult");
        // The GRIT that has just been won makes one skill stronger, in one step that leads to the first street.
        player.WaitForScene("Gym");
        player.WaitFor(() => player.Sees("WHICH SKILL GETS STRONGER?"));
        player.Wait(1.5f);
        // Nobody pays by hammering on.
        player.Press(Keys.Space);
        player.Wait(.5f);
        Assert.True(player.Sees("WHICH SKILL GETS STRONGER?"));
        player.Press(Keys.Enter);
        player.WaitFor(() => player.Sees("IS READY"));
        Assert.Single(player.Game.Session.fighters!, static fighter => fighter is { level: 3, skill_point: 0 } && fighter.skills!.Exists(static skill => skill.skill_level > 1));
        // The fighter shows it first.
        player.WaitFor(() => player.Sees("The Street 01"));
        player.Wait(1.5f);
        player.Press(Keys.Space);
        player.WaitForScene("StageDetails");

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
