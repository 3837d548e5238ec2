using System.Text.Json.Serialization;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Records;

/// <summary>One fighter of a player's roster, as the server sends it, with what the game derives from it.</summary>
public sealed partial class Fighter
{
    public enum Class { None, AllRounder, Bodyguard, Duelist, Stalker, Acrobat, Trickster, Destroyer, Brawler, Monster }

    public enum Rarity { None, Common, Superior, Rare, Epic, Legendary }

    public enum FighterType { REGULAR, NFT }

    public enum ExtraStatsType
    {
        NONE, EXTRA_DODGE, EXTRA_CRIRATE, EXTRA_CRIDAMAGE, EXTRA_ACCURACY, EXTRA_DEFENSE, EXTRA_RESSTUN, EXTRA_RESDEBUFF, EXTRA_RESMOVE,
        EXTRA_REDUCEDAMAGEFROMAOE, EXTRA_DAMAGETONONEFIGHTER, EXTRA_ULTIMATESKILLDAMAGE, EXTRA_TEAMCOMBODAMAGE, EXTRA_DEBUFFEXECUTEDAMAGE,
        EXTRA_REDUCEDAMAGEOVERTIME, EXTRA_REDUCEDAMAGEFROMNONEFIGHTER, EXTRA_DEBUFFDAMAGE, EXTRA_ATTACK, EXTRA_SPEED, EXTRA_HP, HEALINGOUTGOING, EXTRA_HEAL,
    }

    public int fighter_id;
    public int token_id;
    public string name = "";
    public string description = "";
    public int class_id;
    public string class_name = "";
    public int sub_class_id;
    public string sub_class_name = "";
    public int rarity_id;
    public string rarity = "";
    public int generation_id;
    public string generation_name = "";
    public int fighter_type = (int)FighterType.NFT;
    public string? element;
    public bool is_locked;
    public int coaching_count;
    public int? max_coaching_count;

    // Pictures
    public string? image;
    public string? fighter_sheet_url;
    public string? fighter_card_url;

    // Stats: what the class gives, and what cores add.
    public int total_health;
    public int total_speed;
    public int total_attack;
    public int total_spirit;
    public int extra_health;
    public int extra_speed;
    public int extra_attack;
    public int extra_spirit;
    public float extra_dodge;
    public float extra_criRate;
    public float extra_criDamage;
    public float extra_accuracy;
    public float extra_defense;
    public float extra_ResDebuff;
    public float extra_ResMove;
    public float extra_ResStun;
    public float extra_ReduceDamageFromAOE;
    public float extra_DamageToNoneFighter;
    public float extra_UltimateSkillDamage;
    public float extra_TeamComboDamage;
    public float extra_DebuffExecuteDamage;
    public float extra_ReduceDamageOvertime;
    public float extra_ReduceDamageFromNoneFighter;
    public float extra_DebuffDamage;
    public int? current_health;
    public int? current_spirit;

    // Growth
    public int level;
    public int max_level = 20;
    public int exp;
    public int base_exp;
    public int next_level_exp = 200;
    public int CoreLevel;
    public int skill_point;
    public int? skill_upgrade_1 = 0;
    public int? skill_upgrade_2 = 0;
    public int? stats_upgrade_1 = 0;
    public int? stats_upgrade_2 = 0;
    public int? stats_upgrade_3 = 0;
    public int skillpoint_upgrade_1;
    public int skillpoint_upgrade_2;

    // Skills and cards
    public List<Skill>? skills;
    public List<Card> cards = [];
    public string? custom_skill;
    [JsonIgnore] public List<CustomSkill> customSkills = [];

    /// <summary>For each of the four places in a team, how many of the fighter's skills can be used there.</summary>
    [JsonIgnore] public int[] ppPoint = new int[4];

    /// <summary>Set in live battles, where all fighters use the stats that the server has sent.</summary>
    public bool isDefaultStats;

