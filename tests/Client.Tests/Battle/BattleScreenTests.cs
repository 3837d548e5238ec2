/*
 * Plays battles on the real screen with simulated keys and mouse, and compares what the player
 * sees with the state of the battle behind it. A test hands screen.Fight or screen.Play a script,
 * which gets the player and, in some tests, the scene too; a before callback changes the game
 * ahead of the script. Prepare fills the session by hand with the four fighters that Team creates.
 * Several tests set values directly on the fighters, send one input and then wait, because the
 * rules of the battle run ahead of the pictures.
 */
using Dorvane.Engine;
using Dorvane.Engine.Theme;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Server.Settings;
using DV;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using static Dorvane.Rules.Records.Fighter.Class;

namespace Dorvane.Client.Tests.Battle;

/// <summary>The course of a battle on the real screen.</summary>
[Collection(ScreenCollection.Name)]
public sealed class BattleScreenTests(ScreenFixture screen)
{
    /// <summary>
    /// The place in the array becomes both the place in the team and the ID: Bodyguard is 1001,
    /// Trickster 1004. The items are nullable to fit Team.fighters, so callers who need plain
    /// fighters filter them with OfType.
    /// </summary>
    internal static List<Fighter?> Team(int level) =>
        [.. new[] { Bodyguard, AllRounder, Duelist, Trickster }.Select((kind, slot) => Fighter.Create(kind, 1001 + slot, level))];

    internal static void Prepare(GameHost game, string stage, int level = 6)
    {
        game.Battle = new(stage);
        game.Session.sceneHistory.AddRange(["Lobby", "Play"]);
        var team = Team(level);
        // The list is a new one, but it holds the same Fighter objects as the team. A change to a
        // fighter shows in both, a change of order in just one.
        game.Session.fighters = [.. team.OfType<Fighter>()];
        // These four IDs repeat what Team gives out, and currentTeamId repeats teamId. They have
        // to be changed together.
        game.Session.teams = [new Team { teamId = 1, selectedFlag = true, fighters = team, fighterId1 = 1001, fighterId2 = 1002, fighterId3 = 1003, fighterId4 = 1004 }];
        game.Session.currentTeamId = 1;
        // The default level of Prepare is 6 as well, so a team that is created without another
        // level just reaches this limit.
        game.Session.consul = new Consul { ULTIMATE_SKILL_UNLOCK_LEVEL = 6 };
        game.Session.content = ContentTable.Content;
    }

    /// <summary>
    /// Plays turn by turn: wait for the panel, pick the first skill that is allowed and has a
    /// target, click its name and then the target. The team is led without a single key.
    /// </summary>
    [Fact]
    public void A_stage_can_be_won_with_the_mouse_alone() => screen.Fight("STG001_1", player =>
    {
        var scene = player.Fight;
        var clicks = 0;
        while (!scene.Battle.gameEnd)
        {
            // The battle can end while the enemies act, so this waits for either event, and the
            // next line leaves the loop before a fighter is asked for.
            player.WaitFor(() => scene.Panel.IsOpen || scene.Battle.gameEnd);
            if (scene.Battle.gameEnd) break;
            // Clicks are ignored while the turn begins, and if a star is at stake, no skill is chosen yet.
            player.Wait(.4f);
            var fighter = scene.Battle.GetNowTurnFighter()!;
            // An empty refusal means that the skill may be used. Single targets are tried before
            // group targets, and a skill with neither yields null and is passed over. If no skill
            // is left, First throws and the test fails here.
            var (skill, target) = scene.Battle.player1.GetOfferedSkills(fighter).Where(one => scene.Battle.player1.GetRefusal(fighter, one).Length == 0)
                .Select(one => (one, Aim.Of(fighter, one) is var aim ? aim.Singles.Concat(aim.Group).FirstOrDefault() : null)).First(one => one.Item2 is not null);
            player.Click(skill.name);
            player.Wait(.4f);
            player.Click(scene.PlaceOf(target!));
            Assert.True(++clicks < 200, "the battle does not end");
            // Three signs show that the click has counted. The panel may already be open again for
            // the next fighter when it is looked at, so a closed panel alone would not be enough.
            player.WaitFor(() => !scene.Panel.IsOpen || scene.Battle.GetNowTurnFighter() != fighter || scene.Battle.gameEnd);
        }
        Assert.True(scene.Battle.HasWon);
        player.WaitForScene("PlayResult");
        Assert.True(player.Sees("VICTORY"));
        var settings = player.Game.Settings;
        // Both numbers get at least two digits: 1 minute and 5 seconds are expected as "01:05".
        Assert.True(player.Sees($"{settings.GetInt("TimeRecordMinute"):00}:{settings.GetInt("TimeRecordSecond"):00}"));
    });

