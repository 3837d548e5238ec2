using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>A line-up with somebody new in the team.</summary>
/// <param name="Who">The newcomer.</param>
/// <param name="Leaver">Whoever makes room. Null where a place was free.</param>
/// <param name="Share">How often it beats the team as it was, once the newcomer has trained for it.</param>
sealed record Proposal(Fighter Who, Fighter?[] LineUp, Fighter? Leaver, float Share)
{
    /// <summary>With fewer victories over the team as it was, a line-up is weaker.</summary>
    public const float AsStrong = .42f;

    public int Place => Array.IndexOf(LineUp, Who);

    public bool IsWeaker => Share < AsStrong;

    public bool IsStronger => Share > 1 - AsStrong;

    /// <summary>
    /// The best line-up with a newcomer, in a free place if there is one. Of all who could make room for a stronger team, it is whoever has grown least.
    /// The others may move up, so that the newcomer stands where its skills work.
    /// </summary>
    public static Proposal Find(GameHost game, Fighter newcomer, Fighter?[] team)
    {
        var good = Enumerable.Range(0, Team.Size).Where(place => newcomer.GetClassPosition()[place] == 'o').ToList();
        var free = Enumerable.Range(0, Team.Size).Where(place => team[place] is null).ToList();
        if (free.Count > 0)
        {
            var place = free.Intersect(good).Append(free[0]).First();
            return new(newcomer, [.. team.Select((member, at) => at == place ? newcomer : member)], null, 1);
        }
        return team.Select(leaver => good.Append(Array.IndexOf(team, leaver)).Distinct().Select(place => Try(leaver!, place)).MaxBy(static one => one.Share)!)
            .OrderBy(static one => one.IsStronger ? (one.Leaver!.level, one.Leaver.equipments?.Count ?? 0) : (int.MaxValue, 0))
            .ThenBy(one => !good.Contains(one.Place)).ThenByDescending(static one => one.Share).First();

        Proposal Try(Fighter leaver, int place)
        {
            var lineUp = team.Where(member => member != leaver).ToList();
            lineUp.Insert(place, newcomer);
            return new(newcomer, [.. lineUp], leaver, Compare(game, [.. lineUp], team, newcomer));
        }
    }

    /// <summary>How often a line-up beats the team as it is.</summary>
    /// <param name="newcomer">Counts as trained for its place in the line-up.</param>
    public static float Compare(GameHost game, Fighter?[] lineUp, Fighter?[] team, Fighter? newcomer) => Sparring.Try(game,
        [.. lineUp.Select(member => member is not null && member == newcomer && TrainingFor(game, lineUp, team, member) is { } training ? CatchUp.Foresee(game, member, training.Level) : member)], team);

    /// <summary>The training that a newcomer needs for a place in the team, up to the level of whoever makes room. So nobody who has trained loses the place to somebody who hasn't.</summary>
    public static CatchUp? TrainingFor(GameHost game, Fighter?[] lineUp, Fighter?[] team, Fighter newcomer)
    {
        var leavers = team.OfType<Fighter>().Where(member => !lineUp.Contains(member)).ToList();
        return CatchUp.To(game, newcomer, (leavers.Count > 0 ? leavers : team.OfType<Fighter>()).Select(static member => member.level).DefaultIfEmpty(1).Min());
    }
}
