using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Battle.Live;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Myra.Graphics2D;

namespace Dorvane.Client.Lobby;

// The ways into a fight, on the right.
public sealed partial class LobbyController
{
    const string Arena = "Arena_V2", Dungeon = "Dungeon";

    const int ModeWidth = 620, ModesTop = 112, ModesHigh = 836, ModesGap = 14, ModesRight = 28, GoalHigh = 68, GoalSteps = 16, NextHigh = 112, NextEdge = 14, MostFaces = 3;

    /// <summary>The other modes are cards in two columns. Their places never change, so that players don't click on the wrong one by habit.</summary>
    const int Columns = 2, CardGap = 10, CardWide = (ModeWidth - CardGap * (Columns - 1)) / Columns, CardHigh = 114, FaceSize = 88, CardWords = FaceSize + 20;

    /// <param name="Name">The name on the button, and the title of the explanation.</param>
    /// <param name="Text">Below the name on the button.</param>
    /// <param name="Face">The figure on the button.</param>
    sealed record Mode(string Scene, string Name, string Text, Color Color, string About, FigureLook Face);

    static readonly Mode Adventure = new("SelectStage", "Adventure", "Fight through the districts", Palette.Orange,
        "Progress through the story, Advance into the enemy territory and reveal the dark secret of Veltharn.",
        FigureLooks.ForMonster("ENE002_BossTs"));

    /// <summary>Shown on the poster when no stage of the story is left.</summary>
    static readonly FigureLook[] Champions = [FigureLooks.ForMonster("ENE003"), Adventure.Face, FigureLooks.ForMonster("ENE005")];

    static readonly Mode Quick = new("Play", "Quick fight", "", Palette.Indigo, "", FigureLooks.ForMonster("ENE002"));

    static readonly Mode[] OtherModes =
    [
        Quick,
        new(Arena, "Arena", "Head to head", Palette.Red,
            "A head-to-head match up against other fight clubs to find who comes out on top.",
            FigureLooks.ForFighter(8, 8)),
        new(Dungeon, "Dungeon", "Event stages", Palette.Indigo,
            "The challenge for the one who dares. Featuring event and special stage.",
            FigureLooks.ForMonster("ENE003_Madam")),
        new("Fraction War", "Fraction War", "Alliances", Palette.Teal,
            "Fight along side with your comrade for the glory of your alliance.",
            FigureLooks.ForFighter(7, 7)),
    ];

    VerticalStackPanel? _modes;
    (int Normal, int Hard) _won;

    /// <summary>The adventure takes all the room that the other modes leave.</summary>
    static int PosterHigh { get; } = ModesHigh - GoalHigh - 2 * ModesGap - (OtherModes.Length + Columns - 1) / Columns * (CardHigh + CardGap) + CardGap;

    void BuildModes()
    {
        Root.Widgets.Remove(_modes);
        _won = Won;
        _modes = new VerticalStackPanel { Spacing = ModesGap, Top = ModesTop }.FromRight(ModesRight).With(Poster(), GoalButton());
        var cards = new VerticalStackPanel { Spacing = CardGap };
        foreach (var modes in OtherModes.Chunk(Columns))
        {
            var row = new HorizontalStackPanel { Spacing = CardGap };
            foreach (var mode in modes) row.Widgets.Add(Game.Scenes.Has(mode.Scene) ? Card(mode) : ClosedCard(mode));
            cards.Widgets.Add(row);
        }
        _modes.Widgets.Add(cards);
        Root.Widgets.Add(_modes);
        ShowNextStep();
    }

    /// <summary>The poster of the adventure leads to the map, and the button on it to the next fight.</summary>
    Panel Poster()
    {
        var ui = Game.Ui;
        var name = ui.Text(Adventure.Name.ToUpperInvariant(), TextStyles.BigButton with { Size = 84 }).At(26, 0).FromBottom(NextHigh + NextEdge + 14);
        return new Panel().With(
            ModeButton(Adventure, new Panel().With(Picture.View(Game.Pictures).At(5, 0).FromBottom(14), name), () => Go(Adventure.Scene)).Sized(ModeWidth, PosterHigh),
            About(Adventure).At(0, 14).FromRight(14),
            _next = NextAdventure());
    }

