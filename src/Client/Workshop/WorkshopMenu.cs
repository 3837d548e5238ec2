/*
 * Lists the workshop's tools in columns and makes them reachable as scenes. Columns is the one
 * source for both: AddTo registers each tool's factory under its scene name, and Start draws a
 * tile that loads the scene by that same name. AddTo must therefore have supplied the game's
 * scenes before a tile can open anything. It also wraps the lobby's factory, so that leaving the
 * workshop for the lobby drops the edited content.
 */
using Dorvane.Client.Workshop.Editors;
using Dorvane.Client.Workshop.Older;
using Dorvane.Client.Workshop.Panels;
using Dorvane.Client.Workshop.Prototypes;
using Dorvane.Client.Workshop.Sandbox;
using Dorvane.Client.Workshop.Scaffolding;
using Myra.Graphics2D;

namespace Dorvane.Client.Workshop;

/// <summary>The menu of the tools with which the game is made. Only available if the game is started with --workshop.</summary>
public sealed class WorkshopMenu(GameHost game) : ToolScene(game, "Workshop")
{
    /// <summary>
    /// The key under which AddTo registers this menu, so no tool may use it as its scene name.
    /// </summary>
    public const string Name = "Workshop";

    const int ColumnWide = 580, TileHigh = 108;

    /// <summary>A tool with its menu entry and its scene.</summary>
    public sealed record Tool(string Scene, string Title, string Text, Func<GameHost, Scene> Create);

    /// <summary>
    /// A new tool only needs an entry here to get both its tile and its scene. The scene name must
    /// differ from those of the other tools and of the game, which is why the older arena can be
    /// "Arena" only while the game has no scene of that name.
    /// </summary>
    static readonly (string Title, Tool[] Tools)[] Columns =
    [
        ("Tools",
        [
            new("Sandbox", "Battle sandbox", "Put fighters together and let them fight.", static game => new SandSelectFighterCore(game)),
            new("SkillEditor", "Skills and characters", "Put a fighter together, and set what its skills show and when.",
                static game => new CharacterAndSkillEditorCore(game)),
            new("SkillEffects", "Skill effects", "Move the effects that a skill shows on its user.", static game => new VFXSkillEditorCore(game, isHit: false)),
            new("HitEffects", "Hit effects", "Move the effects that a skill shows on whom it hits.", static game => new VFXSkillEditorCore(game, isHit: true)),
            new("FaceIcons", "Face icons", "Find the part of a sheet that shows the face.", static game => new IconFaceEditorCore(game)),
            new("Scaffolding", "Scaffolding", "Load the player, dissolve a figure, delete all settings.", static game => new ScaffoldingScene(game)),
        ]),
        ("Prototypes",
        [
            new("ModeSelect", "Mode selection", "Choose a kind of game, and go on to the offline lobby.", static game => new ModeSelectSetting(game)),
            new("MainLobby", "Offline lobby", "Inventories, teams, a figure and a map, without a server.", static game => new MainLobbyCore(game)),
            new("Town", "Town", "Walk down the street with your first fighter.", static game => new MainTownController(game)),
            new("Downloads", "Downloads", "Ask an address for a file or a player, and keep the file.", static game => new DownloadScene(game)),
        ]),
        ("Older screens",
        [
            new("OlderSelectStage", "Older stage map", "Nine areas with three stages each, and pictures of the streets.", static game => new oPanelSelectStage(game)),
            new("OlderTeamSetup", "Older team editor", "Pick fighters for a team one by one, and give it a name.", static game => new EditTeamController(game)),
            new("OlderCutScene", "Older dialogues", "Watch what was said before a stage, letter by letter.", static game => new DialogueCore(game)),
            new("Arena", "Older arena", "Choose your opponent from a list, and let others fight.", static game => new ArenaController(game)),
            new("SparePanels", "Spare panels", "Eight panels that no screen opens, each with something in it.", static game => new SparePanels(game)),
        ]),
    ];

    /// <summary>
    /// Flattens the columns from left to right and leaves out their titles. It is evaluated anew at
    /// each enumeration.
    /// </summary>
    public static IEnumerable<Tool> Tools => Columns.SelectMany(static column => column.Tools);

    /// <summary>Adds the menu and all tools to the scenes of the game. Opening the lobby discards the edited content.</summary>
    public static IReadOnlyDictionary<string, Func<GameHost, Scene>> AddTo(IReadOnlyDictionary<string, Func<GameHost, Scene>> game)
    {
        const string lobby = "Lobby";
        // Works on a copy, so the dictionary that was passed in keeps its own lobby and gains no
        // tools.
        var scenes = game.ToDictionary();
        scenes.Add(Name, static game => new WorkshopMenu(game));
        // Add throws if a name is already taken, so a clash shows up when the scenes are put
        // together instead of silently replacing a screen.
        foreach (var tool in Tools) scenes.Add(tool.Scene, tool.Create);
        // Assigned by index, because the copy already has a lobby that is to be replaced.
        scenes[lobby] = host =>
        {
            // Cleared before the lobby is created, so that the lobby is already built without the
            // edited content.
            host.EditedContent = null;
            // Takes the factory from the dictionary that was passed in. Looking it up in scenes
            // would find this wrapper again and never end.
            return game[lobby](host);
        };
        return scenes;
    }

    public override void Start()
    {
        // Adds the heading, whose button calls the GoBack below and so leads to the lobby.
        base.Start();
        var ui = Game.Ui;
        // Three columns of 580 with two gaps of 32 take 1804 of the canvas's 1920. A fourth column
        // wouldn't fit at this width.
        var columns = new HorizontalStackPanel { Spacing = 32 }.At(0, 150).Centered();
        foreach (var (title, tools) in Columns)
        {
            // The longest column has six tiles, which take 6 * 108 + 5 * 12 = 708 below its title.
            var column = new VerticalStackPanel { Spacing = 12, Width = ColumnWide }.With(ui.Text(title, TextStyles.Title));
            foreach (var tool in tools) column.Widgets.Add(Door(tool));
            columns.Widgets.Add(column);
        }
        Root.Widgets.Add(columns);
    }

    /// <summary>Opens the lobby of the game.</summary>
    public override void GoBack() => Game.SceneChanger.BackToLobby();

    /// <summary>
    /// Makes the tile for one tool. The scene is created only when the tile is clicked, not with
    /// the menu.
    /// </summary>
    Button Door(Tool tool)
    {
        // The padding of 18 on either side leaves 544 of the tile's 580, so text wrapped at 540
        // stays inside. Change these numbers together.
        var words = new VerticalStackPanel { Spacing = 4, Padding = new Thickness(18, 0) }.Middle().With(
            Game.Ui.Text(tool.Title, TextStyles.Subtitle), Game.Ui.Text(tool.Text, TextStyles.Small, wraps: ColumnWide - 40));
        return Game.Ui.Tile(words, () => Game.SceneChanger.LoadScene(tool.Scene), ColumnWide, TileHigh);
    }
}
