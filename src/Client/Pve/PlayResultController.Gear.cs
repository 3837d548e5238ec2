using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Pve;

// The button that opens the boxes won and puts the best gear on the team.
public sealed partial class PlayResultController
{
    /// <summary>The plates end above a line for what went into the bag.</summary>
    const int PlateGap = 8, PlateEnd = 1022, MostKept = 6;

    /// <summary>The size of the button that gives the best item to another fighter, and the place of its line.</summary>
    const int GiveHigh = 56, OwnerTop = 364, OwnerHigh = GiveHigh + 20;

    /// <summary>The number of items pictured on the button.</summary>
    const int MostPictured = 4;

    /// <summary>The seconds after a fighter has got its gear, before the next one gets some.</summary>
    const float Turn = .7f;

    /// <summary>Whether the team has already put on its new gear. This screen offers no more after that.</summary>
    bool _isDressed;

    /// <summary>The team, with what it wears now.</summary>
    List<Fighter> Members => [.. _team.Select(fighter => Game.Session.getFighterById(fighter.fighter_id)).OfType<Fighter>()];

    /// <summary>Whether this victory has brought a box, or something that makes the team stronger. In the first district, that can also be what an earlier one has left in the bag.</summary>
    bool HasWonGear
    {
        get
        {
            if (_isDressed) return false;
            if (FindBox() is not null) return true;
            var isOfUse = TeamDressing.LeavesRest(Game) || GearSearch.BestUse(Game, Members, [.. Won.Select(static item => item.item_id)]) is not null;
            return isOfUse && Dress([]).Shares.Count > 0;
        }
    }

    /// <summary>The box that is shown for all that are opened: if possible, one that this victory has brought.</summary>
    string PictureOf(List<Item> boxes) => $"item/{(boxes.Find(IsWon) ?? boxes[0]).item_id}";

    /// <summary>All boxes in the bag, not only those of this victory.</summary>
    List<Item> Boxes => (Game.Session.items ?? []).FindAll(static item => item is { IsBox: true, amount: > 0 });

    /// <summary>What this victory has brought, apart from what is in its boxes.</summary>
    IEnumerable<Item> Won => (_report.Rewards?.items ?? []).Concat(_levelGift);

    bool IsWon(Item thing) => Won.Any(won => won.item_id == thing.item_id);

    TeamDressing Dress(List<Item> found) => new(Game, Members, [.. found.Concat(Won).Select(static thing => thing.item_id)]);

    /// <summary>The button that opens all boxes and puts the best gear on the team.</summary>
    Way WayToGear()
    {
        const string id = "Gear up";
        var (boxes, shares) = (Boxes, Dress([]).Shares);
        if (boxes.Count > 0)
            return new(id, boxes.Exists(IsWon) ? "" : "FROM YOUR BAG", boxes is [{ amount: 1 }] ? "OPEN THE BOX" : "OPEN YOUR BOXES", GearUp, () => Game.Ui.IconImage(PictureOf(boxes), PictureSize));
        List<Item> things = [.. shares.SelectMany(static share => share.Things).Select(static thing => thing.Item)];
        var call = things is not [var only] ? "PUT IT ALL ON" : only.IsCombatItem ? $"PACK {only.item_name.ToUpperInvariant()}" : WearOffer.CallFor(only);
        var size = things.Count == 1 ? PictureSize : PictureSize * 2 / 3;
        return new(id, $"FOR {OfferWords.NamesOf([.. shares.Select(static share => share.Fighter)]).ToUpperInvariant()}", call, GearUp,
            () => new HorizontalStackPanel().With([.. things.Take(MostPictured).Select(thing => Game.Ui.IconImage($"item/{thing.item_id}", size))]));
    }

    void GearUp()
    {
        ShowRewards();
        var boxes = Boxes;
        List<Item> found = [];
        Game.Popups.Ask(async () =>
        {
            foreach (var box in boxes) found.AddRange(await BoxOpening.Empty(Game, box));
        }, () => HandOut(found, boxes));
    }

