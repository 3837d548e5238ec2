/*
 * Holds one recruited fighter as a tree of plain fields, with no logic or checks. The outer object
 * carries the card's texts and pictures, and its properties hold the stats, class and generation
 * along with the lists of skills and traits. Texts and lists start empty, so a field that is never
 * filled reads as empty or 0, not null, except for the two nullable numbers.
 */
namespace Dorvane.Rules.Records;

/// <summary>A newly recruited fighter, as the server sends it.</summary>
public sealed class MintedFighter
{
    public string image = "";
    public string description = "";
    public string name = "";
    public string fighter_card_url = "";
    public Properties properties = new();

    // The usual metadata of a token, which no screen shows.
    public List<Attribute> attributes = [];
    public string image_data = "";
    public string external_url = "";
    public string background_color = "";
    public string animation_url = "";
    public string youtube_url = "";

    /// <summary>
    /// Within the outer class this name hides System.Attribute.
    /// </summary>
    public sealed class Attribute
    {
        public string value = "";
        public string trait_type = "";
        public string display_type = "";
    }

    public sealed class Properties
    {
        public string rarity = "";
        public List<MintedSkill> skills = [];
        /// <summary>
        /// The elements are traits, although the field is called abilities; skills have their own
        /// list.
        /// </summary>
        public List<MintedTrait> abilities = [];
        public string fighter_sheet_url = "";
        public int rarity_id;
        /// <summary>A number, sent as a text.</summary>
        public string token_id = "";
        public int status_health;
        public int status_speed;
        public int status_attack;
        public int status_spirit;
        public string class_name = "";
        public int class_id;
        public string class_icon_url = "";
        public int generation_id;
        public string generation_name = "";
        public int coaching_count;
        /// <summary>
        /// Null means that no maximum was given, which differs from a maximum of 0.
        /// </summary>
        public int? max_coaching_count;
        /// <summary>
        /// Can be null, whereas the partner's name is then still an empty text by default.
        /// </summary>
        public int? partner_id;
        public string partner_name = "";
        public int fighter_id;
        public int fighter_type;
    }

    public sealed class MintedSkill
    {
        public int skill_id;
        public string skill_code = "";
        public string skill_name = "";
        public string ability_description = "";
        public string image_url = "";
    }

    public sealed class MintedTrait
    {
        public int ability_id;
        public string ability_name = "";
        public string image_url = "";
    }
}
