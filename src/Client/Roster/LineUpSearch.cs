using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

/// <summary>
/// Finds the line-up with the most power. Nothing is left to chance, so the same club always gets the same team, and whoever it has brought in stays.
/// Fighters are compared without their equipment, because that is handed over.
/// </summary>
/// <param name="level">The level on which everybody is compared. Null compares them as they are.</param>
sealed class LineUpSearch(GameHost game, int? level = null)
{
    /// <summary>What each step in rarity is worth besides: rarer fighters can wear more.</summary>
    const int WorthOfRarity = 120;

    /// <summary>The same for an ultimate, which the power doesn't count.</summary>
    const int WorthOfUltimate = 200;

    /// <summary>Each class does well in two of the four places, so nobody needs more fighters of one.</summary>
    const int MostOfClass = 2;

    readonly Dictionary<int, Fighter> _bare = [];

    /// <summary>Compares a fighter as it would be on a level.</summary>
    public void Train(Fighter fighter, int to)
    {
        var bare = CatchUp.Foresee(game, fighter, Math.Max(fighter.level, to));
        bare.equipments = [];
        _bare[fighter.fighter_id] = bare;
    }

    public int PowerOf(params IEnumerable<Fighter?> lineUp) => PowerOf([.. lineUp.OfType<Fighter>().Select(Bare)], game.Content, game.Session.consul ?? new());

    /// <summary>The same for callers without a running game.</summary>
    /// <param name="bare">The members, without equipment.</param>
    public static int PowerOf(IReadOnlyCollection<Fighter> bare, GameContent content, Consul settings) =>
        Power.Of(bare, content, settings) + bare.Sum(member => WorthOfRarity * member.rarity_id + (member.level >= settings.UltimateLevel ? WorthOfUltimate : 0));

    Fighter Bare(Fighter fighter)
    {
        if (!_bare.ContainsKey(fighter.fighter_id)) Train(fighter, level ?? fighter.level);
        return _bare[fighter.fighter_id];
    }

    /// <summary>Lets others into a team, always where that adds most, until nobody adds enough.</summary>
    /// <param name="worth">The share of its power that a team has to gain by each of them.</param>
    /// <param name="allows">Whether a line-up may follow another one.</param>
    public Fighter?[] Find(Fighter?[] team, float worth, Func<Fighter?[], Fighter?[], bool> allows)
    {
        // Whoever is promised a place after a training has to be among them, however many are better trained.
        var club = Promising(this).Union(level is null ? Promising(new(game, Fighter.HighestLevel)) : []).ToList();
        var best = TrainedSkills.Arrange(game, team);
        if (PowerOf(best) < PowerOf(team) * (1 + worth)) best = team;
        while (Changes(best, club).Select(one => (LineUp: one, Power: PowerOf(one))).Where(one => one.Power >= PowerOf(best) * (1 + worth))
            .OrderByDescending(static one => one.Power).FirstOrDefault(one => allows(best, one.LineUp)).LineUp is { } next) best = next;
        return best;
    }

    IEnumerable<Fighter> Promising(LineUpSearch search) =>
        (game.Session.fighters ?? []).GroupBy(static fighter => fighter.class_id).SelectMany(same => same.OrderByDescending(fighter => search.PowerOf(fighter)).Take(MostOfClass));

    IEnumerable<Fighter?[]> Changes(Fighter?[] team, List<Fighter> club) =>
        from comer in club
        where !Contains(team, comer)
        from leaver in team
        select Replace(team, leaver, comer);

    /// <summary>The team with somebody else in place of a member. The others change places where that is better for all.</summary>
    public Fighter?[] Replace(Fighter?[] team, Fighter? leaver, Fighter comer) => TrainedSkills.Arrange(game, Array.ConvertAll(team, member => member == leaver ? comer : member));

    public static bool Contains(IEnumerable<Fighter?> team, Fighter fighter) => team.Any(member => member?.fighter_id == fighter.fighter_id);

    /// <summary>A team with all its places, also the free ones.</summary>
    public static Fighter?[] Placed(IReadOnlyList<Fighter> team) => [.. Enumerable.Range(0, Team.Size).Select(team.ElementAtOrDefault)];
}