    /// <summary>Puts on the best gear, and then shows it. So nothing is lost if the player leaves in between.</summary>
    /// <param name="found">What was in the boxes.</param>
    void HandOut(List<Item> found, List<Item> boxes)
    {
        var dressing = Dress(found);
        // If the boxes held nothing to wear, gear that was in the bag before can still be offered.
        _isDressed = found.Count == 0 || dressing.Shares.Count > 0;
        foreach (var view in _winners.Views) view.KeepsLook = true;
        var putOn = dressing.PutOn();
        // Makes room for the handout.
        _buttons.Visible = _praise.Visible = _clever.Visible = _news.Visible = _isSignReplaceable = false;
        _sign.Widgets.Clear();
        _sign.At(0, 0).Sized(Winners.Middle * 2, SignEnd);
        _winners.WordsEnd = StarsEnd;
        var kept = FindKept(dressing, found);
        if (found.Count == 0) ShowHandout(dressing, putOn, kept);
        else new Unveiling(Game, boxes is [var only] ? only.item_name : "Your boxes", PictureOf(boxes), found)
        {
            // Experienced players see a shorter animation if the boxes held nothing to wear.
            IsPlain = dressing.Shares.Count == 0 && Novelty.Routine.IsOpen(Game),
        }.Open(() =>
        {
            BoxPoster?.TellContent(found);
            Collect(kept.FindAll(Balance.Holds));
            ShowHandout(dressing, putOn, kept);
        });
    }

    /// <summary>The found items without those that were put on.</summary>
    List<Item> FindKept(TeamDressing dressing, List<Item> found)
    {
        var worn = dressing.Shares.SelectMany(static share => share.Things).CountBy(static thing => thing.Item.item_id).ToDictionary();
        return [.. found.Select(thing => Unveiling.Thing(Game, thing.item_id, (thing.amount ?? 1) - worn.GetValueOrDefault(thing.item_id))).Where(static thing => thing.amount > 0)];
    }

    /// <summary>Lets money fly from the middle of the screen, where it was shown, to its balance.</summary>
    void Collect(List<Item> money) => _balances.Collect(money.Select(static thing => (thing, new Rectangle(Canvas.Width / 2, Canvas.Height / 2, 0, 0))));

    /// <summary>Lets the gear fly to the fighters one after the other, and then shows the next step.</summary>
    void ShowHandout(TeamDressing dressing, Task putOn, List<Item> kept)
    {
        var plates = LayPlates(dressing);
        if (dressing.Wanted is not null) _winners.WordsEnd = OwnerTop + OwnerHigh;
        if (plates.Count > 0)
            foreach (var (slot, view) in _winners.Views.Index()) _winners.Walk(view, MiddleOf(slot) - Winners.Size / 2, plates.Values.First().Top);
        foreach (var plate in plates.Values) plate.Visible = false;
        List<(Item, FighterView)> things = [.. dressing.Shares.SelectMany(share => share.Things.Select(thing => (thing.Item, ViewOf(share.Fighter))))];
        // An empty handout would end before it is added, and then cover the buttons.
        if (things.Count == 0)
        {
            End();
            return;
        }
        var handout = new Handout(Game, Clock, new(Winners.Middle, SignEnd), things, Present, End);
        Root.Widgets.Add(handout);
        Game.Screen.NextStep = handout;
        // The items are shown in place of the stars.
        _stars.Visible = false;

        void End() => Game.Popups.Ask(() => putOn, Show, EndFailed);

        float Present(FighterView view)
        {
            view.KeepsLook = false;
            plates[view].Appear(Clock);
            return Turn;
        }

        void Show()
        {
            foreach (var plate in plates.Values) plate.Visible = true;
            ShowGear(dressing, kept);
            EndHandout();
        }
    }

    /// <summary>If the server has refused, the large button offers the gear again.</summary>
    void EndFailed()
    {
        _isDressed = false;
        _sign.Widgets.Clear();
        EndHandout();
    }

    void EndHandout()
    {
        foreach (var view in _winners.Views) view.KeepsLook = false;
        _buttons.Visible = _stars.Visible = true;
        GoOn();
    }

    FighterView ViewOf(Fighter fighter) => _winners.Views[_team.FindIndex(one => one.fighter_id == fighter.fighter_id)];

    /// <summary>The middle of a fighter, with enough room for its plate.</summary>
    int MiddleOf(int slot) => Winners.Middle + (int)(((_team.Count - 1) / 2f - slot) * (GearPlate.Wide + PlateGap));

