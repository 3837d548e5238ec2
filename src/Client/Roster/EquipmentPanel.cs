using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

/// <summary>A fighter's equipment: two spirit stones, the artifacts of its skills and cards, and the spirit points that are left.</summary>
public sealed class EquipmentPanel : Panel
{
    public const int Wide = 1034, High = 4 * CardHigh + 3 * Gap + BestHigh;

    const int Slots = Outfit.Slots, Gap = 12, Edge = 14, CardWide = (Wide - Gap) / 2, CardHigh = ItemThumbnail.Size + 2 * Edge, BestHigh = 72,
        TextLeft = ItemThumbnail.Size + 20, TextWide = CardWide - TextLeft - 2 * Edge;

    /// <summary>The most lines about what a fighter gains from its best gear.</summary>
    const int MostLines = 5;

    /// <summary>The opacity of what can't be used yet.</summary>
    const float Waiting = .6f;

    readonly GameHost _game;
    readonly int _fighterId;
    readonly Action _changed;

    /// <param name="changed">Called when the equipment has changed or an item was sold. The session has a new record of the fighter then.</param>
    public EquipmentPanel(GameHost game, Fighter fighter, Action changed)
    {
        (_game, _fighterId, _changed, Width, Height) = (game, fighter.fighter_id, changed, Wide, High);
        Refresh();
    }

    /// <inheritdoc cref="SelectItemPanelController.OnWorn"/>
    public Action<string, IEnumerable<string>, bool>? OnWorn { get; init; }

    /// <summary>Looked up each time, because every load creates new records.</summary>
    Fighter? Fighter => _game.Session.getFighterById(_fighterId);

    void Refresh()
    {
        Widgets.Clear();
        if (Fighter is not { } fighter) return;
        var best = BestOutfit.Find(_game, fighter);
        for (var slot = 0; slot < Slots; slot++)
        {
            var change = best.Find(change => change.Slot == slot);
            Add(slot, Slot(fighter, slot, change?.Item, isNext: change is not null && change == best[0]));
        }
        Add(Slots, SpiritPoints(fighter));
        if (best.Count > 0) Widgets.Add(_game.Ui.Button("WEAR THE BEST", WearBest, ButtonRole.Primary, 400, BestHigh - Gap).Centered().FromBottom());

        void Add(int place, Widget card) => Widgets.Add(card.At(place % 2 * (CardWide + Gap), place / 2 * (CardHigh + Gap)).Sized(CardWide, CardHigh));
    }

    /// <summary>Opens the window for an item where the fighter wears it, or else where it helps most.</summary>
    public void Offer(Item item)
    {
        if (Fighter is not { } fighter) return;
        var slots = Enumerable.Range(0, Slots).Where(slot => fighter.CanEverWear(item, slot, _game.Content)).ToList();
        if (fighter.equipments?.Find(worn => item.IsCopy(worn.rid, worn.item_id)) is { } worn) Open(worn.slot_id, item);
        else if (slots.Count > 0) Open(slots.MaxBy(slot => (Outfit.IsAtHand(_game, fighter, slot, item), Outfit.Gain(_game, fighter, slot, item), Outfit.WornIn(_game, fighter, slot) is null)), item);
    }

