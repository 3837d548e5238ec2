using Dorvane.Rules.Records;

namespace DV;

/// <summary>Quests, daily rewards, and what partners hear of play.</summary>
public interface IQuestUseCase
{
    /// <summary>Loads the quests in the order of the board. The session has them once the call is over.</summary>
    Task GetQuest();

    /// <summary>Adds finished steps to a quest, and a step to the quest that follows from it.</summary>
    Task QuestComplete(int questID, int subtask);

    /// <summary>Completes the quests that ask for this kind of deed at this place.</summary>
    Task CheckQuestAttribute(string questType, string checkAttribute1, int checkAttribute2);

    /// <summary>Ends with ALL_SUCCESS. What was won comes before as the <see cref="ClaimQuestResponse"/> of the request.</summary>
    Task ClaimQuestRewards(int questID);

    /// <summary>Ends with ALL_SUCCESS.</summary>
    Task ClaimCheckinRewards();

    Task ReportStart();
    Task CompleteEarnAllianceEvent(StageResult result);
    Task CompleteElixirEvent(StageResult result, int pvp_score);
    Task CompleteElixirCraftEvent(int recipe_id);
}
