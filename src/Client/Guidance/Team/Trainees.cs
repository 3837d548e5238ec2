using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Finds the fighters to train, the same on every screen: first the team, and then those who would be strong enough for it after training.</summary>
static class Trainees
{
    /// <summary>The classes in the order in which their first trained skill wins a team more fights; see docs/balance.md. The Duelist is the last of the founders, so that the first recruit can replace it.</summary>
    static readonly Fighter.Class[] QuickLearners =
    [
        Fighter.Class.Bodyguard, Fighter.Class.Brawler, Fighter.Class.Destroyer, Fighter.Class.Trickster,
        Fighter.Class.Acrobat, Fighter.Class.Stalker, Fighter.Class.AllRounder, Fighter.Class.Duelist,
    ];

    /// <summary>The fighter to train now. Null if the player can't pay for any training.</summary>
    /// <param name="team">The default is the current one.</param>
    /// <param name="except">A fighter who is left out.</param>
    public static Fighter? Find(GameHost game, IReadOnlyList<Fighter>? team = null, Fighter? except = null)
    {
        team ??= game.Backend.Teams.GetMembers();
        return team.Where(fighter => fighter.fighter_id != except?.fighter_id && LevelPrice.CanGrow(game, fighter))
            .OrderByDescending(fighter => SkillTraining.IsDue(game, fighter)).ThenBy(static fighter => fighter.level).ThenBy(static fighter => Array.IndexOf(QuickLearners, (Fighter.Class)fighter.class_id))
            .FirstOrDefault() ?? game.Advice.Trainees(team).Find(proposal => proposal.Who.fighter_id != except?.fighter_id && proposal.TrainingIn(game) is { IsMet: true })?.Who;
    }

    /// <summary>For whom the gym opens: who has just joined and can be trained, or else the same. If the player can't pay for anybody, it is the one to save for, and once the team is complete, the rarest on the bench. Null when all have the highest level.</summary>
    public static Fighter? FindNext(GameHost game) =>
        game.Advice.Newcomer is { } newcomer && LevelPrice.CanGrow(game, newcomer) ? newcomer : Find(game) ?? WorthTraining(game).FirstOrDefault()
            ?? game.Session.fighters!.Where(static fighter => fighter.level < Fighter.HighestLevel)
                .OrderByDescending(fighter => LevelPrice.CanGrow(game, fighter)).ThenByDescending(static fighter => fighter.rarity_id).ThenByDescending(static fighter => fighter.fighter_id).FirstOrDefault();

    /// <summary>The fighters whose training makes the team stronger, those closest to their next level first, and the one who has just joined.</summary>
    public static IEnumerable<Fighter> WorthTraining(GameHost game)
    {
        var team = game.Backend.Teams.GetMembers();
        return team.OrderBy(LevelPrice.MissingFor).Concat(game.Advice.Trainees(team).Select(static proposal => proposal.Who)).Append(game.Advice.Newcomer).OfType<Fighter>().Distinct()
            .Where(static fighter => fighter.level < Fighter.HighestLevel);
    }

    /// <summary>The ids of the fighters that lists mark: those with a skill point to spend, and those worth training whose next level the player can pay.</summary>
    public static HashSet<int> FindGrowing(GameHost game)
    {
        var payable = WorthTraining(game).Where(fighter => LevelPrice.IsMet(game, fighter));
        var waiting = game.Session.fighters!.Where(fighter => SkillTraining.IsDue(game, fighter));
        return [.. payable.Concat(waiting).Select(static fighter => fighter.fighter_id)];
    }
}
