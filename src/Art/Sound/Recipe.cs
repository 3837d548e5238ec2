namespace Dorvane.Art.Sound;

/// <summary>A sound effect: its loudness and its layers.</summary>
/// <param name="Loudness">In decibels, as measured by <see cref="Sound.Loudness.OfMoment"/> without its reverb.</param>
/// <param name="Chance">Random variation of the pitch in semitones, so that frequent sounds don't become tiring.</param>
/// <param name="IsBlow">The sound of a hit. Its volume depends on the damage.</param>
/// <param name="IsFanfare">Sounds as if it came from the same hall as the music.</param>
sealed record Recipe(float Loudness, Layer[] Layers, float Chance = 0, bool IsBlow = false, bool IsFanfare = false)
{
    /// <summary>The share of reverb. Menus have none.</summary>
    public float Hall => IsFanfare ? .14f : IsBlow ? .07f : 0;
}
