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
    public static IEnumerable<GrowthStep> Of(GameHost game, Fighter fighter) => All(game, fighter)
        .OrderByDescending(static step => step.IsReady).ThenBy(static step => step is { IsReady: true, Kind: GrowthKind.Claim });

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
        if (fighter.level < Fighter.HighestLevel && game.Session.levelCosts.GetValueOrDefault(fighter.level) is { } cost)
            yield return NextLevel(game, fighter, canTrain: training is not null, LevelPrice.Of(game, fighter, cost).ToList());
    }

    /// <summary>The next level, or what the player has to claim for it.</summary>
    /// <param name="canTrain">A skill point makes a skill stronger.</param>
    static GrowthStep NextLevel(GameHost game, Fighter fighter, bool canTrain, List<Cost> price)
    {
        // The gym trains up to the next stronger skill at once, or past a level that brings nothing, if there is enough for it.
        var way = canTrain ? CatchUp.ToSkill(game, fighter) : CatchUp.PastIdle(game, fighter);
        var level = way?.Level ?? fighter.level + 1;
        var core = LevelGains.ProposeCore(game, fighter);
        var forecast = new FighterForecast(game, fighter, next => next.TakeLevel(core, game.Content));
        var harder = forecast.HarderBlows.FirstOrDefault();
        // A new ultimate or a stronger skill says more than the stats.
        var lure = LevelGains.TellLure(game, fighter, level);
        var gain = lure.Length > 0 ? lure : $"{harder ?? forecast.Stats.FirstOrDefault()}{TellPower(forecast)}";

        var lack = price.Find(static part => !part.IsMet);
        if (lack is not null && PaySource.FindWaiting(game, lack.Name) is { } source)
        {
            var claim = new GrowthStep(GrowthKind.Claim, lack.Icon, $"CLAIM {source.Amount:N0} {lack.Name}", "", "", fighter, Source: source);
            return source.Amount >= lack.Missing
                ? claim with { What = $"For level {level}, which takes {lack.Needed:N0}", Gain = gain }
                : claim with { What = $"Then {lack.Missing - source.Amount:N0} more for level {level}", IsReady = false };
        }
        var name = way?.Level > fighter.level + 1 ? $"TRAIN {level - fighter.level} LEVELS" : $"TRAIN TO LEVEL {level}";
        return new(GrowthKind.Level, "exp", name, lack is null ? "" : $"{LevelPrice.TellLack(price)} missing", gain, fighter, IsReady: lack is null, Felt: CountFelt());

        int CountFelt()
        {
            if (canTrain && LevelGains.BringsSkillPoint(fighter, level)) return 2;
            if (level == LevelGift.Level) return 1;
            // Before a level with a skill point, one point of damage doesn't matter: the team is trained from front to back.
            return lure.Length == 0 && harder is not null ? 1 : 0;
        }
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
        var isTrained = fighter.level >= Fighter.HighestLevel;
        if (isTrained && Prize.Of(game, fighter) is { } prize)
            yield return new(GrowthKind.Prize, $"item/{prize.Item.item_id}", "WIN SOMETHING TO WEAR", prize.Item.item_name,
                $"{GearWords.TellGain(game, fighter, prize.Item)}   <color=gold>{prize.Where}</color>", fighter, IsReady: false, Stage: prize.Next)
            {
                Short = $"{prize.Item.item_name}\n<color=gold>{prize.Where}</color>",
            };

        // Once there are no more levels to look forward to, things are.
        List<GearUse> wishes = isTrained ? GearSearch.Wishes(game, fighter) : [];
        var canCraft = Materials.SufficeForEquipment(game, isTrained ? wishes.ConvertAll(static wish => wish.Item) : null);
        if (canCraft)
        {
            var free = Enumerable.Range(0, Outfit.Slots).Count(place => Outfit.HasRoom(game, fighter, place));
            yield return Craft(free > 0 ? $"{free} of {Outfit.Slots} slots are free" : "You have the materials");
        }

        if (isTrained && wishes.Count == 0 && BestOutfit.Find(game, fighter).Count == 0)
        {
            yield return new(GrowthKind.Proof, "ui/crown", $"{TextMarkup.Plain(fighter.name.ToUpperInvariant())} IS AT THE TOP", "Fully trained, with the best gear you have", TellProof(game), fighter, IsReady: false);
            if (Trainees.FindNext(game, except: fighter) is { } other)
            {
                var lack = PaySource.TellLack(game, [.. LevelPrice.Of(game, other)]);
                yield return new(GrowthKind.Bench, "ui/fighters", $"TRAIN {TextMarkup.Plain(other.name.ToUpperInvariant())}",
                    lack.Length > 0 ? lack : $"Can reach level {other.level + 1}", "", other, IsReady: false);
            }
        }

        // Chance decides what a scout finds, so this shows what there is to hope for.
        if (MarketController.IsOpen(game))
            yield return wishes is [var wish, ..]
                ? new(GrowthKind.Scout, $"item/{wish.Item.item_id}", "SEND A SCOUT", $"May find the {wish.Item.item_name}", GearWords.TellGain(game, wish), fighter, IsReady: false)
                : new(GrowthKind.Scout, "item/159", "SEND A SCOUT", "Equipment Scout", "Finds one artifact or stone", fighter, IsReady: false);
        else if (!canCraft) yield return Craft("See what it takes");

        GrowthStep Craft(string why) => new(GrowthKind.Craft, "ui/craft", "CRAFT SOMETHING TO WEAR", why, "", fighter, IsReady: false);
    }

    /// <summary>Where somebody who has everything can show it, and who joins for that.</summary>
    static string TellProof(GameHost game)
    {
        if (NextChallenge(game) is not { } test) return "";
        return FindFriendFor(game, test) is { } friend ? $"<color=gold>win {EventPrize.Tell(friend)} in {test.Name}" : $"<color=gold>show it in {test.Name}";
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
