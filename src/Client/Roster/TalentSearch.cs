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
    string _asked = "";
    Proposal? _last;

    /// <summary>The ids of the team for which that was found.</summary>
    HashSet<int> _lastTeam = [];
    Task<Proposal?> _search = Task.FromResult<Proposal?>(null);

    public bool IsOver => _search.IsCompleted;

    /// <summary>The last fighter whom the team was advised to let in, with the level from then, and the members with theirs.</summary>
    (Proposal Proposal, int Level, string Team)? _promise;

    /// <summary>The last team whose power contradicts the fights, and how often it beats the one before.</summary>
    internal (Fighter?[] Team, float Share)? Proven { get; set; }

    /// <summary>The ids of the last line-up that was offered with several new members, or to a team that has learnt everything. Whoever takes it has formed a team to keep.</summary>
    internal int[]? Offered => General(_last) is { } offered && (IdsOf(offered.LineUp).Except(_lastTeam).Count() > 1 || Array.TrueForAll(offered.LineUp, static member => member?.level == Fighter.HighestLevel)) ? [.. IdsOf(offered.LineUp)] : null;

    /// <summary>The best line-up with a new fighter. Every screen gives the same advice about them.</summary>
    /// <param name="isInvited">The player has asked for this fighter. Only then others may come in at the same time.</param>
    internal async Task<Proposal> Judge(Fighter newcomer, Fighter?[] team, bool isInvited = false)
    {
        await LevelPrice.Learn(game);
        var next = (await FindForFight(team))?.Renew(game);
        var comers = next?.ComersTo(team) ?? [];
        return Keep(await Task.Run(() => Debut.Plan(game, Propose(), team, Proposal.LeaversFor(newcomer, team)).OrBest(game, team)), team);

        Proposal Propose()
        {
            if (next?.Who.fighter_id == newcomer.fighter_id && (isInvited || comers.Count == 1)) return next;
            // Nobody waits for somebody who waits as well.
            var rival = next is null || comers.Exists(comer => comer.fighter_id == newcomer.fighter_id) || !new OfferWords(game, next, team).Recommends ? null : next.Who;
            return Proposal.Find(game, newcomer, team) with { Rival = rival, IsPassing = TeamPlan.Known(game, team)?.HasNoPlaceFor(game, newcomer) == true && newcomer.rarity_id < (int)Fighter.Rarity.Epic };
        }
    }

    /// <summary>Whoever was advised to let somebody in, and has paid for the training, hears nothing else after it. By chance, a later comparison could be a little worse.</summary>
    Proposal Keep(Proposal proposal, Fighter?[] team)
    {
        if (proposal.Leaver is null) return proposal;
        var (who, members) = (proposal.Who, string.Join(' ', team.Select(static member => $"{member?.fighter_id}:{member?.level}")));
        if (new OfferWords(game, proposal, team).Recommends) _promise = (proposal, who.level, members);
        else if (_promise is var (promised, level, told) && promised.Who.fighter_id == who.fighter_id && who.level > level && told == members) return promised.Renew(game);
        return proposal;
    }

    /// <summary>The best line-up for this team, whatever fight comes.</summary>
    internal async Task<Proposal?> Find(IEnumerable<Fighter?> team) => General(await FindForFight(team));

    /// <summary>Who only gets further in the one fight ahead isn't offered to the team, or each hard fight would call for another one. <see cref="Outlook"/> has the advice for that fight.</summary>
    static Proposal? General(Proposal? proposal) => proposal?.Fight.Length > 0 ? null : proposal;

    /// <summary>The same, or the line-up that gets further in the fight ahead if that is too hard for the team. Begins to search, unless the roster is the same as before.</summary>
    internal Task<Proposal?> FindForFight(IEnumerable<Fighter?> team)
    {
        Fighter?[] members = [.. team];
        List<Fighter> roster = [.. game.Session.fighters ?? []];
        // The number of known prices is part of it: a fighter whose training has no known price yet counts as untrained.
        var asked = string.Join(' ', [$"{Challenge.Ahead(game)?.Stage}", $"{game.Session.levelCosts.Count}", .. members.Select(member => $"{member?.fighter_id}{(member is not null && Proposal.IsUntried(game, member) ? "!" : "")}"),
            .. roster.Select(static fighter => $"{fighter.fighter_id}:{fighter.level}:{fighter.skill_point}")]);
        if (asked == _asked) return _search;
        _asked = asked;
        // A team with a free place needs no proposal.
        return _search = members.OfType<Fighter>().Count() < Team.Size ? Task.FromResult<Proposal?>(null) : Search(members, roster, asked);
    }

    /// <summary>The best line-up for this team, or null as long as that isn't known. While a new search runs, the last result holds if it is still possible.</summary>
    internal Proposal? Known(IReadOnlyCollection<Fighter?> team)
    {
        var search = FindForFight(team);
        var found = search.IsCompletedSuccessfully ? search.Result : IsPossible(_last, team) ? _last : null;
        return General(found)?.Renew(game);
    }

    /// <summary>The player has looked at the best line-up and likes the team as it is. If that has learnt everything, nobody is offered again until there is news.</summary>
    internal void Decline(Fighter?[] team)
    {
        if (TeamPlan.Declined(game, team) is not { } plan) return;
        plan.Save(game);
        (_asked, _last) = ("", null);
    }

    /// <summary>The members of a team whom the game doesn't advise to replace right now. Only they are worth new gear, and whoever makes room next chooses last.</summary>
    internal List<Fighter> Staying(IReadOnlyCollection<Fighter> team) =>
        Known(team) is { } next && GrowthStep.Of(game, next, team).IsReady ? [.. team.Except(next.LeaversOf(team))]
        : [.. team.OrderBy(member => GrowthStep.MakesRoomFirst(game, member))];

    /// <summary>In the first district, the next step is what the team screen says about a new fighter: the same place, or none as long as that would be a close choice.</summary>
    Proposal? Agree(Proposal step, Fighter?[] team)
    {
        if (!Debut.IsForAll(game) || step.ComersTo(team).Count > 1) return step;
        var best = step.OrBest(game, team);
        return new OfferWords(game, best, team).Recommends ? best : null;
    }

    /// <summary>Nobody believes that a team is stronger that has less power. In the first district, everybody gets to play.</summary>
    static bool HasMorePower(TeamJudge judge, Proposal step) => Debut.IsForAll(judge.Game) || PowerOf(judge, Proposal.Train(judge, step.LineUp, step.Who)) >= PowerOf(judge, judge.Team);

    // Weighing fighters changes them, and others may look at them meanwhile.
    static int PowerOf(TeamJudge judge, Fighter?[] team) => Power.Of(judge.Game, team.Select(static fighter => fighter?.Copy()));

    /// <summary>Whether the line-up was found for this team, and everybody in it is still in the club.</summary>
    bool IsPossible(Proposal? proposal, IReadOnlyCollection<Fighter?> team) => proposal is not null && _lastTeam.SetEquals(IdsOf(team))
        && Array.TrueForAll(proposal.LineUp, member => game.Session.getFighterById(member?.fighter_id) is not null);

    static IEnumerable<int> IdsOf(IEnumerable<Fighter?> team) => team.Select(static member => member?.fighter_id ?? 0);

    async Task<Proposal?> Search(Fighter?[] team, List<Fighter> roster, string asked)
    {
        if (Challenge.Ahead(game) is { } ahead && FormedTeam.Holds(game, ahead.Stage) && (!Debut.IsForAll(game) || Array.TrueForAll(team, static member => member?.level == Fighter.HighestLevel)))
        {
            TeamPlan.For(game, team, [.. IdsOf(team)]).Save(game);
            return _last = null;
        }
        // A search for another roster or another fight ends this one.
        var judge = await Task.Run(() => new TeamJudge(game, team));
        var isAhead = judge.IsStuck && IdsOf(team).ToHashSet().SetEquals(IdsOf(game.Backend.Teams.GetMembers()));
        // The team that gets furthest in the fight ahead is the only one that all screens name.
        var remedy = judge.IsStuck ? await game.Outlook.Remedy : null;
        // A team that gets through what is ahead needs no other plan.
        var plan = !judge.IsStuck && TeamPlan.Settled(game, team) is { } settled ? settled
            : TeamPlan.Known(game, team) is { } known && (!judge.IsStuck || judge.Fight == known.Fight) ? known
            : isAhead ? TeamPlan.For(game, team, remedy?.Members ?? [.. IdsOf(team)], judge.Fight)
            : await Task.Run(() => TeamPlan.Make(game, team, roster, () => asked == _asked));
        if (asked != _asked) return null;
        plan.Save(game);
        var next = await Task.Run(() => plan.FindNext(judge, roster) is { } step && (judge.IsStuck || HasMorePower(judge, step)) ? Agree(step, team) : null);
        // Where nobody has anything left to learn and no step helps, this is the best team.
        if (next is null && asked == _asked && Array.TrueForAll([.. plan.Members, .. IdsOf(team)], id => game.Session.getFighterById(id)?.level == Fighter.HighestLevel)) TeamPlan.For(game, team, [.. IdsOf(team)], judge.Fight).Save(game);
        // A search that ends after a later one began, for example because somebody has trained since, is only good for whoever still waits for it.
        if (asked == _asked) (_last, _lastTeam) = (next, [.. IdsOf(team)]);
        return next;
    }
}
