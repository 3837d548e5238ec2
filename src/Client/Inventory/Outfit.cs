using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Client.Roster;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using static Dorvane.Rules.Records.Item.EquipmentEffect.Effect;

namespace Dorvane.Client.Inventory;

/// <summary>Finds items in the bag that a fighter can wear.</summary>
static class Outfit
{
    public const int Slots = Fighter.LastCardSlot + 1;

    /// <summary>The item that a fighter wears in a slot.</summary>
    public static Item? WornIn(GameHost game, Fighter fighter, int slot) =>
        fighter.equipments?.Find(entry => entry.slot_id == slot) is { } worn ? game.Session.items?.Find(item => item.IsCopy(worn.rid, worn.item_id)) : null;

    /// <summary>Whether an item would make the fighter stronger in a slot. This depends on <see cref="Strength"/>, not on its rarity. Items worn by others don't count.</summary>
    public static bool Improves(GameHost game, Fighter fighter, int slot, Item item) => Gain(game, fighter, slot, item) > 0;

    /// <summary>Whether an item would make the fighter stronger in any slot.</summary>
    public static bool Improves(GameHost game, Fighter fighter, Item item) => Enumerable.Range(0, Slots).Any(slot => Improves(game, fighter, slot, item));

    /// <summary>All items that would improve a slot, the best first.</summary>
    public static IEnumerable<Item> Better(GameHost game, Fighter fighter, int slot) => Gains(game, fighter, slot).Select(static one => one.Item);

    /// <summary>Everything that would make the fighter stronger together.</summary>
    public static IEnumerable<Item> Best(GameHost game, Fighter fighter) => BestOutfit.Find(game, fighter).Select(static change => change.Item);

    /// <summary>The item to put on next, with its slot. Null if the fighter couldn't be stronger.</summary>
    public static (int Slot, Item Item)? Next(GameHost game, Fighter fighter) => BestOutfit.Find(game, fighter) is [var next, ..] ? next : null;

    /// <summary>All that makes the fighter stronger, in the order in which it is put on, with what each thing brings. What the player has put on stays.</summary>
    /// <param name="lineUp">The selected team as it would be. The default is as it is stored.</param>
    /// <param name="used">Items that are already taken.</param>
    public static List<(int Slot, Item Item, string Gain)> Choose(GameHost game, Fighter fighter, Fighter?[]? lineUp = null, IReadOnlyCollection<Item>? used = null)
    {
        var dressed = fighter.Copy();
        return BestOutfit.Find(game, fighter, lineUp, used).ConvertAll(change =>
        {
            var gain = TellGains(game, dressed, change.Slot, change.Item)[0];
            Change(dressed, change.Slot, change.Item);
            return (change.Slot, change.Item, gain);
        });
    }

    /// <summary>Who of these fighters gets what, so that each thing goes to one of them only. Whoever gets nothing is left out.</summary>
    /// <param name="packs">Whether they also take something into battle.</param>
    /// <param name="given">What one of them gets in any case, and where.</param>
    public static List<(Fighter Fighter, List<(int Slot, Item Item, string Gain)> Things)> Share(GameHost game, IEnumerable<Fighter> fighters, bool packs, (int Fighter, int Slot, Item Item)? given = null)
    {
        var (used, shares) = (new List<Item>(), new List<(Fighter, List<(int Slot, Item Item, string Gain)>)>());
        if (given is { } gift) used.Add(gift.Item);
        foreach (var fighter in fighters)
        {
            List<(int Slot, Item Item, string Gain)> things = given is var (taker, slot, item) && taker == fighter.fighter_id
                ? [(slot, item, TellGains(game, fighter, slot, item)[0]), .. Choose(game, Dress(fighter, slot, item), used: used)]
                : Choose(game, fighter, used: used);
            used.AddRange(things.Select(static thing => thing.Item));
            if (packs && FindSupply(game, fighter, used) is { } supply)
            {
                things.Add((Fighter.CombatItemSlot, supply, ItemWindow.TellEffect(game, supply)));
                used.Add(supply);
            }
            if (things.Count > 0) shares.Add((fighter, things));
        }
        return shares;
    }

