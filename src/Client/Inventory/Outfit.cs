using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Inventory;

/// <summary>What lies in the bag for a fighter to put on.</summary>
static class Outfit
{
    public const int Slots = Fighter.LastCardSlot + 1;

    /// <summary>What a fighter wears in a slot.</summary>
    public static Item? WornIn(GameHost game, Fighter fighter, int slot) =>
        fighter.equipments?.Find(entry => entry.slot_id == slot) is { } worn ? game.Session.items?.Find(item => item.IsCopy(worn.rid, worn.item_id)) : null;

    /// <summary>So much stronger a fighter has to get by it to take something off: a hundredth.</summary>
    const float WorthChanging = .01f;

    /// <summary>A thing would improve a slot at once: the fighter gets stronger by <see cref="Strength"/>, however rare it is. Nobody else has to give it away.</summary>
    public static bool Improves(GameHost game, Fighter fighter, int slot, Item item) => Gain(game, fighter, slot, item) > 0;

    /// <summary>The same of any slot.</summary>
    public static bool Improves(GameHost game, Fighter fighter, Item item) => Enumerable.Range(0, Slots).Any(slot => Improves(game, fighter, slot, item));

    /// <summary>All that would improve a slot, the most helpful first.</summary>
    public static IEnumerable<Item> Better(GameHost game, Fighter fighter, int slot) => Gains(game, fighter, slot).Select(static one => one.Item);

    /// <summary>Of all that lies in the bag, the one thing for each slot that could hold something better.</summary>
    public static IEnumerable<Item> Best(GameHost game, Fighter fighter) => Enumerable.Range(0, Slots).SelectMany(slot => Better(game, fighter, slot).Take(1));

    /// <summary>What to put on next, and where: whatever helps most, in an empty slot before one that could hold something better.</summary>
    public static (int Slot, Item Item)? Next(GameHost game, Fighter fighter) => Enumerable.Range(0, Slots)
        .SelectMany(slot => Gains(game, fighter, slot).Take(1).Select(best => (Slot: slot, best.Item, best.Gain)))
        .OrderBy(best => WornIn(game, fighter, best.Slot) is not null).ThenByDescending(static best => best.Gain)
        .Select(static best => ((int, Item)?)(best.Slot, best.Item)).FirstOrDefault();

    /// <summary>Whom of a team one of these things helps most, and where it is worn. Nothing is named where something better lies in the bag.</summary>
    /// <param name="game">The running game.</param>
    /// <param name="team">The player's own.</param>
    /// <param name="things">Numbers of items. Only what lies in the bag counts.</param>
    public static (Fighter Fighter, int Slot, Item Item)? BestUse(GameHost game, IEnumerable<Fighter> team, IReadOnlyCollection<int> things)
    {
        var bag = (game.Session.items ?? []).Where(item => things.Contains(item.item_id)).ToList();
        var uses = from fighter in team from slot in Enumerable.Range(0, Slots) from item in bag select (Fighter: fighter, Slot: slot, Item: item);
        return uses.Select(use => (Use: use, Gain: Gain(game, use.Fighter, use.Slot, use.Item))).Where(static one => one.Gain > 0)
            .OrderByDescending(static one => one.Gain).Select(static one => ((Fighter Fighter, int Slot, Item Item)?)one.Use)
            .FirstOrDefault(use => Better(game, use!.Value.Fighter, use.Value.Slot).First().item_id == use.Value.Item.item_id);
    }

    static IEnumerable<(Item Item, float Gain)> Gains(GameHost game, Fighter fighter, int slot) => (game.Session.items ?? [])
        .Select(item => (Item: item, Gain: Gain(game, fighter, slot, item))).Where(static one => one.Gain > 0).OrderByDescending(static one => one.Gain);

    /// <summary>How much stronger the fighter would be at once.</summary>
    static float Gain(GameHost game, Fighter fighter, int slot, Item item)
    {
        if (!IsAtHand(game, fighter, slot, item)) return 0;
        var (mates, next) = (ReadyFighter.TeamMates(game, fighter), fighter.Copy());
        Change(next, slot, item);
        var now = Strength.Of(ReadyFighter.Of(game, fighter, mates));
        var gain = Strength.Of(ReadyFighter.Of(game, next, mates)) - now;
        return WornIn(game, fighter, slot) is null || gain > WorthChanging * now ? gain : 0;
    }

    static void Change(Fighter fighter, int slot, Item item)
    {
        fighter.RemoveEquipment(slot);
        fighter.SetEquipment(slot, item);
    }

    /// <summary>What a thing would change in a slot.</summary>
    public static FighterForecast Foresee(GameHost game, Fighter fighter, int slot, Item item) => new(game, fighter, next => Change(next, slot, item));

    /// <summary>What a fighter gains by a thing, the best first. Where no number rises, that is what it does in a battle.</summary>
    public static IReadOnlyList<string> TellGains(GameHost game, Fighter fighter, int slot, Item item) =>
        Foresee(game, fighter, slot, item).Gains is { Count: > 0 } gains ? gains : [ItemWindow.TellEffect(game, item)];

    /// <summary>It lies in the bag and can go into the slot, whatever it is worth there.</summary>
    static bool IsAtHand(GameHost game, Fighter fighter, int slot, Item item) =>
        item is { amount: > 0, itemSelectedByFighterID: 0 } && (item.IsArtifact || item.IsStone) && fighter.WhyNotEquip(item, slot, game.Content).Length == 0;

    /// <summary>So many things in the bag can go into a slot.</summary>
    public static int CountAtHand(GameHost game, Fighter fighter, int slot) => (game.Session.items ?? []).Count(item => IsAtHand(game, fighter, slot, item));

    /// <summary>A slot is empty, and the fighter's spirit points are enough for something there, owned or not.</summary>
    public static bool HasRoom(GameHost game, Fighter fighter, int slot) =>
        WornIn(game, fighter, slot) is null && MasterItemData.masterItemList.Any(item => fighter.WhyNotEquip(item, slot, game.Content).Length == 0);
}
