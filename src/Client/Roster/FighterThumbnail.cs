using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

/// <summary>A fighter in a list: face, name, element and level, and the number of its place in the team.</summary>
public sealed class FighterThumbnail : Panel
{
    public const int Wide = 168, High = 204;

    readonly Ui _ui;
    readonly Button _tile;
    readonly TextView _place;

    public FighterThumbnail(GameHost game, Fighter fighter, Action<Fighter> press)
    {
        var ui = _ui = game.Ui;
        (Fighter, Width, Height) = (fighter, Wide, High);
        var text = $"{TextMarkup.Plain(fighter.name)}\n<size=24><color=yellow>LV.{fighter.level}";
        _place = ui.Text("", TextStyles.Number with { Color = Palette.Gold }).FromRight(12);
        var content = new Panel().With(
            new CardView(game, fighter, 124).Centered(), ui.IconImage("element/" + fighter.element, 36),
            ui.Text(text, TextStyles.SmallButton with { Size = 24 }, TextAlign.Center).Centered().FromBottom(), _place);
        _tile = ui.Tile(content, () => press(fighter), Wide, High);
        (_tile.Padding, _tile.Id) = (new Thickness(8), "Fighter " + fighter.fighter_id);
        Widgets.Add(_tile);
    }

    public Fighter Fighter { get; }

    /// <summary>Which place of the team the fighter has, from 0, or -1.</summary>
    public void UpdateSelectFighter(int place)
    {
        _place.Text = place < 0 ? "" : (place + 1).ToString();
        _ui.Choose(_tile, place >= 0);
    }
}