    /// <summary>The best thing in the bag that would be the best for several of these fighters, but does something else for each, and that is felt in a fight. Whoever gains more comes first, but whoever soon makes room comes last.</summary>
    /// <param name="newsOf">On the first evening: how new a thing is. Then there may be three of them, it may do the same for all, and the newest comes first, then the rarest.</param>
    public static (Item Item, IReadOnlyList<(Fighter Fighter, int Slot, string Gain)> Takers)? FindWanted(GameHost game, List<Fighter> fighters, Func<Item, int>? newsOf)
    {
        var wanted = from share in Share(game, fighters, packs: false)
                     from item in share.Things.Select(static thing => thing.Item)
                         // With a second one, both get it.
                     where game.Session.items!.Count(other => other.item_id == item.item_id && other.itemSelectedByFighterID == 0) == 1
                     let takers = Wearers(game, fighters, item).Where(taker => taker.Gain > 0 && !OwnChoice.Stays(game, taker.Fighter, taker.Slot) && Better(game, taker.Fighter, taker.Slot).First() == item).OrderBy(taker => GrowthStep.MakesRoomFirst(game, taker.Fighter)).ThenByDescending(static taker => taker.Gain).Take(newsOf is null ? 2 : 3).ToList()
                     where takers.Count > 1
                     where takers.Exists(taker => IsFelt(game, taker.Fighter, taker.Slot, item))
                     let told = takers.ConvertAll(taker => (taker.Fighter, taker.Slot, Gain: newsOf is null ? TellGains(game, taker.Fighter, taker.Slot, item)[0] : TellInFight(game, taker.Fighter, taker.Slot, item)))
                     where newsOf is not null || told[0].Gain != told[1].Gain
                     orderby newsOf?.Invoke(item) descending, newsOf is null ? 0 : item.GetRarity(game.Content) descending, takers[0].Gain descending
                     select ((Item, IReadOnlyList<(Fighter, int, string)>)?)(item, told);
        return wanted.FirstOrDefault();
    }

    /// <summary>Lets everybody put on what <see cref="Share"/> has found.</summary>
    public static Task PutOn(GameHost game, List<(Fighter Fighter, List<(int Slot, Item Item, string Gain)> Things)> shares) => new WornGear(game).With(shares).PutOn();

    /// <summary>Whether the next fight shows the difference: the item does something of its own there, or makes a stat or an attack clearly better.</summary>
    public static bool IsFelt(GameHost game, Fighter fighter, int slot, Item item) =>
        HasBuffs(game, item) || Foresee(game, fighter, slot, item).Raised.Any(static gain => gain.IsFelt);

    /// <summary>Whether the item does something of its own in a fight.</summary>
    static bool HasBuffs(GameHost game, Item item) => item.GetArtifact(game.Content)?.effect?.Buffs.Any() == true || item.GetSpiritStone(game.Content)?.effect?.Buffs.Any() == true;

    /// <summary>A line-up in which copies of all who are new wear what <see cref="Choose"/> finds, each thing only once.</summary>
    public static Fighter?[] DressComers(GameHost game, Fighter?[] lineUp, Fighter?[] team)
    {
        var used = new List<Item>();
        return Array.ConvertAll(lineUp, member =>
        {
            if (member is null || Array.Exists(team, one => one?.fighter_id == member.fighter_id)) return member;
            var dressed = member.Copy();
            foreach (var (slot, item, _) in Choose(game, member, lineUp, used))
            {
                Change(dressed, slot, item);
                used.Add(item);
            }
            return dressed;
        });
    }

