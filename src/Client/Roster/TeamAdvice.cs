using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>
/// Who should fight, now and once everybody has trained. It follows from the power that the player reads on every screen, so all of them say the same,
/// and what they promise for a training is still true after it.
/// </summary>
public sealed class TeamAdvice(GameHost game)
{
    /// <summary>The share of its power that a team has to gain by somebody else, and by somebody who still has to be trained for it.</summary>
    internal const float Worth = .005f;
    const float WorthOfTraining = .015f;

    /// <summary>So many are remembered, because each team of the player's can have one.</summary>
    const int MostDeclined = 9;

    string _club = "";
    readonly Dictionary<string, Proposal?> _next = [];
    readonly Dictionary<string, int[]> _goals = [];
    readonly Dictionary<string, Proposal> _places = [];

    /// <summary>The line-up that the club could form at once to have clearly more power. Null if there is none, or if the player prefers the team as it is.</summary>
    internal Proposal? Next(IReadOnlyCollection<Fighter?> team) => Best(team) is { } next && !Declined.Contains(NameOf(next.LineUp)) ? next : null;

    /// <summary>The same, whatever the player prefers.</summary>
    internal Proposal? Best(IReadOnlyCollection<Fighter?> team)
    {
        if (IsKept) return null;
        var name = Renew(team);
        if (!_next.TryGetValue(name, out var next)) _next[name] = next = FindNext([.. team]);
        return next?.Renew(game);
    }

    /// <summary>The team towards which the player grows, the front one first: the best one once everybody has the highest level. No training changes it.</summary>
    internal List<Fighter> Goal(IReadOnlyCollection<Fighter?> team)
    {
        if (!IsComplete(team) || IsKept) return [.. team.OfType<Fighter>()];
        var name = Renew(team);
        if (!_goals.TryGetValue(name, out var goal)) _goals[name] = goal = FindGoal([.. team]);
        return [.. goal.Select(id => game.Session.getFighterById(id)).OfType<Fighter>()];
    }

    /// <summary>Those of them who aren't in the team yet, the best trained first.</summary>
    internal List<Fighter> Missing(IReadOnlyCollection<Fighter?> team) =>
        [.. Goal(team).Where(member => !LineUpSearch.Contains(team, member)).OrderByDescending(static member => (member.level, member.rarity_id))];

    /// <summary>The members of a team who don't make room now. Only they are worth new gear, and whoever makes room first chooses last.</summary>
    internal List<Fighter> Staying(IReadOnlyCollection<Fighter> team) =>
        Next(team) is { } next ? [.. team.Except(next.LeaversOf(team))] : [.. team.OrderBy(member => Recruits.MakesRoomFirst(game, member))];

    /// <summary>The player has seen the best line-up, and likes the team as it is. Nobody names that line-up again until one of its fighters has learnt more.</summary>
    internal void Decline(IReadOnlyCollection<Fighter?> team)
    {
        if (Next(team) is { } next) game.Settings.SetString(SavedKeys.DeclinedTeam(game.Session), string.Join(',', Declined.TakeLast(MostDeclined - 1).Append(NameOf(next.LineUp))));
    }

    string[] Declined => game.Settings.GetString(SavedKeys.DeclinedTeam(game.Session)).Split(',');

    /// <summary>The best place for a fighter in a team, and the first level on which it belongs there.</summary>
    /// <param name="leaver">Who makes room, if the player has chosen that.</param>
    internal Proposal Place(Fighter comer, Fighter?[] team, Fighter? leaver = null)
    {
        var name = $"{Renew(team)} {comer.fighter_id} {leaver?.fighter_id}";
        if (!_places.TryGetValue(name, out var place)) _places[name] = place = FindPlace(comer, team, leaver);
        return place.Renew(game);
    }

    Proposal FindPlace(Fighter comer, Fighter?[] team, Fighter? leaver)
    {
        if (Enumerable.Range(0, Team.Size).Where(place => team[place] is null).ToList() is { Count: > 0 } free)
        {
            var place = free.Where(place => comer.GetClassPosition()[place] == 'o').Append(free[0]).First();
            return new(comer, [.. team.Select((member, at) => at == place ? comer : member)], null, Power.Of(game, [comer]), comer.level);
        }
        var leavers = leaver is not null ? [leaver] : team.OfType<Fighter>().Where(member => MayGo(member)).ToList() is { Count: > 0 } others ? others : [.. team.OfType<Fighter>()];
        var search = new LineUpSearch(game);
        var power = search.PowerOf(team);
        for (var level = comer.level; ; search.Train(comer, ++level))
        {
            var best = leavers.Select(member => (LineUp: search.Replace(team, member, comer), Leaver: member))
                .OrderBy(one => !KeepsCombination(team, one.LineUp)).ThenByDescending(one => search.PowerOf(one.LineUp)).First();
            var gain = GainOf(best.LineUp, team, comer, level);
            // In the first district, everybody gets to play who does no harm. Nobody trains for that.
            var worth = StoryMap.IsFirstDistrict(game) && level == comer.level ? 0 : Worth;
            var belongs = gain >= worth * Power.Of(game, team) && search.PowerOf(best.LineUp) >= power * (1 + worth);
            if (belongs || leaver is not null || level == Fighter.HighestLevel) return new(comer, best.LineUp, best.Leaver, gain, belongs ? level : 0) { IsAsked = leaver is not null };
        }
    }

