using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace DV;

/// <summary>Stages with the server's data about them, their leaderboards, and the lists of the arena.</summary>
public interface IStageUseCase
{
    /// <summary>The stage of the next battle; null if the saved name is unknown.</summary>
    BaseStage? GetCurrentStage();
    /// <param name="stageId">The class name of a stage.</param>
    BaseStage? GetBaseStage(string stageId);
    List<Stage> GetStages();
    Task FetchStage();

    /// <summary>The most stars that the player has won on a stage.</summary>
    int GetStageResultRate(string stageId);

    /// <summary>Loads the stars that the player has won on other computers.</summary>
    Task LoadStars();

    /// <summary>False at the first call for a stage, true afterwards.</summary>
    bool isCutSceneLoaded(string stageId);
    string GetAreaName(string areaID);
    Task ReachWaveCheck(string stageID, int passedWave);

    Task<LeaderboardResponse> GetLeaderBoard(string stageId, bool pictures = true);
    /// <summary>Finds an opponent: the player with this e-mail address, or any if it is empty.</summary>
    Task<FindMatchResponse> PVPFindMatch(string? email);
    Task<MatchListResponse> PVPFindMatchList();
    Task<MatchMakingResponse> PVPMatchMaking(string? attackerEmail, string? defenderEmail);
    Task<BattleLogResponse> GetBattleLog();
    Task<PVPLeaderboardResponse> GetPVPLeaderboard(bool pictures = true);
}
