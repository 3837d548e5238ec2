using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace DV;

/// <summary>Stages with what the server says of them, their boards, and the lists of the arena.</summary>
public interface IStageUseCase
{
    /// <summary>The stage of the next battle; null when the saved name is no stage's.</summary>
    BaseStage? GetCurrentStage();
    /// <param name="stageId">The name of a stage's class.</param>
    BaseStage? GetBaseStage(string stageId);
    List<Stage> GetStages();
    Task FetchStage();

    /// <summary>The best stars that the player has won on a stage.</summary>
    int GetStageResultRate(string stageId);
    /// <summary>False at the first call for a stage, true ever after.</summary>
    bool isCutSceneLoaded(string stageId);
    string GetAreaName(string areaID);
    Task ReachWaveCheck(string stageID, int passedWave);

    /// <summary>The board comes as the <see cref="LeaderboardResponse"/> of the request.</summary>
    Task GetLeaderBoard(string stageId);
    /// <summary>The opponent comes as the <see cref="FindMatchResponse"/> of the request.</summary>
    Task PVPFindMatch(string? email);
    /// <summary>The opponents come as the <see cref="MatchListResponse"/> of the request.</summary>
    Task PVPFindMatchList();
    /// <summary>The two sides come as the <see cref="MatchMakingResponse"/> of the request.</summary>
    Task PVPMatchMaking(string? attackerEmail, string? defenderEmail);
    /// <summary>Ends with ALL_SUCCESS and the <see cref="BattleLogResponse"/>.</summary>
    Task GetBattleLog();
    /// <summary>Ends with ALL_SUCCESS and the <see cref="PVPLeaderboardResponse"/>.</summary>
    Task GetPVPLeaderboard();
}
