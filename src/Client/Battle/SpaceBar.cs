using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle;

/// <summary>Plays like a player who presses Space at every turn.</summary>
/// <param name="answers">Only an announced blow that would cost a star gets an answer.</param>
public sealed class SpaceBar(bool answers = false) : IBattleView
{
    Character? _struck;

    void IBattleView.Ask(Player player, Character fighter)
    {
        if (answers && Danger.Find(fighter)?.FindAnswers(fighter) is [var answer, ..] && fighter.Core.Choose(answer).Length == 0) return;
        if (FirstChoice.Find(player, fighter, _struck) is not { } choice || fighter.Core.Choose(choice).Length > 0) player.Pass(fighter);
        else if (fighter.FindSkill(choice.Skill) is { DealsDamage: true }) _struck = fighter.Core.GetCharacterByID(choice.Targets[0]);
    }
}
