using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Roster;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using DV;
using Myra.Graphics2D;

namespace Dorvane.Client.Inventory;

/// <summary>Offers to put on an item that the player has just received, and lets the player choose who gets it. The wearer then steps forward, and shows what it brings.</summary>
public sealed class WearOffer : UnveilingOffer
{
    const int ButtonWidth = 460, ButtonHigh = 110, WordsEnd = ButtonHigh + Gap, FaceEnd = WordsEnd + 54, Face = 90, FaceEdge = 13, OthersWide = 460;
    const int FighterHigh = 640, FighterEnd = 200, SignWide = 900, SignEnd = 130, MostGains = 4;

    /// <summary>The opacity of somebody who wouldn't get stronger.</summary>
    const float Dim = .45f;

    readonly GameHost _game;
    readonly Item _item;
    readonly TextView _words;
    readonly HorizontalStackPanel _faces = new() { Spacing = 12 };
    Fighter _fighter = null!;
    int _slot;

    /// <param name="fighter">Who gains most.</param>
    /// <param name="slot">Where it helps this fighter most.</param>
    WearOffer(GameHost game, Fighter fighter, int slot, Item item)
    {
        (_game, _item) = (game, item);
        var ui = game.Ui;
        _words = ui.Text("", TextStyles.Subtitle with { Outline = 3, Glyphs = ui.BuffGlyphs }, TextAlign.Center, 1500);
        // As they stand in battle, with the front on the right.
        var team = game.Backend.Teams.GetMembers();
        var wearers = GearSearch.Wearers(game, team, item).Reverse().ToList();
        foreach (var (wearer, best, _, gain) in wearers)
        {
            var face = ui.Tile(new FaceView(game, FighterLooks.Of(wearer), Face) { Opacity = gain > 0 ? 1 : Dim }, () => Choose(wearer, wearer == fighter ? slot : best));
            (face.Id, face.Padding) = ($"Fighter {wearer.fighter_id}", new Thickness(FaceEdge));
            _faces.Widgets.Add(face);
        }
        Choose(fighter, slot);
        UndoesChoice = OwnChoice.Stays(game, fighter, slot);
        var wear = ui.Button(CallFor(item), PutOn, UndoesChoice ? ButtonRole.Normal : ButtonRole.Primary, ButtonWidth, ButtonHigh);
        wear.Id = "Wear";
        // A single face is no choice, and a remark beside it would seem to be about that.
        var isOnly = wearers.Count == 1;
        _faces.Visible = !isOnly;
        var remark = Wearers.TellOthers(game, team, wearers.Select(static one => one.Fighter), item);
        var others = ui.Text(remark, RemarkStyle(ui), isOnly ? TextAlign.Center : TextAlign.Left, OthersWide).Middle();
        // Beside the faces, because the words about the items can reach down to these.
        others = isOnly ? others.Centered() : others.At(Canvas.Width / 2 + _faces.Measure(Canvas.Bounds.Size).X / 2 + Gap, 0);
        this.With(
            new Panel { Height = Face + 2 * FaceEdge }.With(_faces.Centered(), others).FromBottom(FaceEnd),
            _words.Centered().FromBottom(WordsEnd),
            wear.Centered().FromBottom());
    }

    static TextStyle RemarkStyle(Ui ui) => TextStyles.Small with { Color = Palette.Paper, Outline = 1, Glyphs = ui.ElementGlyphs };

    /// <summary>An offer for the team members who can wear the most useful of these items. If nobody gains by them, it says why. Null if nothing can be worn.</summary>
    public static UnveilingOffer? Make(GameHost game, IReadOnlyList<Item> things)
    {
        var team = game.Backend.Teams.GetMembers();
        var ids = things.Select(static thing => thing.item_id).ToList();
        if (GearSearch.BestUse(game, team, ids, onlyBest: false) is not var (fighter, slot, item, _))
        {
            var useless = things.Where(static thing => thing.IsArtifact || thing.IsStone).ToList();
            return useless.Count > 0 ? new UnveilingRemark(game.Ui, TellUse(game, team, useless)) : null;
        }
        return new WearOffer(game, fighter, slot, item);
    }

