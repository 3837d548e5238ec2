using Dorvane.Client.Scenery;

namespace Dorvane.Client.Workshop;

/// <summary>The base class of most workshop screens, with a background, a title, and a button that leads back.</summary>
/// <param name="title">The title, which is also shown in the workshop's menu.</param>
/// <param name="about">A line below the title that explains the tool, if necessary.</param>
/// <param name="place">The background.</param>
public abstract class ToolScene(GameHost game, string title, string about = "", string place = "Stage/STG001 The Streets/BG TheStreet 2")
    : PlaceScene(game, new(96, 84, 140))
{
    protected const string Gym = "Screen/Gym";

    /// <summary>The area below the heading.</summary>
    internal const int Top = 130, High = 920;

    protected override string Place => place;

    public override void Start()
    {
        var heading = Game.Ui.Text(title, TextStyles.Title);
        Root.Widgets.Add(about.Length == 0 ? Game.Ui.Heading(GoBack, heading) : Game.Ui.Heading(GoBack, heading, Game.Ui.Text(about, TextStyles.Small)));
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();
}
