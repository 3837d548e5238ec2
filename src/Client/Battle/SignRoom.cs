namespace Dorvane.Client.Battle;

/// <summary>Finds places where signs cover neither each other nor what the player needs for the decision.</summary>
sealed class SignRoom
{
    const int Gap = 6;

    /// <summary>How far a sign can be beside the head that it is about: there is an arrow above that. Farther away, it would seem to belong to another fighter.</summary>
    const int Aside = 64;

    readonly List<Rectangle> _taken = [], _signs = [];

    /// <summary>The last sign has found no place of its own, and would cover another one.</summary>
    public bool IsFull { get; private set; }

    public void Clear()
    {
        _taken.Clear();
        _signs.Clear();
    }

    public void Take(Rectangle place)
    {
        if (!place.IsEmpty) _taken.Add(place);
    }

    /// <summary>Takes this place again, or null if it isn't free any more.</summary>
    /// <inheritdoc cref="Find"/>
    public Rectangle? Keep(Rectangle place, int highest)
    {
        if (place.Y < highest || !IsFree(place)) return null;
        IsFull = false;
        _taken.Add(place);
        _signs.Add(place);
        return place;
    }

    /// <summary>Takes the free place that is next to the wanted one: there, higher, or a little aside. Without any, it is as high as possible.</summary>
    /// <param name="highest">Where the canvas is free, from the top.</param>
    /// <param name="head">The middle of the head that the sign is about, if it is about one.</param>
    public Rectangle Find(Rectangle wanted, int highest, int? head = null)
    {
        wanted.Y = Math.Max(wanted.Y, highest);
        var (best, way) = (head is null ? wanted : wanted with { Y = highest }, int.MaxValue);
        for (var above = -1; above < _taken.Count; above++)
        {
            var top = above < 0 ? wanted.Y : _taken[above].Top - Gap - wanted.Height;
            if (top > wanted.Y || top < highest) continue;
            for (var beside = -1; beside < _taken.Count; beside++)
            {
                Try(beside < 0 ? wanted.X : _taken[beside].Right + Gap, top);
                if (beside >= 0) Try(_taken[beside].Left - Gap - wanted.Width, top);
            }
        }
        IsFull = way == int.MaxValue && _signs.Exists(best.Intersects);
        _taken.Add(best);
        _signs.Add(best);
        return best;

        void Try(int left, int top)
        {
            if (left > head + Aside || left + wanted.Width < head - Aside) return;
            var (place, distance) = (wanted with { X = left, Y = top }, 2 * Math.Abs(left - wanted.X) + wanted.Y - top);
            if (distance < way && IsFree(place)) (best, way) = (place, distance);
        }
    }

    bool IsFree(Rectangle place)
    {
        if (place.X < Gap || place.Right > Canvas.Width - Gap) return false;
        foreach (var other in _taken)
            if (other.Intersects(place)) return false;
        return true;
    }
}
