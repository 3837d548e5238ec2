using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace DV;

/// <inheritdoc cref="IStageUseCase"/>
sealed class StageUseCase(IGameSession session, ISavedSettings settings, StageRepository repository, IQuestUseCase quests) : BaseUseCase, IStageUseCase
{
    static readonly Dictionary<string, string> AreaNames = new()
    {
        ["STG001"] = "The Streets",
        ["STG002"] = "Train Station",
        ["STG003"] = "District 99",
        ["STG004"] = "The Bar",
        ["STG005"] = "Underground",
        ["STG006"] = "Battle Stadium",
        ["STG007"] = "Toxic Zone",
        ["STG008"] = "Rooftop",
        ["STG009"] = "Sky Tower",
        ["STG010"] = "Dragon Palace",
    };

    public BaseStage? GetCurrentStage() => GetBaseStage(settings.GetString("stage", "STG000_0"));

    public BaseStage? GetBaseStage(string stageId)
    {
        var stage = StageLibrary.Create(stageId);
        // Some stages share the record of another: they go by the number they report, not by their name.
        if (stage is not null && GetStages().Find(record => record.stageId == stage.stageId) is { } record) stage.TakeRecord(record);
        return stage;
    }

    public List<Stage> GetStages() => session.stages ?? [];

    public async Task FetchStage() => session.stages = (await repository.GetStages()).stages;

    public int GetStageResultRate(string stageId) => settings.GetInt(SavedKeys.StageResultRate(session, stageId));

    public bool isCutSceneLoaded(string stageId)
    {
        var key = "IS_CUT_SCENE_LOADED_" + stageId;
        var isShown = settings.GetInt(key) != 0;
        settings.SetInt(key, 1);
        return isShown;
    }

    public string GetAreaName(string areaID) => AreaNames.GetValueOrDefault(areaID, "");

    public Task ReachWaveCheck(string stageID, int passedWave) => quests.CheckQuestAttribute("REACH_WAVE", stageID.ToUpperInvariant(), passedWave);

    public Task<LeaderboardResponse> GetLeaderBoard(string stageId) => repository.GetLeaderBoard(stageId);
    public Task<FindMatchResponse> PVPFindMatch(string? email) => repository.FindMatch(email);
    public Task<MatchListResponse> PVPFindMatchList() => repository.FindMatchList();
    public Task<MatchMakingResponse> PVPMatchMaking(string? attackerEmail, string? defenderEmail) => repository.MatchMaking(attackerEmail, defenderEmail);
    public Task<BattleLogResponse> GetBattleLog() => repository.BattleLog();
    public Task<PVPLeaderboardResponse> GetPVPLeaderboard() => repository.PVPLeaderboard();
}
