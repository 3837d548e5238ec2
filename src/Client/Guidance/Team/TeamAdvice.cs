using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>
/// Finds changes that make the team clearly stronger. Only fighters who are new or have been trained are suggested, and none of them again once the player has decided.
/// Changes are judged by the power that all screens show, so the player sees that the promise was true.
/// </summary>
public sealed class TeamAdvice(GameHost game)
{
    /// <summary>The share of its power that a team has to gain by a change. Players grow fond of their fighters, so they aren't asked to replace one for less than they can notice.</summary>
    internal const float Worth = .0125f;

    /// <summary>How many of the best changes are compared again with gear, which takes longer.</summary>
    const int Finalists = 4;

    /// <summary>The share of fights that a team has to win against the present one with a new legend.</summary>
    const float ClearlyMore = .6f;

    string _club = "";

    BarePower _bare = new(game);

    /// <summary>The results for the current club, by the question and the team.</summary>
    readonly Dictionary<string, object?> _found = [];

    /// <summary>The change that all screens advise, or null.</summary>
    internal Proposal? Next(IReadOnlyCollection<Fighter?> team) => IsFirstTeamKept(team) ? null : Remember("next", team, () => FindNext([.. team], [.. team], IsNewOrTrained))?.Renew(game);

    /// <summary>On the first evening, players get to know their first four fighters, and no screen suggests replacing one.</summary>
    bool IsFirstTeamKept(IReadOnlyCollection<Fighter?> team) => !Novelty.TeamChanges.IsOpen(game) && IsComplete(team);

    /// <summary>Called when the player has decided who fights. No fighter who is in the club now is suggested again before it has been trained.</summary>
    internal void Rest() => game.Settings.SetString(SavedKeys.KnownClub(game.Session), string.Join(' ', (game.Session.fighters ?? []).Select(StateOf)));

    /// <summary>The fighters at the time of the last decision, each as <see cref="StateOf"/> describes it.</summary>
    string KnownStates => game.Settings.GetString(SavedKeys.KnownClub(game.Session));

    /// <summary>Whether a fighter has joined or been trained since the last decision.</summary>
    internal bool IsNewOrTrained(Fighter fighter) => !KnownStates.Split(' ').Contains(StateOf(fighter));

    static string StateOf(Fighter fighter) => $"{fighter.fighter_id}:{fighter.level}";

    /// <summary>The rarest fighter who has joined or been trained since the last decision, if more training makes it useful for the team. Null if there is none.</summary>
    internal Fighter? Newcomer
    {
        get
        {
            var team = game.Backend.Teams.GetMembers();
            var rarest = (game.Session.fighters ?? []).Except(team).Where(fighter => fighter.level < Fighter.HighestLevel && IsNewOrTrained(fighter)).MaxBy(static fighter => (fighter.rarity_id, fighter.fighter_id));
            return rarest is not null && Fit(rarest, team.Placed()).IsAdvised ? rarest : null;
        }
    }

    /// <summary>Whether the player hasn't decided yet if this fighter should be in the team, since it has joined or been trained. False before the first decision.</summary>
    internal bool IsUndecided(Fighter fighter) => KnownStates.Length > 0 && Novelty.TeamChanges.IsOpen(game) && IsNewOrTrained(fighter) && !game.Backend.Teams.GetMembers().Contains(fighter);

    /// <summary>The strongest line-up of the whole club.</summary>
    internal Fighter?[] Best(Fighter?[] team)
    {
        var best = TrainedSkills.Arrange(game, team);
        while (FindNext(best, team, static _ => true, keepsAll: false) is { } next) best = next.LineUp;
        return best;
    }

    /// <summary>The fighters who would make the team stronger after training, those who need the fewest levels first.</summary>
    internal List<Proposal> Trainees(IReadOnlyCollection<Fighter?> team) => Remember("trainees", team, () => FindTrainees([.. team])).ConvertAll(one => one.Renew(game));

    /// <summary>The best line-up with a new fighter, and the lowest level on which it is worth its place.</summary>
    internal Proposal Fit(Fighter newcomer, Fighter?[] team) => Remember($"{newcomer.fighter_id}", team, () => FindFit(newcomer, team)).Renew(game);

    /// <summary>The same on the highest level.</summary>
    internal Proposal FitGrown(Fighter newcomer, Fighter?[] team) => Remember($"{newcomer.fighter_id} grown", team, () => At(Fit(newcomer, team), Fighter.HighestLevel, team)).Renew(game);

    /// <summary>The line-up with a new fighter in place of a member whom the player has chosen.</summary>
    internal Proposal Replace(Fighter leaver, Fighter newcomer, Fighter?[] team) =>
        Remember($"{newcomer.fighter_id} for {leaver.fighter_id}", team, () => FindReplacement(leaver, newcomer, team)).Renew(game);

    /// <summary>The same change with more training than it needs.</summary>
    internal Proposal At(Proposal change, int level, Fighter?[] team) =>
        level <= change.Level || change.Wins > 0 ? change : Propose(change.Who, change.LineUp, team, level) with { IsAdvised = change.IsAdvised };

