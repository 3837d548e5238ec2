using Dorvane.Art.Figures;
using Dorvane.Art.Scenery.Rooms;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Myra.Graphics2D;

namespace Dorvane.Client.Lobby;

public sealed partial class LobbyController
{
    const int FighterHeight = 600, FighterStep = 290, TeamBottom = 852;

    /// <summary>The buttons for other screens, at the lower edge. Numbers rise above them, and words even more, because they are as wide as the button.</summary>
    const int PlacesHigh = 78, PlacesBottom = 10, NumberRise = 12, WordsRise = 20;
    const float ShowOffPause = 6;

    static readonly Thickness PlacePadding = new(27, 2, 27, 10);

    /// <summary>The buttons for other screens in three groups: fighters, items and quests. <c>About</c> is the tooltip.</summary>
    static readonly (string Scene, string Name, string Icon, string About)[][] Places =
    [
        [
            ("TeamSetup", "Team", "ui/team", "Choose who fights and where they stand"),
            ("Fighters", "Fighters", "ui/fighters", "Your fighters, their skills and their gear"),
            ("Gym", "Gym", "milestone/tiger", "Train fighters with GRIT. The number shows how many of your team can level up now"),
            ("Recruit", "Recruit", "ui/recruit", "Find somebody new for your club"),
            ("FightClub", "Club", "ui/club", "Your team at home: see their moves, or fight a friend's club"),
        ],
        [
            ("Inventory", "Bag", "ui/bag", "Your items: open, use, wear or sell them"),
            ("Market", "Market", "ui/shop", "Buy fighters, boxes and more"),
            ("Crafting", "Crafting", "ui/craft", "Make and upgrade artifacts and stones"),
        ],
        [("Quest", "Quests", "ui/quest", "Goals for today and this week, with rewards"),
            ("LeaderBoardNew", "Ranking", "ui/trophy", "The best players in every stage, for honor only")],
    ];

    readonly HorizontalStackPanel _player = new() { Spacing = 16 };
    Widget _profile = null!;

    /// <summary>Suggests what would make the team stronger.</summary>
    readonly Panel _growth = new Panel().At(28, 116);
    GrowthStep? _step;

    /// <summary>The button for that, if it leads to something that only has to be opened, or to a new fighter.</summary>
    Button? _gift;

    /// <summary>The buttons for other screens by their scenes, and how many things wait behind them.</summary>
    readonly Dictionary<string, (Button Button, CountBadge Badge)> _places = [];

    /// <summary>The trophies in the hall behind the team, for what the player has won.</summary>
    readonly List<Trophy> _trophies = Trophy.Of(game);

    UserStatusBar _balances = null!;

    /// <summary>The button for the next stage, and the one that pulses, to show new players the next step.</summary>
    Button? _next, _pulsing;

    DefeatLine? _defeat;

    protected override Art.Scenery.Backdrop? Decoration => _trophies.Count > 0 ? Trophies.Show([.. _trophies.Select(static trophy => trophy.Name)]) : null;