    /// <summary>The player has taken another team for a hard fight, so nobody else is named until there is news.</summary>
    bool IsKept => Challenge.Ahead(game) is { } ahead && FormedTeam.Holds(game, ahead.Stage);

    static bool IsComplete(IReadOnlyCollection<Fighter?> team) => team.OfType<Fighter>().Count() == Team.Size;

    /// <summary>Forgets what it has found if the club has changed.</summary>
    /// <returns>The name of the team.</returns>
    string Renew(IReadOnlyCollection<Fighter?> team)
    {
        var club = string.Join(' ', [$"{game.Session.userStageIndex} {game.Session.items?.Count}", .. (game.Session.fighters ?? []).Select(static fighter => $"{fighter.fighter_id}:{fighter.level}:{fighter.skill_point}:{string.Join('/', (fighter.equipments ?? []).Select(static worn => worn.rid))}")]);
        if (club != _club)
        {
            _next.Clear();
            _goals.Clear();
            _places.Clear();
            _club = club;
        }
        return string.Join(' ', team.Select(member => member is null ? "-" : $"{member.fighter_id}{(MayGo(member) ? "" : "!")}"));
    }

    static string NameOf(IEnumerable<Fighter?> team) => string.Join(' ', team.OrderBy(static member => member?.fighter_id).Select(static member => $"{member?.fighter_id}:{member?.level}"));

    /// <summary>Somebody who has joined the team gets to fight before anybody else is named for that place. In the first district, whom the player has trained or armed last stays too.</summary>
    bool MayGo(Fighter member) => !IsUntried(member) && !(StoryMap.IsFirstDistrict(game) && Favourites.IsLast(game, member));

    /// <summary>Only the last one who has joined the club can be that.</summary>
    bool IsUntried(Fighter member) => !member.IsFounder() && member.fighter_id == game.Session.fighters?.Max(static fighter => fighter.fighter_id) && game.Settings.GetString(SavedKeys.FormerSelf(game.Session, member)).Length == 0;

    /// <summary>In the first district, players have just learnt what a team combination is, so somebody who calls it stays.</summary>
    bool KeepsCombination(Fighter?[] team, Fighter?[] lineUp) => !StoryMap.IsFirstDistrict(game) || !Proposal.LosesCombination(game, lineUp, team);

    Proposal? FindNext(Fighter?[] team)
    {
        if (!IsComplete(team)) return FindFiller(team);
        var lineUp = new LineUpSearch(game).Find(team, Worth, (before, after) => KeepsCombination(before, after) && before.OfType<Fighter>().All(member => LineUpSearch.Contains(after, member) || MayGo(member)));
        return lineUp.SequenceEqual(team) ? null : Propose(lineUp, team);
    }

    /// <summary>Lets the strongest of the others into a free place.</summary>
    Proposal? FindFiller(Fighter?[] team) => team.Length == Team.Size && Array.Exists(team, static member => member is not null)
        && (game.Session.fighters ?? []).Where(fighter => !LineUpSearch.Contains(team, fighter)).MaxBy(fighter => new LineUpSearch(game).PowerOf(fighter)) is { } comer ? Place(comer, team) : null;

    /// <summary>The line-up with the most power, whoever makes room for it. Null if that is the team as it is.</summary>
    internal Proposal? Fill(Fighter?[] team) => new LineUpSearch(game).Find(team, Worth, KeepsCombination) is var lineUp && lineUp.SequenceEqual(team) ? null : Propose(lineUp, team);

    /// <summary>Null if the team would hardly have more power in the gear that is at hand.</summary>
    Proposal? Propose(Fighter?[] lineUp, Fighter?[] team)
    {
        var whole = new Proposal(lineUp.OfType<Fighter>().First(), lineUp, null, GainOf(lineUp, team), 1);
        var comers = whole.ComersTo(team);
        return whole.Gain < Worth * Power.Of(game, team) ? null : comers.Count == 0 ? whole
            : whole with { Who = comers.MaxBy(static comer => (comer.level, comer.rarity_id))!, Leaver = whole.LeaversOf(team).MinBy(static leaver => leaver.level) };
    }

    int[] FindGoal(Fighter?[] team) => [.. new LineUpSearch(game, Fighter.HighestLevel).Find(team, WorthOfTraining, KeepsCombination).Select(static member => member!.fighter_id)];

    int GainOf(Fighter?[] lineUp, Fighter?[] team, Fighter? comer = null, int level = 0)
    {
        Fighter?[] trained = Array.ConvertAll(lineUp, member => member is not null && member == comer ? CatchUp.Foresee(game, member, level) : member);
        return Power.Of(game, BestOutfit.DressComers(game, trained, team)) - Power.Of(game, team);
    }
}
