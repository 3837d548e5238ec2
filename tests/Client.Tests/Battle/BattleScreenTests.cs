using Dorvane.Client.Battle;
using Dorvane.Client.Widgets;
using Dorvane.Engine;
using Dorvane.Engine.Typography;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Server.Settings;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using static Dorvane.Rules.Records.Fighter.Class;

namespace Dorvane.Client.Tests.Battle;

[Collection(ScreenCollection.Name)]
public sealed class BattleScreenTests(ScreenFixture screen)
{
    internal static List<Fighter?> Team(int level) =>
        [.. new[] { Bodyguard, AllRounder, Duelist, Trickster }.Select((kind, slot) => Fighter.Create(kind, 1001 + slot, level))];

    internal static void Prepare(GameHost game, string stage, int level = 6)
    {
        game.Battle = new(stage);
        game.Session.sceneHistory.AddRange(["Lobby", "Play"]);
        var team = Team(level);
        game.Session.fighters = [.. team.OfType<Fighter>()];
        game.Session.teams = [new Team { teamId = 1, selectedFlag = true, fighters = team, fighterId1 = 1001, fighterId2 = 1002, fighterId3 = 1003, fighterId4 = 1004 }];
        game.Session.currentTeamId = 1;
        game.Session.consul = new Consul { ULTIMATE_SKILL_UNLOCK_LEVEL = 6 };
        game.Session.content = ContentTable.Content;
    }

    static PlayScene Scene(GamePlayer player) => (PlayScene)player.Game.Scenes.Current!;

    static void PassUntilAllRounder(GamePlayer player, PlayScene scene)
    {
        while (scene.Battle.GetNowTurnFighter()!.characterType != AllRounder)
        {
            player.Press(Keys.A);
            player.WaitFor(() => !scene.Panel.IsOpen);
            player.WaitFor(() => scene.Panel.IsOpen);
        }
    }

    /// <summary>Where somebody stands on the screen.</summary>
    static Point PlaceOf(PlayScene scene, Character fighter) => scene.World.Find(fighter)!.Place.Center;

