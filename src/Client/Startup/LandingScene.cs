using Dorvane.Client.Engine;
using Dorvane.Client.Engine.Scenes;
using Dorvane.Client.Engine.Theme;
using Dorvane.Client.Engine.Typography;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Startup;

/// <summary>The title screen.</summary>
public sealed class LandingScene(GameHost game) : Scene(game)
{
    public override Task Prepare(IProgress<float> progress) => Game.ConnectAsync();

    public override void Start()
    {
        Game.Sound.PlayBGM("LOGIN");
        var name = Game.Ui.Text("DORVANE", TextStyles.Headline with { Size = 190, Outline = 8 }, TextAlign.Center);
        (name.HorizontalAlignment, name.Top) = (HorizontalAlignment.Center, 220);
        Root.Widgets.Add(name);
        var play = Game.Ui.Button("PLAY", () => Game.SceneChanger.LoadSceneByText("Login"), ButtonRole.Primary, 420, 120);
        (play.HorizontalAlignment, play.Top) = (HorizontalAlignment.Center, 800);
        Root.Widgets.Add(play);
    }
}
