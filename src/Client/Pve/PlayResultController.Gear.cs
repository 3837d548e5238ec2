using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Pve;

// One click opens what was won, and the team puts on all that helps.
public sealed partial class PlayResultController
{
    /// <summary>The number of gains that are told one by one.</summary>
    const int MostTold = 3;

    /// <summary>The number of things that are seen on the button.</summary>
    const int MostPictured = 4;

    /// <summary>The team has put on all that helps. Whatever is left to choose after that is no matter of a victory.</summary>
    bool _isDressed;

    /// <summary>Those who stay in the team, with what they wear now.</summary>
    List<Fighter> Staying => Game.Talents.Staying([.. _team.Select(fighter => Game.Session.getFighterById(fighter.fighter_id)).OfType<Fighter>()]);

    /// <summary>Whether this victory has brought a box, or something that makes the team stronger.</summary>
    bool HasWonGear => !_isDressed && (FindBox() is not null
        || Outfit.BestUse(Game, Staying, [.. (_report.Rewards?.items ?? []).Concat(_gift).Select(static item => item.item_id)]) is not null);

    /// <summary>Also those that were there before.</summary>
    List<Item> Boxes => (Game.Session.items ?? []).FindAll(static item => item is { IsBox: true, amount: > 0 });

    /// <summary>Opens all boxes, and lets everybody put on what helps.</summary>
    Way WayToGear()
    {
        const string id = "Gear up";
        var (boxes, shares) = (Boxes, Outfit.Share(Game, Staying, packs: true));
        if (boxes.Count > 0) return new(id, "YOUR TEAM PUTS ON ALL THAT HELPS", boxes is [{ amount: 1 }] ? "OPEN THE BOX" : "OPEN YOUR BOXES", GearUp, () => Game.Ui.IconImage($"item/{boxes[0].item_id}", PictureSize));
        List<Item> things = [.. shares.SelectMany(static share => share.Things).Select(static thing => thing.Item)];
        return new(id, $"FOR {OfferWords.NamesOf(shares.ConvertAll(static share => share.Fighter)).ToUpperInvariant()}",
            things is not [var only] ? "PUT IT ALL ON" : only.IsCombatItem ? "TAKE INTO BATTLE" : WearOffer.CallFor(only), GearUp,
            () => new HorizontalStackPanel().With([.. things.Take(MostPictured).Select(thing => Game.Ui.IconImage($"item/{thing.item_id}", things.Count == 1 ? PictureSize : PictureSize * 2 / 3))]));
    }

    void GearUp()
    {
        var boxes = Boxes;
        List<string> gains = [], others = [];
        List<(Item Thing, FighterView? Taker)> things = [];
        var (before, after) = (0, 0);
        Game.Popups.Ask(async () =>
        {
            List<Item> found = [];
            foreach (var box in boxes) found.AddRange(await BoxOpening.Empty(Game, box));
            var shares = Outfit.Share(Game, Staying, packs: true);
            foreach (var (fighter, worn) in shares)
                foreach (var (slot, item, gain) in worn)
                {
                    things.Add((item, _winners[_team.FindIndex(one => one.fighter_id == fighter.fighter_id)]));
                    if (gains.Count < MostTold && Outfit.IsFelt(Game, fighter, slot, item)) gains.Add($"<color=gold>{TextMarkup.Plain(fighter.name)}:</color> {gain}");
                    else others.Add(item.item_name);
                }
            foreach (var thing in found)
            {
                // The others have just been given away.
                thing.amount -= things.Count(one => one.Thing.item_id == thing.item_id);
                if (thing.amount < 1) continue;
                things.Add((thing, null));
                others.Add(thing.amount > 1 ? $"{thing.amount:N0} {thing.item_name}" : thing.item_name);
            }
            before = Power.Of(Game, Game.Backend.Teams.GetMembers());
            await Outfit.PutOn(Game, shares);
            after = Power.Of(Game, Game.Backend.Teams.GetMembers());
        }, () =>
        {
            _isDressed = true;
            // Nothing else is of interest now, and what was there has been read.
            _buttons.Visible = _praise.Visible = _clever.Visible = false;
            _sign.Widgets.Clear();
            var handout = new Handout(Game, Clock, new(TeamMiddle, SignEnd), things, boxes.Count > 0, _balances, () =>
            {
                if (others.Count > 0) gains.Add($"<color=quiet>{(gains.Count > 0 ? "Also: " : "")}{string.Join(", ", others)}");
                var title = after > before ? $"YOUR TEAM: +{after - before:N0} POWER" : boxes.Count > 0 ? "UNPACKED" : "YOUR TEAM IS READY";
                // The things themselves were only seen for a moment.
                ShowSign(TeamMiddle, LevelWide, new GainSign(Game, Clock, LevelWide, title, gains) { Stays = true });
                _buttons.Visible = true;
                GoOn();
            });
            Root.Widgets.Add(handout);
            Game.Screen.NextStep = handout;
        });
    }
}
