using Dorvane.Client.Fighters;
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
/// <param name="Fight">The fight for which it was made, if that one is too hard for most teams. See <see cref="TeamJudge.Fight"/>.</param>
/// <param name="Masters">How many fighters of the club had learnt everything then.</param>
sealed record TeamPlan(int Newest, int[] Start, int[] Members, string Fight = "", int Masters = 0)
{
    /// <summary>Classes count more than rarities, so only the best of each is tried, and of those only the most promising. Who has just joined is always tried, and so is the best healer.</summary>
    const int MostTried = 6;

    /// <summary>How much more often than usual another team has to get further. Otherwise the player would hear of a new one before every hard stage.</summary>
    const float WorthOfHabit = .1f;

    /// <summary>Whoever has learnt everything makes room only for a team that wins at least so often.</summary>
    const float ClearGain = .75f;

    /// <summary>Those who aren't in the team yet, the one who steps in next first.</summary>
    public List<Fighter> Missing(GameHost game, IReadOnlyCollection<Fighter?> team)
    {
        var next = game.Talents.Known(team)?.Who;
        return [.. Members.Where(id => !team.Any(member => member?.fighter_id == id)).Select(id => game.Session.getFighterById(id)).OfType<Fighter>()
            .OrderByDescending(fighter => (fighter == next, fighter.level, fighter.rarity_id))];
    }

    /// <summary>Whether a change of the team is a step on the way there.</summary>
    public bool Leads(Proposal change) => Members.Contains(change.Who.fighter_id) && !Members.Contains(change.Leaver?.fighter_id ?? 0);

    /// <summary>Whether a fighter has no place in it. In the first district, everybody gets to play.</summary>
    public bool HasNoPlaceFor(GameHost game, Fighter fighter) => !Members.Contains(fighter.fighter_id) && !Debut.IsForAll(game);

    /// <summary>The saved plan, if it still holds for this team.</summary>
    public static TeamPlan? Known(GameHost game, IReadOnlyCollection<Fighter?> team) => Read(game) is { } saved && saved.Dropped(team).Count == 0
        && Array.TrueForAll(saved.Members, id => game.Session.getFighterById(id) is not null) && team.All(member => saved.Start.Concat(saved.Members).Append(saved.Newest).Any(id => id == member?.fighter_id)) ? saved : null;

    /// <summary>
    /// The plan for a team that has learnt everything. The player has heard once who would be better, and whatever else they have chosen is their team from then on.
    /// Null if there is something new to say, because somebody has joined the club or learnt everything too.
    /// </summary>
    public static TeamPlan? Settled(GameHost game, Fighter?[] team)
    {
        var members = Array.ConvertAll(team, static member => member!.fighter_id);
        if (Read(game) is not { } saved || saved.Masters != CountMasters(game.Session.fighters) || !Array.TrueForAll(team, IsMaster)
            || saved.Start.Union(saved.Members).Intersect(members).Count() < Team.Size / 2) return null;
        return saved.Fight.Length == 0 && Known(game, team) is not null ? saved : saved.Keeping(members);
    }

    /// <summary>The same, if the player likes the team as it is.</summary>
    public static TeamPlan? Declined(GameHost game, Fighter?[] team) => Settled(game, team)?.Keeping(Array.ConvertAll(team, static member => member!.fighter_id));

    /// <summary>The plan to form a team that is already known.</summary>
    public static TeamPlan For(GameHost game, Fighter?[] team, int[] members, string fight = "") =>
        new(NewestOf(game.Session.fighters), Array.ConvertAll(team, static member => member!.fighter_id), members, fight, CountMasters(game.Session.fighters));

    TeamPlan Keeping(int[] members) => this with { Start = members, Members = members, Fight = "" };

    static bool IsMaster(Fighter? fighter) => fighter?.level == Fighter.HighestLevel;

    static int CountMasters(IEnumerable<Fighter>? roster) => (roster ?? []).Count(IsMaster);

    static TeamPlan? Read(GameHost game)
    {
        var text = game.Settings.GetString(SavedKeys.TeamPlan(game.Session));
        return text.Length > 0 && GameJson.TryRead<TeamPlan>(text) is { Start: not null, Members.Length: Team.Size } saved && saved.Newest == NewestOf(game.Session.fighters) ? saved : null;
    }

    /// <summary>Those whom the player has taken out of the team although they should have stayed.</summary>
    List<int> Dropped(IReadOnlyCollection<Fighter?> team) => [.. Start.Intersect(Members).Where(id => !team.Any(member => member?.fighter_id == id))];

    public void Save(GameHost game) => game.Settings.SetString(SavedKeys.TeamPlan(game.Session), GameJson.Write(this));

    static int NewestOf(IEnumerable<Fighter>? roster) => (roster ?? []).Select(static fighter => fighter.fighter_id).DefaultIfEmpty().Max();

