using Dorvane.Client.Fighters;
using Dorvane.Client.Roster;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>All items in the bag that fit a slot of a fighter. Beside them is the chosen one: what it would change, and buttons to put it on, take it off or sell it.</summary>
/// <param name="closed">Called when the window closes. The fighter and the bag may have changed then.</param>
public sealed class SelectItemPanelController(GameHost game, Fighter fighter, int slot, Action closed)
{
    const int Columns = 4, Pitch = ItemThumbnail.Size + CellGrid.Gap, GridWide = Columns * Pitch + Scroller.BarRoom, High = 3 * (NamedThumbnail.High + CellGrid.Gap),
        Gap = 24, DetailWide = 800, DetailEdge = 26, Width = GridWide + Gap + DetailWide;

    /// <summary>The number of unsuitable items that are listed by name.</summary>
    const int Named = 4;

    readonly Panel _detail = game.Ui.Panel(game.Ui.Frames.Inset, DetailEdge).Sized(DetailWide, High);
    Panel _window = null!;
    CellGrid<Item, NamedThumbnail> _grid = null!;
    TextView _others = null!;
    Item? _chosen;

    /// <summary>How many there are of each listed item.</summary>
    Dictionary<Item, int> _copies = [];

    /// <summary>Called with the name of an item that was put on, what the fighter gains from it, and whether the next fight shows that.</summary>
    public Action<string, IEnumerable<string>, bool>? OnWorn { get; init; }

    /// <param name="chosen">The item to select. By default, it is the one in the slot, or else the best for it.</param>
    public void Open(Item? chosen = null)
    {
        var ui = game.Ui;
        _grid = new(game, GridWide, High, () => new(game, OnSelectItem), (cell, item) =>
        {
            cell.SetItemData(item);
            cell.Cell.IsChosen = item.rid == _chosen?.rid;
            cell.Cell.Copies = _copies[item];
            cell.Cell.IsDimmed = fighter.WhyNotEquip(item, slot, game.Content).Length > 0;
            cell.Cell.IsBetter = Worn is not null && Outfit.Improves(game, fighter, slot, item);
        }, empty: "Nothing in your bag fits here.");
        _others = ui.Text("", TextStyles.Small, wraps: Width);
        ShowItems(chosen ?? Worn ?? Outfit.Better(game, fighter, slot).FirstOrDefault());
        var skill = fighter.GetSkillOfSlot(slot, game.Content);
        var place = skill is null
            ? new HorizontalStackPanel { Spacing = 16 }
                .With(ui.IconImage($"socket/{fighter.GetSocketShape(slot)}", 60), ui.Text("Fits stones of this shape.", TextStyles.Body).Middle())
            : new HorizontalStackPanel { Spacing = 16 }
                .With(ui.IconImage("skill/" + skill.ID, 60),
                    ui.Text($"For {skill.name}: artifacts {EquipmentPanel.PurposeFor(skill)}, of {FighterWords.MasteryOf(fighter)}",
                        TextStyles.Body with { Glyphs = ui.ElementGlyphs }).Middle());
        _window = ui.Window(skill is null ? "STONES" : "ARTIFACTS", Width, place,
            new HorizontalStackPanel { Spacing = Gap }.With(_grid, _detail), _others);
        _window.Widgets.Add(ui.IconButton("ui/close", "CLOSE", Close, width: 64).At(0, -26).FromRight(-26));
        game.Screen.Open(_window, onClosed: closed);
    }

    Item? Worn => Outfit.WornIn(game, fighter, slot);

    /// <summary>Shows the session's current items. Includes those for which only spirit points are missing, because they fit once something else is taken off.</summary>
    void ShowItems(Item? chosen)
    {
        fighter = game.Session.getFighterById(fighter.fighter_id) ?? fighter;
        var items = game.Session.items ?? [];
        // What is in the slot comes first, then the best in the bag. Equal ones are listed once, and the chosen one stands for them.
        var listed = items.Where(Fits).GroupBy(static item => item.item_id).SelectMany(Nearest)
            .OrderByDescending(same => same.Item.rid == Worn?.rid)
            .ThenByDescending(same => fighter.WhyNotEquip(same.Item, slot, game.Content).Length == 0)
            .ThenByDescending(same => IsOwn(same.Item))
            .ThenByDescending(same => Outfit.StrengthWith(game, fighter, slot, same.Item)).ToList();
        _copies = listed.ToDictionary(static one => one.Item, static one => one.Count);
        _grid.Show(listed.ConvertAll(static one => one.Item));
        // Lists the remaining stones or artifacts, so that nobody thinks they are lost.
        var others = items.Where(item => !item.IsWorn && !Fits(item) && (slot is 0 or 1 ? item.IsStone : item.IsArtifact));
        _others.Text = string.Join('\n', others.GroupBy(WhyElsewhere, static item => item.item_name)
            .Select(static group => $"In your bag, but {group.Key}: {Phrases.First([.. group.Distinct()], Named)}."));
        if ((listed.Find(one => one.Item.rid == chosen?.rid) ?? listed.FirstOrDefault())?.Item is { } item) OnSelectItem(item);
        else ShowNothing();

        // Nobody has to undress another fighter for what lies in the bag.
        IEnumerable<Stack> Nearest(IEnumerable<Item> equals) => equals.Any(IsNear) ? Stack.Pile(equals.Where(IsNear), item => item.rid == chosen?.rid)
            : [new(equals.MaxBy(item => Outfit.Improves(game, fighter, slot, item))!, 1)];

        bool IsNear(Item item) => IsOwn(item) || item.rid == chosen?.rid;

        bool IsOwn(Item item) => !item.IsWorn || item.itemSelectedByFighterID == fighter.fighter_id;
    }

