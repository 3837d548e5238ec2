using Dorvane.Art.Sound;

namespace Dorvane.Engine.Sound;

/// <summary>Sound output: one piece of music, and any number of effects at a time.</summary>
public interface ILoudspeakers
{
    /// <summary>Volumes as factors: 1 is as loud as the clip.</summary>
    float MusicVolume { set; }
    float EffectVolume { set; }

    /// <summary>How many semitones higher, and so faster, the current music plays than it was written.</summary>
    float MusicPitch { set; }

    /// <summary>Prepares a clip for playing. Can be called on any thread.</summary>
    void Load(Clip clip);

    void PlayMusic(Clip clip, bool loop);
    void StopMusic();

    void Play(Clip clip, Touch touch);

    /// <summary>Repeats an effect until <see cref="EndLoop"/>, which lets the current repetition finish.</summary>
    void PlayLoop(Clip clip);
    void EndLoop();
    void StopEffects();
}
