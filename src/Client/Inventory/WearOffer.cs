using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Roster;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Offers to put on an item that the player has just received. Its wearer then steps forward, and shows what it brings.</summary>
public sealed class WearOffer : UnveilingOffer
{
    const int ButtonWidth = 460, ButtonHigh = 110, FighterHigh = 640, FighterEnd = 200, SignWide = 900, SignEnd = 130, MostGains = 4;

    readonly GameHost _game;
    readonly Fighter _fighter;
    readonly Item _item;
    readonly IReadOnlyList<Gain> _gains;

    WearOffer(GameHost game, Fighter fighter, int slot, Item item)
    {
        (_game, _fighter, _item) = (game, fighter, item);
        _gains = [.. Outfit.Foresee(game, fighter, slot, item).Raised.Take(MostGains)];
        var gain = Outfit.TellGains(game, fighter, slot, item)[0];
        var words = game.Ui.Text($"<color=gold>{TextMarkup.Plain(fighter.name)}</color> with {item.item_name}: {gain}", TextStyles.Subtitle with { Outline = 3, Glyphs = game.Ui.BuffGlyphs }, TextAlign.Center, 1500);
        var button = game.Ui.Button("PUT IT ON", () => game.Popups.Ask(() => game.Backend.User.SaveEquipment(new Equipment(slot, fighter.fighter_id, item.rid ?? 0)), Celebrate),
            ButtonRole.Primary, ButtonWidth, ButtonHigh).Centered().FromBottom();
        this.With(words.Centered().FromBottom(ButtonHigh + Gap), button);
        _ = game.Films.Prepare([FighterLooks.Of(fighter)], FigurePose.Cheer, FigurePose.Taunt);
    }

    /// <summary>An offer for the team member who gains most from one of these items. Null if they help none.</summary>
    public static WearOffer? Make(GameHost game, IEnumerable<Item> things) =>
        Outfit.BestUse(game, game.Backend.Teams.GetMembers(), [.. things.Select(static thing => thing.item_id)]) is var (fighter, slot, item) ? new(game, fighter, slot, item) : null;

    void Celebrate()
    {
        _game.Sound.PlaySFX("UI_EQUIP");
        _game.Sound.PlaySFX("GAME_CHEER", .3f);
        Widgets.Clear();
        var wearer = new FighterView(_game, _fighter, FighterHigh) { Rest = FigurePose.Cheer }.Centered().FromBottom(FighterEnd);
        var sign = new GainSign(_game, _game.Clock, SignWide, $"{TextMarkup.Plain(_fighter.name)} put it on", _gains.Count > 0 ? [] : [ItemWindow.TellEffect(_game, _item)], _gains) { Stays = true };
        this.With(wearer, sign.FromBottom(SignEnd));
        wearer.AnimateJoy();
        Taken();
    }
}
