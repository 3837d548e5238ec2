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

    readonly Dictionary<int, Fighter> _bare = [];
    readonly Dictionary<int, int> _alone = [];

    /// <summary>Compares a fighter as it would be on a level.</summary>
    public void Train(Fighter fighter, int to)
    {
        var bare = CatchUp.Foresee(game, fighter, Math.Max(fighter.level, to));
        bare.equipments = [];
        _bare[fighter.fighter_id] = bare;
        _alone.Remove(fighter.fighter_id);
    }

    public int PowerOf(params IEnumerable<Fighter?> lineUp) => PowerOf([.. lineUp.OfType<Fighter>().Select(Bare)], game.Content, game.Session.consul ?? new());

    /// <summary>The same for callers without a running game.</summary>
    /// <param name="bare">The members, without equipment.</param>
    public static int PowerOf(IReadOnlyCollection<Fighter> bare, GameContent content, Consul settings) =>
        Power.Of(bare, content, settings) + bare.Sum(member => WorthOfRarity * member.rarity_id + (member.level >= settings.UltimateLevel ? WorthOfUltimate : 0));

    /// <summary>The power of a fighter without a team.</summary>
    public int PowerAlone(Fighter fighter) => _alone.TryGetValue(fighter.fighter_id, out var power) ? power : _alone[fighter.fighter_id] = PowerOf(fighter);

    /// <summary>How much power a team would have if its members had other elements.</summary>
    public int PowerWith(IEnumerable<Fighter?> team, string[] elements) => PowerOf([.. team.OfType<Fighter>().Zip(elements, (member, element) =>
    {
        var other = Bare(member).Copy();
        other.element = element;
        return other;
    })], game.Content, game.Session.consul ?? new());

    /// <summary>The fighter as it is compared.</summary>
    public Fighter Bare(Fighter fighter)
    {
        if (!_bare.ContainsKey(fighter.fighter_id)) Train(fighter, level ?? fighter.level);
        return _bare[fighter.fighter_id];
    }

    /// <summary>The line-ups that do best, the best first, by their power and what each change costs. The team itself is one of them if it does as well as the others.</summary>
    /// <param name="staying">Who is in all of them.</param>
    /// <param name="worth">What a change has to bring.</param>
    /// <param name="most">How many may be new.</param>
    public List<(Fighter?[] LineUp, float Score)> Rank(Fighter?[] team, IReadOnlyCollection<Fighter> staying, Worth worth, int most = Team.Size)
    {
        var power = PowerOf(team);
        return [.. new LineUpDraft(this, team, staying, worth, most, game.Session.fighters ?? []).Find().Select(members => TrainedSkills.Arrange(game, KeepPlaces(team, members))).Prepend(TrainedSkills.Arrange(game, team)).Prepend(team)
            .Where(lineUp => staying.All(member => Contains(lineUp, member))).DistinctBy(static lineUp => string.Join(' ', lineUp.Select(static member => member?.fighter_id)))
            .Select(lineUp => (LineUp: lineUp, Score: PowerOf(lineUp) - worth.Of(power, team.OfType<Fighter>().Select(Bare), lineUp.OfType<Fighter>().Select(Bare)))).OrderByDescending(static one => one.Score)];
    }

    /// <summary>Whoever stays keeps the place, until the line-up is arranged.</summary>
    static Fighter?[] KeepPlaces(Fighter?[] team, Fighter[] members)
    {
        var comers = new Queue<Fighter>(members.Where(member => !Contains(team, member)));
        return Array.ConvertAll(team, member => member is not null && Contains(members, member) ? member : comers.Dequeue());
    }

    /// <summary>The team with somebody else in place of a member. The others change places where that is better for all.</summary>
    public Fighter?[] Replace(Fighter?[] team, Fighter? leaver, Fighter comer) => TrainedSkills.Arrange(game, Array.ConvertAll(team, member => member == leaver ? comer : member));

    public static bool Contains(IEnumerable<Fighter?> team, Fighter fighter) => team.Any(member => member?.fighter_id == fighter.fighter_id);

    /// <summary>A team with all its places, also the free ones.</summary>
    public static Fighter?[] Placed(IReadOnlyList<Fighter?> team) => [.. Enumerable.Range(0, Team.Size).Select(team.ElementAtOrDefault)];
}
