using System.Diagnostics;
using Dorvane.Client.Battle;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Arena;

/// <summary>
/// Somebody at another computer: a program of its own, which plays one live battle by clicks and can be killed at any moment.
/// Both programs run as fast as they can, so neither lets its time pass while it waits for the other.
/// </summary>
sealed class OtherComputer : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("dorvane-").FullName;
    readonly Process _program;

    /// <param name="server">The address of the server on which both play.</param>
    /// <param name="name">What its player is called.</param>
    public OtherComputer(string server, string name)
    {
        var start = new ProcessStartInfo("dotnet", [typeof(OtherComputer).Assembly.Location, server, name]) { RedirectStandardOutput = true };
        start.Environment["DORVANE_PICTURES"] = "none";
        // Killed, it can't tidy up after itself.
        foreach (var place in new[] { "TMPDIR", "TMP", "TEMP" }) start.Environment[place] = _folder;
        _program = Process.Start(start)!;
    }

    /// <summary>What it says about the battle that has just ended: as <see cref="Play"/> does.</summary>
    public string? ReadResult() => _program.StandardOutput.ReadLine();

    /// <summary>Without a last word to anybody.</summary>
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

    /// <summary>The other program: it fights until somebody ends it.</summary>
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

    /// <summary>From the hall of the arena into a battle with whoever is at the other computer.</summary>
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

    /// <summary>To the end of the battle, and what it has brought.</summary>
    public static string Play(GamePlayer player)
    {
        Fight(player, static () => false);
        player.WaitForScene("PVPResult");
        player.WaitFor(player.Game.LastBattle!.Answered);
        return $"{(player.Sees("DEFEAT") ? "lost" : "won")}, {player.Game.Session.userStatus!.pvp.pvp_score} points";
    }

    /// <summary>Strikes with what lies ready, or lets the turn go by, until something is so or the battle is over.</summary>
    public static void Fight(GamePlayer player, Func<bool> isEnough)
    {
        var scene = player.Fight;
        while (!scene.Battle.gameEnd && !isEnough())
        {
            if (scene.Panel.IsOpen) player.Press(Keys.Space);
            if (scene.Panel.IsOpen) player.Press(Keys.A);
            // A move leaves a second after it was chosen.
            player.Wait(1.2f);
            player.WaitStill(() => scene.Battle.gameEnd || !scene.Live!.IsWaiting);
        }
    }
}