    /// <summary>
    /// The next battle that can be won, even if it is only for stars.
    /// If everything is won with all stars, this button leads to the goal of the evening, or to the map, too.
    /// </summary>
    Button NextAdventure()
    {
        var ui = Game.Ui;
        var (title, name, go) = FindNextAdventure();
        var words = ui.Text($"<size=24>{title}</size>\n{name}", TextStyles.Button with { Size = 44, Color = Palette.Ink, Outline = 0 }).Middle();
        var button = ui.Button(new Panel().With(words, ui.IconImage("ui/go", 52).FromRight().Middle()), go)
            .Sized(ModeWidth - 2 * NextEdge, NextHigh).FromRight(NextEdge).FromBottom(NextEdge + 8);
        (button.Id, button.Padding, button.TransformOrigin) = (StoryMap.NextTitle, new Thickness(20, 0, 14, 8), new(.5f, .5f));
        button.Content.HorizontalAlignment = HorizontalAlignment.Stretch;
        ui.Paint(button, Palette.Gold);
        return button;
    }

    (string Title, string Name, Action Go) FindNextAdventure()
    {
        if (Challenge.Of(Game) is { } next) return (TitleOf(next), next.Name, () => Take(next));
        if (Legends.Ways(Game) is [var way, ..]) return (way.Call, way.Name, () => Go(way.Prepare()));
        return ("PLAY AGAIN", District.All[StoryMap.StartOf(Game).Area].AreaName, () => Go("SelectStage"));
    }

    string TitleOf(Challenge next)
    {
        // A stage that is already won is only ahead for its stars.
        if (next.Stage is { } stage)
            return StoryMap.IsWon(Game.Session, stage) ? StoryMap.TellMissingStars(Game).ToUpperInvariant()
                : stage.difficulty == StagePlace.Hard && EventPrize.OfHardStreets(Game) is { } friend ? $"{Phrases.Count(friend.total_sub_task - friend.completed_sub_tasks, "more victory", "more victories")} for {EventPrize.Tell(friend)}".ToUpperInvariant()
                : next.Title;
        return EventPrize.Of(Game, next.Battle.Stage) is { } prize ? prize.description.TrimEnd('.').ToUpperInvariant() : next.Title;
    }

    /// <summary>How far the next district is, or after the story the legends that the player has. Once they are all there, it is the next of what is left to win.</summary>
    Button GoalButton()
    {
        const int face = GoalHigh - 16, left = GoalHigh + 6, right = 22;
        var (ui, content, goal) = (Game.Ui, new Panel(), Goal.Of(Game));
        var hasAll = goal is null && Legends.AreAll(Game);
        if (hasAll && Legends.Ways(Game) is [var way, ..])
            content.With(
                new FaceView(Game, FighterLooks.Of(Legends.Of(Game).MinBy(static one => one.Fighter!.level).Fighter!), GoalHigh - 20).At(14, 0).Middle(),
                ui.Text($"{way.Name.ToUpperInvariant()}{(way.Prize is null ? "" : "  <color=white>FOR A LEGEND")}", TextStyles.SmallButton with { Color = Palette.Gold }).At(left, 6),
                ui.Text($"{way.Done} / {way.Steps}", TextStyles.SmallButton).At(0, 6).FromRight(right),
                new StepBar(ui, GoalSteps * way.Done / way.Steps, GoalSteps, ModeWidth - left - right).At(left, 0).FromBottom(9));
        else if (goal is null)
        {
            var faces = new HorizontalStackPanel { Spacing = 6 }.FromRight(10).Middle();
            foreach (var (kind, fighter) in Legends.Of(Game)) faces.Widgets.Add(Legends.Picture(Game, kind, fighter, face));
            content.With(ui.Text(hasAll ? "ALL WON" : "LEGENDS", TextStyles.SmallButton with { Color = Palette.Gold }).At(right, 0).Middle(), faces);
        }
        else
            content.With(
                new FaceView(Game, goal.Boss, GoalHigh - 20).At(14, 0).Middle(),
                ui.Text($"{goal.Name.ToUpperInvariant()}  <size=24><color=white>{Win(goal)}", TextStyles.SmallButton with { Color = Palette.Gold }).At(left, 6),
                ui.Text(goal.Left, TextStyles.SmallButton).At(0, 6).FromRight(right),
                new StepBar(ui, goal.Done, goal.Steps, ModeWidth - left - right).At(left, 0).FromBottom(9));
        var button = ui.Tile(content, () =>
        {
            if (goal is null) LegendsWindow.Open(Game, Go);
            else Go(Adventure.Scene);
        }, ModeWidth, GoalHigh);
        (button.Id, button.Padding, button.Tooltip) = ("Goal", default, goal is null ? Legends.Aim : $"{goal.Name} {goal.Text}. {Win(goal)}".TrimEnd());
        return button;

        static string Win(Goal goal) => goal.Prize.Length == 0 ? "" : $"Win {goal.Prize}";
    }

