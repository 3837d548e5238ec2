using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>
/// Finds the team towards which the player grows, and who steps into the present one next. It simulates thousands of fights, which takes some seconds,
/// so it runs in the background and keeps the result.
/// </summary>
public sealed class TalentSearch(GameHost game)
{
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
        return _search = Array.Exists(members, static member => member is null) ? Task.FromResult<Proposal?>(null) : Search(members, roster, asked);
    }

    /// <summary>The best line-up for this team, or null as long as that isn't known.</summary>
    internal Proposal? Known(IEnumerable<Fighter?> team) => Find(team) is { IsCompletedSuccessfully: true, Result: { } found } ? found.Renew(game) : null;

    async Task<Proposal?> Search(Fighter?[] team, List<Fighter> roster, string asked)
    {
        // A search for another roster ends this one.
        var plan = TeamPlan.Known(game, team) ?? await Task.Run(() => TeamPlan.Make(game, team, roster, () => asked == _asked));
        if (asked != _asked) return null;
        plan.Save(game);
        return await Task.Run(() => plan.FindNext(game, team, roster));
    }
}