    // Equipment
    public List<EquippedItem>? equipments;
    [JsonIgnore] public Item? combatItem;
    public int spirit_socket_1 = (int)SpiritStone.ShapeType.CIRCLE;
    public int spirit_socket_2 = (int)SpiritStone.ShapeType.CIRCLE;
    public string? spirit_points;
    public Dictionary<string, int>? spiritPoints;

    // Body parts, which bring skills, cards and a few stats.
    public int? body_part_top_id;
    public int? body_part_top_face_id;
    public int? body_part_pant_id;
    public int? body_part_body_id;
    public string? body_part_top;
    public string? body_part_top_face;
    public string? body_part_pant;
    public string? body_part_body;
    public string? body_part_body_element;
    public string? body_part_top_element;
    public string? body_part_face_element;
    public string? body_part_pant_element;

    // Sent along with a fighter, but not used by any rule.
    public string? top, face, skin, costumeA, costumeB, position;
    public int initialSP;
    public List<CoreBenefit>? coreBenefit;
    public List<SpiritStone>? spiritStones;
    public Item?[] runesData = new Item?[2];

    /// <summary>A new fighter of a class, with the first choice of every upgrade up to its level.</summary>
    public static Fighter Create(Class kind, int id, int level = 1)
    {
        var fighter = new Fighter
        {
            fighter_id = id,
            token_id = id,
            name = kind.ToString(),
            class_id = (int)kind,
            class_name = kind.ToString(),
            rarity_id = (int)Rarity.Common,
            level = level,
            stats_upgrade_1 = level >= 2 ? 1 : 0,
            stats_upgrade_2 = level >= 4 ? 1 : 0,
            stats_upgrade_3 = level >= 6 ? 1 : 0,
            skill_upgrade_1 = level >= 3 ? 1 : 0,
            skill_upgrade_2 = level >= 5 ? 2 : 0,
        };
        fighter.generateExtraStatus(true, GameContent.BuiltIn);
        return fighter;
    }

    /// <summary>A skill of the fighter, with its level of training.</summary>
    public sealed class Skill
    {
        public int skill_id;
        public string skill_code = "";
        public string skill_descriptions = "";
        public int skill_level = 1;

        public Skill Copy() => (Skill)MemberwiseClone();
    }

    /// <summary>One entry of the skill set that a player has put together for automatic play.</summary>
    public sealed class CustomSkill
    {
        public int skillSlot;
        public string skillCode = "";
        public bool isFirstTurn;
        public bool isAlwaysActive;
        public int castRate;

        public CustomSkill Copy() => (CustomSkill)MemberwiseClone();
    }

    public sealed class CoreBenefit
    {
        public int level;
        public int benefit_id;
    }

    public sealed class EquippedItem
    {
        public int? rid;
        public int item_id;
        public int slot_id;
        public int equip_id;
    }

    /// <summary>One of the four founders of the team. They can't leave, because the tutorial and the tournament need them.</summary>
    public bool IsFounder() => generation_id == 0 && token_id <= 1004;

    /// <summary>'o' for each of the four places in a team that suit the class.</summary>
    public string GetClassPosition() => FighterClasses.Find(class_id)?.Position ?? "xxxx";

    /// <summary>Whether the class does badly in a place, counted from 0, and well in another.</summary>
    public bool IsMisplacedAt(int place) => GetClassPosition() is var suits && suits.ElementAtOrDefault(place) == 'x' && suits.Contains('o');

    /// <summary>Whether the fighter can still be a master of recruits. Mercenaries and the first generation never tire of it.</summary>
    public bool CanCoach() => generation_id < 2 || coaching_count < Coaching.MostCoached;

    public string GetMaxCoachingCountString() => generation_id switch { 1 => "∞", > 1 => Coaching.MostCoached.ToString(), _ => "0" };

    public string GetFighterFramePath() => MasterPath.ElementFrame(element);
    public string GetFighterElementPath() => MasterPath.Element(element);

