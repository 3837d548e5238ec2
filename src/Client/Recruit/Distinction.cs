using Dorvane.Client.Fighters;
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
        var kin = others.FindAll(other => other.class_id == newcomer.class_id);
        if (kin.Count == 0) return $"Your first {newcomer.class_name}";
        if (kin.TrueForAll(other => other.rarity_id < newcomer.rarity_id)) return $"Your rarest {newcomer.class_name}";
        if (others.TrueForAll(other => other.element != newcomer.element)) return $"Your first fighter of <sprite={newcomer.element}> {newcomer.element}";
        if (kin.TrueForAll(other => InBorn(other) * WorthTelling < InBorn(newcomer))) return $"Your most gifted {newcomer.class_name} so far";
        return kin.TrueForAll(other => other.element != newcomer.element) ? $"Your first {newcomer.class_name} of <sprite={newcomer.element}> {newcomer.element}" : "";

        float InBorn(Fighter fighter) => Strength.Of(ReadyFighter.Of(game, fighter.AsItCame(), []));
    }
}
