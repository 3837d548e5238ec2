/*
 * Wins fights on the player's screen and checks that a separate shared server accepts and rewards
 * them. PlayElsewhere starts that server on a temporary folder and hands the test a way to write
 * to its database. Open then starts the chosen kind of battle, and Fight makes the choices until
 * it ends. The server runs on _clock, so the hour that a test lets pass counts there and costs no
 * real time.
 */
using Dapper;
using Dorvane.Client.Battle;
using Dorvane.Client.Tests.Tutorial;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Server;
using Dorvane.Server.Tests;
using Microsoft.Data.Sqlite;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Battle;

/// <summary>Servers for several players repeat the reported battles. A real victory on the player's screen has to be accepted there.</summary>
[Collection(ScreenCollection.Name)]
public sealed class RepeatedBattleTests(ScreenFixture screen)
{
    /// <summary>
    /// The server reads the same object that the tests move forward, so Pass takes effect there
    /// without a restart.
    /// </summary>
    readonly SetClock _clock = new();

    /// <summary>Plays on such a server. Its clock is controlled by the test, because battles that end too soon are refused.</summary>
    async Task PlayElsewhere(Action<GamePlayer, Action<string>> play)
    {
        var folder = Directory.CreateTempSubdirectory("dorvane-").FullName;
        // The block ends the server before the folder is deleted, because a database that is still
        // open could keep the deletion from working.
        await using (var server = await GameServer.StartAsync(new() { DataFolder = folder, IsShared = true, Time = _clock }))
            screen.Play(player => play(player, change =>
            {
                // Without pooling, the end of the using closes the file for good. A pooled
                // connection would hold it open and could block the deletion of the folder.
                using var file = new SqliteConnection($"Data Source={Path.Combine(folder, "dorvane.db")};Pooling=False");
                file.Execute(change);
            }), server: server.Address.ToString());
        Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData("STG001_2", "by hand")]
    [InlineData("STG001_2", "now and then by hand")]
    [InlineData("STG001_2", "again")]
    [InlineData("STG001_2", "automatically against chosen enemies")]
    [InlineData("STG002_1", "now and then by hand")]
    [InlineData("STG_TNM", "by hand")]
    [InlineData("STG_AIPVP3", "in the arena")]
    [InlineData("STG001_1", "against somebody else's team")]
    public Task The_server_rewards_a_real_victory(string stage, string how) => PlayElsewhere((player, write) =>
    {
        player.SignIn();
        // Written to the database without telling the client, because the server's data about the team counts.
        write("UPDATE fighter SET level = 6, stats_upgrade_1 = 1, stats_upgrade_2 = 2, stats_upgrade_3 = 3, skill_upgrade_1 = 1, skill_upgrade_2 = 2");
        write("UPDATE player SET energy = 5000, story_mark = 1009");
        // The energy and the story mark were changed behind the client's back, so it has to fetch
        // them before it can open these stages.
        player.WaitFor(player.Game.Backend.User.UpdateUserStatus());
        // A fight can be lost by chance, so it is repeated until one is won. The server must
        // accept the lost ones too, which is why the refusal is checked inside the loop.
        do
        {
            Open(player, stage, how);
            player.WaitForScene("Play");
            if (how == "again")
            {
                // Two rounds leave something behind from the first try that could spoil the report
                // of the second one after the restart.
                Fight(player, how, rounds: 2);
                player.Click("Pause");
                player.Click("RESTART");
                player.WaitFor(() => player.Game.Scenes.IsChanging);
                player.WaitForScene("Play");
            }
            Fight(player, how);
            // The fight on the screen takes far less time than the server expects, so its clock
            // gets an hour before the answer is awaited.
            _clock.Pass(3600);
            // CurrentName alone isn't enough: while the scenes are still changing, the result may
            // not have been reported yet.
            player.WaitFor(() => player.Game.Scenes.CurrentName != "Play" && !player.Game.Scenes.IsChanging);
            player.WaitFor(player.Game.LastBattle!.Answered);
            Assert.Null(player.Game.LastBattle.Refusal);
        }
        while (!player.Game.LastBattle.Result.isPassed);
        Assert.True(player.Game.LastBattle.Rewards!.user_exp > 0);
    });

    [Fact]
    public Task The_server_rewards_the_finished_tutorial_fight() => PlayElsewhere((player, write) =>
    {
        player.SignIn(learns: true);
        // Ending the tutorial early would bring no rewards any more.
        write("UPDATE player SET has_learned = 1");
        // Listen leads through the tutorial up to the fight that FightOn then finishes.
        TutorialTests.Listen(player);
        _clock.Pass(3600);
        player.FightOn();
        Assert.True(player.Game.LastBattle!.Rewards!.user_exp > 0);
    });

    static void Open(GamePlayer player, string stage, string how)
    {
        var game = player.Game;
        // The description of the case decides the kind: "in the arena" and "against somebody
        // else's team" become a battle between players that the computer leads on the other side,
        // and the rest stay in the story.
        var battle = new Encounter(stage) { Kind = how.Contains("arena") || how.Contains("team") ? new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI) : BattleKind.Story };
        if (how.Contains("team"))
        {
            var found = game.Backend.Stages.PVPFindMatch("");
            player.WaitFor(found);
            // The found team and both user IDs have to go into the encounter, since the stage
            // alone says nothing about whom the player meets.
            battle = battle with
            {
                Opponents = found.Result.fighters,
                Leaders = (new() { user_id = int.Parse(game.Session.getUserId()) }, new() { user_id = found.Result.opponent_user_id }),
            };
        }
        battle.Open(game);
    }

    /// <summary>Makes choices like the panel does: only when the battle is waiting for one.</summary>
    static void Fight(GamePlayer player, string how, int rounds = int.MaxValue)
    {
        // Planner is held as IBattleView because Ask is called through that interface, as the
        // battle would do.
        var (battle, plan, turn) = (player.Fight.Battle, (IBattleView)new Planner(), 0);
        var isLed = how.StartsWith("automatically");
        if (isLed) player.Press(Keys.Z);
        // With the default for rounds, only the end of the battle stops the loop. With 2, it stops
        // as soon as the second round begins.
        while (!battle.gameEnd && battle.round < rounds)
        {
            player.Wait(.5f);
            // The loop runs twice a second, so another enemy is chosen about every 5 * .5 = 2.5
            // seconds.
            if (isLed && ++turn % 5 == 0) player.Press(Keys.Left);
            // Every seventh pass, after about 3.5 seconds, the lead changes between the player and
            // the computer, so one battle contains choices of both.
            if (how.StartsWith("now and then") && ++turn % 7 == 0) battle.player1.SetAutoBattle(!battle.player1.AI);
            if (battle.IsWaitingForChoice) plan.Ask(battle.player1, battle.GetNowTurnFighter()!);
        }
    }
}
