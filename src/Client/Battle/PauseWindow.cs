using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>Holds the battle, and lets the player go on, begin again or give up.</summary>
public sealed class PauseWindow(GameHost game, PlayScene scene, PlayCore battle)
{
    public void Open()
    {
        scene.Pause();
        var (ui, sound) = (game.Ui, game.Sound);
        game.Screen.Open(ui.Window("PAUSE", 460,
            ui.Button("CONTINUE", Close, ButtonRole.Primary, 460, 92),
            ui.Toggle("Music", !sound.IsBGMMuted, on => sound.IsBGMMuted = !on),
            ui.Toggle("Sounds", !sound.IsSFXMuted, on => sound.IsSFXMuted = !on),
            ui.Button("START AGAIN", StartAgain, ButtonRole.Normal, 460),
            ui.Button("GIVE UP", GiveUp, ButtonRole.Danger, 460)), closesOutside: false, onClosed: scene.Continue);
    }

    void Close() => game.Screen.CloseTop();

    void StartAgain()
    {
        Close();
        // What is over for the player must not end on its own while the new battle loads.
        scene.Pause();
        game.Scenes.Load("Play", fades: true);
    }

    void GiveUp()
    {
        Close();
        battle.GiveUp(scene.World.OwnSide);
    }
}
