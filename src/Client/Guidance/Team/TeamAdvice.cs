using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>
/// Names somebody of the club who makes the team clearly stronger in place of a member. There has to be a reason: the fighter is new, or has been trained.
/// Once the player has decided, there is peace until somebody else has one.
/// The power is the one that the player reads on every screen, so what is promised is true as soon as it is done.
/// </summary>
public sealed class TeamAdvice(GameHost game)
{
    /// <summary>The share of its power that a team has to gain. Players grow fond of their fighters, so nobody makes room for less than can be felt.</summary>
    internal const float Worth = .0125f;

    /// <summary>So many of the best changes are tried in the gear that is at hand, which decides between those that are nearly as good.</summary>
    const int Finalists = 4;

    /// <summary>The share of fights that a team has to win against the present one with a new legend.</summary>
    const float ClearlyMore = .6f;

    string _club = "";

    BarePower _bare = new(game);

    /// <summary>What has been found for this club, by what it is about.</summary>
    readonly Dictionary<string, object?> _found = [];

    /// <summary>The change that all screens advise. Null if nobody who is new or has been trained makes the team clearly stronger.</summary>
    internal Proposal? Next(IReadOnlyCollection<Fighter?> team) => StaysTogether(team) ? null : Recall("next", team, () => FindNext([.. team], [.. team], IsNews))?.Renew(game);

    /// <summary>On the first evening, players get to know the four who have joined them, and no screen calls somebody else in their place.</summary>
    bool StaysTogether(IReadOnlyCollection<Fighter?> team) => !Novelty.TeamChanges.IsOpen(game) && IsComplete(team);

    /// <summary>The player has decided who fights. Nobody who is in the club now is named again before they have learnt more.</summary>
    internal void Rest() => game.Settings.SetString(SavedKeys.KnownClub(game.Session), string.Join(' ', (game.Session.fighters ?? []).Select(NameOf)));

    string Known => game.Settings.GetString(SavedKeys.KnownClub(game.Session));

    bool IsNews(Fighter fighter) => !Known.Split(' ').Contains(NameOf(fighter));

    static string NameOf(Fighter fighter) => $"{fighter.fighter_id}:{fighter.level}";

    /// <summary>The rarest who can still be trained of those who have joined since the player last decided who fights, if the team gets stronger by that. Null if there is nobody.</summary>
    internal Fighter? Newcomer
    {
        get
        {
            var team = game.Backend.Teams.GetMembers();
            var rarest = (game.Session.fighters ?? []).Except(team).Where(fighter => fighter.level < Fighter.HighestLevel && IsNews(fighter)).MaxBy(static fighter => (fighter.rarity_id, fighter.fighter_id));
            return rarest is not null && !Fit(rarest, team.Placed()).IsOpen ? rarest : null;
        }
    }

    /// <summary>The player could want the fighter in the team, and hasn't decided about that since it has joined or grown. Before the first decision, that is nobody.</summary>
    internal bool IsUndecided(Fighter fighter) => Known.Length > 0 && Novelty.TeamChanges.IsOpen(game) && IsNews(fighter) && !game.Backend.Teams.GetMembers().Contains(fighter);

    /// <summary>The strongest line-up of the whole club.</summary>
    internal Fighter?[] Best(Fighter?[] team)
    {
        var best = TrainedSkills.Arrange(game, team);
        while (FindNext(best, team, static _ => true, keepsAll: false) is { } next) best = next.LineUp;
        return best;
    }

    /// <summary>Who would step into the team after a training, the nearest first.</summary>
    internal List<Proposal> Trainees(IReadOnlyCollection<Fighter?> team) => Recall("trainees", team, () => FindTrainees([.. team])).ConvertAll(one => one.Renew(game));

    /// <summary>The best place for a fighter in a team, and the first level on which it belongs there.</summary>
    /// <param name="leaver">Who makes room, if the player has chosen that.</param>
    internal Proposal Fit(Fighter comer, Fighter?[] team, Fighter? leaver = null) =>
        Recall($"{comer.fighter_id} {leaver?.fighter_id}", team, () => FindFit(comer, team, leaver)).Renew(game);

