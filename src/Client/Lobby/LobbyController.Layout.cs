using Dorvane.Art.Figures;
using Dorvane.Client.Arena;
using Dorvane.Client.Inventory;
using Dorvane.Client.Market;
using Dorvane.Client.Pve;
using Dorvane.Client.Quests;
using Dorvane.Client.Roster;
using Dorvane.Rules.Stages;
using DV;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Client.Lobby;

public sealed partial class LobbyController
{
    const string Arena = "Arena_V2";

    /// <summary>How far the colours of the other modes are taken back for new players.</summary>
    const float Calmness = .6f;

    const int FighterHeight = 560, FighterStep = 268, ModeWidth = 620, MainHigh = 276, ModeHigh = 118, SlimHigh = 80, GoalHigh = 80, ModesTop = 112, ModesGap = 14, ModesRight = 36,
        NextWidth = 316, NextHigh = 112, NextEdge = 14;

    /// <param name="Name">The name on the button, and the title of the explanation.</param>
    /// <param name="Faces">The figures on the poster.</param>
    sealed record Mode(string Scene, string Name, string Text, Color Color, string About, params FigureLook[] Faces);

    static readonly Mode[] Modes =
    [
        new("SelectStage", "Adventure", "Fight through the districts", Palette.Orange,
            "Progress through the story, Advance into the enemy territory and reveal the dark secret of Veltharn.",
            FigureLooks.ForMonster("ENE003"), FigureLooks.ForMonster("ENE002_BossTs"), FigureLooks.ForMonster("ENE005")),
        new(Arena, "Arena", "Head to head", Palette.Red,
            "A head-to-head match up against other fight clubs to find who comes out on top.",
            FigureLooks.ForFighter(8, 8), FigureLooks.ForFighter(3, 3)),
        new("Dungeon", "Dungeon", "Event stages", Palette.Indigo,
            "The challenge for the one who dares. Featuring event and special stage.",
            FigureLooks.ForMonster("ENE003_Madam"), FigureLooks.ForMonster("ENE002_DEM")),
        new("Fraction War", "Fraction War", "Alliances", Palette.Teal,
            "Fight along side with your comrade for the glory of your alliance.",
            FigureLooks.ForFighter(7, 7), FigureLooks.ForFighter(5, 5)),
    ];

    static readonly Mode Quick = new("Play", "Quick fight", "Warm-up", Palette.Indigo, "", FigureLooks.ForMonster("ENE002"));

    /// <summary>The buttons for other screens in three groups: fighters, items and quests. <c>About</c> is the tooltip.</summary>
    static readonly (string Scene, string Name, string Icon, string About)[][] Places =
    [
        [
            ("TeamSetup", "Team", "ui/team", "Choose who fights and where they stand"),
            ("Fighters", "Fighters", "ui/fighters", "Your fighters, their skills and their gear"),
            ("Gym", "Gym", "milestone/tiger", "Train fighters with GRIT. The number shows how many of your team can level up now"),
            ("Recruit", "Recruit", "ui/recruit", "Two of your fighters train a new one, for QEL"),
            ("FightClub", "Club", "ui/club", "Your team at home"),
        ],
        [
            ("Inventory", "Bag", "ui/bag", "Your items: open, use, wear or sell them"),
            ("Market", "Market", "ui/shop", "Buy fighters, boxes and more"),
            ("Crafting", "Crafting", "ui/craft", "Make and upgrade artifacts and stones"),
        ],
        [("Quest", "Quests", "ui/quest", "Goals for today and this week, with rewards"),
            ("LeaderBoardNew", "Ranking", "ui/trophy", "The best players in every stage")],
    ];

    readonly HorizontalStackPanel _player = new() { Spacing = 16 };
    readonly CountBadge _quests = new(game.Ui), _growing = new(game.Ui), _training = new(game.Ui), _things = new(game.Ui), _frames = new(game.Ui), _recruits = new(game.Ui);

    /// <summary>Suggests what would make the team stronger.</summary>
    readonly Panel _growth = new Panel().At(28, 116);
    GrowthStep? _step;

    /// <summary>The same button, if it is about something won that only has to be opened, or somebody who joins.</summary>
    Button? _prize;

    VerticalStackPanel? _modes;
    (int Normal, int Hard) _won;

    UserStatusBar _balances = null!;
    Button _daily = null!, _gym = null!;

