using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>
/// The strongest team that the player can form once everybody in it has the highest level. All advice leads there, and it stays the same until somebody new joins the club,
/// or until the player prefers somebody else.
/// </summary>
/// <param name="Newest">The id of the last fighter who had joined when it was made.</param>
/// <param name="Start">The ids of the team that it was made for.</param>
/// <param name="Members">The ids of its fighters, the front one first.</param>
sealed record TeamPlan(int Newest, int[] Start, int[] Members)
{
    /// <summary>Classes count more than rarities, so only the best of each is tried, and of those only the most promising.</summary>
    const int MostTried = 5;

    /// <summary>Those who aren't in the team yet, the one who steps in next first.</summary>
    public List<Fighter> Missing(GameHost game, IReadOnlyCollection<Fighter?> team)
    {
        var next = game.Talents.Known(team)?.Who;
        return [.. Members.Where(id => !team.Any(member => member?.fighter_id == id)).Select(id => game.Session.getFighterById(id)).OfType<Fighter>()
            .OrderByDescending(fighter => (fighter == next, fighter.level, fighter.rarity_id))];
    }

    /// <summary>Whether a change of the team is a step on the way there.</summary>
    public bool Leads(Proposal change) => Members.Contains(change.Who.fighter_id) && !Members.Contains(change.Leaver?.fighter_id ?? 0);

    /// <summary>The saved plan, if it still holds for this team.</summary>
    public static TeamPlan? Known(GameHost game, IReadOnlyCollection<Fighter?> team) => Read(game) is { } saved && saved.Dropped(team).Count == 0
        && Array.TrueForAll(saved.Members, id => game.Session.getFighterById(id) is not null) && team.All(member => saved.Start.Concat(saved.Members).Any(id => id == member?.fighter_id)) ? saved : null;

    static TeamPlan? Read(GameHost game)
    {
        var text = game.Settings.GetString(SavedKeys.TeamPlan(game.Session));
        return text.Length > 0 && GameJson.TryRead<TeamPlan>(text) is { Start: not null, Members.Length: Team.Size } saved && saved.Newest == NewestOf(game.Session.fighters) ? saved : null;
    }

    /// <summary>Those whom the player has taken out of the team although they should have stayed.</summary>
    List<int> Dropped(IReadOnlyCollection<Fighter?> team) => [.. Start.Intersect(Members).Where(id => !team.Any(member => member?.fighter_id == id))];

    public void Save(GameHost game) => game.Settings.SetString(SavedKeys.TeamPlan(game.Session), GameJson.Write(this));

    static int NewestOf(IEnumerable<Fighter>? roster) => (roster ?? []).Select(static fighter => fighter.fighter_id).DefaultIfEmpty().Max();

    /// <summary>Finds a place for one fighter after the other, whoever helps the team of today most first, if that makes the team stronger. Whoever has come in stays in.</summary>
    /// <param name="goesOn">Whether the result is still wanted.</param>
    public static TeamPlan Make(GameHost game, Fighter?[] team, IReadOnlyCollection<Fighter> roster, Func<bool> goesOn)
    {
        var start = Array.ConvertAll(team, static member => member!.fighter_id);
        Fighter?[] best = [.. team.Select(member => Grown(member!))];
        // Nobody is called back whom the player has just replaced. Another team is made of other fighters.
        var dropped = Read(game)?.Start is { } last && last.Intersect(start).Count() >= Team.Size / 2 ? last : [];
        var others = roster.Where(fighter => !start.Contains(fighter.fighter_id) && !dropped.Contains(fighter.fighter_id)).GroupBy(static fighter => fighter.class_id)
            .Select(static same => same.MaxBy(Worth)!).OrderByDescending(Worth).Take(MostTried);
        // The player may be waiting for this.
        var (today, changes) = (best, others.Select(Grown).AsParallel().AsOrdered().Where(_ => goesOn()).Select(comer => (Comer: comer, All: Change(comer, best))).ToList());
        foreach (var (comer, all) in changes.OrderByDescending(static change => change.All.Select(static one => one.Share - one.Loss).DefaultIfEmpty().Max()).TakeWhile(_ => goesOn()))
            best = Proposal.Choose(game, best == today ? all : Change(comer, best), best)?.LineUp ?? best;
        return new(NewestOf(roster), start, Array.ConvertAll(best, static member => member!.fighter_id));

        List<Proposal> Change(Fighter comer, Fighter?[] team) =>
            [.. team.OfType<Fighter>().Where(leaver => start.Contains(leaver.fighter_id) && Proposal.MayReplace(comer, leaver)).Select(leaver => Proposal.Try(game, comer, team, leaver))];

        Fighter Grown(Fighter fighter) => CatchUp.Foresee(game, fighter, Fighter.HighestLevel);

        static (int, int) Worth(Fighter fighter) => (fighter.rarity_id, fighter.level);
    }

    /// <summary>The next change: the one that makes the team strongest at once, on the way there or with who has just joined the club. Null as long as no single change helps.</summary>
    public Proposal? FindNext(GameHost game, Fighter?[] team, IReadOnlyCollection<Fighter> roster)
    {
        var comers = roster.Where(fighter => Members.Contains(fighter.fighter_id) && !Array.Exists(team, member => member!.fighter_id == fighter.fighter_id));
        var steps = (from comer in comers from leaver in team where !Members.Contains(leaver.fighter_id) select (comer, leaver)).AsParallel().AsOrdered()
            .Select(change => Proposal.Try(game, change.comer, team, change.leaver));
        var next = Proposal.Choose(game, steps, team)?.Complete(game, team);
        if (roster.FirstOrDefault(fighter => fighter.fighter_id == Newest) is not { } newest || Array.Exists(team, member => member!.fighter_id == Newest) || next is not null && Members.Contains(Newest)) return next;
        // Somebody new can do more for the team of today than those who are in the plan.
        var sooner = Proposal.Find(game, newest, team);
        return sooner.IsWorthIt && (next is null || sooner.Share - sooner.Loss > next.Share - next.Loss) ? sooner : next;
    }
}
