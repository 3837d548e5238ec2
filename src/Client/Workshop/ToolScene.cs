using Dorvane.Client.Scenery;

namespace Dorvane.Client.Workshop;

/// <summary>What most screens of the workshop have in common: a place at night, the title, and the way back.</summary>
/// <param name="game">The running game.</param>
/// <param name="title">Stands at the top, as on the door.</param>
/// <param name="about">A line below the title that says how to use the tool, if it needs one.</param>
/// <param name="place">Lies behind it all.</param>
public abstract class ToolScene(GameHost game, string title, string about = "", string place = "Stage/STG001 The Streets/BG TheStreet 2")
    : PlaceScene(game, new(96, 84, 140))
{
    protected const string Gym = "Screen/Gym";

    /// <summary>The room below the heading.</summary>
    internal const int Top = 130, High = 920;

    protected override string Place => place;

    public override void Start()
    {
        var heading = Game.Ui.Text(title, TextStyles.Title);
        Root.Widgets.Add(about.Length == 0 ? Game.Ui.Heading(GoBack, heading) : Game.Ui.Heading(GoBack, heading, Game.Ui.Text(about, TextStyles.Small)));
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();
}