    /// <summary>Null where the server keeps the market closed.</summary>
    Button? _market;

    /// <summary>The button for the next stage, and the one button that pulses for new players.</summary>
    Button? _next, _calling;

    DefeatLine? _defeat;

    void Build()
    {
        Root.Widgets.Add(new TeamStands(Game, Team, FighterHeight, FighterStep, () => Go("TeamSetup", "The team"), OnSelectItem).At(60, 872 - FighterHeight));
        NameTrophies();
        BuildPlaces();
        Root.Widgets.Add(_growth);
        BuildPlayer();
        Root.Widgets.Add(_balances = new(Game));
        BuildModes();
        if ((_defeat = DefeatLine.Of(Game)) is null) return;
        // The message about the defeat includes the same suggestion.
        Root.Widgets.Remove(_growth);
        Root.Widgets.Add(new Panel { Width = Canvas.Width - ModesRight - ModeWidth, Top = 116 }.With(_defeat.At(0, 0).Centered()));
        ShowNextStep();
    }

    /// <summary>Enter takes what has been won before it leads to the next fight. New players see by its pulse which of them comes first.</summary>
    void ShowNextStep()
    {
        if (_calling is not null) _calling.Scale = Vector2.One;
        _calling = IsBeginner && _defeat is null ? _prize ?? _next : null;
        Game.Screen.NextStep = _defeat?.Again ?? _prize ?? _next;
    }

    void BuildPlayer()
    {
        var ui = Game.Ui;
        _daily = ui.IconButton("ui/calendar", "Daily rewards", () => DailyLogin.Open());
        var profile = ui.Spot(new Panel { Background = ui.Frames.Strip, Padding = new Thickness(10, 4, 24, 4) }.With(_player), () => Go("Profile", "Your profile"));
        // Other screens have their back button here. A second click on that must not open the profile.
        (profile.Id, profile.Tooltip, profile.Enabled) = ("Profile", "Your profile and picture frames", false);
        Clock.After(profile, Settling, () => profile.Enabled = true);
        var row = new HorizontalStackPanel { Spacing = 14 }.At(28, 22).With(
            new Panel().With(profile, _frames.At(0, -8).FromRight(-8)), ui.IconButton("ui/settings", "Settings", OpenSettings), _daily);
        if (_news.Count > 0) row.Widgets.Add(ui.IconButton("ui/mail", "News", OpenBanners));
        if (Game.Session.consul is { IS_ELIXIR_TOURNAMENT_ON: true } settings && WebPage.Find(settings.ELIXIR_TOURNAMENT_URL) is { } tournament)
            row.Widgets.Add(ui.IconButton("ui/trophy", "Tournament", () => Game.Popups.OpenPage(tournament)));
        if (Game.Session.userStatus is { exp_boost_amount: > 0 } status)
        {
            var boost = ui.Panel(ui.Frames.Strip, 12).Middle().With(ui.Text($"Exp boost({status.exp_boost_amount})\n{status.exp_boost_percent}%", TextStyles.Small));
            boost.Tooltip = $"{status.exp_boost_percent}% more EXP for you in your next {status.exp_boost_amount} stage victories";
            row.Widgets.Add(boost);
        }
        Root.Widgets.Add(row);
        ShowPlayer();
    }