    /// <summary>Changes one fighter after the other, always by whom the team wins most, until no change makes it stronger. Somebody who has made room can come back.</summary>
    /// <param name="goesOn">Whether the result is still wanted.</param>
    public static TeamPlan Make(GameHost game, Fighter?[] team, IReadOnlyCollection<Fighter> roster, Func<bool> goesOn)
    {
        var start = Array.ConvertAll(team, static member => member!.fighter_id);
        // Nobody is called back whom the player has just replaced. Another team is made of other fighters.
        var dropped = Read(game)?.Start is { } last && last.Intersect(start).Count() >= Team.Size / 2 ? last : [];
        // Nor founders who have just made room for somebody new.
        var others = roster.Where(fighter => !start.Contains(fighter.fighter_id) && !dropped.Contains(fighter.fighter_id) && !(fighter.IsFounder() && Debut.IsForAll(game))).ToList();
        var healer = others.Where(fighter => ReadyFighter.HealsOthers(game, fighter)).MaxBy(Worth);
        var promising = others.GroupBy(static fighter => fighter.class_id).Select(static same => same.MaxBy(Worth)!).OrderByDescending(Worth).Take(MostTried)
            .Union(others.Where(fighter => fighter.fighter_id == NewestOf(roster) || fighter == healer));
        Fighter[] all = [.. team.Concat(promising).Select(fighter => CatchUp.Foresee(game, fighter!, Fighter.HighestLevel))];
        Fighter?[] best = all[..Team.Size];
        TeamJudge first = new(game, best), judge = first;
        // Each team beats the one before it. Still, the first one can beat the last, so no team is passed twice.
        for (var passed = new HashSet<string>(); goesOn() && passed.Add(Name(best)); judge = new(game, best))
        {
            // The player may be waiting for this.
            var changes = (from comer in all.Except(best) from leaver in best where MayReplace(comer!, leaver!) && !Proposal.IsSpared(game, comer!, leaver!, best) select (comer, leaver)).SideBySide()
                .Where(_ => goesOn()).Select(change => Proposal.Try(judge, change.comer!, change.leaver!)).ToList();
            if (Proposal.Choose(judge, changes) is not { } next || passed.Contains(Name(next.LineUp))) break;
            best = next.LineUp;
        }
        if (first.IsStuck && !Proposal.IsMore(first.Compare(best) - WorthOfHabit)) best = first.Team;
        return new(NewestOf(roster), start, Array.ConvertAll(best, static member => member!.fighter_id), first.Fight, CountMasters(roster));

        // Whoever is trained as far costs nothing.
        bool MayReplace(Fighter comer, Fighter leaver) => Proposal.MayReplace(comer, leaver) || LevelOf(comer) >= LevelOf(leaver);

        int LevelOf(Fighter fighter) => game.Session.getFighterById(fighter.fighter_id)?.level ?? 0;

        static string Name(Fighter?[] team) => string.Join(' ', team.Select(static member => member!.fighter_id).Order());

        static (int, int) Worth(Fighter fighter) => (fighter.rarity_id, fighter.level);
    }

    /// <summary>
    /// The next change on the way there: the whole plan at once if its fighters are trained for it, or else the one that makes the team strongest now. Somebody who has just joined can help out until then.
    /// Null as long as nothing helps, and once the team is formed.
    /// </summary>
    public Proposal? FindNext(TeamJudge judge, IReadOnlyCollection<Fighter> roster)
    {
        var team = judge.Team;
        var comers = roster.Where(fighter => Members.Contains(fighter.fighter_id) && !Array.Exists(team, member => member!.fighter_id == fighter.fighter_id)).ToList();
        if (comers.Count == 0) return null;
        List<Fighter> staying = [.. team.OfType<Fighter>().Where(member => Proposal.IsUntried(judge.Game, member) || GrowthStep.IsSpared(judge.Game, member))];
        // Whoever is untrained steps in alone, for whoever has learnt least.
        if (comers.Count > 1 && comers.TrueForAll(static comer => comer.level > 1) && staying.TrueForAll(member => Members.Contains(member.fighter_id))
            && Proposal.Form(judge, Array.ConvertAll(Members, id => comers.Concat(team).First(member => member!.fighter_id == id))) is { HelpsNow: true } whole && IsClear(whole)) return whole;
        var steps = (from comer in comers from leaver in team where !Members.Contains(leaver.fighter_id) && MayGo(leaver, comer) select (comer, leaver)).SideBySide()
            .Select(change => Proposal.Try(judge, change.comer, change.leaver)).Where(IsClear);
        var next = Proposal.ChooseNext(judge, steps)?.Complete(judge);
        if (roster.FirstOrDefault(fighter => fighter.fighter_id == Newest) is not { } newest || Array.Exists(team, member => member!.fighter_id == Newest) || next is not null && Members.Contains(Newest)) return next;
        // Somebody new can do more for the team of today than those who are in the plan. That must cost nothing, because they make room again.
        var sooner = Proposal.Find(judge.Game, newest, team);
        if (HasNoPlaceFor(judge.Game, newest) && Proposal.TrainingFor(judge.Game, sooner.LineUp, team, newest) is not null) return next;
        return sooner.IsWorthIt && IsClear(sooner) && MayGo(sooner.Leaver!, newest) && (next is null || sooner.Share - sooner.Loss > next.Share - next.Loss) ? sooner : next;

        bool IsClear(Proposal change) => change.Share >= ClearGain || !change.LeaversOf(team).Exists(IsMaster);

        bool MayGo(Fighter leaver, Fighter comer) => !staying.Contains(leaver) && !Proposal.IsSpared(judge.Game, comer, leaver, team);
    }
}
