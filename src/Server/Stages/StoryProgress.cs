using Dorvane.Rules.Stages;

namespace Dorvane.Server.Stages;

/// <summary>How far a player has come. The mark of the last stage won is stored, so that new stages don't change the progress of old players.</summary>
static class StoryProgress
{
    /// <summary>The number of the last stage won; 0 for a beginner.</summary>
    public static int GetStoryIndex(this GameRequest request, int difficulty = StagePlace.Normal) =>
        StagePlace.CountUpTo(difficulty, request.Value<int>($"SELECT {Column(difficulty)} FROM player WHERE user_id = @UserId", new { request.UserId }));

    /// <summary>The story goes on stage by stage: winning a later one for practice doesn't skip those before it.</summary>
    public static void AdvanceStory(this GameRequest request, StagePlace won)
    {
        if (won.IsEvent || won.Index != request.GetStoryIndex(won.Difficulty) + 1) return;
        request.Execute($"UPDATE player SET {Column(won.Difficulty)} = @Mark WHERE user_id = @UserId", new { won.Mark, request.UserId });
    }

    /// <summary>The number of stages up to one that a table names; 0 without a name.</summary>
    public static int CountUpTo(string stage) => stage.Length > 0 ? StagePlace.Find(stage)!.Index : 0;

    static string Column(int difficulty) => difficulty == StagePlace.Hard ? "story_mark_hard" : "story_mark";
}