    /// <summary>Lets a fighter wear the <see cref="BestOutfit"/>. Returns what each new thing is called and brings, and whether the next fight shows it.</summary>
    public static async Task<List<(string Name, string Gain, bool IsFelt)>> WearBest(GameHost game, int fighter)
    {
        if (game.Session.getFighterById(fighter) is not { } now) return [];
        var things = Choose(game, now);
        List<(string Name, string Gain, bool IsFelt)> told = things.ConvertAll(thing => (thing.Item.item_name + TellUseless(thing.Slot), thing.Gain, IsFelt(game, now, thing.Slot, thing.Item)));
        await PutOn(game, [(now, things)]);
        return told;

        string TellUseless(int slot) => WhyUseless(game, now, slot) is { Length: > 0 } why ? $" ({WornIn(game, now, slot)!.item_name} {why})" : "";
    }

    /// <summary>What a fighter who takes nothing into battle could take. Null if there is nothing left, or no need.</summary>
    /// <param name="used">Items that are already taken.</param>
    public static Item? FindSupply(GameHost game, Fighter fighter, IReadOnlyCollection<Item>? used = null) => fighter.equipments?.Exists(static worn => worn.slot_id == Fighter.CombatItemSlot) == true ? null
        : game.Session.items?.Find(item => item.IsCombatItem && item.amount > 0 && item.itemSelectedByFighterID == 0 && used?.Contains(item) != true && !IsResistedAhead(game, item));

    /// <summary>The item only brings debuffs, and the leader in the fight ahead mostly resists them.</summary>
    static bool IsResistedAhead(GameHost game, Item item) => game.Content.GetSkill(MasterItemData.Find(item.item_id)?.skill ?? "") is { maxDamage: <= 0, useOnSide: SkillCore.SideName.Enemy, BringsDebuff: true }
        && Challenge.Ahead(game)?.GetStage(game) is { } stage && Cast.MasterOf(stage).resDebuf > 100 - Advice.FairChance;

    /// <summary>The fighter who gains most from one of these items, with the slot.</summary>
    /// <param name="team">The player's team.</param>
    /// <param name="things">The ids of the items. Only those count that are in the bag and that no fighter wears.</param>
    /// <param name="onlyBest">Skips uses for which the bag has something better.</param>
    public static (Fighter Fighter, int Slot, Item Item)? BestUse(GameHost game, IEnumerable<Fighter> team, IReadOnlyCollection<int> things, bool onlyBest = true)
    {
        var bag = (game.Session.items ?? []).Where(item => item.itemSelectedByFighterID == 0 && things.Contains(item.item_id)).ToList();
        var uses = from fighter in team from slot in Enumerable.Range(0, Slots) from item in bag select (Fighter: fighter, Slot: slot, Item: item);
        return uses.Select(use => (Use: use, Gain: Gain(game, use.Fighter, use.Slot, use.Item))).Where(static one => one.Gain > 0)
            .OrderByDescending(static one => one.Gain).Select(static one => ((Fighter Fighter, int Slot, Item Item)?)one.Use)
            .FirstOrDefault(use => !onlyBest || Better(game, use!.Value.Fighter, use.Value.Slot).First().item_id == use.Value.Item.item_id);
    }

    /// <summary>Everybody who can wear an item now, in the slot where it helps most. Who gains nothing is included.</summary>
    public static IEnumerable<(Fighter Fighter, int Slot, float Gain)> Wearers(GameHost game, IEnumerable<Fighter> team, Item item) =>
        from fighter in team
        let uses = Enumerable.Range(0, Slots).Where(slot => IsAtHand(game, fighter, slot, item)).Select(slot => (fighter, slot, Gain: Gain(game, fighter, slot, item))).ToList()
        where uses.Count > 0
        select uses.MaxBy(use => (use.Gain, WornIn(game, fighter, use.slot) is null));

    /// <summary>Whom something new in the bag suits later, and otherwise why nobody should put it on.</summary>
    /// <param name="thing">With the amount that is new.</param>
    public static string WhyNobody(GameHost game, IReadOnlyCollection<Fighter> team, Item thing) =>
        TellLater(game, team, thing) is { Length: > 0 } later ? later
        : BestWearer(game, team, thing.item_id) is not var (fighter, slot, _) ? Inventory.Wearers.TellLack(game, team, MasterItemData.Find(thing.item_id)!)
        : WornIn(game, fighter, slot) is { } worn ? $"Nobody needs it now: {TextMarkup.Plain(fighter.name)}'s {worn.item_name} is at least as good." : "Nobody in your team would gain by it now.";