    void Build()
    {
        var stands = new TeamStands(Game, Team, FighterHeight, FighterStep, () => Go("TeamSetup"), OnSelectItem).At(36, TeamBottom - FighterHeight);
        Root.Widgets.Add(stands);
        Clock.Start(stands, ShowOff(stands));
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

    /// <summary>Adds tooltips that say what the trophies were won for.</summary>
    void NameTrophies()
    {
        foreach (var trophy in _trophies)
        {
            var place = Trophies.PlaceOf(trophy.Name);
            Root.Widgets.Add(new Panel { Id = trophy.Name, Tooltip = trophy.Text }.Sized((int)place.Width, (int)place.Height)
                .At(Canvas.Width / 2 + (int)place.Left, (int)(place.Top + BattleCamera.Floor) - Art.Scenery.Backdrop.Feet));
        }
    }

    /// <summary>Lets the fighters show off in turn.</summary>
    static IEnumerator<float> ShowOff(TeamStands stands)
    {
        for (var slot = 0; ; slot = (slot + 1) % Rules.Records.Team.Size)
        {
            yield return ShowOffPause;
            stands.Play(slot, FigurePose.Taunt);
        }
    }

    /// <summary>Chooses the button that Enter presses: gifts come before the next fight. It pulses for new players.</summary>
    void ShowNextStep()
    {
        if (_pulsing is not null) _pulsing.Scale = Vector2.One;
        _pulsing = !Novelty.Counts.IsOpen(Game) && _defeat is null ? _gift ?? _next : null;
        Game.Screen.NextStep = _defeat?.Next ?? _gift ?? _next;
    }

    void BuildPlayer()
    {
        var ui = Game.Ui;
        _profile = ui.Spot(new Panel { Background = ui.Frames.Strip, Padding = new Thickness(10, 4, 24, 4) }.With(_player), () => Go("Profile"));
        // Other screens have their back button here. A second click on that must not open the profile.
        (_profile.Id, _profile.Enabled) = ("Profile", false);
        Clock.After(_profile, Settling, () => _profile.Enabled = true);
        var row = new HorizontalStackPanel { Spacing = 14 }.At(28, 22).With(
            _profile, ui.IconButton("ui/settings", "Settings", OpenSettings), ui.IconButton("ui/calendar", "Daily rewards", () => DailyLogin.Open()));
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
        _profile.Tooltip = $"Your profile and picture frames.\n{EventPrize.TellGiftOfLevel(Game, Game.Session.userStatus?.level + 1 ?? 1)}";
        Count("Quest", (Game.Session.userQuests ?? []).Count(static quest => quest.IsWaiting));
        Count("Fighters", (Game.Session.fighters ?? []).Count(fighter => SkillTraining.IsDue(Game, fighter)));
        Count("Gym", LevelPrice.CountPayable(Game, Trainees.WorthTraining(Game)));
        Count("Inventory", new NewThings(Game).Waiting);
        Count("Recruit", Recruits.CallsForRecruit(Game) ? 1 : 0, RecruitPrize.Call(Game));
        if (Team.Exists(static fighter => fighter is not null)) ShowGrowth(_hasStatus ? FindStep() : null);
    }

    /// <summary>Boxes are opened before fighters are trained, because they cost nothing and may hold gear.</summary>
    GrowthStep? FindStep()
    {
        var step = GrowthStep.Of(Game, Team);
        return step is { IsGift: true } ? step : BoxStep.Find(Game) ?? step;
    }

    void ShowGrowth(GrowthStep? step)
    {
        // Keeps the button if nothing has changed, because the player may just be clicking it.
        if (step is null ? _step is null : step.IsLike(_step)) return;
        _step = step;
        _growth.Widgets.Clear();
        _gift = null;
        if (step is null)
        {
            ShowNextStep();
            return;
        }
        var isLoud = step.IsGift && !(step.CanWait && Novelty.Routine.IsOpen(Game));
        var role = isLoud || !Novelty.QuietSteps.IsOpen(Game) ? ButtonRole.Primary : ButtonRole.Quiet;
        var button = step.MakeButton(Game, () => step.Take(Game, scene => Game.SceneChanger.LoadScene(scene), ShowStatus), wraps: 270, role);
        _growth.Widgets.Add(button);
        button.TransformOrigin = new(.5f, .5f);
        if (step.IsGift) _gift = button;
        ShowNextStep();
    }

    void BuildPlaces()
    {
        var bar = new HorizontalStackPanel { Spacing = 52, Left = 28 }.FromBottom(PlacesBottom);
        foreach (var group in Places)
        {
            var row = new HorizontalStackPanel { Spacing = 12 };
            foreach (var (scene, name, icon, about) in group)
                if (scene != "Market" || MarketWay.IsOpen(Game)) row.Widgets.Add(PlaceButton(scene, name, icon, about));
            bar.Widgets.Add(row);
        }
        Root.Widgets.Add(bar);
    }

    Panel PlaceButton(string scene, string name, string icon, string about)
    {
        var content = new HorizontalStackPanel { Spacing = 12 }.Centered().Middle().With(
            Game.Ui.IconImage(icon, 42), Game.Ui.Text(name.ToUpperInvariant(), TextStyles.SmallButton).Middle());
        var button = Game.Ui.Button(content, () => GoToPlace(scene), ButtonRole.Quiet);
        (button.Id, button.Height, button.Padding, button.Tooltip) = (name.ToUpperInvariant(), PlacesHigh, PlacePadding, about);
        var badge = new CountBadge(Game.Ui).At(0, -NumberRise).FromRight(-8);
        _places[scene] = (button, badge);
        Count(scene, 0);
        return new Panel().With(button, badge);
    }

    /// <summary>Shows how many things wait behind a button. If there are none, the button has no background, so that it doesn't distract from the others.</summary>
    /// <param name="call">Says what waits there, in place of the number.</param>
    void Count(string scene, int count, string call = "")
    {
        const float resting = .75f;
        var (button, badge) = _places[scene];
        badge.Top = -(call.Length > 0 ? WordsRise : NumberRise);
        if (!Novelty.Counts.IsOpen(Game)) badge.Count = 0;
        else if (call.Length > 0) badge.Call = call;
        else badge.Count = count;
        Game.Ui.Paint(button, ButtonRole.Quiet);
        if (!badge.Visible) button.Background = null;
        button.Content.Opacity = badge.Visible ? 1 : resting;
    }
}
