namespace Dorvane.Client.Widgets;

/// <summary>What all grids share.</summary>
public static class CellGrid
{
    /// <summary>Between two cells.</summary>
    public const int Gap = 8;
}

/// <summary>
/// A list or a grid of any length. It makes only as many cells as are in view and shows others in them as it moves, so a cell shows everything anew each
/// time. What is chosen, the screen knows: it marks it where it fills a cell, and calls <see cref="Refresh"/> after a change.
/// </summary>
/// <typeparam name="T">What there is a cell for.</typeparam>
/// <typeparam name="TCell">All are as large as the first one.</typeparam>
public sealed class CellGrid<T, TCell> : Scroller where TCell : Widget
{
    const int Gap = CellGrid.Gap;

    readonly Func<TCell> _make;
    readonly Action<TCell, T> _show;
    readonly TextView _empty;
    readonly List<TCell> _cells = [];
    readonly Point _pitch;

    /// <summary>Cells in a row, or in a column of a grid that runs to the right.</summary>
    readonly int _across;
    IReadOnlyList<T> _entries = [];

    /// <summary>Which entry each cell shows, or -1.</summary>
    readonly int[] _shown;

    /// <param name="game">The running game.</param>
    /// <param name="width">As many cells stand side by side as fit, with <see cref="Scroller.BarRoom"/> for the bar.</param>
    /// <param name="height">The height of the part that is in view.</param>
    /// <param name="make">An empty cell of a fixed size.</param>
    /// <param name="show">Fills a cell.</param>
    /// <param name="isHorizontal">It runs to the right instead of down.</param>
    /// <param name="empty">What stands there when there is nothing to show.</param>
    public CellGrid(GameHost game, int width, int height, Func<TCell> make, Action<TCell, T> show, bool isHorizontal = false, string empty = "")
        : base(game.Ui, width, height, isHorizontal)
    {
        (_make, _show) = (make, show);
        _empty = game.Ui.Text(empty, TextStyles.Body with { Color = Palette.Muted }, TextAlign.Center, width - 2 * BarRoom).Centered().Middle();
        Widgets.Add(_empty);
        var first = AddCell();
        _pitch = new(first.Width!.Value + Gap, first.Height!.Value + Gap);
        var (along, side) = isHorizontal ? (_pitch.X, (height - BarRoom + Gap) / _pitch.Y) : (_pitch.Y, (width - BarRoom + Gap) / _pitch.X);
        _across = Math.Max(1, side);
        // One more than fit, as the first and the last may be cut.
        _shown = new int[(Room / along + 2) * _across];
        Array.Fill(_shown, -1);
    }

    /// <summary>Shows other entries, or the same after a change. The grid stays where it has been scrolled to.</summary>
    public void Show(IReadOnlyList<T> entries)
    {
        _entries = entries;
        _empty.Visible = entries.Count == 0;
        Array.Fill(_shown, -1);
        Resize(Math.Max(0, (entries.Count + _across - 1) / _across * Along - Gap));
    }

    /// <summary>Fills the cells in view anew.</summary>
    public void Refresh() => Show(_entries);

    /// <summary>Brings an entry into view, if it isn't.</summary>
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
        // An entry always comes into the same cell, so those that stay in view keep theirs.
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
