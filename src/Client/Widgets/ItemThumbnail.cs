using Dorvane.Rules.Records;

namespace Dorvane.Client.Widgets;

/// <summary>An item in a list, with its rarity and its amount or level. Without an item it is an empty cell that can't be clicked.</summary>
public sealed class ItemThumbnail : Button
{
    public const int Size = 148;
    const int Picture = 96;

    static readonly Dictionary<Item.ItemSkillType, string> SkillIcons = new()
    {
        [Item.ItemSkillType.ATTACK] = "stat/ATTACK",
        [Item.ItemSkillType.HEAL] = "stat/HEAL",
        [Item.ItemSkillType.CASTBUFF] = "ui/up",
        [Item.ItemSkillType.CASTDEBUFF] = "ui/down",
    };

    readonly GameHost _game;
    readonly Ui _ui;
    readonly IconView _picture, _element, _skill, _stars;
    readonly TextView _amount, _copies;
    readonly Widget _worn, _better, _ring;
    readonly CallSign _call;

    /// <param name="press">Called with the clicked item. Without it, the cell can't be clicked.</param>
    public ItemThumbnail(GameHost game, Action<Item>? press = null) : base(null)
    {
        (_game, _ui) = (game, game.Ui);
        var ui = _ui;
        _picture = new IconView(ui, Picture).At(0, 20).Centered();
        (_element, _skill) = (new IconView(ui, 36).At(10, Size - 46), new IconView(ui, 36).At(Size - 46, Size - 46));
        _amount = ui.Text("", TextStyles.Number with { Size = 28 }).FromRight(14).FromBottom(6);
        _copies = ui.Text("", TextStyles.Number with { Size = 28 }).Centered().FromBottom(6);
        _worn = ui.IconImage("ui/fighters", 42).At(6, 6);
        _stars = ui.IconImage("ui/star", 25).At(9, 9);
        _ring = ui.Panel(ui.Frames.PaleRing).Sized(Size, Size);
        _better = GrowthSign.Make(ui).At(0, 8).FromRight(8);
        _better.Tooltip = "Makes somebody stronger.";
        _call = new CallSign(ui).At(0, 8).FromRight(8);
        Content = new Panel().Sized(Size, Size).With(_picture, _ring, _element, _skill, _stars, _amount, _copies, _worn, _better, _call);
        this.Sized(Size, Size);
        if (press is not null) ui.Listen(this, () => press(Item!));
        _ring.Visible = false;
        SetItemData(null);
    }

    public Item? Item { get; private set; }

    public bool IsChosen { set => _ring.Visible = value; }

    /// <summary>For an item that can't be used now, but can still be looked at.</summary>
    public bool IsDimmed { set => Opacity = value ? .4f : 1; }

    /// <summary>Whether a fighter wears it.</summary>
    public bool IsWorn { set => _worn.Visible = value; }

    /// <summary>Whether one of the player's fighters would be stronger with it.</summary>
    public bool IsBetter
    {
        get => _better.Visible;
        set => _better.Visible = value;
    }

    /// <summary>How many equal things it stands for, each with an entry of its own in the bag.</summary>
    public int Copies { set => _copies.Text = value > 1 ? $"x{value}" : ""; }

    /// <summary>A red label such as "NEW". Hidden when empty.</summary>
    public string Call { set => _call.Text = value; }

    public void SetItemData(Item? item)
    {
        if (item is null)
        {
            Show("", "");
            DisabledBackground = _ui.Frames.Hollow;
            return;
        }
        // Clothes can't be worn, so they look like the other goods.
        var isGraded = item.IsArtifact || item.IsStone;
        Show("item/" + item.item_id, item.IsClothes ? $"<size=24>lv.</size>{item.level ?? 1}" : isGraded ? "" : $"x{item.amount}",
            isGraded ? item.GetRarity(_game.Content) : null);
        (Item, Enabled, Id, Tooltip, IsWorn) = (item, true, $"Item {item.rid ?? item.item_id}", item.item_name, item.IsWorn);
        if (item.GetArtifact(_game.Content) is { } artifact)
            (_element.Icon, _skill.Icon) = ("element/" + artifact.element, SkillIcons.GetValueOrDefault(artifact.type, ""));
        if (item.IsClothes) (_element.Icon, Tooltip) = ($"item/{Item.Qel}", $"{item.item_name}: to upgrade and sell");
        // Some things to wear have a namesake that is used up in a single battle.
        if (item.IsCombatItem) (_element.Icon, Tooltip) = ("ui/arena", $"{item.item_name}: lasts one battle");
        else if (item.IsArtifact || item.IsStone) Tooltip = $"{item.item_name}: {ItemWindow.TellEffect(_game, item)}";
        _stars.Count = item.IsClothes ? Math.Clamp(item.rarity ?? 0, 0, 5) : 0;
    }

    /// <summary>Shows something that isn't an item and can't be clicked, such as money or experience.</summary>
    /// <param name="rarity">From 1 to 5, or null.</param>
    public void Show(string icon, string amount, int? rarity = null)
    {
        (Item, Enabled, Id, Tooltip, IsWorn, IsBetter, Call, Copies) = (null, false, null, null, false, false, "", 1);
        (_picture.Icon, _element.Icon, _skill.Icon, _stars.Count, _amount.Text) = (icon, "", "", 0, amount);
        if (rarity is not null) Rarities.Paint(_ui, this, rarity);
        else (Background, OverBackground, PressedBackground, DisabledBackground) = (_ui.Frames.Card, _ui.Frames.OverCard, _ui.Frames.Card, _ui.Frames.Card);
    }
}
