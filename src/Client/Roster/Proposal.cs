using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>A line-up with a new fighter in the team.</summary>
/// <param name="Who">The new fighter.</param>
/// <param name="Leaver">The fighter who leaves the team. Null if a place was free.</param>
/// <param name="Share">How often it beats the team as it was, once the newcomer has trained for it.</param>
sealed record Proposal(Fighter Who, Fighter?[] LineUp, Fighter? Leaver, float Share)
{
    /// <summary>A line-up that wins a smaller share of its fights against the team as it was is weaker. Chance makes even equal teams differ a little.</summary>
    public const float AsStrong = .42f;

    /// <summary>A newcomer only goes to a place where its skills don't work if the line-up wins more by at least this share.</summary>
    const float Fit = .06f;

    /// <summary>The same proposal with the session's current fighter objects: it creates new ones when it loads the roster again.</summary>
    public Proposal Renew(GameHost game)
    {
        return new(Now(Who)!, Array.ConvertAll(LineUp, Now), Now(Leaver), Share);

        Fighter? Now(Fighter? fighter) => game.Session.getFighterById(fighter?.fighter_id);
    }

    public int Place => Array.IndexOf(LineUp, Who);

    public bool IsWeaker => Share < AsStrong;

    public bool IsStronger => Share > 1 - AsStrong;

    /// <summary>
    /// Finds the best line-up with a newcomer, in a free place if there is one. If the team gets stronger without any of several members, the one with the least training leaves;
    /// of equals, the one without whom the team gets further in the next stage.
    /// The others may change places, so that the newcomer stands where its skills work, and everybody can still use what they have trained.
    /// </summary>
    public static Proposal Find(GameHost game, Fighter newcomer, Fighter?[] team)
    {
        var good = Enumerable.Range(0, Team.Size).Where(place => newcomer.GetClassPosition()[place] == 'o').ToList();
        var free = Enumerable.Range(0, Team.Size).Where(place => team[place] is null).ToList();
        if (free.Count > 0)
        {
            var place = free.Intersect(good).Append(free[0]).First();
            return new(newcomer, [.. team.Select((member, at) => at == place ? newcomer : member)], null, 1);
        }
        return TryAll(game, newcomer, team).OrderBy(static one => one.IsStronger ? one.Leaver!.level : int.MaxValue).ThenByDescending(one => one.IsStronger ? one.TryNextStage(game, team) : 0)
            .ThenBy(one => !good.Contains(one.Place)).ThenByDescending(static one => one.Share).First();
    }

    /// <summary>The best line-up without each member of a full team.</summary>
    public static IEnumerable<Proposal> TryAll(GameHost game, Fighter newcomer, Fighter?[] team)
    {
        var good = Enumerable.Range(0, Team.Size).Where(place => newcomer.GetClassPosition()[place] == 'o').ToList();
        return team.Select(leaver => good.Append(Array.IndexOf(team, leaver)).Select(place => LineUp(leaver!, place)).DistinctBy(static lineUp => string.Join(' ', lineUp.Select(static member => member!.fighter_id)))
            .Select(lineUp => new Proposal(newcomer, lineUp, leaver, Compare(game, lineUp, team, newcomer))).MaxBy(one => one.Share + (good.Contains(one.Place) ? Fit : 0))!);

        Fighter?[] LineUp(Fighter leaver, int place)
        {
            var lineUp = team.Where(member => member != leaver).ToList();
            lineUp.Insert(place, newcomer);
            return TrainedSkills.Arrange(game, [.. lineUp], newcomer);
        }
    }

    /// <summary>How often a line-up beats the team as it is.</summary>
    /// <param name="newcomer">Counts as trained for its place in the line-up.</param>
    public static float Compare(GameHost game, Fighter?[] lineUp, Fighter?[] team, Fighter? newcomer) => Sparring.Try(game, Train(game, lineUp, team, newcomer), team);

    /// <summary>How far the line-up gets in the next stage, with the newcomer trained for its place.</summary>
    public float TryNextStage(GameHost game, Fighter?[] team) => TalentSearch.TryNextStage(game, Train(game, LineUp, team, Who));

    static Fighter?[] Train(GameHost game, Fighter?[] lineUp, Fighter?[] team, Fighter? newcomer) =>
        [.. lineUp.Select(member => member is not null && member == newcomer && TrainingFor(game, lineUp, team, member) is { } training ? CatchUp.Foresee(game, member, training.Level) : member)];

    /// <summary>The training that brings a newcomer to the level of the fighter whom it replaces. So no trained fighter is replaced by an untrained one.</summary>
    public static CatchUp? TrainingFor(GameHost game, Fighter?[] lineUp, Fighter?[] team, Fighter newcomer)
    {
        var leavers = team.OfType<Fighter>().Where(member => !lineUp.Contains(member)).ToList();
        return CatchUp.To(game, newcomer, (leavers.Count > 0 ? leavers : team.OfType<Fighter>()).Select(static member => member.level).DefaultIfEmpty(1).Min());
    }
}
