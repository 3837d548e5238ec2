using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>
/// Finds the line-up with the most power: somebody else comes into a place, or two swap theirs, as long as that adds any. The same club always gets the same team,
/// so it isn't changed again once it is formed.
/// </summary>
static class LineUpSearch
{
    /// <summary>Nobody changes a team for a smaller share of its power. What they put on then could turn the advice round.</summary>
    const float Worth = .02f;

    /// <param name="lineUp">Where the search begins.</param>
    /// <param name="stored">The team as it is.</param>
    /// <returns>Null if no team has clearly more power, and whether that is only because the best one is no better in fights.</returns>
    public static (Fighter?[]? LineUp, bool FallsBehind) Find(GameHost game, Fighter?[] lineUp, Fighter?[] stored)
    {
        var judge = new TeamJudge(game, stored);
        var (best, start) = (lineUp, PowerOf(lineUp));
        for (var power = start; ;)
        {
            var next = Changes(game, best).SideBySide().Select(one => (LineUp: one, Power: PowerOf(one))).DefaultIfEmpty().MaxBy(static one => one.Power);
            if (next.Power <= power) break;
            (best, power) = next;
        }
        if (PowerOf(best) < (1 + Worth) * start) return (null, false);
        return judge.Compare(Dress(best)) >= Proposal.AsStrong && !judge.TellsLessOf(Dress(best)) ? (best, false) : (null, true);

        Fighter?[] Dress(Fighter?[] one) => Proposal.Train(judge, Outfit.DressComers(game, one, stored), newcomer: null, isPaid: true);

        // Weighing fighters changes them, and others may look at them meanwhile.
        int PowerOf(Fighter?[] one) => Power.Of(game, Dress(one).Select(static fighter => fighter?.Copy()));
    }

    static IEnumerable<Fighter?[]> Changes(GameHost game, Fighter?[] team)
    {
        var others = (game.Session.fighters ?? []).Where(fighter => !Array.Exists(team, member => member?.fighter_id == fighter.fighter_id));
        return Swaps(team).Concat(others.SelectMany(comer => LetIn(comer, team)));
    }

    /// <summary>The team with two of its members in each other's place. Whatever the fights say, players take a fighter who can't do much in its place for a mistake.</summary>
    public static IEnumerable<Fighter?[]> Swaps(Fighter?[] team)
    {
        for (var front = 0; front < team.Length; front++)
            for (var back = front + 1; back < team.Length; back++)
            {
                if (team[front] is not { } one || team[back] is not { } other) continue;
                Fighter?[] lineUp = [.. team];
                (lineUp[front], lineUp[back]) = (other, one);
                if (CountMisplaced(lineUp) <= CountMisplaced(team)) yield return lineUp;
            }
    }

    /// <summary>The team with somebody else in each of the places that suit them.</summary>
    public static IEnumerable<Fighter?[]> LetIn(Fighter comer, Fighter?[] team) =>
        from place in Enumerable.Range(0, team.Length)
        where team[place] is not null && comer.GetClassPosition()[place] == 'o'
        select team.Select((member, at) => at == place ? comer : member).ToArray();

    static int CountMisplaced(Fighter?[] team) => team.Where(static (member, place) => member?.IsMisplacedAt(place) == true).Count();
}
