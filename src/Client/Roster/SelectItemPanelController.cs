using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>All items in the bag that fit a slot of a fighter. Beside them is the chosen one: what it would change, and buttons to put it on, take it off or sell it.</summary>
/// <param name="closed">Called when the window closes. The fighter and the bag may have changed then.</param>
public sealed class SelectItemPanelController(GameHost game, Fighter fighter, int slot, Action closed)
{
    const int Columns = 4, Pitch = ItemThumbnail.Size + CellGrid.Gap, GridWide = Columns * Pitch + Scroller.BarRoom, High = 3 * (NamedThumbnail.High + CellGrid.Gap),
        Gap = 24, DetailWide = 800, DetailEdge = 26, Width = GridWide + Gap + DetailWide;

    readonly Panel _detail = game.Ui.Panel(game.Ui.Frames.Inset, DetailEdge).Sized(DetailWide, High);
    Panel _window = null!;
    CellGrid<Stack, NamedThumbnail> _grid = null!;
    Item? _chosen;

    /// <summary>Called with the name of an item that was put on, what the fighter gains from it, and whether the next fight shows that.</summary>
    public Action<string, IEnumerable<string>, bool>? OnWorn { get; init; }

    /// <param name="chosen">The item to select. If it is null, the one in the slot is selected, or else the best for it.</param>
    public void Open(Item? chosen)
    {
        var ui = game.Ui;
        _grid = new(game, GridWide, High, () => new(game, OnSelectItem), (cell, stack) =>
        {
            var item = stack.Item;
            cell.SetItemData(item);
            cell.Cell.IsChosen = item.rid == _chosen?.rid;
            cell.Cell.IsDimmed = fighter.WhyNotEquip(item, slot, game.Content).Length > 0;
            cell.Cell.IsBetter = Worn is not null && Outfit.Improves(game, fighter, slot, item);
        }, empty: "Nothing in your bag fits here.");
        ShowItems(chosen ?? Worn ?? Outfit.Better(game, fighter, slot).FirstOrDefault());
        var skill = fighter.GetSkillOfSlot(slot, game.Content);
        var (icon, fits) = skill is null ? ($"socket/{fighter.GetSocketShape(slot)}", "Fits stones of this shape.")
            : ("skill/" + skill.ID, $"For {skill.name}: artifacts for {ItemWindow.TellSkills(skill.skillAttackType == SkillCore.SkillAttackType.Attack)}, of {FighterWords.MasteryOf(fighter)}");
        var place = new HorizontalStackPanel { Spacing = 16 }.With(ui.IconImage(icon, 60), ui.Text(fits, TextStyles.Body with { Glyphs = ui.ElementGlyphs }).Middle());
        _window = ui.Window(skill is null ? "STONES" : "ARTIFACTS", Width, place,
            new HorizontalStackPanel { Spacing = Gap }.With(_grid, _detail));
        _window.Widgets.Add(ui.IconButton("ui/close", "CLOSE", Close, width: 64).At(0, -26).FromRight(-26));
        game.Screen.Open(_window, onClosed: closed);
    }

    Item? Worn => Outfit.WornIn(game, fighter, slot);

    /// <summary>Shows the session's current items. Includes those for which only spirit points are missing, because they fit once something else is taken off.</summary>
    void ShowItems(Item? chosen)
    {
        fighter = game.Session.getFighterById(fighter.fighter_id) ?? fighter;
        var fitting = (game.Session.items ?? []).FindAll(item => fighter.CanEverWear(item, slot, game.Content));
        // Items of other fighters are left out if there is the same in the bag.
        var own = fitting.FindAll(IsOwn);
        var others = fitting.Where(item => !own.Exists(one => one.item_id == item.item_id));
        // The item in the slot comes first, then the best in the bag.
        var listed = Stack.Pile(own.Concat(others), item => item.rid == (chosen ?? Worn)?.rid)
            .OrderByDescending(same => same.Item.rid == Worn?.rid)
            .ThenByDescending(same => fighter.WhyNotEquip(same.Item, slot, game.Content).Length == 0)
            .ThenByDescending(same => IsOwn(same.Item))
            .ThenByDescending(same => Outfit.StrengthWith(game, fighter, slot, same.Item)).ToList();
        _grid.Show(listed);
        if ((listed.Find(one => one.Item.rid == chosen?.rid) ?? listed.FirstOrDefault())?.Item is { } item) OnSelectItem(item);
        else ShowNothing();

        bool IsOwn(Item item) => !item.IsWorn || item.itemSelectedByFighterID == fighter.fighter_id;
    }

