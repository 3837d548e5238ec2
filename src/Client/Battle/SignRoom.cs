namespace Dorvane.Client.Battle;

/// <summary>Finds places where signs cover neither each other nor what the player needs for the decision.</summary>
sealed class SignRoom
{
    /// <summary>The least distance between two signs.</summary>
    const int Gap = 6;

    readonly List<Rectangle> _taken = [];

    public void Clear() => _taken.Clear();

    public void Take(Rectangle place)
    {
        if (!place.IsEmpty) _taken.Add(place);
    }

    /// <summary>Takes the free place that is next to the wanted one: there, higher, or aside.</summary>
    /// <param name="highest">Where the canvas is free, from the top.</param>
    public Rectangle Find(Rectangle wanted, int highest)
    {
        wanted.Y = Math.Max(wanted.Y, highest);
        var (best, way) = (wanted, int.MaxValue);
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
        _taken.Add(best);
        return best;

        void Try(int left, int top)
        {
            // Aside, a sign could seem to belong to somebody else.
            var (place, distance) = (wanted with { X = left, Y = top }, 2 * Math.Abs(left - wanted.X) + wanted.Y - top);
            if (distance < way && left >= Gap && place.Right <= Canvas.Width - Gap && IsFree(place)) (best, way) = (place, distance);
        }
    }

    bool IsFree(Rectangle place)
    {
        foreach (var other in _taken)
            if (other.Intersects(place)) return false;
        return true;
    }
}