    /// <summary>Only names somebody for whom the bag has nothing better, nor another copy. Otherwise it is one of the <see cref="Spares"/>.</summary>
    public static string TellLater(GameHost game, IEnumerable<Fighter> team, Item thing)
    {
        if (game.Session.items?.FindAll(own => own.item_id == thing.item_id && own.itemSelectedByFighterID == 0) is not [var item, ..] copies || copies.Count > (thing.amount ?? 1)) return "";
        // Those who are trained best are the next to step in.
        var later = (game.Session.fighters ?? []).Except(team).OrderByDescending(static fighter => fighter.level)
            .FirstOrDefault(fighter => Enumerable.Range(0, Slots).Any(slot => Gain(game, fighter, slot, item) > 0 && Better(game, fighter, slot).First().item_id == item.item_id));
        return later is null ? "" : $"<color=good>{item.item_name}: good for {TextMarkup.Plain(later.name)}</color>, who can wear it at once, and waits for a place in your team.";
    }

    static (Fighter Fighter, int Slot, float Gain)? BestWearer(GameHost game, IEnumerable<Fighter> team, int thing) =>
        game.Session.items?.Find(item => item.item_id == thing && item.itemSelectedByFighterID == 0) is { } item
            ? Wearers(game, team, item).OrderByDescending(static one => one.Gain).Cast<(Fighter, int, float)?>().FirstOrDefault() : null;

    /// <summary>All things that would make the fighter stronger and that neither the bag nor the fighter has, with their slots, the best first.</summary>
    public static List<(int Slot, Item Item)> Wishes(GameHost game, Fighter fighter)
    {
        var worth = WorthFor(game, fighter);
        var atHand = (game.Session.items ?? []).Where(item => item.amount > 0 && (item.itemSelectedByFighterID == 0 || item.itemSelectedByFighterID == fighter.fighter_id)).Select(static item => item.item_id).ToHashSet();
        var things = from item in MasterItemData.masterItemList
                     where (item.IsArtifact || item.IsStone) && !atHand.Contains(item.item_id)
                     from slot in Enumerable.Range(0, Slots)
                     let gain = worth.Gain(slot, item)
                     where worth.IsClear(gain)
                     orderby gain descending
                     select (slot, item);
        return [.. things];
    }

    /// <summary>All things that would make the fighter stronger, also those that somebody has already, with the power that they bring, the best first.</summary>
    public static List<(Item Item, float Gain)> Useful(GameHost game, Fighter fighter)
    {
        var worth = WorthFor(game, fighter);
        var things = from item in MasterItemData.masterItemList
                     where item.IsArtifact || item.IsStone
                     let gain = Enumerable.Range(0, Slots).Max(slot => worth.Gain(slot, item))
                     where gain > 0
                     orderby gain descending
                     select (item, gain);
        return [.. things];
    }

    static IEnumerable<(Item Item, float Gain)> Gains(GameHost game, Fighter fighter, int slot, Fighter?[]? lineUp = null)
    {
        var worth = WorthFor(game, fighter);
        return (game.Session.items ?? []).Where(item => IsAtHand(game, fighter, slot, item, lineUp)).Select(item => (Item: item, Gain: worth.Gain(slot, item)))
            .Where(static one => one.Gain > 0).OrderByDescending(static one => one.Gain).ThenBy(static one => one.Item.itemSelectedByFighterID > 0);
    }

    /// <param name="lineUp">The team in which it will fight. The default is the present one.</param>
    public static GearWorth WorthFor(GameHost game, Fighter fighter, Fighter?[]? lineUp = null) => new(fighter, lineUp ?? ReadyFighter.TeamMates(game, fighter), game.Content, game.Session.consul ?? new());

    /// <inheritdoc cref="GearWorth.StrengthWith"/>
    public static float StrengthWith(GameHost game, Fighter fighter, int slot, Item item) => WorthFor(game, fighter).StrengthWith(slot, item);

