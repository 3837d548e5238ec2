using Dorvane.Client.Fighters;
using Dorvane.Client.Roster;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using static Dorvane.Rules.Records.Item.EquipmentEffect.Effect;

namespace Dorvane.Client.Inventory;

/// <summary>Tells what things do for whoever wears them.</summary>
static class GearWords
{
    /// <summary>What a fighter gains from an item, the best first. If no stat or attack improves, this is the item's effect in battle.</summary>
    public static IReadOnlyList<string> TellGains(GameHost game, Fighter fighter, int slot, Item item) =>
        Outfit.Foresee(game, fighter, slot, item).Gains is { Count: > 0 } gains ? gains : [TellEffect(game, fighter, slot, item)];

    /// <summary>The first of these gains.</summary>
    public static string TellGain(GameHost game, Fighter fighter, int slot, Item item) => TellGains(game, fighter, slot, item)[0];

    /// <summary>The same in the slot where the item helps most.</summary>
    public static string TellGain(GameHost game, Fighter fighter, Item item) =>
        TellGain(game, fighter, Enumerable.Range(0, Outfit.Slots).MaxBy(slot => Outfit.Gain(game, fighter, slot, item)), item);

    /// <summary>The same for something that may also be used in battle.</summary>
    public static string TellGain(GameHost game, GearUse use) =>
        use.Item.IsCombatItem ? ItemWindow.TellEffect(game, use.Item) : TellGain(game, use.Fighter, use.Slot, use.Item);

    /// <summary>Who falls sooner in the next fight, or else the first of the gains. Where that is hardly felt, but the item also does something of its own, it is that.</summary>
    public static string TellInFight(GameHost game, Fighter fighter, int slot, Item item)
    {
        var forecast = Outfit.Foresee(game, fighter, slot, item);
        if (FewerBlows.Tell(game, forecast) is { Length: > 0 } fewer) return fewer;
        var isHardlyFelt = !forecast.Raised.Any(static gain => gain.IsFelt);
        return isHardlyFelt && Outfit.HasBuffs(game, item) ? TellEffect(game, fighter, slot, item) : TellGain(game, fighter, slot, item);
    }

    /// <summary>What one of several fighters who could use a thing gains by it: first in the measure that is the same for all of them.</summary>
    /// <param name="told">What it does there.</param>
    public static string TellShare(GearUse use, string told) => $"<color=good>+{use.Gain:N0} POWER</color>\n{told.TrimEnd('.')}";

    /// <summary>What it means for a fighter to wear an item: the best gain, the place that it depends on, and what has to be taken off.</summary>
    public static string TellWearing(GameHost game, Fighter fighter, int slot, Item item)
    {
        var dressed = Outfit.Dress(fighter, slot, item);
        if (WhyUseless(game, dressed, slot) is { Length: > 0 } why) return $"<color=bad>it {why}</color>";
        var gain = TellGain(game, fighter, slot, item).TrimEnd('.');
        // Only a figure doesn't say by itself where it counts.
        if (DependsOnPlace(game, item) && Outfit.Foresee(game, fighter, slot, item).Gains.Count > 0) gain += ReadyFighter.Of(game, fighter).positionInTeam == 0 ? " in front" : " right behind the front";
        if (Outfit.WornIn(game, fighter, slot) is not { } worn) return gain;
        var color = Outfit.Improves(game, fighter, slot, item) ? "quiet" : "bad";
        return $"{gain} <color={color}>in place of {worn.item_name} ({ItemWindow.TellEffect(game, worn).TrimEnd('.')})</color>";
    }

    /// <summary>An artifact does the same for everybody, but on another skill: "Critical chance +3 with Cyclone", "50% chance to gain x1 Shield when Scatter is used".</summary>
    static string TellEffect(GameHost game, Fighter fighter, int slot, Item item)
    {
        var (effect, code, ready) = (ItemWindow.TellEffect(game, item), fighter.GetSkillOfSlot(slot, game.Content)?.ID, ReadyFighter.Of(game, fighter));
        var skill = FindSkill(ready);
        var (before, after) = (HitsOf(ready), HitsOf(ReadyFighter.Of(game, Outfit.Dress(fighter, slot, item))));
        if (after > before) return $"{skill?.name} hits {before}% › <color=good>{after}%</color>";
        return skill is { maxDamage: > 0 } ? $"{effect.TrimEnd('.')} with {skill.name}" : ItemWindow.NameSkill(effect, skill);

        SkillCore.Skill? FindSkill(Character one) => one.skillList.Concat(one.cardSkillList).FirstOrDefault(skill => skill.ID == code);

        int HitsOf(Character one) => FindSkill(one) is { maxDamage: > 0 } blow ? Math.Min(100, blow.skillProcess.ForeseeAccuracy(one)) : 0;
    }

    /// <summary>Why the item in a slot does nothing for its wearer: "works only in front". Empty if it helps, if there is none, or if no reason can be told.</summary>
    public static string WhyUseless(GameHost game, Fighter fighter, int slot)
    {
        if (Outfit.WornIn(game, fighter, slot) is not { } worn) return "";
        var worth = Outfit.WorthFor(game, fighter);
        if (worth.Helps(slot)) return "";
        if (DependsOnPlace(game, worn)) return "works only in front";
        var effect = worn.GetArtifact(game.Content)?.effect ?? worn.GetSpiritStone(game.Content)?.effect;
        var parts = effect?.effectList.Values.SelectMany(static some => some).ToList() ?? [];
        if (worn.GetArtifact(game.Content) is not null && effect is not null && fighter.GetSkillOfSlot(slot, game.Content) is { } skill)
        {
            if (parts.Exists(Strength.HelpsEnemy)) return "may help an enemy";
            if (effect.FilterEffect(Item.EquipmentEffect.EventType.SELF_TURN) is not null && !Item.EquipmentEffect.IsSetOffBy(skill)) return $"isn't set off by cards like {skill.name}";
            if (worth.IsIdle(slot)) return $"does nothing here, because {skill.name} can't be used from this place";
        }
        var name = TextMarkup.Plain(fighter.name);
        if (parts.Exists(static part => part.fighterStatType == Fighter.ExtraStatsType.EXTRA_HEAL)) return $"does nothing here, because {name} doesn't heal";
        if (parts.Exists(AddsAccuracy)) return $"does nothing here, because {name} hits without it";
        var change = parts.Find(static part => part.effectType == EffectType.CHANGE_BUFF);
        return change is null ? "" : $"does nothing here, because {name} never gains {FighterWords.NameOf(change.buffType1)}";

        static bool AddsAccuracy(Item.EquipmentEffect.Effect part) =>
            part.skillStatType == SkillCore.ExtraSkillStatType.ACCURACY || part.fighterStatType == Fighter.ExtraStatsType.EXTRA_ACCURACY;
    }

    /// <summary>Whether the item in a slot does nothing for its wearer.</summary>
    public static bool IsUseless(GameHost game, Fighter fighter, int slot) => !Outfit.WorthFor(game, fighter).Helps(slot);

    static bool DependsOnPlace(GameHost game, Item item) =>
        item.GetSpiritStone(game.Content)?.effect?.effectList.Values.Any(static effects => effects.Exists(static effect => effect.conditionType == ConditionType.CHECK_POS)) == true;

    /// <summary>The name of an item, and of the fighter who wears it.</summary>
    public static string TellOwner(GameHost game, Item item) =>
        game.Session.getFighterById(item.itemSelectedByFighterID) is { } wearer ? $"{TextMarkup.Plain(wearer.name)}'s {item.item_name}" : item.item_name;
}