    /// <summary>How many of the spirit points of each element are free. The bars empty as artifacts are put on.</summary>
    Panel SpiritPoints(Fighter fighter)
    {
        const int gap = 14, mostWide = 150, barHigh = 12;
        var ui = _game.Ui;
        var totals = (fighter.spiritPoints ?? []).Where(static total => total.Value > 0).ToList();
        var wide = Math.Min(mostWide, (CardWide - 2 * Edge + gap) / Math.Max(1, totals.Count) - gap);
        var points = new HorizontalStackPanel { Spacing = gap }.Centered();
        foreach (var (element, total) in totals)
        {
            var free = fighter.GetFreeSpiritPoints(element, _game.Content);
            var bar = new Panel { Background = ui.Frames.Groove }.Sized(wide, barHigh);
            if (free > 0) bar.Widgets.Add(new Panel { Background = ui.Frames.Bar(Palette.Gold) }.Sized(Math.Max(barHigh, wide * free / total), barHigh));
            var words = $"<sprite name={element}> {free}";
            if (totals.Count < FighterWords.AllElements) words += $"<size=24><color=quiet> of {total}";
            points.Widgets.Add(new VerticalStackPanel { Spacing = 4, Tooltip = $"{free} of {total} {element} points are free" }.With(
                ui.Text(words, TextStyles.Subtitle with { Glyphs = ui.ElementGlyphs }).Centered(), bar));
        }
        var rows = new VerticalStackPanel { Spacing = 6 }.Centered().Middle().With(
            ui.Text("Element points   <size=24><color=quiet>Artifacts use them up", TextStyles.Body).Centered(), points);
        if (InPocket(fighter) is { } supply)
            rows.Widgets.Add(ui.Text($"{TextMarkup.Plain(fighter.name)} also takes <color=gold>{supply}</color> into the fight.", TextStyles.Small, TextAlign.Center, CardWide - 2 * Edge).Centered());
        var card = ui.Panel(ui.Frames.Inset, Edge).With(rows);
        // Not important until the first artifact is worn.
        if (fighter.equipments is not { Count: > 0 }) card.Opacity = Waiting;
        return card;
    }

    /// <summary>The name of the item that the fighter takes into battle, which has no slot here.</summary>
    static string? InPocket(Fighter fighter)
    {
        var id = fighter.combatItem?.item_id ?? fighter.equipments?.Find(static worn => worn.slot_id == Fighter.CombatItemSlot)?.item_id;
        return id is null ? null : MasterItemData.Find(id.Value)?.item_name;
    }

    /// <param name="better">What WEAR THE BEST would put there.</param>
    /// <param name="isNext">Whether to highlight the slot, because it gains most from the items in the bag.</param>
    Button Slot(Fighter fighter, int slot, Item? better, bool isNext)
    {
        var ui = _game.Ui;
        var item = Outfit.WornIn(_game, fighter, slot);
        var helpful = Outfit.Better(_game, fighter, slot).Count(static item => !item.IsWorn);
        var skill = fighter.GetSkillOfSlot(slot, _game.Content);
        var card = new Panel().With(item is null ? EmptyCell(fighter, slot, skill, helpful > 0) : WornCell(item));
        if (item is not null && skill is not null) card.Widgets.Add(ui.IconImage("skill/" + skill.ID, 52).At(ItemThumbnail.Size - 46, -6));

        var name = item?.GetArtifact(_game.Content)?.name ?? item?.GetSpiritStone(_game.Content)?.name ?? (skill is null ? "Empty socket" : "No artifact");
        var about = item is null ? TellEmpty(better, helpful) : TellWorn(fighter, slot, skill, item, better);
        card.Widgets.Add(new VerticalStackPanel().At(TextLeft, 0).Middle().With(
            ui.Text(skill?.name ?? "Stone", TextStyles.Small with { Color = Palette.Gold }),
            ui.Text(name, TextStyles.Subtitle with { Size = 30, Color = item is null ? Palette.Muted : Palette.Paper }),
            ui.Text(about, TextStyles.Small with { Size = 24 }, wraps: TextWide)));
        if (better is not null) card.Widgets.Add(GrowthSign.Make(ui).At(0, 0).FromRight());
        // The whole card can be clicked, not only the picture.
        var place = ui.Tile(card, () => ClickEquipmentSlot(slot));
        ui.Choose(place, isNext);
        (place.Id, place.Padding) = ($"Slot {slot}", new Thickness(Edge));
        if (item is null && helpful == 0 && better is null) card.Opacity = Waiting;
        return place;
    }

