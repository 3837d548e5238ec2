using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Records;

/// <summary>The stone that a fighter gets with level 4, because the small gain in stats would hardly be felt.</summary>
public static class LevelGift
{
    public const int Level = 4;

    /// <summary>Two for each shape of socket, because a fighter may wear one of them already. Those that win most fights come first; see docs/balance.md.</summary>
    static readonly (SpiritStone.ShapeType Shape, int Stone)[] Stones =
    [
        (SpiritStone.ShapeType.STAR, 10025), (SpiritStone.ShapeType.TRIANGLE, 10007), (SpiritStone.ShapeType.RHOMBUS, 10006),
        (SpiritStone.ShapeType.CIRCLE, 10013), (SpiritStone.ShapeType.HEXAGON, 10029),
        (SpiritStone.ShapeType.RHOMBUS, 10011), (SpiritStone.ShapeType.STAR, 10020), (SpiritStone.ShapeType.CIRCLE, 10023),
        (SpiritStone.ShapeType.TRIANGLE, 10022), (SpiritStone.ShapeType.HEXAGON, 10014),
    ];

    /// <summary>A stone that the fighter doesn't wear yet, for an empty socket or else for one where it would be better. Null if the level brings none.</summary>
    public static (int Slot, Item Stone)? Of(Fighter fighter, int level, GameContent content) => level != Level ? null
        : (from socket in (int[])[0, 1]
           from place in Enumerable.Range(0, Stones.Length)
           let id = Stones[place].Stone
           where (int)Stones[place].Shape == fighter.GetSocketShape(socket) && fighter.equipments?.Exists(worn => worn.item_id == id) != true
           let stone = MasterItemData.Take(id, 1)!
           orderby IsFree(fighter, socket) descending, !IsFree(fighter, socket) && new GearWorth(fighter, [], content, new()).Gain(socket, stone) > 0 descending, place
           select ((int, Item)?)(socket, stone)).FirstOrDefault();

    /// <summary>The fighter puts the stone on at once. Otherwise it goes into the bag: what the player has chosen stays on.</summary>
    public static bool IsFree(Fighter fighter, int socket) => fighter.equipments?.Exists(worn => worn.slot_id == socket) != true;

    /// <summary>Lets a copy of a fighter put on the stone that comes with a level, if there is one.</summary>
    public static void TakeGift(this Fighter fighter, int level, GameContent content)
    {
        if (Of(fighter, level, content) is var (socket, stone) && IsFree(fighter, socket)) fighter.SetEquipment(socket, stone);
    }
}
