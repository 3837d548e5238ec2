/*
 * Shows the seven slots of one fighter in three groups and lets the player fill or empty each of
 * them. Refresh rebuilds all of it from the session's records, with one tile per slot from Slot. A
 * click on an empty tile opens the choice of items, and a click on a worn item opens its window
 * with UNEQUIP. Both end in Changed, which redraws the panel and then tells its owner.
 */
using Dorvane.Client.Widgets;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>What a fighter wears: two stones, the artifacts of its skills and cards, and the spirit points that those leave.</summary>
public sealed class EquipmentPanel : VerticalStackPanel
{
    const int Slots = 7, Gap = 8, GroupGap = 30, Badge = 52;

    readonly GameHost _game;
    readonly int _fighterId;
    readonly Action _changed;
    readonly TextView _points;
    readonly HorizontalStackPanel _groups = new() { Spacing = GroupGap };

    /// <param name="game">The running game.</param>
    /// <param name="fighter">One of the player's.</param>
    /// <param name="changed">The fighter wears something else, or something has been sold. The session has a new record of it then.</param>
    public EquipmentPanel(GameHost game, Fighter fighter, Action changed)
    {
        (_game, _fighterId, _changed, Spacing) = (game, fighter.fighter_id, changed, 12);
        _points = game.Ui.Text("", TextStyles.Subtitle with { Glyphs = game.Ui.ElementGlyphs });
        this.With(_points, _groups);
        Refresh();
    }

    /// <summary>Each load brings new records.</summary>
    Fighter? Fighter => _game.Session.getFighterById(_fighterId);

    /// <summary>Shows what the session says now.</summary>
    public void Refresh()
    {
        // If the session no longer has the fighter, the groups stay empty, while the line of
        // points keeps its last text.
        _groups.Widgets.Clear();
        if (Fighter is not { } fighter) return;
        _points.Text = GetSpiritPoints(fighter);
        _groups.With(Group("Stones", 0, 2), Group("Skills", Fighter.FirstSkillSlot, 3), Group("Cards", Fighter.FirstCardSlot, 2));

        VerticalStackPanel Group(string name, int first, int count) => new VerticalStackPanel { Spacing = 6 }.With(
            _game.Ui.Text(name, TextStyles.Small), new HorizontalStackPanel { Spacing = Gap }.With([.. Enumerable.Range(first, count).Select(slot => Slot(fighter, slot))]));
    }

    /// <summary>What is free of each element. One that is used up is left out.</summary>
    static string GetSpiritPoints(Fighter fighter)
    {
        // With 5 points of an element and 2 of them free, the line shows 2/5. If nothing is free,
        // or the fighter has no points at all, it says that all are in use.
        var free = (fighter.spiritPoints ?? []).Select(total => (Element: total.Key, Free: fighter.GetFreeSpiritPoints(total.Key), Total: total.Value)).Where(static one => one.Free > 0).ToList();
        return "Spirit points   " + (free.Count == 0 ? "<color=quiet>all in use" : string.Concat(free.Select(static one => $"<sprite name={one.Element}> {one.Free}/{one.Total}  ")));
    }

    Panel Slot(Fighter fighter, int slot)
    {
        var ui = _game.Ui;
        var worn = fighter.equipments?.Find(entry => entry.slot_id == slot);
        // The fighter's entry only refers to the item, so the item itself is looked up in the bag.
        // If it isn't found there, the slot is drawn as empty.
        var item = worn is null ? null : _game.Session.items?.Find(item => item.IsCopy(worn.rid, worn.item_id));
        var skill = fighter.GetSkillOfSlot(slot);
        var place = new Panel();
        if (item is null)
        {
            // Slots without a skill, such as an empty stone socket, show the shape of the socket.
            // The others show the skill or card that an artifact would act on.
            var sign = skill is null ? $"socket/{fighter.GetSocketShape(slot)}" : "skill/" + skill.ID;
            var empty = ui.Tile(new Panel().With(Dimmed(ui.IconImage(sign, 100)), ui.IconImage("ui/plus", 40).Centered().Middle()), () => ClickEquipmentSlot(slot), ItemThumbnail.Size, ItemThumbnail.Size);
            empty.Tooltip = skill is null ? "Nothing in this socket" : $"Nothing on {skill.name}";
            place.Widgets.Add(empty);
        }
        else
        {
            var cell = new ItemThumbnail(_game, _ => ShowItem(item, slot)) { IsWorn = false };
            cell.SetItemData(item);
            // Set once more after the item's data, so that the mark is off whatever that call does
            // to it.
            cell.IsWorn = false;
            place.Widgets.Add(cell);
            if (skill is not null) place.Widgets.Add(ui.IconImage("skill/" + skill.ID, Badge).At(0, -6).FromRight(-6));
        }
        // The first widget is the tile or the item's cell, because the skill's badge is added
        // after it.
        place.Widgets[0].Id = $"Slot {slot}";
        return place;
    }

    static Widget Dimmed(Widget sign)
    {
        sign.Opacity = .35f;
        return sign.Centered().Middle();
    }

    void ClickEquipmentSlot(int slot)
    {
        _game.Sound.PlaySFX("UI_SELECT");
        // The fighter is looked up at the time of the click, because the record from which the
        // tile was drawn may have been replaced since.
        if (Fighter is { } fighter) new SelectItemPanelController(_game, fighter, slot, Changed).Open();
    }

    void ShowItem(Item item, int slot) => new ItemWindow(_game, item).Ask("UNEQUIP", () => _game.Backend.User.RemoveEquipment(_fighterId, slot), () =>
    {
        _game.Sound.PlaySFX("UI_EQUIP");
        Changed();
    }).Open(Refresh);

    /// <summary>
    /// The panel is redrawn first, so it is already up to date when the owner reacts.
    /// </summary>
    void Changed()
    {
        Refresh();
        _changed();
    }
}
