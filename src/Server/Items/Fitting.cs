using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;
using Dorvane.Server.Players;
using Dorvane.Server.Quests;
using Dorvane.Server.Roster;
using Dorvane.Server.Settings;
using Dorvane.Server.Stages;

namespace Dorvane.Server.Items;

/// <summary>Chooses what boxes, scouts and crafting bring, so that it is new to the player and makes the team stronger, or else the player's other trained fighters.</summary>
/// <param name="request">The player's.</param>
sealed class Fitting(GameRequest request)
{
    const int MostReserves = 4, LevelsAhead = 2;

    /// <summary>So many things in one request suit different places. A hundred can be crafted at once, and all other writers wait meanwhile.</summary>
    const int MostPlaces = 5;

    // Read once for each request.
    readonly Lazy<List<Wearer>> _team = new(() => Measure(request.GetTeam(), isTeam: true));
    // They are measured with the best things from the bag on, so that only something better counts as useful.
    readonly Lazy<List<Wearer>> _reserves = new(() => Measure(FindReserves(request), isTeam: false, FindSpares(request)));
    // Includes the gifts of the next levels, which the player will get anyway.
    readonly Lazy<HashSet<string>> _known = new(() => [.. request.Query<int>("SELECT DISTINCT item_id FROM item WHERE user_id = @UserId", new { request.UserId })
        .Concat(QuestEndpoints.GiftsUpTo(request.GetLevel() + LevelsAhead)).Select(static id => EffectOf(MasterItemData.Find(id)))]);
    /// <summary>The kinds of which a copy lies unused in the bag. Another one would be useless.</summary>
    readonly Lazy<HashSet<int>> _spare = new(() => FindSpares(request));
    int _kept;

    /// <summary>Selects the items that make a fighter stronger at once, if possible with an effect that is new to the player. If there are none, those that a member of the team can wear later, or else all.</summary>
    public List<Item> Choose(IEnumerable<Item> kinds)
    {
        List<Item> all = [.. kinds];
        if (all.Count < 2) return all;
        var unknown = all.FindAll(item => !_known.Value.Contains(EffectOf(item)));
        var missing = all.FindAll(item => !_spare.Value.Contains(item.item_id));
        return Useful(unknown, _team) ?? Useful(missing, _team) ?? Useful(unknown, _reserves) ?? Useful(missing, _reserves)
            ?? Wearable(missing) ?? Wearable(all) ?? all;

        List<Item>? Wearable(List<Item> items) => items.FindAll(item => _team.Value.Exists(member => member.CanEverWear(item))) is { Count: > 0 } some ? some : null;

        // One of those that help most: nobody would notice the others in a fight.
        List<Item>? Useful(List<Item> items, Lazy<List<Wearer>> fighters)
        {
            var useful = items.Select(item => (Item: item, Gain: fighters.Value.Select(fighter => fighter.FindUse(item).Gain).DefaultIfEmpty().Max()))
                .Where(static one => one.Gain > 0).OrderByDescending(static one => one.Gain).Select(static one => one.Item).ToList();
            return useful.Count == 0 ? null : useful[..((useful.Count + 1) / 2)];
        }
    }

    /// <summary>Treats a drawn item as worn by the fighter whom it helps most, so that the next one in the same request suits another place.</summary>
    public void Keep(Item item)
    {
        if (_known.IsValueCreated) _known.Value.Add(EffectOf(item));
        if (_spare.IsValueCreated) _spare.Value.Add(item.item_id);
        if (++_kept >= MostPlaces) return;
        foreach (var fighters in (Lazy<List<Wearer>>[])[_team, _reserves])
            if (fighters.IsValueCreated && fighters.Value.MaxBy(fighter => fighter.FindUse(item).Gain)?.PutOn(item) == true) return;
    }

    /// <summary>In words, because some stones only differ in their shape.</summary>
    static string EffectOf(Item? item) => item?.GetArtifact(ContentTable.Content)?.description ?? item?.GetSpiritStone(ContentTable.Content)?.description ?? "";

    static HashSet<int> FindSpares(GameRequest request) => [.. request.Query<int>("SELECT DISTINCT item_id FROM item WHERE user_id = @UserId AND fighter_id IS NULL", new { request.UserId })];

    /// <summary>The best trained fighters outside the team.</summary>
    static List<Fighter> FindReserves(GameRequest request)
    {
        var team = request.GetTeam().ConvertAll(static member => member.fighter_id);
        return request.GetFighters(request.UserId, request.Query<int>("""
            SELECT fighter_id FROM fighter WHERE user_id = @UserId AND level > 1 AND fighter_id NOT IN @team ORDER BY level DESC, rarity_id DESC LIMIT @MostReserves
            """, new { request.UserId, team, MostReserves }).ToList());
    }

    /// <param name="spares">Items from the bag that they put on before they are measured.</param>
    static List<Wearer> Measure(List<Fighter> fighters, bool isTeam, params IReadOnlyCollection<int> spares)
    {
        foreach (var fighter in fighters) fighter.generateExtraStatus(true, ContentTable.Content);
        return fighters.ConvertAll(fighter => new Wearer(fighter, isTeam ? fighters : []).With(spares));
    }

    /// <summary>A fighter, with what things would be worth to it.</summary>
    sealed class Wearer(Fighter fighter, List<Fighter> team)
    {
        readonly Dictionary<int, (int Slot, float Gain)> _uses = [];
        GearWorth _worth = Measure(fighter, team);

        public bool CanEverWear(Item item) => fighter.CanEverWear(item, ContentTable.Content);

        /// <summary>Where an item helps most. The gain is 0 if it doesn't help.</summary>
        public (int Slot, float Gain) FindUse(Item item)
        {
            if (_uses.TryGetValue(item.item_id, out var known)) return known;
            var slots = Enumerable.Range(0, Fighter.LastCardSlot + 1);
            return _uses[item.item_id] = slots.Select(slot => (Slot: slot, Gain: _worth.Gain(slot, item))).MaxBy(static use => use.Gain);
        }

        /// <summary>The same fighter with the best of these things on.</summary>
        public Wearer With(IEnumerable<int> things)
        {
            var worn = things.Select(static id => MasterItemData.Find(id)!).Where(static item => item.IsArtifact || item.IsStone).OrderByDescending(item => FindUse(item).Gain).ToList();
            foreach (var item in worn) PutOn(item);
            return this;
        }

        /// <summary>Returns false if the item doesn't help.</summary>
        public bool PutOn(Item item)
        {
            if (FindUse(item) is not (var slot, > 0)) return false;
            var worn = item.Copy();
            // Without a number it would take no points.
            worn.rid = 0;
            fighter.SetEquipment(slot, worn);
            _worth = Measure(fighter, team);
            _uses.Clear();
            return true;
        }

        static GearWorth Measure(Fighter fighter, List<Fighter> team) => new(fighter, team, ContentTable.Content, new());
    }
}
