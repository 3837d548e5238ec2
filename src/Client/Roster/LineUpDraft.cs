using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

/// <summary>
/// Tries all line-ups of a club that could be the best, also those whose members only do well together because they share an element.
/// To weigh each of them would take seconds. So it adds up what everybody is worth alone and what the bonuses bring to the present team, and only names the best few.
/// </summary>
sealed class LineUpDraft
{
    /// <summary>So many of the best are named. The sums are a little wrong.</summary>
    const int Named = 10;

    /// <summary>Each class does well in two of the four places, so nobody needs more fighters of one class and element.</summary>
    const int MostAlike = 2;

    static readonly string[] Elements = [.. MasterElementData.Each.Select(static element => element.Name).Where(static name => name != "EMPTY")];

    readonly List<Candidate> _club;
    readonly Candidate[] _chosen = new Candidate[Team.Size];
    readonly PriorityQueue<Fighter[], float> _best = new();
    readonly Dictionary<(int, int, int, int), int> _counted = [];
    readonly float[] _bonuses;
    readonly float _bonusOfFour, _mostBonus, _costOfLevel;
    readonly int _levels, _most, _fixed;
    int _misplaced;

    /// <param name="Value">What it is worth alone, and what it would cost to let somebody new in instead.</param>
    /// <param name="Element">Its number. -1 for none.</param>
    sealed record Candidate(Fighter Fighter, float Value, int Element, int Level, bool IsNew);

    /// <inheritdoc cref="LineUpSearch.Rank"/>
    public LineUpDraft(LineUpSearch search, Fighter?[] team, IReadOnlyCollection<Fighter> staying, Worth worth, int most, IReadOnlyCollection<Fighter> club)
    {
        var power = search.PowerOf(team);
        var plain = search.PowerWith(team, ["", "", "", ""]);
        _bonuses = Array.ConvertAll(Elements, element => (float)search.PowerWith(team, [element, element, "", ""]) - plain);
        _bonusOfFour = search.PowerWith(team, Elements[..Team.Size]) - plain;
        _mostBonus = Math.Max(_bonusOfFour, _bonuses.OrderDescending().Take(2).Sum(static bonus => Math.Max(0, bonus)));
        (_costOfLevel, _most, _levels) = (worth.Level * power, most, team.Sum(member => search.Bare(member!).level));
        var needed = staying.Select(Of).ToList();
        _fixed = needed.Count;
        _club = [.. needed, .. club.Where(fighter => !LineUpSearch.Contains(staying, fighter)).GroupBy(static fighter => (fighter.class_id, fighter.element))
            .SelectMany(same => same.Select(Of).OrderByDescending(static one => one.Value).Where((one, place) => place < MostAlike || !one.IsNew)).OrderByDescending(static one => one.Value)];

        Candidate Of(Fighter fighter)
        {
            var isNew = !LineUpSearch.Contains(team, fighter);
            return new(fighter, search.PowerOf(fighter) - (isNew ? worth.Change * power : 0), Array.IndexOf(Elements, fighter.element), search.Bare(fighter).level, isNew);
        }
    }

    /// <summary>Nobody has to stand where the class does badly, if the club has enough others.</summary>
    public IEnumerable<Fighter[]> Find()
    {
        for (_misplaced = 0; _misplaced <= Team.Size && _best.Count == 0; _misplaced++) Choose(0, 0, 0, 0);
        return _best.UnorderedItems.OrderByDescending(static one => one.Priority).Select(static one => one.Element);
    }

    void Choose(int count, int from, float sum, int comers)
    {
        if (count == Team.Size)
        {
            Judge(sum);
            return;
        }
        for (var index = from; index < _club.Count; index++)
        {
            var next = _club[index];
            // All who follow are worth less.
            if (index >= _fixed && _best.Count == Named && _best.TryPeek(out _, out var least) && sum + (Team.Size - count) * next.Value + _mostBonus <= least) return;
            _chosen[count] = next;
            if (comers + (next.IsNew ? 1 : 0) is var now && now <= _most) Choose(count + 1, index + 1, sum + next.Value, now);
            if (count < _fixed) return;
        }
    }

    void Judge(float sum)
    {
        var value = sum + BonusOf() - _costOfLevel * Math.Max(0, _levels - _chosen.Sum(static one => one.Level));
        if (_best.Count == Named && _best.TryPeek(out _, out var least) && value <= least || CountMisplaced() > _misplaced) return;
        _best.Enqueue(Array.ConvertAll(_chosen, static one => one.Fighter), value);
        if (_best.Count > Named) _best.Dequeue();
    }

    /// <summary>It only depends on the classes, and most of them come again and again.</summary>
    int CountMisplaced()
    {
        var classes = (_chosen[0].Fighter.class_id, _chosen[1].Fighter.class_id, _chosen[2].Fighter.class_id, _chosen[3].Fighter.class_id);
        return _counted.TryGetValue(classes, out var misplaced) ? misplaced : _counted[classes] = TrainedSkills.CountMisplaced(_chosen.Select(static one => one.Fighter));
    }

    float BonusOf()
    {
        var (bonus, isShared, hasNone) = (0f, false, false);
        Span<int> members = stackalloc int[Elements.Length];
        foreach (var one in _chosen)
        {
            if (one.Element < 0) hasNone = true;
            else if (++members[one.Element] == 2) (bonus, isShared) = (bonus + _bonuses[one.Element], true);
        }
        return isShared || hasNone ? bonus : _bonusOfFour;
    }
}
