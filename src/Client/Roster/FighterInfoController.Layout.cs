/*
 * Lays out the screen of a single fighter: the figure on the left above a foot with its level and
 * next steps, and a side panel with three tabs on the right. Build has to run first, and only
 * once, because it fills the fields that the other methods use and adds the pages to a list.
 * SetData then writes the current _fighter into these widgets and has ShowPage make the selected
 * page, while ShowFigure puts the figure on the stage separately. When _fighter changes, SetData
 * must run again.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;

namespace Dorvane.Client.Roster;

public sealed partial class FighterInfoController
{
    const int SideLeft = 806, SideWide = 1086, SideTop = 196, SideHigh = 862, Edge = 26, Inner = SideWide - 2 * Edge;
    /// <summary>
    /// The foot ends level with the side panel: FootHigh is 40 + 76 + 156 + 10 = 282 and Floor is
    /// 196 + 862 - 282 - 9 = 767, so the foot reaches from 776 to 1058, which is also SideTop +
    /// SideHigh.
    /// </summary>
    const int FootEdge = 20, FootHigh = 2 * FootEdge + 76 + 2 * StepHigh + StepGap, Floor = SideTop + SideHigh - FootHigh - 9;
    const int FigureHigh = 690, FigureLeft = 28, StageWide = 750;

    /// <summary>How far to the side a fighter is out of sight.</summary>
    const int OffScreen = 800;

    /// <summary>
    /// Indexes into both _pages and _tabs, so Build must add the pages in this order.
    /// </summary>
    const int Status = 0, CoreTree = 1, Equipment = 2;

    /// <summary>The tabs, with functions that create their panels for the current fighter.</summary>
    readonly List<(string Name, Func<Widget> Make)> _pages = [];
    readonly Panel _stage = new(), _header = new();

    Panel _side = null!;
    Growth _growth = null!;
    FighterView _figure = null!;
    UserStatusBar _balances = null!;
    StatusPanel _status = null!;
    CoreTreePanel _tree = null!;
    /// <summary>
    /// Null until the equipment page is first made, and replaced whenever that page is shown again.
    /// Offer therefore calls ShowPage before it uses the panel.
    /// </summary>
    EquipmentPanel _equipment = null!;
    LevelBar _level = null!;
    Tabs _tabs = null!;
    Button _dismiss = null!;

    /// <summary>The element that the core tree belongs to.</summary>
    TextView _element = null!;

    void Build()
    {
        var ui = Game.Ui;
        _growth = new(Game, Clock);
        _status = new(Game, Inner, OpenSkill, OpenMixer);
        _tree = new(Game, Inner, UpLevel);
        _pages.Add(("STATUS", () => _status.Show(_fighter)));
        _pages.Add(("CORE TREE", () => _tree));
        _pages.Add(("EQUIPMENT", () => _equipment = new EquipmentPanel(Game, _fighter, Refresh) { OnWorn = _growth.CelebrateOutfit }));
        _tabs = new Tabs(Game, [.. _pages.Select(static page => new Tab(page.Name))], _ => ShowPage()).At(SideLeft, 104);
        _side = ui.Panel(padding: Edge).At(SideLeft, SideTop).Sized(SideWide, SideHigh);

        _level = new LevelBar(Game, StageWide - 2 * FootEdge - 190);
        // Ends 84 before the right edge of the side panel, which leaves room for the dismiss
        // button of 60 and a gap of 24.
        _element = ui.Text("", TextStyles.Body with { Glyphs = ui.ElementGlyphs }, TextAlign.Right).At(0, 106).FromRight(Canvas.Width - SideLeft - SideWide + 84);
        // Away from the buttons that are used often, to prevent accidental clicks.
        _dismiss = ui.IconButton("ui/dismiss", "Delete fighter", ClickDeleteFighter, width: 60).At(SideLeft + SideWide - 60, 112);
        var foot = ui.Panel(padding: FootEdge).At(FigureLeft, Floor + 9).Sized(StageWide, FootHigh)
            .With(_level, ui.Button("GYM", GoToGym, ButtonRole.Normal, 170, 62).FromRight(), _steps.At(0, 76));
        Root.With(_growth.Night, _stage,
            ui.IconButton("ui/left", "Previous", ClickPrevious).At(FigureLeft, 430), ui.IconButton("ui/right", "Next", ClickNext).At(FigureLeft + StageWide - 84, 430),
            _dismiss, _element, _growth.Gains.At(FigureLeft, Floor - 316).Sized(StageWide, 316), foot, ui.Heading(GoBack, _header), _balances = new(Game), _tabs, _side);
    }

    void ShowFigure()
    {
        // Draw a single frame first, so that the figure appears sooner.
        _ = Game.Films.Prepare([FighterLooks.Of(_fighter)]);
        var high = Growth.HeightOf(_fighter, FigureHigh, Floor);
        // The top is Floor minus the height, so that figures of different heights all end at
        // Floor.
        _figure = new FighterView(Game, _fighter, high) { Width = StageWide, IsLarge = true }.At(FigureLeft, Floor - high);
        _growth.Figure = _figure;
        _stage.Widgets.Add(_figure);
        _ = Game.Films.Prepare([FighterLooks.Of(_fighter)], FigurePose.Taunt, FigurePose.AtkMid, FigurePose.Walk);
    }

    void ShowPage()
    {
        Game.SceneChanger.Page = _tabs.Selected;
        _element.Visible = _tabs.Selected == CoreTree;
        _side.Widgets.Clear();
        _side.Widgets.Add(_pages[_tabs.Selected].Make());
    }

    void SetData()
    {
        var ui = Game.Ui;
        // Generation 3 gives a number and "Season 3", -1000 a number and "Season X". A generation
        // of 0 gives no number and counts as a mercenary.
        var number = _fighter.generation_id is > 0 or -1000 ? " #" + _fighter.token_id : "";
        var season = _fighter.generation_id switch { >= 1 => $"Season {_fighter.generation_id}", -1000 => "Season X", _ => "Mercenary (Season -)" };
        // The colour tag closed after POWER is the quiet one opened before the season, so the
        // power value itself has the normal colour.
        var kind = ui.Text($"{_fighter.class_name}   <sprite={_fighter.element}> {_fighter.element}   <color=quiet>{season}   <color=yellow>LV.{_fighter.level}</color>   <link=POWER>POWER</color> {Power.Tell(Game, _fighter)}</link>",
            TextStyles.SmallButton with { Glyphs = ui.ElementGlyphs }).Middle();
        kind.Tooltip = "A fighter's season is its generation. Mercenaries have none";
        _header.Widgets.Clear();
        _header.Widgets.Add(new VerticalStackPanel { Spacing = 2 }.With(
            ui.Text(FighterWords.NameOf(_fighter) + number, TextStyles.Title),
            new HorizontalStackPanel { Spacing = 10 }.With(ui.IconImage("class/" + _fighter.class_name, 34).Middle(), kind)));
        _level.Show(_fighter);
        _element.Text = $"Tree of {_fighter.element}\n<sprite={_fighter.element}> {_fighter.element} Element";
        (_dismiss.Enabled, _dismiss.Opacity) = (!_fighter.IsFounder(), _fighter.IsFounder() ? .5f : 1);
        _dismiss.Tooltip = _fighter.IsFounder() ? $"{_fighter.name} is a founder and can't leave" : "Dismiss this fighter forever";
        _tabs.SetCount(Status, SkillTraining.IsDue(Game, _fighter) ? _fighter.skill_point : 0);
        _tabs.SetCount(CoreTree, 0);
        // Counts the changes that WEAR THE BEST would make, as the equipment panel gets them from
        // the same search.
        _tabs.SetCount(Equipment, BestOutfit.Find(Game, _fighter).Count);
        _tree.Show(_fighter);
        ShowPage();
        ShowSteps();
        GetLevelUpRequire();
    }

    void OpenMixer() => new SkillMixer(Game, _fighter, Refresh).Open();
}
