using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Widgets;

/// <summary>A fighter in a list: portrait, element, class, level and name in a frame of the rarity's colour, with the marks that the screen sets.</summary>
public sealed class FighterThumbnail : Button
{
    public const int Wide = 160, High = 204;
    const int Edge = 8, Portrait = Wide - 2 * Edge, Foot = High - Portrait - 2 * Edge;

    readonly Ui _ui;
    readonly CardView _card;
    readonly TextView _name, _place;
    readonly LevelTag _level;
    readonly IconView _item;
    readonly Widget _lock, _nft, _mercenary, _mark, _pack, _up, _new, _heals, _ring;

    /// <summary>An empty cell for a <see cref="CellGrid{T,TCell}"/>, which fills it with <see cref="SetData"/>.</summary>
    public FighterThumbnail(GameHost game, Action<Fighter> press) : base(null)
    {
        var ui = _ui = game.Ui;
        _card = new CardView(game, Portrait) { ShowsKind = true }.At(Edge, Edge);
        _level = new LevelTag(ui).At(Edge, Edge + Portrait - LevelTag.High);
        _name = ui.Text("", TextStyles.SmallButton with { Size = 24 }).Centered().FromBottom(12);
        _lock = ui.IconImage("ui/lock", 32).At(15, 54);
        _nft = ui.IconImage("ui/nft", 32).At(Wide - 49, 58);
        _mercenary = new Panel { Background = ui.Frames.Disc(Palette.Ink) }.At(Edge + 4, 50).Sized(40, 40).With(ui.IconImage("currency/1", 32).Centered().Middle());
        _place = ui.Text("", TextStyles.Number with { Size = 28 }).Centered().Middle();
        _mark = new Panel { Background = ui.Frames.Disc(Palette.Orange) }.At(Wide - 54, 12).Sized(42, 42).With(_place);
        _item = ui.IconImage("", 48);
        _pack = new Panel { Background = ui.Frames.Disc(Palette.Ink) }.At(Wide - 70, 12).Sized(58, 58).With(_item.Centered().Middle());
        _up = GrowthSign.Make(ui).At(Wide - 54, 12);
        _new = new CallSign(ui, "NEW").At(0, 12).FromRight(12);
        _heals = new Panel { Background = ui.Frames.Disc(Palette.Ink), Tooltip = "Heals others: good in long fights" }.At(Edge + 4, 84).Sized(40, 40)
            .With(ui.IconImage($"buff/{BuffKind.Of(Buff.BuffType.Heal).Glyph}", 32).Centered().Middle());
        _ring = ui.Panel(ui.Frames.PaleRing).Sized(Wide, High);
        Content = new Panel().Sized(Wide, High).With(_card, _name, _level, _lock, _nft, _mercenary, _mark, _pack, _up, _new, _heals, _ring);
        this.Sized(Wide, High);
        ui.Listen(this, () => press(Fighter));
        _mercenary.Visible = _ring.Visible = _pack.Visible = _mark.Visible = _up.Visible = _new.Visible = _heals.Visible = false;
    }

    public FighterThumbnail(GameHost game, Fighter fighter, Action<Fighter> press) : this(game, press) => SetData(fighter);

    public Fighter Fighter { get; private set; } = null!;

    public bool IsChosen { set => _ring.Visible = value; }

    /// <summary>What the fighter takes into battle.</summary>
    public Item? Packed { set => (_pack.Visible, _item.Icon) = (value is not null, $"item/{value?.item_id}"); }

    /// <summary>Marked with QEL, which is what a recruit costs with this master.</summary>
    public bool IsMercenary { set => _mercenary.Visible = value; }

    /// <summary>Whether the fighter can be improved now.</summary>
    public bool CanGrow { set => _up.Visible = value; }

    /// <summary>Whether the fighter has a skill that heals others.</summary>
    public bool Heals { set => _heals.Visible = value; }

    /// <summary>Whether the player hasn't decided about the fighter yet.</summary>
    public bool IsNew { set => _new.Visible = value; }

    public void SetData(Fighter fighter)
    {
        (Fighter, Id, _card.Fighter) = (fighter, "Fighter " + fighter.fighter_id, fighter);
        _level.Level = fighter.level;
        _name.Text = TextMarkup.Plain(fighter.name);
        (_lock.Visible, _nft.Visible) = (fighter.is_locked, fighter.generation_id is 1 or -1000);
        Rarities.Paint(_ui, this, fighter.rarity_id, Foot);
    }

    /// <summary>Shows the fighter's position in the team, counted from 0; -1 for none.</summary>
    public void UpdateSelectFighter(int place)
    {
        _place.Text = (place + 1).ToString();
        IsChosen = _mark.Visible = place >= 0;
        // Moves the arrow below the position, if there is one.
        _up.Top = place >= 0 ? 60 : 12;
    }
}
