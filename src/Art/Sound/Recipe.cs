namespace Dorvane.Art.Sound;

/// <summary>A sound effect: how loud it is in decibels, as <see cref="Sound.Loudness.OfMoment"/> hears it, and what it is made of.</summary>
sealed record Recipe(float Loudness, Layer[] Layers)
{
    /// <summary>Semitones that its pitch may go up or down by chance: what is heard often would tire the ear.</summary>
    public float Chance { get; init; }
}