    /// <summary>The modes beside the adventure are quieter than it.</summary>
    Panel Card(Mode mode)
    {
        const float depth = .42f;
        var (name, isOpen) = (mode.Name.ToUpperInvariant(), Novelty.OtherModes.IsOpen(Game));
        var words = Game.Ui.Text(isOpen ? $"{name}\n<size=24>{Tell(mode)}" : name, TextStyles.SmallButton, wraps: CardWide - CardWords - 8);
        var content = new Panel().With(Game.Ui.Panel(Game.Ui.Frames.Inset, 6).With(new FaceView(Game, mode.Face, FaceSize - 12)).At(10, 0).Middle(), words.At(CardWords, 0).Middle());
        var button = ModeButton(mode, content, mode == Quick ? () => QuickBattle.Open(Game) : () => Go(mode.Scene)).Sized(CardWide, CardHigh);
        Game.Ui.Paint(button, Color.Lerp(mode.Color, Palette.Ink, depth));
        if (mode != Quick) return new Panel().With(button, About(mode).At(0, 4).FromRight(4));
        content.Widgets.Add(QuickPrice().At(0, 4).FromRight(10));
        return new Panel().With(button);
    }

    /// <summary>The price of a quick fight is on its button, because the fight begins at once.</summary>
    TextView QuickPrice()
    {
        var cost = QuickBattle.GetStage(Game)?.stageEnegyCost ?? 0;
        var color = Game.Session.userStatus?.current_energy >= cost ? "white" : "bad";
        return Game.Ui.Text($"<sprite=energy><color={color}>{cost}", TextStyles.SmallButton with { Glyphs = Game.Ui.IconGlyphs });
    }

    /// <summary>A mode that isn't available yet. Its padlock shakes when it is clicked.</summary>
    Panel ClosedCard(Mode mode)
    {
        var padlock = Game.Ui.IconImage("ui/lock", 34).FromRight(72).Middle();
        padlock.TransformOrigin = new(.5f, .5f);
        var words = Game.Ui.Text($"{mode.Name.ToUpperInvariant()}\n<size=24>Coming soon", TextStyles.SmallButton).At(22, 0).Middle();
        var button = ModeButton(mode, new Panel { Opacity = .5f }.With(words, padlock), () =>
        {
            Game.Popups.ShowWarnError($"{mode.Name} is coming soon!!");
            Clock.Animate(padlock, .4f, t => padlock.Rotation = 18 * (1 - t) * MathF.Sin(t * 5 * MathF.PI), Ease.Linear);
        }).Sized(CardWide, CardHigh);
        button.Background = null;
        return new Panel { Background = Game.Ui.Frames.DenseStrip }.With(button, About(mode).At(0, 4).FromRight(4));
    }