    /// <summary>Finds the best change of a line-up. Null if none is worth it.</summary>
    /// <param name="team">The team as it is stored.</param>
    /// <param name="canJoin">Tells whether a fighter can be suggested.</param>
    /// <param name="keepsAll">Whether the team must still be able to do everything. Not needed if the player asks for the strongest team.</param>
    Proposal? FindNext(Fighter?[] lineUp, Fighter?[] team, Func<Fighter, bool> canJoin, bool keepsAll = true)
    {
        var others = Candidates(_bare, lineUp).Where(canJoin);
        if (!IsComplete(lineUp))
        {
            var isBegun = lineUp.Length == Team.Size && Array.Exists(lineUp, static member => member is not null);
            return isBegun && others.FirstOrDefault() is { } first ? Fit(first, lineUp) : null;
        }
        var least = GainOf(lineUp, team) + Worth * PowerOf(team);
        return others.Select(newcomer => (Newcomer: newcomer, LineUp: MakeRoom(newcomer, lineUp, _bare, keepsAll)))
            .Where(static change => change.LineUp is not null).OrderByDescending(change => _bare.Of(change.LineUp!)).Take(Finalists)
            .Select(change => Propose(change.Newcomer, change.LineUp!, team, change.Newcomer.level))
            .Where(change => change.Gain >= least).MaxBy(static change => change.Gain);
    }

    List<Proposal> FindTrainees(Fighter?[] team)
    {
        if (!IsComplete(team)) return [];
        var trained = new BarePower(game, Fighter.HighestLevel);
        var best = Candidates(trained, team).Where(static newcomer => newcomer.level < Fighter.HighestLevel)
            .OrderByDescending(newcomer => trained.Of(MakeRoom(newcomer, team, trained) ?? [])).Take(Finalists);
        return [.. best.Select(newcomer => FindFit(newcomer, team)).Where(static fit => fit is { IsAdvised: true, NeedsTraining: true }).OrderBy(static fit => fit.Level - fit.Who.level)];
    }

    Proposal FindFit(Fighter newcomer, Fighter?[] team)
    {
        if (!IsComplete(team)) return FillPlace(newcomer, team);
        if (FindRise(newcomer, team) is { } rise) return rise;
        for (var level = newcomer.level; level <= Fighter.HighestLevel; level++)
        {
            if (MakeRoom(newcomer, team, _bare.With(newcomer, level)) is not { } lineUp) continue;
            var fit = Propose(newcomer, lineUp, team, level);
            if (IsWorthIt(fit, team)) return fit;
        }
        var rivals = RivalsOf(newcomer, team).ToList();
        if (rivals.Count == 0) rivals = [.. team.Where(member => !Favourites.Has(game, member!))];
        var best = rivals.Select(leaver => Exchange(leaver!, newcomer, team)).MaxBy(static change => change.Gain)!;
        // A fighter on the highest level won't get better, so any gain is enough.
        if (newcomer.level == Fighter.HighestLevel && best.Gain > 0 && KeepsAll(best.LineUp, team)) return best;
        return TrainIfWeaker(best, team) with { IsAdvised = false };
    }

    Proposal FindReplacement(Fighter leaver, Fighter newcomer, Fighter?[] team)
    {
        // Nobody has to leave for a free place.
        if (!IsComplete(team)) return FillPlace(newcomer, team);
        var change = TrainIfWeaker(Exchange(leaver, newcomer, team), team);
        return change with { IsAdvised = IsWorthIt(change, team) };
    }

    bool IsWorthIt(Proposal change, Fighter?[] team) => change.Gain >= Worth * PowerOf(team);

    Proposal Exchange(Fighter leaver, Fighter newcomer, Fighter?[] team) => Propose(newcomer, _bare.Replace(team, leaver, newcomer), team, newcomer.level);

    /// <summary>If the team would be weaker only because the new fighter isn't trained, the proposal includes the training.</summary>
    Proposal TrainIfWeaker(Proposal change, Fighter?[] team) =>
        change.Gain < 0 && change.Who.level < Fighter.HighestLevel && Propose(change.Who, change.LineUp, team, Fighter.HighestLevel) is { Gain: > 0 } trained ? trained : change;

    /// <summary>Puts a fighter into a free place, if possible one where its class does well.</summary>
    Proposal FillPlace(Fighter newcomer, Fighter?[] team)
    {
        var free = Enumerable.Range(0, Team.Size).Where(place => team[place] is null).ToList();
        var place = free.Where(place => newcomer.GetClassPosition()[place] == 'o').Append(free[0]).First();
        return new(newcomer, [.. team.Select((member, at) => at == place ? newcomer : member)], null, Power.Of(game, [newcomer]), newcomer.level);
    }

