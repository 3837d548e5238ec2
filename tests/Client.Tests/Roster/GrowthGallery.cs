/*
 * Plays through the screens on which fighters grow and takes pictures of them for somebody to look
 * at; nothing here asserts what a picture shows. Each test signs in, sets up money, story or
 * fighters through the player helper, then goes through the lobby or loads a scene directly.
 * Waiting for a scene or a text comes before most pictures, and the argument "after" gives
 * animations time to reach the wanted moment. A test can still fail, when a scene or text that it
 * waits for doesn't come.
 */
using Dorvane.Client.Guidance;

namespace Dorvane.Client.Tests.Roster;

[Collection(ScreenCollection.Name)]
public sealed class GrowthGallery(ScreenFixture screen)
{
    [Fact]
    public void First_training() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Picture("first training 1 cards", after: 2);
        player.Click("LEVEL UP");
        player.Picture("first training 2 sign", after: 1.5f);
        player.Picture("first training 3 ready", after: 5);
        // The sign has its height only since the last picture, and lifts the fighter now.
        player.Picture("first training 4 lifted", after: .5f);
    });

    [Fact]
    public void Fighters_that_grow() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 1005");
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Picture("grow 1 fighters", after: .5f);
        player.Click("DETAILS");
        player.WaitForScene("FighterInfo");
        player.Picture("grow 2 status", after: .5f);
        player.Click("CORE TREE");
        // The name holds the level and then the number of the core, so this is core 2 of level 2.
        // The clicks go through all three cores of that level, with a picture of each.
        player.Click("Core 2 2");
        player.Picture("grow 3 core", after: .5f);
        player.Click("Core 2 3");
        player.Picture("grow 3 defense", after: .5f);
        player.Click("Core 2 1");
        player.Picture("grow 3 all", after: .5f);
        player.Click("Core 2 2");
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Picture("grow 4 gym", after: 1);
        player.Click("Core 2 3");
        player.Picture("grow 4 other core", after: .5f);
        player.Click("Core 2 1");
        player.Click("LEVEL UP");
        player.WaitFor(() => player.Sees("Lv 2/6"));
        // The animation continues while the button is held.
        player.Hold("WHICH SKILL GETS STRONGER?", .7f);
        // This picture waits for nothing, as it has to catch the light of the animation. The next
        // one comes two seconds later, when the level is shown.
        player.Picture("grow 5 light");
        player.Wait(2);
        player.Picture("grow 5 level up");
        player.GoHome();
        player.Picture("grow 5 lobby", after: .5f);
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Picture("grow 5 ready", after: .5f);
        player.GoHome();
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Picture("grow 6 skill", after: 3);
        player.GoHome();
        // One free skill point at level 3 is what makes the UPGRADE button below usable. The list
        // is read anew afterwards instead of keeping the fighter, so the id comes from what the
        // session holds after the change.
        player.Change(player.Game.Session.fighters![0], "level = 3, exp = 120, skill_point = 1, skillpoint_upgrade_1 = 1");
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Click($"Fighter {player.Game.Session.fighters![0].fighter_id}");
        player.WaitForScene("FighterInfo");
        player.Picture("grow 7 points", after: 1);
        player.Click("Skill Team United");
        player.Picture("grow 7 upgrade", after: .5f);
        player.Click("UPGRADE");
        player.WaitFor(() => player.Sees("Upgrade Successfully"));
        player.Picture("grow 7 upgraded", after: .5f);
        player.Click("SKILL SET");
        player.Click("Custom Skill");
        player.Picture("grow 7 mixer", after: .5f);
        player.Click("CLOSE");
        player.Click("Skill Rampage");
        player.Picture("grow 8 skill", after: .5f);
        player.Click("CLOSE");
        player.Click("Previous");
        player.Hold("STATUS", .3f);
        // Taken without a delay, while the page still moves from one fighter to the other. Only
        // after that does the test wait for the name of the neighbour, and two more seconds before
        // it clicks on the new page.
        player.Picture("grow 9 leafing");
        player.WaitFor(() => player.Sees("Jinx"));
        player.Wait(2);
        player.Click("SKILL SET");
        player.Click("Custom Skill");
        player.Picture("grow 9 mixer", after: .5f);
    });

    /// <summary>The first fights, the player's first level, and the first who joins.</summary>
    [Fact]
    public void First_evening() => screen.Play(player =>
    {
        player.SignIn();
        player.ChooseStage();
        for (var stage = 1; stage <= 4; stage++)
        {
            player.BeginFight();
            player.FightOn();
            player.Picture($"evening won {stage}", after: 4);
            // Skipped after the fourth stage, so that the test stays at the last result and can go
            // home from there.
            if (stage < 4) player.Click("NEXT STAGE");
        }
        player.GoHome();
        player.Picture("evening lobby", after: 1);
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Picture("evening gym 1", after: 5);
        player.Click("LEVEL UP");
        player.Picture("evening gym 2", after: 9);
        player.GoHome();
        player.Click("QUESTS");
        player.WaitForScene("Quest");
        player.Click("STORY");
        player.Picture("evening quests", after: 1);
    });

    [Fact]
    public void The_player_reaches_a_level_in_the_arena() => screen.Play(player =>
    {
        player.SignIn();
        // Leaves so little missing to the next level that the one victory below brings it. Without
        // that, the wait for "LEVEL UP" would fail.
        player.Set("exp = 55");
        player.Click("ARENA");
        player.WaitForScene("Arena_V2");
        // Enter only starts a fight in the arena once the connection to the relay stands, so the
        // test waits for it first.
        player.WaitFor(() => player.Game.Relay.isWSConnected());
        player.Wait(2);
        player.Press(Microsoft.Xna.Framework.Input.Keys.Enter);
        player.WaitForScene("Play");
        player.Wait(4);
        // Ends the battle as won at once, so the picture doesn't depend on how the fighters do.
        player.Fight.Battle.Victory();
        player.WaitForScene("PVPResult");
        player.WaitFor(() => player.Sees("LEVEL UP"));
        player.Picture("arena level", after: 2);
    });

    /// <summary>Whose place common recruits take, in a team that has trained in part and as a whole.</summary>
    [Fact]
    public void Recruits_in_a_trained_team() => screen.Play(player =>
    {
        player.SignIn();
        var session = player.Game.Session;
        player.Set("qel = 5000, grit = 200");
        player.WaitFor(player.Game.Backend.Shop.MintOffChainFighter(0));
        // The new fighter is the last in the list. Its id is kept instead of the object, because
        // the fighter is changed in each round and looked up again after that.
        var recruit = session.fighters![^1].fighter_id;
        foreach (var trained in new[] { 2, 4 })
            foreach (var kind in new[] { Fighter.Class.Duelist, Fighter.Class.Destroyer, Fighter.Class.Acrobat, Fighter.Class.Stalker })
            {
                // Takes the first two fighters, then the first four, which leaves out the recruit
                // at the end of the list. The copy made by ToList keeps the loop going if a change
                // alters the list of the session. With four classes for each of the two teams,
                // this makes eight pictures.
                foreach (var founder in session.fighters.Take(trained).ToList()) player.Change(founder, "level = 3, exp = 120, stats_upgrade_1 = 1, skill_upgrade_1 = 1");
                player.Change(session.getFighterById(recruit)!, $"class_id = {(int)kind}, rarity_id = 1, generation_id = 0");
                // The team screen presents the fighter in this field as the new one, so it has to
                // be set after the change of class and before the scene is loaded.
                session.mintedFighter = session.getFighterById(recruit);
                player.Game.Scenes.Load("TeamSetup");
                player.WaitForScene("TeamSetup");
                player.WaitFor(() => player.Sees("NEW FOR YOUR TEAM"));
                player.Picture($"recruit {trained} trained {kind}", after: .3f);
            }
    });

    /// <summary>How each class shows the ultimate that it has just learnt.</summary>
    [Fact]
    public void New_ultimates() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        // The classes come from the table of the rules, so a class added there gets its pictures
        // without a change here.
        foreach (var kind in Dorvane.Rules.Tables.FighterClasses.Each.Select(static row => row.Id))
        {
            player.Change(game.Session.fighters![0], $"class_id = {(int)kind}, level = 6, rarity_id = 5");
            UltimateShow.Open(game, game.Session.fighters[0], 6, () => { });
            // The first two pictures show the running animation, about 2.2 and 2.5 seconds after
            // it opened. The third waits for the button at its end, which also closes the show
            // before the next class opens its own.
            player.Wait(2.2f);
            player.Picture($"ultimate {kind} 1");
            player.Wait(.3f);
            player.Picture($"ultimate {kind} 2");
            player.WaitFor(() => player.Sees("GREAT!"));
            player.Picture($"ultimate {kind} 3", after: .2f);
            player.Click("GREAT!");
        }
    });

    [Fact]
    public void Highest_level_and_long_names() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("grit = 5000, dv = 500, ruby = 5000, qel = 5000");
        player.WaitFor(player.Game.Backend.Shop.MintOffChainFighter(0));
        var fighter = player.Game.Session.fighters![^1];
        player.Change(fighter, $"class_id = {(int)Fighter.Class.Acrobat}, token_id = 10032, rarity_id = 3, generation_id = 3, body_part_top_id = 1118, body_part_body_id = 2111, level = 5, exp = 600, stats_upgrade_1 = 1, stats_upgrade_2 = 2, skill_point = 1");
        // Makes the new fighter the selected one before the list is opened, since it is the last
        // in the roster and not the one shown by default.
        player.Game.Settings.SetInt("SelectFighterID", fighter.fighter_id);
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Click($"Fighter {fighter.fighter_id}");
        player.WaitForScene("FighterInfo");
        player.Picture("growth page", after: 1);
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Picture("growth point", after: 3);
        player.Click("LEVEL UP");
        player.Picture("growth last level", after: 5);
        player.Click("LEVEL UP");
        player.Click("Confirm");
        player.Click("GREAT!");
        player.Picture("growth risen", after: 2.5f);
    });
}
