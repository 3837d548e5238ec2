using Dorvane.Rules.Records;

namespace DV;

/// <summary>The player's account: sign-in, data, battles, fighters and items.</summary>
public interface IUserUseCase
{
    // Sign-in

    /// <summary>Signs in and loads everything the lobby needs, with "2%" to "9%" on its way. Ends with ALL_SUCCESS.</summary>
    Task LogInWithToken(TokenProvider provider);
    /// <summary>Signs in with a name and a password and loads the player's data. Ends with ALL_SUCCESS.</summary>
    Task LogIn(string username, string password);
    void LogOut();
    /// <summary>Loads the settings document. Ends with ALL_SUCCESS.</summary>
    Task FetchConsul();

    // Player's data

    /// <summary>Loads the profile and forgets the former player's fighters and teams.</summary>
    Task initialize();
    /// <summary>Loads status, wallet and items. Ends with ALL_SUCCESS.</summary>
    Task GetUserStatus(bool fetchFighter);
    Task UpdateUserStatus();
    Task GetWallet();
    Task GetItem();
    Task GetFightersList();
    /// <summary>Loads items and fighters. Ends with ALL_SUCCESS.</summary>
    Task UpdateInventory();
    /// <summary>Writes into the session's items which fighter wears them.</summary>
    void SetItemUsedByFighter();

    // Profile and look-ups

    /// <summary>Changes the picture, or the name when the picture is empty.</summary>
    Task UpdateUserProfile(string playerName, string profileImage);
    Task GetFrame();
    Task EquipFrame(int frameID);
    Task RemoveFrame();
    /// <summary>Ends with ALL_SUCCESS and the <see cref="ReferralResponse"/>.</summary>
    Task GetReferral();
    Task GetHalvoraToken();
    Task GetPublicIP();
    /// <summary>Ends with ALL_SUCCESS and the <see cref="ServerTimeResponse"/>.</summary>
    Task GetServerTime();
    /// <summary>The demo's board comes as the list of <see cref="UserScore"/> of the request.</summary>
    Task GetLeaderBoard();
    Task SubmitDemoScore(int score);
    /// <summary>Puts the demo's fighters and their team in place of the player's.</summary>
    Task getDemoFighter();

    // Battles

    /// <summary>Opens the battle that the session has chosen. Ends with ALL_SUCCESS.</summary>
    Task GameStart();
    /// <summary>Reports a battle. Ends with ALL_SUCCESS and the <see cref="GameEndResponse"/>.</summary>
    Task GameEnd(StageResult stageResult);

    // Fighters. Each ends with ALL_SUCCESS, but for the skill set.

    Task ExchangeExp(int fighterId, int gritAmount);
    /// <summary>Brings the <see cref="UpgradeRequiredResponse"/>.</summary>
    Task GetUpgradeFighterRequired(int fighterID);
    Task SkillUpgrade(int fighterID, int skillUpgradeIndex);
    Task FighterLevelUpgrade(int fighterID, int statsUpgradeIndex, int level);
    Task UpdateCustomSkill(int fighter_id, List<Fighter.CustomSkill> custom_skill);

    // Equipment: the session learns of it with the next load of the inventory.

    Task SaveEquipment(Equipment set);
    Task RemoveEquipment(int fighterID, int slotID);
    /// <summary>Takes an item off. A missing fighter or a slot below 0 is looked up; an item that nobody wears is left alone.</summary>
    Task RemoveEquipmentFromFighter(Item? item, int slot_id, Fighter? fighter);
    /// <summary>The materials come as the <see cref="UpgradeRequiredResponse"/> of the request.</summary>
    Task GetUpgradeEquipmentRequired(int equipmentRID);
    /// <summary>Ends with ALL_SUCCESS.</summary>
    Task UpgradeEquipment(int equipmentRID);

    // Items. Each ends with ALL_SUCCESS.

    /// <summary>Throws one of an item away or sells it, and writes into the caller's item what is left.</summary>
    Task DeleteItem(Item item, bool isResell);
    Task ItemUse(int rid, int id);
    /// <summary>Brings the <see cref="LootboxResponse"/>; the inventory is loaded after that.</summary>
    Task OpenLootBoxItem(int rid);
    Task DecreaseToken(string tokenType, int amount);
}
