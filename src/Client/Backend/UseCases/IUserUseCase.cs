using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

/// <summary>
/// The player's account: sign-in, data, battles, fighters and items. The session holds what has changed when an operation ends.
/// Its lists and fighters may be new ones then.
/// </summary>
public interface IUserUseCase
{
    // Sign-in

    /// <summary>Signs in and loads everything the lobby needs, with "2%" to "9%" on its way.</summary>
    Task LogInWithToken(TokenProvider provider);
    /// <summary>Signs in with a name and a password and loads the player's data.</summary>
    Task LogIn(string username, string password);
    void LogOut();
    /// <summary>Loads the settings document.</summary>
    Task FetchConsul();

    // Player's data, each into the session

    /// <summary>Loads the profile and forgets the former player's fighters and teams.</summary>
    Task initialize();
    /// <summary>Loads status, wallet and items, and the fighters if wanted.</summary>
    Task GetUserStatus(bool fetchFighter);
    Task UpdateUserStatus();
    Task GetWallet();
    Task GetItem();
    Task GetFightersList();
    /// <summary>Loads items and fighters.</summary>
    Task UpdateInventory();
    /// <summary>Writes into the session's items which fighter wears them.</summary>
    void SetItemUsedByFighter();

    // Profile and look-ups

    /// <summary>Changes the picture, or the name when the picture is empty.</summary>
    Task UpdateUserProfile(string playerName, string profileImage);
    /// <summary>Loads the player's frames.</summary>
    Task GetFrame();
    Task EquipFrame(int frameID);
    Task RemoveFrame();
    Task<ReferralResponse> GetReferral();
    Task GetHalvoraToken();
    Task GetPublicIP();
    Task<ServerTimeResponse> GetServerTime();
    /// <summary>The demo's board.</summary>
    Task<List<UserScore>> GetLeaderBoard();
    Task SubmitDemoScore(int score);
    /// <summary>Puts the demo's fighters and their team in place of the player's.</summary>
    Task getDemoFighter();

    // Battles

    /// <summary>Opens a part of the game that asks for a code, once for each player.</summary>
    Task OpenDoor(string door, string code);

    /// <summary>Opens the battle that the session has chosen.</summary>
    Task GameStart() => GameStart(isSkip: false);
    /// <param name="isSkip">Nobody will fight it.</param>
    Task GameStart(bool isSkip);
    /// <summary>Reports a battle and learns what it has earned.</summary>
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
    /// <summary>Takes an item off. A missing fighter or a slot below 0 is looked up; an item that nobody wears is left alone.</summary>
    Task RemoveEquipmentFromFighter(Item? item, int slot_id, Fighter? fighter);
    Task<UpgradeRequiredResponse> GetUpgradeEquipmentRequired(int equipmentRID);
    Task UpgradeEquipment(int equipmentRID);

    // Items

    /// <summary>Throws one of an item away or sells it, and writes into the caller's item what is left.</summary>
    Task DeleteItem(Item item, bool isResell);
    Task ItemUse(int rid, int id);
    Task<LootboxResponse> OpenLootBoxItem(int rid);
    Task DecreaseToken(string tokenType, int amount);
}