    void ShowPlayer()
    {
        _player.Widgets.Clear();
        _player.Widgets.Add(PlayerPicture.Own(Game, 80).Middle());
        _player.Widgets.Add(Game.Ui.Text($"{TextMarkup.Plain(PlayerName)}\n<size=24><color=quiet>Level {Game.Session.userStatus?.level}", TextStyles.Subtitle).Middle());
        _quests.Count = QuestController.CountWaiting(Game.Session);
        _growing.Count = (Game.Session.fighters ?? []).Count(fighter => SkillTraining.IsDue(Game, fighter));
        var trainable = _training.Count = LevelPrice.CountPayable(Game, GrowthStep.WorthTraining(Game));
        _things.Count = new NewThings(Game).Waiting;
        // The first time that there is enough for a new fighter.
        _recruits.Count = GrowthStep.CanRecruit(Game) && Game.Settings.GetInt(SavedKeys.RecruitingSeen(Game.Session)) == 0 ? 1 : 0;
        // New frames for the player's picture, which stages have brought.
        _frames.Count = (Game.Session.userFrames ?? []).DistinctBy(static frame => frame.frame_id).Count() - Game.Settings.GetInt(SavedKeys.SeenFrames(Game.Session), 1);
        // For new players, no number competes with the next step.
        if (IsBeginner) _quests.Count = _growing.Count = _frames.Count = _recruits.Count = _training.Count = _things.Count = 0;
        if (Team.Exists(static fighter => fighter is not null)) ShowGrowth(FindStep() is var step && (!IsNewcomer || step is { IsReady: true, Kind: GrowthKind.Box or GrowthKind.Outfit or GrowthKind.Level or GrowthKind.Skill }) ? step : null);
        // Highlighted while a reward can be claimed.
        Game.Ui.Paint(_daily, DailyLogin.IsWaiting && !IsBeginner ? ButtonRole.Primary : ButtonRole.Quiet);
        // The buttons for the first recruit and for the first level are highlighted as well until there is one, but never both, and what has been won comes first.
        var callsForRecruit = _prize is null && !IsBeginner && _market is not null && GrowthStep.CallsForRecruit(Game);
        var isUntrained = _prize is null && !IsBeginner && trainable > 0 && Game.Session.fighters!.TrueForAll(static fighter => fighter.level < 2);
        if (_market is not null) Game.Ui.Paint(_market, callsForRecruit ? ButtonRole.Primary : ButtonRole.Quiet);
        Game.Ui.Paint(_gym, isUntrained && !callsForRecruit ? ButtonRole.Primary : ButtonRole.Quiet);
    }

    /// <summary>Boxes cost nothing and may hold something to wear, so they are opened before anybody is trained.</summary>
    GrowthStep FindStep() => GrowthStep.Of(Game, Team) is var step && step.Kind is GrowthKind.Meet or GrowthKind.Friend or GrowthKind.Gift ? step : GrowthStep.OpenBox(Game) ?? step;

    void ShowGrowth(GrowthStep? step)
    {
        // Keeps the button if nothing has changed, because the player may just be clicking it.
        if (step == _step) return;
        _step = step;
        _growth.Widgets.Clear();
        _prize = null;
        if (step is null)
        {
            ShowNextStep();
            return;
        }
        var isPrize = step.Kind is GrowthKind.Meet or GrowthKind.Friend or GrowthKind.Gift or GrowthKind.Box;
        var button = step.MakeButton(Game, () => step.Take(Game, scene => Game.SceneChanger.LoadScene(scene), ShowStatus), wraps: 270, isPrize ? ButtonRole.Primary : ButtonRole.Quiet);
        _growth.Widgets.Add(button);
        button.TransformOrigin = new(.5f, .5f);
        if (isPrize) _prize = button;
        ShowNextStep();
    }

    void BuildModes()
    {
        Root.Widgets.Remove(_modes);
        _won = Won;
        var column = _modes = new VerticalStackPanel { Spacing = ModesGap, Top = ModesTop }.FromRight(ModesRight);
        // Open modes come first.
        foreach (var mode in Modes.OrderBy(mode => !Game.Scenes.Has(mode.Scene)))
        {
            var isOpen = Game.Scenes.Has(mode.Scene);
            var about = Game.Ui.IconButton("ui/info", "About " + mode.Name.ToUpperInvariant(), () => ClickModeDetails(mode), width: 64)
                .At(0, mode == Modes[0] ? 16 : isOpen ? 28 : 9).FromRight(16);
            var button = ModeButton(mode, isOpen, () => Go(mode.Scene, mode.Name));
            var card = new Panel().With(button, about);
            column.Widgets.Add(card);
            if (mode != Modes[0]) continue;
            var next = NextAdventure();
            card.Widgets.Add(_next = next);
            column.Widgets.Add(GoalButton());
            column.Widgets.Add(QuickFight());
        }
        Root.Widgets.Add(column);
        ShowNextStep();
    }

