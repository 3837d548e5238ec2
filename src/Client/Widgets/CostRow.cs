using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>The costs of an action, beside what the player owns. Missing amounts are red.</summary>
public sealed class CostRow : HorizontalStackPanel
{
    readonly Ui _ui;
    readonly bool _isNamed;

    public CostRow(GameHost game, params IEnumerable<Cost> costs) : this(game, isNamed: false, costs)
    {
    }

    /// <param name="isNamed">Whether the name of each currency is written below its amount.</param>
    public CostRow(GameHost game, bool isNamed, params IEnumerable<Cost> costs)
    {
        (_ui, _isNamed, Spacing) = (game.Ui, isNamed, 12);
        Show(costs);
    }

    /// <summary>Whether the player can pay all of it.</summary>
    public bool IsMet { get; private set; }

    public void Show(params IEnumerable<Cost> costs)
    {
        Widgets.Clear();
        IsMet = true;
        foreach (var cost in costs)
        {
            IsMet &= cost.IsMet;
            // A plus sign, because all costs have to be paid, not just one of them.
            if (Widgets.Count > 0) Widgets.Add(_ui.Text("+", TextStyles.Number with { Color = Palette.Muted }).Middle());
            var text = $"<color={(cost.IsMet ? "white" : "bad")}>{cost.Owned:N0}</color><size=26><color=quiet> / {cost.Needed:N0}";
            Widgets.Add(new HorizontalStackPanel { Spacing = 10, Background = _ui.Frames.Inset, Padding = new Thickness(12, 8, 20, 8), Tooltip = Balance.Explain(cost.Name) ?? cost.Name }
                .With(_ui.IconImage(cost.Icon, 52).Middle(), _ui.Text(_isNamed ? $"{text}</color></size>\n<size=24><color=gold>{cost.Name}" : text, TextStyles.Number).Middle()));
        }
    }
}
