using System.Net.Http.Json;
using Dorvane.Client.Roster;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Dorvane.Server;
using Dorvane.Server.Players;
using Dorvane.Server.Settings;
using Dorvane.Server.Tests;
using Growth = Dorvane.Server.Players.Growth;

namespace Dorvane.Benchmarks.Evenings;

/// <summary>A player's account on its own server, and what a sensible player does there between two battles.</summary>
sealed class Household : IAsyncDisposable
{
    /// <summary>
    /// Products to buy as soon as the money is there, the most wanted first. Reserve is the money to keep for other purposes;
    /// Supply is the item of which only a limited number is bought, because it is used up.
    /// </summary>
    static readonly (int Product, int Reserve, int Supply)[] Wishes =
    [
        (3002, 0, 0), // the starter's rubies
        (3205, 100, 140), (3201, 100, 139), (Product.SingleScout, 300, 0), // bandages and plasters, fighters
        (3003, 60, 0), (3004, 80, 0), // the champion's and the new year's bundle
        (3406, 0, 141), (3408, 0, 0), (3409, 75, 0), (3404, 75, 0), (3403, 75, 0), // for arena tokens, medkits first
    ];

    /// <summary>Products that bring things to wear, for players who need some.</summary>
    static readonly (int Product, int Reserve, int Supply)[] Things = [(Product.EquipmentScout, 100, 0), (3204, 500, 0)];

    /// <summary>Products for players with more grit than the next levels need.</summary>
    static readonly int[] GritWishes = [3305, 3301, 3302, 3303];

    // Products that give currencies for level-ups, and the amounts to keep for them instead of spending them on crafting.
    const int RubiesForQel = 3103, DvForGrit = 3306, EnergyForQel = 3101, GritForLevels = 900, DvForLevels = 60, RubiesForLevels = 200;

    /// <summary>The levels that bring a skill point.</summary>
    const int FirstSkill = 3, SecondSkill = 5;

    /// <summary>The core that everybody takes on each level.</summary>
    const int FirstCore = 1;

    const int Plenty = 20, Heap = 10;

    /// <summary>So many recruits of each class are compared with the team.</summary>
    const int MostOfClass = 2;

    /// <summary>Recruits are trained to the first level until the team is complete, and to the second after an evening with too little progress.</summary>
    const int LevelOfRecruits = 2, LevelInNeed = 4, GoodEvening = 2;

    readonly string _folder = Directory.CreateTempSubdirectory("dorvane-evenings-").FullName;
    GameServer _server = null!;

    public SetClock Clock { get; } = new();
    public HttpClient Http { get; private set; } = new();
    public List<Fighter> Fighters { get; private set; } = [];
    public List<Item> Items { get; private set; } = [];
    public Wallet Wallet { get; private set; } = new();
    public UserStatus Status { get; private set; } = new();
    readonly HashSet<int> _worn = [];
    List<int> _members = [];
    int _id, _levelsBefore, _wornBefore, _crafted, _sold;

    /// <summary>Nobody buys things to wear any more after an evening in which none was put on.</summary>
    bool _wantsThings;

    /// <summary>Somebody who has joined for a quest.</summary>
    /// <param name="Gain">The share of its power that the team of that moment gains by the newcomer, once everybody is on the highest level.</param>
    public sealed record Friend(Fighter.Rarity Rarity, float Gain);

    public List<Friend> Friends { get; } = [];

    /// <summary>How many levels the fighters have gained so far.</summary>
    public int Levels { get; private set; }

    /// <summary>All that has come so far.</summary>
    /// <param name="Skills">Trained ones and ultimates.</param>
    /// <param name="Worn">The artifacts and stones that somebody has put on.</param>
    public sealed record Gains(int Levels, int Skills, int Fighters, int Worn, int Crafted, int Sold)
    {
        public static Gains operator -(Gains now, Gains before) => new(
            now.Levels - before.Levels, now.Skills - before.Skills, now.Fighters - before.Fighters,
            now.Worn - before.Worn, now.Crafted - before.Crafted, now.Sold - before.Sold);
    }