    /// <inheritdoc cref="GearWorth.Gain"/>
    public static float Gain(GameHost game, Fighter fighter, int slot, Item item) => IsAtHand(game, fighter, slot, item) ? WorthFor(game, fighter).Gain(slot, item) : 0;

    /// <summary>Why the item in a slot does nothing for its wearer: "works only in front". Empty if it helps, or if there is none.</summary>
    public static string WhyUseless(GameHost game, Fighter fighter, int slot) =>
        WornIn(game, fighter, slot) is not { } worn || WorthFor(game, fighter) is var worth && worth.Helps(slot) ? ""
        : DependsOnPlace(game, worn) ? "works only in front"
        : worn.GetArtifact(game.Content)?.effect is { } effect && fighter.GetSkillOfSlot(slot, game.Content) is { } skill
            ? effect.effectList.Values.Any(static effects => effects.Exists(Strength.HelpsEnemy)) ? "may help an enemy"
            : !effect.Changes(skill) ? $"does nothing on {skill.name}"
            : worth.IsIdle(slot) ? $"does nothing here, because {skill.name} can't be used from this place" : $"does nothing for {TextMarkup.Plain(fighter.name)}"
        : $"does nothing for {TextMarkup.Plain(fighter.name)}";

    static bool DependsOnPlace(GameHost game, Item item) =>
        item.GetSpiritStone(game.Content)?.effect?.effectList.Values.Any(static effects => effects.Exists(static effect => effect.conditionType == ConditionType.CHECK_POS)) == true;

    /// <summary>A copy of the fighter with an item in a slot, whatever is there now.</summary>
    public static Fighter Dress(Fighter fighter, int slot, Item item)
    {
        var dressed = fighter.Copy();
        Change(dressed, slot, item);
        return dressed;
    }

    static void Change(Fighter fighter, int slot, Item item)
    {
        fighter.RemoveEquipment(slot);
        fighter.SetEquipment(slot, item);
    }

    /// <summary>What an item would change in a slot.</summary>
    public static FighterForecast Foresee(GameHost game, Fighter fighter, int slot, Item item) => new(game, fighter, next => Change(next, slot, item));

    /// <summary>What several items would change together.</summary>
    public static FighterForecast Foresee(GameHost game, Fighter fighter, List<(int Slot, Item Item, string Gain)> things) => new(game, fighter, next => things.ForEach(thing => Change(next, thing.Slot, thing.Item)));

    /// <summary>What a fighter gains from an item, the best first. If no stat or attack improves, this is the item's effect in battle.</summary>
    public static IReadOnlyList<string> TellGains(GameHost game, Fighter fighter, int slot, Item item) =>
        Foresee(game, fighter, slot, item).Gains is { Count: > 0 } gains ? gains : [TellEffect(game, fighter, slot, item)];

    /// <summary>Who falls sooner in the next fight, or else the first of these gains. Where that is hardly felt, but the item also does something of its own, it is that.</summary>
    public static string TellInFight(GameHost game, Fighter fighter, int slot, Item item)
    {
        var forecast = Foresee(game, fighter, slot, item);
        return FewerBlows.Tell(game, forecast) is { Length: > 0 } fewer ? fewer
            : HasBuffs(game, item) && !forecast.Raised.Any(static gain => gain.IsFelt) ? TellEffect(game, fighter, slot, item) : TellGains(game, fighter, slot, item)[0];
    }

    /// <summary>The first of these gains, in the slot where the item helps most.</summary>
    public static string TellGains(GameHost game, Fighter fighter, Item item) =>
        TellGains(game, fighter, Enumerable.Range(0, Slots).MaxBy(slot => Gain(game, fighter, slot, item)), item)[0];

