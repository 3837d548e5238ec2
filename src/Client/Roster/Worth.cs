using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>What another line-up has to bring, so that a player wants to part with somebody for it. With the same worth, nobody is offered after a change who wasn't before.</summary>
/// <param name="Change">The share of its power that a team has to gain by everybody who is new.</param>
/// <param name="Level">The same for each trained level that the team loses.</param>
readonly record struct Worth(float Change, float Level)
{
    /// <summary>The power that a line-up has to have more than the team.</summary>
    /// <param name="power">Of the team.</param>
    public float Of(int power, IEnumerable<Fighter> team, IEnumerable<Fighter> lineUp)
    {
        var (members, others) = (team.ToList(), lineUp.ToList());
        return power * (Change * others.Count(one => !LineUpSearch.Contains(members, one)) + Level * Math.Max(0, members.Sum(static one => one.level) - others.Sum(static one => one.level)));
    }
}
