using Dorvane.Client.Crafting;
using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Client.Market;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

// What a single fighter can do.
sealed partial record GrowthStep
{
    /// <summary>All that can be done for a fighter, the best first.</summary>
    public static IEnumerable<GrowthStep> Of(GameHost game, Fighter fighter) => All(game, fighter).OrderByDescending(static step => step.IsReady).ThenBy(static step => step is { IsReady: true, Kind: GrowthKind.Claim });

    /// <summary>Finds the steps of a fighter before a scene shows them, one in each frame. Their code is slow when it runs for the first time.</summary>
    public static async Task Prepare(GameHost game, Fighter? fighter)
    {
        if (fighter is null) return;
        foreach (var _ in All(game, fighter)) await Task.Yield();
    }

    /// <summary>The same by kind: what it can learn comes first, whether the player can pay for it or not.</summary>
    public static IEnumerable<GrowthStep> All(GameHost game, Fighter fighter) => Training(game, fighter).Concat(Equipment(game, fighter)).Concat(Hopes(game, fighter));

    /// <summary>What the fighter can learn, if it hasn't learnt everything.</summary>
    static IEnumerable<GrowthStep> Training(GameHost game, Fighter fighter)
    {
        var training = SkillTraining.Best(game, fighter);
        if (fighter.skill_point > 0 && training is not null)
            yield return new(GrowthKind.Skill, "stat/SKILLPOINT", "TRAIN A SKILL", training.Skill.name, training.Gain, fighter);
        if (fighter.level >= Fighter.HighestLevel || game.Session.levelCosts.GetValueOrDefault(fighter.level) is not { } cost) yield break;
        var price = LevelPrice.Of(game, fighter, cost).ToList();
        var lack = price.Find(static part => !part.IsMet);
        var core = LevelGains.ProposeCore(game, fighter);
        var forecast = new FighterForecast(game, fighter, next => next.TakeLevel(core, game.Content));
        // The gym trains up to the next stronger skill at once, or past a level that brings nothing, if there is enough for it.
        var level = (training is not null ? CatchUp.ToSkill(game, fighter) : CatchUp.PastIdle(game, fighter))?.Level ?? fighter.level + 1;
        var (trainsSkill, harder) = (training is not null && LevelGains.BringsSkillPoint(fighter, level), forecast.HarderBlows);
        // A new ultimate or a stronger skill says more than the stats.
        var lure = LevelGains.TellLure(game, fighter, level);
        var gain = lure.Length > 0 ? lure : $"{(harder.Count > 0 ? harder[0] : forecast.Stats.FirstOrDefault())}{TellPower(forecast)}";
        if (lack is not null && PaySource.FindWaiting(game, lack.Name) is { } source)
        {
            var (missing, isEnough) = (lack.Needed - lack.Owned, source.Amount >= lack.Needed - lack.Owned);
            yield return new(GrowthKind.Claim, lack.Icon, $"CLAIM {source.Amount:N0} {lack.Name}", isEnough ? $"For level {level}, which takes {lack.Needed:N0}" : $"Then {missing - source.Amount:N0} more for level {level}",
                isEnough ? gain : "", fighter, IsReady: isEnough, Source: source);
        }
        else yield return new(GrowthKind.Level, "exp", level > fighter.level + 1 ? $"TRAIN {level - fighter.level} LEVELS" : $"TRAIN TO LEVEL {level}", lack is null ? "" : $"{LevelPrice.TellLack(price)} missing", gain, fighter, IsReady: lack is null,
            // Before a level with a skill point, one point of damage doesn't matter: the team is trained from front to back.
            Felt: trainsSkill ? 2 : level == LevelGift.Level ? 1 : lure.Length > 0 ? 0 : Math.Min(1, harder.Count));
    }

    /// <summary>What the fighter can put on or take along from the bag.</summary>
    static IEnumerable<GrowthStep> Equipment(GameHost game, Fighter fighter)
    {
        if (BestOutfit.Find(game, fighter) is [var best, ..])
            yield return Wear(game, best, Outfit.WornIn(game, fighter, best.Slot) is null ? "WEAR SOMETHING" : "WEAR SOMETHING BETTER");
        if (Supplies.Find(game, fighter) is { } supply)
            yield return new(GrowthKind.Supply, $"item/{supply.item_id}", PackingOf(supply), "", ItemWindow.TellEffect(game, supply), fighter, supply);
    }

