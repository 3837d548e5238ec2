using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Finds whom to train, the same on every screen.</summary>
static class Trainees
{
    /// <summary>Whom to train now: who steps into the team by that, then its members, then who is missing in the team to come.</summary>
    /// <param name="except">A fighter who is left out.</param>
    /// <returns>Null if the player can't pay for any of them.</returns>
    public static Fighter? Find(GameHost game, Fighter? except = null)
    {
        var team = game.Backend.Teams.GetMembers();
        if (FindComer(game, team, except) is { } comer) return comer.Who;
        var goal = game.Advice.Goal(team);
        var members = team.FindAll(fighter => IsAble(fighter) && (goal.Contains(fighter) || SkillTraining.IsDue(game, fighter)));
        if (members.Count > 0) return members.Select(fighter => GrowthStep.All(game, fighter).First()).Order(GrowthStep.BestFirst(game)).First().Fighter;
        // The player saves for the first one who is missing. Others may cost less, but would use that up.
        return game.Advice.Missing(team).Take(1).FirstOrDefault(IsAble);

        bool IsAble(Fighter fighter) => fighter.fighter_id != except?.fighter_id && LevelPrice.CanGrow(game, fighter);
    }

    /// <summary>The same, but if the player can't pay for anybody, the one to save for. Null when everybody in the team to come has the highest level.</summary>
    public static Fighter? FindNext(GameHost game, Fighter? except = null) =>
        Find(game, except) ?? WorthTraining(game).FirstOrDefault(fighter => fighter.fighter_id != except?.fighter_id);

    /// <summary>Those whose training makes the team stronger, the nearest first: its members, and then who is missing in the team to come. Most others stay on the bench however well they are trained.</summary>
    public static IEnumerable<Fighter> WorthTraining(GameHost game)
    {
        var team = game.Backend.Teams.GetMembers();
        var members = game.Advice.Goal(team).Where(team.Contains).OrderBy(LevelPrice.MissingFor);
        return members.Concat(game.Advice.Missing(team)).Where(static fighter => fighter.level < Fighter.HighestLevel);
    }

    /// <summary>Whom lists of the whole club mark: a skill waits for its training, or the player can pay the next level of somebody for whom it is worth it.</summary>
    public static HashSet<int> FindGrowing(GameHost game)
    {
        var payable = WorthTraining(game).Where(fighter => LevelPrice.IsMet(game, fighter));
        var waiting = game.Session.fighters!.Where(fighter => SkillTraining.IsDue(game, fighter));
        return [.. payable.Concat(waiting).Select(static fighter => fighter.fighter_id)];
    }

    /// <summary>Who of the team to come steps into the present one by a training that the player can pay.</summary>
    public static Proposal? FindComer(GameHost game, IReadOnlyList<Fighter> team, Fighter? except = null) => game.Advice.Missing(team)
        .Where(fighter => fighter.fighter_id != except?.fighter_id)
        .Select(fighter => game.Advice.Place(fighter, LineUpSearch.Placed(team)))
        .FirstOrDefault(place => !place.IsOpen && place.TrainingIn(game) is { IsMet: true });
}
