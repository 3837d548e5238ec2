using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Quests;

/// <summary>The quest board: the quests of the day, the week and the story, and the chest for completing enough of them.</summary>
public sealed partial class QuestController(GameHost game) : PlaceScene(game, new(150, 140, 190))
{
    /// <param name="Type">The type of its quests.</param>
    /// <param name="Chest">The id of the quest that represents the chest; 0 for a list without one.</param>
    /// <param name="Needed">How many completed quests open the chest.</param>
    /// <param name="Days">The number of days after which the list is renewed, on a Monday for a week; 0 for never.</param>
    sealed record Board(int Type, string Name, int Chest, int Needed, int Days);

    static readonly Board[] Boards =
    [
        new(Quest.Daily, "DAILY", Quest.DailyChest, Quest.DailyChestNeeds, 1),
        new(Quest.Weekly, "WEEKLY", Quest.WeeklyChest, Quest.WeeklyChestNeeds, 7),
        new(Quest.Story, "STORY", 0, 0, 0),
    ];

    /// <summary>The list that is shown.</summary>
    Board _board = Boards[0];

    List<Quest> Quests => Game.Session.userQuests ?? [];

    /// <summary>The chest of that list. The story has none.</summary>
    Quest? Chest => Quests.Find(quest => quest.quest_id == _board.Chest);

    /// <summary>The order of the quests in the list. A single claim doesn't change it, so that no other button moves under the pointer.</summary>
    List<int> _places = [];

    /// <summary>The quest for which another screen has opened the board, or null.</summary>
    Quest? _wanted;

    /// <summary>The quests of the current list, beginning with the wanted one and those that bring a new fighter.</summary>
    IEnumerable<Quest> Listed => Quests.Where(quest => quest.quest_type == _board.Type && !IsChest(quest))
        .OrderByDescending(quest => quest.quest_id == _wanted?.quest_id && !quest.is_rewards_claimed).ThenByDescending(static quest => quest.IsFighterWaiting);

    /// <summary>The current list if something can be claimed there or from the chest beside it, or else another one with rewards.</summary>
    Board ListToClaim => HasRewards(_board) || Chest is { IsWaiting: true } ? _board : Array.Find(Boards, HasRewards) ?? _board;

    bool HasRewards(Board board) => Quests.Exists(quest => quest.quest_type == board.Type && quest.IsWaiting);

    static bool IsChest(Quest quest) => Array.Exists(Boards, board => board.Chest == quest.quest_id);

    protected override string Place => "Screen/Lobby";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), FetchQuest());

    public override void Start()
    {
        Build();
        _wanted = QuestWay.TakeWanted(Game);
        _tabs.Selected = _wanted is null ? Game.SceneChanger.Page : Math.Max(0, Array.FindIndex(Boards, board => board.Type == _wanted.quest_type));
        OpenBoard(Boards[_tabs.Selected]);
    }

    public override void GoBack() => Game.SceneChanger.BackToLobby();

    /// <summary>If the server doesn't answer, the board shows the last known state.</summary>
    Task FetchQuest() => UseCase.Init(Left).withAction(Game.Backend.Quests.GetQuest).excute();

    /// <summary>Loads the quests again, for a new day, or because the server has refused a claim.</summary>
    async void Reload(Action show)
    {
        await FetchQuest();
        if (!Left.IsCancellationRequested) show();
    }

    void OpenBoard(Board board)
    {
        _board = board;
        Game.SceneChanger.Page = Array.IndexOf(Boards, board);
        Arrange();
        UpdatedQuestBoard();
    }

    /// <summary>Sorts the quests, with what can be done next at the top.</summary>
    void Arrange() => _places = [.. Listed.Select(static quest => quest.quest_id)];

    void UpdatedQuestBoard()
    {
        ShowList();
        ShowChest();
        ShowNextStep();
        // Completes the chest as soon as enough quests are done.
        if (Chest is { is_completed: false } chest && CountDone(_board) >= _board.Needed)
            Game.Popups.Ask(() => Game.Backend.Quests.QuestComplete(chest.quest_id, 1), UpdatedQuestBoard);
    }

    int CountDone(Board board) => Quests.Count(quest => quest.quest_type == board.Type && quest.is_completed);

    void OnClaimClick()
    {
        if (Chest is { is_completed: true } chest) GetReward(chest, _balances.Refresh);
        else Game.Popups.ShowWarnError("Your quest is not complete !!");
    }

    void OnClaimRow(QuestListData row)
    {
        var rewards = row.Rewards;
        GetReward(row.Quest, () => _balances.Collect(rewards));
    }

    /// <summary>Claims the rewards of all lists, and then opens a list in which something is left to claim.</summary>
    void ClaimAll()
    {
        var rewards = RewardsInView(WaitingRewards.Of(Game.Session));
        WaitingRewards.Claim(Game, () =>
        {
            _balances.Collect(rewards);
            _list.Offset = 0;
            var next = ListToClaim;
            _tabs.Selected = Array.IndexOf(Boards, next);
            OpenBoard(next);
        }, () => Reload(UpdatedQuestBoard));
    }

    /// <param name="quest">A completed quest.</param>
    /// <param name="claimed">Called when the server has paid the rewards.</param>
    void GetReward(Quest quest, Action claimed) => Game.Popups.Ask(() => Game.Backend.Quests.ClaimQuestRewards(quest.quest_id), reply =>
    {
        if (IsChest(quest)) OpenChest(quest, reply.fighter);
        else Game.Popups.ShowClaimRewards(quest, reply.fighter, WaitingRewards.Notice);
        claimed();
        UpdatedQuestBoard();
        if (!IsChest(quest)) Greet(reply.fighter, quest);
    }, onError: () => Reload(UpdatedQuestBoard));

    void OpenChest(Quest chest, Fighter? fighter)
    {
        var things = chest.GetRewards().Where(static item => item.item_id != Item.RandomFighter);
        new Unveiling(Game, chest.quest_name, "chest/closed", things) { Notice = WaitingRewards.Notice, Offer = got => WearOffer.Make(Game, got) }.Open(() => Greet(fighter, chest));
    }

    /// <summary>Shows the entrance of a new fighter, after everything else.</summary>
    void Greet(Fighter? newcomer, Quest quest)
    {
        if (newcomer is not null) Newcomers.Show(Game, newcomer, quest.GetRewards());
    }

    void OnGo(Quest quest) => Game.SceneChanger.LoadScene(QuestWay.SceneOf(quest));
}
