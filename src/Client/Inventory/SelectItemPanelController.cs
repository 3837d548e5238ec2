using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Everything in the bag that fits one slot of a fighter, to be put there or sold.</summary>
/// <param name="closed">The fighter and the bag may be others than before.</param>
public sealed class SelectItemPanelController(GameHost game, Fighter fighter, int slot, Action closed)
{
    const int Columns = 6, Pitch = ItemThumbnail.Size + CellGrid.Gap, Width = Columns * Pitch + Scroller.BarRoom;

    /// <summary>So many things that don't fit are called by name.</summary>
    const int Named = 4;

    Panel _window = null!;
    CellGrid<Item, NamedThumbnail> _grid = null!;
    TextView _others = null!;
    Item? _chosen;

    /// <param name="chosen">What the player has chosen already.</param>
    public void Open(Item? chosen = null)
    {
        var ui = game.Ui;
        var rows = (game.Session.items ?? []).Count(Fits) > Columns ? 2 : 1;
        _grid = new(game, Width, rows * (NamedThumbnail.High + CellGrid.Gap), () => new(game, OnSelectItem), (cell, item) =>
        {
            cell.SetItemData(item);
            cell.Cell.IsChosen = item == _chosen;
            cell.Cell.IsDimmed = fighter.WhyNotEquip(item, slot, game.Content).Length > 0;
        }, empty: "Nothing in the bag fits here. Boxes and the forge have more.");
        _others = ui.Text("", TextStyles.Small, wraps: Width);
        ShowItems();
        var skill = fighter.GetSkillOfSlot(slot, game.Content);
        var elements = string.Join(" or ", (fighter.spiritPoints ?? []).Select(static points => $"<sprite name={points.Key}> {points.Key}"));
        var place = skill is null
            ? new HorizontalStackPanel { Spacing = 16 }
                .With(ui.IconImage($"socket/{fighter.GetSocketShape(slot)}", 60), ui.Text("Stones of this shape fit.", TextStyles.Body).Middle())
            : new HorizontalStackPanel { Spacing = 16 }
                .With(ui.IconImage("skill/" + skill.ID, 60),
                    ui.Text($"For {skill.name}: artifacts that {(EquipmentPanel.Attacks(skill) ? "help an attack" : "heal or help whoever uses it")}, of {elements}",
                        TextStyles.Body with { Glyphs = ui.ElementGlyphs }).Middle());
        _window = ui.Window(skill is null ? "SPIRIT STONES" : "ARTIFACTS", Width, place, _grid, _others, ui.Button("CLOSE", Close, ButtonRole.Quiet, 320, 84).Centered());
        game.Screen.Open(_window, onClosed: closed);
        if (chosen is not null) OnSelectItem(chosen);
    }

    /// <summary>What only lacks points is there too: it fits once something else is taken off.</summary>
    void ShowItems()
    {
        fighter = game.Session.getFighterById(fighter.fighter_id) ?? fighter;
        var items = game.Session.items ?? [];
        _grid.Show([.. items.Where(Fits)]);
        // Whoever misses something here learns that it is still in the bag.
        _others.Text = string.Join('\n', items.Where(item => item.itemSelectedByFighterID == 0 && !Fits(item) && (slot is 0 or 1 ? item.IsStone : item.IsArtifact))
            .GroupBy(WhyElsewhere, static item => item.item_name).Select(static group => $"In the bag, but {group.Key}: {Name([.. group.Distinct()])}."));

        static string Name(List<string> things) => string.Join(", ", things.Take(Named)) + (things.Count > Named ? $" and {things.Count - Named} more" : "");
    }

    string WhyElsewhere(Item item) => item.GetArtifact(game.Content) is not { } artifact ? "of another shape"
        : fighter.spiritPoints?.ContainsKey($"{artifact.element}") == true ? "for another kind of skill" : "of another element";

    bool Fits(Item item) => fighter.CanEverWear(item, slot, game.Content);

    void OnSelectItem(Item item)
    {
        _chosen = item;
        _grid.Refresh();
        var reason = fighter.WhyNotEquip(item, slot, game.Content);
        var window = new ItemWindow(game, item);
        if (reason.Length > 0)
            window.With(new VerticalStackPanel { Spacing = 6 }
                .With(game.Ui.Text(reason, TextStyles.Warning).Centered(), game.Ui.Text(DescribeLack(item), TextStyles.Small).Centered()));
        else window.With(Forecast(item));
        window.Ask("EQUIP", () => game.Backend.User.SaveEquipment(new Equipment(slot, fighter.fighter_id, item.rid ?? 0)),
            () => Done("UI_EQUIP"), ButtonRole.Primary, isPossible: reason.Length == 0);
        // Nobody loses what he wears to a slip of the hand.
        if (item.itemSelectedByFighterID == 0) window.AskToSell(game, item, () =>
        {
            Done("UI_SHOPBUYACCESS");
            game.Popups.ShowNotice("Sell item successfully!");
        });
        // Their names would stand one over the other.
        _window.Visible = false;
        window.Open(() =>
        {
            _window.Visible = true;
            ShowItems();
        });
    }

    /// <summary>What a thing would change at once. Others only act when something happens in a battle.</summary>
    VerticalStackPanel Forecast(Item item)
    {
        var forecast = new FighterForecast(game, fighter, next =>
        {
            next.RemoveEquipment(slot);
            next.SetEquipment(slot, item);
        });
        var rows = new VerticalStackPanel { Spacing = 6 };
        foreach (var text in (string[])[string.Join("   ", forecast.Stats), forecast.Use, forecast.Blows])
            if (text.Length > 0)
                rows.Widgets.Add(game.Ui.Text($"{(rows.Widgets.Count == 0 ? $"<color=quiet>{TextMarkup.Plain(fighter.name)}:</color> " : "")}{text}",
                    TextStyles.Body with { Size = 26 }, TextAlign.Center, ItemWindow.Width));
        return rows;
    }

    /// <summary>What would make room for an artifact.</summary>
    string DescribeLack(Item item) => item.GetArtifact(game.Content) is { } artifact
        ? $"It takes {artifact.point}, and {fighter.GetFreeSpiritPoints($"{artifact.element}", game.Content)} are free. Another artifact that {TextMarkup.Plain(fighter.name)} takes off gives its points back." : "";

    void Done(string sound)
    {
        game.Sound.PlaySFX(sound);
        Close();
    }

    void Close() => game.Screen.Close(_window);
}