    /// <summary>
    /// The setup at the end stores "TRUE" as the saved wish for automatic play, so the test shows
    /// that neither this setting nor the Z key switches it on in the arena.
    /// </summary>
    [Fact]
    public void Arena_fights_against_bots_have_no_automatic_play() => screen.Fight("STG001_1", (player, scene) =>
    {
        player.Press(Keys.Z);
        Assert.Equal((false, false), (player.Sees("AUTO"), scene.Panel.IsAuto));
        // The battle is on a stage of the story, but arena players get no hint about positions, and can pass without a cost.
        Assert.False(player.Sees(": swap places with"));
        player.Wait(1);
        player.PointAt("PASS");
        Assert.True(player.Sees("It costs nothing."));
        // An item stays in the bag, and its button says so.
        Assert.True(player.Sees("No items in the arena"));
        player.Picture("arena item");
        player.Press(Keys.G);
        // Choices that scripts have made may be in the list by now, but the G key must not have
        // added one of the player's.
        Assert.DoesNotContain(scene.Battle.Choices, static choice => !choice.ByScript);
        // Nothing stops behind the window, and it says so.
        player.Press(Keys.Escape);
        Assert.True(player.Sees("The fight goes on"));
    }, before: game =>
    {
        game.Settings.SetString(DV.SavedKeys.AutoBattler(game.Session), "TRUE");
        // Puts the Trickster first and the Bodyguard last. Session.fighters is a separate list and
        // keeps its order.
        game.Session.teams![0].fighters.Reverse();
        foreach (var fighter in game.Session.fighters!) fighter.combatItem = new() { item_id = 139, amount = 2 };
        // The opponents come from the same helper, so they have the same IDs, 1001 to 1004, as the
        // player's fighters. Only their side tells them apart.
        game.Battle = game.Battle! with { Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI), Opponents = [.. Team(6).OfType<Fighter>()] };
    });

    /// <summary>Presses random keys and clicks at random, during attacks, popups and changes of scene.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Random_input_doesnt_keep_a_battle_from_ending(int seed) => screen.Fight("STG001_5", player =>
    {
        // Space is listed twice, which gives it 2 chances in 17 instead of 1.
        Keys[] keys = [Keys.Q, Keys.W, Keys.E, Keys.D, Keys.R, Keys.T, Keys.F, Keys.S, Keys.A, Keys.X, Keys.Z,
            Keys.Left, Keys.Right, Keys.Space, Keys.Space, Keys.Enter, Keys.Escape];
        // A fixed seed repeats the same row of inputs, though their effect also depends on what
        // the screen shows at that moment.
        var hand = new Random(seed);
        // The loop ends when the scene changes, not when the battle does. A pause that Escape has
        // opened must therefore be left by random input, too.
        for (var presses = 0; player.Game.Scenes.CurrentName == "Play"; presses++)
        {
            Assert.True(presses < 5000, "the battle does not end");
            // Next(3) gives 0, 1 or 2, so about two of three inputs are keys and the third is a
            // click somewhere on the canvas.
            if (hand.Next(3) > 0) player.Press(keys[hand.Next(keys.Length)]);
            else player.Click(new Point(hand.Next(Canvas.Width), hand.Next(Canvas.Height)));
            player.Wait(hand.NextSingle() * .3f);
        }
        Assert.Equal("STG001_5", player.Game.LastBattle!.Battle.Stage);
    });

    /// <summary>
    /// Goes through the pause menu twice: first to restart, then to give up the new battle. In
    /// between, it checks that the pause really holds the battle.
    /// </summary>
    [Fact]
    public void Giving_up_loses_the_battle() => screen.Fight("STG001_1", player =>
    {
        var first = player.AwaitChoice();
        player.Press(Keys.Escape);
        // Read after Escape, so that two seconds without any change of the round show that the
        // battle stands still.
        var round = first.Battle.round;
        player.Wait(2);
        Assert.Equal(round, first.Battle.round);

        player.Picture("battle 7 pause");
        player.Click("RESTART");
        // The order matters: player.Fight is only asked once another scene is there and the change
        // is over. Without the comparison with the first scene, the old panel could satisfy the
        // wait.
        player.WaitFor(() => player.Game.Scenes.Current != first && !player.Game.Scenes.IsChanging && player.Fight.Panel.IsOpen);
        player.Press(Keys.Escape);
        player.Click("GIVE UP");
        player.WaitFor(() => player.Sees("DEFEAT"));
        player.WaitForScene("Lobby");
    });

    /// <summary>The choices that the team's scripts and all enemies have made are made again.</summary>
    [Fact]
    public void The_same_seed_gives_the_same_battle_with_and_without_a_screen() => screen.Fight("STG001_4", player =>
    {
        var scene = player.Fight;
        // The player's own choices are wanted here, so automatic play must not be on when the
        // battle begins.
        Assert.False(scene.Panel.IsAuto);
        player.EndBattle();
        // The second battle has no screen and gets the recorded choices and the wave that was
        // reached. Seed, team level, stage and settings must equal those of the battle on the
        // screen, or the results drift apart.
        var unseen = Repetition.GoOn(new BattleSetup
        {
            Seed = 1,
            Content = GameContent.BuiltIn,
            Team = [.. Team(6).OfType<Fighter>()],
            Stage = StageLibrary.Create("STG001_4"),
            Settings = player.Game.Session.consul!,
        }, scene.Battle.Choices, scene.Battle.wave)!;
        // Compares the outcome first, then the HP of each fighter in order, which would reveal a
        // difference that the score hides.
        Assert.Equal((unseen.HasWon, unseen.Result.score, unseen.round), (scene.Battle.HasWon, scene.Battle.Result.score, scene.Battle.round));
        Assert.Equal(unseen.player1.fighterList.Select(fighter => fighter.HP), scene.Battle.player1.fighterList.Select(fighter => fighter.HP));
    });

    [Fact]
    public void The_effects_of_an_ultimate_are_shown_only_when_it_lands() => screen.Fight("STG001_5", (player, scene) =>
    {
        player.PassUntil(scene, AllRounder);
        // Fills the fighter up, so that the ultimate can be chosen with F at once.
        scene.Battle.GetNowTurnFighter()!.IncreaseFS(100);
        player.Press(Keys.F);
        player.Press(Keys.Space);
        // The rules have already given the effect to the enemy here, right after the key. What
        // follows is about the picture, which shows nothing after 1.5 seconds and the sign after
        // 2.1.
        var enemy = scene.Battle.player2.fighterList.First(enemy => enemy.IsHasBuff(Buff.BuffType.Disarm));
        player.Wait(1.5f);
        Assert.Null(FirstSign()?.buffType);
        player.Wait(.6f);
        Assert.Equal(Buff.BuffType.Disarm, FirstSign()?.buffType);

        // Looks for a sign 8 pixels to the right of the bar's left edge and 16 below its bottom,
        // where the first one has its place. Null means that there is none.
        Buff? FirstSign()
        {
            var body = scene.World.Find(enemy)!;
            return body.Bars.BuffAt(new(body.Bars.Place.X + 8, body.Bars.Place.Bottom + 16));
        }
    });

    [Fact]
    public void A_beaten_enemy_stays_down() => screen.Fight("STG001_1", (player, scene) =>
    {
        // With 1 HP and no dodge, a hit is enough to bring an enemy to 0 HP. The accuracy of all
        // skills is raised below for the same reason.
        foreach (var one in scene.Battle.player2.fighterList) (one.HP, one.dodge) = (1, 0);
        foreach (var skill in scene.Battle.GetNowTurnFighter()!.skillList) skill.accuracy = 300;
        player.Press(Keys.Space);
        var beaten = scene.World.Find(scene.Battle.player2.fighterList.First(static enemy => enemy.HP == 0))!;
        player.WaitFor(() => beaten.IsDown);
        // Looks again every .05 seconds until the body has vanished, so that even a short return
        // to the stance is noticed.
        while (!beaten.Picture.IsGone)
        {
            Assert.True(beaten.IsDown, "it takes its stance again");
            player.Wait(.05f);
        }
    });

    [Fact]
    public void The_length_of_an_HP_bar_matches_the_remaining_HP() => screen.Fight("STG001_1", (player, scene) =>
    {
        var enemy = scene.Battle.player2.fighterList[0];
        // Without a marked target, no bar shows the expected damage.
        player.Press(Keys.S);
        Assert.Equal(1, Bar(), .1);
        // A whole number is divided, so the share can be a little below a quarter: 50 HP give 12,
        // which is .24. That is why the real share is compared below.
        enemy.HP = enemy.maxHP / 4;
        // The HP were set directly and not by a blow, so the look has to be told to read them
        // again.
        enemy.Look.Refresh();
        Assert.Equal(enemy.HP / (double)enemy.maxHP, Bar(), .1);
        // The element icon doesn't hide the bar at 1 HP.
        enemy.HP = 1;
        enemy.Look.Refresh();
        // The bar keeps a visible rest that may be larger than the true share: 1 of 50 HP would be
        // .02, but at least .05 is expected.
        Assert.InRange(Bar(), .05, .1);
        player.Picture("battle 1 HP");
        player.Hold(scene.World.Find(enemy)!.Place.Center, 1.1f);
        Assert.True(player.Sees($"1 / {enemy.maxHP}"));
        player.Picture("battle 1 HP card", after: .5f);

        // Measures the bar in the drawn picture: after 3 seconds for its movement, it counts the
        // pixels of exactly Palette.Red in one row, 10 pixels below the top, and divides them by
        // the width.
        double Bar()
        {
            player.Wait(3);
            player.Look();
            var place = scene.World.Find(enemy)!.Bars.Place;
            return player.PixelsOf(new Rectangle(place.X, place.Y + 10, place.Width, 1)).Count(static pixel => pixel == Palette.Red) / (double)place.Width;
        }
    });

    /// <summary>The alligator lies at the feet of its neighbours.</summary>
    [Fact]
    public void No_bars_cover_those_of_a_neighbour() => screen.Fight("STG005_1", (player, scene) =>
    {
        player.Wait(1);
        var bars = scene.World.Bodies.Select(static body => body.Bars.WholePlace).OrderBy(static place => place.X).ToList();
        // Sorted by their left edges, the bars are compared in neighbouring pairs. They may touch,
        // since both ends of the range count.
        Assert.All(bars.Zip(bars.Skip(1)), static pair => Assert.InRange(pair.First.Right, 0, pair.Second.Left));
    }, wave: 99);

    [Fact]
    public void A_fallen_fighter_disappears_from_the_turn_order_at_once() => screen.Fight("STG001_1", (player, scene) =>
    {
        var (panel, battle) = (scene.Panel, scene.Battle);
        // The list is the battle's own and shrinks later, so the number of fighters is kept from
        // before the fall.
        var (order, fighters) = (battle.fighterAttackQueueList, battle.fighterAttackQueueList.Count);
        var face = panel.Find("order")!.Value.Width / fighters;
        var fallen = order[^1];
        // The first call only brings the fighter into last stand.
        fallen.DamagedWithOutAttack(999);
        fallen.DamagedWithOutAttack(999);
        // Passing lets the battle go on. An empty answer means that the pass was accepted.
        Assert.Empty(battle.player1.Pass(order[0]));
        player.WaitFor(() => !order.Contains(fallen));
        // The order has the same width per face as before, so with one fighter fewer it must be
        // exactly one face narrower.
        Assert.Equal(face * order.Count, panel.Find("order")!.Value.Width);
    });

    [Fact]
    public void The_start_is_announced_only_once() => screen.Fight("STG001_1", player =>
    {
        var scene = player.Fight;
        player.WaitFor(() => player.Sees("FIGHT!"));
        player.WaitFor(() => scene.Panel.IsOpen);
        // Goes through a copy, so that the loop doesn't depend on whether a fallen enemy leaves
        // the list. In last stand, one call is enough to fell each of them.
        foreach (var enemy in scene.Battle.player2.fighterList.ToList())
        {
            enemy.lastStand = true;
            enemy.DamagedWithOutAttack(999);
        }
        player.Press(Keys.A);
        player.WaitFor(() => scene.Battle.wave == 2);
        // The check is inside the condition, so it is repeated until the panel opens. A second
        // announcement would be caught even if it were short.
        player.WaitFor(() =>
        {
            Assert.False(player.Sees("FIGHT!"));
            return scene.Panel.IsOpen;
        });
    });

    /// <summary>
    /// Uses screen.Play instead of Fight, with Prepare as its setup, because the workshop has to be
    /// open.
    /// </summary>
    [Fact]
    public void The_workshops_shortcut_fills_the_teams_spirit_except_in_rewarded_battles() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        player.Press(Keys.LeftShift, Keys.S, Keys.P);
        Assert.All(scene.Battle.player1.fighterList, fighter => Assert.Equal(fighter.maxSP, fighter.SP));
        Assert.True(scene.Panel.IsOpen);

        // With the workshop open, this must not work in battles that bring rewards.
        player.Game.Battle = player.Game.Battle! with { Token = "t" };
        // Empties the team first. Otherwise the values from the first part would look as if the
        // shortcut had worked again.
        foreach (var fighter in scene.Battle.player1.fighterList) fighter.DecreaseFS(fighter.maxSP);
        player.Press(Keys.LeftShift, Keys.S, Keys.P);
        Assert.All(scene.Battle.player1.fighterList, fighter => Assert.Equal(0, fighter.SP));
    }, scene: "Play", before: game => Prepare(game, "STG001_1"), workshop: true);

    [Fact]
    public void Announcements_pause_with_the_battle() => screen.Fight("STG001_1", player =>
    {
        player.WaitFor(() => player.Sees("FIGHT!"));
        player.Press(Keys.Escape);
        // Longer than the announcement lasts: 2 seconds after the pause it is gone, so without the
        // pause it would not have survived these 3.
        player.Wait(3);
        player.Press(Keys.Escape);
        Assert.True(player.Sees("FIGHT!"));
        player.Wait(2);
        Assert.False(player.Sees("FIGHT!"));
    });

    [Fact]
    public void The_player_of_side_two_sees_and_leads_their_team_on_the_left() => screen.Fight("STG001_5", (player, scene) =>
    {
        var battle = scene.Battle;
        // Three changes belong together: the view turns to side two, side one is left to the
        // script, and side two waits for the player.
        scene.World.OwnSide = 2;
        battle.player1.SetAutoBattle(true);
        battle.player2.SetAutoBattle(false);
        player.WaitFor(() => scene.Panel.IsOpen && battle.GetNowTurnFighter()!.side == 2);
        player.Wait(1);
        player.Picture("battle 10 from the other side");
        // Own fighters have to be in the left half and the others in the right, although player2
        // is normally the enemy.
        Assert.All(battle.player2.fighterList, own => Assert.InRange(scene.PlaceOf(own).X, 0, Canvas.Width / 2));
        Assert.All(battle.player1.fighterList, other => Assert.InRange(scene.PlaceOf(other).X, Canvas.Width / 2, Canvas.Width));

        var fighter = battle.GetNowTurnFighter()!;
        player.Click(scene.Panel.Find("enemy")!.Value.Center);
        player.WaitFor(() => fighter.moveState != Character.MoveState.None);
        player.Wait(.3f);
        player.Picture("battle 11 a blow from the other side");
    });
}
