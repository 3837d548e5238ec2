using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Guidance;

/// <summary>Offers to put on an item that the player has just received, and lets the player choose who gets it. The wearer then steps forward, and shows what it brings.</summary>
public sealed class WearOffer : UnveilingOffer
{
    const int ButtonWidth = 460, ButtonHigh = 110, WordsEnd = ButtonHigh + Gap, FaceEnd = WordsEnd + 96, Face = 90, FaceEdge = 13;
    const int FighterHigh = 560, SignWide = 900, SignEnd = 130, MostGains = 4;

    readonly GameHost _game;
    readonly Item _item;
    readonly TextView _words;
    readonly HorizontalStackPanel _faces = new() { Spacing = 12 };
    GearUse _chosen = null!;

    /// <param name="takers">All who would get stronger.</param>
    WearOffer(GameHost game, Item item, List<GearUse> takers)
    {
        (_game, _item) = (game, item);
        var ui = game.Ui;
        _words = ui.Text("", TextStyles.Subtitle with { Outline = 3, Glyphs = ui.BuffGlyphs }, TextAlign.Center, 1500);
        foreach (var taker in takers)
        {
            var face = ui.Tile(new FaceView(game, FighterLooks.Of(taker.Fighter), Face), () => Choose(taker));
            (face.Id, face.Padding) = ($"Fighter {taker.Fighter.fighter_id}", new Thickness(FaceEdge));
            _faces.Widgets.Add(face);
        }
        Choose(takers.MaxBy(static taker => taker.Gain)!);
        // A single face is no choice.
        _faces.Visible = takers.Count > 1;
        var wear = ui.Button(CallFor(item), PutOn, ButtonRole.Primary, ButtonWidth, ButtonHigh);
        wear.Id = "Wear";
        this.With(_faces.Centered().FromBottom(FaceEnd), _words.Centered().FromBottom(WordsEnd), wear.Centered().FromBottom());
    }

    /// <summary>An offer for the team members who can wear the most useful of these items. If nobody gains by them, it says why. Null if nothing can be worn.</summary>
    public static UnveilingOffer? Make(GameHost game, IReadOnlyList<Item> things)
    {
        var team = game.Backend.Teams.GetMembers();
        if (GearSearch.BestUse(game, team, [.. things.Select(static thing => thing.item_id)], onlyBest: false) is { Item: var best })
        {
            // As they stand in battle, with the front on the right.
            return new WearOffer(game, best, [.. GearSearch.Wearers(game, team, best).Where(static taker => taker.Gain > 0).Reverse()]);
        }
        var useless = things.Where(static thing => thing.IsArtifact || thing.IsStone).ToList();
        return useless.Count > 0 ? new UnveilingRemark(game.Ui, TellUse(game, useless)) : null;
    }

    /// <summary>What things are good for that nobody in the team needs: somebody else's turn to come, or money.</summary>
    static string TellUse(GameHost game, List<Item> things)
    {
        if (things.ConvertAll(thing => Wearers.TellLater(game, thing)).Find(static later => later.Length > 0) is { } later) return later;
        var price = things.Sum(thing => (thing.amount ?? 1) * Item.PriceOfGear(thing.GetRarity(game.Content), thing.IsArtifact));
        var them = things.Count > 1 ? "them" : "it";
        return $"Nobody in your team would gain by {them} now.\n<size=28><color=quiet>You can sell {them} in the bag for</color> <color=gold>{price:N0} QEL";
    }

    /// <summary>The word on a button that gives an item to a fighter.</summary>
    public static string CallFor(Item item) => item.IsHeld ? "TAKE IT" : "PUT IT ON";

    void Choose(GearUse taker)
    {
        _chosen = taker;
        var (fighter, slot, _, _) = taker;
        var worn = Outfit.WornIn(_game, fighter, slot);
        var instead = worn is null ? "" : $"\n<size=30><color=quiet>in place of {worn.item_name}: {ItemWindow.TellEffect(_game, worn).TrimEnd('.')}";
        _words.Text = $"<color=gold>{TextMarkup.Plain(fighter.name)}</color> with {_item.item_name}: {GearWords.TellGain(_game, fighter, slot, _item).TrimEnd('.')}{instead}";
        foreach (var face in _faces.Widgets.OfType<Button>()) _game.Ui.Choose(face, face.Id == $"Fighter {fighter.fighter_id}");
        _ = _game.Films.Prepare([FighterLooks.Of(Outfit.Dress(fighter, slot, _item))], FigurePose.OneFrameIdle, FigurePose.Cheer, FigurePose.Taunt);
    }

    void PutOn()
    {
        var (fighter, slot, _, _) = _chosen;
        var gains = Outfit.Foresee(_game, fighter, slot, _item).Raised.Take(MostGains).ToList();
        IReadOnlyList<string> told = gains.Count > 0 ? [] : [GearWords.TellGain(_game, fighter, slot, _item)];
        _game.Popups.Ask(() => _game.Backend.User.SaveEquipment(new Equipment(slot, fighter.fighter_id, _item.rid ?? 0)), () =>
        {
            Favourites.Add(_game, fighter.fighter_id);
            OwnChoice.Save(_game, fighter, slot, _item);
            Celebrate(fighter, told, gains);
        });
    }

    /// <param name="told">What the thing does, if no figure shows it.</param>
    void Celebrate(Fighter fighter, IReadOnlyList<string> told, IReadOnlyList<Gain> gains)
    {
        _game.Sound.PlaySFX("UI_EQUIP");
        _game.Sound.PlaySFX("GAME_CHEER", .3f);
        Widgets.Clear();
        var title = $"{TextMarkup.Plain(fighter.name)} {(_item.IsHeld ? "took it" : "put it on")}";
        var sign = new GainSign(_game, _game.Clock, SignWide, title, told, gains) { Stays = true }.FromBottom(SignEnd);
        var wearer = new FighterView(_game, _game.Session.getFighterById(fighter.fighter_id) ?? fighter, FighterHigh) { Rest = FigurePose.Cheer }
            .Centered().FromBottom(SignEnd + sign.Measure(Canvas.Bounds.Size).Y);
        this.With(wearer, sign);
        wearer.AnimateJoy();
        Taken();
    }
}
