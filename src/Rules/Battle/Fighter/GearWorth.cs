using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Battle;

/// <summary>What things to wear are worth to a fighter. The game's advice and the server's choice of rewards agree by it.</summary>
/// <param name="fighter">As it is now. Later changes aren't noticed.</param>
/// <param name="lineUp">The team in which the fighter stands, if it is in one.</param>
/// <param name="settings">The levels that unlock skills.</param>
public sealed class GearWorth(Fighter fighter, IReadOnlyList<Fighter?> lineUp, GameContent content, Consul settings)
{
    /// <summary>The smallest gain that is worth replacing a worn item, and one that is rarer, as a share of the fighter's strength.</summary>
    const float WorthChanging = .01f, WorthLosingRare = .03f;

    readonly bool?[] _helps = new bool?[Fighter.LastCardSlot + 1];
    float? _now;

    float Now => _now ??= Rate(fighter);

    /// <summary>Whether the fighter would be weaker without what it wears in a slot.</summary>
    public bool Helps(int slot) => _helps[slot] ??= WornIn(slot) is not null && Now > Rate(Change(slot, null));

    /// <summary>How strong the fighter would be with an item in a slot, whatever is there now.</summary>
    public float StrengthWith(int slot, Item item) => Rate(Change(slot, item));

    /// <summary>
    /// How much stronger the fighter would be. 0 if the item can't be worn, or isn't worth replacing another one:
    /// something rarer isn't replaced for a little more of a stat, unless it does nothing for its wearer.
    /// </summary>
    public float Gain(int slot, Item item)
    {
        if (fighter.WhyNotEquip(item, slot, content).Length > 0) return 0;
        var worn = WornIn(slot);
        var gain = StrengthWith(slot, item) - Now;
        if (worn is null) return Math.Max(0, gain);
        return gain > Now * (item.GetRarity(content) < worn.GetRarity(content) && Helps(slot) ? WorthLosingRare : WorthChanging) ? gain : 0;
    }

    /// <summary>Whether a gain is more than a trifle.</summary>
    public bool IsClear(float gain) => gain > WorthChanging * Now;

    Item? WornIn(int slot) => fighter.equipments?.Find(entry => entry.slot_id == slot) is { } worn ? MasterItemData.Find(worn.item_id) : null;

    float Rate(Fighter one) => Strength.Of(ReadyTeam.Of(one, lineUp, content, settings));

    Fighter Change(int slot, Item? item)
    {
        var changed = fighter.Copy();
        changed.RemoveEquipment(slot);
        if (item is not null) changed.SetEquipment(slot, item);
        return changed;
    }
}
