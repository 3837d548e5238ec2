using Myra.Graphics2D;

namespace Dorvane.Client.Workshop.Editors;

/// <summary>An action for the entries of a list.</summary>
sealed record EditorStep<T>(string Name, Action<T> Do);

/// <summary>A list of the editor with a title, and actions for each entry.</summary>
sealed class EditorList<T> : Panel where T : class
{
    public const int Wide = 784, High = ToolScene.High - 100;

    const int RowWide = Wide - 56 - Scroller.BarRoom, RowHigh = 98, ListHigh = High - 56 - 110;

    readonly TextView _title;
    readonly CellGrid<T, Row> _rows;
    readonly Action? _onBack;

    /// <param name="describe">Gets the one or two lines of text for an entry.</param>
    /// <param name="add">The button for a new entry, if there is one.</param>
    /// <param name="onBack">Opens the previous list, if there is one.</param>
    /// <param name="empty">The text for an empty list.</param>
    /// <param name="steps">The actions, from left to right.</param>
    /// <param name="choose">Called when an entry itself is clicked, with a check for the entry to mark.</param>
    public EditorList(GameHost game, Func<T, (string Name, string More)> describe, (string Text, Action Do)? add, Action? onBack, string empty, EditorStep<T>[] steps,
        (Action<T> Do, Func<T, bool> IsChosen)? choose = null)
    {
        var ui = game.Ui;
        (Background, Padding, Visible, _onBack) = (ui.Frames.Panel, new Thickness(28), false, onBack);
        _title = ui.Text("", TextStyles.Subtitle).Middle();
        var head = new HorizontalStackPanel { Spacing = 18, Height = 84 };
        if (onBack is not null) head.Widgets.Add(ui.IconButton("ui/back", "Back to the list before", onBack, width: 72));
        head.Widgets.Add(_title);
        _rows = new CellGrid<T, Row>(game, Wide - 56, ListHigh, () => new(ui, steps, choose?.Do), (row, entry) => row.Show(entry, describe(entry), choose?.IsChosen(entry) ?? false), empty: empty).At(0, 110);
        this.Sized(Wide, High).With(head.At(0, 0), _rows);
        if (add is { } more) Widgets.Add(ui.Button(more.Text, more.Do, height: 62).At(0, 11).FromRight());
    }

    public void Show(string title, IReadOnlyList<T> entries)
    {
        _title.Text = TextMarkup.Plain(title);
        _rows.Show(entries);
    }

    public void Refresh() => _rows.Refresh();

    /// <summary>False if the list isn't visible, or is the first one.</summary>
    public bool GoBack()
    {
        if (!Visible || _onBack is null) return false;
        _onBack();
        return true;
    }

    sealed class Row : Panel
    {
        readonly Ui _ui;
        readonly TextView _name, _more;
        readonly Button? _tile;
        readonly (string Name, Button Key)[] _steps;
        T? _entry;

        public Row(Ui ui, EditorStep<T>[] steps, Action<T>? choose)
        {
            _ui = ui;
            (_name, _more) = (ui.Text("", TextStyles.Body), ui.Text("", TextStyles.Small));
            var text = new VerticalStackPanel { Left = 8 }.Middle().With(_name, _more);
            this.Sized(RowWide, RowHigh).With(choose is null
                ? new Panel { Background = ui.Frames.Card, Padding = new Thickness(14) }.Sized(RowWide, RowHigh).With(text)
                : _tile = ui.Tile(text, () => choose(_entry!), RowWide, RowHigh));
            _steps = [.. steps.Select(step => (step.Name, ui.Button(step.Name, () => step.Do(_entry!), ButtonRole.Quiet, height: 56)))];
            Widgets.Add(new HorizontalStackPanel { Spacing = 8 }.FromRight(14).Middle().With([.. _steps.Select(step => step.Key)]));
        }

        public void Show(T entry, (string Name, string More) text, bool isChosen)
        {
            _entry = entry;
            (_name.Text, _more.Text, _more.Visible) = (TextMarkup.Plain(text.Name), TextMarkup.Plain(text.More), text.More.Length > 0);
            foreach (var (name, key) in _steps) key.Id = $"{name} {text.Name}";
            if (_tile is not null) _ui.Choose(_tile, isChosen);
        }
    }
}
