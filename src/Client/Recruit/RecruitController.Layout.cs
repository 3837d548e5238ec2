using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Roster;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Recruit;

public sealed partial class RecruitController
{
    const int Top = 130, High = 922, ListWide = 556, ListFrame = 90, TabsHigh = 98, Columns = 3, OddsWide = 700, OddsPadding = 32, OddsInside = OddsWide - 2 * OddsPadding;
    const int MasterHeight = 520, MasterStep = 304, MasterFloor = 880, StageWide = 600, OrWide = 90, StageMiddle = 28 + ListWide + (Canvas.Width - 56 - ListWide - OddsWide) / 2;

    /// <summary>The silhouette of the fighter to be recruited.</summary>
    static readonly FigureLook Nobody = FigureLooks.ForFighter((int)Fighter.Class.Acrobat, 92);

    /// <summary>Silhouettes for masters who haven't been chosen yet.</summary>
    static readonly FigureLook[] Unknown = [FigureLooks.ForFighter((int)Fighter.Class.Duelist, 90), FigureLooks.ForFighter((int)Fighter.Class.Bodyguard, 91)];

    readonly Panel _stage = new(), _odds = new();
    CellGrid<Fighter, FighterThumbnail> _cards = null!;
    UserStatusBar _balances = null!;

    /// <summary>Lets in whoever joins for the recruits so far. Null if nobody waits.</summary>
    Button? _meet;

    /// <summary>All masters, or only those with whom a recruit is paid in QEL. Null if the price is always the same.</summary>
    Tabs? _kinds;

    void Build()
    {
        var ui = Game.Ui;
        // A small roster leaves more of the background visible.
        var rows = (_masters.Candidates.Count + Columns - 1) / Columns;
        var frame = ListFrame + (_masters.HasChoice ? TabsHigh : 0);
        var listHigh = Math.Clamp(rows * (FighterThumbnail.High + CellGrid.Gap), FighterThumbnail.High, High - frame);
        _cards = new(Game, ListWide - 36, listHigh, MakeCard, (cell, fighter) =>
        {
            cell.SetData(fighter);
            cell.UpdateSelectFighter(_masters.SlotOf(fighter));
            cell.IsMercenary = _masters.HasChoice && Masters.IsMercenary(fighter);
            cell.Opacity = fighter.CanCoach() ? 1 : .45f;
        }, empty: "You have no fighters yet.");
        var list = new VerticalStackPanel { Spacing = 14 }.With(
            new Panel { Width = ListWide - 36 }.With(ui.Text("CHOOSE TWO MASTERS", TextStyles.SmallButton), Legend().FromRight()), _cards);
        if (_masters.HasChoice) list.Widgets.Insert(1, _kinds = new(Game, [new("ALL"), new("MERCENARIES", "currency/1")], _ => Show()));
        _odds.Background = ui.Frames.Panel;
        _odds.Padding = new Thickness(OddsPadding);
        var about = _scout is null ? "Two masters train a new fighter.   " : "";
        Root.With(
            ui.Heading(GoBack, ui.Text("Recruit", TextStyles.Title), ui.Text($"{about}<color=gold>{Following.Tell(Game)}", TextStyles.Small)),
            _balances = new(Game),
            _stage,
            ui.Panel(padding: 18).At(28, Top).Sized(ListWide, listHigh + frame).With(list),
            _odds.At(0, Top).FromRight(28).Sized(OddsWide, High));
        _meet = Following.MakeButton(Game, StageWide - 2 * OddsPadding, 110);
        if (_meet is not null) Root.Widgets.Add(_meet.At(StageMiddle - StageWide / 2 + OddsPadding, Top + OddsPadding));
    }

    /// <summary>Explains the sign on mercenaries.</summary>
    Widget Legend() => !_masters.HasChoice ? new Panel() : new HorizontalStackPanel { Spacing = 8 }
        .With(Game.Ui.IconImage("currency/1", 30).Middle(), Game.Ui.Text($"with a mercenary: {Coaching.PriceInQel:N0} QEL", TextStyles.Small).Middle());

    FighterThumbnail MakeCard()
    {
        var card = new FighterThumbnail(Game, OnSelectFighter);
        return Game.Ui.Held(card, () => FighterDetail.Of(Game, card.Fighter, []).Open());
    }

    void Show()
    {
        _cards.Show(_kinds?.Selected == 1 ? _masters.Candidates.FindAll(Masters.IsMercenary) : _masters.Candidates);
        _stage.Widgets.Clear();
        for (var slot = 0; slot < _masters.Count; slot++) ShowMaster(slot);
        if (_scout is not null && _meet is null && _masters.Outcome is null) ShowWays();
        ShowOdds();
    }

