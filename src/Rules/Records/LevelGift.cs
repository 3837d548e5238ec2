using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Records;

/// <summary>The stone that a fighter gets with level 4. That level would only raise its stats a little, and nobody would feel it in the next fight.</summary>
public static class LevelGift
{
    public const int Level = 4;

    /// <summary>One for each shape of socket, those that win most fights first; see docs/balance.md. The last one is also the prize of the first street, so somebody wears it already.</summary>
    static readonly (SpiritStone.ShapeType Shape, int Stone)[] Stones =
    [
        (SpiritStone.ShapeType.STAR, 10025), (SpiritStone.ShapeType.TRIANGLE, 10007), (SpiritStone.ShapeType.RHOMBUS, 10006),
        (SpiritStone.ShapeType.CIRCLE, 10013), (SpiritStone.ShapeType.HEXAGON, 10029),
    ];

    /// <summary>The stone for a fighter and the socket for it. It doesn't depend on what is worn there, because the game promises it long before. Null if the level brings none.</summary>
    public static (int Slot, Item Stone)? Of(Fighter fighter, int level) => level != Level ? null
        : (from socket in (int[])[0, 1]
           let place = Array.FindIndex(Stones, one => (int)one.Shape == fighter.GetSocketShape(socket))
           where place >= 0
           orderby place
           select ((int, Item)?)(socket, MasterItemData.Take(Stones[place].Stone, 1)!)).FirstOrDefault();

    public static bool IsFree(Fighter fighter, int socket) => fighter.equipments?.Exists(worn => worn.slot_id == socket) != true;

    /// <summary>Raises a copy of a fighter by one level, as the server does: the fighter puts the stone on if it has an empty socket.</summary>
    public static void TakeLevel(this Fighter fighter, int core)
    {
        var level = fighter.level + 1;
        if (Of(fighter, level) is var (socket, stone) && IsFree(fighter, socket)) fighter.SetEquipment(socket, stone);
        fighter.UpdateUpgradeCoreSlot(level, core);
    }
}
