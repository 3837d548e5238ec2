using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

/// <inheritdoc cref="IQuestUseCase"/>
sealed partial class QuestUseCase(IGameSession session, ISavedSettings settings, ServerConfig config, UserRepository repository, SessionLoader loader)
    : BaseUseCase, IQuestUseCase
{
    /// <summary>The weekly quest to which each daily quest contributes.</summary>
    static readonly Dictionary<int, int> FollowUps = new() { [1] = 7, [2] = 9, [3] = 8, [4] = 10, [5] = 11, [6] = 12 };

    /// <summary>The number of rewards claimed so far.</summary>
    int _claims;

    public async Task GetQuest()
    {
        var (claims, reply) = (_claims, await repository.GetUserQuest());
        // If a reward was claimed in the meantime, the list may not include that yet, so it is requested again.
        while (claims != _claims) (claims, reply) = (_claims, await repository.GetUserQuest());
        session.userQuests = reply.quests;
        SortQuests();
    }

    public async Task GetHalvoraQuest() => session.halvoraQuests = await repository.GetHalvoraQuest();

    void SortQuests() => session.userQuests = session.userQuests?.OrderByDescending(quest => quest.GetOrder()).ToList();

    Quest? Find(int questID) => session.userQuests?.Find(quest => quest.quest_id == questID);

    public Task QuestComplete(int questID, int subtask)
    {
        if (Find(questID) is not { } quest) return Task.CompletedTask;
        // Signing in counts only once a day. All other actions count for the week, even if the daily quest is already completed.
        var hasFollowUp = FollowUps.TryGetValue(questID, out var next) && (questID != 1 || !quest.is_completed);
        var report = Task.CompletedTask;
        if (!quest.is_completed)
        {
            quest.completed_sub_tasks += subtask;
            quest.is_completed = quest.completed_sub_tasks >= quest.total_sub_task;
            SortQuests();
            // If this report is lost, the next load restores the server's count.
            report = Optional(() => repository.UpdateQuestComplete(questID, subtask));
        }
        return hasFollowUp ? Task.WhenAll(report, QuestComplete(next, 1)) : report;
    }

    public async Task CheckQuestAttribute(string questType, string checkAttribute1, int checkAttribute2)
    {
        foreach (var quest in session.userQuests ?? [])
        {
            if (quest.is_completed || quest.mission_type.ToUpperInvariant() != questType || quest.attribute1.ToUpperInvariant() != checkAttribute1) continue;
            if (quest.attribute2 is null)
            {
                Complete(quest);
                return;
            }
            // Waves are counted from 0.
            var reached = questType == "REACH_WAVE" ? checkAttribute2 + 1 : checkAttribute2;
            if (int.TryParse(quest.attribute2, out var needed) && reached >= needed) Complete(quest);
        }
        if (questType == Mission.BeatStage && checkAttribute1 == "STG002_9") await CompletePartnerQuest("mOZpg1EC", "dJlkf93C");
    }

    void Complete(Quest quest)
    {
        _ = QuestComplete(quest.quest_id, 1);
        quest.is_completed = true;
    }

    // The reward is paid, even if one of the loads fails.

    public async Task<ClaimQuestResponse> ClaimQuestRewards(int questID)
    {
        var reply = await Claim(questID);
        await LoadRewards();
        if (reply.fighter is not null) await Optional(loader.LoadFighters);
        return reply;
    }

    public async Task ClaimQuestRewards(IEnumerable<int> questIDs)
    {
        try
        {
            foreach (var questID in questIDs) await Claim(questID);
        }
        finally
        {
            await LoadRewards();
        }
    }

    async Task<ClaimQuestResponse> Claim(int questID)
    {
        var reply = await repository.UpdateClaimRewards(questID);
        _claims++;
        if (Find(questID) is { } quest) quest.is_rewards_claimed = true;
        SortQuests();
        return reply;
    }

    Task LoadRewards() => Optional(loader.LoadWallet, loader.LoadStatus, loader.LoadItems);

    public async Task ClaimCheckinRewards()
    {
        await repository.GetCheckinClaimReward();
        var daily = session.userStatus?.daily_checkin_info;
        if (daily is not null) daily.is_claim = true;
        await LoadRewards();
        _ = TellPartner(isLastDay: daily?.day == 7);

        async Task TellPartner(bool isLastDay)
        {
            await CompletePartnerQuest("3cyJRFPx", "8FfquBHs");
            if (isLastDay) await CompletePartnerQuest("WzDphzI2", "bfOssY55");
        }
    }
}
