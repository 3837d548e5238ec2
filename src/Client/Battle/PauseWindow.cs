using System.Globalization;
using Dorvane.Rules.Battle;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>Pauses a stage's battle, and lets the player go on, begin again or give up. In the arena the battle goes on behind the window.</summary>
public sealed class PauseWindow(GameHost game, PlayScene scene, PlayCore battle)
{
    /// <summary>Seconds from the start in which leaving a battle against another person has consequences.</summary>
    const float AfkThreshold = 120;

    const int Width = 700;

    public void Open()
    {
        scene.Pause();
        var ui = game.Ui;
        List<Widget> rows = [ui.Button("CONTINUE", Close, ButtonRole.Primary, Width, 92)];
        if (battle.Kind.IsArena) rows.Insert(0, ui.Text("The fight goes on, and so does the clock.", TextStyles.Body).Centered());
        else rows.Add(ui.Button("RESTART", StartAgain, ButtonRole.Normal, Width));
        // These keep RESTART and GIVE UP apart, because a wrong click would end the fight.
        rows.AddRange(VolumeRows.Create(ui, game.Sound, Width));
        if (battle is { Kind.IsStage: true, currentStage.stageEnegyCost: > 0 and var energy }) rows.Add(ui.Text($"A restart is free. Giving up doesn't bring back the {energy} energy.", TextStyles.Small).Centered());
        // The person who has opened the room has to stay until its end.
        if (scene.Match is not { PlayerNo: -1 }) rows.Add(QuitButton());
        game.Screen.Open(ui.Window(battle.Kind.IsArena ? "MENU" : "PAUSE", Width, [.. rows]), closesOutside: false, onClosed: scene.Continue);
    }

    /// <summary>Giving up needs no confirmation, so the button says what is lost.</summary>
    Button QuitButton()
    {
        var name = scene.IsWatched ? "LEAVE" : "GIVE UP";
        var waves = battle is { Kind.IsStage: true } ? battle.currentStage?.eventBlockList.Count : 0;
        var loss = waves > 1 ? $"\n<size=24>Lost in wave {battle.wave} of {waves}, no rewards"
            : battle.Kind.IsArena && !scene.IsWatched && game.Battle is { IsRanked: true } ? "\n<size=24>Counts as a defeat: you lose some shield, or else a star" : "";
        var button = game.Ui.Button(game.Ui.Text(name + loss, TextStyles.Button, TextAlign.Center), PlayerLeavesGame, ButtonRole.Danger).Sized(Width, loss.Length > 0 ? 104 : 76);
        button.Id = name;
        return button;
    }

    void Close() => game.Screen.CloseTop();

    void StartAgain()
    {
        Close();
        // The old battle must not end on its own while the new one loads.
        scene.Pause();
        game.Battle = game.Battle! with { Repeats = game.Battle.Repeats + 1 };
        game.Scenes.Load("Play", fades: true);
    }

    void PlayerLeavesGame()
    {
        Close();
        if (battle.gameEnd) return;
        if (scene.Match is null || scene.IsWatched || scene.Seconds >= AfkThreshold) scene.Quit();
        else ShowLeaveWarningPopup();
    }

    void ShowLeaveWarningPopup() => game.Popups.OpenConfirmPopup("Warning", "Abandoning a rank game will temperary ban from your matchmaking. Are you sure?", () =>
    {
        game.Settings.SetString(SavedKeys.PlayerAfkTime, DateTime.UtcNow.ToString("s", CultureInfo.InvariantCulture));
        scene.Quit();
    }, role: ButtonRole.Danger);
}