    public Gains SoFar => new(Levels, TrainedSkills + Fighters.Count(static one => one.level == Fighter.HighestLevel), Fighters.Count, _worn.Count, _crafted, _sold);

    public int TrainedSkills => Fighters.Sum(static one => (one.skill_upgrade_1 > 0 ? 1 : 0) + (one.skill_upgrade_2 > 0 ? 1 : 0));

    /// <summary>The artifacts and stones that nobody wears.</summary>
    public int Spares => Items.Count(IsSpare);

    static bool IsSpare(Item item) => (item.IsArtifact || item.IsStone) && item.itemSelectedByFighterID == 0;

    public static async Task<Household> Found(ulong seed)
    {
        var home = new Household();
        home._server = await GameServer.StartAsync(new ServerOptions { DataFolder = home._folder, Time = home.Clock, Seed = seed });
        await home.SignIn();
        return home;
    }

    public async Task SignIn()
    {
        Http.Dispose();
        Http = await _server.SignIn('e');
        _levelsBefore = Levels;
        (_wantsThings, _wornBefore) = (_worn.Count == 0 || _worn.Count > _wornBefore, _worn.Count);
        _id = (await Http.Get<UserInfo>("game/user")).userId;
        await Http.GetAsync("quest/check-in-event/claim-reward");
        await Look();
    }

