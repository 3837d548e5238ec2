using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Battle;

/// <summary>What things to wear are worth to a fighter. The game's advice and the server's choice of rewards agree by it.</summary>
/// <param name="fighter">As it is now. Later changes aren't noticed.</param>
/// <param name="lineUp">The team in which the fighter stands, if it is in one.</param>
/// <param name="settings">The levels that unlock skills.</param>
public sealed class GearWorth(Fighter fighter, IReadOnlyList<Fighter?> lineUp, GameContent content, Consul settings)
{
    /// <summary>The smallest gain that is worth replacing a worn item, and one that is rarer, as a share of the fighter's strength.</summary>
    const float WorthChanging = .01f, WorthLosingRare = .03f;

    readonly Dictionary<(int, int), float> _strengths = [];
    readonly bool?[] _helps = new bool?[Fighter.LastCardSlot + 1];
    readonly Fighter _trial = fighter.Copy();
    Character? _bare;
    List<int>? _idle;
    float? _now;

    /// <summary>The fighter in its team, without equipment. To prepare the team takes longer than to try everything on.</summary>
    Character Bare => _bare ??= MakeBare();

    float Now => _now ??= Rate();

    /// <summary>Whether the fighter would be weaker without what it wears in a slot.</summary>
    public bool Helps(int slot) => _helps[slot] ??= WornIn(slot) is not null && Now > Rate(slot);

    /// <summary>How strong the fighter would be with an item in a slot, in place of the one that is there now.</summary>
    public float StrengthWith(int slot, Item item)
    {
        // It leaves the slot where it is now.
        if (IsWorn(item)) return Rate(slot, item);
        // A bag holds many of the same kind.
        return _strengths.TryGetValue((slot, item.item_id), out var strength) ? strength : _strengths[(slot, item.item_id)] = Rate(slot, item);
    }

    /// <summary>
    /// How much stronger the fighter would be. 0 if the item can't be worn, or isn't worth replacing another one or leaving its slot:
    /// something rarer isn't replaced for a little more of a stat, unless it does nothing for its wearer.
    /// </summary>
    public float Gain(int slot, Item item)
    {
        if (fighter.WhyNotEquip(item, slot, content).Length > 0) return 0;
        var worn = WornIn(slot);
        var gain = StrengthWith(slot, item) - Now;
        if (worn is null && !IsWorn(item)) return Math.Max(0, gain);
        return gain > Now * (item.GetRarity(content) < worn?.GetRarity(content) && Helps(slot) ? WorthLosingRare : WorthChanging) ? gain : 0;
    }

    /// <summary>The same for the fighter with an item in a slot, in place of the one that is there now.</summary>
    public GearWorth With(int slot, Item item)
    {
        var dressed = fighter.Copy();
        dressed.RemoveEquipment(slot);
        dressed.SetEquipment(slot, item);
        return new(dressed, lineUp, content, settings) { _bare = Bare, _idle = _idle };
    }

    /// <summary>Whether the skill or card of a slot can't be used from the fighter's place in the team.</summary>
    public bool IsIdle(int slot) => (_idle ??= FindIdle()).Contains(slot);

    // A fighter without a team has no place yet.
    List<int> FindIdle() => Bare.player.fighterList.Count < 2 ? [] : [.. Enumerable.Range(Fighter.FirstSkillSlot, Fighter.LastCardSlot + 1 - Fighter.FirstSkillSlot).Where(slot =>
        fighter.GetSkillOfSlot(slot, content) is { } skill && Bare.skillList.Concat(Bare.cardSkillList).FirstOrDefault(own => own.ID == skill.ID)?.IsPositionCanUseSkill(Bare.positionInTeam) == false)];

    bool IsWorn(Item item) => item.rid > 0 && fighter.equipments?.Exists(worn => worn.rid == item.rid) == true;

    Item? WornIn(int slot) => fighter.equipments?.Find(entry => entry.slot_id == slot) is { } worn ? MasterItemData.Find(worn.item_id) : null;

    Character MakeBare()
    {
        var bare = fighter.Copy();
        bare.equipments = null;
        return ReadyTeam.Of(bare, lineUp, content, settings);
    }

    /// <summary>How strong the fighter is in its present things, or with another one in a slot, or with nothing there.</summary>
    float Rate(int? slot = null, Item? item = null)
    {
        _trial.equipments = [.. fighter.equipments ?? []];
        if (slot is { } changed)
        {
            _trial.RemoveEquipment(changed);
            if (item is not null) _trial.SetEquipment(changed, item);
        }
        // What is worn on a skill that can't be used counts for nothing, unless it helps everywhere.
        _trial.equipments.RemoveAll(worn => IsIdle(worn.slot_id) && MasterItemData.Find(worn.item_id)?.GetArtifact(content)?.effect?.HelpsEverywhere != true);
        return Strength.Of(Bare.Wearing(_trial.GetEquipmentEffect(content)));
    }
}
