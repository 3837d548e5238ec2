using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>What the next level of a fighter takes: GRIT for the experience that is missing, and what the server asks for besides.</summary>
static class LevelPrice
{
    /// <summary>The experience that is missing for the next level; 0 when it has been earned, or when there is none.</summary>
    public static int MissingFor(Fighter fighter) => fighter.level >= Fighter.HighestLevel ? 0 : Math.Max(0, fighter.next_level_exp - fighter.exp);

    /// <summary>The experience that is missing for a later level.</summary>
    public static int MissingFor(GameHost game, Fighter fighter, int level) => level <= fighter.level + 1 ? MissingFor(fighter)
        : Math.Max(0, (game.Session.levelCosts.GetValueOrDefault(level - 1)?.next_level_exp ?? 0) - fighter.exp);

    /// <summary>The price of all levels up to one. Null as long as the server hasn't told all of it.</summary>
    public static List<Cost>? UpTo(GameHost game, Fighter fighter, int level)
    {
        var steps = Enumerable.Range(fighter.level, level - fighter.level).Select(game.Session.levelCosts.GetValueOrDefault).ToList();
        if (steps.Contains(null)) return null;
        var things = steps.SelectMany(static step => step!.items_required).GroupBy(static thing => thing.item_id ?? 0)
            .Select(same => Cost.Item(game, same.Key, same.Sum(static thing => thing.amount ?? 0)));
        return MissingFor(game, fighter, level) is > 0 and var missing ? [Cost.Grit(game, missing), .. things] : [.. things];
    }

    /// <summary>The whole price, once the server has told its part.</summary>
    public static IEnumerable<Cost> Of(GameHost game, Fighter fighter, UpgradeRequiredResponse? asked)
    {
        if (MissingFor(fighter) is > 0 and var missing) yield return Cost.Grit(game, missing);
        foreach (var item in asked?.items_required ?? [])
            if (item.item_id is { } id) yield return Cost.Item(game, id, item.amount ?? long.MaxValue);
    }

    /// <summary>"180 GRIT + 18 DV + 80 RUBY", with red figures where the player has too little. With <see cref="Ui.IconGlyphs"/>, each has its icon.</summary>
    public static string Tell(IEnumerable<Cost> price, string and = " + ") => string.Join(and, price.Select(static cost => $"<sprite={cost.Icon}><color={(cost.IsMet ? "white" : "bad")}>{cost.Needed:N0}</color> {cost.Name}"));

    /// <summary>"303 GRIT, 27 DV": all that the player has too little of, and how much more it takes. Empty if nothing is missing.</summary>
    public static string TellLack(IEnumerable<Cost> price) => string.Join(", ", price.Where(static cost => !cost.IsMet).Select(static cost => cost.Lack));

    /// <summary>The price of the next level in words.</summary>
    public static string Tell(GameHost game, Fighter fighter, string and = " + ") => Tell(Of(game, fighter), and);

    /// <summary>A skill can be trained, or the player can pay the next level.</summary>
    public static bool CanGrow(GameHost game, Fighter fighter) => IsMet(game, fighter) || SkillTraining.IsDue(game, fighter);

    /// <summary>The player can pay the next level. What the server hasn't told yet doesn't count.</summary>
    public static bool IsMet(GameHost game, Fighter fighter) => fighter.level < Fighter.HighestLevel && Of(game, fighter).All(static cost => cost.IsMet);

    /// <summary>What is known of the price of the next level.</summary>
    public static IEnumerable<Cost> Of(GameHost game, Fighter fighter) => Of(game, fighter, game.Session.levelCosts.GetValueOrDefault(fighter.level));

    /// <summary>How many of these fighters can reach their next level one after the other with what the player has.</summary>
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

    /// <summary>Learns what each level of the roster costs, so that a list can mark who is able to grow, and what the market sells of that.</summary>
    /// <param name="learned">Runs with every answer.</param>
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
