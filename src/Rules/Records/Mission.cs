namespace Dorvane.Rules.Records;

/// <summary>What a quest is about, as the column "mission" of quests.tsv names it.</summary>
public static class Mission
{
    /// <summary>Stages of the story, beaten one after the other. The last one is named in <see cref="Quest.attribute1"/>.</summary>
    public const string Story = "STORY", HardStory = "STORY_HARD";

    /// <summary>The first victory on a stage, which is named in <see cref="Quest.attribute1"/>.</summary>
    public const string BeatStage = "BEAT_STAGE";

    /// <summary>The player's own level.</summary>
    public const string Level = "LEVEL";

    /// <summary>A level that four fighters of the player have reached.</summary>
    public const string TeamLevel = "TEAM_LEVEL";

    /// <summary>A division of the arena, counted from 1.</summary>
    public const string Rank = "RANK";

    /// <summary>Stars of the story's stages, hard ones too.</summary>
    public const string Stars = "STARS";

    /// <summary>Enough other quests of the same list.</summary>
    public const string Chest = "CHEST";

    // Deeds, which are counted when they happen.
    public const string SignIn = "SIGN_IN", StartStage = "START_STAGE", ClearStage = "CLEAR_STAGE", StartArena = "START_PVP", WinArena = "WIN_PVP", EarnGrit = "EARN_GRIT", EarnExp = "EARN_EXP",
        Craft = "CRAFT", Buy = "BUY", Train = "TRAIN", RaiseLevel = "RAISE_LEVEL", RaiseSkill = "RAISE_SKILL", Equip = "EQUIP", OpenBox = "OPEN_BOX";

    /// <summary>A fighter whom masters or scouts have brought.</summary>
    public const string Recruit = "RECRUIT";
}
