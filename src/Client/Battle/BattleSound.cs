using Dorvane.Art.Sound;
using Dorvane.Engine.Sound;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle;

/// <summary>The battle's sounds, through the game's own player.</summary>
public sealed class BattleSound(SoundController sound) : IBattleSound
{
    /// <summary>From this damage on no blow is heavier, and a knock-out is always this heavy.</summary>
    public const float HeaviestDamage = 30;

    /// <summary>Of one blow among many, whose damage is told once.</summary>
    public const float MiddlingDamage = 12;

    /// <summary>The blow itself is heard from whoever takes it; the skill only colours it.</summary>
    static readonly Touch Colour = new(.55f);

    /// <summary>For the turn of somebody whom the player doesn't lead.</summary>
    public static Touch Aside { get; } = new(.4f);

    /// <summary>Seconds from a blow to what it leaves behind.</summary>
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