    [Fact]
    public void A_stage_is_won_with_the_mouse_alone() => screen.Play(player =>
    {
        var scene = Scene(player);
        var clicks = 0;
        while (!scene.Battle.gameEnd)
        {
            player.WaitFor(() => scene.Panel.IsOpen || scene.Battle.gameEnd);
            if (scene.Battle.gameEnd) break;
            var fighter = scene.Battle.GetNowTurnFighter()!;
            var (skill, target) = scene.Battle.player1.GetOfferedSkills(fighter).Where(one => scene.Battle.player1.GetRefusal(fighter, one).Length == 0)
                .Select(one => (one, Aim.Of(fighter, one) is var aim ? aim.Singles.Concat(aim.Group).FirstOrDefault() : null)).First(one => one.Item2 is not null);
            player.Click(skill.name);
            player.Wait(.4f);
            player.Click(PlaceOf(scene, target!));
            Assert.True(++clicks < 200, "the battle does not end");
            player.WaitFor(() => !scene.Panel.IsOpen || scene.Battle.GetNowTurnFighter() != fighter || scene.Battle.gameEnd);
        }
        Assert.True(scene.Battle.HasWon);
        player.WaitForScene("PlayResult");
        Assert.True(player.Sees("VICTORY"));
        var settings = player.Game.Settings;
        Assert.True(player.Sees($"{settings.GetInt("TimeRecordMinute"):00}:{settings.GetInt("TimeRecordSecond"):00}"));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void Bots_in_the_arena_are_fought_by_hand() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        player.Press(Keys.Z);
        Assert.Equal((false, false), (player.Sees("AUTO"), scene.Panel.IsAuto));
        // Its ground is a street, but who fights here knows where to stand, and may wait for nothing.
        Assert.False(player.Sees(": MOVE there."));
        player.Wait(1);
        player.PointAt("PASS");
        Assert.True(player.Sees("That costs nothing."));
    }, scene: "Play", before: game =>
    {
        Prepare(game, "STG001_1");
        game.Settings.SetString(DV.SavedKeys.AutoBattler(game.Session), "TRUE");
        game.Session.teams![0].fighters.Reverse();
        game.Battle = game.Battle! with { Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI), Opponents = [.. Team(6).OfType<Fighter>()] };
    });

    [Fact]
    public void Whoever_stands_badly_is_told_where_to_go() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        var (panel, battle) = (scene.Panel, scene.Battle);
        while (battle.GetNowTurnFighter()!.isInGoodPosition())
        {
            Assert.False(player.Sees(": MOVE there."));
            player.Press(Keys.A);
            player.WaitFor(() => !panel.IsOpen);
            player.WaitFor(() => panel.IsOpen);
        }
        Assert.True(player.Sees(": MOVE there."));
    }, scene: "Play", before: game =>
    {
        Prepare(game, "STG001_1");
        game.Session.teams![0].fighters.Reverse();
    });

    /// <summary>Somebody who hits keys and clicks without looking, in the middle of blows, windows and changes of scene.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Whatever_is_pressed_the_battle_comes_to_an_end(int seed) => screen.Play(player =>
    {
        Keys[] keys = [Keys.Q, Keys.W, Keys.E, Keys.D, Keys.R, Keys.T, Keys.F, Keys.S, Keys.A, Keys.X, Keys.Z,
            Keys.Left, Keys.Right, Keys.Space, Keys.Space, Keys.Enter, Keys.Escape];
        var hand = new Random(seed);
        for (var presses = 0; player.Game.Scenes.CurrentName == "Play"; presses++)
        {
            Assert.True(presses < 5000, "the battle does not end");
            if (hand.Next(3) > 0) player.Press(keys[hand.Next(keys.Length)]);
            else player.Click(new Point(hand.Next(Canvas.Width), hand.Next(Canvas.Height)));
            player.Wait(hand.NextSingle() * .3f);
        }
        Assert.Equal("STG001_5", player.Game.LastBattle!.Battle.Stage);
    }, scene: "Play", before: game => Prepare(game, "STG001_5"));

    [Fact]
    public void Who_gives_up_has_lost() => screen.Play(player =>
    {
        var first = player.AwaitChoice();
        player.Press(Keys.Escape);
        var round = first.Battle.round;
        player.Wait(2);
        Assert.Equal(round, first.Battle.round);

        player.Picture("battle 7 pause");
        player.Click("START AGAIN");
        player.WaitFor(() => player.Game.Scenes.Current != first && !player.Game.Scenes.IsChanging && Scene(player).Panel.IsOpen);
        player.Press(Keys.Escape);
        player.Click("GIVE UP");
        player.WaitFor(() => player.Sees("DEFEAT"));
        player.WaitForScene("Lobby");
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void A_refused_skill_says_why_and_keeps_the_turn() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        var fighter = scene.Battle.GetNowTurnFighter()!;
        player.Press(Keys.F);
        Assert.True(player.Sees("Not enough fighting spirit"));
        var mate = scene.Battle.player1.fighterList.First(mate => mate != fighter);
        player.Click(PlaceOf(scene, mate));
        Assert.True(player.Sees("is for enemies."));
        Assert.Equal((true, fighter), (scene.Panel.IsOpen, scene.Battle.GetNowTurnFighter()));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void A_skill_that_fits_no_enemy_says_what_it_needs_and_marks_nobody() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        foreach (var fighter in scene.Battle.player1.fighterList) fighter.SP = 60;
        PassUntilAllRounder(player, scene);
        player.Wait(1);
        player.PointAt("Team Combination");
        Assert.True(player.Sees("Target enemy must be affected"));
        Assert.Null(scene.Panel.Find("enemy"));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void A_quick_mouse_reads_about_every_button_it_comes_to() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        player.Wait(1);
        var skills = scene.Battle.player1.GetOfferedSkills(scene.Battle.GetNowTurnFighter()!);
        foreach (var skill in skills.Concat(skills.AsEnumerable().Reverse().Skip(1)))
        {
            player.PointAt(skill.name);
            Assert.True(player.Sees(TextMarkup.Strip(SkillDetail.Describe(skill, scene.Battle.GetNowTurnFighter()!))), $"{skill.name} says nothing");
        }
        player.PointAt("PASS");
        Assert.True(player.Sees("Let this turn go by."));
        player.PointAt("MOVE");
        Assert.True(player.Sees("Choose a team-mate"));
        player.PointAt("Pause");
        Assert.True(player.Sees("Click a marked fighter"));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void A_skill_that_is_held_tells_more_and_is_not_chosen() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        player.Wait(1);
        var fighter = scene.Battle.GetNowTurnFighter()!;
        player.Click(fighter.skillList[0].name);
        player.Hold(fighter.skillList[1].name, .8f);
        Assert.True(player.Game.Screen.HasPopup);
        player.Press(Keys.Escape);
        player.PointAt("Pause");
        Assert.True(player.Sees(TextMarkup.Strip(SkillDetail.Describe(fighter.skillList[0], fighter))));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void Changing_places_and_passing_take_the_turn() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        var fighter = scene.Battle.GetNowTurnFighter()!;
        var (partner, place) = (scene.Battle.player1.GetSwapPartners(fighter)[0], fighter.positionInTeam);
        player.Wait(.5f);
        player.Click("MOVE");
        // A look at a skill on the way changes nothing, and no enemy is a place to go to.
        player.PointAt(scene.Battle.player1.GetOfferedSkills(fighter)[0].name);
        player.Click(PlaceOf(scene, scene.Battle.player2.fighterList[0]));
        Assert.Equal((place, fighter), (fighter.positionInTeam, scene.Battle.GetNowTurnFighter()));
        player.Click(PlaceOf(scene, partner));
        player.WaitFor(() => scene.Panel.IsOpen && scene.Battle.GetNowTurnFighter() != fighter);
        Assert.Equal(place, partner.positionInTeam);

        var next = scene.Battle.GetNowTurnFighter()!;
        player.Wait(.5f);
        Assert.True(player.Sees("MOVE"));
        foreach (var mate in scene.Battle.player1.fighterList) mate.AddBuff(Buff.BuffType.Locked, 3, "");
        player.Click("PASS");
        player.WaitFor(() => scene.Panel.IsOpen && scene.Battle.GetNowTurnFighter() != next);
        Assert.False(player.Sees("MOVE"), "who is locked can't go anywhere");
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void The_keys_alone_fight_pass_and_hand_over() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        var fighter = scene.Battle.GetNowTurnFighter()!;
        var other = scene.Battle.player1.GetOfferedSkills(fighter).Last();
        // Whatever the mouse happens to rest on, the keys use what is chosen, and never before the player sees it.
        var about = TextMarkup.Strip(SkillDetail.Describe(other, fighter));
        player.Wait(1);
        player.PointAt(other.name);
        Assert.True(player.Sees(about));
        player.Picture("battle keys 1 another skill");
        player.Press(Keys.Space);
        player.Picture("battle keys 2 chosen again");
        Assert.Equal((false, true, fighter), (player.Sees(about), scene.Panel.IsOpen, scene.Battle.GetNowTurnFighter()));
        player.Press(Keys.Right);
        player.Press(Keys.Space);
        player.WaitFor(() => scene.Panel.IsOpen && scene.Battle.GetNowTurnFighter() != fighter);
        Assert.Contains(scene.Battle.player1.fighterList, mate => mate.SP > 0);

        // The mouse still rests where it was.
        var next = scene.Battle.GetNowTurnFighter()!;
        player.Wait(1);
        player.Press(Keys.Space);
        player.WaitFor(() => scene.Panel.IsOpen && scene.Battle.GetNowTurnFighter() != next);
        next = scene.Battle.GetNowTurnFighter()!;
        player.Press(Keys.A);
        player.WaitFor(() => scene.Panel.IsOpen && scene.Battle.GetNowTurnFighter() != next);
        Assert.Equal(1, scene.Battle.Quests.skip_turn_count);

        player.Press(Keys.X);
        player.Press(Keys.Z);
        Assert.Equal((true, true, "TRUE"), (scene.IsFast, scene.Panel.IsAuto, player.Game.Settings.GetString(DV.SavedKeys.AutoBattler(player.Game.Session))));
        player.WaitFor(() => scene.Battle.gameEnd);
        Assert.Equal((true, 1), (scene.IsFast, scene.Clock.Scale));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void Each_letter_chooses_its_own_skill_and_an_arrow_aims_to_its_side() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        var fighter = scene.Battle.GetNowTurnFighter()!;
        var skills = fighter.skillList;
        player.Wait(1);
        foreach (var skill in skills)
            (skill.useOnSide, skill.positionCanUseSkill, skill.positionSkillTarget, skill.magnitue4) = (SkillCore.SideName.Enemy, "oooo", "oooo", 0);
        foreach (var (key, skill) in new[] { (Keys.E, skills[2]), (Keys.W, skills[1]), (Keys.Q, skills[0]) })
        {
            player.Press(key);
            Assert.True(player.Sees(TextMarkup.Strip(SkillDetail.Describe(skill, fighter))), $"{key} is not for {skill.name}");
        }

        int Aimed() => scene.Panel.Find("enemy")!.Value.Center.X;
        var nearest = Aimed();
        player.Press(Keys.Right);
        var next = Aimed();
        player.Press(Keys.Left);
        Assert.True(nearest < next && Aimed() < next);
    }, scene: "Play", before: game => Prepare(game, "STG001_2"));

    [Fact]
    public void A_skill_that_heals_is_aimed_at_whoever_needs_it_most() => screen.Play(player =>
    {
        var scene = Scene(player);
        var team = scene.Battle.player1.fighterList;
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
        Assert.Single(team, fighter => scene.World.Find(fighter)!.Place == scene.Panel.Find("enemy"));
        Assert.Equal(scene.World.Find(team[2])!.Place, scene.Panel.Find("enemy"));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void The_same_numbers_give_the_same_battle_with_and_without_a_screen() => screen.Play(player =>
    {
        var scene = Scene(player);
        Assert.False(scene.Panel.IsAuto);
        player.Press(Keys.Z);
        player.WaitFor(() => scene.Battle.gameEnd);
        var unseen = new PlayCore(new BattleSetup
        {
            Seed = 1,
            Content = GameContent.BuiltIn,
            Team = [.. Team(6).OfType<Fighter>()],
            Stage = StageLibrary.Create("STG001_4"),
            AutoBattle = true,
            Settings = player.Game.Session.consul!,
        });
        unseen.Run();
        Assert.Equal((unseen.HasWon, unseen.Result.score, unseen.round), (scene.Battle.HasWon, scene.Battle.Result.score, scene.Battle.round));
        Assert.Equal(unseen.player1.fighterList.Select(fighter => fighter.HP), scene.Battle.player1.fighterList.Select(fighter => fighter.HP));
    }, scene: "Play", before: game => Prepare(game, "STG001_4"));

    [Fact]
    public void A_fighter_alone_and_without_skills_can_still_pass() => screen.Play(player =>
    {
        var scene = Scene(player);
        var fighter = scene.Battle.player1.fighterList.Single();
        fighter.skillList.Clear();
        fighter.SP = 60;
        player.WaitFor(() => scene.Panel.IsOpen);
        player.Wait(.5f);
        player.Picture("battle 8 alone");
        Assert.True(player.Sees("Spend spirit or PASS."));
        Assert.True(player.Sees("LV. 6"), "the ultimate does not say when it opens");
        player.Press(Keys.Space);
        Assert.True(scene.Panel.IsOpen, "a card was played that nobody has chosen");
        player.Click("MOVE");
        Assert.True(player.Sees("Nobody can change places"));
        player.Click("PASS");
        player.WaitFor(() => !scene.Panel.IsOpen);
        player.WaitFor(() => scene.Panel.IsOpen);
    }, scene: "Play", before: game =>
    {
        Prepare(game, "STG001_1", level: 3);
        game.Session.teams![0].fighters = [game.Session.fighters![0], null, null, null];
    });

    [Fact]
    public void Faces_and_signs_explain_themselves_under_the_mouse() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        var fighter = scene.Battle.player1.fighterList[0];
        fighter.AddBuff(Buff.BuffType.DodgeUp, 2, fighter.ID);
        player.Wait(1);
        player.Press(Keys.Right);
        var bars = scene.World.Find(fighter)!.BarPlace;
        player.Click(new Point(bars.X + 8, bars.Bottom + 16));
        Assert.True(player.Sees("dodge next attack by 50%"));
        // What it carries for good comes first.
        fighter.AddPassiveBuff(PassiveBuff.PassiveBuffType.Rage, 3, 20);
        fighter.AddPassiveBuff(PassiveBuff.PassiveBuffType.ResStun, 2, 50);
        fighter.Look.Refresh();
        player.Click(new Point(bars.X + 8, bars.Bottom + 16));
        Assert.True(player.Sees("Res Stun (2 Turns)"));
        player.Wait(.1f);
        player.Picture("hint");

        var order = scene.Panel.Find("order")!.Value;
        player.Click(new Point(order.X + 130, order.Center.Y));
        Assert.True(player.Sees(scene.World.Find(scene.Battle.fighterAttackQueueList[1])!.Name + "\nHP"));
        player.Hold(new Point(order.X + 130, order.Center.Y), .8f);
        Assert.False(player.Sees("Resist stun"), "a slow click is no question");
        player.Hold(new Point(order.X + 130, order.Center.Y), 1.1f);
        Assert.True(player.Sees("Resist stun"));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void What_an_ultimate_does_is_not_seen_before_it_lands() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        PassUntilAllRounder(player, scene);
        scene.Battle.GetNowTurnFighter()!.IncreaseFS(100);
        player.Press(Keys.F);
        player.Press(Keys.Space);
        var enemy = scene.Battle.player2.fighterList.First(enemy => enemy.IsHasBuff(Buff.BuffType.Disarm));
        player.Wait(1.5f);
        Assert.Null(FirstSign()?.buffType);
        player.Wait(.6f);
        Assert.Equal(Buff.BuffType.Disarm, FirstSign()?.buffType);

        Buff? FirstSign()
        {
            var body = scene.World.Find(enemy)!;
            return body.BuffAt(new(body.BarPlace.X + 8, body.BarPlace.Bottom + 16));
        }
    }, scene: "Play", before: game => Prepare(game, "STG001_5"));

    [Fact]
    public void The_last_blow_carries_an_enemy_down_for_good() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        foreach (var one in scene.Battle.player2.fighterList) (one.HP, one.dodge) = (1, 0);
        foreach (var skill in scene.Battle.GetNowTurnFighter()!.skillList) skill.accuracy = 300;
        player.Press(Keys.Space);
        var beaten = scene.World.Find(scene.Battle.player2.fighterList.First(static enemy => enemy.HP == 0))!;
        player.WaitFor(() => beaten.IsDown);
        while (!beaten.IsGone)
        {
            Assert.True(beaten.IsDown, "it takes its stance again");
            player.Wait(.05f);
        }
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void Whoever_is_pointed_at_is_meant() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        player.Wait(1);
        player.Game.Draw();
        var (man, dog) = (scene.World.Find(scene.Battle.player2.fighterList[0])!, scene.World.Find(scene.Battle.player2.fighterList[1])!);
        // The dog's head reaches out of the room that a man would take there.
        var head = Enumerable.Range(0, 40)
            .SelectMany(x => Enumerable.Range(0, 40).Select(y => new Point(man.Place.Center.X + x * 5, dog.Place.Y + dog.Place.Height * y / 40)))
            .First(point => dog.Covers(point, 0) && !dog.Place.Contains(point) && !man.Covers(point, 20));
        Assert.Same(dog.Fighter, scene.World.FighterAt(head, [man.Fighter, dog.Fighter]));
        Assert.Same(man.Fighter, scene.World.FighterAt(man.Place.Center, [man.Fighter, dog.Fighter]));
        // A hand that just misses its rump.
        var beside = Enumerable.Range(0, 200).Select(step => new Point(dog.Place.Right + 100 - step, dog.Place.Center.Y)).First(point => dog.Covers(point, 0)) + new Point(25, 0);
        Assert.Same(dog.Fighter, scene.World.FighterAt(beside, []));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void Escape_takes_a_choice_back_before_it_holds_the_battle() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        player.Wait(1);
        player.Click("MOVE");
        Assert.True(player.Sees("Change places"));
        player.Press(Keys.Escape);
        Assert.Equal((false, false), (player.Sees("Change places"), player.Sees("PAUSE")));
        player.Press(Keys.Escape);
        Assert.True(player.Sees("PAUSE"));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void What_a_skill_brings_explains_itself_under_the_mouse() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        player.Wait(1);
        var skill = scene.Battle.GetNowTurnFighter()!.skillList[0];
        // So many that one lies in the middle.
        skill.description = "[Bled][Bled][Bled][Bled][Bled][Bled]";
        player.Press(Keys.Q);
        player.PointAt("BledBledBledBledBledBled");
        Assert.True(player.Sees("Bleed : Deal 7%"));
        player.PointAt(skill.name);
        Assert.False(player.Sees("Bleed : Deal 7%"));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void A_skill_that_reaches_nobody_says_so_and_is_never_chosen_by_itself() => screen.Play(player =>
    {
        var scene = Scene(player);
        var first = scene.Battle.player1.fighterList.Select(fighter => fighter.skillList[0]).ToList();
        foreach (var skill in first) (skill.positionCanUseSkill, skill.positionSkillTarget) = ("oooo", "xxxx");
        player.WaitFor(() => scene.Panel.IsOpen);
        Assert.False(player.Sees("nobody whom this reaches"));
        player.Press(Keys.Q);
        Assert.True(player.Sees("nobody whom this reaches"));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void Whoever_has_fallen_leaves_the_order_at_once() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        var (panel, battle) = (scene.Panel, scene.Battle);
        var (order, fighters) = (battle.fighterAttackQueueList, battle.fighterAttackQueueList.Count);
        var face = panel.Find("order")!.Value.Width / fighters;
        var fallen = order[^1];
        // The first time it is left in last stand.
        fallen.DamagedWithOutAttack(999);
        fallen.DamagedWithOutAttack(999);
        Assert.Empty(battle.player1.Pass(order[0]));
        player.WaitFor(() => !order.Contains(fallen));
        Assert.Equal(face * order.Count, panel.Find("order")!.Value.Width);
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void A_skill_tells_what_its_artifact_does() => screen.Play(player =>
    {
        var fighter = Scene(player).Battle.player1.fighterList[0];
        var artifact = player.Game.Content.Artifacts[0];
        fighter.fighter!.SetEquipment(Fighter.FirstSkillSlot, new() { item_id = artifact.id });
        new SkillDetail(player.Game, fighter, fighter.skillList.Find(skill => skill.ID == fighter.fighter.skills![0].skill_code)!).Open();
        player.Wait(.5f);
        player.Picture("battle 9 artifact");
        Assert.True(player.Sees(artifact.description));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void Nothing_covers_what_is_announced() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        player.Press(Keys.Right);
        // The mouse rests on somebody and stays there.
        player.Click(PlaceOf(scene, scene.Battle.player1.fighterList[0]));
        Assert.True(player.Sees("\nHP"));
        scene.Panel.Announce("WAVE 2", 1);
        player.Wait(.5f);
        Assert.False(player.Sees("\nHP"));
        player.Wait(1);
        Assert.True(player.Sees("\nHP"));
        scene.Battle.Victory();
        player.Wait(3.2f);
        Assert.False(player.Sees("\nHP"));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void Both_teams_are_announced_and_the_fight_is_called_out_once() => screen.Play(player =>
    {
        var scene = Scene(player);
        player.WaitFor(() => player.Sees("VS"));
        player.WaitFor(() => player.Sees("FIGHT!"));
        player.WaitFor(() => scene.Panel.IsOpen);
        foreach (var enemy in scene.Battle.player2.fighterList.ToList())
        {
            enemy.lastStand = true;
            enemy.DamagedWithOutAttack(999);
        }
        player.Press(Keys.A);
        player.WaitFor(() => scene.Battle.wave == 2);
        player.WaitFor(() =>
        {
            Assert.False(player.Sees("FIGHT!"));
            return scene.Panel.IsOpen;
        });
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void Whoever_makes_the_game_can_fill_all_spirits() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        player.Press(Keys.LeftShift, Keys.S, Keys.P);
        Assert.All(scene.Battle.player1.fighterList, fighter => Assert.Equal(fighter.maxSP, fighter.SP));
        Assert.True(scene.Panel.IsOpen);
    }, scene: "Play", before: game => Prepare(game, "STG001_1"), workshop: true);

    [Fact]
    public void Nobody_can_aim_at_whoever_hides() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        var (fighter, enemy) = (scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList[0]);
        (fighter.skillList[0].positionCanUseSkill, fighter.skillList[0].positionSkillTarget) = ("oooo", "oooo");
        enemy.AddBuff(Buff.BuffType.Stealth, 2, enemy.ID);
        player.Press(Keys.Q);
        player.Wait(.5f);
        player.Click(PlaceOf(scene, enemy));
        Assert.True(player.Sees("Nobody can aim at a fighter in stealth."));
        Assert.True(scene.Panel.IsOpen);
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void What_is_announced_waits_while_the_battle_is_paused() => screen.Play(player =>
    {
        player.WaitFor(() => player.Sees("FIGHT!"));
        player.Press(Keys.Escape);
        player.Wait(3);
        player.Press(Keys.Escape);
        Assert.True(player.Sees("FIGHT!"));
        player.Wait(2);
        Assert.False(player.Sees("FIGHT!"));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));

    [Fact]
    public void Whoever_leads_the_second_side_sees_it_on_the_left_and_fights_from_there() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        var battle = scene.Battle;
        scene.World.OwnSide = 2;
        battle.player1.SetAutoBattle(true);
        battle.player2.SetAutoBattle(false);
        player.WaitFor(() => scene.Panel.IsOpen && battle.GetNowTurnFighter()!.side == 2);
        player.Wait(1);
        player.Picture("battle 10 from the other side");
        Assert.All(battle.player2.fighterList, own => Assert.InRange(PlaceOf(scene, own).X, 0, Canvas.Width / 2));
        Assert.All(battle.player1.fighterList, other => Assert.InRange(PlaceOf(scene, other).X, Canvas.Width / 2, Canvas.Width));

        var fighter = battle.GetNowTurnFighter()!;
        player.Click(scene.Panel.Find("enemy")!.Value.Center);
        player.Wait(.55f);
        player.Picture("battle 11 a blow from the other side");
        Assert.NotEqual(Character.MoveState.None, fighter.moveState);
    }, scene: "Play", before: game => Prepare(game, "STG001_5"));
}
