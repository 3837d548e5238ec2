/*
 * Starts effects and music by id or path and stops the music, with a do-nothing implementation for
 * battles without sound.
 */
namespace Dorvane.Rules.Battle.View;

/// <summary>The sound output of a battle. Unknown ids and paths are silent.</summary>
public interface IBattleSound
{
    /// <summary>
    /// One instance serves all callers, since it holds no state.
    /// </summary>
    static IBattleSound Silent { get; } = new NoSound();

    void PlaySFX(string id, float delay = 0);
    void PlaySFXFromPath(string path, float delay = 0);
    void PlayGamePlaySound(string id);
    void PlayBGM(string idOrPath, float delay = 0);
    void StopBGM();

    sealed class NoSound : IBattleSound
    {
        /// <summary>
        /// The default delay comes from the interface, so calls through that type may omit it.
        /// </summary>
        public void PlaySFX(string id, float delay) { }
        public void PlaySFXFromPath(string path, float delay) { }
        public void PlayGamePlaySound(string id) { }
        public void PlayBGM(string idOrPath, float delay) { }
        public void StopBGM() { }
    }
}
