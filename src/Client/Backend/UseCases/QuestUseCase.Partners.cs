/*
 * Sends completed partner quests, battle results and crafting events to outside services. Battles
 * and crafting start these reports without waiting for them. A partner quest is marked in the
 * saved settings after its answer and not sent again, whereas events go out on every call. The
 * figures of a battle come from session.questManager and the caller's StageResult, so a report has
 * to start while the session still holds that battle.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace DV;

// Reports to partners. The game doesn't depend on them: those that fail are dropped.
sealed partial class QuestUseCase
{
    /// <summary>Fighters of the game's own server don't get this far, but other servers may allow higher levels.</summary>
    const int LevelOfQuest = 8;

    Task CompletePartnerQuest(string development, string production) => CompletePartnerQuest(config.isDev ? development : production);

    /// <summary>Reports each quest of the partner once per device. It counts as reported only when the partner has answered.</summary>
    async Task CompletePartnerQuest(string quest)
    {
        var key = "GameSessionHALVORA_QUEST_COMPLETE_" + quest;
        // A missing entry reads as FALSE, and any other text counts as already reported.
        if (quest.Length == 0 || session.halvoraToken.Length == 0 || settings.GetString(key, "FALSE") != "FALSE") return;
        await Optional(async () =>
        {
            await repository.CompleteHalvoraQuest(quest, session.userInfo?.walletAddress ?? "");
            settings.SetString(key, "TRUE");
        });
    }

    public Task CompleteLevelQuest(int level) => level == LevelOfQuest ? CompletePartnerQuest(config.halvoraLevelQuest) : Task.CompletedTask;

    public Task ReportStart() => Optional(() => repository.EarnAllianceEventsAPI(new GameEvent(GameEvent.Start, null, null)));

    public async Task CompleteEarnAllianceEvent(StageResult result)
    {
        // A copy, because the next battle may begin before the first report has arrived.
        var battle = session.questManager;
        await Optional(() => repository.EarnAllianceEventsAPI(StageComplete(result, SetTraitQuest(result))));
        if (result.gameMode != (int)PlayCore.GameMode.Stage) return;
        // Sends one event per pair of boss and element, so a boss listed with two elements gives
        // two events, one after the other.
        foreach (var (boss, elements) in battle.defeat_boss)
            foreach (var element in elements)
                await Optional(() => repository.EarnAllianceEventsAPI(new GameEvent("DEFEAT_BOSS", null, new() { ["boss_name"] = boss, ["defeat_element"] = element })));
    }

    /// <summary>
    /// The arena passes the points gained, not the total: a rise from 1200 to 1215 arrives as 15.
    /// Stages pass 0.
    /// </summary>
    public async Task CompleteElixirEvent(StageResult result, int pvp_score)
    {
        if (session.elixirUserId.Length == 0) return;
        // The dictionary is new on each call, so the added score doesn't get into the other event.
        var traits = SetTraitQuest(result);
        traits["pvp_score"] = pvp_score;
        await Optional(() => repository.ElixirEventsAPI(StageComplete(result, traits)));
    }

    public async Task CompleteElixirCraftEvent(int recipe_id)
    {
        if (session.elixirUserId.Length > 0) await Optional(() => repository.ElixirCraftEventsAPI(recipe_id));
    }

    static GameEvent StageComplete(StageResult result, Dictionary<string, object> traits) => new("STAGE_COMPLETE", result.isPassed ? 1 : 0, traits);

    Dictionary<string, object> SetTraitQuest(StageResult result)
    {
        var battle = session.questManager;
        // The survive count is the number of filled places in the current team, or 0 without such
        // a team. Without a user status, division 0 decides the rank.
        return new()
        {
            ["game_mode"] = result.gameMode,
            ["stage_index"] = battle.stage_index,
            ["move_count"] = battle.move_count,
            ["heal_amount"] = battle.heal_amount,
            ["supermove_count"] = battle.supermove_count,
            ["star_result"] = result.resultRate,
            ["score_result"] = result.score,
            ["max_round_use"] = battle.max_round_use,
            ["skip_turn_count"] = battle.skip_turn_count,
            ["fighter_survive_count"] = session.teams?.Find(team => team.teamId == session.currentTeamId)?.fighters.Count(fighter => fighter is not null) ?? 0,
            ["major_division"] = MasterRankData.GetRank(session.userStatus?.pvp.pvp_division ?? 0).rankTier,
        };
    }
}
