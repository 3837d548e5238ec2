using Dorvane.Client.Engine.Theme;
using Dorvane.Client.Engine.Typography;
using Dorvane.Client.Engine.Widgets;
using Dorvane.Client.Fighters;
using Microsoft.Xna.Framework;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Lobby;

public sealed partial class LobbyController
{
    const int FighterHeight = 560, FighterStep = 268;

    static readonly (string Scene, string Name, string Text, string Icon, Color Color)[] Modes =
    [
        ("SelectStage", "ADVENTURE", "Fight through the districts", "ui/adventure", new(240, 120, 40)),
        ("Arena_V2", "ARENA", "Head to head", "ui/arena", new(214, 60, 96)),
        ("Dungeon", "DUNGEON", "Event stages", "ui/dungeon", new(92, 84, 196)),
        ("Fraction War", "FRACTION WAR", "Alliances", "ui/team", new(60, 130, 140)),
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
                var empty = ui.Button("+", () => Go("TeamSetup", "The team"), ButtonRole.Quiet, 120, 120);
                (empty.Left, empty.Top) = (left + FighterHeight / 2 - 60, top + 300);
                Root.Widgets.Add(empty);
                continue;
            }
            Root.Widgets.Add(new FighterView(Game, fighter, FighterHeight) { Left = left - (FighterHeight - FighterStep) / 2, Top = top, Id = fighter.name });
            var plate = ui.Panel(ui.Frames.Strip, 10);
            (plate.Width, plate.Height, plate.Left, plate.Top) = (230, 66, left + 19, 884);
            var name = ui.Text($"{TextMarkup.Plain(fighter.name)}\n<size=21><color=#BCACE2>{fighter.class_name}  <color=yellow>LV.{fighter.level}", TextStyles.Small with { Face = FontFace.Title, Size = 24, Color = Palette.Paper }, TextAlign.Center);
            name.HorizontalAlignment = HorizontalAlignment.Center;
            plate.Widgets.Add(name);
            Root.Widgets.Add(plate);
        }
    }

    void BuildPlayer()
    {
        var ui = Game.Ui;
        var row = new HorizontalStackPanel { Left = 28, Top = 22, Spacing = 14, HorizontalAlignment = HorizontalAlignment.Left, VerticalAlignment = VerticalAlignment.Top };
        _player = ui.Text("", TextStyles.Subtitle);
        _player.VerticalAlignment = VerticalAlignment.Center;
        var plate = ui.Panel(ui.Frames.Strip, 12);
        var inside = new HorizontalStackPanel { Spacing = 16 };
        if (Team.ElementAtOrDefault(0) is { } first) inside.Widgets.Add(new FaceView(ui, FighterLooks.Of(first), 64));
        inside.Widgets.Add(_player);
        plate.Widgets.Add(inside);
        row.Widgets.Add(plate);
        var settings = ui.Button(ui.Image(ui.Icon("ui/settings", 80)!, 44), () => new SettingPanel(Game, Rename, LogOut).Open(), ButtonRole.Quiet);
        (settings.Id, settings.Width, settings.Height, settings.Padding, settings.VerticalAlignment) = ("Settings", 84, 80, new Thickness(0, 0, 0, 8), VerticalAlignment.Center);
        row.Widgets.Add(settings);
        Root.Widgets.Add(row);
        ShowPlayer();
    }

    void ShowPlayer() => _player.Text = $"{TextMarkup.Plain(Game.Session.userInfo?.playerName ?? "")}\n<size=22><color=#BCACE2>Level {Game.Session.userStatus?.level}";

    void BuildModes()
    {
        var ui = Game.Ui;
        var column = new VerticalStackPanel { Spacing = 18, HorizontalAlignment = HorizontalAlignment.Right, Left = -36, Top = 130 };
        for (var i = 0; i < Modes.Length; i++)
        {
            var (scene, name, text, icon, color) = Modes[i];
            var isMain = i == 0;
            var content = new HorizontalStackPanel { Spacing = 26 };
            var picture = ui.Image(ui.Icon(icon, isMain ? 220 : 120)!, isMain ? 150 : 76);
            picture.VerticalAlignment = VerticalAlignment.Center;
            content.Widgets.Add(picture);
            var words = ui.Text($"{name}\n<size={(isMain ? 28 : 22)}>{text}", isMain ? TextStyles.BigButton with { Size = 66 } : TextStyles.Button with { Size = 36 });
            words.VerticalAlignment = VerticalAlignment.Center;
            content.Widgets.Add(words);
            var (normal, over, pressed, _) = ui.Frames.Button(color);
            var button = ui.Button(content, () => Go(scene, scene), ButtonRole.Normal);
            (button.Background, button.OverBackground, button.PressedBackground) = (normal, over, pressed);
            (button.Id, button.Width, button.Height) = (name, 620, isMain ? 250 : 124);
            content.HorizontalAlignment = HorizontalAlignment.Left;
            if (!Game.Scenes.Has(scene)) button.Opacity = .62f;
            column.Widgets.Add(button);
        }
        Root.Widgets.Add(column);
    }

    void BuildPlaces()
    {
        var ui = Game.Ui;
        var bar = new HorizontalStackPanel { Spacing = 14, VerticalAlignment = VerticalAlignment.Bottom, Left = 34, Top = -14 };
        foreach (var (scene, name, icon) in Places)
        {
            var content = new HorizontalStackPanel { Spacing = 12 };
            content.Widgets.Add(ui.Image(ui.Icon(icon, 80)!, 42));
            var label = ui.Text(name, TextStyles.SmallButton);
            label.VerticalAlignment = VerticalAlignment.Center;
            content.Widgets.Add(label);
            var button = ui.Button(content, () => Go(scene, name[0] + name[1..].ToLowerInvariant()), ButtonRole.Quiet);
            (button.Id, button.Height, button.Padding) = (name, 84, new Thickness(22, 2, 22, 10));
            if (!Game.Scenes.Has(scene)) button.Opacity = .62f;
            bar.Widgets.Add(button);
        }
        Root.Widgets.Add(bar);
    }
}
