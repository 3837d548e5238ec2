namespace Dorvane.Server.Hosting;

/// <summary>A budget for each key that refills with time, up to a limit. Not thread-safe.</summary>
/// <param name="aMoment">How much comes back each moment.</param>
/// <param name="atOnce">The limit, which is also there at first.</param>
sealed class Allowance<T>(double aMoment, double atOnce) where T : notnull
{
    const int MostRemembered = 100_000;

    readonly Dictionary<T, (double Left, long Moment)> _known = [];

    /// <summary>The number of the current moment.</summary>
    public long Moment { get; set; }

    /// <summary>Negative for a while after a large amount was taken.</summary>
    public double LeftFor(T who) => _known.TryGetValue(who, out var known)
        // Credits that players have brought along can exceed the limit, and stay until they are used.
        ? Math.Max(known.Left, Math.Min(atOnce, known.Left + (Moment - known.Moment) * aMoment)) : atOnce;

    public void Take(T who, double amount)
    {
        if (_known.Count >= MostRemembered)
            foreach (var rested in _known.Keys.Where(one => LeftFor(one) >= atOnce).ToList()) _known.Remove(rested);
        _known[who] = (LeftFor(who) - amount, Moment);
    }
}
