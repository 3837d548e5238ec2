using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>What makes a new fighter special in the club.</summary>
static class Distinction
{
    /// <summary>"Your first Acrobat". Empty if the club already has a fighter like that.</summary>
    public static string Tell(GameHost game, Fighter newcomer)
    {
        var legends = Legends.Of(game).FindAll(static legend => legend.Fighter is not null);
        if (legends.Exists(legend => legend.Fighter!.fighter_id == newcomer.fighter_id)) return $"Your first legendary {newcomer.class_name}: {legends.Count} of {FighterClasses.Each.Count()}";
        var kin = (game.Session.fighters ?? []).FindAll(other => other.fighter_id != newcomer.fighter_id && other.class_id == newcomer.class_id);
        return kin.Count == 0 ? $"Your first {newcomer.class_name}"
            : kin.TrueForAll(other => other.rarity_id < newcomer.rarity_id) ? $"Your rarest {newcomer.class_name}" : "";
    }
}
