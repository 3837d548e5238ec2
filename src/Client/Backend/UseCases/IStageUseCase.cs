using Dorvane.Rules.Messages;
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

    Task<LeaderboardResponse> GetLeaderBoard(string stageId);
    /// <summary>Somebody to fight; the player with an e-mail address, if one is given.</summary>
    Task<FindMatchResponse> PVPFindMatch(string? email);
    Task<MatchListResponse> PVPFindMatchList();
    Task<MatchMakingResponse> PVPMatchMaking(string? attackerEmail, string? defenderEmail);
    Task<BattleLogResponse> GetBattleLog();
    Task<PVPLeaderboardResponse> GetPVPLeaderboard();
}
