using Dorvane.Art.Sound;
using Dorvane.Engine.Sound;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle;

/// <summary>The battle's sounds, through the game's own player.</summary>
public sealed class BattleSound(SoundController sound) : IBattleSound
{
    /// <summary>Blows with at least this damage all sound equally heavy, like a knock-out.</summary>
    public const float HeaviestDamage = 30;

    /// <summary>Quieter, because the sound of the blow itself comes from its target.</summary>
    static readonly Touch Colour = new(.55f);

    /// <summary>For sounds in the background.</summary>
    public static Touch Aside { get; } = new(.4f);

    /// <summary>The turn of an enemy sounds softer and lower than that of an own fighter.</summary>
    public static Touch EnemyTurn { get; } = new(.4f, Pitch: -5);

    /// <summary>Seconds from a blow to the buff that it brings.</summary>
    public const float AfterBlow = .22f;

    /// <summary>How heavy a blow of this damage is, from 0 to 1.</summary>
    public static float Weight(float damage) => Math.Clamp(damage / HeaviestDamage, 0, 1);

    /// <param name="weight">From 0 to 1.</param>
    /// <param name="x">Where it lands on the field; 0 is its middle.</param>
    public static Touch Blow(float weight, float x) => Touch.Blow(weight, Math.Clamp(.5f + x / 14, .2f, .8f));

    public void PlaySFX(string id, float delay = 0) => sound.PlaySFX(id, delay);
    public void PlaySFXFromPath(string path, float delay = 0) => sound.PlaySFXFromPath(path, delay, SoundLibrary.IsBlow(path) ? Colour : null);
    public void PlayGamePlaySound(string id) => sound.PlaySFXFromPath(id);
    public void PlayBGM(string idOrPath, float delay = 0) => sound.PlayBGM(idOrPath, delay);
    public void StopBGM() => sound.StopBGM();
}
