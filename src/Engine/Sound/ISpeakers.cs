using Dorvane.Art.Sound;

namespace Dorvane.Engine.Sound;

/// <summary>What sound comes out of: one piece of music, and any number of effects at a time.</summary>
public interface ISpeakers
{
    /// <summary>Factors: 1 is as loud as the clip.</summary>
    float MusicVolume { set; }
    float EffectVolume { set; }

    /// <summary>Makes a clip ready to play. From any thread.</summary>
    void Load(Clip clip);

    void PlayMusic(Clip clip, bool loop);
    void StopMusic();

    void Play(Clip clip, Touch touch);

    /// <summary>Repeats an effect until <see cref="EndLoop"/> lets its current pass be the last.</summary>
    void PlayLoop(Clip clip);
    void EndLoop();
    void StopEffects();
}
