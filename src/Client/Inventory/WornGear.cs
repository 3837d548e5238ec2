using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Who wears what at the moment when this is created, to put it back later.</summary>
sealed class WornGear(GameHost game)
{
    readonly List<Equipment> _before = Now(game);

    /// <summary>Everything goes back to where it was. First all that is new is taken off, because it may use the element points of what was worn.</summary>
    public async Task Restore()
    {
        var now = Now(game);
        foreach (var added in now.Except(_before)) await game.Backend.User.RemoveEquipment(added.fighter_id, added.slot_id);
        foreach (var removed in _before.Except(now)) await game.Backend.User.SaveEquipment(removed);
    }

    static List<Equipment> Now(GameHost game) =>
        [.. from fighter in game.Session.fighters ?? [] from worn in fighter.equipments ?? [] select new Equipment(worn.slot_id, fighter.fighter_id, worn.rid ?? 0)];
}
