using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Trains a fighter over several levels at once, with the cores and skills that the gym proposes.</summary>
/// <param name="Fighter">The fighter as it is now.</param>
/// <param name="Level">The level that it reaches.</param>
/// <param name="Price">The price of all levels up to that one.</param>
sealed record CatchUp(Fighter Fighter, int Level, IReadOnlyList<Cost> Price)
{
    /// <summary>The cores that the player has chosen, by level. All other levels bring the proposed core.</summary>
    public IReadOnlyDictionary<int, int> Cores { get; init; } = new Dictionary<int, int>();

    public bool IsMet => Price.All(static cost => cost.IsMet);

    /// <inheritdoc cref="Cost.IsDear"/>
    public bool IsDear => Price.Any(static cost => cost.IsDear);

    /// <summary>The training up to a level. Null if the fighter has reached it, or while the price isn't known yet.</summary>
    public static CatchUp? To(GameHost game, Fighter fighter, int level) =>
        level > fighter.level && LevelPrice.UpTo(game, fighter, level) is { } price ? new(fighter, level, price) : null;

    /// <summary>The training towards a level, as far as the player can pay for it now. Null if that isn't even one level.</summary>
    public static CatchUp? Toward(GameHost game, Fighter fighter, int level) => Payable(game, fighter, level).FirstOrDefault();

    /// <summary>The training up to the highest level that the fighter's gifts can pay for. Null if they don't pay for any, or are spent.</summary>
    public static CatchUp? PaidBy(GameHost game, Fighter fighter, IEnumerable<Item> gifts)
    {
        var rewards = gifts.ToLookup(static item => item.item_name, static item => item.amount ?? 0);
        return Payable(game, fighter, Fighter.HighestLevel).FirstOrDefault(way => way.Price.All(cost => rewards[cost.Name].Sum() >= cost.Needed));
    }

    /// <summary>The trainings that the player can pay for now, from the given level down.</summary>
    static IEnumerable<CatchUp> Payable(GameHost game, Fighter fighter, int level)
    {
        for (var next = level; next > fighter.level; next--)
            if (To(game, fighter, next) is { IsMet: true } way) yield return way;
    }

    /// <summary>A copy of the fighter on a higher level, before it spends its new skill points.</summary>
    public static Fighter Raise(GameHost game, Fighter fighter, int level)
    {
        var next = fighter.Copy();
        while (next.level < level) next.UpdateUpgradeCoreSlot(next.level + 1, LevelGains.ProposeCore(game, next));
        return next;
    }

    /// <summary>The core that the next level brings.</summary>
    int CoreFor(GameHost game, Fighter now) => Cores.TryGetValue(now.level + 1, out var core) ? core : LevelGains.ProposeCore(game, now);

    /// <summary>A copy of the fighter on a higher level, with all skill points spent.</summary>
    public static Fighter Foresee(GameHost game, Fighter fighter, int level)
    {
        var next = Raise(game, fighter, level);
        while (BestSkill(game, next) is { } best) next.UpgradeSkill(best.Number);
        return next;
    }

    /// <summary>Pays for all levels, one after the other. If the server refuses one, the levels before it stay. The player still has to spend the skill points.</summary>
    public async Task Take(GameHost game)
    {
        // Only the id, because the level in this record changes with the session.
        var id = Fighter.fighter_id;
        if (LevelPrice.MissingFor(game, Fighter, Level) is > 0 and var missing) await game.Backend.User.ExchangeExp(id, missing);
        while (game.Session.getFighterById(id) is { } now && now.level < Level)
            await game.Backend.User.FighterLevelUpgrade(id, CoreFor(game, now), now.level + 1);
    }

    /// <summary>The same, and then trains a skill.</summary>
    public async Task Take(GameHost game, int skill)
    {
        await Take(game);
        await game.Backend.User.SkillUpgrade(Fighter.fighter_id, skill);
    }

    static SkillTraining? BestSkill(GameHost game, Fighter fighter) => fighter.skill_point > 0 ? SkillTraining.Best(game, fighter) : null;
}
