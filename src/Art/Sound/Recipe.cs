namespace Dorvane.Art.Sound;

/// <summary>A sound effect: its loudness and its layers.</summary>
/// <param name="Loudness">In decibels, as measured by <see cref="Sound.Loudness.OfMoment"/>.</param>
/// <param name="Chance">Random variation of the pitch in semitones, so that frequent sounds don't become tiring.</param>
/// <param name="IsBlow">The sound of a hit. It gets some reverb, and its volume depends on the damage. Other sounds have no reverb.</param>
sealed record Recipe(float Loudness, Layer[] Layers, float Chance = 0, bool IsBlow = false);
