using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>
/// Finds out whether a change of places pays for a fighter who can't strike. It plays out how often the team could strike in the next rounds
/// if all who can strike do so, and the others change places or wait. So it also finds ways that take several changes.
/// </summary>
sealed class RowPlan
{
    /// <summary>The worth of a turn in which a fighter strikes, or can only help a team-mate.</summary>
    const int Strike = 3, Help = 1;

    /// <summary>How far it looks ahead. Enemies who push change the places before long.</summary>
    const int MostRounds = 5;

    readonly Character _fighter;

    /// <summary>The places of the team now, from the front: "0123". After the first two have changed, it is "1023".</summary>
    readonly string _now;

    /// <summary>What each fighter's turn is worth, by its place now and the one from which it acts.</summary>
    readonly int[][] _worth;

    /// <summary>Who acts, turn by turn, by their places now.</summary>
    readonly List<int> _turns;

    /// <summary>What all turns from one on are worth, by the order of the row.</summary>
    readonly Dictionary<(int Turn, string Row), int> _found = [];

    public RowPlan(Character fighter)
    {
        _fighter = fighter;
        List<Character> row = [.. fighter.player.fighterList.OrderBy(static one => one.positionInTeam)];
        var blows = row.ConvertAll(one => row.ConvertAll(there => Advice.FindFree(one, there.positionInTeam)?.Worth ?? 0));
        _now = string.Concat(row.Select(static (_, place) => place));
        _worth = [.. row.Select((one, at) => blows[at].Select((worth, place) => worth > 0 ? Strike : CanHelp(one, place) ? Help : 0).ToArray())];

        // Near the end of the wave, a better order doesn't pay any more.
        var rounds = fighter.Enemies.Where(static enemy => enemy.IsStanding).Sum(static enemy => enemy.HP) / Math.Max(1, blows.Sum(static worth => worth.Max()));
        var acting = row.FindAll(Advice.WillAct);
        var turns = fighter.Core.fighterAttackQueueList.Where(acting.Contains).SkipWhile(next => next == fighter).Prepend(fighter);
        for (var round = 1; round < Math.Min(MostRounds, rounds); round++) turns = turns.Concat(acting.OrderByDescending(static one => one.Speed));
        _turns = [.. turns.Select(one => row.IndexOf(one))];
    }

    static bool CanHelp(Character fighter, int place) =>
        fighter.GetFreeSkills(place).Exists(static skill => skill.useOnSide != SkillCore.SideName.Self && !RowOrder.ChangesPlaces(skill));

    /// <summary>The best of these team-mates to change places with now. Null if staying is worth as much.</summary>
    public Character? Find(IEnumerable<Character> mates)
    {
        var (most, best) = (Stay(0, _now), (Character?)null);
        foreach (var mate in mates)
            if (Promise(1, Swap(_now, _fighter.positionInTeam, mate.positionInTeam)) is var worth && worth > most) (most, best) = (worth, mate);
        return best;
    }

    int Stay(int turn, string row) => WorthOf(turn, row) + Promise(turn + 1, row);

    int WorthOf(int turn, string row) => _worth[_turns[turn]][PlaceOf(turn, row)];

    int PlaceOf(int turn, string row) => row.IndexOf(_now[_turns[turn]]);

    /// <summary>The most that the turns from this one on can be worth.</summary>
    int Promise(int turn, string row)
    {
        if (turn == _turns.Count) return 0;
        if (_found.TryGetValue((turn, row), out var most)) return most;
        most = Stay(turn, row);
        if (WorthOf(turn, row) < Strike)
        {
            var place = PlaceOf(turn, row);
            if (place > 0) most = Math.Max(most, Promise(turn + 1, Swap(row, place, place - 1)));
            if (place < row.Length - 1) most = Math.Max(most, Promise(turn + 1, Swap(row, place, place + 1)));
        }
        return _found[(turn, row)] = most;
    }

    static string Swap(string row, int one, int other)
    {
        var then = row.ToCharArray();
        (then[one], then[other]) = (then[other], then[one]);
        return new(then);
    }
}
