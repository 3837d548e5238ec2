using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

/// <summary>
/// The player's account: sign-in, data, battles, fighters and items. When an operation ends, the session is up to date,
/// and may contain new lists and fighters.
/// </summary>
public interface IUserUseCase
{
    // Sign-in

    /// <summary>Signs in and loads everything the lobby needs. Reports its progress as "2%" to "9%".</summary>
    Task LogInWithToken(TokenProvider provider);
    /// <summary>Signs in with a name and a password and loads the player's data.</summary>
    Task LogIn(string username, string password);
    void LogOut();
    /// <summary>Loads the settings document.</summary>
    Task FetchConsul();

    // Player data, loaded into the session

    /// <summary>Loads the profile and removes the previous player's fighters and teams.</summary>
    Task initialize();
    /// <summary>Loads status, wallet and items, and optionally the fighters.</summary>
    Task GetUserStatus(bool fetchFighter);
    Task UpdateUserStatus();
    Task GetWallet();
    Task GetItem();
    Task GetFightersList();
    /// <summary>Loads items and fighters.</summary>
    Task UpdateInventory();
    /// <summary>Notes in the session's items which fighter wears them.</summary>
    void SetItemUsedByFighter();

    // Profile and look-ups

    /// <summary>Changes the picture if there is one, otherwise the name.</summary>
    Task UpdateUserProfile(string playerName, string profileImage);
    /// <summary>Loads the player's frames.</summary>
    Task GetFrame();
    Task EquipFrame(int frameID);
    Task RemoveFrame();
    Task<ReferralResponse> GetReferral();
    Task GetHalvoraToken();
    Task GetPublicIP();
    Task<ServerTimeResponse> GetServerTime();
    /// <summary>The leaderboard of the demo.</summary>
    Task<List<UserScore>> GetLeaderBoard();
    Task SubmitDemoScore(int score);
    /// <summary>Replaces the player's fighters and teams by those of the demo.</summary>
    Task getDemoFighter();

    // Battles

    /// <summary>Unlocks a part of the game that needs an access code. Each player has to do it only once.</summary>
    Task OpenDoor(string door, string code);

    /// <summary>Starts the battle that is chosen in the session.</summary>
    Task GameStart() => GameStart(isSkip: false);
    /// <param name="isSkip">Whether the battle will be skipped instead of fought.</param>
    Task GameStart(bool isSkip);
    /// <summary>Reports the result of a battle and gets the rewards.</summary>
    Task<GameEndResponse> GameEnd(StageResult stageResult);

    // Fighters

    Task<ExchangeExpResponse> ExchangeExp(int fighterId, int gritAmount);
    Task<UpgradeRequiredResponse> GetUpgradeFighterRequired(int fighterID);
    Task SkillUpgrade(int fighterID, int skillUpgradeIndex);
    Task FighterLevelUpgrade(int fighterID, int statsUpgradeIndex, int level);
    Task UpdateCustomSkill(int fighter_id, List<Fighter.CustomSkill> custom_skill);

    // Equipment

    Task SaveEquipment(Equipment set);
    Task RemoveEquipment(int fighterID, int slotID);
    /// <summary>Changes at once what several fighters wear. If the server refuses a part of it, the rest is done.</summary>
    /// <param name="off">Comes off first, because it may use the spirit points of what is put on.</param>
    Task ChangeOutfits(IReadOnlyCollection<Equipment> off, IReadOnlyCollection<Equipment> on);
    /// <summary>Takes an item off its fighter. A missing fighter or a slot below 0 is looked up. Does nothing if no fighter wears the item.</summary>
    Task RemoveEquipmentFromFighter(Item? item, int slot_id, Fighter? fighter);
    Task<UpgradeRequiredResponse> GetUpgradeEquipmentRequired(int equipmentRID);
    Task UpgradeEquipment(int equipmentRID);

    // Items

    /// <summary>Throws away or sells one copy of an item, and reduces the amount in <paramref name="item"/>.</summary>
    /// <param name="battle">The token of the battle in which the item was used; null if it wasn't used.</param>
    Task DeleteItem(Item item, bool isResell, string? battle = null);
    /// <summary>Sells entries that no fighter wears, one after the other. If the server refuses one, those before it are sold.</summary>
    Task SellItems(IReadOnlyList<Item> items);
    Task ItemUse(int rid, int id);
    /// <summary>Opens several equal boxes, one after the other. If the server refuses one, the answer has what was in those before it.</summary>
    Task<LootboxResponse> OpenLootBoxItem(int rid, int count = 1);
    Task DecreaseToken(string tokenType, int amount);
}
