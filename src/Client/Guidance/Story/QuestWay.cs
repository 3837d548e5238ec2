using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Where quests are done, and the way to one of them on the quest board.</summary>
static class QuestWay
{
    const string WantedKey = "QuestToShow";

    static readonly Dictionary<string, string> Scenes = new()
    {
        [Mission.Story] = "SelectStage",
        [Mission.HardStory] = "SelectStage",
        [Mission.Level] = "SelectStage",
        [Mission.TeamLevel] = "Gym",
        [Mission.Rank] = "Arena_V2",
        [Mission.Stars] = "SelectStage",
        [Mission.BeatStage] = "Dungeon",
        [Mission.StartStage] = "SelectStage",
        [Mission.ClearStage] = "SelectStage",
        [Mission.EarnGrit] = "SelectStage",
        [Mission.EarnExp] = "SelectStage",
        [Mission.StartArena] = "Arena_V2",
        [Mission.WinArena] = "Arena_V2",
        [Mission.Craft] = "Crafting",
        [Mission.Buy] = "Market",
        [Mission.Recruit] = "Recruit",
        [Mission.Train] = "Gym",
        [Mission.RaiseLevel] = "Fighters",
        [Mission.RaiseSkill] = "Fighters",
        [Mission.Equip] = "Fighters",
        [Mission.OpenBox] = "Inventory",
    };

    /// <summary>The screen where a quest can be done; empty if there is none. For types that are unknown here, it is found by the quest's id.</summary>
    public static string SceneOf(Quest quest) => Scenes.GetValueOrDefault(quest.mission_type) ?? quest.GetSceneNav();

    /// <summary>Makes the board open, the next time, with this quest at the top.</summary>
    public static void LeadTo(GameHost game, Quest quest) => game.Settings.SetInt(WantedKey, quest.quest_id);

    /// <summary>The quest that the player has come for, or null.</summary>
    public static Quest? TakeWanted(GameHost game)
    {
        var wanted = game.Settings.TakeInt(WantedKey);
        return game.Session.userQuests?.Find(quest => quest.quest_id == wanted);
    }
}
