using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

sealed partial class UserUseCase
{
    /// <summary>Reports the end of the last battle again. Set if the server gave no answer. Only the player who has fought it can report it.</summary>
    (string User, Func<Task<GameEndResponse>> Tell)? _unheard;

    /// <summary>The token of the battle that the server has begun last. The session's own is empty as soon as the player chooses another one.</summary>
    string? _lastBattle;

    bool IsStage => session.gameMode == (int)PlayCore.GameMode.Stage;

    public async Task GameStart(bool isSkip)
    {
        // A new battle would make the server drop an earlier one that couldn't be reported, with its rewards.
        await TellLastEnd();
        if (_lacksTables) await LoadTables();
        var start = (IsStage ? StageStart() with { is_skip = isSkip } : ArenaStart()) with { last_battle = _lastBattle };
        // An arena fight begins even without an answer, but would then bring no rewards.
        var reply = await repository.GameStart(start);
        // Without a token, the player would fight for nothing.
        if (reply.session_token.game_token.Length == 0) throw new RequestFailedException(0, "The server didn't start the fight. Please try again.");
        session.sessionToken = _lastBattle = reply.session_token.game_token;
        session.pvpBattleId = reply.pvp_battle_id;
        session.battleTerms = reply.terms;
        if (session.userStatus is { } status) status.current_energy -= reply.energy_use;
        _ = quests.QuestComplete(IsStage ? Quest.StartStage : Quest.StartArena, 1);
        _ = quests.ReportStart();
    }

    GameStartRequest StageStart() => new(session.gameMode, session.selectedStage, session.currentTeamId, 0, 0, "", fighters: Fighters());

    List<int> Fighters() => [.. (teams.getCurrentTeam()?.fighters ?? []).OfType<Fighter>().Select(static fighter => fighter.fighter_id)];

    GameStartRequest ArenaStart()
    {
        var isAgainstBots = session.pvpType == PvpType.HUMAN_VS_AI;
        var (bots, opponent) = (session.selectedStage, session.defenderData?.userData?.user_id ?? 0);
        if (isAgainstBots) session.selectedStage = "PVP";
        var start = new GameStartRequest(session.gameMode, session.selectedStage, session.attackerTeamId, int.Parse(session.getUserId()),
            isAgainstBots ? 0 : opponent, session.pvpRoomID);
        return isAgainstBots ? start with { fighters = Fighters(), bots = bots, rival_id = opponent } : start;
    }

    public Task<GameEndResponse> GameEnd(StageResult stageResult)
    {
        stageResult.gameMode = session.gameMode;
        return IsStage ? StageEnd(stageResult) : ArenaEnd(stageResult);
    }

    async Task<GameEndResponse> StageEnd(StageResult result)
    {
        // Copies, because the player may choose the next stage before the server has answered.
        var (stage, difficulty) = (session.selectedStage, session.selectedDifficulty);
        var wave = result.isPassed ? result.wave + 1 : result.wave;
        // A victory counts here even if the report fails, because the answer can be lost after the server has paid the rewards.
        if (result.progress == 100)
        {
            var stars = SavedKeys.StageResultRate(session, stage);
            settings.SetInt(stars, Math.Max(settings.GetInt(stars), result.resultRate));
            _ = quests.QuestComplete(Quest.ClearStage, 1);
        }
        var report = new StageEndRequest(
            session.sessionToken, session.gameMode, stage, difficulty, result.progress, wave, result.score, result.isPassed, FightersOfReport(),
            result.seed, result.choices);
        // The partners and the play log hear of every battle, also if the server doesn't accept it.
        if (!session.questManager.is_skipStage) _ = quests.CompleteEarnAllianceEvent(result);
        try
        {
            var reply = await Report(() => repository.GameEnd(report));
            if (reply.rewards is { } rewards) Earn(rewards);
            _ = stages.ReachWaveCheck(stage, result.wave);
            if (result.isPassed) _ = quests.CheckQuestAttribute(Mission.BeatStage, stage.ToUpperInvariant(), 0);
            CountEarnings(reply.rewards);
            return reply;
        }
        finally
        {
            result.wave = wave;
            analytics.SendBattleEndEvent(stage, session.userStatus?.level ?? 0, difficulty, result, (teams.getCurrentTeam()?.fighters ?? []).OfType<Fighter>());
            // A stage can also bring a frame, and complete a quest that brings a fighter.
            await Optional(() => Load(fetchFighter: true), GetFrame, quests.GetQuest);
            _ = quests.CompleteElixirEvent(result, 0);
        }
    }

    /// <summary>Keeps the report for later if the server can't be reached, because the rewards would be lost without it.</summary>
    async Task<GameEndResponse> Report(Func<Task<GameEndResponse>> tell)
    {
        try
        {
            return await tell();
        }
        catch (RequestFailedException failure) when (IsUnheard(failure.ErrorCode))
        {
            _unheard = (session.getUserId(), tell);
            throw;
        }
    }

    /// <summary>Repeats the report of the last battle if it hasn't reached the server, so that the rewards are paid.</summary>
    async Task TellLastEnd()
    {
        if (_unheard is not { } end || end.User != session.getUserId()) return;
        try
        {
            await end.Tell();
        }
        catch (RequestFailedException failure) when (!IsUnheard(failure.ErrorCode))
        {
            // The server has answered with a refusal, so the report is done.
        }
        if (_unheard == end) _unheard = null;
        await Optional(() => Load(fetchFighter: false));
    }

    /// <summary>Adds rewards to the session until the server's values are loaded.</summary>
    void Earn(Reward rewards)
    {
        if (session.wallet is { } wallet)
        {
            wallet.dv += rewards.dv ?? 0;
            wallet.qel += rewards.qel ?? 0;
            wallet.grit += rewards.grit ?? 0;
        }
        if (session.userStatus is { } status) status.current_exp += rewards.user_exp ?? 0;
    }

    void CountEarnings(Reward? rewards)
    {
        if (rewards?.grit is > 0 and var grit) _ = quests.QuestComplete(Quest.EarnGrit, (int)Math.Round(grit));
        if (rewards?.user_exp is > 0 and var exp) _ = quests.QuestComplete(Quest.EarnExp, exp);
    }

    async Task<GameEndResponse> ArenaEnd(StageResult result)
    {
        var report = new PvpEndRequest(
            session.sessionToken, session.gameMode, session.pvpBattleId, result.battleResult, FightersOfReport(), result.score, result.isFlawlessVictory ? 1 : 0,
            result.seed, result.choices);
        _ = quests.CompleteEarnAllianceEvent(result);
        var oldScore = session.userStatus?.pvp.pvp_score ?? 0;
        // A fight that the server refuses can still count as a defeat. A new rank can complete a quest that brings a fighter.
        var reply = await Change(() => Report(() => repository.PVPGameEnd(report)), () => Load(fetchFighter: false), quests.GetQuest);
        var newScore = reply.rewards?.pvp_score ?? 0;

        if (result.battleResult == BattleLog.Won) _ = quests.QuestComplete(Quest.WinArena, 1);
        CountEarnings(reply.rewards);
        if (newScore > oldScore) _ = quests.CompleteElixirEvent(result, newScore - oldScore);
        return reply;
    }

    /// <summary>One entry for each position of the team, including empty ones.</summary>
    List<FighterRecentStatus> FightersOfReport() =>
        [.. (teams.getCurrentTeam()?.fighters ?? []).Select(fighter => fighter is null
            ? new FighterRecentStatus(0, 0, 0, 0)
            : new(fighter.fighter_id, fighter.token_id, fighter.total_health, fighter.total_spirit))];
}
