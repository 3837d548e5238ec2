using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Records;

public sealed partial class Fighter
{
    /// <summary>Slots 0 and 1 hold stones, 2 to 4 the artifacts of the skills, 5 and 6 those of the cards, 10 an item for the battle.</summary>
    public const int FirstSkillSlot = 2, FirstCardSlot = 5, CombatItemSlot = 10;

    public void SetEquipment(int slot_id, Item item)
    {
        if (slot_id == CombatItemSlot)
        {
            combatItem = item;
            return;
        }
        equipments ??= [];
        var worn = equipments.Find(entry => entry.slot_id == slot_id);
        if (worn is null) equipments.Add(worn = new EquippedItem { slot_id = slot_id });
        (worn.rid, worn.item_id) = (item.rid, item.item_id);
    }

    public void RemoveEquipment(int slot_id)
    {
        if (slot_id == CombatItemSlot) combatItem = null;
        else equipments?.RemoveAll(entry => entry.slot_id == slot_id);
    }

    /// <summary>
    /// What the fighter wears does in a battle, under "STONE1", "STONE2" and the codes of the skills and cards.
    /// An entry that fits nothing is left out.
    /// </summary>
    public Dictionary<string, Item.EquipmentEffect>? GetEquipmentEffect()
    {
        if (equipments is null) return null;
        var effects = new Dictionary<string, Item.EquipmentEffect>();
        foreach (var worn in equipments)
        {
            var item = MasterItemData.Find(worn.item_id);
            var (effect, key) = item switch
            {
                { IsStone: true } => (item.GetSpiritStone()?.effect, "STONE" + (worn.slot_id + 1)),
                { IsArtifact: true } => (item.GetArtifact()?.effect, CodeOfSlot(worn.slot_id)),
                _ => default,
            };
            if (effect is not null && !string.IsNullOrEmpty(key)) effects[key] = effect;
        }
        return effects.Count > 0 ? effects : null;
    }

    string? CodeOfSlot(int slot) => slot >= FirstCardSlot
        ? cards.ElementAtOrDefault(slot - FirstCardSlot)?.script_id
        : skills?.ElementAtOrDefault(slot - FirstSkillSlot)?.skill_code;

    /// <summary>The effects of one moment. What sits on a skill or card counts only for that skill, or when none is asked for.</summary>
    public static Dictionary<string, List<Item.EquipmentEffect.Effect>>? SelectEquipmentEvent(
        Item.EquipmentEffect.EventType eventType, Dictionary<string, Item.EquipmentEffect>? equipmentEffect, string skillId)
    {
        if (equipmentEffect is null) return null;
        var selected = new Dictionary<string, List<Item.EquipmentEffect.Effect>>();
        foreach (var (key, effect) in equipmentEffect)
            if (effect.FilterEffect(eventType) is { } list && (!key.Contains("SKI") || skillId is "" || skillId == key)) selected.Add(key, list);
        return selected;
    }

    public Artifact? GetArtifactAtSkill(string skillCode)
    {
        var (position, first) = skillCode.Contains("CRD")
            ? (cards.FindIndex(card => card.script_id == skillCode), FirstCardSlot)
            : (skills?.FindIndex(skill => skill.skill_code == skillCode) ?? -1, FirstSkillSlot);
        if (position < 0) return null;
        var worn = equipments?.Find(entry => entry.slot_id == first + position);
        return worn is null ? null : MasterItemData.Find(worn.item_id)?.GetArtifact();
    }
}
