using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using DV;
using Myra.Graphics2D;

namespace Dorvane.Client.Lobby;

public sealed partial class LobbyController
{
    const int FighterHeight = 560, FighterStep = 268, ModeWidth = 620;

    sealed record Mode(string Scene, string Name, string Text, string Icon, Color Color, string Title, string About);

    static readonly Mode[] Modes =
    [
        new("SelectStage", "ADVENTURE", "Fight through the districts", "ui/adventure", Palette.Orange,
            "Adventure", "Progress through the story, Advance into the enemy territory and reveal the dark secret of Veltharn."),
        new("Arena_V2", "ARENA", "Head to head", "ui/arena", Palette.Red,
            "Arena", "A head-to-head match up against other fight clubs to find who comes out on top."),
        new("Dungeon", "DUNGEON", "Event stages", "ui/dungeon", Palette.Indigo,
            "Dungeon", "The challenge for the one who dares. Featuring event and special stage."),
        new("Fraction War", "FRACTION WAR", "Alliances", "ui/team", Palette.Teal,
            "Fraction War", "Fight along side with your comrade for the glory of your alliance."),
    ];

    static readonly (string Scene, string Name, string Icon)[] Places =
    [
        ("TeamSetup", "TEAM", "ui/team"), ("Inventory", "FIGHTERS", "ui/fighters"), ("Bag", "BAG", "ui/bag"), ("Market", "MARKET", "ui/shop"),
        ("Crafting", "CRAFTING", "ui/craft"), ("Quest", "QUESTS", "ui/quest"), ("LeaderBoardNew", "RANKING", "ui/trophy"),
    ];

    readonly HorizontalStackPanel _player = new() { Spacing = 16 };
    UserStatusBar _balances = null!;

    void Build()
    {
        BuildTeam();
        BuildPlayer();
        Root.Widgets.Add(_balances = new(Game));
        BuildModes();
        BuildPlaces();
    }

    void BuildTeam()
    {
        var ui = Game.Ui;
        var team = Team;
        for (var slot = 0; slot < 4; slot++)
        {
            // The front line stands on the right, where the enemies come from.
            var left = 60 + (3 - slot) * FighterStep;
            var top = 880 - FighterHeight + slot % 2 * 14;
            if (team.ElementAtOrDefault(slot) is not { } fighter)
            {
                Root.Widgets.Add(ui.Button("+", () => Go("TeamSetup", "The team"), ButtonRole.Quiet, 120, 120).At(left + FighterHeight / 2 - 60, top + 300));
                continue;
            }
            var spot = ui.Spot(new FighterView(Game, fighter, FighterHeight) { Width = FighterStep }, () => FighterDetail.Of(Game, fighter, team).Open()).At(left, top);
            spot.Id = fighter.name;
            var text = $"{TextMarkup.Plain(fighter.name)}\n<size=24><color=quiet>{fighter.class_name}  <color=yellow>LV.{fighter.level}";
            Root.With(spot, ui.Panel(ui.Frames.Strip, 10).Sized(230, 66).At(left + 19, 884)
                .With(ui.Text(text, TextStyles.SmallButton with { Size = 24, Outline = 0 }, TextAlign.Center).Centered()));
        }
    }

    void BuildPlayer()
    {
        var ui = Game.Ui;
        var row = new HorizontalStackPanel { Spacing = 14 }.At(28, 22).With(ui.Panel(ui.Frames.Strip, 12).With(_player),
            ui.IconButton("ui/settings", "Settings", () => new SettingPanel(Game, ShowPlayer).Open()), ui.IconButton("ui/calendar", "Daily rewards", OpenDailyLogin));
        if (Banners.Count > 0) row.Widgets.Add(ui.IconButton("ui/mail", "News", OpenBanners));
        if (Game.Session.consul is { IS_ELIXIR_TOURNAMENT_ON: true } settings && WebPage.Find(settings.ELIXIR_TOURNAMENT_URL) is { } tournament)
            row.Widgets.Add(ui.IconButton("ui/trophy", "Tournament", () => WebPage.Open(tournament)));
        if (Game.Session.userStatus is { exp_boost_amount: > 0 } status)
            row.Widgets.Add(ui.Panel(ui.Frames.Strip, 12).Middle().With(ui.Text($"Exp boost({status.exp_boost_amount})\n{status.exp_boost_percent}%", TextStyles.Small)));
        Root.Widgets.Add(row);
        ShowPlayer();
    }

