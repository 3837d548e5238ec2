using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>A page of a screen.</summary>
/// <param name="Name">Also what the tab is called for those who can't see it.</param>
/// <param name="Icon">Stands before the name.</param>
public sealed record Tab(string Name, string Icon = "");

/// <summary>Pages of a screen side by side, one of them open. A red number says that something waits there.</summary>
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

    /// <summary>Setting it from code tells nobody.</summary>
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

    /// <summary>How many things wait on a page; 0 takes the number away.</summary>
    public void SetCount(int tab, int count) => _tabs[tab].Badge.Count = count;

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
