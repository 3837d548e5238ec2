/*
 * Builds playable stages and tells how well the player has done in them. Stage records come from
 * the session, where FetchStage has to put them first, and stars come from the saved settings,
 * which LoadStars brings up to the server's values. Progress in the session fills in for victories
 * without saved stars. Matchmaking, battle logs and leaderboards are passed on to the repository,
 * and their replies aren't kept here.
 */
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace DV;

/// <inheritdoc cref="IStageUseCase"/>
sealed class StageUseCase(IGameSession session, ISavedSettings settings, StageRepository repository, IQuestUseCase quests) : BaseUseCase, IStageUseCase
{
    public BaseStage? GetCurrentStage() => GetBaseStage(settings.GetString(SavedKeys.Stage, "STG000_0"));

    /// <summary>
    /// Null if StageLibrary gives no stage for the id. Without a record, the stage stays as the
    /// library made it.
    /// </summary>
    public BaseStage? GetBaseStage(string stageId)
    {
        var stage = StageLibrary.Create(stageId);
        // Some stages have no record of their own, and use that of the stage whose id they report.
        if (stage is not null && (FindRecord(stageId) ?? FindRecord(stage.stageId)) is { } record) stage.TakeRecord(record);
        return stage;
    }

    Stage? FindRecord(string stageId) => GetStages().Find(record => record.stageId == stageId);

    /// <summary>
    /// Before FetchStage this is a new empty list, so adding to it wouldn't change the session.
    /// </summary>
    public List<Stage> GetStages() => session.stages ?? [];

    public async Task FetchStage() => session.stages = (await repository.GetStages()).stages;

    /// <summary>
    /// With a stage index of 5 in the session, an ordinary stage at place 5 has at least one star,
    /// and one at place 6 only what is saved.
    /// </summary>
    public int GetStageResultRate(string stageId) => Math.Max(Remembered(stageId), IsWon(stageId) ? 1 : 0);

    public async Task LoadStars()
    {
        // A victory that the server hasn't heard of yet keeps its stars.
        foreach (var (stage, stars) in (await repository.GetStars()).stages)
            if (stars > Remembered(stage)) settings.SetInt(SavedKeys.StageResultRate(session, stage), stars);
    }

    int Remembered(string stageId) => settings.GetInt(SavedKeys.StageResultRate(session, stageId));

    /// <summary>Whether the server knows of a victory. It brings a star at least, also on a computer where it wasn't won.</summary>
    bool IsWon(string stageId) => StagePlace.Find(stageId) switch
    {
        null => false,
        { IsEvent: true } => session.userQuests?.Exists(quest => quest is { mission_type: Mission.BeatStage, is_completed: true } && quest.attribute1 == stageId) == true,
        var place => place.Index <= (place.Difficulty == StagePlace.Hard ? session.userStageIndexHard : session.userStageIndex),
    };

    /// <summary>
    /// Asking also marks the scene as shown: the first call returns false and later ones true. So
    /// ask only when the scene is about to be played.
    /// </summary>
    public bool isCutSceneLoaded(string stageId)
    {
        var key = "IS_CUT_SCENE_LOADED_" + stageId;
        var isShown = settings.GetInt(key) != 0;
        settings.SetInt(key, 1);
        return isShown;
    }

    public string GetAreaName(string areaID) => District.All.FirstOrDefault(district => district.Id == areaID)?.AreaName ?? "";

    /// <summary>
    /// The wave is counted from 0, and CheckQuestAttribute adds 1: passing 4 fulfils a quest that
    /// needs 5. It compares in upper case, hence the conversion.
    /// </summary>
    public Task ReachWaveCheck(string stageID, int passedWave) => quests.CheckQuestAttribute("REACH_WAVE", stageID.ToUpperInvariant(), passedWave);

    public Task<LeaderboardResponse> GetLeaderBoard(string stageId, bool pictures = true) => repository.GetLeaderBoard(stageId, pictures);

    public Task<FindMatchResponse> PVPFindMatch(string? email) => repository.FindMatch(email);
    public Task<MatchListResponse> PVPFindMatchList() => repository.FindMatchList();
    public Task<MatchMakingResponse> PVPMatchMaking(string? attackerEmail, string? defenderEmail) => repository.MatchMaking(attackerEmail, defenderEmail);
    public Task<BattleLogResponse> GetBattleLog() => repository.BattleLog();
    public Task<PVPLeaderboardResponse> GetPVPLeaderboard(bool pictures = true) => repository.PVPLeaderboard(pictures);
}
