namespace Dorvane.Client.Workshop.Prototypes;

/// <summary>Lets the player choose a game mode, saves it, and opens the offline lobby. So far, only the adventure is available.</summary>
public sealed class ModeSelectSetting(GameHost game) : ToolScene(game, "Mode selection", place: "Screen/Title")
{
    /// <summary>The setting with the chosen mode.</summary>
    public const string Key = "ModeSelected";

    const int ModeWide = 520, ModeHigh = 480;

    public override void Start()
    {
        base.Start();
        Root.Widgets.Add(new HorizontalStackPanel { Spacing = 40 }.Centered().Middle().With(
            Mode("ADVENTURE", "ui/adventure", isOpen: true), Mode("BATTLE", "ui/arena"), Mode("TOURNAMENT", "ui/trophy")));
    }

    Button Mode(string word, string icon, bool isOpen = false)
    {
        var ui = Game.Ui;
        var face = new VerticalStackPanel { Spacing = 30 }.With(ui.IconImage(icon, 220).Centered(), ui.Text(word, TextStyles.BigButton).Centered());
        var mode = ui.Button(face, () => ClickCheck(word), isOpen ? ButtonRole.Primary : ButtonRole.Normal).Sized(ModeWide, ModeHigh);
        (mode.Id, mode.Enabled) = (word, isOpen);
        return mode;
    }

    void ClickCheck(string word)
    {
        Game.Settings.SetString(Key, word);
        Game.SceneChanger.LoadSceneByText("MainLobby");
    }
}