    /// <summary>If nothing fits the slot, offers to make something.</summary>
    void ShowNothing()
    {
        _detail.Widgets.Clear();
        _detail.Widgets.Add(game.Ui.Button("CRAFT SOMETHING TO WEAR", () =>
        {
            Close();
            game.SceneChanger.LoadScene("Crafting");
        }, ButtonRole.Primary).Centered().Middle());
    }

    void OnSelectItem(Item item)
    {
        _chosen = item;
        _grid.Refresh();
        var window = new ItemWindow(game, item);
        if (item.rid == Worn?.rid) window.Ask("UNEQUIP", () => game.Backend.User.RemoveEquipment(fighter.fighter_id, slot), () => Done("UI_EQUIP"));
        else OfferToWear(window, item);
        // Worn items can't be sold, to prevent mistakes.
        if (!item.IsWorn) window.AskToSell(game, item, () =>
        {
            Done("UI_SHOPBUYACCESS");
            game.Popups.ShowNotice("Sell item successfully!");
        });
        // Another window of the same player may have changed the bag.
        window.ShowIn(_detail, refused: () => ShowItems(_chosen));
    }

    void OfferToWear(ItemWindow window, Item item)
    {
        var refusal = fighter.WhyNotEquip(item, slot, game.Content);
        var forecast = Outfit.Foresee(game, fighter, slot, item);
        var useless = GearWords.WhyUseless(game, Outfit.Dress(fighter, slot, item), slot);
        var fewer = FewerBlows.Tell(game, forecast);
        var isFelt = useless.Length == 0 && (fewer.Length > 0 || Outfit.IsFelt(game, fighter, slot, item));
        IReadOnlyList<string> gains = useless.Length > 0 ? [useless] : [.. GearWords.TellGains(game, fighter, slot, item), fewer];
        window.With(refusal.Length > 0 ? TellRefusal(refusal, item) : TellChange(item, forecast, fewer, useless));
        window.Ask("EQUIP", () => game.Backend.User.SaveEquipment(new Equipment(slot, fighter.fighter_id, item.rid ?? 0)), () =>
        {
            OwnChoice.Save(game, fighter, slot, item);
            Done("UI_EQUIP");
            OnWorn?.Invoke(item.item_name, gains, isFelt);
        }, useless.Length > 0 ? ButtonRole.Normal : ButtonRole.Primary, isPossible: refusal.Length == 0);
    }

    /// <summary>Why the fighter can't put an item on now, and how to free element points for an artifact.</summary>
    VerticalStackPanel TellRefusal(string refusal, Item item)
    {
        var rows = new VerticalStackPanel { Spacing = 6 }.With(game.Ui.Text(refusal, TextStyles.Warning).Centered());
        if (item.GetArtifact(game.Content) is { } artifact)
            rows.Widgets.Add(Line($"It needs {artifact.point} element points, and {fighter.GetFreeSpiritPoints($"{artifact.element}", game.Content)} are free. Take off another artifact to free up more."));
        return rows;
    }

    /// <summary>What an item would change immediately, and which item it replaces. Items that only react to events in battle change nothing here.</summary>
    VerticalStackPanel TellChange(Item item, FighterForecast forecast, string fewer, string useless)
    {
        List<string> lines = [string.Join("   ", forecast.Stats), forecast.TellBlows(), fewer];
        if (Worn is { } worn) lines.Add($"<color=quiet>In place of</color> {worn.item_name}<color=quiet>: {ItemWindow.TellEffect(game, worn)}");
        if (useless.Length > 0) lines.Add($"<color=bad>{item.item_name} {useless}.");
        else if (forecast.Power != 0) lines.Add(forecast.Power > 0 ? $"<color=good>+{forecast.Power:N0} POWER" : $"<color=bad>{forecast.Power:N0} POWER");
        return new VerticalStackPanel { Spacing = 6 }.With([.. lines.Where(static line => line.Length > 0).Select(Line)]);
    }

    TextView Line(string text) => game.Ui.Text(text, TextStyles.Body with { Size = 26 }, TextAlign.Center, DetailWide - 2 * DetailEdge);

    void Done(string sound)
    {
        game.Sound.PlaySFX(sound);
        Close();
    }

    void Close() => game.Screen.Close(_window);
}
