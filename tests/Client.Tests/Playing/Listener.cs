/*
 * Takes the place of real loudspeakers: music, effects and loops add their samples to one list in
 * the order of the calls, and nothing is played.
 */
using Dorvane.Art.Sound;
using Dorvane.Engine.Sound;

namespace Dorvane.Client.Tests.Playing;

/// <summary>Remembers all sounds that a player would have heard.</summary>
sealed class Listener : ILoudspeakers
{
    public List<short[]> Heard { get; } = [];
    public float MusicVolume { get; set; }
    public float EffectVolume { get; set; }
    public float MusicPitch { get; set; }
    /// <summary>
    /// Counts StopMusic only; EndLoop and StopEffects leave no trace here.
    /// </summary>
    public int Stops { get; private set; }

    public void Load(Clip clip) { }
    public void PlayMusic(Clip clip, bool loop) => Heard.Add(clip.Samples);
    public void StopMusic() => Stops++;
    public void Play(Clip clip, Touch touch) => Heard.Add(clip.Samples);
    public void PlayLoop(Clip clip) => Heard.Add(clip.Samples);
    public void EndLoop() { }
    public void StopEffects() { }
}
