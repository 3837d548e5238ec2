using Dorvane.Client.Fighters;
using Myra.Graphics2D;

namespace Dorvane.Client.Lobby;

public sealed partial class LobbyController
{
    const int FighterHeight = 560, FighterStep = 268;

    static readonly (string Scene, string Name, string Text, string Icon, Color Color)[] Modes =
    [
        ("SelectStage", "ADVENTURE", "Fight through the districts", "ui/adventure", Palette.Orange),
        ("Arena_V2", "ARENA", "Head to head", "ui/arena", Palette.Red),
        ("Dungeon", "DUNGEON", "Event stages", "ui/dungeon", Palette.Indigo),
        ("Fraction War", "FRACTION WAR", "Alliances", "ui/team", Palette.Teal),
    ];

    static readonly (string Scene, string Name, string Icon)[] Places =
    [
        ("TeamSetup", "TEAM", "ui/team"), ("Inventory", "FIGHTERS", "ui/fighters"), ("Bag", "BAG", "ui/bag"), ("Market", "MARKET", "ui/shop"),
        ("Crafting", "CRAFTING", "ui/craft"), ("Quest", "QUESTS", "ui/quest"), ("LeaderBoardNew", "RANKING", "ui/trophy"),
    ];

    TextView _player = null!;

    void Build()
    {
        BuildTeam();
        BuildPlayer();
        Root.Widgets.Add(new UserStatusBar(Game));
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
            Root.Widgets.Add(new FighterView(Game, fighter, FighterHeight) { Id = fighter.name }.At(left - (FighterHeight - FighterStep) / 2, top));
            var text = $"{TextMarkup.Plain(fighter.name)}\n<size=24><color=quiet>{fighter.class_name}  <color=yellow>LV.{fighter.level}";
            Root.Widgets.Add(ui.Panel(ui.Frames.Strip, 10).Sized(230, 66).At(left + 19, 884).With(ui.Text(text, TextStyles.SmallButton with { Size = 24, Outline = 0 }, TextAlign.Center).Centered()));
        }
    }

    void BuildPlayer()
    {
        var ui = Game.Ui;
        var plate = new HorizontalStackPanel { Spacing = 16 };
        if (Team.ElementAtOrDefault(0) is { } first) plate.Widgets.Add(new FaceView(ui, FighterLooks.Of(first), 64));
        plate.Widgets.Add(_player = ui.Text("", TextStyles.Subtitle).Middle());
        var settings = ui.IconButton("ui/settings", "Settings", () => new SettingPanel(Game, Rename, LogOut).Open());
        Root.Widgets.Add(new HorizontalStackPanel { Spacing = 14 }.At(28, 22).With(ui.Panel(ui.Frames.Strip, 12).With(plate), settings));
        ShowPlayer();
    }

    void ShowPlayer() => _player.Text = $"{TextMarkup.Plain(Game.Session.userInfo?.playerName ?? "")}\n<size=24><color=quiet>Level {Game.Session.userStatus?.level}";

    void BuildModes()
    {
        var ui = Game.Ui;
        var column = new VerticalStackPanel { Spacing = 18, Top = 130 }.FromRight(36);
        foreach (var (index, (scene, name, text, icon, color)) in Modes.Index())
        {
            var isMain = index == 0;
            var content = new HorizontalStackPanel { Spacing = 26 }.With(
                ui.IconImage(icon, isMain ? 150 : 76).Middle(),
                ui.Text($"{name}\n<size={(isMain ? 30 : 24)}>{text}", isMain ? TextStyles.BigButton with { Size = 66 } : TextStyles.Button with { Size = 36 }).Middle());
            var button = ui.Button(content, () => Go(scene, scene)).Sized(620, isMain ? 250 : 124);
            content.HorizontalAlignment = HorizontalAlignment.Left;
            ui.Paint(button, color);
            column.Widgets.Add(Mark(button, scene, name));
        }
        Root.Widgets.Add(column);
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
            bar.Widgets.Add(Mark(button, scene, name));
        }
        Root.Widgets.Add(bar);
    }

    /// <summary>What isn't open yet is paler.</summary>
    Button Mark(Button button, string scene, string name)
    {
        (button.Id, button.Opacity) = (name, Game.Scenes.Has(scene) ? 1 : .62f);
        return button;
    }
}
