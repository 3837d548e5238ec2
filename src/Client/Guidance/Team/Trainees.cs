using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Finds whom to train, the same on every screen: the team, and then who steps into it by that. Most others stay on the bench however well they are trained.</summary>
static class Trainees
{
    /// <summary>The classes that win a team the most fights with their first trained skill come first; see docs/balance.md. Among the founders, the Duelist is the last one, and so makes room for the first recruit.</summary>
    static readonly Fighter.Class[] QuickLearners =
    [
        Fighter.Class.Bodyguard, Fighter.Class.Brawler, Fighter.Class.Destroyer, Fighter.Class.Trickster,
        Fighter.Class.Acrobat, Fighter.Class.Stalker, Fighter.Class.AllRounder, Fighter.Class.Duelist,
    ];

    /// <summary>Whom to train now. Null if the player can't pay for any of them.</summary>
    /// <param name="team">The default is the current one.</param>
    /// <param name="except">A fighter who is left out.</param>
    public static Fighter? Find(GameHost game, IReadOnlyList<Fighter>? team = null, Fighter? except = null)
    {
        team ??= game.Backend.Teams.GetMembers();
        return team.Where(fighter => fighter.fighter_id != except?.fighter_id && LevelPrice.CanGrow(game, fighter))
            .OrderByDescending(fighter => SkillTraining.IsDue(game, fighter)).ThenBy(static fighter => fighter.level).ThenBy(static fighter => Array.IndexOf(QuickLearners, (Fighter.Class)fighter.class_id))
            .FirstOrDefault() ?? game.Advice.Trainees(team).Find(comer => comer.Who.fighter_id != except?.fighter_id && comer.TrainingIn(game) is { IsMet: true })?.Who;
    }

    /// <summary>For whom the gym opens: who has just joined and can be trained, or else the same. If the player can't pay for anybody, it is the one to save for, and once the team is complete, the rarest on the bench. Null when all have the highest level.</summary>
    public static Fighter? FindNext(GameHost game) =>
        game.Advice.Newcomer is { } newcomer && LevelPrice.CanGrow(game, newcomer) ? newcomer : Find(game) ?? WorthTraining(game).FirstOrDefault()
            ?? game.Session.fighters!.Where(static fighter => fighter.level < Fighter.HighestLevel)
                .OrderByDescending(fighter => LevelPrice.CanGrow(game, fighter)).ThenByDescending(static fighter => fighter.rarity_id).ThenByDescending(static fighter => fighter.fighter_id).FirstOrDefault();

    /// <summary>Those whose training makes the team stronger, the nearest first, and who has just joined.</summary>
    public static IEnumerable<Fighter> WorthTraining(GameHost game)
    {
        var team = game.Backend.Teams.GetMembers();
        return team.OrderBy(LevelPrice.MissingFor).Concat(game.Advice.Trainees(team).Select(static comer => comer.Who)).Append(game.Advice.Newcomer).OfType<Fighter>().Distinct()
            .Where(static fighter => fighter.level < Fighter.HighestLevel);
    }

    /// <summary>Whom lists of the whole club mark: a skill waits for its training, or the player can pay the next level of somebody for whom it is worth it.</summary>
    public static HashSet<int> FindGrowing(GameHost game)
    {
        var payable = WorthTraining(game).Where(fighter => LevelPrice.IsMet(game, fighter));
        var waiting = game.Session.fighters!.Where(fighter => SkillTraining.IsDue(game, fighter));
        return [.. payable.Concat(waiting).Select(static fighter => fighter.fighter_id)];
    }
}
