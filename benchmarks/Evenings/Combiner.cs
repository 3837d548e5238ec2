using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Benchmarks.Evenings;

/// <summary>Plays like a player who calls team combinations, presses Space in all other turns, and reads no warning.</summary>
sealed class Combiner : IBattleView
{
    readonly IBattleView _space = new SpaceBar();

    void IBattleView.Ask(Player player, Character fighter)
    {
        if ((Combination.FindOwn(fighter) ?? Combination.FindMark(fighter)?.Mark) is { } skill && player.UseSkill(fighter, skill, FirstChoice.FindTargets(player, fighter, skill, null)).Length == 0) return;
        _space.Ask(player, fighter);
    }
}
