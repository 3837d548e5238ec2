using Dorvane.Client.Scenery;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Workshop.Prototypes;

/// <summary>Asks for a kind of game, remembers it, and goes on to the offline lobby. So far only the adventure is open.</summary>
public sealed class ModeSelectSetting(GameHost game) : Scene(game)
{
    public const string Name = "ModeSelect";

    /// <summary>Where the word of the chosen kind is saved.</summary>
    public const string Key = "ModeSelected";

    const int Wide = 520, High = 480;

    readonly StageBackdrop _place = new(game, new(120, 108, 164));

    public override Task Prepare(IProgress<float> progress) => _place.Prepare("Screen/Title");

    public override void Start()
    {
        var ui = Game.Ui;
        Root.With(
            ui.Heading(GoBack, ui.Text("Mode selection", TextStyles.Title)),
            new HorizontalStackPanel { Spacing = 40 }.Centered().Middle().With(
                Mode("ADVENTURE", "ui/adventure", isOpen: true), Mode("BATTLE", "ui/arena"), Mode("TOURNAMENT", "ui/trophy")));
    }

    public override void Update(float seconds) => _place.Update(seconds);

    public override void Draw(SpriteBatch sprites) => _place.Draw();

    public override void End() => _place.Dispose();

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    Button Mode(string word, string icon, bool isOpen = false)
    {
        var ui = Game.Ui;
        var face = new VerticalStackPanel { Spacing = 30 }.With(ui.IconImage(icon, 220).Centered(), ui.Text(word, TextStyles.BigButton).Centered());
        var mode = ui.Button(face, () => ClickCheck(word), isOpen ? ButtonRole.Primary : ButtonRole.Normal).Sized(Wide, High);
        (mode.Id, mode.Enabled) = (word, isOpen);
        return mode;
    }

    void ClickCheck(string word)
    {
        Game.Settings.SetString(Key, word);
        Game.SceneChanger.LoadSceneByText(MainLobbyCore.Name);
    }
}
