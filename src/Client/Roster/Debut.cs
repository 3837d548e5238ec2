using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Roster;

/// <summary>Finds out when somebody new fights beside the team for the first time: at once, or from which level.</summary>
static class Debut
{
    /// <summary>In the first district, whoever joins gets to play, even if the team was a little stronger before. It only has to get through the fight ahead.</summary>
    public static bool IsForAll(GameHost game) => game.Session.userStageIndex < StagePlace.StagesBeforeHard;

    /// <summary>How much more a team must win with somebody new in place of a trained member than in place of an untrained one.</summary>
    const float MostLoss = .3f;

    /// <summary>Where the team doesn't need the newcomer, the proposal then has a place for its first fights all the same, or the level from which it is ready.</summary>
    /// <param name="leavers">Those whose place it can take.</param>
    public static Proposal Plan(GameHost game, Proposal proposal, Fighter?[] team, IEnumerable<Fighter> leavers)
    {
        if (proposal.Leaver is null || new OfferWords(game, proposal, team).Recommends) return proposal;
        var judge = new TeamJudge(game, team);
        return FindPlace(judge, proposal.Who, leavers) ?? FindDuel(judge, proposal.IsWeaker ? proposal with { ReadyLevel = FindReadyLevel(judge, proposal) } : proposal);
    }

    /// <summary>Somebody great whom the hardest stage doesn't need may still be the best against other teams.</summary>
    static Proposal FindDuel(TeamJudge judge, Proposal proposal) => judge.IsStuck && proposal.Who.rarity_id >= (int)Fighter.Rarity.Epic && !Proposal.IsMore(proposal.Share)
        ? proposal with { Duel = Sparring.Try(judge.Game, Proposal.Train(judge, proposal.LineUp, proposal.Who), judge.Team) } : proposal;

    /// <summary>The place where the team does best with the newcomer, and no worse in the fight ahead. Null if there is none.</summary>
    static Proposal? FindPlace(TeamJudge judge, Fighter newcomer, IEnumerable<Fighter> leavers)
    {
        var game = judge.Game;
        if (!IsForAll(game) || Challenge.Ahead(game) is not { Stage: { } stage } ahead) return null;
        var places = leavers.Where(static leaver => leaver.IsFounder()).SideBySide().Select(leaver => Proposal.Try(judge, newcomer, leaver).Complete(judge));
        // First come the places in which the team gets no weaker.
        foreach (var one in places.OrderBy(static one => one.Now < Proposal.AsStrong).ThenBy(one => Proposal.IsSpared(game, newcomer, one.Leaver!, judge.Team)).ThenByDescending(static one => one.Now - Math.Min(one.Loss, MostLoss)))
        {
            // The last team combination only goes for a clear gain, never for a mere try.
            if (!one.IsWorthIt && !Proposal.IsMore(one.Now) && Proposal.LosesCombination(game, one.LineUp, judge.Team)) continue;
            var team = Proposal.Train(judge, one.LineUp, newcomer, isPaid: true);
            if (judge.Confirms(team) && Rehearsal.Of(game, stage, team) is { IsSafe: true } fights) return one with { Debut = $"{fights.Tell()} in {ahead.Name}" };
        }
        return null;
    }

    /// <summary>The first level from which the team is no weaker with the newcomer. 0 if that is never so.</summary>
    static int FindReadyLevel(TeamJudge judge, Proposal proposal)
    {
        var least = Math.Max(proposal.Who.level, proposal.Leaver!.level) + 1;
        return Enumerable.Range(least, Math.Max(0, Fighter.HighestLevel + 1 - least))
            .FirstOrDefault(level => judge.Compare(Array.ConvertAll(proposal.LineUp, member => member == proposal.Who ? CatchUp.Foresee(judge.Game, member, level) : member)) >= Proposal.AsStrong);
    }
}
