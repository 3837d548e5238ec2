/*
 * Lets the player choose one string from a list that opens below a button. The constructor builds
 * everything once: a row per option, the scroll view and panel around them, and the button that
 * calls FoldOut. Choosing a row closes the list, stores its index in Selected, which updates the
 * label, and only then calls the handler, so the handler already reads the new choice.
 */
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Engine.Widgets;

/// <summary>A list that opens to choose one option. A long list scrolls.</summary>
public sealed class DropDown : Panel
{
    const int RowHigh = 62, Gap = 4, MostRows = 8, Edge = 12;

    readonly Ui _ui;
    readonly IReadOnlyList<string> _options;
    readonly TextView _label;
    readonly Panel _list;
    readonly ScrollView _scroll;
    readonly List<Button> _rows = [];

    public DropDown(Ui ui, IReadOnlyList<string> options, int selected, int width, Action<int> onChange)
    {
        (_ui, _options, Width) = (ui, options, width);
        _label = ui.Text("", TextStyles.Body);
        // Rows give up room for the bar under the same condition that makes the list scroll: with
        // a width of 400, rows are 376 wide for 8 options and 352 for 9.
        var rowWide = width - 2 * Edge - (options.Count > MostRows ? Scroller.BarRoom : 0);
        foreach (var (index, option) in options.Index())
        {
            var row = ui.Tile(ui.Text(option, TextStyles.Body), () =>
            {
                Desktop.HideContextMenu();
                Selected = index;
                onChange(index);
            }, rowWide, RowHigh);
            row.Id = option;
            _rows.Add(row);
        }
        _scroll = ui.Scroll(new VerticalStackPanel { Spacing = Gap }.With([.. _rows]), width - 2 * Edge, Math.Min(options.Count, MostRows) * (RowHigh + Gap) - Gap);
        _list = ui.Panel(ui.Frames.Window, Edge).With(_scroll);

        var arrow = ui.Image(ui.Pictures.Get("arrow down", 32, 32, static canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true, Color = Frames.Skia(Palette.Gold) };
            using var shape = SKPath.ParseSvgPathData("M4 10 L28 10 L16 24 Z");
            canvas.DrawPath(shape, paint);
        }), 32);
        var face = new Panel().With(_label.Middle(), arrow.FromRight().Middle());
        var button = ui.Tile(face, FoldOut, width, 68);
        button.Padding = new Thickness(20, 8);
        Widgets.Add(button);
        Selected = selected;
    }

    /// <summary>Setting it in code doesn't call the handler.</summary>
    public int Selected
    {
        get;
        set
        {
            // An index outside the options is kept, but leaves the label empty and no row chosen.
            field = value;
            _label.Text = _options.ElementAtOrDefault(value) ?? "";
        }
    }

    /// <summary>Opens the list, with the selected option in the middle if it scrolls.</summary>
    void FoldOut()
    {
        foreach (var (index, row) in _rows.Index()) _ui.Choose(row, index == Selected);
        // For option 10 this is 6 * 66 = 396, which puts its row, at 660, 264 below the top of the
        // 524 visible. Scroller limits values beyond the ends.
        _scroll.Offset = (Selected - MostRows / 2) * (RowHigh + Gap);
        Desktop.ShowContextMenu(_list, this.PlaceOf(new(0, Bounds.Height)));
    }
}
