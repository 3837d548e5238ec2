namespace Dorvane.Client.Workshop.Prototypes;

/// <summary>Three teams of four, and the clicks that fill, swap and empty their positions. A fighter can be in several teams.</summary>
sealed class TeamGrid<T> where T : class
{
    public const int Teams = 3, Size = 4;

    readonly T?[,] _places = new T?[Teams, Size];

    /// <summary>The position numbers shown on the fighters, counted from 1. They aren't updated until the team is shown again.</summary>
    readonly Dictionary<T, int> _marks = [];

    /// <summary>The index of the shown team.</summary>
    public int Team { get; private set; }

    /// <summary>The position that waits for a fighter.</summary>
    public int? Picking { get; private set; }

    /// <summary>The position that waits for another one to swap with.</summary>
    public int? Swapping { get; private set; }

    /// <summary>Whether the next clicked position loses its fighter.</summary>
    public bool IsRemoving { get; private set; }

    public T? this[int place]
    {
        get => _places[Team, place];
        private set => _places[Team, place] = value;
    }

    public int? MarkOf(T fighter) => _marks.TryGetValue(fighter, out var mark) ? mark : null;

    /// <summary>Whether a click would add the fighter to the team.</summary>
    public bool IsOffered(T fighter) => Picking is not null && !_marks.ContainsKey(fighter);

    public void ClearMarks() => _marks.Clear();

    public void TeamChangeClick(int team)
    {
        (Swapping, Team) = (null, team);
        ClearMarks();
        for (var place = 0; place < Size; place++)
            if (this[place] is { } fighter) _marks[fighter] = place + 1;
    }

    /// <summary>Waits for a fighter for this position.</summary>
    public void TeamRollClick(int place) => (Swapping, Picking) = (null, place);

    public void ItemClick(T fighter)
    {
        Swapping = null;
        if (Picking is { } place && IsOffered(fighter)) (this[place], _marks[fighter]) = (fighter, place + 1);
        Picking = null;
    }

    public void RemoveButton() => (Swapping, IsRemoving) = (null, true);

    /// <summary>Handles a click on a position: its fighter is removed, or two positions are swapped.</summary>
    public void RemoveHero(int place)
    {
        if (IsRemoving)
        {
            Empty(place);
            IsRemoving = false;
        }
        else if (Swapping is not { } other) Swapping = place;
        else if (other != place)
        {
            (this[place], this[other]) = (this[other], this[place]);
            TeamChangeClick(Team);
        }
    }

    public void ClearClick()
    {
        Swapping = null;
        for (var place = 0; place < Size; place++) Empty(place);
    }

    void Empty(int place)
    {
        if (this[place] is { } fighter) _marks.Remove(fighter);
        this[place] = null;
    }
}
