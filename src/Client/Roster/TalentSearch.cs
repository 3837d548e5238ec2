using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>
/// Finds the fighter outside a team with whom it would beat the present team and get furthest in the next stage. Newcomers count as trained to the level of the fighter they replace.
/// It simulates hundreds of fights, which takes some seconds, so it runs in the background and keeps the result.
/// </summary>
public sealed class TalentSearch(GameHost game)
{
    /// <summary>How many fighters are tried. The class counts more than the rarity, so these are the best of different classes.</summary>
    const int MostTried = 5;

    const string HardestStage = "STG003_9";

    string _asked = "";
    Task<Proposal?> _search = Task.FromResult<Proposal?>(null);

    public bool IsOver => _search.IsCompleted;

    /// <summary>How far a team gets in the player's next stage, or in the hardest one after the end of the story.</summary>
    internal static float TryNextStage(GameHost game, IReadOnlyCollection<Fighter?> team) => Sparring.TryStage(game, NextStage(game), team);

    static string NextStage(GameHost game) => StoryMap.NextStage(game, isHard: false)?.stageId ?? HardestStage;

    /// <summary>Begins to search, unless the roster is the same as before.</summary>
    internal Task<Proposal?> Find(IEnumerable<Fighter?> team)
    {
        Fighter?[] members = [.. team];
        List<Fighter> roster = [.. game.Session.fighters ?? []];
        // The number of known prices is part of it: a fighter whose training has no known price yet counts as untrained.
        var asked = string.Join(' ', [NextStage(game), $"{game.Session.levelCosts.Count}", .. members.Select(static member => $"{member?.fighter_id}"),
            .. roster.Select(static fighter => $"{fighter.fighter_id}:{fighter.level}:{fighter.skill_point}")]);
        if (asked == _asked) return _search;
        _asked = asked;
        // A team with a free place needs no proposal.
        if (Array.Exists(members, static member => member is null)) return _search = Task.FromResult<Proposal?>(null);
        var others = roster.Where(fighter => !Array.Exists(members, member => member!.fighter_id == fighter.fighter_id)).GroupBy(static fighter => fighter.class_id)
            .Select(static same => same.OrderByDescending(Worth).First()).OrderByDescending(Worth).Take(MostTried).ToList();
        // A search for another roster ends this one.
        return _search = Task.Run(() => Choose(members, others.TakeWhile(_ => asked == _asked)));

        static (int, int) Worth(Fighter fighter) => (fighter.rarity_id, fighter.level);
    }

    /// <summary>The best line-up for this team, or null as long as that isn't known.</summary>
    internal Proposal? Known(IEnumerable<Fighter?> team) => Find(team) is { IsCompletedSuccessfully: true, Result: { } found } ? found.Renew(game) : null;

    Proposal? Choose(Fighter?[] team, IEnumerable<Fighter> others)
    {
        var stronger = others.SelectMany(fighter => Proposal.TryAll(game, fighter, team)).Where(static one => one.IsStronger).ToList();
        if (stronger.Count == 0) return null;
        // A line-up that beats the old team may still do worse in a stage, for example without the only bodyguard.
        var now = TryNextStage(game, team);
        return stronger.Select(one => (Proposal: one, Way: one.TryNextStage(game, team))).Where(one => one.Way >= now)
            .OrderByDescending(static one => one.Way).ThenByDescending(static one => one.Proposal.Share).Select(static one => one.Proposal).FirstOrDefault();
    }
}