    /// <summary>The best change of a line-up.</summary>
    /// <param name="team">The team as it is stored.</param>
    /// <param name="counts">Who can be named.</param>
    /// <param name="keepsAll">The team may not lose anything by it. Whoever asks for the strongest team gets it in any case.</param>
    Proposal? FindNext(Fighter?[] lineUp, Fighter?[] team, Func<Fighter, bool> counts, bool keepsAll = true)
    {
        var others = Others(_bare, lineUp).Where(counts);
        if (!IsComplete(lineUp))
        {
            var isBegun = lineUp.Length == Team.Size && Array.Exists(lineUp, static member => member is not null);
            return isBegun && others.FirstOrDefault() is { } first ? Fit(first, lineUp) : null;
        }
        var least = GainOf(lineUp, team) + Worth * PowerOf(team);
        return others.Select(comer => (Comer: comer, LineUp: LetIn(comer, lineUp, _bare, keepsAll)))
            .Where(static change => change.LineUp is not null).OrderByDescending(change => _bare.Of(change.LineUp!)).Take(Finalists)
            .Select(change => Propose(change.Comer, change.LineUp!, team, change.Comer.level))
            .Where(change => change.Gain >= least).MaxBy(static change => change.Gain);
    }

    List<Proposal> FindTrainees(Fighter?[] team)
    {
        if (!IsComplete(team)) return [];
        var trained = new BarePower(game, Fighter.HighestLevel);
        var best = Others(trained, team).Where(static comer => comer.level < Fighter.HighestLevel)
            .OrderByDescending(comer => trained.Of(LetIn(comer, team, trained) ?? [])).Take(Finalists);
        return [.. best.Select(comer => FindFit(comer, team)).Where(static fit => fit is { IsOpen: false, NeedsTraining: true }).OrderBy(static fit => fit.Level - fit.Who.level)];
    }

    Proposal FindFit(Fighter comer, Fighter?[] team, Fighter? leaver = null)
    {
        if (Enumerable.Range(0, Team.Size).Where(place => team[place] is null).ToList() is { Count: > 0 } free)
        {
            var place = free.Where(place => comer.GetClassPosition()[place] == 'o').Append(free[0]).First();
            return new(comer, [.. team.Select((member, at) => at == place ? comer : member)], null, Power.Of(game, [comer]), comer.level);
        }
        if (leaver is null && FindRise(comer, team) is { } rise) return rise;
        for (var level = comer.level; leaver is null && level <= Fighter.HighestLevel; level++)
        {
            if (LetIn(comer, team, _bare.With(comer, level)) is not { } lineUp) continue;
            var fit = Propose(comer, lineUp, team, level);
            if (fit.Gain >= Worth * PowerOf(team)) return fit;
        }
        var wish = (leaver is null ? Array.FindAll(team, member => !Favourites.Has(game, member!)) : [leaver]).Select(member => Propose(comer, _bare.Replace(team, member, comer), team, comer.level)).MaxBy(static one => one.Gain)!;
        // Somebody with nothing left to learn is welcome for any gain.
        if (leaver is null && comer.level == Fighter.HighestLevel && wish.Gain > 0 && KeepsAll(wish.LineUp, team)) return wish;
        // Nobody should weaken the team who is only short of training.
        if (wish.Gain < 0 && comer.level < Fighter.HighestLevel && Propose(comer, wish.LineUp, team, Fighter.HighestLevel) is { Gain: > 0 } trained) wish = trained;
        return wish with { IsOpen = leaver is null || wish.Gain < Worth * PowerOf(team) };
    }

    /// <summary>A legend takes the place of a member who is none, if the team clearly wins more by it once the legend has learnt everything. Fights tell that better than the power.</summary>
    Proposal? FindRise(Fighter comer, Fighter?[] team) => comer.rarity_id < (int)Fighter.Rarity.Legendary ? null
        : team.Where(member => member!.rarity_id < (int)Fighter.Rarity.Legendary && team.All(other => other == member || other!.class_id != comer.class_id))
            .Select(member => Propose(comer, _bare.Replace(team, member, comer), team, Fighter.HighestLevel))
            .Where(change => TrainedSkills.TellLoss(game, change.LineUp, team).Length == 0)
            .Select(change => change with { Wins = Sparring.Try(game, [.. BestOutfit.DressComers(game, Train(change.LineUp, comer, Fighter.HighestLevel), team)], team) })
            .Where(static change => change.Wins >= ClearlyMore).MaxBy(static change => change.Wins);

