using System.Text.Json.Serialization;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Records;

/// <summary>Anything that a player can own or be given.</summary>
public sealed partial class Item
{
    // Currencies, energy and experience as items: in boxes, on price tags and as rewards.
    public const int Experience = 5, Dv = 10, Qel = 11, Ruby = 12, Grit = 13, Fxp = 14, Energy = 15;

    public const int LootBox = 147;

    /// <summary>The item for skipping a mastered stage.</summary>
    public const int SkipPass = 148;

    /// <summary>What only the last boss of the story gives. No recipe, scout or box brings it.</summary>
    public const int Trophy = 10015;

    /// <summary>Items that stand for a new fighter, with the odds of a scout or of the arena.</summary>
    public const int RandomFighter = 3001, ArenaFighter = 3000;

    public enum ItemRariy { COMMON = 1, SUPERIOR, RARE, EPIC, LEGENDARY }

    public enum ItemSkillType { NONE, ATTACK, HEAL, CASTBUFF, CASTDEBUFF }

    public int item_id;
    public string item_code = "";
    public string item_name = "";
    [JsonIgnore] public string description = "";
    public string item_type = "";
    public string item_tier = "";
    public int? amount;
    public int? level = 1;
    public int? rarity = 1;
    public int item_part;
    public int itemSelectedByFighterID;
    /// <summary>The number of this entry in the player's inventory. Null for what isn't there, such as a reward that is shown.</summary>
    public int? rid;
    public int? resell_price = 0;

    /// <summary>The id of the skill that the item has in a battle.</summary>
    [JsonIgnore] public string skill = "";

    /// <summary>Only known in the table. <see cref="IsHeld"/> also knows it of a player's own items.</summary>
    internal bool isHeld;

    [JsonIgnore] public bool IsArtifact => item_type.Equals("artifact", StringComparison.OrdinalIgnoreCase);
    [JsonIgnore] public bool IsStone => item_type.Equals("stone", StringComparison.OrdinalIgnoreCase);

    /// <summary>Can be opened.</summary>
    [JsonIgnore] public bool IsBox => item_code.Contains("ITM_LT", StringComparison.Ordinal);

    /// <summary>Can be upgraded, level by level.</summary>
    [JsonIgnore] public bool IsClothes => item_code.Contains("ITM_EQ", StringComparison.Ordinal);

    /// <summary>Becomes something to wear at the bench.</summary>
    [JsonIgnore] public bool IsMaterial => IsBlueprint || item_code.Contains("ITM_FM", StringComparison.Ordinal);

    /// <summary>A material for clothes, which are only made to be sold.</summary>
    [JsonIgnore] public bool IsBlueprint => item_code.Contains("ITM_BP", StringComparison.Ordinal);

    /// <summary>Gives energy when it is used.</summary>
    [JsonIgnore] public bool IsEnergy => item_code.Contains("ITM_ENG", StringComparison.Ordinal);

    /// <summary>Raises the experience from the next few battles.</summary>
    [JsonIgnore] public bool IsBoost => item_code.Contains("ITM_EX", StringComparison.Ordinal);

    /// <summary>Can be taken into a battle.</summary>
    [JsonIgnore] public bool IsCombatItem => MasterItemData.Find(item_id)?.skill.Length > 0;

    /// <summary>Its wearer takes it into the hand and doesn't put it on.</summary>
    [JsonIgnore] public bool IsHeld => MasterItemData.Find(item_id)?.isHeld == true;

    /// <summary>Whether a fighter wears it, or takes it into battle.</summary>
    [JsonIgnore] public bool IsWorn => itemSelectedByFighterID != 0;

    public Artifact? GetArtifact(GameContent content) => IsArtifact ? content.GetArtifact(item_id) : null;
    public SpiritStone? GetSpiritStone(GameContent content) => IsStone ? content.GetStone(item_id) : null;

    /// <summary>1 to 5. Artifacts and stones have theirs in the content tables.</summary>
    public int GetRarity(GameContent content) => (int?)(GetArtifact(content)?.rarity ?? GetSpiritStone(content)?.rarity) ?? rarity ?? 1;

    /// <summary>What an artifact, or else a stone, sells for in QEL. Common ones are plentiful, and what is rarer takes much more luck to find.</summary>
    public static int PriceOfGear(int rarity, bool isArtifact) => (isArtifact ? 80 : 60) * (ItemRariy)rarity switch
    {
        ItemRariy.COMMON => 40,
        ItemRariy.SUPERIOR => 60,
        ItemRariy.EPIC => 200,
        ItemRariy.LEGENDARY => 500,
        _ => 100,
    } / 100;

    /// <summary>The socket that the item fits: 0 for a skill, 1 to 5 for a shape, 10 for none.</summary>
    public int CheckItemPart(GameContent content) => IsArtifact ? 0 : (int?)GetSpiritStone(content)?.shape ?? 10;

    public string GetItemImagePath() => "Item/" + (IsStone ? "runes/" : IsArtifact ? "artifact/" : "") + item_code;

    public string GetItemBGPath(GameContent content) =>
        IsStone ? "Frame/Stone/STONE" : IsArtifact ? "Frame/Artifact/" + (GetArtifact(content)?.element ?? MasterElementData.Element.EMPTY) : "Frame/Item/ITEM";

    public string GetItemRarityPath() => "Frame/Rarity/" + (IsArtifact || IsStone ? ((ItemRariy)(rarity ?? 1)).ToString() : "");

    public string GetItemElementPath(GameContent content) =>
        "Element/" + (IsArtifact ? (GetArtifact(content)?.element ?? MasterElementData.Element.EMPTY).ToString() : "");

    /// <summary>True if this is the entry with that number in the inventory. Without a number, the kind decides.</summary>
    public bool IsCopy(int? rid, int item_id) => this.rid == rid && (rid is not null || this.item_id == item_id);

    /// <summary>A copy that a screen can change. The rows themselves are shared.</summary>
    public Item Copy() => (Item)MemberwiseClone();
}

/// <summary>An artifact changes the skill or card it is put on.</summary>
public sealed class Artifact
{
    public int id;
    public string item_code = "";
    public string name = "";
    public Item.ItemSkillType type;
    public Item.ItemRariy rarity = Item.ItemRariy.COMMON;
    public MasterElementData.Element element;
    /// <summary>How many spirit points of its element the artifact needs.</summary>
    public int point;
    public string description = "";
    public Item.EquipmentEffect? effect;
}

/// <summary>A spirit stone changes the fighter whose socket it fits.</summary>
public sealed class SpiritStone
{
    public enum ShapeType { STAR = 1, RHOMBUS, TRIANGLE, CIRCLE, HEXAGON }

    public int id;
    public string item_code = "";
    public string name = "";
    public ShapeType shape = ShapeType.STAR;
    public Item.ItemRariy rarity = Item.ItemRariy.COMMON;
    public string description = "";
    public Item.EquipmentEffect? effect;
}

/// <summary>One line of what an upgrade or a recipe requires.</summary>
public sealed class ItemRequired
{
    public string description = "";
    public int? level;
    public int? item_id;
    public string item_name = "";
    public int? amount;
}
