using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Lobby;
using Dorvane.Client.Pve;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;
using Myra.Graphics2D;
using Myra.Graphics2D.Brushes;
using SkiaSharp;

namespace Dorvane.Client.Dungeon;

/// <summary>The battles apart from the story. Some are unlocked by the player's progress, others by the operators.</summary>
public sealed class DungeonController(GameHost game) : PlaceScene(game, new(130, 112, 190))
{
    const int CardWide = 436, CardHigh = 820, PictureHigh = 404, PrizeHigh = 96, CardsTop = 180, DefeatTop = 104, Gap = 14;
    const float Drift = .35f;

    sealed record Event(string Stage, string Boss, string Text, string Closed, Func<GameHost, bool> IsOpen)
    {
        public string Name { get; } = StagePlace.Find(Stage)!.Name;
        public FigureLook Look { get; } = FigureLooks.ForMonster(Boss).AsLeader();
        /// <summary>The name under which the server checks the access code; empty for an event without one.</summary>
        public string Door { get; init; } = "";
        /// <summary>Under which name the map shows the stage that opens it; empty if none does.</summary>
        public string Gate { get; init; } = "";
        public Encounter Battle => new(Stage) { Name = Name, Area = Name };
    }

    static readonly Event[] Events =
    [
        new("STGDgn_HDM", "ENE001S", "Eight waves of street life. And something howls behind the last one.", "", _ => true),
        new("STGHell_1", "ENE002_DEM", "Eleven waves of the red gang. Nobody knows who'll turn up.", "Complete Stage 1-9 to unlock.",
            Novelty.HardStages.IsOpen) { Gate = StagePlace.Find($"STG001_{StagePlace.StagesBeforeHard}")!.Name },
        new("STG_TNM", "ENE003_Madam", "A series of battles to find the last man standing. The club sends its own team, at level 1.", "This event is not open yet!",
            game => game.Session.consul?.IS_MINI_TOURNAMENT_ENABLE == true),
        new("STG_FSOR", "ENE002_DEM_Ph_3", "Twelve waves for those with the password. David Machina waits at the end.", "This event is not open yet!",
            game => game.Session.consul?.IS_PARTNER_TOURNAMENT_ENABLE == true) { Door = "TOVREK" },
    ];

    protected override string Place => "Stage/STG001 The Streets/BG TheStreet 2";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(
        [base.Prepare(progress), .. Events.Select(one => Game.Pictures.Prepare(PictureOf(one), () => Portrait(one)))]);

