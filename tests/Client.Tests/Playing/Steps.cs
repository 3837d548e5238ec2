using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Playing;

/// <summary>Steps that many tests share.</summary>
static class Steps
{
    /// <summary>Signs in a player who has played on this computer before.</summary>
    public static void SignInAgain(this GamePlayer player, string scene = "Lobby")
    {
        player.Press(Keys.Space);
        player.WaitForScene("Login");
        player.Click("TAP TO START");
        player.WaitForScene(scene);
    }

    /// <summary>Presses a key again and again, like a player who only wants to go on.</summary>
    public static void KeepPressing(this GamePlayer player, Keys key, Func<bool> until) => player.WaitFor(() =>
    {
        if (until()) return true;
        player.Press(key);
        player.Wait(1);
        return until();
    }, $"the end of pressing {key}");

    /// <summary>Waits while what a victory has brought is handed out. What a box holds is collected.</summary>
    public static void HandOut(this GamePlayer player, Func<bool> until) => player.WaitFor(() =>
    {
        if (until()) return true;
        if (player.Widgets().Any(static widget => widget is Button { Id: "Collect" })) player.Click("Collect");
        return until();
    }, "the end of a handout");

    /// <summary>From the lobby to a stage of the first district.</summary>
    public static void ChooseStage(this GamePlayer player, string stage = "The Street 01")
    {
        player.Click("ADVENTURE");
        player.WaitForScene("SelectStage");
        player.Click(stage);
    }

    /// <summary>From the preparation screen into the battle.</summary>
    public static PlayScene BeginFight(this GamePlayer player)
    {
        player.WaitForScene("StageDetails");
        player.Click("FIGHT!");
        player.WaitForScene("Play");
        return player.Fight;
    }

    /// <summary>Begins a battle on the server, and waits in its preparation screen.</summary>
    public static void Begin(this GamePlayer player, Encounter battle)
    {
        var (game, isAccepted) = (player.Game, false);
        battle.Open(game, () =>
        {
            game.SceneChanger.LoadScene("StageDetails");
            isAccepted = true;
        });
        // The preparation screen of another battle may still be open.
        player.WaitFor(() => isAccepted);
        player.WaitForScene("StageDetails");
    }

    /// <summary>Ends the current battle with a victory, as if the player had fought it.</summary>
    public static void Win(this GamePlayer player, int score = 900, int stars = 3, params IReadOnlyList<CleverTurn> cleverTurns)
    {
        var battle = player.Game.Battle!;
        var result = new StageResult { isPassed = true, progress = 100, score = score, resultRate = stars, isFlawlessVictory = stars == 3, hasFighterLastStand = stars < 2 };
        new BattleReport(battle, battle.GetStage(player.Game)!, result, new(), 65) { CleverTurns = cleverTurns }.Show(player.Game);
    }

    /// <summary>Waits until the battle asks the player for a choice.</summary>
    public static PlayScene AwaitChoice(this GamePlayer player)
    {
        var scene = player.Fight;
        player.WaitFor(() => scene.Panel.IsOpen);
        return scene;
    }

    /// <summary>Lets the panel look at a fighter again, whom the test has changed.</summary>
    public static void AskAgain(this PlayScene scene, Character fighter)
    {
        scene.Panel.ClosePanelSkillAttack();
        scene.Panel.OpenPanelSkillAttack(fighter.player, fighter);
    }

    /// <summary>Passes until it is the turn of a fighter of this class.</summary>
    public static void PassUntil(this GamePlayer player, PlayScene scene, Fighter.Class kind)
    {
        while (scene.Battle.GetNowTurnFighter()!.characterType != kind)
        {
            player.Press(Keys.A);
            player.WaitFor(() => !scene.Panel.IsOpen);
            player.WaitFor(() => scene.Panel.IsOpen);
        }
    }

    /// <summary>The position of a fighter on the screen.</summary>
    public static Point PlaceOf(this PlayScene scene, Character fighter) => scene.World.Find(fighter)!.Place.Center;

    /// <summary>Checks that the scene hasn't changed and isn't changing. The next scene would need a while to open.</summary>
    public static void StaysIn(this GamePlayer player, string scene) => Assert.Equal((scene, false), (player.Game.Scenes.CurrentName, player.Game.Scenes.IsChanging));

    /// <summary>Saves a picture some seconds later, because new widgets still move.</summary>
    public static void Picture(this GamePlayer player, string name, float after)
    {
        player.Wait(after);
        player.Picture(name);
    }

    /// <summary>The pixels of a widget when the screen was last drawn.</summary>
    public static Color[] PixelsOf(this GamePlayer player, Widget widget) => player.PixelsOf(new Rectangle(widget.ToGlobal(Point.Zero), widget.Bounds.Size));

    public static Color[] PixelsOf(this GamePlayer player, Rectangle place)
    {
        var pixels = new Color[place.Width * place.Height];
        player.Game.Picture.GetData(0, place, pixels, 0, pixels.Length);
        return pixels;
    }
}
