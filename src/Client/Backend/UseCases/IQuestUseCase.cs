using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

/// <summary>Quests, daily rewards, and what partners hear of play.</summary>
public interface IQuestUseCase
{
    /// <summary>Loads the quests into the session, in the order of the board.</summary>
    Task GetQuest();
    Task GetHalvoraQuest();

    /// <summary>
    /// Adds finished steps to a quest, and a step to the quest that follows from it: at once in the session. The task ends when the server has heard of it,
    /// which nobody needs to wait for.
    /// </summary>
    Task QuestComplete(int questID, int subtask);

    /// <summary>Completes the quests that ask for this kind of deed at this place.</summary>
    Task CheckQuestAttribute(string questType, string checkAttribute1, int checkAttribute2);

    // Rewards are in the session's wallet, status and items when these end.

    Task<ClaimQuestResponse> ClaimQuestRewards(int questID);
    Task ClaimCheckinRewards();

    // Reports to partners never fail, and nobody needs to wait for them.

    Task ReportStart();
    Task CompleteEarnAllianceEvent(StageResult result);
    Task CompleteElixirEvent(StageResult result, int pvp_score);
    Task CompleteElixirCraftEvent(int recipe_id);

    /// <summary>A fighter has reached this level.</summary>
    Task CompleteLevelQuest(int level);
}