    /// <summary>Adds a plate with the new gear at each fighter's feet. All have the height of the highest.</summary>
    Dictionary<FighterView, GearPlate> LayPlates(TeamDressing dressing)
    {
        var plates = dressing.Shares.ToDictionary(share => ViewOf(share.Fighter), share => new GearPlate(Game, share.Fighter, share.Things));
        var high = plates.Values.Select(static plate => plate.Measure(Canvas.Bounds.Size).Y).DefaultIfEmpty().Max();
        _sign.Widgets.Clear();
        foreach (var (view, plate) in plates)
            _sign.Widgets.Add(plate.Sized(GearPlate.Wide, high).At(MiddleOf(_winners.Views.IndexOf(view)) - GearPlate.Wide / 2, PlateEnd - high));
        return plates;
    }

    /// <summary>Adds a line for what went into the bag, and one to give the best item to another fighter.</summary>
    /// <param name="kept">The items that went into the bag.</param>
    void ShowGear(TeamDressing dressing, List<Item> kept)
    {
        var ui = Game.Ui;
        if (TellKept(dressing, kept) is { Length: > 0 } told) _sign.Widgets.Add(ui.Text(told, TextStyles.Small with { Outline = 1 }).Centered().FromBottom());
        if (dressing.Wanted is { } wanted) _sign.Widgets.Add(TellOwner(dressing, wanted, () =>
        {
            LayPlates(dressing);
            ShowGear(dressing, kept);
        }).At(0, OwnerTop).Centered());
    }

    /// <summary>"In the bag, nobody gains: Metal Knuckle", for all that could have been put on.</summary>
    string TellKept(TeamDressing dressing, List<Item> kept)
    {
        var worn = dressing.Shares.SelectMany(static share => share.Things).Select(static thing => thing.Item.item_id);
        var gear = kept.Concat(Won.ExceptBy(worn, static thing => thing.item_id)).DistinctBy(static thing => thing.item_id)
            .Where(static thing => thing.IsArtifact || thing.IsStone).ToLookup(thing => GearSearch.BestUse(Game, Members, [thing.item_id], onlyBest: false) is not null);
        return string.Join("     ", new[] { Tell("In the bag for later", gear[true]), Tell("In the bag, nobody gains", gear[false]) }.Where(static line => line.Length > 0));

        static string Tell(string where, IEnumerable<Item> things) =>
            things.Select(ItemWords.Count).ToList() is { Count: > 0 } names ? $"<color=quiet>{where}:</color> {Phrases.First(names, MostKept)}" : "";
    }

    /// <summary>Says which fighter has got the best item, with buttons that give it to another one.</summary>
    Panel TellOwner(TeamDressing dressing, Item wanted, Action given)
    {
        var ui = Game.Ui;
        var row = new HorizontalStackPanel { Spacing = Gap }.With(ui.IconImage($"item/{wanted.item_id}", GiveHigh).Middle(),
            ui.Text($"<color=gold>{TextMarkup.Plain(dressing.Takers[dressing.Taker].Fighter.name)}</color> has {FighterWords.The(wanted.item_name)}", TextStyles.Subtitle).Middle());
        foreach (var (index, (other, _, _, gain)) in dressing.Takers.Index().Where(one => one.Index != dressing.Taker))
        {
            var give = ui.Button($"GIVE IT TO {FighterWords.InCapitals(other)}", () => GiveTo(index), ButtonRole.Quiet, height: GiveHigh);
            (give.Id, give.Tooltip) = ($"Give to {other.name}", $"{other.name}: +{gain:N0} POWER");
            row.Widgets.Add(give.Middle());
        }
        return ui.Panel(ui.Frames.Strip, 10).With(row);

        void GiveTo(int taker) => Game.Popups.Ask(() => dressing.GiveTo(taker), () =>
        {
            OwnChoice.Save(Game, dressing.Takers[taker].Fighter, dressing.Takers[taker].Slot, wanted);
            Game.Sound.PlaySFX("UI_EQUIP");
            ViewOf(dressing.Takers[taker].Fighter).AnimateJoy();
            given();
            GoOn();
        });
    }
}
