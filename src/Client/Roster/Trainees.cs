using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Finds whom to train, the same on every screen.</summary>
static class Trainees
{
    /// <summary>Whom to train now: the members of the team, and then who steps into it by that.</summary>
    /// <param name="except">A fighter who is left out.</param>
    /// <returns>Null if the player can't pay for any of them.</returns>
    public static Fighter? Find(GameHost game, Fighter? except = null)
    {
        var team = game.Backend.Teams.GetMembers();
        return game.Advice.Staying(team).Where(fighter => fighter.fighter_id != except?.fighter_id && LevelPrice.CanGrow(game, fighter))
            .Select(fighter => GrowthStep.All(game, fighter).First()).Order(GrowthStep.BestFirst).FirstOrDefault()?.Fighter ?? FindComer(game, team, except)?.Who;
    }

    /// <summary>The same, but if the player can't pay for anybody, the one to save for. Null when everybody who is worth it has the highest level.</summary>
    public static Fighter? FindNext(GameHost game, Fighter? except = null) =>
        Find(game, except) ?? WorthTraining(game).FirstOrDefault(fighter => fighter.fighter_id != except?.fighter_id);

    /// <summary>Those whose training makes the team stronger, the nearest first: its members, and then who steps into it by that. Most others stay on the bench however well they are trained.</summary>
    public static IEnumerable<Fighter> WorthTraining(GameHost game)
    {
        var team = game.Backend.Teams.GetMembers();
        var comers = game.Advice.Trainees(team).Select(static comer => comer.Who);
        return game.Advice.Staying(team).OrderBy(LevelPrice.MissingFor).Concat(comers).Where(static fighter => fighter.level < Fighter.HighestLevel);
    }

    /// <summary>Whom lists of the whole club mark: a skill waits for its training, or the player can pay the next level of somebody for whom it is worth it.</summary>
    public static HashSet<int> FindGrowing(GameHost game)
    {
        var payable = WorthTraining(game).Where(fighter => LevelPrice.IsMet(game, fighter));
        var waiting = game.Session.fighters!.Where(fighter => SkillTraining.IsDue(game, fighter));
        return [.. payable.Concat(waiting).Select(static fighter => fighter.fighter_id)];
    }

    /// <summary>Who steps into the team by a training that the player can pay.</summary>
    public static Proposal? FindComer(GameHost game, IReadOnlyList<Fighter> team, Fighter? except = null) =>
        game.Advice.Trainees(team).Find(comer => comer.Who.fighter_id != except?.fighter_id && comer.TrainingIn(game) is { IsMet: true });
}
