using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>A page of a screen.</summary>
/// <param name="Name">The label, and the id of the button.</param>
/// <param name="Icon">Shown before the name.</param>
public sealed record Tab(string Name, string Icon = "");

/// <summary>The tabs of a screen. A red number shows how many things wait on a page.</summary>
public sealed class Tabs : HorizontalStackPanel
{
    const int High = 68;

    readonly Ui _ui;
    readonly Action<int> _open;
    readonly List<(Button Button, CountBadge Badge)> _tabs = [];

    public Tabs(GameHost game, IReadOnlyList<Tab> tabs, Action<int> open, int selected = 0)
    {
        (_ui, _open, Spacing, Background, Padding) = (game.Ui, open, 6, game.Ui.Frames.Inset, new Thickness(8));
        foreach (var (index, tab) in tabs.Index()) Add(index, tab);
        Selected = selected;
    }

    /// <summary>Setting it doesn't call the handler, which is only for clicks.</summary>
    public int Selected
    {
        get;
        set
        {
            field = value;
            foreach (var (index, (button, _)) in _tabs.Index())
                (button.Background, button.OverBackground) = index == value ? (_ui.Frames.Lit(Palette.Indigo), _ui.Frames.Lit(Palette.Indigo)) : (null, _ui.Frames.Card);
        }
    }

    /// <summary>Sets the number on a tab; 0 hides it.</summary>
    public void SetCount(int tab, int count)
    {
        var (button, badge) = _tabs[tab];
        // A tab stays as wide as it was with a number, so that the next one doesn't move away from under the pointer.
        button.MinWidth = Math.Max(button.MinWidth ?? 0, button.Bounds.Width);
        badge.Count = count;
    }

    void Add(int index, Tab tab)
    {
        var face = new HorizontalStackPanel { Spacing = 12 }.Centered().Middle();
        if (tab.Icon.Length > 0) face.Widgets.Add(_ui.IconImage(tab.Icon, 44).Middle());
        var badge = new CountBadge(_ui).Middle();
        face.With(_ui.Text(tab.Name, TextStyles.SmallButton).Middle(), badge);
        var button = new Button(null) { Id = tab.Name, Content = face, Padding = new Thickness(24, 0), Height = High, MinWidth = High + 20 };
        _ui.Listen(button, () =>
        {
            if (Selected == index) return;
            Selected = index;
            _open(index);
        });
        _tabs.Add((button, badge));
        Widgets.Add(button);
    }
}
