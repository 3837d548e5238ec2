/*
 * Shows the street events as a row of cards, and lets the player enter the open ones. Prepare
 * fetches the portraits before Start lays out the heading, the status bar and the cards, which
 * move down if there is a defeat to report. Card reads an event's state once and hands the same
 * isOpen to its click handler, so look and click agree for as long as the card exists. Update only
 * moves the backdrop.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Myra.Graphics2D;

namespace Dorvane.Client.Dungeon;

/// <summary>The events: battles apart from the story. Some are unlocked by the player's progress, others by the operators.</summary>
public sealed class DungeonController(GameHost game) : PlaceScene(game, new(130, 112, 190))
{
    /// <summary>
    /// A card is its picture plus a padding of 14 on either side, hence the 28.
    /// </summary>
    const int CardWide = StreetEvent.PictureWide + 28, CardHigh = 820, PictureHigh = StreetEvent.PictureHigh, PrizeHigh = 96, CardsTop = 180, DefeatTop = 104, Gap = 14;
    const float Drift = .35f;

    protected override string Place => "Stage/STG001 The Streets/BG TheStreet 2";

    /// <summary>
    /// The portraits load alongside the place itself, and one failure fails the whole task. Only
    /// the base part reports progress.
    /// </summary>
    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(
        [base.Prepare(progress), .. StreetEvent.All.Select(one => one.PreparePortrait(Game))]);

    public override void Start()
    {
        var defeat = DefeatLine.Of(Game);
        var top = defeat is null ? CardsTop : DefeatTop + defeat.Measure(Canvas.Bounds.Size).Y + Gap;
        var cards = new HorizontalStackPanel { Spacing = 28 }.At(0, top).Centered();
        // Null when no event is left unbeaten.
        var next = StreetEvent.Unbeaten(Game).FirstOrDefault()?.Stage;
        foreach (var one in StreetEvent.All)
        {
            // The cards shrink when they start lower: on a canvas 1080 high, a top of 300 leaves
            // 766 instead of 820.
            var card = Card(one, Math.Min(CardHigh, Canvas.Height - Gap - top));
            Game.Ui.Choose(card, one.Stage == next);
            cards.Widgets.Add(card);
        }
        Root.With(Game.Ui.Heading(GoBack, Game.Ui.Text("Dungeon", TextStyles.Title)), new UserStatusBar(Game), cards);
        if (defeat is null) return;
        Root.Widgets.Add(defeat.At(0, DefeatTop).Centered());
        Game.Screen.NextStep = defeat.Next;
    }

    public override void Update(float seconds)
    {
        Backdrop.Camera.TargetX += Drift * seconds;
        base.Update(seconds);
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    /// <param name="high">If this is less than <see cref="CardHigh"/>, the lower end of the picture is cut off.</param>
    Button Card(StreetEvent one, int high)
    {
        var ui = Game.Ui;
        var isOpen = one.IsOpen(Game);
        // The picture alone absorbs a lower card: at 766 its panel loses 54, while the image keeps
        // its full height and is clipped. A closed event's portrait is tinted dark.
        var picture = new Panel { Height = PictureHigh - CardHigh + high, ClipToBounds = true }.With(ui.Image(one.Portrait(Game), StreetEvent.PictureWide, PictureHigh, isOpen ? null : new Color(70, 58, 104)));
        if (!isOpen) picture.Widgets.Add(ui.IconImage("ui/lock", 130).Centered().Middle());
        // This can be null; the best result and the price row are then left out, and the rest of
        // the card still appears.
        var stage = new Encounter(one.Stage).GetStage(Game);
        if (isOpen && stage is not null && BattleReport.TellBest(Game, stage, one.Stage) is { Length: > 0 } best)
            picture.Widgets.Add(ui.Panel(ui.Frames.Strip, 8).FromBottom(8).Centered().With(ui.Text(best, TextStyles.Body with { Color = Palette.Gold })));
        var words = new VerticalStackPanel { Spacing = 12, Padding = new Thickness(14, 0) }.With(
            ui.Text(one.Name, TextStyles.Title), ui.Text(isOpen ? one.Text : one.Closed, isOpen ? TextStyles.Body : TextStyles.Warning, wraps: CardWide - 60));
        if (!isOpen && one.Gate.Length > 0) words.Widgets.Add(ui.Text($"On the map: {one.Gate}", TextStyles.Body));
        var content = new Panel().With(new VerticalStackPanel { Spacing = 14 }.With(picture, words));
        // Raised by 64 to stay above the row with stars and price, which sits at the bottom of the
        // same panel.
        if (EventPrize.Find(Game, one.Stage) is { } prize)
            content.Widgets.Add(new Panel { Background = ui.Frames.Inset, Padding = new Thickness(14, 0) }.Sized(CardWide - 28, PrizeHigh).FromBottom(64)
                .With(EventPrize.Sign(Game, prize, CardWide - 150).Middle()));
        // Without a userStatus the comparison with the cost is false, as it is with too little
        // energy.
        if (isOpen && stage is { stageEnegyCost: var cost })
            content.Widgets.Add(new Panel { Padding = new Thickness(14, 0), HorizontalAlignment = HorizontalAlignment.Stretch }.FromBottom(4).With(
                new StarRow(ui, 46, Game.Backend.Stages.GetStageResultRate(one.Stage)).Middle(),
                ui.Price("energy", cost, Game.Session.userStatus?.current_energy >= cost).FromRight().Middle()));
        var card = ui.Tile(content, () => OnClick(one, isOpen), CardWide, high);
        (card.Id, card.Padding) = (one.Name, new Thickness(14));
        return card;
    }

    /// <summary>
    /// A closed card still takes clicks, to tell the player why it is closed.
    /// </summary>
    void OnClick(StreetEvent one, bool isOpen)
    {
        if (isOpen) one.Visit(Game);
        else Game.Popups.ShowWarnError(one.Closed);
    }
}
