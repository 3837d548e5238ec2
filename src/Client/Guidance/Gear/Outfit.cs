using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>What a fighter wears, and what one more thing would change.</summary>
static class Outfit
{
    public const int Slots = Fighter.LastCardSlot + 1;

    /// <summary>The item that a fighter wears in a slot.</summary>
    public static Item? WornIn(GameHost game, Fighter fighter, int slot) =>
        fighter.equipments?.Find(entry => entry.slot_id == slot) is { } worn ? game.Session.items?.Find(item => item.IsCopy(worn.rid, worn.item_id)) : null;

    /// <summary>A copy of the fighter with an item in a slot, whatever is there now.</summary>
    public static Fighter Dress(Fighter fighter, int slot, Item item)
    {
        var dressed = fighter.Copy();
        dressed.RemoveEquipment(slot);
        dressed.SetEquipment(slot, item);
        return dressed;
    }

    /// <summary>A copy of the fighter with all these things.</summary>
    public static Fighter Dress(Fighter fighter, IEnumerable<GearUse> things) => things.Aggregate(fighter.Copy(), static (dressed, thing) => Dress(dressed, thing.Slot, thing.Item));

    /// <param name="lineUp">The team in which it will fight. The default is the present one.</param>
    public static GearWorth WorthFor(GameHost game, Fighter fighter, Fighter?[]? lineUp = null) => new(fighter, lineUp ?? ReadyFighter.TeamMates(game, fighter), game.Content, game.Session.consul ?? new());

    /// <inheritdoc cref="GearWorth.StrengthWith"/>
    public static float StrengthWith(GameHost game, Fighter fighter, int slot, Item item) => WorthFor(game, fighter).StrengthWith(slot, item);

    /// <inheritdoc cref="GearWorth.Gain"/>
    public static float Gain(GameHost game, Fighter fighter, int slot, Item item) => IsAtHand(game, fighter, slot, item) ? WorthFor(game, fighter).Gain(slot, item) : 0;

    /// <summary>Whether an item would make the fighter stronger in a slot. This depends on <see cref="Strength"/>, not on its rarity. Items worn by others don't count.</summary>
    public static bool Improves(GameHost game, Fighter fighter, int slot, Item item) => Gain(game, fighter, slot, item) > 0;

    /// <summary>Whether an item would make the fighter stronger in any slot.</summary>
    public static bool Improves(GameHost game, Fighter fighter, Item item) => Enumerable.Range(0, Slots).Any(slot => Improves(game, fighter, slot, item));

    /// <summary>All items that would improve a slot, the best first.</summary>
    public static IEnumerable<Item> Better(GameHost game, Fighter fighter, int slot)
    {
        var worth = WorthFor(game, fighter);
        return from item in game.Session.items ?? []
               where IsAtHand(game, fighter, slot, item)
               let gain = worth.Gain(slot, item)
               where gain > 0
               orderby gain descending, item.IsWorn
               select item;
    }

    /// <summary>What an item would change in a slot.</summary>
    public static FighterForecast Foresee(GameHost game, Fighter fighter, int slot, Item item) => new(game, fighter, Dress(fighter, slot, item));

    /// <summary>Whether the next fight shows the difference: the item does something of its own there, or makes a stat or an attack clearly better.</summary>
    public static bool IsFelt(GameHost game, Fighter fighter, int slot, Item item) =>
        HasBuffs(game, item) || Foresee(game, fighter, slot, item).Raised.Any(static gain => gain.IsFelt);

    /// <summary>Whether the item does something of its own in a fight.</summary>
    public static bool HasBuffs(GameHost game, Item item) => item.GetArtifact(game.Content)?.effect?.Buffs.Any() == true || item.GetSpiritStone(game.Content)?.effect?.Buffs.Any() == true;

    /// <summary>Whether the item is free and can go into the slot, even if it doesn't improve anything.</summary>
    public static bool IsAtHand(GameHost game, Fighter fighter, int slot, Item item) => IsAtHand(game, fighter, item) && fighter.WhyNotEquip(item, slot, game.Content).Length == 0;

    /// <summary>Whether the item is something to wear that the fighter can have.</summary>
    public static bool IsAtHand(GameHost game, Fighter fighter, Item item, Fighter?[]? lineUp = null) =>
        item.amount > 0 && (item.IsArtifact || item.IsStone) && IsFree(game, fighter, item, lineUp);

    /// <summary>Nobody needs the item whom the fighter would have to ask.</summary>
    public static bool IsFree(GameHost game, Fighter fighter, Item item, Fighter?[]? lineUp = null) => !item.IsWorn || IsLeftBehind(game, fighter, item, lineUp);

    /// <summary>The item is worn by a fighter who is in no team, so a member of a team can take it over. What somebody has just brought along stays until the first training.</summary>
    static bool IsLeftBehind(GameHost game, Fighter fighter, Item item, Fighter?[]? lineUp) =>
        game.Session.getFighterById(item.itemSelectedByFighterID) is not { level: 1, rarity_id: > (int)Fighter.Rarity.Common } && CountTeams(game, fighter.fighter_id, lineUp) > 0 && CountTeams(game, item.itemSelectedByFighterID, lineUp) == 0;

    static int CountTeams(GameHost game, int fighter, Fighter?[]? lineUp)
    {
        var changed = lineUp is null ? null : game.Backend.Teams.getSelectedTeam();
        return game.Backend.Teams.getTeams().Count(team => (team == changed ? lineUp! : [.. team.fighters]).Any(member => member?.fighter_id == fighter));
    }
}
