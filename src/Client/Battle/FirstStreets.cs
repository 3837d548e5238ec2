using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Battle;

/// <summary>Where the game gives advice. Later, finding the best choice is the game.</summary>
public static class FirstStreets
{
    const int Advised = 2;

    public static bool Include(PlayCore battle, int streets = Advised) =>
        battle.Kind.IsStage && StagePlace.Find(battle.currentStage?.stageId ?? "") is { Zone: 1, Difficulty: StagePlace.Normal } place && place.Number <= streets;
}
