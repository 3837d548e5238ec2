using Dorvane.Rules.Messages;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Records;

/// <summary>A fighter's data for a battle: everything that the rules read, including its equipment. Server and client create the same fighter from it.</summary>
public sealed class Combatant : IBrief
{
    public int fighter_id, token_id, class_id, rarity_id, generation_id, level;
    public string name = "";
    public string? element;
    public int skill_upgrade_1, skill_upgrade_2, stats_upgrade_1, stats_upgrade_2, stats_upgrade_3;
    public string? custom_skill;

    // Body parts, which bring skills, cards and a few stats.
    public int top, face, pants, body;
    public string? top_element, face_element, pants_element, body_element;

    /// <summary>The items of stones and artifacts by slot.</summary>
    public Dictionary<int, int>? worn;

    /// <summary>The item for the battle: its kind, its number in the player's inventory, and the amount.</summary>
    public int item_id, item_rid, items;

    /// <summary>How many of these items have already been taken from the player for their use.</summary>
    public int items_paid;

    public static Combatant Of(Fighter fighter)
    {
        var worn = fighter.equipments?.Where(static one => one.slot_id != Fighter.CombatItemSlot).ToDictionary(static one => one.slot_id, static one => one.item_id);
        return new()
        {
            fighter_id = fighter.fighter_id,
            token_id = fighter.token_id,
            class_id = fighter.class_id,
            rarity_id = fighter.rarity_id,
            generation_id = fighter.generation_id,
            level = fighter.level,
            name = fighter.name,
            element = fighter.element,
            skill_upgrade_1 = fighter.skill_upgrade_1 ?? 0,
            skill_upgrade_2 = fighter.skill_upgrade_2 ?? 0,
            stats_upgrade_1 = fighter.stats_upgrade_1 ?? 0,
            stats_upgrade_2 = fighter.stats_upgrade_2 ?? 0,
            stats_upgrade_3 = fighter.stats_upgrade_3 ?? 0,
            custom_skill = fighter.custom_skill,
            top = fighter.body_part_top_id ?? 0,
            face = fighter.body_part_top_face_id ?? 0,
            pants = fighter.body_part_pant_id ?? 0,
            body = fighter.body_part_body_id ?? 0,
            top_element = fighter.body_part_top_element,
            face_element = fighter.body_part_face_element,
            pants_element = fighter.body_part_pant_element,
            body_element = fighter.body_part_body_element,
            worn = worn is { Count: > 0 } ? worn : null,
            item_id = fighter.combatItem?.item_id ?? 0,
            item_rid = fighter.combatItem?.rid ?? 0,
            items = fighter.combatItem?.amount ?? 0,
        };
    }

    /// <summary>Creates the fighter for one battle.</summary>
    /// <param name="known">The client's own record of the fighter, which also has its pictures and the items that are left. It isn't changed.</param>
    public Fighter Enter(GameContent content, Fighter? known)
    {
        var fighter = known?.Copy() ?? new() { name = name, rarity_id = rarity_id };
        (fighter.fighter_id, fighter.token_id, fighter.class_id, fighter.generation_id, fighter.level) = (fighter_id, token_id, class_id, generation_id, level);
        (fighter.element, fighter.skill_upgrade_1, fighter.skill_upgrade_2) = (element, skill_upgrade_1, skill_upgrade_2);
        (fighter.stats_upgrade_1, fighter.stats_upgrade_2, fighter.stats_upgrade_3) = (stats_upgrade_1, stats_upgrade_2, stats_upgrade_3);
        (fighter.custom_skill, fighter.customSkills, fighter.skills, fighter.cards) = (custom_skill, [], null, []);
        (fighter.body_part_top_id, fighter.body_part_top_face_id, fighter.body_part_pant_id, fighter.body_part_body_id) = (top, face, pants, body);
        (fighter.body_part_top_element, fighter.body_part_face_element) = (top_element, face_element);
        (fighter.body_part_pant_element, fighter.body_part_body_element) = (pants_element, body_element);
        fighter.equipments = [.. (worn ?? []).Select(static one => new Fighter.EquippedItem { slot_id = one.Key, item_id = one.Value })];
        fighter.combatItem = item_id == 0 ? null : known is null ? FindItem() : known.combatItem?.rid == item_rid ? known.combatItem : null;
        fighter.generateExtraStatus(true, content);
        return fighter;
    }

    Item? FindItem()
    {
        if (MasterItemData.Find(item_id)?.Copy() is not { } item) return null;
        (item.rid, item.amount) = (item_rid, items);
        return item;
    }
}
