using Dorvane.Client.Engine.Theme;
using Dorvane.Client.Engine.Typography;
using Dorvane.Client.Engine.Widgets;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Roster;

/// <summary>A fighter in a list: face, name, element and level, and the number of its place in the team.</summary>
public sealed class FighterThumbnail : Panel
{
    public const int Wide = 168, High = 204;

    readonly Ui _ui;
    readonly Button _tile;
    readonly TextView _place;

    public FighterThumbnail(Ui ui, Fighter fighter, Action<Fighter> press)
    {
        (_ui, Fighter, Width, Height) = (ui, fighter, Wide, High);
        var content = new Panel();
        content.Widgets.Add(new FaceView(ui, FighterLooks.Of(fighter), 124) { HorizontalAlignment = HorizontalAlignment.Center });
        if (ui.Icon("element/" + fighter.element, 48) is { } element) content.Widgets.Add(ui.Image(element, 36));
        var text = ui.Text($"{TextMarkup.Plain(fighter.name)}\n<size=20><color=yellow>LV.{fighter.level}", TextStyles.SmallButton with { Size = 21 }, TextAlign.Center);
        (text.HorizontalAlignment, text.VerticalAlignment) = (HorizontalAlignment.Center, VerticalAlignment.Bottom);
        content.Widgets.Add(text);
        _place = ui.Text("", TextStyles.Number with { Color = Palette.Gold });
        (_place.HorizontalAlignment, _place.Left) = (HorizontalAlignment.Right, -4);
        content.Widgets.Add(_place);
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
