using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>One of the four places of a team, with its fighter.</summary>
public sealed class TeamPlace : Panel
{
    public const int Wide = 306, High = 730;

    /// <summary>The height at which even the widest fighter fits, and how far the feet are behind the middle, because all hold their hands forward.</summary>
    const int FigureHeight = 440, Behind = 18;

    static readonly string[] Names = ["FRONT", "SECOND", "THIRD", "BACK"];

    readonly GameHost _game;
    readonly Button _tile, _remove, _info, _swap;
    readonly Panel _who = new();
    readonly TextView _advice;
    readonly Button _growth;
    readonly bool _marksGrowth;
    readonly int _slot;
    Fighter? _fighter;
    FighterView? _figure;
    int _dragged;

    /// <param name="slot">From 0, at the front.</param>
    /// <param name="press">Called when the place itself is clicked.</param>
    /// <param name="grow">Opens the page of a fighter who can be trained or equipped. Without it, such fighters aren't marked.</param>
    /// <param name="swap">Brings the fighter of the selected place here.</param>
    public TeamPlace(GameHost game, int slot, Action press, Action remove, Action<Fighter> info, Action<Fighter>? grow = null, Action? swap = null)
    {
        _game = game;
        var ui = game.Ui;
        (Width, Height, _marksGrowth, _slot) = (Wide, High, grow is not null, slot);
        _advice = ui.Text("", TextStyles.SmallButton).At(0, 46).Centered();
        _tile = ui.Tile(new Panel().With(_who, ui.Text($"{slot + 1}  <size=24><color=quiet>{Names[slot]}", TextStyles.Subtitle), _advice), press, Wide, High);
        _tile.Id = "Place " + (slot + 1);
        _remove = ui.IconButton("ui/close", "Remove " + (slot + 1), remove, ButtonRole.Danger, 56).At(0, 10).FromRight(10);
        _info = ui.IconButton("ui/info", "About " + (slot + 1), () => info(_fighter!), width: 56).At(0, 10).FromRight(10);
        _swap = ui.IconButton("ui/swap", "Swap " + (slot + 1), () => swap!(), width: 56).At(0, 76).FromRight(10);
        _growth = ui.Spot(GrowthSign.Make(ui), () => grow!(_fighter!)).FromRight(22).FromBottom(38);
        this.With(_tile, _remove, _info, _swap, _growth);
        Show(null);
        Mark(isEditing: false, isCurrent: false);
    }

    public bool IsFree => _fighter is null;

    /// <param name="fighter">Null for an empty place.</param>
    public void Show(Fighter? fighter)
    {
        if (_who.Widgets.Count > 0 && _fighter == fighter) return;
        _fighter = fighter;
        var ui = _game.Ui;
        _who.Widgets.Clear();
        if (fighter is null)
        {
            _figure = null;
            _who.Widgets.Add(ui.IconImage("ui/plus", 90).Centered().Middle());
            return;
        }
        var plate = ui.Panel(ui.Frames.Strip, 8).FromBottom().With(ui.Text(FighterWords.Caption(fighter), TextStyles.Subtitle with { Size = 28, Glyphs = ui.ElementGlyphs }, TextAlign.Center).Centered());
        plate.Height = 92;
        var emblem = ui.IconImage("class/" + fighter.class_name, 190).At(0, 84).Centered();
        emblem.Opacity = .16f;
        _figure = new FighterView(_game, fighter, FigureHeight) { Width = Wide - 28, Left = -Behind, Top = High - 28 - 96 - FigureHeight };
        _who.With(emblem, _figure, plate);
    }

    /// <summary>Lets the fighter in this place celebrate.</summary>
    /// <param name="isLevel">Whether it is for a new level. Otherwise it is for joining the team, or for new gear.</param>
    public void Celebrate(bool isLevel)
    {
        if (isLevel) _figure?.AnimateLevelUp();
        else _figure?.AnimateJoy();
    }

    /// <summary>Shows the buttons for editing the team, or those for looking at it.</summary>
    /// <param name="isCurrent">Whether this is the selected place.</param>
    /// <param name="comer">The fighter of the selected place, who can come here.</param>
    /// <param name="isGood">Whether the team would gain by that.</param>
    public void Mark(bool isEditing, bool isCurrent, Fighter? comer = null, bool isGood = false)
    {
        _game.Ui.Choose(_tile, isCurrent);
        (_swap.Visible, _swap.Tooltip) = (comer is not null && !isCurrent, comer is null ? "" : $"{TextMarkup.Plain(comer.name)} comes here");
        (_remove.Visible, _info.Visible) = (isEditing && _fighter is not null, !isEditing && _fighter is not null);
        _growth.Visible = !isEditing && _marksGrowth && _game.Session.getFighterById(_fighter?.fighter_id) is { } now && (TrainStep.Of(_game, now) is not null || GearShare.Among(_game, [now], packs: false).Count > 0);
        _advice.Text = comer is not null && isGood ? $"<color=good>GOOD FOR {FighterWords.InCapitals(comer)}" : TellRightPlaces();
    }

    /// <summary>Shows that the fighter here is only offered to the team, in place of a member.</summary>
    public void MarkNewcomer(Fighter leaver)
    {
        _game.Ui.Choose(_tile, true);
        _advice.Text = $"<color=gold>IN PLACE OF {FighterWords.InCapitals(leaver)}";
    }

    /// <summary>Shows that the fighter here would come from another place.</summary>
    public void MarkMoved() => _advice.Text = "<color=gold>CHANGES PLACES";

    /// <summary>Shows that a click previews the team with the new fighter in this place.</summary>
    public void MarkReplaceable(Fighter comer) => _advice.Text = $"<color=quiet>{FighterWords.InCapitals(comer)} INSTEAD?";

    /// <summary>The places that suit the fighter's class. Empty if this is one of them.</summary>
    string TellRightPlaces() => _fighter?.IsMisplacedAt(_slot) == true
        ? $"<color=yellow><size=24>BELONGS: {string.Join(" OR ", Names.Where((_, place) => _fighter!.GetClassPosition()[place] == 'o'))}" : "";

    /// <summary>Moves the place to the side while its fighter is dragged. Releasing the mouse isn't a click then.</summary>
    /// <param name="way">In pixels from where the place belongs.</param>
    public void Drag(int way)
    {
        _game.Ui.PreventClick(_tile);
        (_dragged, Left, ZIndex) = (way, Left + way - _dragged, way == 0 ? 0 : 1);
    }

    /// <summary>Highlights the place to which a fighter is being dragged.</summary>
    public void MarkAsTarget(bool isTarget) => _game.Ui.Choose(_tile, isTarget);
}