    /// <summary>Names the masters like the scout beside them, so that both are seen to be ways to a recruit.</summary>
    void ShowWays()
    {
        var ui = Game.Ui;
        _stage.With(
            new VerticalStackPanel { Spacing = 14, Width = StageWide }.At(StageMiddle - StageWide / 2, Top + OddsPadding).With(
                ui.Text("TWO MASTERS", TextStyles.Title).Centered(), ui.Text("train somebody like themselves", TextStyles.Body with { Color = Palette.Gold }).Centered()),
            ui.Text("OR", TextStyles.Title, TextAlign.Center, OrWide).At(Canvas.Width - 28 - OddsWide - OrWide, Top + OddsPadding));
    }

    void ShowMaster(int slot)
    {
        var ui = Game.Ui;
        var middle = StageMiddle + (slot * 2 - 1) * MasterStep / 2;
        var master = _masters[slot];
        if (master is null)
            _stage.Widgets.Add(new FighterView(Game, Unknown[slot], MasterHeight)
            {
                Finish = FigureFinish.Secret,
                IsMirrored = slot == 1,
                Width = MasterStep,
                Opacity = slot == _slot ? 1 : .5f,
            }.At(middle - MasterStep / 2, MasterFloor - MasterHeight));
        // The masters face each other.
        else _stage.Widgets.Add(ui.Spot(new FighterView(Game, master, MasterHeight) { IsMirrored = slot == 1, Width = MasterStep }, () => ClickMaster(slot))
            .At(middle - MasterStep / 2, MasterFloor - MasterHeight));
        var plate = ui.Tile(ui.Text(Describe(slot), TextStyles.SmallButton with { Outline = 0 }, TextAlign.Center).Centered().Middle(),
            () => ClickMaster(slot), MasterStep - 24, 116);
        plate.Id = $"Master{slot + 1}";
        ui.Choose(plate, slot == _slot);
        _stage.Widgets.Add(plate.At(middle - MasterStep / 2 + 12, MasterFloor + 24));
    }

    string Describe(int slot)
    {
        if (_masters[slot] is not { } master) return $"Master {slot + 1}\n<size=24><color=quiet>{(slot == _slot ? "Choose one on the left" : "Still free")}";
        var name = TextMarkup.Plain(master.name);
        return master.generation_id is 0 or -1 ? $"{name}\n<size=24><color=quiet>Mercenary, trains any number"
            : $"{name} #{master.token_id}\n<size=24><color=quiet>Has trained {master.coaching_count}/{master.GetMaxCoachingCountString()} recruits";
    }

    void ShowOdds()
    {
        var ui = Game.Ui;
        var outcome = _masters.Outcome;
        _odds.Widgets.Clear();
        if (outcome is null && _scout is not null)
        {
            OfferScout();
            return;
        }
        var title = new Panel { Width = OddsInside }.With(ui.Text("WHO YOU MAY GET", TextStyles.Title));
        var rows = new VerticalStackPanel { Spacing = 14 }.With(title);
        var button = ui.Button("RECRUIT", ClickCreate, ButtonRole.Primary, OddsInside, 124);
        button.Enabled = false;
        if (outcome is null)
        {
            rows.Widgets.Add(ui.Text("Masters stay with you. Most recruits have the class of one of them, and rare masters can bring rare recruits.",
                TextStyles.Body with { Color = Palette.Muted }, wraps: OddsInside));
            // Far from the large button, which a second click must not hit.
            rows.Widgets.Add(ui.Button("CHOOSE FOR ME", ChooseBest, ButtonRole.Normal, OddsInside / 2, 68));
            var missing = Enumerable.Range(0, _masters.Count).Count(slot => _masters[slot] is null);
            var call = missing > 1 ? "Choose two masters first" : "Choose one more master";
            button.Content = ui.Text($"RECRUIT\n<size=30>{call}", TextStyles.BigButton, TextAlign.Center).Centered().Middle();
            _odds.Widgets.Add(new FighterView(Game, Nobody, 310) { Finish = FigureFinish.Secret }.Centered().FromBottom(296));
        }
        else
        {
            var kind = outcome.generation_id switch { 0 or -1 => "<color=#FF2BE9>NFT</color>", -1000 => "NFT", _ => "Mercenary" };
            var type = ui.Text($"Type <color=white>{kind}</color>   Generation <color=white>{outcome.generation_id}", TextStyles.Small).FromRight().Middle();
            title.Widgets.Add(type);
            rows.Widgets.Add(ui.Text("CLASS", TextStyles.Small));
            foreach (var (who, rate) in outcome.classRate) rows.Widgets.Add(new FighterOutcome(ui, who, rate, OddsInside));
            var mercenaries = ui.Text($"Common masters train any number of recruits, others {Coaching.MostCoached}.", TextStyles.Small);
            rows.With(
                new Panel { Width = OddsInside }.With(ui.Text("RARITY", TextStyles.Small), mercenaries.FromRight()),
                new RarityOdds(ui, outcome.RarityRates, OddsInside));
            if (_scout is null) rows.Widgets.Add(ui.Text("Looking for another class? Send a scout from the MARKET.", TextStyles.Small));
            button.Enabled = _masters.Price is { IsMet: true };
            if (_masters.Price is { IsMet: false } lack)
            {
                var source = PaySource.Of(Game, lack);
                button = source.Amount < lack.Missing && _masters.CanPayInQel ? MercenaryButton(lack) : source.MakeButton(Game, OddsInside, 124);
            }
        }
        if (_scout is not null)
        {
            // Whoever has chosen masters wants them.
            var scout = ScoutButton("SEND A SCOUT FOR A NEW CLASS", TextStyles.SmallButton, 72);
            ui.Paint(scout, ButtonRole.Quiet);
            rows.Widgets.Add(scout);
        }
        _odds.With(rows, Prices().Centered().FromBottom(144), button.FromBottom());
        LeadTo(button, isDear: _masters.Price is { IsMet: true });
    }