    string Tell(Mode mode)
    {
        if (mode == Quick) return StagePlace.Find(QuickBattle.Stage)!.Name;
        return mode.Scene == Dungeon && FindRarestPrize() is { } prize ? $"<color=gold>Win {EventPrize.Tell(prize)}" : mode.Text;
    }

    /// <summary>The quest with the rarest fighter that an event brings. The event on the large button doesn't count.</summary>
    Quest? FindRarestPrize()
    {
        var next = Challenge.Of(Game)?.Battle.Stage;
        return StreetEvent.Unbeaten(Game).Where(battle => battle.Stage != next).Select(battle => EventPrize.Of(Game, battle.Stage))
            .Where(static prize => prize?.fighter_rarity is not null).MaxBy(static prize => prize!.fighter_rarity);
    }

    Button ModeButton(Mode mode, Panel content, Action open)
    {
        var button = Game.Ui.Button(content, open);
        // Buttons centre their content.
        (content.HorizontalAlignment, content.VerticalAlignment) = (HorizontalAlignment.Stretch, VerticalAlignment.Stretch);
        (button.Id, button.Padding, button.Tooltip) = (mode.Name.ToUpperInvariant(), default, mode == Quick ? "Begins at once" : null);
        Game.Ui.Paint(button, mode.Color);
        return button;
    }

    /// <summary>The button that explains a mode. It is pale, because players seldom need it.</summary>
    Button About(Mode mode)
    {
        var about = Game.Ui.IconButton("ui/info", "About " + mode.Name.ToUpperInvariant(), () =>
        {
            if (mode.Scene == Arena) OpenArenaDetails(mode);
            else Game.Popups.OpenDefaultPopup(mode.Name, mode.About);
        }, width: 52);
        (about.Background, about.Content.Opacity) = (null, .6f);
        return about;
    }

    /// <summary>Explains the arena, and offers to enter an access code or a friend's address.</summary>
    void OpenArenaDetails(Mode mode)
    {
        const int width = 960;
        var ui = Game.Ui;
        var buttons = new HorizontalStackPanel { Spacing = 24 }.Centered().With(
            ui.Button("OK", () => Game.Screen.CloseTop(), ButtonRole.Primary, 240, 84),
            ui.Button("ACCESS CODE", () =>
            {
                Game.Screen.CloseTop();
                Game.Popups.OpenInputPopup(new(mode.Name, "Access code", "ENTER") { About = "Been invited? Enter the password." }, CheckPassword);
            }, ButtonRole.Quiet, 300, 84),
            ui.Button("FRIENDLY MATCH", () =>
            {
                Game.Screen.CloseTop();
                FriendlyMatch.Offer(Game);
            }, ButtonRole.Quiet, 340, 84));
        Game.Screen.Open(ui.Window(mode.Name, width, ui.Text(mode.About, TextStyles.Body, TextAlign.Center, width), buttons));
    }

    ModePicture Picture => new(EnemiesAhead ?? Champions, Color.Lerp(Adventure.Color, Palette.Ink, .42f), ModeWidth - 10, PosterHigh);

    /// <summary>The enemies at the end of the next stage, with their boss in the middle. Null if no stage is left.</summary>
    FigureLook[]? EnemiesAhead
    {
        get
        {
            if (Challenge.Of(Game)?.Stage is not { } next || StageLibrary.Create(next.stageId) is not { } stage) return null;
            var master = Cast.Introduce(stage, Cast.MasterOf(stage));
            // Animals would hide the people.
            List<FigureLook> faces = [.. new Cast(stage, 1).LastWave.Where(look => look.IsPerson && look.Name != master.Name).DistinctBy(static look => look.Name).Take(MostFaces - 1)];
            faces.Insert((faces.Count + 1) / 2, master);
            return [.. faces];
        }
    }
}
