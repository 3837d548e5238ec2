using Dorvane.Engine.Sound;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle;

/// <summary>The battle's sounds, through the game's own player.</summary>
public sealed class BattleSound(SoundController sound) : IBattleSound
{
    public void PlaySFX(string id, float delay = 0) => sound.PlaySFX(id, delay);
    public void PlaySFXFromPath(string path, float delay = 0) => sound.PlaySFXFromPath(path, delay);
    public void PlayGamePlaySound(string id) => sound.PlaySFXFromPath(id);
    public void PlayBGM(string idOrPath, float delay = 0) => sound.PlayBGM(idOrPath, delay);
    public void StopBGM() => sound.StopBGM();
}