    /// <summary>What things are good for that nobody in the team needs: somebody else's turn to come, or money.</summary>
    static string TellUse(GameHost game, List<Fighter> team, List<Item> things)
    {
        var rest = things.FindAll(thing => Wearers.TellLater(game, team, thing).Length == 0);
        var later = things.Except(rest).FirstOrDefault();
        var why = later is not null || rest.Count == 1 ? Wearers.WhyNobody(game, team, later ?? rest[0]) : "Your team wouldn't gain by any of them now.";
        var price = rest.Sum(thing => (thing.amount ?? 1) * (game.Session.items?.Find(own => own.item_id == thing.item_id)?.resell_price ?? 0));
        if (price == 0) return why;
        var sale = $"You can sell {(rest.Count > 1 ? "them" : "it")} in the bag for</color> <color=gold>{price:N0} QEL";
        return $"{why}\n<size=28><color=quiet>{(later is null ? sale : $"The rest: {sale}")}";
    }

    /// <summary>The word on a button that gives an item to a fighter.</summary>
    public static string CallFor(Item item) => item.IsHeld ? "TAKE IT" : "PUT IT ON";

    void Choose(Fighter fighter, int slot)
    {
        (_fighter, _slot) = (fighter, slot);
        _words.Text = $"<color=gold>{TextMarkup.Plain(fighter.name)}</color> with {_item.item_name}: {GearWords.TellWearing(_game, fighter, slot, _item)}";
        foreach (var face in _faces.Widgets.OfType<Button>()) _game.Ui.Choose(face, face.Id == $"Fighter {fighter.fighter_id}");
        _ = _game.Films.Prepare([FighterLooks.Of(Outfit.Dress(fighter, slot, _item))], FigurePose.OneFrameIdle, FigurePose.Cheer, FigurePose.Taunt);
    }

    void PutOn()
    {
        var (isFelt, told) = (Outfit.IsFelt(_game, _fighter, _slot, _item), GearWords.TellGain(_game, _fighter, _slot, _item));
        // What the offer has promised comes first.
        var gains = Outfit.Foresee(_game, _fighter, _slot, _item).Raised
            .OrderByDescending(gain => told.StartsWith(gain.Name, StringComparison.Ordinal)).Take(MostGains).ToList();
        _game.Popups.Ask(() => _game.Backend.User.SaveEquipment(new Equipment(_slot, _fighter.fighter_id, _item.rid ?? 0)), () =>
        {
            Favourites.Add(_game, _fighter.fighter_id);
            OwnChoice.Save(_game, _fighter, _slot, _item);
            if (isFelt)
            {
                Celebrate(gains, told);
                return;
            }
            _game.Sound.PlaySFX("UI_EQUIP");
            _game.Screen.CloseTop();
            _game.Popups.ShowNotice($"{Thank()}: {told}");
        });
    }

    string Thank() => $"{TextMarkup.Plain(_fighter.name)} {(_item.IsHeld ? "took it" : "put it on")}";

    /// <param name="told">What the thing does, if no figure shows it.</param>
    void Celebrate(IReadOnlyList<Gain> gains, string told)
    {
        _game.Sound.PlaySFX("UI_EQUIP");
        _game.Sound.PlaySFX("GAME_CHEER", .3f);
        Widgets.Clear();
        var wearer = new FighterView(_game, _game.Session.getFighterById(_fighter.fighter_id) ?? _fighter, FighterHigh) { Rest = FigurePose.Cheer }.Centered().FromBottom(FighterEnd);
        var sign = new GainSign(_game, _game.Clock, SignWide, Thank(), gains.Count > 0 ? [] : [told], gains) { Stays = true };
        this.With(wearer, sign.FromBottom(SignEnd));
        wearer.AnimateJoy();
        Taken();
    }
}
