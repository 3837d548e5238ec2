using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Who wears what, to put it on later. At first, that is what they wear at the moment when this is created.</summary>
sealed class WornGear(GameHost game)
{
    List<Equipment> _worn = Now(game);

    /// <summary>What everybody would wear with these things.</summary>
    public WornGear With(IEnumerable<GearShare> shares)
    {
        var worn = _worn.ToList();
        foreach (var (fighter, things) in shares)
            foreach (var (_, slot, item, _) in things)
            {
                worn.RemoveAll(one => one.item_rid == item.rid || one.fighter_id == fighter.fighter_id && one.slot_id == slot);
                worn.Add(new(slot, fighter.fighter_id, item.rid ?? 0));
            }
        return new(game) { _worn = worn };
    }

    /// <summary>Only changes what differs. First all else is taken off, because it may use the spirit points of what comes.</summary>
    public async Task PutOn()
    {
        var now = Now(game);
        foreach (var added in now.Except(_worn)) await game.Backend.User.RemoveEquipment(added.fighter_id, added.slot_id);
        foreach (var removed in _worn.Except(now)) await game.Backend.User.SaveEquipment(removed);
    }

    /// <summary>Who has put something on since then, and who wore it before. That is 0 for what was in the bag.</summary>
    public List<(int To, int From)> FindChanges() => [.. Now(game).Select(now => (now.fighter_id, _worn.Find(old => old.item_rid == now.item_rid)?.fighter_id ?? 0)).Where(static one => one.Item1 != one.Item2)];

    static List<Equipment> Now(GameHost game) =>
        [.. from fighter in game.Session.fighters ?? [] from worn in fighter.equipments ?? [] select new Equipment(worn.slot_id, fighter.fighter_id, worn.rid ?? 0)];
}
