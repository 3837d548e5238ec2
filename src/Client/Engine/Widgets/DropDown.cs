/*
 * Shows the chosen option on a button, and under it, once clicked, a list with a tile for each
 * option. The list is built once in the constructor and shown as the desktop's context menu. A
 * click on a tile closes it, sets Selected, which updates the label, and only then calls onChange.
 */
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Client.Engine.Widgets;

/// <summary>A choice of one from a list that folds out.</summary>
public sealed class DropDown : Panel
{
    readonly IReadOnlyList<string> _options;
    readonly TextView _label;
    readonly Panel _list;

    public DropDown(Ui ui, IReadOnlyList<string> options, int selected, int width, Action<int> onChange)
    {
        (_options, Width) = (options, width);
        _label = ui.Text("", TextStyles.Body);
        _list = ui.Panel(ui.Frames.Window, 12);
        _list.Width = width;
        var rows = new VerticalStackPanel { Spacing = 4 };
        for (var i = 0; i < options.Count; i++)
        {
            // A copy for each row: the action runs later, when i has already reached the end.
            var index = i;
            var row = ui.Tile(ui.Text(options[i], TextStyles.Body), () =>
            {
                Desktop.HideContextMenu();
                Selected = index;
                onChange(index);
            }, width - 24, 62);
            row.Id = options[i];
            rows.Widgets.Add(row);
        }
        _list.Widgets.Add(rows);

        var arrow = ui.Image(ui.Pictures.Get("arrow down", 32, 32, static canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true, Color = Frames.Skia(Palette.Gold) };
            using var shape = SKPath.ParseSvgPathData("M4 10 L28 10 L16 24 Z");
            canvas.DrawPath(shape, paint);
        }), 32);
        var face = new Panel().With(_label.Middle(), arrow.FromRight().Middle());
        // The place is worked out at each click, so the list opens at the lower edge even if the
        // widget has moved.
        var button = ui.Tile(face, () => Desktop.ShowContextMenu(_list, ToGlobal(new Point(0, Bounds.Height))), width, 68);
        button.Padding = new Thickness(20, 8);
        Widgets.Add(button);
        Selected = selected;
    }

    /// <summary>Setting it from code tells nobody.</summary>
    public int Selected
    {
        get;
        set
        {
            field = value;
            // An index outside the list, such as -1, shows an empty label.
            _label.Text = _options.ElementAtOrDefault(value) ?? "";
        }
    }
}
