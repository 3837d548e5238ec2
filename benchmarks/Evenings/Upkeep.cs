using Dorvane.Client.Guidance;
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

/// <summary>What a sensible player does between two battles: claims rewards, trains, buys, crafts, equips and sells.</summary>
sealed class Upkeep(Account account)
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
        (3406, 0, 141), (3408, 0, 0), (3407, 0, 0), (3409, 75, 0), (3404, 75, 0), (3403, 75, 0), // for arena tokens, medkits first
    ];

    /// <summary>Products that bring things to wear, for players who need some.</summary>
    static readonly (int Product, int Reserve, int Supply)[] Things = [(Product.EquipmentScout, 100, 0), (3204, 500, 0)];

    /// <summary>Products for players with more grit than the next levels need.</summary>
    static readonly int[] GritWishes = [3305, 3301, 3302, 3303];

    // Products that give currencies for level-ups, and the amounts to keep for them instead of spending them on crafting.
    const int RubiesForQel = 3103, DvForGrit = 3306, GritForLevels = 900, DvForLevels = 60, RubiesForLevels = 200;

    /// <summary>The levels that bring a skill point.</summary>
    public const int FirstSkill = 3, SecondSkill = 5;

    /// <summary>The core that everybody takes on each level.</summary>
    public const int FirstCore = 1;

    /// <summary>The amount of an item that is enough, and the number of unused things that is too much.</summary>
    const int EnoughSupplies = 20, TooManySpares = 10;

    /// <summary>Recruits are trained to the first level until the team is complete, and to the second after an evening with too little progress.</summary>
    const int LevelOfRecruits = 2, LevelInNeed = 4, GoodEvening = 2;

    readonly HashSet<int> _worn = [];
    int _levelsBefore, _wornBefore, _crafted, _sold;

    /// <summary>Nobody buys things to wear any more after an evening in which none was put on.</summary>
    bool _wantsThings;

    /// <summary>A fighter who has joined for a quest.</summary>
    /// <param name="Gain">The share of its power that the team of that moment gains by the newcomer, once all are on the highest level.</param>
    public sealed record Friend(Fighter.Rarity Rarity, float Gain);

    public List<Friend> Friends { get; } = [];

    /// <summary>How many levels the fighters have gained so far.</summary>
    public int Levels { get; private set; }

    /// <summary>All that has come so far.</summary>
    /// <param name="Skills">Trained ones and ultimates.</param>
    /// <param name="Worn">The artifacts and stones that a fighter has put on.</param>
    /// <param name="Kinds">The kinds of artifacts and stones that the player has had.</param>
    public sealed record Gains(int Levels, int Skills, int Fighters, int Worn, int Kinds, int Crafted, int Sold)
    {
        public static Gains operator -(Gains now, Gains before) => new(
            now.Levels - before.Levels, now.Skills - before.Skills, now.Fighters - before.Fighters,
            now.Worn - before.Worn, now.Kinds - before.Kinds, now.Crafted - before.Crafted, now.Sold - before.Sold);
    }

    public Gains SoFar => new(Levels, TrainedSkills + account.Fighters.Count(static one => one.level == Fighter.HighestLevel), account.Fighters.Count, _worn.Count, account.Kinds, _crafted, _sold);

    public int TrainedSkills => account.Fighters.Sum(static one => (one.skill_upgrade_1 > 0 ? 1 : 0) + (one.skill_upgrade_2 > 0 ? 1 : 0));

    /// <summary>The artifacts and stones that nobody wears.</summary>
    public int Spares => account.Items.Count(IsSpare);

    static bool IsSpare(Item item) => (item.IsArtifact || item.IsStone) && item.itemSelectedByFighterID == 0;

    /// <summary>To be called before the first battle.</summary>
    public void BeginEvening()
    {
        _levelsBefore = Levels;
        (_wantsThings, _wornBefore) = (_worn.Count == 0 || _worn.Count > _wornBefore, _worn.Count);
    }

    /// <summary>The GRIT that is missing until a member of the team can train its next skill.</summary>
    public double MissingForSkill => account.Team.Where(static one => one.level < SecondSkill)
        .Select(one => Math.Max(0, WayToSkill(one) - account.Wallet.grit)).DefaultIfEmpty().Min();

    /// <summary>Claims rewards, spends money, and equips better items.</summary>
    public async Task Settle()
    {
        await account.Load();
        await account.StoreTeam();
        foreach (var quest in (await account.Http.Get<QuestsResponse>("quest")).quests.Where(static quest => quest is { is_completed: true, is_rewards_claimed: false }))
        {
            var known = account.Fighters.Select(static one => one.fighter_id).ToHashSet();
            await account.Do("quest/claim-rewards", new QuestRequest(quest.quest_id));
            Friends.AddRange(account.Fighters.Where(one => !known.Contains(one.fighter_id)).Select(one => new Friend((Fighter.Rarity)one.rarity_id, TeamChoice.GainOf(one, account.Team))));
        }
        while (account.Items.Find(static item => item.IsBox) is { } box && await account.Do("game/user/inventory/open-lootbox", new OwnedItemRequest(box.rid!.Value))) { }
        await Trade();
        account.Team = TeamChoice.Improve(account.Team, account.Fighters, account.Wallet.grit);
        await Grow();
        await Shop();
        await Craft();
        await Dress();
        await Pack();
        await Sell();
    }

    /// <summary>The GRIT that is missing for a fighter's next skill, or for its ultimate.</summary>
    static int WayToSkill(Fighter fighter) => Growth.Fighter(fighter.level < FirstSkill ? FirstSkill : fighter.level < SecondSkill ? SecondSkill : Fighter.HighestLevel).Base - fighter.exp;

    /// <summary>Trains the member of the team who gets a skill next, as the gym proposes. In an evening with little progress, recruits are trained too, because they cost less.</summary>
    async Task Grow()
    {
        for (var hasGrown = true; hasGrown;)
        {
            hasGrown = false;
            var isComplete = account.Team.TrueForAll(static one => one.level == Fighter.HighestLevel);
            var recruits = account.Fighters.Except(account.Team)
                .Where(one => one.rarity_id > 1
                    && one.level < (isComplete ? Fighter.HighestLevel : Levels < _levelsBefore + GoodEvening ? LevelInNeed : LevelOfRecruits));
            foreach (var fighter in account.Team.Where(static one => one.level < Fighter.HighestLevel).OrderBy(static one => one.level >= SecondSkill).ThenBy(static one => one.level >= FirstSkill).ThenBy(WayToSkill)
                .Concat(recruits.OrderByDescending(static one => one.rarity_id).ThenByDescending(static one => one.level)).ToList())
                if (hasGrown = await Raise(fighter)) break;
        }
    }

    async Task<bool> Raise(Fighter fighter)
    {
        var price = (await account.Http.Ask<UpgradeRequiredResponse>("fighter/required-upgrade-meterial", new FighterRequest(fighter.fighter_id))).items_required;
        var missing = fighter.next_level_exp - fighter.exp;
        if (missing > account.Wallet.grit) return false;
        while (price.Exists(part => part.item_id == Item.Dv && part.amount > account.Wallet.dv))
            if (account.Wallet.grit < missing + 200 || !await account.Buy(DvForGrit)) return false;
        while (price.Exists(part => part.item_id == Item.Ruby && part.amount > account.Wallet.ruby))
            if (!await account.Buy(RubiesForQel)) return false;
        if (missing > 0) await account.Do("game/exchange/grit-exp", new ExchangeExpRequest(missing, fighter.fighter_id));
        if (!await account.Do("fighter/upgrade", new FighterUpgradeRequest(fighter.fighter_id, FirstCore))) return false;
        Levels++;
        var grown = account.Fighters.Find(one => one.fighter_id == fighter.fighter_id)!;
        if (grown.skill_point > 0) await account.Do("fighter/skill-upgrade", new SkillUpgradeRequest(grown.fighter_id, grown.skill_upgrade_1 is > 0 ? 2 : 1));
        return true;
    }

    async Task Shop()
    {
        var products = (await account.Http.Get<ProductsResponse>("item-shop/listing")).products;
        foreach (var (id, reserve, supply) in _wantsThings ? Things.Concat(Wishes) : Wishes)
            while (account.Items.Find(item => item.item_id == supply) is not { amount: >= EnoughSupplies } && products.Find(one => one.product_id == id)?.Price() is var (currency, price)
                && Balance(currency) >= price + reserve && await account.Buy(id)) { }
        foreach (var id in GritWishes)
            while (account.Wallet.grit >= GritForLevels && await account.Buy(id)) { }
        await Recruit();
    }

    /// <summary>Recruits with two masters, as long as the DV aren't needed for levels.</summary>
    async Task Recruit()
    {
        while (account.Wallet.dv >= Coaching.PriceInDv + DvForLevels
            && account.Fighters.Where(static one => one.generation_id > 0 && one.CanCoach()).OrderByDescending(static one => one.rarity_id).Take(2).ToList() is [var first, var second]
            && await account.Do("fighter/off-chain/mint", new MintRequest(0, first.fighter_id, second.fighter_id))) { }
    }

    double Balance(string currency) => currency switch { "QEL" => account.Wallet.qel, "GRIT" => account.Wallet.grit, "DV" => account.Wallet.dv, _ => account.Status.pvp.pvp_token };

    /// <summary>Crafts the most difficult recipes for which there is enough material.</summary>
    async Task Craft()
    {
        foreach (var recipe in (await account.Http.Get<GetRecipeResponse>("crafting/recipes")).recipes.OrderByDescending(static one => one.required_lv)
            .ThenByDescending(static one => one.exp))
            while (account.Status.craft_level >= recipe.required_lv && Has(recipe.material1_id, recipe.material1_amount)
                && Has(recipe.material2_id ?? 0, recipe.material2_amount ?? 0)
                && await account.Do("crafting/craft", new CraftRequest(recipe.recipe_id, 1))) _crafted++;

        bool Has(int id, int amount) => id switch
        {
            0 => true,
            Item.Dv => account.Wallet.dv >= amount + DvForLevels,
            Item.Ruby => account.Wallet.ruby >= amount + RubiesForLevels,
            Item.Grit => account.Wallet.grit >= amount,
            _ => account.Items.Exists(item => item.item_id == id && item.amount >= amount),
        };
    }

    /// <summary>Upgrades clothes as far as money and blueprints allow, and sells finished ones.</summary>
    async Task Trade()
    {
        foreach (var item in account.Items.Where(static item => item.IsClothes).ToList())
        {
            while (account.Wallet.qel >= 400 && await account.Do("equipment/upgrade", new OwnedItemRequest(item.rid!.Value))) { }
            if (account.Items.Find(one => one.rid == item.rid) is { level: >= 3 })
                await account.Do("game/user/inventory/item-terminate", new DeleteItemRequest(item.rid!.Value, item.item_id, true));
        }
    }

    /// <summary>Gives each free thing to the member of the team whom it helps most.</summary>
    async Task Dress()
    {
        foreach (var thing in account.Items.Where(item => (item.IsArtifact || item.IsStone) && !account.Team.Exists(fighter => fighter.fighter_id == item.itemSelectedByFighterID))
            .OrderByDescending(static item => item.rarity ?? 1).DistinctBy(static item => item.item_id).ToList())
        {
            var team = account.Team;
            var (gain, place) = team.SelectMany(fighter => Places(fighter, new(fighter, team, ContentTable.Content, new()))).MaxBy(static one => one.Gain);
            if (gain > 0 && await account.Do("equipment/equip", place)) _worn.Add(thing.rid!.Value);

            IEnumerable<(float Gain, Equipment Place)> Places(Fighter fighter, GearWorth worth) =>
                Enumerable.Range(0, Fighter.LastCardSlot + 1).Select(slot => (worth.Gain(slot, thing), new Equipment(slot, fighter.fighter_id, thing.rid!.Value)));
        }
    }

    /// <summary>Everybody takes the best supplies into battle. The team shares them.</summary>
    async Task Pack()
    {
        if (account.Items.Where(static item => item.IsCombatItem).MaxBy(Worth) is not { } best) return;
        foreach (var fighter in account.Team.Where(one => one.combatItem?.item_id != best.item_id).ToList())
            await account.Do("equipment/equip", new Equipment(Fighter.CombatItemSlot, fighter.fighter_id, best.rid!.Value));
    }

    /// <summary>Sells unused things once there are many, as the bag offers. Epic ones stay for future recruits.</summary>
    async Task Sell()
    {
        if (Spares < TooManySpares) return;
        foreach (var thing in account.Items.Where(static item => IsSpare(item) && item.rarity < (int)Item.ItemRariy.EPIC).ToList())
            if (await account.Do("game/user/inventory/item-terminate", new DeleteItemRequest(thing.rid!.Value, thing.item_id, true))) _sold++;
    }

    /// <summary>Healing is worth the most.</summary>
    static int Worth(Item supplies) => supplies.item_id switch { 141 => 6, 150 => 5, 140 => 4, 149 => 3, 139 => 2, _ => 1 };
}
