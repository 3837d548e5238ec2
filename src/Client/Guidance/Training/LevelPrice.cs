using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>The price of a fighter's next levels: GRIT for the missing experience, and what the server asks for in addition.</summary>
static class LevelPrice
{
    /// <summary>The missing experience for the next level; 0 if there is enough, or no next level.</summary>
    public static int MissingFor(Fighter fighter) => fighter.level >= Fighter.HighestLevel ? 0 : Math.Max(0, fighter.next_level_exp - fighter.exp);

    /// <summary>The missing experience for any higher level.</summary>
    public static int MissingFor(GameHost game, Fighter fighter, int level) => level <= fighter.level + 1 ? MissingFor(fighter)
        : Math.Max(0, (game.Session.levelCosts.GetValueOrDefault(level - 1)?.next_level_exp ?? 0) - fighter.exp);

    /// <summary>The price of all levels up to the given one. Null while a part of it isn't known yet.</summary>
    public static List<Cost>? UpTo(GameHost game, Fighter fighter, int level)
    {
        var steps = Enumerable.Range(fighter.level, level - fighter.level).Select(game.Session.levelCosts.GetValueOrDefault).ToList();
        if (steps.Contains(null)) return null;
        var things = steps.SelectMany(static step => step!.items_required).GroupBy(static thing => thing.item_id ?? 0)
            .Select(same => Cost.Item(game, same.Key, same.Sum(static thing => thing.amount ?? 0)));
        return MissingFor(game, fighter, level) is > 0 and var missing ? [Cost.Grit(game, missing), .. things] : [.. things];
    }

    /// <param name="asked">What the server asks for. Null while that isn't known yet.</param>
    public static IEnumerable<Cost> Of(GameHost game, Fighter fighter, UpgradeRequiredResponse? asked)
    {
        if (MissingFor(fighter) is > 0 and var missing) yield return Cost.Grit(game, missing);
        foreach (var item in asked?.items_required ?? [])
            if (item.item_id is { } id) yield return Cost.Item(game, id, item.amount ?? long.MaxValue);
    }

    /// <summary>"180 GRIT + 18 DV + 80 RUBY", with red figures where the player has too little. With <see cref="Ui.IconGlyphs"/>, each has its icon.</summary>
    public static string Tell(IEnumerable<Cost> price) => string.Join(" + ", price.Select(static cost => $"<sprite={cost.Icon}><color={(cost.IsMet ? "white" : "bad")}>{cost.Needed:N0}</color> {cost.Name}"));

    /// <summary>"303 GRIT, 27 DV": what is still missing for a price. Empty if the player can pay it.</summary>
    public static string TellLack(IEnumerable<Cost> price) => string.Join(", ", price.Where(static cost => !cost.IsMet).Select(static cost => cost.Lack));

    /// <summary>Whether the player can train a skill or pay for the next level.</summary>
    public static bool CanGrow(GameHost game, Fighter fighter) => IsMet(game, fighter) || SkillTraining.IsDue(game, fighter);

    /// <summary>Whether the player can pay for the next level, as far as its price is known.</summary>
    public static bool IsMet(GameHost game, Fighter fighter) => fighter.level < Fighter.HighestLevel && Of(game, fighter).All(static cost => cost.IsMet);

    /// <summary>The price of the next level, as far as it is known.</summary>
    public static IEnumerable<Cost> Of(GameHost game, Fighter fighter) => Of(game, fighter, game.Session.levelCosts.GetValueOrDefault(fighter.level));

    /// <summary>How many of these fighters can get their next level, if the player pays for one after the other.</summary>
    public static int CountPayable(GameHost game, IEnumerable<Fighter> fighters)
    {
        var spent = new Dictionary<string, long>();
        return fighters.Where(static fighter => fighter.level < Fighter.HighestLevel).OrderBy(MissingFor).Count(fighter =>
        {
            var costs = Of(game, fighter).ToList();
            if (costs.Exists(cost => cost.Owned - spent.GetValueOrDefault(cost.Name) < cost.Needed)) return false;
            foreach (var cost in costs) spent[cost.Name] = spent.GetValueOrDefault(cost.Name) + cost.Needed;
            return true;
        });
    }

    /// <summary>Asks the server for the prices of all next levels in the roster, and for the products of the market, which may have what is missing.</summary>
    /// <param name="learned">Called after every price.</param>
    /// <returns>Completes with the last answer.</returns>
    public static Task Learn(GameHost game, Action? learned = null)
    {
        var left = game.Scenes.Current?.Left ?? default;
        return Task.WhenAll((game.Session.fighters ?? []).DistinctBy(static fighter => fighter.level)
            .Where(fighter => fighter.level < Fighter.HighestLevel && !game.Session.levelCosts.ContainsKey(fighter.level))
            .Select(fighter => UseCase.Init(left).withAction(() => game.Backend.User.GetUpgradeFighterRequired(fighter.fighter_id)).withSuccessAction(() => learned?.Invoke()).excute())
            .Append(game.Session.products is null && MarketWay.IsOpen(game) ? UseCase.Init(left).withAction(game.Backend.Shop.GetAllProduct).excute() : Task.CompletedTask));
    }
}
