using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace DV;

/// <summary>
/// All data about the signed-in player, and what one screen leaves for the next.
/// Each load replaces whole lists, so don't keep references to old ones.
/// </summary>
public interface IGameSession
{
    string accessToken { get; set; }
    string elixirUserId { get; set; }
    string elixirNickname { get; set; }
    string halvoraToken { get; set; }
    Consul? consul { get; set; }
    /// <summary>Replaced by the server's content at sign-in.</summary>
    GameContent content { get; set; }
    List<string> sceneHistory { get; }

    string getUserId();
    void setUserId(string id);
    UserInfo? userInfo { get; set; }
    UserStatus? userStatus { get; set; }
    Wallet? wallet { get; set; }
    List<Fighter>? fighters { get; set; }
    List<Item>? items { get; set; }
    List<Frame>? userFrames { get; set; }
    /// <summary>The number of frames that the player can still earn in the story.</summary>
    int framesToEarn { get; set; }
    List<Quest>? userQuests { get; set; }
    List<HalvoraQuest>? halvoraQuests { get; set; }
    Fighter? getFighterById(int? fighterId);
    /// <summary>The cost of the next level, by the fighter's current level, as last sent by the server.</summary>
    Dictionary<int, UpgradeRequiredResponse> levelCosts { get; }

    List<Team>? teams { get; set; }
    int currentTeamId { get; set; }
    int selectedTeamId { get; set; }
    /// <summary>The current team (<see cref="Team.Current"/>), until the player chooses another one for the arena.</summary>
    int attackerTeamId { get; set; }
    int defenderTeamId { get; set; }
    /// <summary>The purpose of the next team screen: 0 the normal team, 1 the arena's attackers, 2 its defenders.</summary>
    int teamSetupType { get; set; }

    List<Stage>? stages { get; set; }
    List<Zone> zones { get; set; }
    string selectedStage { get; set; }
    int selectedStageIndex { get; set; }
    /// <summary>1 is normal, 2 hard.</summary>
    int selectedDifficulty { get; set; }
    int userStageIndex { get; set; }
    int userStageIndexHard { get; set; }

    /// <summary>Mode of the next battle: 1 a stage, 2 the arena.</summary>
    int gameMode { get; set; }
    /// <summary>Identifies the running battle on the server.</summary>
    string sessionToken { get; set; }
    /// <summary>The conditions under which the battle starts, as set by the server.</summary>
    BattleTerms? battleTerms { get; set; }
    /// <summary>Counters of the last battle, for reports.</summary>
    QuestManager questManager { get; set; }

    /// <summary>Turns the market into the arena's shop, and shows arena tokens in the status bar. Set by the arena before it opens the market, which resets it in the end.</summary>
    bool isPVP { get; set; }
    PvpType pvpType { get; set; }
    int pvpBattleId { get; set; }
    string pvpRoomID { get; set; }
    FindMatchResponse? opponentData { get; set; }
    /// <summary>The attacker in a match between two people, as described by the relay.</summary>
    Client? attackerData { get; set; }
    Client? defenderData { get; set; }

    Fighter? mintedFighter { get; set; }
    /// <summary>Whether the player has already called that fighter into the team. The team screen doesn't ask again then.</summary>
    bool isCalledIn { get; set; }
    /// <summary>What has come with the new fighter, and may pay for its training.</summary>
    IReadOnlyList<Item> mintingGifts { get; set; }
    RemovedTeam? removedTeam { get; set; }
    GetRecipeResponse? receipeResponse { get; set; }
    /// <summary>What the market sells, as last sent by the server.</summary>
    List<Product>? products { get; set; }
}

/// <inheritdoc cref="IGameSession"/>
public sealed class GameSession : IGameSession
{
    string _userId = "";

    public string accessToken { get; set; } = "";
    public string elixirUserId { get; set; } = "";
    public string elixirNickname { get; set; } = "";
    public string halvoraToken { get; set; } = "";
    public Consul? consul { get; set; }
    public GameContent content { get; set; } = GameContent.BuiltIn;
    public List<string> sceneHistory { get; } = [];

    public string getUserId() => _userId;
    public void setUserId(string id) => _userId = id;
    public UserInfo? userInfo { get; set; }
    public UserStatus? userStatus { get; set; }
    public Wallet? wallet { get; set; }
    public List<Fighter>? fighters { get; set; }
    public List<Item>? items { get; set; }
    public List<Frame>? userFrames { get; set; }
    public int framesToEarn { get; set; }
    public List<Quest>? userQuests { get; set; }
    public List<HalvoraQuest>? halvoraQuests { get; set; }
    public Fighter? getFighterById(int? fighterId) => fighterId is { } id ? fighters?.Find(fighter => fighter.fighter_id == id) : null;
    public Dictionary<int, UpgradeRequiredResponse> levelCosts { get; } = [];

    public List<Team>? teams { get; set; }
    public int currentTeamId { get; set; }
    public int selectedTeamId { get; set; }
    public int attackerTeamId { get => field == Team.Current ? currentTeamId : field; set; }
    public int defenderTeamId { get => field == Team.Current ? currentTeamId : field; set; }
    public int teamSetupType { get; set; }

    public List<Stage>? stages { get; set; }
    public List<Zone> zones { get; set; } = [.. District.All.Take(2).Select(district => new Zone(district.Zone, district.ZoneName))];
    public string selectedStage { get; set; } = "STG000";
    public int selectedStageIndex { get; set; }
    public int selectedDifficulty { get; set; } = StagePlace.Normal;
    public int userStageIndex { get; set; }
    public int userStageIndexHard { get; set; }

    public int gameMode { get; set; } = 1;
    public string sessionToken { get; set; } = "";
    public BattleTerms? battleTerms { get; set; }
    public QuestManager questManager { get; set; } = new();

    public bool isPVP { get; set; }
    public PvpType pvpType { get; set; }
    public int pvpBattleId { get; set; }
    public string pvpRoomID { get; set; } = "";
    public FindMatchResponse? opponentData { get; set; }
    public Client? attackerData { get; set; }
    public Client? defenderData { get; set; }

    public Fighter? mintedFighter { get; set; }
    public bool isCalledIn { get; set; }
    public IReadOnlyList<Item> mintingGifts { get; set; } = [];
    public RemovedTeam? removedTeam { get; set; }
    public GetRecipeResponse? receipeResponse { get; set; }
    public List<Product>? products { get; set; }
}
