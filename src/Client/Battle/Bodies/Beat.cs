namespace Dorvane.Client.Battle.Bodies;

/// <summary>Something that begins at a moment and lasts for some seconds.</summary>
readonly record struct Beat(float Start, float Seconds)
{
    public float Age(float now) => now - Start;

    /// <summary>Negative once it is over.</summary>
    public float Left(float now) => Start + Seconds - now;

    public bool IsOn(float now) => Left(now) > 0;

    /// <summary>How much of it has passed, from 0 to 1.</summary>
    public float Share(float now) => IsOn(now) ? Age(now) / Seconds : 1;
}
