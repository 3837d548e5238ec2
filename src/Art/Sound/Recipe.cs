namespace Dorvane.Art.Sound;

/// <summary>A sound effect: how loud it is, and what it is made of.</summary>
/// <param name="Loudness">In decibels, as <see cref="Sound.Loudness.OfMoment"/> hears it.</param>
/// <param name="Layers">Its waves.</param>
/// <param name="Chance">Semitones that its pitch may go up or down by chance: what is heard often would tire the ear.</param>
/// <param name="IsBlow">It sounds in the place where it falls, and its weight comes from whoever takes it. All else stays dry.</param>
sealed record Recipe(float Loudness, Layer[] Layers, float Chance = 0, bool IsBlow = false);