    /// <summary>
    /// Sets the addresses of the pictures for a fighter that was minted elsewhere. In the second generation the sheet can be missing; the pictures are then found by the token's number.
    /// Other fighters have a portrait, and the asset host stores their card without a background next to it.
    /// </summary>
    /// <param name="assetHost">The root address of the asset host.</param>
    /// <param name="cardStorage">What precedes the host's name in the addresses of the cards; empty if they are on the asset host itself.</param>
    public void FindPictures(string assetHost, string cardStorage = "")
    {
        var sheet = $"{assetHost}/nft-fighter/g/1x/{token_id}.png";
        if (generation_id == 2 && (fighter_sheet_url ?? sheet) == sheet)
            (fighter_sheet_url, image) = (sheet, $"{assetHost}/nft-fighter-card/g/4x/{token_id}.png");
        else if (image?.StartsWith(assetHost, StringComparison.Ordinal) == true)
            image = (cardStorage.Length > 0 ? cardStorage + image[(image.IndexOf("://", StringComparison.Ordinal) + 3)..] : image)
                .Replace("/nft-fighter-image/", "/nft-fighter-card/", StringComparison.Ordinal).Replace("/4x/", "/no-bg/", StringComparison.Ordinal);
    }

    /// <summary>Copies the data of a newly recruited fighter.</summary>
    public void GetDataFromMintedFighter(MintedFighter minted)
    {
        var from = minted.properties;
        (image, description, name, fighter_card_url, rarity) = (minted.image, minted.description, minted.name, minted.fighter_card_url, from.rarity);
        skills = [.. from.skills.Select(skill => new Skill { skill_id = skill.skill_id, skill_code = skill.skill_code, skill_descriptions = skill.ability_description })];
        (fighter_sheet_url, rarity_id) = (from.fighter_sheet_url, from.rarity_id);
        // Sent as text. An unreadable number must not lose a fighter that is already paid for.
        token_id = int.TryParse(from.token_id, out var token) ? token : 0;
        (total_health, total_speed, total_attack, total_spirit) = (from.status_health, from.status_speed, from.status_attack, from.status_spirit);
        (class_name, class_id, generation_id, generation_name) = (from.class_name, from.class_id, from.generation_id, from.generation_name);
        (coaching_count, max_coaching_count, fighter_type, fighter_id) = (from.coaching_count, from.max_coaching_count, from.fighter_type, from.fighter_id);
    }

    /// <summary>A copy whose stats and skills can be changed without touching the roster.</summary>
    public Fighter Copy()
    {
        var copy = (Fighter)MemberwiseClone();
        copy.skills = skills?.ConvertAll(static skill => skill.Copy());
        copy.cards = [.. cards];
        copy.equipments = equipments?.ToList();
        copy.ppPoint = [.. ppPoint];
        return copy;
    }

    /// <summary>The fighter as it was recruited: at level 1, untrained and without equipment.</summary>
    public Fighter AsItCame()
    {
        var copy = Copy();
        (copy.level, copy.equipments, copy.combatItem) = (1, null, null);
        (copy.stats_upgrade_1, copy.stats_upgrade_2, copy.stats_upgrade_3) = (0, 0, 0);
        (copy.skill_upgrade_1, copy.skill_upgrade_2) = (0, 0);
        foreach (var skill in copy.skills ?? []) skill.skill_level = 1;
        return copy;
    }

    /// <summary>The fighter for a tournament: at level 1, without equipment, and trained like all others.</summary>
    public Fighter ForTournament()
    {
        var copy = Copy();
        (copy.level, copy.equipments, copy.combatItem, copy.cards) = (1, null, null, []);
        (copy.stats_upgrade_1, copy.stats_upgrade_2, copy.stats_upgrade_3) = (0, 0, 0);
        (copy.skill_upgrade_1, copy.skill_upgrade_2) = (1, 2);
        copy.clearExtraStatus();
        return copy;
    }
}