    static bool IsComplete(IReadOnlyCollection<Fighter?> team) => team.OfType<Fighter>().Count() == Team.Size;

    /// <summary>The strongest of each class and element outside a line-up, the best first. Nobody else would do more for it.</summary>
    IEnumerable<Fighter> Others(BarePower bare, Fighter?[] lineUp) => (game.Session.fighters ?? []).Where(fighter => !lineUp.Has(fighter))
        .OrderByDescending(fighter => bare.Of(fighter)).DistinctBy(static fighter => (fighter.class_id, fighter.element));

    /// <summary>The best line-up with somebody in place of one member. Whoever is trained better stays, and whom the player has trained, armed or brought in last. Null if nobody makes room, or if the team would be weaker.</summary>
    Fighter?[]? LetIn(Fighter comer, Fighter?[] lineUp, BarePower bare, bool keepsAll = true)
    {
        var level = bare.Bare(comer).level;
        // Two of a class would fight alike.
        var alike = Array.FindAll(lineUp, member => member!.class_id == comer.class_id);
        // Nobody pays for a training only to get the same fighter again.
        var rivals = alike.Length > 0 ? alike.Where(member => comer.rarity_id > member!.rarity_id || comer.level >= member.level) : lineUp;
        var leavers = rivals.Where(member => member!.level <= level && !Favourites.Has(game, member));
        return leavers.Select(member => bare.Replace(lineUp, member, comer)).Where(changed => bare.Of(changed) >= bare.Of(lineUp))
            .OrderByDescending(bare.Of).FirstOrDefault(changed => !keepsAll || KeepsAll(changed, lineUp));
    }

    /// <summary>The line-up can do all that the team can do: every trained skill works, and nobody who heals or protects is missed.</summary>
    bool KeepsAll(Fighter?[] lineUp, Fighter?[] team) => TrainedSkills.TellLoss(game, lineUp, team).Length == 0 && !TeamTalents.AreLost(game, lineUp, team);

    /// <param name="level">To which the comer trains for it.</param>
    Proposal Propose(Fighter comer, Fighter?[] lineUp, Fighter?[] team, int level)
    {
        return new(comer, lineUp, team.FirstOrDefault(member => !lineUp.Has(member!)), GainOf(Train(lineUp, comer, level), team), level);
    }

    /// <summary>The line-up with the comer as it would be on a level.</summary>
    Fighter?[] Train(Fighter?[] lineUp, Fighter comer, int level) => Array.ConvertAll(lineUp, member => member == comer && level > comer.level ? CatchUp.Foresee(game, comer, level) : member);

    int GainOf(Fighter?[] lineUp, Fighter?[] team) => Power.Of(game, BestOutfit.DressComers(game, lineUp, team)) - PowerOf(team);

    int PowerOf(Fighter?[] team) => Recall("power", team, () => Power.Of(game, team));

    /// <summary>Finds something about a team only once, as long as the club stays the same.</summary>
    T Recall<T>(string what, IEnumerable<Fighter?> team, Func<T> find)
    {
        Renew();
        var name = $"{what}: {Ids(team)}";
        if (!_found.TryGetValue(name, out var found)) _found[name] = found = find();
        return (T)found!;
    }

    /// <summary>Forgets what it has found if anything has changed on which that depends.</summary>
    void Renew()
    {
        // What a training brings also depends on the place in the current team.
        var team = Ids(game.Backend?.Teams.getCurrentTeam()?.fighters ?? []);
        var club = string.Join(' ', (game.Session.fighters ?? []).Select(Describe).Append($"{game.Session.items?.Count} {string.Join(' ', Favourites.Names(game))} {team} {Known} {Novelty.TeamChanges.IsOpen(game)}"));
        if (club == _club) return;
        _found.Clear();
        (_club, _bare) = (club, new(game));

        static string Describe(Fighter fighter)
        {
            var worn = string.Join('/', (fighter.equipments ?? []).Select(static worn => worn.rid));
            return $"{fighter.fighter_id}:{fighter.class_id}:{fighter.level}:{fighter.skill_point}:{worn}";
        }
    }

    static string Ids(IEnumerable<Fighter?> team) => string.Join(' ', team.Select(static member => member?.fighter_id));
}