    /// <summary>The words on a button that lets somebody take an item into battle.</summary>
    public static string PackingOf(Item supply) => $"PACK {supply.item_name.ToUpperInvariant()}";

    /// <summary>What the fighter doesn't have yet, and where it could come from. Whoever has everything can prove it.</summary>
    static IEnumerable<GrowthStep> Hopes(GameHost game, Fighter fighter)
    {
        if (fighter.level >= Fighter.HighestLevel && Prize.Of(game, fighter) is { } prize)
            yield return new(GrowthKind.Prize, $"item/{prize.Item.item_id}", "WIN SOMETHING TO WEAR", prize.Item.item_name,
                $"{GearWords.TellGain(game, fighter, prize.Item)}   <color=gold>{prize.Where}</color>", fighter, IsReady: false, Stage: prize.Next)
            {
                Short = $"{prize.Item.item_name}\n<color=gold>{prize.Where}</color>",
            };
        var free = Enumerable.Range(0, Outfit.Slots).Count(place => Outfit.HasRoom(game, fighter, place));
        // Once there are no more levels to look forward to, things are.
        List<GearUse> wishes = fighter.level >= Fighter.HighestLevel ? GearSearch.Wishes(game, fighter) : [];
        var canCraft = Materials.SufficeForEquipment(game, fighter.level >= Fighter.HighestLevel ? wishes.ConvertAll(static wish => wish.Item) : null);
        if (canCraft)
            yield return new(GrowthKind.Craft, "ui/craft", "CRAFT SOMETHING TO WEAR", free > 0 ? $"{free} of {Outfit.Slots} slots are free" : "You have the materials", "", fighter, IsReady: false);
        var isAtTop = fighter.level >= Fighter.HighestLevel && wishes.Count == 0 && BestOutfit.Find(game, fighter).Count == 0;
        if (isAtTop)
            yield return new(GrowthKind.Proof, "ui/crown", $"{TextMarkup.Plain(fighter.name.ToUpperInvariant())} IS AT THE TOP", "Fully trained, with the best gear",
                NextChallenge(game) is { } test ? $"<color=gold>{(FindFriendFor(game, test) is { } friend ? $"win {EventPrize.Tell(friend)}" : "show it")} in {test.Name}" : "", fighter, IsReady: false);
        if (isAtTop && Trainees.FindNext(game, except: fighter) is { } other)
            yield return new(GrowthKind.Bench, "ui/fighters", $"TRAIN {TextMarkup.Plain(other.name.ToUpperInvariant())}",
                PaySource.TellLack(game, [.. LevelPrice.Of(game, other)]) is { Length: > 0 } missing ? missing : $"Can reach level {other.level + 1}", "", other, IsReady: false);
        if (!MarketController.IsOpen(game))
        {
            if (!canCraft) yield return new(GrowthKind.Craft, "ui/craft", "CRAFT SOMETHING TO WEAR", "See what it takes", "", fighter, IsReady: false);
            yield break;
        }
        // Chance decides what a scout finds, so this shows what there is to hope for.
        yield return wishes is [var wish, ..]
            ? new(GrowthKind.Scout, $"item/{wish.Item.item_id}", "SEND A SCOUT", $"May find the {wish.Item.item_name}", GearWords.TellGain(game, wish), fighter, IsReady: false)
            : new(GrowthKind.Scout, "item/159", "SEND A SCOUT", "Equipment Scout", "Finds one artifact or stone", fighter, IsReady: false);
    }

    static Challenge? NextChallenge(GameHost game) => Challenge.Of(game) is { } next && next.Battle.GetStage(game) is { isTournament: false } ? next : null;

    /// <summary>The quest for which somebody joins as soon as this fight is won.</summary>
    static Quest? FindFriendFor(GameHost game, Challenge fight) =>
        game.Session.userQuests?.Find(quest => quest is { mission_type: Mission.Story or Mission.BeatStage, fighter_rarity: not null, is_completed: false } && quest.attribute1 == fight.Battle.Stage);

    /// <summary>Puts a thing on.</summary>
    static GrowthStep Wear(GameHost game, GearUse use, string name) =>
        new(GrowthKind.Outfit, $"item/{use.Item.item_id}", name, GearWords.TellOwner(game, use.Item), GearWords.TellGain(game, use), use.Fighter, use.Item) { Slot = use.Slot };

    static string TellPower(FighterForecast forecast) => forecast.Power > 0 ? $"   <color=good>+{forecast.Power:N0} POWER</color>" : "";
}
