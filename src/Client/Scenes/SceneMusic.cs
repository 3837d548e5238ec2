using Dorvane.Engine.Sound;

namespace Dorvane.Client.Scenes;

/// <summary>The music of each scene.</summary>
static class SceneMusic
{
    static readonly Dictionary<string, string> Songs = new()
    {
        ["Login"] = "LOGIN",
        ["Lobby"] = "BGM1",
        ["TeamSetup"] = "BGM1",
        ["SelectStage"] = "BGM2",
        ["StageDetails"] = "BGM2",
        ["FighterInfo"] = "BGM3",
        ["Gym"] = "BGM3",
        ["Inventory"] = "BGM3",
        ["Fighters"] = "BGM3",
        ["LeaderBoard"] = "BGM4",
        ["Market"] = "BGM4",
        ["Recruit"] = "BGM3",
        ["FightClub"] = "BGM1",
        ["Crafting"] = "Dungeon",
        ["Itemupgrade"] = "Dungeon",
        ["Dungeon"] = "Dungeon",
        ["Arena"] = "PVP",
        ["Arena_V2"] = "PVP",
    };

    /// <summary>What is played once while the result of a battle is shown.</summary>
    public static string OfResult(bool isGood) => isGood ? "Clear" : "Defeat";

    /// <summary>Plays the music of a scene. Scenes without any keep the current music.</summary>
    public static void UpdateBGM(this SoundController sound, string sceneName, float delay)
    {
        switch (sceneName)
        {
            case "LoadingBattleScreen":
                sound.StopBGM();
                sound.PlaySFX("GAME_LOADINGBATTLE", .5f);
                break;
            case "BattleArena":
                sound.PlaySFX("GAME_BATTLEARENA", .5f);
                break;
            case "Gacha":
                sound.StopBGM();
                break;
            case "StageDetails" when sound.IsMusicLasting:
                // Starts its own music only if none is playing, as after the result of a battle.
                break;
            default:
                if (Songs.TryGetValue(sceneName, out var music)) sound.PlayBGM(music, delay);
                break;
        }
    }
}
