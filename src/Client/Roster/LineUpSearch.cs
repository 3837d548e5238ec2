using System.Diagnostics;
using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Finds the strongest of the line-ups that a player would try: with somebody else in a place, or with two who swap theirs, a few times in a row. They are compared like those that the player builds.</summary>
static class LineUpSearch
{
    /// <summary>The number of seeds for a first comparison, how many of the best go on, and how many changes follow each other.</summary>
    const int FirstLook = 5, Finalists = 12, MostChanges = 3;

    /// <summary>Whoever has waited so long gets what is found by then.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(3);

    /// <param name="lineUp">Where the search begins.</param>
    /// <param name="stored">The team as it is.</param>
    /// <returns>Null if nothing is clearly stronger, and whether that is only because of the fight ahead.</returns>
    public static (Fighter?[]? LineUp, bool FallsBehind) Find(GameHost game, Fighter?[] lineUp, Fighter?[] stored)
    {
        var (begin, judge) = (Stopwatch.GetTimestamp(), new TeamJudge(game, stored));
        var start = Compare(lineUp);
        var (best, share, fallsBehind) = (lineUp, start, false);
        for (var change = 0; change < MostChanges && Stopwatch.GetElapsedTime(begin) < Patience; change++)
        {
            var finalists = Changes(game, best).SideBySide().Select(one => (LineUp: one, Share: Compare(one, FirstLook))).OrderByDescending(static one => one.Share).Take(Finalists).ToList();
            var better = finalists.SideBySide().Select(one => (one.LineUp, Share: Compare(one.LineUp))).Where(one => one.Share > share).OrderByDescending(static one => one.Share).ToList();
            var next = better.Find(one => judge.Confirms(Dress(one.LineUp)));
            fallsBehind |= next.LineUp is null && better.Exists(one => IsClear(one.Share));
            if (next.LineUp is null) break;
            (best, share) = next;
        }
        return IsClear(share) ? (best, false) : (null, fallsBehind);

        bool IsClear(float other) => Proposal.IsMore(.5f + other - start);

        Fighter?[] Dress(Fighter?[] one) => Proposal.Train(judge, Outfit.DressComers(game, one, stored), newcomer: null, isPaid: true);

        float Compare(Fighter?[] one, int? fights = null) => judge.Compare(Dress(one), fights);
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
