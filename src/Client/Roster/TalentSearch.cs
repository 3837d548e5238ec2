using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>
/// Finds the fighter outside a team with whom it would win the most, once that one has trained for its place. Hundreds of unseen fights decide, so this takes some seconds.
/// It runs in the background, and is remembered.
/// </summary>
public sealed class TalentSearch(GameHost game)
{
    /// <summary>How many fighters are tried. The class counts more than the rarity, so these are the best of different classes.</summary>
    const int MostTried = 5;

    string _asked = "";
    Task<Proposal?> _search = Task.FromResult<Proposal?>(null);

    public bool IsOver => _search.IsCompleted;

    /// <summary>Begins to search, unless the roster is the same as before.</summary>
    internal Task<Proposal?> Find(IEnumerable<Fighter?> team)
    {
        Fighter?[] members = [.. team];
        List<Fighter> roster = [.. game.Session.fighters ?? []];
        // What training costs is part of it: somebody whose way to the team's level isn't known yet counts as untrained.
        var asked = string.Join(' ', [$"{game.Session.levelCosts.Count}", .. members.Select(static member => $"{member?.fighter_id}"), .. roster.Select(static fighter => $"{fighter.fighter_id}:{fighter.level}:{fighter.skill_point}")]);
        if (asked == _asked) return _search;
        _asked = asked;
        var others = roster.Where(fighter => !Array.Exists(members, member => member?.fighter_id == fighter.fighter_id)).GroupBy(static fighter => fighter.class_id)
            .Select(static same => same.OrderByDescending(Worth).First()).OrderByDescending(Worth).Take(MostTried).ToList();
        // A free place is invitation enough.
        return _search = others.Count == 0 || Array.Exists(members, static member => member is null) ? Task.FromResult<Proposal?>(null)
            // A search for another roster ends this one.
            : Task.Run(() => others.TakeWhile(_ => asked == _asked).Select(fighter => Proposal.Find(game, fighter, members)).Where(static one => one.IsStronger).MaxBy(static one => one.Share));

        static (int, int) Worth(Fighter fighter) => (fighter.rarity_id, fighter.level);
    }

    /// <summary>The best line-up for this team, or null as long as that isn't known.</summary>
    internal Proposal? Known(IEnumerable<Fighter?> team) => Find(team) is { IsCompletedSuccessfully: true, Result: { } found } ? found.Renew(game) : null;
}
