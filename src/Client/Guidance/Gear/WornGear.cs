using Dorvane.Rules.Messages;

namespace Dorvane.Client.Guidance;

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
                // Several can take the same thing into battle, but only one can wear it.
                worn.RemoveAll(one => one.item_rid == item.rid && !item.IsCombatItem || one.fighter_id == fighter.fighter_id && one.slot_id == slot);
                worn.Add(new(slot, fighter.fighter_id, item.rid ?? 0));
            }
        return new(game) { _worn = worn };
    }

    /// <summary>Only changes what differs.</summary>
    public Task PutOn()
    {
        var now = Now(game);
        List<Equipment> off = [.. now.Except(_worn)], on = [.. _worn.Except(now)];
        return off.Count + on.Count == 0 ? Task.CompletedTask : game.Backend.User.ChangeOutfits(off, on);
    }

    static List<Equipment> Now(GameHost game) =>
        [.. from fighter in game.Session.fighters ?? [] from worn in fighter.equipments ?? [] select new Equipment(worn.slot_id, fighter.fighter_id, worn.rid ?? 0)];
}