    public async ValueTask DisposeAsync()
    {
        Http.Dispose();
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>The founders, until others prove better.</summary>
    public List<Fighter> Team => InOrder(Fighters.Where(one => _members.Contains(one.fighter_id)));

    /// <summary>Everybody where their class does well; bodyguards in front.</summary>
    static List<Fighter> InOrder(IEnumerable<Fighter> team) =>
        [.. Client.Roster.TrainedSkills.Arrange(ContentTable.Content, [.. team.OrderBy(static one => BalanceReport.Place((Fighter.Class)one.class_id))]).OfType<Fighter>()];

    /// <summary>The GRIT that is missing until a member of the team can train its next skill.</summary>
    public double MissingForSkill => Team.Where(static one => one.level < SecondSkill)
        .Select(one => Math.Max(0, WayToSkill(one) - Wallet.grit)).DefaultIfEmpty().Min();

    async Task Look()
    {
        (Wallet, Status) = (await Http.Get<Wallet>("game/user/wallet"), (await Http.Get<UserStatusResponse>("game/user/status")).user_status!);
        Items = (await Http.Get<ItemsResponse>("game/user/inventory/item")).items;
        Fighters = (await Http.Get<FightersResponse>($"game/user/inventory/{_id}")).fighters;
        if (_members.Count == 0) _members = [.. Fighters.Select(static one => one.fighter_id).Order().Take(Rules.Records.Team.Size)];
        foreach (var fighter in Fighters)
        {
            fighter.generateExtraStatus(true, ContentTable.Content);
            fighter.combatItem = Items.Find(item => item.IsCombatItem && item.itemSelectedByFighterID == fighter.fighter_id);
        }
    }

    async Task<bool> Do(string address, object body)
    {
        var isDone = (await Http.Ask<CommonResponse>(address, body)).error is null;
        if (isDone) await Look();
        return isDone;
    }

    /// <summary>Claims rewards, spends money, and equips better items.</summary>
    public async Task Settle()
    {
        await Look();
        await LineUp();
        foreach (var quest in (await Http.Get<QuestsResponse>("quest")).quests.Where(static quest => quest is { is_completed: true, is_rewards_claimed: false }))
        {
            var known = Fighters.Select(static one => one.fighter_id).ToHashSet();
            await Do("quest/claim-rewards", new QuestRequest(quest.quest_id));
            Friends.AddRange(Fighters.Where(one => !known.Contains(one.fighter_id)).Select(one => new Friend((Fighter.Rarity)one.rarity_id, GainOf(one))));
        }
        while (Items.Find(static item => item.IsBox) is { } box && await Do("game/user/inventory/open-lootbox", new OwnedItemRequest(box.rid!.Value))) { }
        await Trade();
        Rally();
        await Grow();
        await Shop();
        await Craft();
        await Dress();
        await Sell();
    }

    /// <summary>The GRIT that is missing for a fighter's next skill, or for its ultimate.</summary>
    static int WayToSkill(Fighter fighter) => Growth.Fighter(fighter.level < FirstSkill ? FirstSkill : fighter.level < SecondSkill ? SecondSkill : Fighter.HighestLevel).Base - fighter.exp;

    /// <summary>Trains whoever of the team gets a skill next, as the gym proposes. In an evening with little progress, recruits are trained too, because they cost less.</summary>
    async Task Grow()
    {
        for (var hasGrown = true; hasGrown;)
        {
            hasGrown = false;
            var isComplete = Team.TrueForAll(static one => one.level == Fighter.HighestLevel);
            var recruits = Fighters.Except(Team)
                .Where(one => one.rarity_id > 1
                    && one.level < (isComplete ? Fighter.HighestLevel : Levels < _levelsBefore + GoodEvening ? LevelInNeed : LevelOfRecruits));
            foreach (var fighter in Team.Where(static one => one.level < Fighter.HighestLevel).OrderBy(static one => one.level >= SecondSkill).ThenBy(static one => one.level >= FirstSkill).ThenBy(WayToSkill)
                .Concat(recruits.OrderByDescending(static one => one.rarity_id).ThenByDescending(static one => one.level)).ToList())
                if (hasGrown = await Raise(fighter)) break;
        }
    }

    /// <summary>Lets recruits into the team as the game advises: always the one with whom it has most power, all without equipment, and the recruit trained like the others as soon as that can be paid.</summary>
    void Rally()
    {
        var level = Team.Min(static one => one.level);
        var team = Team.ConvertAll(static member => Bare(member, member.level));
        var recruits = Fighters.Where(one => one.rarity_id > 1 && !_members.Contains(one.fighter_id) && Growth.Fighter(level).Base - one.exp <= Wallet.grit).Select(one => Bare(one, Math.Max(level, one.level)))
            .GroupBy(static one => one.class_id).SelectMany(static same => same.OrderByDescending(static one => BarePower.Of([one], ContentTable.Content, BalanceReport.Settings)).Take(MostOfClass)).ToList();
        while (recruits.SelectMany(recruit => Replace(team, recruit)).Where(next => next.DistinctBy(static one => one.fighter_id).Count() == next.Count)
            .MaxBy(PowerOf) is { } best && PowerOf(best) >= PowerOf(team) * (1 + TeamAdvice.Worth)) team = best;
        _members = team.ConvertAll(static one => one.fighter_id);
    }

    /// <summary>The share of its power that the team gains by a newcomer who has trained to the highest level, and has taken over what helps from whoever makes room.</summary>
    float GainOf(Fighter newcomer)
    {
        var (team, comer) = (Team.ConvertAll(static member => Train(member, Fighter.HighestLevel)), Train(newcomer, Fighter.HighestLevel));
        return team.Max(leaver => Power(team.ConvertAll(member => member == leaver ? Dress(comer, leaver) : member))) / (float)Power(team) - 1;

        static int Power(List<Fighter> lineUp) => Client.Fighters.Power.Of(InOrder(lineUp), ContentTable.Content, BalanceReport.Settings);

        static Fighter Dress(Fighter comer, Fighter leaver)
        {
            foreach (var worn in leaver.equipments ?? [])
            {
                var (thing, worth) = (MasterItemData.Find(worn.item_id)!.Copy(), new GearWorth(comer, [], ContentTable.Content, BalanceReport.Settings));
                thing.rid = worn.rid;
                if (Enumerable.Range(0, Fighter.LastCardSlot + 1).Select(slot => (Slot: slot, Gain: worth.Gain(slot, thing))).MaxBy(static use => use.Gain) is not (var best, > 0)) continue;
                comer = comer.Copy();
                comer.SetEquipment(best, thing);
            }
            return comer;
        }
    }

    /// <summary>The team with somebody else in place of each member who is trained no better.</summary>
    static IEnumerable<List<Fighter>> Replace(List<Fighter> team, Fighter comer) => team.Where(leaver => leaver.level <= comer.level).Select(leaver => team.ConvertAll(one => one == leaver ? comer : one));

    static int PowerOf(List<Fighter> lineUp) => BarePower.Of(InOrder(lineUp), ContentTable.Content, BalanceReport.Settings);

    static Fighter Bare(Fighter fighter, int level)
    {
        var bare = Train(fighter, level);
        (bare.equipments, bare.combatItem) = ([], null);
        return bare;
    }

    static Fighter Train(Fighter fighter, int level)
    {
        var trained = fighter.Copy();
        while (trained.level < level) trained.UpdateUpgradeCoreSlot(trained.level + 1, FirstCore);
        if (level >= FirstSkill && trained.skill_upgrade_1 is not > 0) trained.skill_upgrade_1 = 1;
        if (level >= SecondSkill && trained.skill_upgrade_2 is not > 0) trained.skill_upgrade_2 = 2;
        trained.generateExtraStatus(true, ContentTable.Content);
        return trained;
    }

    async Task<bool> Raise(Fighter fighter)
    {
        var price = (await Http.Ask<UpgradeRequiredResponse>("fighter/required-upgrade-meterial", new FighterRequest(fighter.fighter_id))).items_required;
        var missing = fighter.next_level_exp - fighter.exp;
        if (missing > Wallet.grit) return false;
        while (price.Exists(part => part.item_id == Item.Dv && part.amount > Wallet.dv))
            if (Wallet.grit < missing + 200 || !await Buy(DvForGrit)) return false;
        while (price.Exists(part => part.item_id == Item.Ruby && part.amount > Wallet.ruby))
            if (!await Buy(RubiesForQel)) return false;
        if (missing > 0) await Do("game/exchange/grit-exp", new ExchangeExpRequest(missing, fighter.fighter_id));
        if (!await Do("fighter/upgrade", new FighterUpgradeRequest(fighter.fighter_id, FirstCore))) return false;
        Levels++;
        var grown = Fighters.Find(one => one.fighter_id == fighter.fighter_id)!;
        if (grown.skill_point > 0) await Do("fighter/skill-upgrade", new SkillUpgradeRequest(grown.fighter_id, grown.skill_upgrade_1 is > 0 ? 2 : 1));
        return true;
    }

    Task<bool> Buy(int product) => Do("item-shop/purchase", new PurchaseRequest(product.ToString(), 1));

    async Task Shop()
    {
        var products = (await Http.Get<ProductsResponse>("item-shop/listing")).products;
        foreach (var (id, reserve, supply) in _wantsThings ? Things.Concat(Wishes) : Wishes)
            while (Items.Find(item => item.item_id == supply) is not { amount: >= Plenty } && products.Find(one => one.product_id == id)?.Price() is var (currency, price)
                && Balance(currency) >= price + reserve && await Buy(id)) { }
        foreach (var id in GritWishes)
            while (Wallet.grit >= GritForLevels && await Buy(id)) { }
    }

    double Balance(string currency) => currency switch { "QEL" => Wallet.qel, "GRIT" => Wallet.grit, "DV" => Wallet.dv, _ => Status.pvp.pvp_token };

    /// <summary>Crafts the most difficult recipes for which there is enough material.</summary>
    async Task Craft()
    {
        foreach (var recipe in (await Http.Get<GetRecipeResponse>("crafting/recipes")).recipes.OrderByDescending(static one => one.required_lv)
            .ThenByDescending(static one => one.exp))
            while (Status.craft_level >= recipe.required_lv && Has(recipe.material1_id, recipe.material1_amount)
                && Has(recipe.material2_id ?? 0, recipe.material2_amount ?? 0)
                && await Do("crafting/craft", new CraftRequest(recipe.recipe_id, 1))) _crafted++;

        bool Has(int id, int amount) => id switch
        {
            0 => true,
            Item.Dv => Wallet.dv >= amount + DvForLevels,
            Item.Ruby => Wallet.ruby >= amount + RubiesForLevels,
            Item.Grit => Wallet.grit >= amount,
            _ => Items.Exists(item => item.item_id == id && item.amount >= amount),
        };
    }

    /// <summary>Upgrades clothes as far as money and blueprints allow, and sells finished ones.</summary>
    async Task Trade()
    {
        foreach (var item in Items.Where(static item => item.IsClothes).ToList())
        {
            while (Wallet.qel >= 400 && await Do("equipment/upgrade", new OwnedItemRequest(item.rid!.Value))) { }
            if (Items.Find(one => one.rid == item.rid) is { level: >= 3 })
                await Do("game/user/inventory/item-terminate", new DeleteItemRequest(item.rid!.Value, item.item_id, true));
        }
    }

    /// <summary>Lets the server know the team, because it chooses things that suit it.</summary>
    async Task LineUp()
    {
        var ids = Team.ConvertAll(static one => (int?)one.fighter_id);
        var stored = (await Http.Get<Teams>($"game/team/{_id}")).teams?[0];
        if (stored is null) await Http.PutAsJsonAsync($"game/team/{_id}", new Team.AddTeamRequest("First", ids[0], ids[1], ids[2], ids[3]));
        else if (!ids.SequenceEqual(stored.FighterIds)) await Http.Ask<Teams>($"game/team/{_id}", new Team.UpdateTeamRequest(stored.teamId, "First", ids[0], ids[1], ids[2], ids[3]));
    }

    /// <summary>Gives each free thing to the member of the team whom it helps most.</summary>
    async Task Dress()
    {
        foreach (var thing in Items.Where(item => !Team.Exists(fighter => fighter.fighter_id == item.itemSelectedByFighterID)
            && (item.IsArtifact || item.IsStone || item.IsCombatItem)).OrderByDescending(Worth).DistinctBy(static item => item.item_id).ToList())
        {
            var team = Team;
            var (gain, place) = team.SelectMany(fighter => Places(fighter, new(fighter, team, ContentTable.Content, new()))).MaxBy(static one => one.Gain);
            if (gain > 0 && await Do("equipment/equip", place) && !thing.IsCombatItem) _worn.Add(thing.rid!.Value);

            IEnumerable<(float Gain, Equipment Place)> Places(Fighter fighter, GearWorth worth) => thing.IsCombatItem
                ? [(Worth(thing) - (fighter.combatItem is { } old ? Worth(old) : 0), new(Fighter.CombatItemSlot, fighter.fighter_id, thing.rid!.Value))]
                : Enumerable.Range(0, Fighter.LastCardSlot + 1).Select(slot => (worth.Gain(slot, thing), new Equipment(slot, fighter.fighter_id, thing.rid!.Value)));
        }
    }

    /// <summary>Sells what nobody wears once there is much of it, as the bag offers. Epic things stay, because somebody new may need them.</summary>
    async Task Sell()
    {
        if (Spares < Heap) return;
        foreach (var thing in Items.Where(static item => IsSpare(item) && item.rarity < (int)Item.ItemRariy.EPIC).ToList())
            if (await Do("game/user/inventory/item-terminate", new DeleteItemRequest(thing.rid!.Value, thing.item_id, true))) _sold++;
    }

    /// <summary>Healing items are worth the most in their group.</summary>
    static int Worth(Item item) =>
        item.IsCombatItem ? item.item_id switch { 141 => 6, 150 => 5, 140 => 4, 149 => 3, 139 => 2, _ => 1 }
            : item.rarity ?? 1;

    /// <summary>Uses an energy item, or buys energy if there is enough money.</summary>
    public async Task<bool> Refill() =>
        Items.Find(static item => item.IsEnergy) is { } charge ? await Do("game/user/inventory/item-use", new ItemUseRequest(charge.rid!.Value, charge.item_id))
            : Wallet.qel >= 450 && await Buy(EnergyForQel);

    public async Task UseUp(int fighter)
    {
        if (Items.Find(item => item.IsCombatItem && item.itemSelectedByFighterID == fighter) is { } item)
            await Do("game/user/inventory/item-terminate", new DeleteItemRequest(item.rid!.Value, item.item_id, false));
    }
}
