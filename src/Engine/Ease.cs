namespace Dorvane.Engine;

/// <summary>Easing functions for movements.</summary>
public static class Ease
{
    /// <summary>The share of the remaining distance to cover in a frame, independent of the frame rate. A higher speed arrives sooner.</summary>
    public static float Share(float speed, float seconds) => 1 - MathF.Exp(-speed * seconds);

    public static float Linear(float t) => t;
    public static float Out(float t) => 1 - (1 - t) * (1 - t) * (1 - t);
    public static float In(float t) => t * t * t;

    /// <summary>Goes a little beyond the target and comes back.</summary>
    public static float Overshoot(float t) => 1 + 2.7f * MathF.Pow(t - 1, 3) + 1.7f * MathF.Pow(t - 1, 2);
}