    /// <summary>Whoever lacks DV can recruit at once with a mercenary as a master.</summary>
    Button MercenaryButton(Cost lack)
    {
        var words = $"<size=24>{lack.Lack} missing. With a mercenary, it takes {Coaching.PriceInQel:N0} QEL.</size>\nCHOOSE A MERCENARY";
        var button = Game.Ui.Button(Game.Ui.Text(words, TextStyles.Button, TextAlign.Center), () =>
        {
            _masters.ChooseForQel();
            Show();
        }, ButtonRole.Primary).Sized(OddsInside, 124);
        button.Id = "CHOOSE A MERCENARY";
        return button;
    }

    /// <summary>Masters mostly bring somebody like themselves, and the first recruit should be news.</summary>
    void OfferScout()
    {
        var ui = Game.Ui;
        var scout = ScoutButton("SEND A SCOUT", TextStyles.BigButton, 124);
        _odds.With(
            new VerticalStackPanel { Spacing = 14 }.With(
                ui.Text("A SCOUT", TextStyles.Title).Centered(),
                ui.Text("finds a class that your team is missing", TextStyles.Body with { Color = Palette.Gold }).Centered(),
                new RarityOdds(ui, Coaching.Scouted.RarityRates, OddsInside)),
            new FighterView(Game, Nobody, 410) { Finish = FigureFinish.Secret }.Centered().FromBottom(160),
            scout.FromBottom());
        LeadTo(scout, isDear: true);
    }

    /// <summary>Enter presses the large button, or lets in whoever waits. Space never spends what is rare.</summary>
    void LeadTo(Button step, bool isDear)
    {
        if (_meet is not null) Game.Ui.Paint(step, ButtonRole.Normal);
        (Game.Screen.NextStep, Game.Screen.IsStepDear) = _meet is null ? (step, isDear) : (_meet, false);
    }

    /// <summary>Pays for the scout, who brings somebody at once.</summary>
    Button ScoutButton(string words, TextStyle style, int high)
    {
        var (ui, price) = (Game.Ui, Cost.Of(Game, _scout!)!);
        var button = ui.Button(new HorizontalStackPanel { Spacing = 26 }.With(ui.Text(words, style).Middle(), ui.Price(price.Icon, price.Needed, isAffordable: true)),
            SendScout, ButtonRole.Primary).Sized(OddsInside, high);
        (button.Id, button.Tooltip) = (words, Balance.Explain(price.Name));
        return button;
    }

    /// <summary>The price, which is also shown before any master is chosen. It depends on the masters; once they are chosen, only their price is shown.</summary>
    VerticalStackPanel Prices()
    {
        var (withMercenary, without) = (Cost.Qel(Game, Coaching.PriceInQel), Cost.Dv(Game, Coaching.PriceInDv));
        // The other price is left out if the player can't get it anyway.
        if (!_masters.HasChoice) return Only(withMercenary);
        if (_masters.Mercenary is not null) return Only(withMercenary, $"Without a mercenary: <color=gold>{Coaching.PriceInDv} DV");
        if (_masters.Outcome is not null) return Only(without, $"With a mercenary: <color=gold>{Coaching.PriceInQel:N0} QEL");
        return new VerticalStackPanel { Spacing = 12 }.With(
            new HorizontalStackPanel { Spacing = 24 }.Centered().With(Price("With a mercenary", withMercenary), Price("Without", without)),
            Game.Ui.Text("Mercenaries are founders and common fighters.", TextStyles.Small).Centered());

        VerticalStackPanel Only(Cost cost, string why = "") =>
            new VerticalStackPanel { Spacing = 8 }.With(new CostRow(Game, cost).Centered()).With(why.Length > 0 ? [Game.Ui.Text(why, TextStyles.Small).Centered()] : []);

        VerticalStackPanel Price(string when, Cost cost) => new VerticalStackPanel { Spacing = 4 }
            .With(Game.Ui.Text(when, TextStyles.Small).Centered(), new CostRow(Game, cost));
    }
}
