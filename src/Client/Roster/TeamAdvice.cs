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
    /// <summary>The share of its power that a team has to gain by somebody else. Players grow fond of their fighters, so nobody makes room for less than can be felt.</summary>
    internal const float Worth = .025f;

    /// <summary>The same for each level by which somebody else is trained less.</summary>
    const float WorthOfLevel = .02f;

    static readonly Worth Felt = new(Worth, WorthOfLevel);

    /// <summary>So many of the best line-ups are tried in the gear that is at hand: what the members wear decides between those that are nearly as good.</summary>
    const int Finalists = 4;

    /// <summary>So many are remembered, because each team of the player's can have one.</summary>
    const int MostDeclined = 9;

    string _club = "";

    LineUpSearch _search = new(game);

    /// <summary>What has been found for this club, by what it is about.</summary>
    readonly Dictionary<string, object?> _found = [];

    /// <summary>The line-up that the club could form at once to have clearly more power, whatever the player prefers. Null if there is none.</summary>
    internal Proposal? Best(IReadOnlyCollection<Fighter?> team) => Recall("best", team, () => IsComplete(team) ? FindBest([.. team]) : FindFiller([.. team]))?.Renew(game);

    /// <summary>The same for all screens that speak of the team. Null as well if the player prefers the team as it is, or has just let somebody in who would make room.</summary>
    internal Proposal? Next(IReadOnlyCollection<Fighter?> team) => Best(team) is { } best && !Declined.Contains(NameOf(best.LineUp)) && !best.LeaversOf(team).Exists(IsUntried) ? best : null;

    /// <summary>
    /// The team towards which the player grows, the front one first: the best one once everybody has the highest level. No training changes it.
    /// It begins with the line-up that is named now, so nobody is trained who isn't needed any more once the player has formed that.
    /// </summary>
    internal List<Fighter> Goal(IReadOnlyCollection<Fighter?> team)
    {
        if (!IsComplete(team)) return [.. team.OfType<Fighter>()];
        var start = Next(team)?.LineUp ?? [.. team];
        return [.. Recall("goal", start, () => FindGoal(start)).Select(id => game.Session.getFighterById(id)).OfType<Fighter>()];
    }

    /// <summary>Who isn't in the team yet, the best trained first: of the line-up that can be formed now, or else of the one towards which the player grows.</summary>
    internal List<Fighter> Missing(IReadOnlyCollection<Fighter?> team) =>
        [.. (Next(team)?.LineUp.OfType<Fighter>() ?? Goal(team)).Where(member => !LineUpSearch.Contains(team, member)).OrderByDescending(static member => (member.level, member.rarity_id))];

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
    internal Proposal Place(Fighter comer, Fighter?[] team, Fighter? leaver = null) => Recall($"{comer.fighter_id} {leaver?.fighter_id}", team, () => FindPlace(comer, team, leaver)).Renew(game);

    Proposal FindPlace(Fighter comer, Fighter?[] team, Fighter? leaver)
    {
        if (Enumerable.Range(0, Team.Size).Where(place => team[place] is null).ToList() is { Count: > 0 } free)
        {
            var place = free.Where(place => comer.GetClassPosition()[place] == 'o').Append(free[0]).First();
            return new(comer, [.. team.Select((member, at) => at == place ? comer : member)], null, Power.Of(game, [comer]), comer.level);
        }
        var search = _search;
        if (leaver is not null)
        {
            var lineUp = search.Replace(team, leaver, comer);
            return new(comer, lineUp, leaver, GainOf(lineUp, team), comer.level) { IsOpen = true };
        }
        for (var level = comer.level; ; search = search.With(comer, ++level))
        {
            // In the first district, everybody gets to play who does no harm. Nobody trains for that.
            var worth = StoryMap.IsFirstDistrict(game) && level == comer.level ? Felt with { Change = 0 } : Felt;
            if (FindWith(search, worth) is { } place) return place with { Level = level };
            if (level < Fighter.HighestLevel) continue;
            // What the team gains as it is comes before what a training would bring.
            var open = new[] { _search, search }.Select(one => FindWith(one, default)).FirstOrDefault(static one => one is { Gain: > 0 });
            return open is null ? Replace() : open with { IsOpen = true };
        }

        // The best team into which the comer fits, with one more change at most. Null if it does less than the team as it is.
        Proposal? FindWith(LineUpSearch search, Worth worth)
        {
            // If nobody may make room, everybody may: the player asks for it.
            var ranked = search.Rank(team, [comer, .. Rooted(team) is { Length: < Team.Size } rooted ? rooted : []], worth, most: 2);
            return ranked.Where(one => KeepsCombination(team, one.LineUp) && one.Score >= search.PowerOf(team))
                .Select(one => Propose(one.LineUp, team, comer, search.Bare(comer).level)).FirstOrDefault(one => one.Gain >= worth.Of(PowerOf(team), team.OfType<Fighter>(), one.LineUp.OfType<Fighter>().Select(search.Bare)));
        }

        // Who could make room, though the team would lose by it.
        Proposal Replace() => team.OfType<Fighter>().OrderByDescending(MayGo).ThenByDescending(member => KeepsCombination(team, search.Replace(team, member, comer)))
            .ThenByDescending(member => search.PowerOf(search.Replace(team, member, comer))).Select(member => Propose(search.Replace(team, member, comer), team, comer, search.Bare(comer).level) with { Level = 0 }).First();
    }

    static bool IsComplete(IReadOnlyCollection<Fighter?> team) => team.OfType<Fighter>().Count() == Team.Size;

    /// <summary>Finds something about a team only once, as long as the club stays the same.</summary>
    T Recall<T>(string what, IEnumerable<Fighter?> team, Func<T> find)
    {
        Renew();
        var name = NameOf(what, team);
        if (!_found.TryGetValue(name, out var found)) _found[name] = found = find();
        return (T)found!;
    }

    static string NameOf(string what, IEnumerable<Fighter?> team) => string.Join(' ', team.Select(static member => $"{member?.fighter_id}").Prepend(what));

    /// <summary>Forgets what it has found if anything has changed on which that depends.</summary>
    void Renew()
    {
        var fighters = game.Session.fighters ?? [];
        // What a training brings also depends on the place in the current team.
        var club = string.Join(' ', [$"{game.Session.userStageIndex} {game.Session.items?.Count} {NameOf("team", game.Backend?.Teams.getCurrentTeam()?.fighters ?? [])} {string.Join('/', fighters.Where(fighter => !MayGo(fighter)).Select(static fighter => fighter.fighter_id))}",
            .. fighters.Select(static fighter => $"{fighter.fighter_id}:{fighter.class_id}:{fighter.level}:{fighter.skill_point}:{string.Join('/', (fighter.equipments ?? []).Select(static worn => worn.rid))}")]);
        if (club == _club) return;
        _found.Clear();
        (_club, _search) = (club, new(game));
    }

    static string NameOf(IEnumerable<Fighter?> lineUp) => string.Join(' ', lineUp.OrderBy(static member => member?.fighter_id).Select(static member => $"{member?.fighter_id}:{member?.level}"));

    /// <summary>Those who don't make room now. In the first district, nobody does whom the player has trained more than another one.</summary>
    Fighter[] Rooted(Fighter?[] team)
    {
        var members = team.OfType<Fighter>().ToList();
        var least = members.Min(static member => member.level);
        return [.. members.Where(member => !MayGo(member) || StoryMap.IsFirstDistrict(game) && member.level > least)];
    }

    /// <summary>Somebody who has joined the team gets to fight before anybody else is named for that place. In the first district, whom the player has trained or armed last stays too.</summary>
    bool MayGo(Fighter member) => !IsUntried(member) && !(StoryMap.IsFirstDistrict(game) && Favourites.IsLast(game, member));

    /// <summary>Only the last one who has joined the club can be that.</summary>
    bool IsUntried(Fighter member) => !member.IsFounder() && game.Session.fighters?.Exists(other => other.fighter_id > member.fighter_id) == false && game.Settings.GetString(SavedKeys.FormerSelf(game.Session, member)).Length == 0;

    /// <summary>In the first district, players have just learnt what a team combination is, so somebody who calls it stays.</summary>
    bool KeepsCombination(Fighter?[] team, Fighter?[] lineUp) => !StoryMap.IsFirstDistrict(game) || !Proposal.LosesCombination(game, lineUp, team);

    /// <summary>Lets the strongest of the others into a free place.</summary>
    Proposal? FindFiller(Fighter?[] team) => team.Length == Team.Size && Array.Exists(team, static member => member is not null)
        && (game.Session.fighters ?? []).Where(fighter => !LineUpSearch.Contains(team, fighter)).MaxBy(fighter => _search.PowerOf(fighter)) is { } comer ? Place(comer, team) : null;

    /// <summary>The best line-up in the gear that is at hand. Null if that is the team as it is.</summary>
    /// <remarks>Goes on from each line-up to the next better one, or the player would hear of that as soon as this one is formed.</remarks>
    Proposal? FindBest(Fighter?[] team)
    {
        var (power, rooted, best) = (PowerOf(team), StoryMap.IsFirstDistrict(game) ? Rooted(team) : [], (Proposal?)null);
        var tried = new List<Fighter?[]> { team };
        while (FindAfter(best?.LineUp ?? team) is { } next && (best is null || Score(next) > Score(best))) best = next;
        return best;

        Proposal? FindAfter(Fighter?[] former)
        {
            var finalists = _search.Rank(former, rooted, Felt).Select(static one => one.LineUp).Where(lineUp => KeepsCombination(team, lineUp)).Take(Finalists).Where(lineUp => !tried.Exists(lineUp.SequenceEqual)).ToList();
            tried.AddRange(finalists);
            return finalists.Select(lineUp => Propose(lineUp, team)).Where(one => Score(one) > 0).OrderByDescending(Score).FirstOrDefault();
        }

        float Score(Proposal one) => one.Gain - Felt.Of(power, team.OfType<Fighter>(), one.LineUp.OfType<Fighter>());
    }

    /// <param name="comer">Whom it is about. Null for the best trained one who is new.</param>
    /// <param name="level">To which the comer trains for it.</param>
    Proposal Propose(Fighter?[] lineUp, Fighter?[] team, Fighter? comer = null, int level = 1)
    {
        var whole = new Proposal(comer ?? lineUp.OfType<Fighter>().First(), lineUp, null, GainOf(lineUp, team, comer, level), level);
        var comers = whole.ComersTo(team);
        return comers.Count == 0 ? whole : whole with { Who = comer ?? comers.MaxBy(static one => (one.level, one.rarity_id))!, Leaver = whole.LeaversOf(team).MinBy(static leaver => leaver.level) };
    }

    int[] FindGoal(Fighter?[] team)
    {
        var goal = new LineUpSearch(game, Fighter.HighestLevel).Rank(team, [], Felt).First(one => KeepsCombination(team, one.LineUp)).LineUp;
        // Where nobody has anything left to learn, what they wear decides, and the team is the best one by that.
        if (goal.Concat(team).All(static member => member!.level == Fighter.HighestLevel)) goal = team;
        return [.. goal.Select(static member => member!.fighter_id)];
    }

    int GainOf(Fighter?[] lineUp, Fighter?[] team, Fighter? comer = null, int level = 0)
    {
        Fighter?[] trained = Array.ConvertAll(lineUp, member => member is not null && member == comer ? CatchUp.Foresee(game, member, level) : member);
        return Power.Of(game, BestOutfit.DressComers(game, trained, team)) - PowerOf(team);
    }

    int PowerOf(Fighter?[] team) => Recall("power", team, () => Power.Of(game, team));
}
