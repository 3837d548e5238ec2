using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Recruit;

/// <summary>What a new fighter has that nobody in the club had before.</summary>
static class Distinction
{
    /// <summary>Fighters whose strength differs less are as good as each other.</summary>
    const float WorthTelling = 1.01f;

    /// <summary>The most that can be said of the newcomer. Empty if the club has somebody like that already.</summary>
    public static string Tell(GameHost game, Fighter newcomer)
    {
        var others = (game.Session.fighters ?? []).FindAll(other => other.fighter_id != newcomer.fighter_id);
        if (TellAbility(game, newcomer, others) is { Length: > 0 } ability) return ability;
        var kin = others.FindAll(other => other.class_id == newcomer.class_id);
        if (kin.Count == 0) return $"Your first {newcomer.class_name}";
        if (kin.TrueForAll(other => other.rarity_id < newcomer.rarity_id)) return $"Your rarest {newcomer.class_name}";
        if (others.TrueForAll(other => other.element != newcomer.element)) return $"Your first fighter of <sprite={newcomer.element}> {newcomer.element}";
        if (kin.TrueForAll(other => other.rarity_id <= newcomer.rarity_id && InBorn(other) * WorthTelling < InBorn(newcomer))) return $"Your most gifted {newcomer.class_name} so far";
        return kin.TrueForAll(other => other.element != newcomer.element) ? $"Your first {newcomer.class_name} of <sprite={newcomer.element}> {newcomer.element}" : "";

        float InBorn(Fighter fighter) => Strength.Of(ReadyFighter.Of(game, fighter.AsItCame(), []));
    }

    /// <summary>What nobody else in the club can do in a fight: an effect that only the newcomer has, or else the hardest blow. Empty if there is neither.</summary>
    static string TellAbility(GameHost game, Fighter newcomer, List<Fighter> others)
    {
        var ready = ReadyFighter.Of(game, newcomer, []);
        var rivals = others.ConvertAll(other => ReadyFighter.Of(game, other, []));
        var known = rivals.SelectMany(Moves).SelectMany(EffectsOf).ToHashSet();
        foreach (var skill in Moves(ready))
            if (EffectsOf(skill).Except(known).ToList() is [var effect, ..]) return $"New in your club: {FighterWords.NameOf(effect)}";
        if (Moves(ready).MaxBy(skill => HighOf(skill, ready)) is not { maxDamage: > 0 } best) return "";
        var high = HighOf(best, ready);
        var isHardest = rivals.TrueForAll(rival => Moves(rival).All(skill => HighOf(skill, rival) < high));
        return isHardest ? $"Hits hardest of all: {best.name}, up to {high}" : "";

        static IEnumerable<SkillCore.Skill> Moves(Character fighter) => fighter.skillList.Concat(fighter.cardSkillList);

        static IEnumerable<Buff.BuffType> EffectsOf(SkillCore.Skill skill) => skill.ComingIcons.Select(static icon => icon.Type);

        static int HighOf(SkillCore.Skill skill, Character fighter) => skill.maxDamage <= 0 ? 0 : SkillWords.GetDamage(skill, fighter).High;
    }
}
