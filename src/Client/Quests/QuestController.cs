using Dorvane.Client.Recruit;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Quests;

/// <summary>The quest board: what there is to do today, this week and in the story, and the chest for whoever does enough of it.</summary>
public sealed partial class QuestController(GameHost game) : PlaceScene(game, new(150, 140, 190))
{
    /// <param name="Type">Of its quests.</param>
    /// <param name="Chest">The quest that stands for the chest; 0 for a list without one.</param>
    /// <param name="Needed">So many finished quests open it.</param>
    /// <param name="Days">After so many the list begins anew, on a Monday if it is a week; 0 is never.</param>
    sealed record Board(int Type, string Name, int Chest, int Needed, int Days);

    static readonly Board[] Boards = [new(1, "DAILY", Quest.DailyChest, Quest.DailyChestNeeds, 1), new(2, "WEEKLY", Quest.WeeklyChest, Quest.WeeklyChestNeeds, 7), new(4, "STORY", 0, 0, 0)];

    const string FriendKey = "QuestOfFriend";

    /// <summary>The list that is shown, and the one whose chest is: a list without a chest leaves the last one there.</summary>
    Board _board = Boards[0], _chestBoard = Boards[0];

    List<Quest> Quests => Game.Session.userQuests ?? [];

    Quest? Chest => Quests.Find(quest => quest.quest_id == _chestBoard.Chest);

    /// <summary>Its rewards can be claimed.</summary>
    public static bool IsWaiting(Quest quest) => quest is { is_completed: true, is_rewards_claimed: false };

    /// <summary>Whose reward was taken last, and where it stood in the list.</summary>
    (Quest Quest, int Place)? _claimed;

    /// <summary>The quests of the list that is shown, first those that somebody joins for. The next reward comes to where the last one was, so all can be claimed without moving the mouse.</summary>
    List<Quest> Listed
    {
        get
        {
            var listed = Quests.Where(quest => quest.quest_type == _board.Type && !IsChest(quest)).OrderByDescending(static quest => quest.IsFighterWaiting).ToList();
            // After the last reward no GO comes there: a click too many would lead away.
            if (_claimed is (var claimed, var place) && listed.ElementAtOrDefault(place) is { } next && !IsWaiting(next) && listed.Remove(claimed)) listed.Insert(place, claimed);
            return listed;
        }
    }

    static bool IsChest(Quest quest) => Array.Exists(Boards, board => board.Chest == quest.quest_id);

    /// <summary>Rewards that lie there for the taking.</summary>
    public static int CountWaiting(IGameSession session) => (session.userQuests ?? []).Count(IsWaiting);

    /// <summary>The next time, the board opens where somebody waits to join.</summary>
    public static void LeadToFriend(GameHost game) => game.Settings.SetInt(FriendKey, 1);

    protected override string Place => "Screen/Lobby";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), FetchQuest());

    public override void Start()
    {
        Build();
        if (Game.Settings.GetInt(FriendKey) == 1) _tabs.Selected = Math.Max(0, Array.FindIndex(Boards, board => Quests.Exists(quest => quest.quest_type == board.Type && quest.IsFighterWaiting)));
        Game.Settings.SetInt(FriendKey, 0);
        UpdatedQuestBoard(Boards[_tabs.Selected]);
    }

    public override void GoBack() => Game.SceneChanger.BackToLobby();

    /// <summary>Without an answer the board shows what the game knows.</summary>
    Task FetchQuest() => UseCase.Init(Left).withAction(Game.Backend.Quests.GetQuest).excute();

    /// <summary>Another day or week has begun while the player looked on, or the server counts otherwise.</summary>
    async void BeginAnew()
    {
        await FetchQuest();
        if (!Left.IsCancellationRequested) UpdatedQuestBoard(_board);
    }

    void UpdatedQuestBoard(Board board)
    {
        _board = board;
        if (board.Chest > 0) _chestBoard = board;
        ShowList();
        ShowChest();
        // The chest opens by itself as soon as enough quests are done.
        if (Chest is { is_completed: false } chest && CountDone() >= _chestBoard.Needed)
            Game.Popups.Ask(() => Game.Backend.Quests.QuestComplete(chest.quest_id, 1), () => UpdatedQuestBoard(_board));
    }

    int CountDone() => Quests.Count(quest => quest.quest_type == _chestBoard.Type && quest.is_completed);

    void OnClaimClick()
    {
        if (Chest is { is_completed: true } chest) GetReward(chest, _balances.Refresh);
        else Game.Popups.ShowWarnError("Your quest is not complete !!");
    }

    void OnClaimRow(QuestListData row)
    {
        var (quest, place, rewards) = (row.Quest, Listed.IndexOf(row.Quest), row.Rewards);
        GetReward(quest, () =>
        {
            _claimed = (quest, place);
            _balances.Collect(rewards);
        });
    }

    /// <param name="quest">A finished one.</param>
    /// <param name="claimed">The server has paid.</param>
    void GetReward(Quest quest, Action claimed) => Game.Popups.Ask(() => Game.Backend.Quests.ClaimQuestRewards(quest.quest_id), reply =>
    {
        const string notice = "Claim Reward Succesfully!!!";
        if (IsChest(quest)) OpenChest(quest, reply.fighter, notice);
        else Game.Popups.ShowClaimRewards(quest, reply.fighter, notice);
        claimed();
        UpdatedQuestBoard(_board);
        if (!IsChest(quest)) Greet(reply.fighter);
    }, onError: BeginAnew);

    void OpenChest(Quest chest, Fighter? fighter, string notice)
    {
        var things = chest.GetRewards().Where(static item => item.item_id != Item.RandomFighter);
        new Unveiling(Game, chest.quest_name, "chest/closed", things) { Notice = notice }.Open(() => Greet(fighter));
    }

    /// <summary>A fighter has an entrance of its own, after everything else.</summary>
    void Greet(Fighter? newcomer)
    {
        if (newcomer is not null) GachaController.Open(Game, newcomer);
    }

    void OnGo(Quest quest) => Game.SceneChanger.LoadScene(QuestListData.PlaceOf(quest));
}
