using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Benchmarks.Evenings;

/// <summary>Plays like a player who clicks any enemy with the skill that is chosen, and reads nothing.</summary>
sealed class Clicker(int seed) : IBattleView
{
    readonly Random _whim = new(seed);

    void IBattleView.Ask(Player player, Character fighter)
    {
        if (FirstChoice.Find(player, fighter, null) is not { } choice)
        {
            player.Pass(fighter);
            return;
        }
        if (fighter.FindSkill(choice.Skill) is { DealsDamage: true } skill && Aim.Of(fighter, skill).Singles is { Count: > 0 } enemies
            && fighter.Core.Choose(Choice.Use(fighter, skill, [enemies[_whim.Next(enemies.Count)]])).Length == 0) return;
        if (fighter.Core.Choose(choice).Length > 0) player.Pass(fighter);
    }
}
