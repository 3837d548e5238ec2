using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Records;

public sealed partial class Fighter
{
    /// <summary>Slots 0 and 1 hold stones, 2 to 4 the artifacts of the skills, 5 and 6 those of the cards, 10 an item for the battle.</summary>
    public const int FirstSkillSlot = 2, FirstCardSlot = 5, LastCardSlot = 6, CombatItemSlot = 10;

    /// <summary>The only reason against an artifact that can be solved by taking another one off.</summary>
    public const string TooFewSpiritPoints = "Spirit point not enough";

    /// <summary>Why an item can't go into a slot; empty if it can. Screens check this before they ask the server, which checks the same.</summary>
    public string WhyNotEquip(Item item, int slot, GameContent content)
    {
        if (item.IsArtifact) return WhyNotEquipArtifact(item, slot, content);
        var fits = item.GetSpiritStone(content) is { } stone ? slot is 0 or 1 && (int)stone.shape == GetSocketShape(slot) : slot == CombatItemSlot && item.IsCombatItem;
        return fits ? "" : $"{item.item_name} doesn't fit here.";
    }

    /// <summary>True if a slot fits the item, even if other artifacts use up its spirit points now.</summary>
    public bool CanEverWear(Item item, GameContent content) => Enumerable.Range(0, LastCardSlot + 1).Any(slot => CanEverWear(item, slot, content));

    /// <summary>True if this slot fits the item, even if other artifacts use up its spirit points now.</summary>
    public bool CanEverWear(Item item, int slot, GameContent content) => WhyNotEquip(item, slot, content) is "" or TooFewSpiritPoints;

    string WhyNotEquipArtifact(Item item, int slot, GameContent content)
    {
        if (item.GetArtifact(content) is not { } artifact) return "No artifact.";
        if (slot is < FirstSkillSlot or > LastCardSlot) return $"{item.item_name} doesn't fit here.";
        var element = artifact.element.ToString();
        if (spiritPoints?.ContainsKey(element) != true) return "This artifact not match the spirit point.";
        if (GetSkillOfSlot(slot, content) is not { } skill) return "No skill in this index";
        if (skill.skillAttackType == SkillCore.SkillAttackType.Attack && artifact.type != Item.ItemSkillType.ATTACK) return "Mismatched types. Should be the attack type";
        if (skill.skillAttackType == SkillCore.SkillAttackType.CastBuff && artifact.type is not (Item.ItemSkillType.HEAL or Item.ItemSkillType.CASTBUFF))
            return "Mismatched types. Should be the buff type";
        // The replaced artifact frees its points, and so does this one if it is moved from another slot.
        return GetFreeSpiritPoints(element, content, worn => worn.slot_id != slot && worn.rid != item.rid) < artifact.point ? TooFewSpiritPoints : "";
    }

    /// <summary>The spirit points of an element that the worn artifacts leave free.</summary>
    public int GetFreeSpiritPoints(string element, GameContent content, Func<EquippedItem, bool>? counts = null) => (spiritPoints?.GetValueOrDefault(element) ?? 0)
        - (equipments ?? []).Where(counts ?? (static _ => true))
            .Sum(worn => MasterItemData.Find(worn.item_id)?.GetArtifact(content) is { } artifact && artifact.element.ToString() == element ? artifact.point : 0);

    /// <summary>The shape of the stones that fit a socket.</summary>
    public int GetSocketShape(int slot) => slot == 0 ? spirit_socket_1 : spirit_socket_2;

    /// <summary>The skill or card that an artifact in this slot works on.</summary>
    public SkillCore.Skill? GetSkillOfSlot(int slot, GameContent content) => CodeOfSlot(slot) is { } code ? content.GetSkill(code) : null;

