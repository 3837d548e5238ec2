using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Tutorial;
using Dorvane.Client.Widgets;
using Dorvane.Engine.Typography;
using Dorvane.Engine.Widgets;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Tutorial;

[Collection(ScreenCollection.Name)]
public sealed class TutorialTests(ScreenFixture screen)
{
    static readonly Point Middle = new(960, 500);

    void Begin(Action<GamePlayer, PlayScene, DialoguePlayer> play, ulong? seed = 1) => screen.Play(player =>
    {
        player.SignIn("Riko", learns: true);
        var scene = player.Fight;
        play(player, scene, scene.Tutorial!.Dialogue);
    }, seed: seed);

    /// <summary>Clicks wherever the two of the club point at, until they have said everything.</summary>
    internal static void Listen(GamePlayer player)
    {
        var scene = player.Fight;
        for (var dialogue = scene.Tutorial!.Dialogue; !dialogue.IsOver;)
        {
            // Whatever a page is about has to be there.
            if (dialogue.Page.target.Length > 0) player.WaitFor(() => scene.Tutorial.Find(dialogue.Page.target) is not null);
            player.Click(dialogue.Page is { actionType: Dialog.ActionType.TARGET_CLICK } or { IsTried: true } ? scene.Tutorial.Find(dialogue.Page.target)!.Value.Center : Middle);
        }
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
    public void The_first_battle_is_explained_and_one_attack_guided() => Begin((player, scene, dialogue) =>
    {
        // Three short pages come together. A click completes them, the next one lets somebody act.
        player.WaitFor(() => dialogue.IsShown);
        player.Click(Middle);
        Assert.Equal(2, dialogue.PageIndex);
        player.Click(Middle);
        Assert.Equal((3, false), (dialogue.PageIndex, dialogue.IsShown));
        ReadOn();

        // The skill waits for the player, and nobody is marked before it is pressed.
        Assert.Equal("attack", dialogue.Page.target);
        Assert.Null(scene.Panel.Find("enemy"));
        player.Click(Middle);
        player.Click(scene.Panel.Find("move")!.Value.Center);
        player.Press(Keys.A);
        Assert.Equal("attack", dialogue.Page.target);
        player.Click(scene.Panel.Find("attack")!.Value.Center);
        // Whoever sees at once what is asked for needn't wait for the last word.
        Assert.Equal("enemy", dialogue.Page.target);
        Assert.True(scene.Panel.IsOpen);
        player.Click(scene.Panel.Find("enemy")!.Value.Center);
        Assert.False(scene.Panel.IsOpen);
        player.WaitFor(() => dialogue.IsShown);
        Assert.Contains("did it", dialogue.Page.message);

        ReadOn();
        Assert.True(dialogue.IsOver);
        Assert.False(scene.Battle.gameEnd);
        // The key that ends the lesson strikes nobody.
        Assert.Single(scene.Battle.Choices);
        player.WaitFor(() => player.Sees("Click a marked fighter"));

        void ReadOn()
        {
            while (!dialogue.IsOver && dialogue.Page.actionType == Dialog.ActionType.CLICK)
            {
                // Whatever a page is about has to be there.
                if (dialogue.Page.target.Length > 0) player.WaitFor(() => scene.Tutorial!.Find(dialogue.Page.target) is not null);
                player.Press(Keys.Space);
            }
        }
    });

    [Fact]
    public void They_fight_before_the_player_who_has_just_come_in_and_at_the_first_click_that_goes_on() => Begin((player, scene, dialogue) =>
    {
        Assert.True(SeesBlow(within: 2));
        player.WaitFor(() => dialogue.IsShown);
        player.Press(Keys.Space);
        player.Press(Keys.Space);
        Assert.True(SeesBlow(within: 1));

        bool SeesBlow(float within)
        {
            var practice = scene.Tutorial!.Practice!;
            for (; within > 0; within -= .1f, player.Wait(.1f))
                if (practice.World.Bodies.Any(static body => body is { IsActing: true, HasStruck: true })) return true;
            return false;
        }
    });

    [Fact]
    public void The_click_that_goes_on_is_the_players_own_blow_and_whoever_falls_to_it_comes_back_aloud() => Begin((player, scene, dialogue) =>
    {
        var strikes = 0;
        while (dialogue.Page.act != Dialog.Act.OPEN_PANEL)
        {
            player.WaitFor(() => dialogue.IsShown);
            player.Press(Keys.Space);
            player.Wait(.1f);
            if (dialogue.Coming?.IsStrike != true) continue;
            player.WaitFor(() => scene.Tutorial!.Victim is not null);
            var place = scene.Tutorial!.Victim;
            var victim = scene.Tutorial.Practice!.World.Bodies.Single(body => body.Place == place);
            var health = victim.Fighter.HP;
            Assert.False(scene.World.IsOwn(victim.Fighter));
            player.Press(Keys.Space);
            player.Wait(.1f);
            player.WaitFor(() => victim.Fighter.HP < health);
            // Only the first one is more than common.
            Assert.Equal(strikes == 0, victim.Fighter.LastHit is { IsCritical: true });
            strikes++;
            if (victim.Fighter.HP <= 0) player.WaitFor(() => player.Sees("ALL BACK!"));
        }
        Assert.Equal(4, strikes);
    });

    [Fact]
    public void Any_skill_can_be_read_about_while_one_is_explained() => Begin((player, scene, dialogue) =>
    {
        while (dialogue.Page.target != "buff" || !dialogue.IsShown)
        {
            player.Press(Keys.Space);
            player.Wait(.1f);
        }
        player.WaitFor(() => scene.Panel.Find("ultimate") is not null);
        var first = scene.Tutorial!.Practice!.First;
        var (explained, other) = (first.skillList.Find(static skill => SkillPanel.IsOfKind(skill, "buff"))!, first.ultimateSkill!);
        Assert.True(Tells(explained));
        player.PointAt(scene.Panel.Find("ultimate")!.Value.Center);
        player.Wait(.1f);
        Assert.True(Tells(other));
        player.Picture("lesson looked up", after: .5f);
        // Looking doesn't choose.
        Assert.Equal(explained.name, scene.Panel.FindPressed("buff", null)?.name);
        player.PointAt(Middle);
        player.Wait(.1f);
        Assert.True(Tells(explained));

        bool Tells(SkillCore.Skill skill) => player.Sees(TextMarkup.Strip(SkillDetail.Describe(skill, first)));
    });

    [Fact]
    public void The_skills_stay_where_they_are_while_one_is_explained() => Begin((player, scene, dialogue) =>
    {
        foreach (var part in (string[])["attack", "buff", "ultimate", "any"])
        {
            while (dialogue.Page.target != part || !dialogue.IsShown)
            {
                player.Press(Keys.Space);
                player.Wait(.1f);
            }
            player.WaitFor(() => scene.Panel.Find("skills") is not null);
            for (var time = 0f; time < 3; time += .05f, player.Wait(.05f)) Assert.NotNull(scene.Panel.Find("skills"));
        }
    });

    [Fact]
    public void Whoever_hurries_a_blow_still_sees_what_it_does() => Begin((player, scene, dialogue) =>
    {
        while (dialogue.Coming?.IsStrike != true)
        {
            player.Press(Keys.Space);
            player.Wait(.1f);
        }
        player.Wait(.3f);
        var victim = scene.Tutorial!.Practice!.World.Bodies.Single(body => body.Place == scene.Tutorial.Victim);
        player.Press(Keys.Space);
        player.Wait(.35f);
        player.Press(Keys.Space);
        player.WaitFor(() => victim.HasWords);
        player.Wait(.5f);
        Assert.True(victim.HasWords);
    });

    [Fact]
    public void The_player_chooses_whom_to_strike_and_with_which_of_the_skills_that_are_explained() => Begin((player, scene, dialogue) =>
    {
        while (dialogue.Coming?.IsStrike != true) ReadOn();
        var enemies = scene.Tutorial!.Practice!.World.Bodies.Where(body => !scene.World.IsOwn(body.Fighter)).ToList();
        var (marked, other) = (enemies.Find(enemy => enemy.Place == scene.Tutorial.Victim)!, enemies.Find(enemy => enemy.Place != scene.Tutorial.Victim)!);
        player.PointAt(other.Place.Center);
        Assert.Equal(other.Place, scene.Tutorial.Victim);
        AssertStrikes(other, marked, Keys.Space);

        while (dialogue.Coming?.target != "attack") ReadOn();
        // Whoever fell meanwhile is another one.
        enemies = scene.Tutorial.Practice.World.Bodies.Where(body => !scene.World.IsOwn(body.Fighter)).ToList();
        (marked, other) = (enemies.Find(enemy => enemy.Place == scene.Tutorial.Victim)!, enemies.Find(enemy => enemy.Place != scene.Tutorial.Victim)!);
        player.Press(Keys.Right);
        AssertStrikes(other, marked, Keys.T);
        // That one has its price.
        Assert.Equal("0/5", FighterWords.Spirit(scene.Tutorial.Practice.First));

        void ReadOn()
        {
            player.Press(Keys.Space);
            player.Wait(.1f);
        }

        void AssertStrikes(FighterBody victim, FighterBody spared, Keys key)
        {
            var (health, sparedHealth) = (victim.Fighter.HP, spared.Fighter.HP);
            player.Press(key);
            player.WaitFor(() => victim.Fighter.HP < health);
            Assert.Equal(sparedHealth, spared.Fighter.HP);
            player.WaitFor(() => dialogue.IsShown);
        }
    });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Words_cover_no_blow_and_nobody_who_lies_there(bool hurries) => Begin((player, scene, dialogue) =>
    {
        var practice = scene.Tutorial!.Practice!;
        var shows = 0;
        while (dialogue.Page.actionType == Dialog.ActionType.CLICK)
        {
            if (dialogue.IsShown) player.Press(Keys.Space);
            if (dialogue.IsShown) continue;
            shows++;
            for (var time = 0f; !dialogue.IsShown; time += .1f)
            {
                Assert.InRange(time, 0, hurries ? 3 : 9);
                if (hurries) player.Press(Keys.Space);
                player.Wait(.1f);
                // The skills are out of the way of whoever strikes.
                Assert.All(practice.World.Bodies.Where(static body => body is { IsActing: true, HasStruck: true }), body => Assert.InRange(body.Feet.Y, 0, scene.Panel.Floor));
            }
            Assert.DoesNotContain(practice.World.Bodies, static body => body.IsActing || body.HasWords || body.IsDown);
            Assert.Equal(4, practice.World.Bodies.Count);
        }
        Assert.InRange(shows, 8, 13);
    });

    [Fact]
    public void Whoever_is_well_again_has_been_healed_before_the_players_eyes() => Begin((player, scene, dialogue) =>
    {
        var practice = scene.Tutorial!.Practice!;
        var (health, isHurt) = (new Dictionary<FighterBody, int>(), false);
        while (dialogue.Page.actionType == Dialog.ActionType.CLICK)
        {
            if (dialogue.IsShown) player.Press(Keys.Space);
            player.Wait(.05f);
            foreach (var body in practice.World.Bodies)
            {
                var (before, now) = (health.GetValueOrDefault(body, body.Fighter.HP), body.Fighter.HP);
                Assert.True(now <= before || body.HasWords);
                (health[body], isHurt) = (now, isHurt || dialogue.IsShown && now < body.Fighter.maxHP);
            }
        }
        Assert.True(isHurt);
        // The fresh ones of the real fight take their place in the same way.
        Assert.Contains(scene.World.Bodies, static body => body.HasWords);
    });

    [Fact]
    public void A_move_that_is_shown_takes_the_turn_and_is_taken_back_aloud() => Begin((player, scene, dialogue) =>
    {
        while (dialogue.Page.target != "move" || !dialogue.IsShown)
        {
            if (dialogue.Page.actionType != Dialog.ActionType.TARGET_CLICK) player.Press(Keys.Space);
            else if (scene.Panel.Find(dialogue.Page.target) is { } place) player.Click(place.Center);
            player.Wait(.1f);
        }
        player.WaitFor(() => scene.Panel.Find("move") is not null);
        var mover = scene.World.Next;
        player.Click(scene.Panel.Find("move")!.Value.Center);
        player.Wait(1.2f);
        Assert.Equal(2, CountAway());
        Assert.NotEqual(mover, scene.World.Next);
        player.WaitFor(() => player.Sees("BACK TO YOUR PLACES!"));
        player.WaitFor(() => dialogue.IsShown);
        Assert.Equal((0, mover), (CountAway(), scene.World.Next));

        int CountAway() => scene.World.Bodies.Count(static body => body.Slot != body.Fighter.positionInTeam);
    });

    [Theory]
    [InlineData("attack", true)]
    [InlineData("buff", false)]
    [InlineData("ultimate", true)]
    [InlineData("move", true)]
    public void Only_the_button_does_what_it_is_explained_for(string part, bool reads) => Begin((player, scene, dialogue) =>
    {
        while (dialogue.Page.target != part || !dialogue.Page.IsTried || !dialogue.IsShown)
        {
            if (dialogue.Page.actionType != Dialog.ActionType.TARGET_CLICK) player.Press(Keys.Space);
            else if (scene.Tutorial!.Find(dialogue.Page.target) is { } place) player.Click(place.Center);
            player.Wait(.1f);
        }
        if (reads)
        {
            player.Wait(3);
            player.Click(Middle);
            Assert.True(dialogue.IsShown);
        }
        player.WaitFor(() => scene.Tutorial!.Find(part) is not null);
        player.Click(scene.Tutorial!.Find(part)!.Value.Center);
        Assert.False(dialogue.IsShown);
    });

    [Fact]
    public void A_click_that_comes_just_after_the_last_letter_takes_no_words_away() => Begin((player, _, dialogue) =>
    {
        player.WaitFor(() => dialogue.IsShown);
        player.WaitFor(() => dialogue.Root.GetChildren(true).OfType<TextView>().All(static text => text.Shown == int.MaxValue));
        player.Click(Middle);
        Assert.True(dialogue.IsShown);
        player.Wait(.3f);
        player.Click(Middle);
        Assert.False(dialogue.IsShown);
    });

    [Fact]
    public void A_click_on_the_words_goes_on_as_well() => Begin((player, _, dialogue) =>
    {
        player.WaitFor(() => dialogue.IsShown);
        player.Press(Keys.Space);
        player.Wait(.3f);
        player.Click(dialogue.Root.GetChildren(true).OfType<Bubble>().First().Words.Center);
        Assert.False(dialogue.IsShown);
    });

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void What_a_skill_is_shown_for_is_seen_on_everybody_it_reaches(ulong seed) => Begin((player, scene, dialogue) =>
    {
        while (dialogue.Page.target != "ultimate" || !dialogue.IsShown)
        {
            player.Press(Keys.Space);
            player.Wait(.1f);
        }
        var enemies = scene.Tutorial!.Practice!.World.Bodies.Where(body => !scene.World.IsOwn(body.Fighter)).ToList();
        Assert.Equal(2, enemies.Count);
        Assert.All(enemies, static enemy => Assert.True(enemy.Fighter.IsHasBuff(Buff.BuffType.Blinded)));
    }, seed);

    [Fact]
    public void The_panel_tells_the_spirit_of_whoever_is_seen_and_skills_bring_it() => Begin((player, scene, dialogue) =>
    {
        var seen = new List<string>();
        while (dialogue.Page.actionType == Dialog.ActionType.CLICK)
        {
            player.WaitFor(() => dialogue.IsShown);
            player.Press(Keys.Space);
            player.Wait(.6f);
            if (scene.Panel.Find("skills") is not null)
            {
                var fighter = scene.Tutorial!.Practice!.First;
                Assert.Contains("FS " + FighterWords.Spirit(fighter), string.Join("|", player.Texts));
                seen.Add(FighterWords.Spirit(fighter));
            }
            // A skill that is explained is used with its own key, too.
            var isAttack = dialogue.Page.target == "attack";
            player.Press(isAttack ? Keys.Q : Keys.Space);
            if (isAttack) Assert.False(dialogue.IsShown);
        }
        // Each skill brings what its number says. When the spirit is full, the ultimate takes it all.
        Assert.Equal(["2/5", "3/5", "4/5", "5/5", "0/5", "1/5"], seen.Distinct());
        player.Wait(.6f);
        Assert.Contains("FS " + FighterWords.Spirit(scene.World.Turn!), string.Join("|", player.Texts));
    });

    [Fact]
    public void The_real_fight_waits_untouched_for_its_first_choice() => Begin((player, scene, dialogue) =>
    {
        player.WaitFor(() => scene.Battle.IsWaitingForChoice);
        var before = State();
        var practice = scene.Tutorial!.Practice!;
        while (dialogue.Page.actionType == Dialog.ActionType.CLICK)
        {
            player.Press(Keys.Space);
            player.Wait(1.5f);
        }
        // Meanwhile there was much to do in the other one.
        Assert.Contains(practice.World.Bodies, body => body.Fighter.buffList.Count > 0);
        Assert.Null(scene.Tutorial.Practice);
        Assert.True(scene.Battle.IsWaitingForChoice);
        Assert.Empty(scene.Battle.Choices);
        Assert.Equal(before, State());

        string State() => string.Join('\n', scene.Battle.player1.fighterList.Concat(scene.Battle.player2.fighterList)
            .Select(static fighter => $"{fighter.ID} {fighter.positionInTeam} {fighter.HP} {fighter.SP} {fighter.buffList.Count}"));
    });

    [Fact]
    public void With_the_plainest_choices_four_blows_are_enough_and_the_first_is_critical() => Begin((player, scene, dialogue) =>
    {
        while (dialogue.Page.actionType != Dialog.ActionType.TARGET_CLICK) player.Press(Keys.Space);
        player.WaitFor(() => scene.Panel.IsOpen);
        player.Wait(1);
        player.Press(Keys.Q);
        player.Wait(1);
        player.Press(Keys.Space);
        Assert.Contains(scene.Battle.player2.fighterList, static enemy => enemy.LastHit is { IsCritical: true });
        Listen(player);
        while (!scene.Battle.gameEnd)
        {
            if (scene.Panel.IsOpen) player.Press(Keys.Space);
            player.Wait(.5f);
        }
        Assert.True(scene.Battle.Result.isPassed);
        Assert.InRange(scene.Battle.Choices.Count(static choice => !choice.ByScript), 1, 4);
        Assert.Empty(scene.Battle.player1.fighterDeadList);
    }, seed: null);

    [Theory]
    [InlineData(Keys.Q)]
    [InlineData(Keys.Space)]
    [InlineData(Keys.Enter)]
    public void Every_page_waits_for_its_reader_and_the_first_blow_takes_two_keys(Keys key) => Begin((player, scene, dialogue) =>
    {
        player.Wait(10);
        var page = dialogue.PageIndex;
        player.Wait(30);
        Assert.Equal(page, dialogue.PageIndex);
        while (dialogue.Page.actionType != Dialog.ActionType.TARGET_CLICK) player.Press(Keys.Space);
        player.Wait(1);
        player.Press(key);
        Assert.Equal("enemy", dialogue.Page.target);
        player.Wait(1);
        player.Press(key == Keys.Q ? Keys.Space : key);
        Assert.False(scene.Panel.IsOpen);
        player.WaitFor(() => dialogue.IsShown);
        Assert.Contains("did it", dialogue.Page.message);
    });

    [Fact]
    public void Who_skips_the_lesson_is_asked_and_has_won() => Begin((player, scene, dialogue) =>
    {
        player.WaitFor(() => dialogue.IsShown);
        player.Click("SKIP");
        player.Picture("lesson skip", after: 1);
        player.Click("NO");
        Assert.Equal((false, true), (scene.Battle.gameEnd, dialogue.IsShown));
        player.Click("SKIP");
        player.Click("Confirm");
        player.Wait(.3f);
        Assert.False(player.Sees("ALL BACK!"));
        Assert.True(scene.Battle.Result.isPassed);
        player.WaitForScene("PlayResult");
    });

    [Fact]
    public void Space_leads_on_from_the_result_once_it_strikes_no_more() => Begin((player, _, dialogue) =>
    {
        player.WaitFor(() => dialogue.IsShown);
        player.Click("SKIP");
        player.Click("Confirm");
        player.WaitForScene("PlayResult");
        for (var blow = 0; blow < 10; blow++)
        {
            player.Press(Keys.Space);
            player.Wait(.4f);
        }
        player.StaysIn("PlayResult");
        player.Wait(1);
        player.Press(Keys.Space);
        player.WaitForScene("Lobby");
    });
}