    string WhyElsewhere(Item item)
    {
        if (item.GetArtifact(game.Content) is not { } artifact) return "the wrong shape";
        return fighter.spiritPoints?.ContainsKey($"{artifact.element}") == true ? "for another kind of skill" : "the wrong element";
    }

    bool Fits(Item item) => fighter.CanEverWear(item, slot, game.Content);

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
        if (item.rid == Worn?.rid)
        {
            window.Ask("UNEQUIP", () => game.Backend.User.RemoveEquipment(fighter.fighter_id, slot), () => Done("UI_EQUIP")).ShowIn(_detail, Refused);
            return;
        }
        var reason = fighter.WhyNotEquip(item, slot, game.Content);
        var forecast = Outfit.Foresee(game, fighter, slot, item);
        if (reason.Length > 0)
            window.With(new VerticalStackPanel { Spacing = 6 }
                .With(game.Ui.Text(reason, TextStyles.Warning).Centered(), game.Ui.Text(DescribeLack(item), TextStyles.Small, TextAlign.Center, DetailWide - 2 * DetailEdge)));
        else window.With(Compare(item));
        var dressed = Outfit.Dress(fighter, slot, item);
        var isUseless = GearWords.IsUseless(game, dressed, slot);
        IReadOnlyList<string> gains = isUseless ? [GearWords.WhyUseless(game, dressed, slot), ""] : [.. GearWords.TellGains(game, fighter, slot, item), FewerBlows.Tell(game, forecast)];
        var isFelt = gains[^1].Length > 0 || Outfit.IsFelt(game, fighter, slot, item);
        window.Ask("EQUIP", () => game.Backend.User.SaveEquipment(new Equipment(slot, fighter.fighter_id, item.rid ?? 0)), () =>
        {
            OwnChoice.Save(game, fighter, slot, item);
            Done("UI_EQUIP");
            OnWorn?.Invoke(item.item_name + Growth.TellPower(isUseless ? 0 : forecast.Power), gains, isFelt && !isUseless);
        }, isUseless ? ButtonRole.Normal : ButtonRole.Primary, isPossible: reason.Length == 0);
        // Worn items can't be sold, so that nobody loses them by mistake.
        if (!item.IsWorn) window.AskToSell(game, item, () =>
        {
            Done("UI_SHOPBUYACCESS");
            game.Popups.ShowNotice("Sell item successfully!");
        });
        window.ShowIn(_detail, Refused);
    }

    /// <summary>Another window of the same player may have changed the bag.</summary>
    void Refused() => ShowItems(_chosen);

    /// <summary>What an item would change immediately, and which item it replaces. Items that only react to events in battle change nothing here.</summary>
    VerticalStackPanel Compare(Item item)
    {
        var forecast = Outfit.Foresee(game, fighter, slot, item);
        var rows = new VerticalStackPanel { Spacing = 6 };
        string[] changes = [string.Join("   ", forecast.Stats), forecast.Use, forecast.Blows, FewerBlows.Tell(game, forecast)];
        foreach (var text in changes.Where(static text => text.Length > 0))
            Add(rows.Widgets.Count == 0 ? $"<color=quiet>{TextMarkup.Plain(fighter.name)}:</color> {text}" : text);
        if (Worn is { } worn)
            Add($"<color=quiet>In place of</color> {worn.item_name}<color=quiet>: {worn.GetArtifact(game.Content)?.description ?? worn.GetSpiritStone(game.Content)?.description}");
        // Two stones that wait for different moments can't be compared by their words.
        var dressed = Outfit.Dress(fighter, slot, item);
        if (forecast.Power != 0 && !GearWords.IsUseless(game, dressed, slot))
            Add(forecast.Power > 0 ? $"<color=good>+{forecast.Power:N0} POWER" : $"<color=bad>{forecast.Power:N0} POWER");
        if (GearWords.WhyUseless(game, dressed, slot) is { Length: > 0 } lack) Add($"<color=bad>{item.item_name} {lack}.");
        // Otherwise nobody would understand why something plainer is better.
        if (Worn?.GetRarity(game.Content) > item.GetRarity(game.Content) && GearWords.WhyUseless(game, fighter, slot) is { Length: > 0 } why)
            Add($"<color=gold>{Worn.item_name} {why}.");
        return rows;

        void Add(string text) => rows.Widgets.Add(game.Ui.Text(text, TextStyles.Body with { Size = 26 }, TextAlign.Center, DetailWide - 2 * DetailEdge));
    }

    /// <summary>Explains how to free spirit points for an artifact.</summary>
    string DescribeLack(Item item) => item.GetArtifact(game.Content) is { } artifact
        ? $"It needs {artifact.point} element points, and {fighter.GetFreeSpiritPoints($"{artifact.element}", game.Content)} are free. Take off another artifact to free up more." : "";

    void Done(string sound)
    {
        game.Sound.PlaySFX(sound);
        Close();
    }

    void Close() => game.Screen.Close(_window);
}