    public override void Start()
    {
        var defeat = DefeatLine.Of(Game);
        var top = defeat is null ? CardsTop : DefeatTop + defeat.Measure(Canvas.Bounds.Size).Y + Gap;
        var cards = new HorizontalStackPanel { Spacing = 28 }.At(0, top).Centered();
        var next = Unbeaten(Game).FirstOrDefault()?.Stage;
        foreach (var one in Events)
        {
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

    /// <summary>The look of an event's boss; null for any other stage.</summary>
    public static FigureLook? LookOf(string stage) => Array.Find(Events, one => one.Stage == stage)?.Look;

    /// <summary>The open event with a password that a news item is about, or null.</summary>
    public static Encounter? FindDoor(GameHost game, Banner news) => Array.Find(Events, one => one.Door.Length > 0 && one.IsOpen(game) && IsAbout(news, one))?.Battle;

    static bool IsAbout(Banner news, Event one) => news.title.Contains(one.Name, StringComparison.Ordinal);

    /// <summary>Opens the preparation for an event. If it asks for a password, the player has to know it first.</summary>
    public static void Visit(GameHost game, string stage) => PassDoor(game, stage, () =>
    {
        Array.Find(Events, one => one.Stage == stage)!.Battle.Choose(game);
        game.SceneChanger.LoadScene("StageDetails", over: "Dungeon");
    });

    /// <summary>Lets the player into an event, or any other stage. An event with a password asks for it the first time.</summary>
    public static void PassDoor(GameHost game, string stage, Action enter)
    {
        // The server remembers who has entered the code, also on other devices.
        if (Array.Find(Events, one => one.Stage == stage) is { Door.Length: > 0 } one) TryDoor(game, one, enter);
        else enter();
    }

    /// <summary>The open events that the player hasn't won yet. The one in which the player's own team can't fight comes last.</summary>
    public static IEnumerable<Encounter> Unbeaten(GameHost game) =>
        Open(game).Where(battle => game.Backend.Stages.GetStageResultRate(battle.Stage) == 0).OrderBy(battle => battle.GetStage(game)?.isTournament);

    public static IEnumerable<Encounter> Open(GameHost game) => Events.Where(one => one.IsOpen(game)).Select(static one => one.Battle);

    static string PictureOf(Event one) => $"event {one.Stage}";

    static SKBitmap Portrait(Event one) => FigurePortrait.Bust(one.Look, CardWide - 28, PictureHigh);

    /// <summary>Announces an event: its boss, what it is, and the prize.</summary>
    public static Panel Poster(GameHost game, Encounter battle, int width, int height)
    {
        const int edge = 44;
        var (ui, one) = (game.Ui, Array.Find(Events, one => one.Stage == battle.Stage)!);
        var wide = (CardWide - 28) * height / PictureHigh;
        var words = new VerticalStackPanel { Spacing = 18 }.At(wide + edge, 0).Middle().With(
            ui.Text(one.Name, TextStyles.Headline), ui.Text(one.Text, TextStyles.Body, wraps: width - wide - 2 * edge));
        if (EventPrize.Of(game, one.Stage) is { } prize) words.Widgets.Add(EventPrize.Sign(game, prize, width - wide - 2 * edge - 80));
        return new Panel { Background = new SolidBrush(Palette.Night) }.Sized(width, height).With(ui.Image(game.Pictures.Get(PictureOf(one), () => Portrait(one)), wide, height), words);
    }

    /// <param name="high">If this is less than <see cref="CardHigh"/>, the lower end of the picture is cut off.</param>
    Button Card(Event one, int high)
    {
        var ui = Game.Ui;
        var isOpen = one.IsOpen(Game);
        var picture = new Panel { Height = PictureHigh - CardHigh + high, ClipToBounds = true }.With(ui.Image(Game.Pictures.Get(PictureOf(one), () => Portrait(one)), CardWide - 28, PictureHigh, isOpen ? null : new Color(70, 58, 104)));
        if (!isOpen) picture.Widgets.Add(ui.IconImage("ui/lock", 130).Centered().Middle());
        var stage = new Encounter(one.Stage).GetStage(Game);
        if (isOpen && stage is not null && BattleReport.TellBest(Game, stage, one.Stage) is { Length: > 0 } best)
            picture.Widgets.Add(ui.Panel(ui.Frames.Strip, 8).FromBottom(8).Centered().With(ui.Text(best, TextStyles.Body with { Color = Palette.Gold })));
        var words = new VerticalStackPanel { Spacing = 12, Padding = new Thickness(14, 0) }.With(
            ui.Text(one.Name, TextStyles.Title), ui.Text(isOpen ? one.Text : one.Closed, isOpen ? TextStyles.Body : TextStyles.Warning, wraps: CardWide - 60));
        if (!isOpen && one.Gate.Length > 0) words.Widgets.Add(ui.Text($"On the map: {one.Gate}", TextStyles.Body));
        var content = new Panel().With(new VerticalStackPanel { Spacing = 14 }.With(picture, words));
        if (EventPrize.Find(Game, one.Stage) is { } prize)
            content.Widgets.Add(new Panel { Background = ui.Frames.Inset, Padding = new Thickness(14, 0) }.Sized(CardWide - 28, PrizeHigh).FromBottom(64)
                .With(EventPrize.Sign(Game, prize, CardWide - 150).Middle()));
        if (isOpen && stage is { stageEnegyCost: var cost })
            content.Widgets.Add(new Panel { Padding = new Thickness(14, 0), HorizontalAlignment = HorizontalAlignment.Stretch }.FromBottom(4).With(
                new StarRow(ui, 46, Game.Backend.Stages.GetStageResultRate(one.Stage)).Middle(),
                ui.Price("energy", cost, Game.Session.userStatus?.current_energy >= cost).FromRight().Middle()));
        var card = ui.Tile(content, () => OnClick(one, isOpen), CardWide, high);
        (card.Id, card.Padding) = (one.Name, new Thickness(14));
        return card;
    }

    void OnClick(Event one, bool isOpen)
    {
        if (isOpen) Visit(Game, one.Stage);
        else Game.Popups.ShowWarnError(one.Closed);
    }

    static void TryDoor(GameHost game, Event one, Action enter) => _ = UseCase.Init(game.Scenes.Current?.Left ?? default).withAction(() => game.Popups.Wait(async () =>
    {
        await game.Backend.User.OpenDoor(one.Door, "");
        return one;
    })).withErrorAction(error =>
    {
        // Without an answer, nobody knows whether the door is still closed.
        if (BaseUseCase.IsUnheard(error.errorCode)) game.Popups.ShowWarnError(error.errorMessage);
        else AskForCode(game, one, enter);
    }).withSuccessAction(_ => enter()).excute();

    /// <summary>The doorman asks until he has heard the password once. What the news tell needn't be typed.</summary>
    static void AskForCode(GameHost game, Event one, Action enter)
    {
        var told = NewsPopup.Read(game).Where(banner => IsAbout(banner, one)).Select(NewsPopup.FindPassword).FirstOrDefault("");
        game.Popups.OpenInputPopup(new(one.Name, "Access code", "WHISPER IT")
        {
            About = "\"Tovrek's friends only,\" says the doorman. \"What's the password?\"" + (told.Length > 0 ? "\n<color=gold>It was in the news." : ""),
            Current = told,
        }, code => game.Popups.Ask(() => game.Backend.User.OpenDoor(one.Door, code), enter));
    }
}
