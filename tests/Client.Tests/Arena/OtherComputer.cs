using System.Diagnostics;
using Dorvane.Client.Battle;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Arena;

/// <summary>
/// A player at another computer: a separate program that plays live battles by clicks, and can be killed at any moment.
/// Both programs run as fast as possible, so neither advances its game time while it waits for the other.
/// </summary>
sealed class OtherComputer : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("dorvane-").FullName;
    readonly Process _program;

    /// <param name="server">The address of the server for both players.</param>
    /// <param name="name">The name of the player.</param>
    public OtherComputer(string server, string name)
    {
        var start = new ProcessStartInfo("dotnet", [typeof(OtherComputer).Assembly.Location, server, name]) { RedirectStandardOutput = true };
        start.Environment["DORVANE_PICTURES"] = "none";
        // A killed program can't delete its temporary files, so they go into a folder that is deleted here.
        foreach (var place in new[] { "TMPDIR", "TMP", "TEMP" }) start.Environment[place] = _folder;
        _program = Process.Start(start)!;
    }

    /// <summary>The result of the battle that has just ended, as returned by <see cref="Play"/>.</summary>
    public string? ReadResult() => _program.StandardOutput.ReadLine();

    /// <summary>Ends the program without giving it a chance to sign off.</summary>
    public void Kill()
    {
        _program.Kill();
        _program.WaitForExit();
    }

    public void Dispose()
    {
        Kill();
        _program.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>The main method of the other program, which fights until it is killed.</summary>
    static void Main(string[] arguments)
    {
        using var screen = new ScreenFixture();
        screen.Play(player =>
        {
            player.SignIn(arguments[1]);
            player.Click("ARENA");
            while (true)
            {
                Meet(player);
                Console.WriteLine(Play(player));
                player.Click("CONTINUE");
            }
        }, server: arguments[0]);
    }

    /// <summary>From the main screen of the arena into a battle with the other computer.</summary>
    public static PlayScene Meet(GamePlayer player)
    {
        player.WaitForScene("Arena_V2");
        player.WaitFor(() => player.Game.Relay.isWSConnected());
        player.Click("QUICK MATCH");
        player.WaitStill(() => player.Sees("OPPONENT FOUND!"));
        player.Click("ACCEPT");
        player.WaitStill(() => player.Game.Scenes.IsChanging);
        player.WaitForScene("LoadingBattleScreen");
        player.Wait(1.2f);
        player.Picture("arena-live-versus");
        player.WaitForScene("Play");
        return player.Fight;
    }

    /// <summary>Plays the battle to the end and returns the result.</summary>
    public static string Play(GamePlayer player)
    {
        Fight(player, static () => false);
        player.WaitForScene("PVPResult");
        player.WaitFor(player.Game.LastBattle!.Answered);
        return $"{(player.Sees("DEFEAT") ? "lost" : "won")}, {player.Game.Session.userStatus!.pvp.pvp_score} points";
    }

    /// <summary>Attacks if possible and passes otherwise, until the condition is met or the battle is over.</summary>
    public static void Fight(GamePlayer player, Func<bool> isEnough)
    {
        var scene = player.Fight;
        while (!scene.Battle.gameEnd && !isEnough())
        {
            if (scene.Panel.IsOpen) player.Press(Keys.Space);
            if (scene.Panel.IsOpen) player.Press(Keys.A);
            // A move is sent one second after it was chosen.
            player.Wait(1.2f);
            player.WaitStill(() => scene.Battle.gameEnd || !scene.Live!.IsWaiting);
        }
    }
}