    /// <summary>What it means for a fighter to wear an item: the best gain, the place that it depends on, and what has to be taken off.</summary>
    public static string TellWearing(GameHost game, Fighter fighter, int slot, Item item)
    {
        var dressed = Dress(fighter, slot, item);
        if (WhyUseless(game, dressed, slot) is { Length: > 0 } why) return $"<color=bad>it {why}</color>";
        var place = !DependsOnPlace(game, item) ? "" : ReadyFighter.Of(game, fighter).positionInTeam == 0 ? " in front" : " right behind the front";
        var loss = WornIn(game, fighter, slot) is { } worn ? $" <color={(Improves(game, fighter, slot, item) ? "quiet" : "bad")}>in place of {worn.item_name} ({ItemWindow.TellEffect(game, worn).TrimEnd('.')})</color>" : "";
        return TellGains(game, fighter, slot, item)[0] + place + loss;
    }

    /// <summary>An artifact does the same for everybody, but on another skill: "Critical chance +3 with Cyclone", "50% chance to gain x1 Shield when Scatter is used".</summary>
    static string TellEffect(GameHost game, Fighter fighter, int slot, Item item)
    {
        var (effect, code, ready) = (ItemWindow.TellEffect(game, item), fighter.GetSkillOfSlot(slot, game.Content)?.ID, ReadyFighter.Of(game, fighter));
        var skill = FindSkill(ready);
        var (before, after) = (HitsOf(ready), HitsOf(ReadyFighter.Of(game, Dress(fighter, slot, item))));
        if (after > before) return $"{skill?.name} hits {before}% › <color=good>{after}%</color>";
        return skill is { maxDamage: > 0 } ? $"{effect.TrimEnd('.')} with {skill.name}" : ItemWindow.NameSkill(effect, skill);

        SkillCore.Skill? FindSkill(Character one) => one.skillList.Concat(one.cardSkillList).FirstOrDefault(skill => skill.ID == code);

        int HitsOf(Character one) => FindSkill(one) is { maxDamage: > 0 } blow ? Math.Min(100, blow.skillProcess.ForeseeAccuracy(one)) : 0;
    }

    /// <summary>Whether the same thing lies in the bag, and nobody wears it.</summary>
    public static bool HasFree(GameHost game, Item item) => game.Session.items?.Exists(own => own.item_id == item.item_id && own is { amount: > 0, itemSelectedByFighterID: 0 }) == true;

    /// <summary>Whether the item is free and can go into the slot, even if it doesn't improve anything.</summary>
    public static bool IsAtHand(GameHost game, Fighter fighter, int slot, Item item, Fighter?[]? lineUp = null) =>
        item.amount > 0 && (item.IsArtifact || item.IsStone) && (item.itemSelectedByFighterID == 0 || IsLeftBehind(game, fighter, item, lineUp))
        && fighter.WhyNotEquip(item, slot, game.Content).Length == 0;

    /// <summary>The item is worn by a fighter who is in no team, so a member of a team can take it over.</summary>
    static bool IsLeftBehind(GameHost game, Fighter fighter, Item item, Fighter?[]? lineUp) =>
        CountTeams(game, fighter.fighter_id, lineUp) > 0 && CountTeams(game, item.itemSelectedByFighterID, lineUp) == 0;

    static int CountTeams(GameHost game, int fighter, Fighter?[]? lineUp = null)
    {
        var changed = lineUp is null ? null : game.Backend.Teams.getSelectedTeam();
        return game.Backend.Teams.getTeams().Count(team => (team == changed ? lineUp! : [.. team.fighters]).Any(member => member?.fighter_id == fighter));
    }

    /// <summary>The name of an item, and of the fighter who wears it.</summary>
    public static string TellOwner(GameHost game, Item item) =>
        game.Session.getFighterById(item.itemSelectedByFighterID) is { } wearer ? $"{TextMarkup.Plain(wearer.name)}'s {item.item_name}" : item.item_name;

    /// <summary>Whether the slot is empty, and the fighter has enough spirit points for any item there, owned or not.</summary>
    public static bool HasRoom(GameHost game, Fighter fighter, int slot) =>
        WornIn(game, fighter, slot) is null && MasterItemData.masterItemList.Any(item => fighter.WhyNotEquip(item, slot, game.Content).Length == 0);
}
