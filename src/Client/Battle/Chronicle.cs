using Dorvane.Rules.Messages;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>What the player's fighters have done since their first fight.</summary>
/// <param name="Fights">How many fights there were.</param>
/// <param name="Damage">The damage of the hardest blow, and the id of the fighter who struck it.</param>
/// <param name="Decided">How many victories each fighter has decided with the last blow, by its id.</param>
sealed record Chronicle(int Fights, int Damage, int Striker, Dictionary<int, int> Decided)
{
    /// <summary>Null for players who had won stages before it was begun, because it would leave out too much.</summary>
    public static Chronicle? Of(GameHost game) => GameJson.TryRead<Chronicle>(game.Settings.GetString(SavedKeys.Chronicle(game.Session))) is { Decided: not null } saved ? saved
        : game.Session.userStageIndex == 0 ? new(0, 0, 0, []) : null;

    public static void Add(GameHost game, BattleReport report)
    {
        if (Of(game) is not { } past) return;
        var now = past with { Fights = past.Fights + 1 };
        if (report is { Result.isPassed: true, LastStriker.fighter_id: var winner }) now.Decided[winner] = now.Decided.GetValueOrDefault(winner) + 1;
        if (report.Hardest is { Striker.fighter.fighter_id: var striker } blow && blow.Damage > now.Damage) now = now with { Damage = blow.Damage, Striker = striker };
        game.Settings.SetString(SavedKeys.Chronicle(game.Session), GameJson.Write(now));
    }
}
