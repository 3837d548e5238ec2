using Dorvane.Rules.Records;
using static Dorvane.Rules.Records.Item.EquipmentEffect.Effect;

namespace Dorvane.Client.Guidance;

/// <summary>Tells what things do for whoever wears them.</summary>
static class GearWords
{
    /// <summary>The stats and attacks that improve, the best first. If there are none, this is the item's effect in battle.</summary>
    public static IReadOnlyList<string> TellGains(GameHost game, Fighter fighter, int slot, Item item) =>
        Outfit.Foresee(game, fighter, slot, item).Gains is { Count: > 0 } gains ? gains : [TellEffect(game, fighter, slot, item)];

    /// <summary>The first of these gains.</summary>
    public static string TellGain(GameHost game, Fighter fighter, int slot, Item item) => TellGains(game, fighter, slot, item)[0];

    /// <summary>The same in the slot where the item helps most.</summary>
    public static string TellGain(GameHost game, Fighter fighter, Item item) =>
        TellGain(game, fighter, Enumerable.Range(0, Outfit.Slots).MaxBy(slot => Outfit.Gain(game, fighter, slot, item)), item);

    /// <summary>Who falls sooner in the next fight, or else the first of the gains.</summary>
    public static string TellGain(GameHost game, GearUse use)
    {
        var (fighter, slot, item, _) = use;
        if (item.IsCombatItem) return ItemWindow.TellEffect(game, item);
        var fewer = FewerBlows.Tell(game, Outfit.Foresee(game, fighter, slot, item));
        return fewer.Length > 0 ? fewer : TellGain(game, fighter, slot, item);
    }

    /// <summary>An artifact does the same for everybody, but on another skill: "Critical chance +3 with Cyclone", "50% chance to gain x1 Shield when Scatter is used".</summary>
    static string TellEffect(GameHost game, Fighter fighter, int slot, Item item)
    {
        var (effect, skill) = (ItemWindow.TellEffect(game, item), fighter.GetSkillOfSlot(slot, game.Content));
        return skill is { DealsDamage: true } ? $"{effect.TrimEnd('.')} with {skill.name}" : ItemWindow.NameSkill(effect, skill);
    }

    /// <summary>Why the item in a slot does nothing for its wearer: "works only in front". Empty if it helps, or if there is none.</summary>
    public static string WhyUseless(GameHost game, Fighter fighter, int slot)
    {
        if (Outfit.WornIn(game, fighter, slot) is not { } worn || Outfit.WorthFor(game, fighter).Helps(slot)) return "";
        var dependsOnPlace = worn.GetSpiritStone(game.Content)?.effect?.effectList.Values.Any(static effects => effects.Exists(static effect => effect.conditionType == ConditionType.CHECK_POS)) == true;
        return dependsOnPlace ? "works only in front" : $"doesn't help {TextMarkup.Plain(fighter.name)} here";
    }

    /// <summary>The name of an item, and of the fighter who wears it.</summary>
    public static string TellOwner(GameHost game, Item item) =>
        game.Session.getFighterById(item.itemSelectedByFighterID) is { } wearer ? $"{TextMarkup.Plain(wearer.name)}'s {item.item_name}" : item.item_name;
}