    /// <summary>Puts an item into a slot. It leaves the slot where the fighter has worn it before.</summary>
    public void SetEquipment(int slot_id, Item item)
    {
        if (slot_id == CombatItemSlot)
        {
            combatItem = item;
            return;
        }
        equipments ??= [];
        if (item.rid > 0) equipments.RemoveAll(worn => worn.rid == item.rid && worn.slot_id != slot_id);
        // Copies of the fighter share the old entry, so it is replaced and not changed.
        var (worn, place) = (new EquippedItem { slot_id = slot_id, rid = item.rid, item_id = item.item_id }, equipments.FindIndex(entry => entry.slot_id == slot_id));
        if (place < 0) equipments.Add(worn);
        else equipments[place] = worn;
    }

    public void RemoveEquipment(int slot_id)
    {
        if (slot_id == CombatItemSlot) combatItem = null;
        else equipments?.RemoveAll(entry => entry.slot_id == slot_id);
    }

    /// <summary>
    /// The effects of the fighter's equipment: those of a stone by its <see cref="Item.EquipmentEffect.KeyOfStone"/>, those of an artifact by the code of its skill or card.
    /// Equipment that fits nothing is left out.
    /// </summary>
    public Dictionary<string, Item.EquipmentEffect>? GetEquipmentEffect(GameContent content)
    {
        if (equipments is null) return null;
        var effects = new Dictionary<string, Item.EquipmentEffect>();
        foreach (var worn in equipments)
        {
            var (item, key) = (MasterItemData.Find(worn.item_id), KeyOf(worn));
            var effect = item?.GetSpiritStone(content)?.effect ?? item?.GetArtifact(content)?.effect;
            if (effect is not null && !string.IsNullOrEmpty(key)) effects[key] = effect;
        }
        return effects.Count > 0 ? effects : null;
    }

    /// <summary>The name of the equipment with this key among the effects.</summary>
    public string? GetNameOfEquipment(string key) => equipments?.Find(worn => KeyOf(worn) == key) is { } worn ? MasterItemData.Find(worn.item_id)?.item_name : null;

    string? KeyOf(EquippedItem worn) => MasterItemData.Find(worn.item_id) switch
    {
        { IsStone: true } => Item.EquipmentEffect.KeyOfStone(worn.slot_id),
        { IsArtifact: true } => CodeOfSlot(worn.slot_id),
        _ => null,
    };

    string? CodeOfSlot(int slot) => slot >= FirstCardSlot
        ? cards.ElementAtOrDefault(slot - FirstCardSlot)?.script_id
        : skills?.ElementAtOrDefault(slot - FirstSkillSlot)?.skill_code;

    /// <summary>The effects of the fighter's equipment at one event.</summary>
    public Dictionary<string, List<Item.EquipmentEffect.Effect>>? SelectEquipmentEvent(Item.EquipmentEffect.EventType eventType, GameContent content) =>
        SelectEquipmentEvent(eventType, GetEquipmentEffect(content), "");

    /// <summary>The effects at one event. An artifact only counts for its own skill or card, unless <paramref name="skillId"/> is empty.</summary>
    public static Dictionary<string, List<Item.EquipmentEffect.Effect>>? SelectEquipmentEvent(
        Item.EquipmentEffect.EventType eventType, Dictionary<string, Item.EquipmentEffect>? equipmentEffect, string skillId)
    {
        if (equipmentEffect is null) return null;
        var selected = new Dictionary<string, List<Item.EquipmentEffect.Effect>>();
        foreach (var (key, effect) in equipmentEffect)
            if (effect.FilterEffect(eventType) is { } list && (Item.EquipmentEffect.IsOfStone(key) || skillId is "" || skillId == key)) selected.Add(key, list);
        return selected;
    }

    public Artifact? GetArtifactAtSkill(string skillCode, GameContent content)
    {
        var (position, first) = SkillCore.IsCard(skillCode)
            ? (cards.FindIndex(card => card.script_id == skillCode), FirstCardSlot)
            : (skills?.FindIndex(skill => skill.skill_code == skillCode) ?? -1, FirstSkillSlot);
        if (position < 0) return null;
        var worn = equipments?.Find(entry => entry.slot_id == first + position);
        return worn is null ? null : MasterItemData.Find(worn.item_id)?.GetArtifact(content);
    }
}
