using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

/// <summary>Quests, daily rewards, and reports to partners.</summary>
public interface IQuestUseCase
{
    /// <summary>Loads the quests into the session, in the order of the board.</summary>
    Task GetQuest();
    Task GetHalvoraQuest();

    /// <summary>
    /// Adds completed steps to a quest, and one step to its follow-up quest. The session is updated immediately. The task ends when the server has been told,
    /// which callers needn't wait for.
    /// </summary>
    Task QuestComplete(int questID, int subtask);

    /// <summary>Completes the quests that ask for an action of this type in this place.</summary>
    Task CheckQuestAttribute(string questType, string checkAttribute1, int checkAttribute2);

    // When these end, the rewards are in the session's wallet, status and items.

    Task<ClaimQuestResponse> ClaimQuestRewards(int questID);

    /// <summary>Claims the rewards of several quests, one after the other, up to the first that the server refuses.</summary>
    Task ClaimQuestRewards(IEnumerable<int> questIDs);
    Task ClaimCheckinRewards();

    // Reports to partners. They never fail, and callers needn't wait for them.

    Task ReportStart();
    Task CompleteEarnAllianceEvent(StageResult result);
    Task CompleteElixirEvent(StageResult result, int pvp_score);
    Task CompleteElixirCraftEvent(int recipe_id);

    /// <summary>Reports that a fighter has reached this level.</summary>
    Task CompleteLevelQuest(int level);
}
