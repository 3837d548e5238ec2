namespace Dorvane.Client.Widgets;

/// <summary>Constants for every <see cref="CellGrid{T,TCell}"/>.</summary>
public static class CellGrid
{
    /// <summary>The space between two cells.</summary>
    public const int Gap = 8;
}

/// <summary>
/// A list or grid of any length. Only the visible entries have cells, which are reused while scrolling, so each call of <c>show</c> has to set everything in a
/// cell. The screen keeps the selection: it marks selected entries when it fills their cells, and calls <see cref="Refresh"/> after a change.
/// </summary>
/// <typeparam name="T">The type of the entries.</typeparam>
/// <typeparam name="TCell">All cells have the size of the first one.</typeparam>
public sealed class CellGrid<T, TCell> : Scroller where TCell : Widget
{
    const int Gap = CellGrid.Gap;

    readonly Func<TCell> _make;
    readonly Action<TCell, T> _show;
    readonly TextView _empty;
    readonly List<TCell> _cells = [];
    readonly Point _pitch;

    /// <summary>Cells per row, or per column if the grid is horizontal.</summary>
    readonly int _across;
    IReadOnlyList<T> _entries = [];

    /// <summary>The index of the entry in each cell, or -1.</summary>
    readonly int[] _shown;

    /// <param name="width">Sets how many cells stand side by side, and includes <see cref="Scroller.BarRoom"/> for the scroll bar.</param>
    /// <param name="height">The visible height.</param>
    /// <param name="make">Creates an empty cell of a fixed size.</param>
    /// <param name="show">Fills a cell with an entry.</param>
    /// <param name="isHorizontal">Scrolls to the right instead of down.</param>
    /// <param name="empty">The text for an empty grid.</param>
    public CellGrid(GameHost game, int width, int height, Func<TCell> make, Action<TCell, T> show, bool isHorizontal = false, string empty = "")
        : base(game.Ui, width, height, isHorizontal)
    {
        (_make, _show) = (make, show);
        _empty = game.Ui.Text(empty, TextStyles.Body with { Color = Palette.Muted }, TextAlign.Center, width - 2 * BarRoom).Centered().Middle();
        // Before the first entries have come, it is unknown whether there are any.
        _empty.Visible = false;
        Widgets.Add(_empty);
        var first = AddCell();
        _pitch = new(first.Width!.Value + Gap, first.Height!.Value + Gap);
        var (along, side) = isHorizontal ? (_pitch.X, (height - BarRoom + Gap) / _pitch.Y) : (_pitch.Y, (width - BarRoom + Gap) / _pitch.X);
        _across = Math.Max(1, side);
        // More than fit, because the first and the last row can be cut off.
        _shown = new int[(Room / along + 2) * _across];
        Array.Fill(_shown, -1);
    }

    /// <summary>Shows other entries, or the same ones after a change. Keeps the scroll position.</summary>
    public void Show(IReadOnlyList<T> entries)
    {
        _entries = entries;
        _empty.Visible = entries.Count == 0;
        Array.Fill(_shown, -1);
        Resize(Math.Max(0, (entries.Count + _across - 1) / _across * Along - Gap));
    }

    /// <summary>Fills the visible cells again.</summary>
    public void Refresh() => Show(_entries);

    /// <summary>Scrolls to an entry that isn't visible.</summary>
    public void ScrollTo(int index)
    {
        var start = index / _across * Along;
        Offset = Math.Clamp(Offset, start + Along - Gap - Room, start);
    }

    int Along => IsHorizontal ? _pitch.X : _pitch.Y;

    protected override void Place(int offset)
    {
        var first = offset / Along * _across;
        var last = Math.Min(_entries.Count, ((offset + Room - 1) / Along + 1) * _across) - 1;
        // An entry always uses the same cell, so entries that stay visible needn't be filled again.
        for (var index = first; index <= last; index++)
        {
            var slot = index % _shown.Length;
            while (_cells.Count <= slot) AddCell();
            var cell = _cells[slot];
            if (_shown[slot] != index)
            {
                _shown[slot] = index;
                _show(cell, _entries[index]);
            }
            var (along, side) = (index / _across * Along - offset, index % _across);
            (cell.Left, cell.Top) = IsHorizontal ? (along, side * _pitch.Y) : (side * _pitch.X, along);
        }
        for (var slot = 0; slot < _cells.Count; slot++) _cells[slot].Visible = _shown[slot] >= first && _shown[slot] <= last;
    }

    TCell AddCell()
    {
        var cell = _make().At(0, 0);
        _cells.Add(cell);
        Widgets.Add(cell);
        return cell;
    }
}
