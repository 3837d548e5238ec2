using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Pve;

// One click opens what was won, and the team puts on all that helps.
public sealed partial class PlayResultController
{
    /// <summary>Seconds from putting on the gear to the next suggestion. What it brings can be read for longer.</summary>
    const float GainTime = 1.8f;

    /// <summary>The number of gains that are told one by one.</summary>
    const int MostTold = 3;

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
    Button GearButton()
    {
        var (boxes, shares) = (Boxes, Outfit.Share(Game, Staying, packs: true));
        var step = boxes.Count > 0 ? new GrowthStep(GrowthKind.Box, $"item/{boxes[0].item_id}", boxes is [{ amount: 1 }] ? "OPEN THE BOX" : "OPEN YOUR BOXES", "Your team puts on all that helps")
            : shares is [(var fighter, [var (slot, item, gain)])]
                ? new(GrowthKind.Outfit, $"item/{item.item_id}", slot == Fighter.CombatItemSlot ? "TAKE INTO BATTLE" : WearOffer.CallFor(item), Outfit.TellOwner(Game, item), gain, fighter, item)
            : new(GrowthKind.Outfit, $"item/{shares[0].Things[0].Item.item_id}", "PUT IT ALL ON", $"{shares.Sum(static share => share.Things.Count)} things for {OfferWords.NamesOf(shares.ConvertAll(static share => share.Fighter))}");
        var button = step.MakeButton(Game, GearUp, widest: StepWide).Centered();
        button.Id = "Gear up";
        return button;
    }

    void GearUp()
    {
        var boxes = Boxes;
        List<string> lines = [], others = [];
        List<Fighter> proud = [];
        var (before, after) = (0, 0);
        Game.Popups.Ask(async () =>
        {
            List<Item> found = [];
            foreach (var box in boxes) found.AddRange(await BoxOpening.Empty(Game, box));
            if (found.Count > 0) lines.Add(string.Join(", ", found.Select(static thing => thing.amount > 1 ? $"{thing.amount:N0} {thing.item_name}" : thing.item_name)));
            var shares = Outfit.Share(Game, Staying, packs: true);
            foreach (var (fighter, things) in shares)
                foreach (var (slot, item, gain) in things)
                {
                    if (proud.Count < MostTold && Outfit.IsFelt(Game, fighter, slot, item))
                    {
                        lines.Add($"<color=gold>{TextMarkup.Plain(fighter.name)}:</color> {gain}");
                        proud.Add(fighter);
                    }
                    else others.Add(item.item_name);
                }
            before = Power.Of(Game, Game.Backend.Teams.GetMembers());
            await Outfit.PutOn(Game, shares);
            after = Power.Of(Game, Game.Backend.Teams.GetMembers());
        }, () =>
        {
            _isDressed = true;
            Game.Sound.PlaySFX(boxes.Count == 0 ? "UI_EQUIP" : "UI_OPENINGDV");
            var sum = after > before ? $"YOUR TEAM: +{after - before:N0} POWER" : boxes.Count > 0 ? "UNPACKED" : "YOUR TEAM IS READY";
            if (others.Count > 0) lines.Add($"<color=quiet>{(proud.Count > 0 ? "Also: " : "")}{string.Join(", ", others)}");
            // Small gains are only told, and nobody cheers for them.
            if (boxes.Count == 0 && proud.Count == 0)
            {
                Game.Popups.ShowNotice([sum, .. lines]);
                GrowOn();
                return;
            }
            foreach (var winner in proud.Distinct()) _winners[_team.FindIndex(one => one.fighter_id == winner.fighter_id)].AnimateJoy();
            RefreshRewards();
            _growth.Widgets.Clear();
            Game.Screen.NextStep = null;
            ShowSign(TeamMiddle, LevelWide, new GainSign(Game, Clock, LevelWide, sum, lines, picture: boxes.Count == 0 ? null : Game.Ui.IconImage("chest/open", 130)));
            Clock.After(_growth, GainTime, GrowOn);
        });
    }
}