    /// <summary>A legend takes the place of a member who is none, if the team clearly wins more by it once the legend is fully trained. Fights tell that better than the power.</summary>
    Proposal? FindRise(Fighter newcomer, Fighter?[] team) => newcomer.rarity_id < (int)Fighter.Rarity.Legendary ? null
        : team.Where(member => member!.rarity_id < (int)Fighter.Rarity.Legendary && team.All(other => other == member || other!.class_id != newcomer.class_id))
            .Select(member => Propose(newcomer, _bare.Replace(team, member, newcomer), team, Fighter.HighestLevel))
            .Where(change => TrainedSkills.TellLoss(game, change.LineUp, team).Length == 0)
            .Select(change => (Change: change, Dressed: BestOutfit.DressComers(game, Train(change.LineUp, newcomer, Fighter.HighestLevel), team).ToList())).ToList()
            .SideBySide().Select(one => one.Change with { Wins = Sparring.Try(game, one.Dressed, team) }).AsSequential()
            .Where(static change => change.Wins >= ClearlyMore).MaxBy(static change => change.Wins);

    static bool IsComplete(IReadOnlyCollection<Fighter?> team) => team.OfType<Fighter>().Count() == Team.Size;

    /// <summary>The strongest fighter of each class and element outside a line-up, the best first.</summary>
    IEnumerable<Fighter> Candidates(BarePower bare, Fighter?[] lineUp) => (game.Session.fighters ?? []).Where(fighter => !lineUp.Has(fighter))
        .OrderByDescending(fighter => bare.Of(fighter)).DistinctBy(static fighter => (fighter.class_id, fighter.element));

    /// <summary>The best line-up with a new fighter in place of a member. Members on a higher level stay. Null if there is none, or if the team would be weaker.</summary>
    Fighter?[]? MakeRoom(Fighter newcomer, Fighter?[] lineUp, BarePower bare, bool keepsAll = true)
    {
        var level = bare.Bare(newcomer).level;
        // Training a second fighter of the class is only worth it for a rarer one.
        var leavers = RivalsOf(newcomer, lineUp).Where(member => member!.level <= level && (member.class_id != newcomer.class_id || newcomer.rarity_id > member.rarity_id || newcomer.level >= member.level));
        return leavers.Select(member => bare.Replace(lineUp, member, newcomer)).Where(changed => bare.Of(changed) >= bare.Of(lineUp))
            .OrderByDescending(bare.Of).FirstOrDefault(changed => !keepsAll || KeepsAll(changed, lineUp));
    }

    /// <summary>
    /// The members whom a new fighter could replace. Two fighters of a class do the same, so that is the member of its class, if there is one.
    /// The <see cref="Favourites"/> only make room for a rarer fighter of their own class.
    /// </summary>
    IEnumerable<Fighter?> RivalsOf(Fighter newcomer, Fighter?[] lineUp)
    {
        var alike = Array.FindAll(lineUp, member => member!.class_id == newcomer.class_id);
        return (alike.Length > 0 ? alike : lineUp).Where(member => !Favourites.Has(game, member!) || member!.class_id == newcomer.class_id && newcomer.rarity_id > member.rarity_id);
    }

    /// <summary>Whether a line-up can do everything that the team can do: all trained skills work, and no <see cref="TeamTalents"/> are lost.</summary>
    bool KeepsAll(Fighter?[] lineUp, Fighter?[] team) => TrainedSkills.TellLoss(game, lineUp, team).Length == 0 && !TeamTalents.AreLost(game, lineUp, team);

    /// <param name="level">The level to which the new fighter is trained first.</param>
    Proposal Propose(Fighter newcomer, Fighter?[] lineUp, Fighter?[] team, int level)
    {
        return new(newcomer, lineUp, team.FirstOrDefault(member => !lineUp.Has(member!)), GainOf(Train(lineUp, newcomer, level), team), level);
    }

    /// <summary>The line-up with the new fighter as it would be on a level.</summary>
    Fighter?[] Train(Fighter?[] lineUp, Fighter newcomer, int level) => Array.ConvertAll(lineUp, member => member == newcomer && level > newcomer.level ? CatchUp.Foresee(game, newcomer, level) : member);

    int GainOf(Fighter?[] lineUp, Fighter?[] team) => Power.Of(game, BestOutfit.DressComers(game, lineUp, team)) - PowerOf(team);

    int PowerOf(Fighter?[] team) => Remember("power", team, () => Power.Of(game, team));

    /// <summary>Returns the earlier result for a team, if nothing has changed since.</summary>
    T Remember<T>(string what, IEnumerable<Fighter?> team, Func<T> find)
    {
        Renew();
        var name = $"{what}: {Ids(team)}";
        if (!_found.TryGetValue(name, out var found)) _found[name] = found = find();
        return (T)found!;
    }

    /// <summary>Forgets all results if anything has changed on which they depend.</summary>
    void Renew()
    {
        // The gain of training also depends on the fighter's place in the current team.
        var team = Ids(game.Backend?.Teams.getCurrentTeam()?.fighters ?? []);
        var club = string.Join(' ', (game.Session.fighters ?? []).Select(Describe).Append($"{game.Session.items?.Count} {string.Join(' ', Favourites.Ids(game))} {team} {KnownStates} {Novelty.TeamChanges.IsOpen(game)}"));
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
