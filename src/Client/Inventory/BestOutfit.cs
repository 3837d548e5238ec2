using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>
/// Finds the things with which a fighter is strongest, among all that it wears and that it could put on.
/// A good artifact may have to make room for two that need fewer element points, which no single change shows.
/// </summary>
sealed class BestOutfit
{
    /// <summary>What is as good as something else stays on.</summary>
    const float Staying = 1;

    readonly GameHost _game;
    readonly Fighter _dressed;

    /// <summary>For each slot, equal things together with what one of them adds, the best first.</summary>
    readonly List<(List<Item> Same, float Gain)>[] _choices;
    readonly Item?[] _chosen = new Item?[Outfit.Slots], _best = new Item?[Outfit.Slots];
    float _most;

    BestOutfit(GameHost game, Fighter fighter)
    {
        (_game, _dressed) = (game, fighter.Copy());
        for (var slot = 0; slot < Outfit.Slots; slot++) _dressed.RemoveEquipment(slot);
        var (worth, bare) = (Outfit.WorthFor(game, _dressed.Copy()), Rate(game, _dressed));
        _choices = [.. Enumerable.Range(0, Outfit.Slots).Select(slot => (game.Session.items ?? [])
            .Where(item => Outfit.IsAtHand(game, _dressed, slot, item) || item.itemSelectedByFighterID == fighter.fighter_id && _dressed.WhyNotEquip(item, slot, game.Content).Length == 0)
            .OrderByDescending(item => item.itemSelectedByFighterID == fighter.fighter_id).ThenBy(static item => item.itemSelectedByFighterID).GroupBy(static item => item.item_id)
            .Select(same => (same.ToList(), Gain: worth.StrengthWith(slot, same.First()) - bare + (Outfit.WornIn(game, fighter, slot)?.item_id == same.Key ? Staying : 0)))
            .Where(static one => one.Gain > Staying).OrderByDescending(static one => one.Gain).ToList())];
        // Stones and artifacts don't compete for the same points.
        Choose(0, Fighter.FirstSkillSlot, 0);
        (_most, _chosen[0], _chosen[1]) = (0, _best[0], _best[1]);
        Choose(Fighter.FirstSkillSlot, Outfit.Slots, 0);
    }

    /// <summary>What has to change for the best outfit, with null where something is only taken off. Empty if the fighter couldn't be stronger.</summary>
    public static List<(int Slot, Item? Item)> Find(GameHost game, Fighter fighter)
    {
        var best = new BestOutfit(game, fighter)._best;
        List<(int Slot, Item? Item)> changes = [.. best.Index().Where(one => one.Item?.item_id != Outfit.WornIn(game, fighter, one.Index)?.item_id)];
        return Rate(game, Dress(fighter, changes)) > Rate(game, fighter) + Staying ? changes : [];
    }

    /// <summary>A copy of the fighter after these changes.</summary>
    public static Fighter Dress(Fighter fighter, IEnumerable<(int Slot, Item? Item)> changes)
    {
        var dressed = fighter.Copy();
        foreach (var (slot, item) in changes)
        {
            dressed.RemoveEquipment(slot);
            if (item is not null) dressed.SetEquipment(slot, item);
        }
        return dressed;
    }

    static float Rate(GameHost game, Fighter fighter) => Strength.Of(ReadyFighter.Of(game, fighter));

    /// <summary>Tries all that fits from one slot on.</summary>
    /// <param name="end">The first slot that isn't filled any more.</param>
    /// <param name="sum">What the slots before add.</param>
    void Choose(int slot, int end, float sum)
    {
        if (sum > _most)
        {
            _most = sum;
            Array.Copy(_chosen, _best, end);
        }
        if (slot == end || sum + _choices[slot..end].Sum(static choices => choices.Count > 0 ? choices[0].Gain : 0) <= _most) return;
        foreach (var (same, gain) in _choices[slot])
        {
            if (same.Find(item => !_chosen.Contains(item)) is not { } item || _dressed.WhyNotEquip(item, slot, _game.Content).Length > 0) continue;
            _chosen[slot] = item;
            _dressed.SetEquipment(slot, item);
            Choose(slot + 1, end, sum + gain);
            _dressed.RemoveEquipment(slot);
            _chosen[slot] = null;
        }
        Choose(slot + 1, end, sum);
    }
}
