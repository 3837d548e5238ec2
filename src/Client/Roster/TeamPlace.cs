using Dorvane.Client.Engine;
using Dorvane.Client.Engine.Theme;
using Dorvane.Client.Engine.Typography;
using Dorvane.Client.Engine.Widgets;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Roster;

/// <summary>One of the four places of a team, with whoever stands there.</summary>
public sealed class TeamPlace : Panel
{
    public const int Wide = 306, High = 730;
    const int FigureHeight = 580;

    static readonly string[] Names = ["FRONT", "SECOND", "THIRD", "BACK"];

    readonly GameHost _game;
    readonly Button _tile, _remove;
    readonly Panel _who = new();
    readonly TextView _advice;
    Fighter? _fighter;

    public TeamPlace(GameHost game, int slot, Action press, Action remove)
    {
        _game = game;
        var ui = game.Ui;
        (Width, Height) = (Wide, High);
        var number = ui.Text($"{slot + 1}  <size=22><color=#BCACE2>{Names[slot]}", TextStyles.Subtitle);
        _advice = ui.Text("<color=#56D678>GOOD PLACE", TextStyles.SmallButton, TextAlign.Center);
        (_advice.HorizontalAlignment, _advice.VerticalAlignment, _advice.Top) = (HorizontalAlignment.Center, VerticalAlignment.Top, 46);
        var content = new Panel();
        foreach (var part in (Widget[])[_who, number, _advice]) content.Widgets.Add(part);
        _tile = ui.Tile(content, press, Wide, High);
        _tile.Id = "Place " + (slot + 1);
        _remove = ui.Button(ui.Image(ui.Icon("ui/close", 48)!, 26), remove, ButtonRole.Danger);
        (_remove.Id, _remove.Width, _remove.Height, _remove.Padding) = ("Remove " + (slot + 1), 56, 54, new Thickness(0, 0, 0, 8));
        (_remove.HorizontalAlignment, _remove.Left, _remove.Top) = (HorizontalAlignment.Right, -10, 10);
        Widgets.Add(_tile);
        Widgets.Add(_remove);
        Show(null);
        Mark(isEditing: false, isCurrent: false, isGood: false);
    }

    public void Show(Fighter? fighter)
    {
        if (_who.Widgets.Count > 0 && _fighter == fighter) return;
        _fighter = fighter;
        var ui = _game.Ui;
        _who.Widgets.Clear();
        if (fighter is null)
        {
            _who.Widgets.Add(ui.Image(ui.Icon("ui/plus", 120)!, 90));
            (_who.Widgets[0].HorizontalAlignment, _who.Widgets[0].VerticalAlignment) = (HorizontalAlignment.Center, VerticalAlignment.Center);
            return;
        }
        _who.Widgets.Add(new FighterView(_game, fighter, FigureHeight) { Width = Wide - 28, Top = High - 28 - 84 - FigureHeight });
        var plate = ui.Panel(ui.Frames.Strip, 8);
        (plate.VerticalAlignment, plate.Height) = (VerticalAlignment.Bottom, 92);
        var name = ui.Text(
            $"{TextMarkup.Plain(fighter.name)}\n<size=22><sprite={fighter.element}> <color=#BCACE2>{fighter.class_name}  <color=yellow>LV.{fighter.level}",
            TextStyles.Subtitle with { Size = 28, Glyphs = ui.ElementGlyphs }, TextAlign.Center);
        name.HorizontalAlignment = HorizontalAlignment.Center;
        plate.Widgets.Add(name);
        _who.Widgets.Add(plate);
    }

    /// <summary>While a team is edited, a place can be the current one, and one where the chosen fighter's class does well.</summary>
    public void Mark(bool isEditing, bool isCurrent, bool isGood)
    {
        _game.Ui.Choose(_tile, isCurrent);
        _remove.Visible = isEditing && _fighter is not null;
        _advice.Visible = isGood;
    }
}
