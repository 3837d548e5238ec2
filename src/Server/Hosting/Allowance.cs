namespace Dorvane.Server.Hosting;

/// <summary>What each of many can have. Whoever takes little has some saved for when he needs more. Not for two threads at once.</summary>
/// <param name="aMoment">So much comes back each moment.</param>
/// <param name="atOnce">So much is there for somebody who hasn't come for a while.</param>
sealed class Allowance<T>(double aMoment, double atOnce) where T : notnull
{
    const int MostRemembered = 100_000;

    readonly Dictionary<T, (double Left, long Moment)> _known = [];

    /// <summary>By its number.</summary>
    public long Moment { get; set; }

    /// <summary>Below nothing for a while after something large.</summary>
    public double LeftFor(T who) => _known.TryGetValue(who, out var known)
        // What others have brought along stays until it is used.
        ? Math.Max(known.Left, Math.Min(atOnce, known.Left + (Moment - known.Moment) * aMoment)) : atOnce;

    public void Take(T who, double amount)
    {
        if (_known.Count >= MostRemembered)
            foreach (var rested in _known.Keys.Where(one => LeftFor(one) >= atOnce).ToList()) _known.Remove(rested);
        _known[who] = (LeftFor(who) - amount, Moment);
    }
}