    void ShowPlayer()
    {
        var name = Game.Session.userInfo?.playerName ?? "";
        // The next start greets the player with it.
        Game.Settings.SetString(SavedKeys.PlayerName((TokenProvider.Provider)Game.Settings.GetInt(SavedKeys.TokenProvider)), name);
        _player.Widgets.Clear();
        if (new ProfilePicture(Game).Fighter is { } fighter) _player.Widgets.Add(new FaceView(Game.Ui, FighterLooks.Of(fighter), 64));
        _player.Widgets.Add(Game.Ui.Text($"{TextMarkup.Plain(name)}\n<size=24><color=quiet>Level {Game.Session.userStatus?.level}", TextStyles.Subtitle).Middle());
    }

    void BuildModes()
    {
        var ui = Game.Ui;
        var column = new VerticalStackPanel { Spacing = 18, Top = 130 }.FromRight(36);
        foreach (var (index, mode) in Modes.Index())
        {
            var isOpen = Game.Scenes.Has(mode.Scene);
            var button = ModeButton(mode.Icon, mode.Name, isOpen ? mode.Text : "Coming soon", isOpen ? mode.Color : Shut(mode.Color),
                () => Go(mode.Scene, mode.Title), isMain: index == 0, isOpen);
            var about = ui.IconButton("ui/info", "About " + mode.Name, () => Game.Popups.OpenDefaultPopup(mode.Title, mode.About), width: 64).At(0, 14).FromRight(14);
            column.Widgets.Add(new Panel().With(Mark(button, mode.Scene, mode.Name), about));
        }
        if (Game.Session.userStageIndex >= QuickStageIndex - 1)
            column.Widgets.Add(ModeButton("energy", "QUICK FIGHT", QuickStageName, Palette.Indigo, GoToPlay));
        Root.Widgets.Add(column);
    }

    Button ModeButton(string icon, string name, string text, Color color, Action onClick, bool isMain = false, bool isOpen = true)
    {
        var ui = Game.Ui;
        var style = isMain ? TextStyles.BigButton with { Size = 66 } : TextStyles.Button with { Size = 36 };
        var content = new Panel().With(new HorizontalStackPanel { Spacing = 26 }.Middle().With(
            ui.IconImage(icon, isMain ? 150 : 76).Middle(), ui.Text($"{name}\n<size={(isMain ? 30 : 24)}>{text}", style).Middle()));
        if (!isOpen) content.Widgets.Add(ui.IconImage("ui/lock", 60).Middle().FromRight(70));
        var button = ui.Button(content, onClick).Sized(ModeWidth, isMain ? 250 : 124);
        content.HorizontalAlignment = HorizontalAlignment.Stretch;
        ui.Paint(button, color);
        button.Id = name;
        return button;
    }

    void BuildPlaces()
    {
        var ui = Game.Ui;
        var bar = new HorizontalStackPanel { Spacing = 14, Left = 34 }.FromBottom(14);
        foreach (var (scene, name, icon) in Places)
        {
            var content = new HorizontalStackPanel { Spacing = 12 }.With(ui.IconImage(icon, 42), ui.Text(name, TextStyles.SmallButton).Middle());
            var button = ui.Button(content, () => Go(scene, name[0] + name[1..].ToLowerInvariant()), ButtonRole.Quiet);
            (button.Height, button.Padding) = (84, new Thickness(22, 2, 22, 10));
            if (!Game.Scenes.Has(scene)) ui.Paint(button, Shut(Palette.Dusk));
            bar.Widgets.Add(Mark(button, scene, name));
        }
        Root.Widgets.Add(bar);
    }

    /// <summary>What isn't open yet stands in the shade.</summary>
    static Color Shut(Color color) => Color.Lerp(color, Palette.Night, .68f);

    /// <summary>The name of a button, and a pale content where nothing is open yet.</summary>
    Button Mark(Button button, string scene, string name)
    {
        (button.Id, button.Content.Opacity) = (name, Game.Scenes.Has(scene) ? 1 : .6f);
        return button;
    }
}