    /// <summary>
    /// The next battle that can be won, even if it is only for stars. The button is part of the adventure's poster, which leads to the map.
    /// If everything is won with all stars, this button leads to the next goal elsewhere, or to the map, too.
    /// </summary>
    Button NextAdventure()
    {
        var ui = Game.Ui;
        var (area, isHard) = StoryMap.StartOf(Game);
        var next = Challenge.Of(Game, isHard);
        var goal = next is null && Goal.Of(Game) is { Left.Length: > 0 } other ? other : null;
        var (title, name) = goal is not null ? ("NEXT GOAL", goal.Name) : next is not null ? (next.Title, next.Name) : ("PLAY AGAIN", District.All[area].AreaName);
        var words = ui.Text($"<size=24>{title}</size>\n{name}", TextStyles.Button with { Size = 34, Color = Palette.Ink, Outline = 0 }).Middle();
        var button = ui.Button(new Panel().With(words, ui.IconImage("ui/go", 52).FromRight().Middle()), () =>
        {
            if (goal is not null) Go(goal.Scene, "The way");
            else if (next is null) Go("SelectStage", "Adventure");
            else Take(next);
        }).Sized(NextWidth, NextHigh).FromRight(NextEdge).FromBottom(NextEdge + 8);
        (button.Id, button.Content.HorizontalAlignment, button.Padding, button.TransformOrigin) = (StoryMap.NextTitle, HorizontalAlignment.Stretch, new Thickness(20, 0, 14, 8), new(.5f, .5f));
        ui.Paint(button, Palette.Gold);
        return button;
    }

    /// <summary>The next important goal, and the progress toward it. After the story there are several, and a click shows them all.</summary>
    Button GoalButton()
    {
        const int left = GoalHigh + 6, right = 22, aside = 120;
        var (ui, goal, isStoryWon) = (Game.Ui, Goal.Of(Game), Game.Session.userStageIndex >= StagePlace.EndOfStory.Index);
        var content = new Panel().With(
            goal.Picture(Game, GoalHigh - 12).At(6, 0).Middle(), new StepBar(ui, goal.Done, goal.Steps, ModeWidth - left - right - (isStoryWon ? aside : 0)).At(left, 0).FromBottom(12),
            ui.Text($"<color=gold>{goal.Name}</color> {goal.Text}", TextStyles.Small).At(left, 8), ui.Text(goal.Left, TextStyles.SmallButton).At(0, 8).FromRight(right));
        if (isStoryWon) content.Widgets.Add(ui.Text("SEE ALL", TextStyles.SmallButton with { Size = 24, Color = Palette.Gold }).FromRight(right).FromBottom(6));
        var button = ui.Tile(content, () =>
        {
            if (isStoryWon) OpenAimsWindow.Open(Game, scene => Go(scene, "The way"));
            else Go(goal.Scene, "The way");
        }, ModeWidth, GoalHigh);
        (button.Id, button.Padding, button.Tooltip) = ("Goal", default, isStoryWon ? "Everything still to win" : goal.Before?.Text);
        return button;
    }

    Button QuickFight()
    {
        var battle = QuickBattle;
        var cost = battle.GetStage(Game)?.stageEnegyCost ?? 0;
        // Once the stage is won, it is only worth a visit for its stars.
        var won = Game.Backend.Stages.GetStageResultRate(battle.Stage);
        var stars = won > 0 ? StoryMap.TellStarsToWin(StagingController.AllStars - won) : "";
        var button = ModeButton(Quick with { Text = $"{(stars.Length > 0 ? $"<color=gold>{stars}</color>" : Quick.Text)} in {battle.Name}" }, isOpen: true, () => battle.Open(Game));
        ((Panel)button.Content).Widgets.Add(Game.Ui.Price("energy", cost, Game.Session.userStatus?.current_energy >= cost).FromRight(24));
        button.Tooltip = "An easy warm-up fight, just a click away";
        return button;
    }