    /// <summary>What could go into an empty slot.</summary>
    /// <param name="helpful">The number of useful items in the bag.</param>
    string TellEmpty(Item? better, int helpful)
    {
        if (better?.IsWorn == true) return $"<color=good>{GearWords.TellOwner(_game, better)} fits";
        if (helpful == 0) return "";
        return $"{(better is null ? "" : "<color=good>")}{helpful} in your bag {(helpful > 1 ? "help" : "helps")}";
    }

    /// <summary>What a worn item does, or why it does nothing, and what would be better.</summary>
    string TellWorn(Fighter fighter, int slot, SkillCore.Skill? skill, Item item, Item? better)
    {
        var useless = GearWords.WhyUseless(_game, fighter, slot) is { Length: > 0 } why ? $"<color=bad>It {why}.</color> " : "";
        if (better is not null)
            return $"{useless}<color=good>{(better.IsWorn ? "Better" : "Better, and in your bag")}: {GearWords.TellOwner(_game, better)}";
        // The player's own choice is only replaced by the player, who should know of better items.
        if (OwnChoice.Stays(_game, fighter, slot) && Outfit.Better(_game, fighter, slot).FirstOrDefault() is { } other)
            return $"{useless}<color=quiet>Your choice. Stronger: {GearWords.TellOwner(_game, other)}";
        return useless.Length > 0 ? useless : ItemWindow.NameSkill(ItemWindow.TellEffect(_game, item), skill);
    }

    Widget WornCell(Item item)
    {
        var cell = new ItemThumbnail(_game);
        cell.SetItemData(item);
        // The card around the cell shows that already, and handles the clicks.
        cell.IsWorn = cell.Enabled = false;
        return cell.At(0, 0);
    }

    Widget EmptyCell(Fighter fighter, int slot, SkillCore.Skill? skill, bool isInviting)
    {
        var ui = _game.Ui;
        var sign = ui.IconImage(skill is null ? $"socket/{fighter.GetSocketShape(slot)}" : "skill/" + skill.ID, 100).Centered().Middle();
        sign.Opacity = .4f;
        var cell = ui.Panel(ui.Frames.Inset, 8).Sized(ItemThumbnail.Size, ItemThumbnail.Size).At(0, 0).With(sign);
        if (isInviting) cell.Widgets.Add(ui.IconImage("ui/plus", 44).Centered().Middle());
        return cell;
    }

    void WearBest()
    {
        if (Fighter is not { } before) return;
        var things = BestOutfit.Find(_game, before);
        List<string> gains = [.. things.Select(thing => $"{thing.Item.item_name}: {GearWords.TellGain(_game, thing.Fighter, thing.Slot, thing.Item)}").Distinct()];
        if (gains.Count > MostLines) gains = [.. gains.Take(MostLines - 1), $"<color=quiet>and {gains.Count - MostLines + 1} more"];
        var isFelt = things.Exists(thing => Outfit.IsFelt(_game, before, thing.Slot, thing.Item));
        _game.Popups.Ask(() => new WornGear(_game).With([new(before, things)]).PutOn(), () =>
        {
            _game.Sound.PlaySFX("UI_EQUIP");
            Changed();
            OnWorn?.Invoke("BEST GEAR ON", gains, isFelt);
        }, Changed);
    }

    void ClickEquipmentSlot(int slot)
    {
        _game.Sound.PlaySFX("UI_SELECT");
        Open(slot);
    }

    /// <summary>Opens the window with all items that fit a slot.</summary>
    /// <param name="item">The item to select there.</param>
    void Open(int slot, Item? item = null)
    {
        if (Fighter is { } fighter) new SelectItemPanelController(_game, fighter, slot, Changed) { OnWorn = OnWorn }.Open(item);
    }

    /// <summary>Also called after a refusal, because the fighter may have other equipment by now, or may be gone.</summary>
    void Changed()
    {
        Refresh();
        _changed();
    }
}
