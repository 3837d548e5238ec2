/*
 * Shows a map with a pin for each area and, for the current one, its name, description and stage
 * buttons. The map does its own moving and drawing: the scene passes Prepare, Update, Draw and End
 * on to it and listens to Moved. ShowArea then refills texts and buttons, with one index for the
 * pins, AreaSelectDataList and Descriptions, so their order must agree. Start creates the texts
 * before ShowArea writes to them.
 */
using Dorvane.Client.Guidance;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;

namespace Dorvane.Client.Workshop.Older;

/// <summary>The former stage map, with nine areas of three stages each. Clicking a stage only shows its id, and nothing is saved.</summary>
public sealed class oPanelSelectStage(GameHost game) : Scene(game)
{
    const int StagesOfArea = 3, StageWide = 400, StageHigh = 110, Foot = 40, DescriptionWide = 460;

    /// <summary>The index of the last open stage, counted through all areas.</summary>
    const int Stage_clear = 1;

    /// <summary>The descriptions of the areas on this map.</summary>
    static readonly string[] Descriptions =
    [
        "Bad dogs, thugs and a market that never closes. Everybody's first fights are here.",
        "Whoever wants to leave the streets has to get past the people on the platforms.",
        "Homes made of containers, and a concert every night that somebody wants to end.",
        "One bar, one rule: what breaks is paid for by whoever lies under it.",
        "No daylight and no referee. The way out is behind the strongest.",
        "Ten thousand seats, and all of them want to see who falls first.",
        "The air burns and the barrels leak. Short fights are good fights.",
        "A ring above the city. Nobody has ever asked for a fence.",
        "Ninety floors, and somebody waits on each of them.",
    ];

    /// <summary>
    /// Limited to the number of descriptions, so that ShowArea finds a text for each area.
    /// </summary>
    static readonly IReadOnlyList<District> AreaSelectDataList = [.. District.All.Take(Descriptions.Length)];

    readonly NextButtonMap _map = new(game, [.. AreaSelectDataList.Select(static (area, index) => new NextButtonMap.Pin($"{area.Zone}", StoryMap.PlaceOf(index)))]);
    readonly HorizontalStackPanel _stages = new HorizontalStackPanel { Spacing = 24 }.Centered().FromBottom(Foot);
    TextView _area = null!, _description = null!;

    public override Task Prepare(IProgress<float> progress) => _map.Prepare();

    public override void Start()
    {
        var ui = Game.Ui;
        _description = ui.Text("", TextStyles.Body, wraps: DescriptionWide);
        var frame = ui.Panel().At(28, 130).With(_description);
        frame.Visible = false;
        var toggle = ui.IconButton("ui/info", "Description", () => frame.Visible = !frame.Visible, width: 60);
        // The map comes first, so that the sign, the description and the buttons lie over it.
        Root.With(_map, ui.HeadingSign(GoBack, ui.Text("Older stage map", TextStyles.Small),
            new HorizontalStackPanel { Spacing = 20 }.With(_area = ui.Text("", TextStyles.Title), toggle)),
            frame, new Stage_selection(Game).At(0, 28).FromRight(28), _stages);
        _map.Moved += ShowArea;
        // Fills in the first area directly, since the texts are still empty and no move has been
        // reported to ShowArea yet.
        ShowArea(0);
    }

    public override void Update(float seconds) => _map.Update();

    public override void Draw(SpriteBatch sprites) => _map.Draw(sprites);

    public override void End() => _map.End();

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    void ShowArea(int index)
    {
        var area = AreaSelectDataList[index];
        (_area.Text, _description.Text) = (area.AreaName, Descriptions[index]);
        // The buttons belong to the area shown before, and each move would otherwise add three
        // more.
        _stages.Widgets.Clear();
        // Stages are counted from 0 through all areas. With Stage_clear at 1, the first area has 0
        // and 1 open and 2 locked; the second begins at 1 * 3 = 3 and is locked completely. Ids
        // and names count from 1 instead.
        for (var stage = 0; stage < StagesOfArea; stage++)
            _stages.Widgets.Add(StageButton($"{area.Id}_{stage + 1}", $"{area.AreaName} {stage + 1:00}", isOpen: index * StagesOfArea + stage <= Stage_clear));
    }

    /// <summary>
    /// The lock is added before the name, so it stands to its left. The id serves both as the
    /// button's Id and as the notice shown by a click.
    /// </summary>
    Button StageButton(string id, string name, bool isOpen)
    {
        var ui = Game.Ui;
        var face = new HorizontalStackPanel { Spacing = 14 }.Centered().Middle();
        if (!isOpen) face.Widgets.Add(ui.IconImage("ui/lock", 40).Middle());
        face.Widgets.Add(ui.Text(name, TextStyles.Subtitle with { Color = isOpen ? Palette.Paper : Palette.Muted }).Middle());
        var button = ui.Tile(face, () => Game.Popups.ShowNotice(id), StageWide, StageHigh);
        (button.Id, button.Enabled, button.Padding) = (id, isOpen, new Thickness(10));
        return button;
    }
}