    void ClickModeDetails(Mode mode)
    {
        if (mode.Scene == Arena) OpenArenaDetails(mode);
        else Game.Popups.OpenDefaultPopup(mode.Name, mode.About);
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

    /// <summary>The button of a mode with its poster. The first one is the largest, because new players should start there. Closed modes are small.</summary>
    Button ModeButton(Mode mode, bool isOpen, Action onClick)
    {
        var ui = Game.Ui;
        var isMain = mode == Modes[0];
        var (width, height) = SizeOfPoster(mode);
        var title = mode.Name.ToUpperInvariant();
        var style = isMain ? TextStyles.BigButton with { Size = 66 } : TextStyles.Button with { Size = isOpen ? 36 : 30 };
        // Players who have won points in the arena see how far the next rank is.
        var text = !isOpen ? "Coming soon" : mode.Scene == Arena && Game.Session.userStatus?.pvp.pvp_score > 0 && Goal.OfArena(Game) is { Left.Length: > 0 } rank
            ? $"{rank.Name} in {rank.Left}" : mode.Text;
        var content = new Panel().With(
            new PictureView(detail => Game.Pictures.Request(NameOfPoster(mode, detail), () => DrawPoster(mode, detail))).Sized(width, height).At(5, 0).FromBottom(14),
            isMain ? ui.Text(title, style).At(width + 8, 62) : ui.Text(isOpen ? $"{title}\n<size=24>{text}" : $"{title}   <size=24>{text}", style).At(width + 22, -5).Middle());
        var padlock = ui.IconImage("ui/lock", isOpen ? 60 : 46).At(0, 12).FromRight(98);
        padlock.TransformOrigin = new(.5f, .5f);
        if (!isOpen) content.Widgets.Add(padlock);
        var button = ui.Button(content, () =>
        {
            onClick();
            if (!isOpen) Clock.Animate(padlock, .4f, t => padlock.Rotation = 18 * (1 - t) * MathF.Sin(t * 5 * MathF.PI), Ease.Linear);
        }).Sized(ModeWidth, isMain ? MainHigh : isOpen ? ModeHigh : SlimHigh);
        (content.HorizontalAlignment, content.VerticalAlignment, button.Padding) = (HorizontalAlignment.Stretch, VerticalAlignment.Stretch, default);
        // For new players, only the adventure has its bright colour. Everything else can be used all the same.
        ui.Paint(button, !isOpen ? Shut(mode.Color) : IsBeginner && !isMain ? Color.Lerp(mode.Color, Palette.Dusk, Calmness) : mode.Color);
        (button.Id, content.Opacity) = (title, isOpen ? 1 : .6f);
        return button;
    }

    (int Width, int Height) SizeOfPoster(Mode mode) => mode == Modes[0] ? (330, MainHigh) : Game.Scenes.Has(mode.Scene) ? (160, ModeHigh - 6) : (112, SlimHigh - 6);

    string NameOfPoster(Mode mode, int detail) => $"mode {mode.Name} {SizeOfPoster(mode).Height * detail}";

    SKBitmap DrawPoster(Mode mode, int detail)
    {
        var (width, height) = SizeOfPoster(mode);
        return ModePicture.Draw(mode.Faces, Color.Lerp(mode.Color, Palette.Ink, .42f), width, height, detail);
    }

    /// <summary>Prepared in advance, because the posters take longer to draw than all icons together.</summary>
    Task PreparePosters(int detail) => Task.WhenAll(Modes.Append(Quick).Select(mode => Game.Pictures.Prepare(NameOfPoster(mode, detail), () => DrawPoster(mode, detail))));

    void BuildPlaces()
    {
        var bar = new HorizontalStackPanel { Spacing = 62, Left = 28 }.FromBottom(14);
        foreach (var group in Places)
        {
            var row = new HorizontalStackPanel { Spacing = 12 };
            foreach (var (scene, name, icon, about) in group)
                if (scene != "Market" || MarketController.IsOpen(Game)) row.Widgets.Add(PlaceButton(scene, name, icon, about));
            bar.Widgets.Add(row);
        }
        Root.Widgets.Add(bar);
    }

    Panel PlaceButton(string scene, string name, string icon, string about)
    {
        var ui = Game.Ui;
        var title = name.ToUpperInvariant();
        var content = new HorizontalStackPanel { Spacing = 12 }.With(ui.IconImage(icon, 42), ui.Text(title, TextStyles.SmallButton).Middle());
        var button = ui.Button(content, () => GoToPlace(scene, name), ButtonRole.Quiet);
        (button.Id, button.Height, button.Padding, button.Tooltip) = (title, 84, new Thickness(27, 2, 27, 10), about);
        if (!Game.Scenes.Has(scene))
        {
            ui.Paint(button, Shut(Palette.Dusk));
            content.Opacity = .6f;
        }
        if (scene == "Gym") _gym = button;
        if (scene == "Market") _market = button;
        var place = new Panel().With(button);
        var badge = scene switch { "Quest" => _quests, "Fighters" => _growing, "Gym" => _training, "Inventory" => _things, "Recruit" => _recruits, _ => null };
        if (badge is not null) place.Widgets.Add(badge.At(0, -12).FromRight(-8));
        return place;
    }

    /// <summary>A darker colour for what isn't open yet.</summary>
    static Color Shut(Color color) => Color.Lerp(color, Palette.Night, .68f);
}
