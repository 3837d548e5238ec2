using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>What a new fighter has that nobody in the club had before.</summary>
static class Distinction
{
    /// <summary>The most that can be said of the newcomer. Empty if the club has somebody like that already.</summary>
    public static string Tell(GameHost game, Fighter newcomer)
    {
        var others = (game.Session.fighters ?? []).FindAll(other => other.fighter_id != newcomer.fighter_id);
        var known = others.SelectMany(EffectsOf).ToHashSet();
        if (EffectsOf(newcomer).Except(known).ToList() is [var effect, ..]) return $"New in your club: {FighterWords.NameOf(effect)}";
        var kin = others.FindAll(other => other.class_id == newcomer.class_id);
        if (kin.Count == 0) return $"Your first {newcomer.class_name}";
        return kin.TrueForAll(other => other.rarity_id < newcomer.rarity_id) ? $"Your rarest {newcomer.class_name}" : "";

        IEnumerable<Buff.BuffType> EffectsOf(Fighter fighter)
        {
            var ready = ReadyFighter.Of(game, fighter, []);
            return ready.skillList.Concat(ready.cardSkillList).SelectMany(static skill => skill.ComingIcons).Select(static icon => icon.Type);
        }
    }
}
