/*
 * Turns the name of a scene into a function that creates it for a running game. For hands out the
 * shared table itself, or what WorkshopMenu.AddTo makes of it if the options ask for the workshop.
 * HomeFor reads the same option, so both need the same options for the home scene to fit the
 * table. Callers refer to scenes by plain strings, as Tryout.Begin does with "Play" and
 * "TeamSetup", so a renamed key has to be changed there too.
 */
using Dorvane.Client.Arena;
using Dorvane.Client.Battle;
using Dorvane.Client.Club;
using Dorvane.Client.Crafting;
using Dorvane.Client.Dungeon;
using Dorvane.Client.Finale;
using Dorvane.Client.Inventory;
using Dorvane.Client.Lobby;
using Dorvane.Client.Market;
using Dorvane.Client.Profile;
using Dorvane.Client.Pve;
using Dorvane.Client.Quests;
using Dorvane.Client.Ranking;
using Dorvane.Client.Recruit;
using Dorvane.Client.Roster;
using Dorvane.Client.Startup;
using Dorvane.Client.Tutorial;
using Dorvane.Client.Workshop;

namespace Dorvane.Client;

/// <summary>Every scene of the game by its name.</summary>
public static class SceneTable
{
    /// <summary>
    /// Also the key in the table, so a new value renames the scene in both uses. "Lobby", in
    /// contrast, is written out again in HomeFor.
    /// </summary>
    public const string First = "Landing";

    /// <summary>Where the player is after signing in.</summary>
    public static string HomeFor(GameOptions options) => options.Workshop ? WorkshopMenu.Name : "Lobby";

    /// <summary>The workshop's scenes are included only if the options ask for them.</summary>
    public static IReadOnlyDictionary<string, Func<GameHost, Scene>> For(GameOptions options) =>
        options.Workshop ? WorkshopMenu.AddTo(Scenes) : Scenes;

    /// <summary>
    /// The functions get the game as an argument and capture nothing, so one table serves any host,
    /// and each call creates a new scene. Names are case-sensitive. A name entered twice would
    /// raise no error: the later entry replaces the earlier one. "Finale" and "Ending" share a
    /// class and differ only by isEnding.
    /// </summary>
    static readonly IReadOnlyDictionary<string, Func<GameHost, Scene>> Scenes = new Dictionary<string, Func<GameHost, Scene>>
    {
        [First] = static game => new LandingScene(game),
        ["Play"] = static game => new PlayScene(game),
        ["Lobby"] = static game => new LobbyController(game),
        ["SelectStage"] = static game => new PanelSelectStage(game),
        ["StageDetails"] = static game => new StagingController(game),
        ["PlayResult"] = static game => new PlayResultController(game),
        ["Dungeon"] = static game => new DungeonController(game),
        ["Finale"] = static game => new FinaleScene(game),
        ["Ending"] = static game => new FinaleScene(game, isEnding: true),
        ["CutScene"] = static game => new CutSceneController(game),
        ["Fighters"] = static game => new FightersController(game),
        ["FighterInfo"] = static game => new FighterInfoController(game),
        ["Gym"] = static game => new GymController(game),
        ["Arena_V2"] = static game => new ArenaController_Revamp(game),
        ["BattleArena"] = static game => new BattleArenaController(game),
        ["Arena_Log"] = static game => new Arena_Log(game),
        ["PVPResult"] = static game => new PVPResultController(game),
        ["LoadingBattleScreen"] = static game => new LoadingBattleControlller(game),
        ["TeamSetup"] = static game => new TeamController(game),
        ["Inventory"] = static game => new InventoryController(game),
        ["Crafting"] = static game => new ItemUpgradeController(game),
        ["Market"] = static game => new MarketController(game),
        ["Recruit"] = static game => new RecruitController(game),
        ["Gacha"] = static game => new GachaController(game),
        ["FightClub"] = static game => new FightClubConroller(game),
        ["Quest"] = static game => new QuestController(game),
        ["LeaderBoardNew"] = static game => new LeaderboardCore(game),
        ["Profile"] = static game => new UserProfilePanel(game),
        ["Login"] = static game => new LoginScene(game),
    };
}
