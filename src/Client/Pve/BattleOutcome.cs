using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Pve;

/// <summary>What a finished battle leaves behind: where it was, how it went, and what quests want to know of it.</summary>
/// <param name="Seconds">How long it took; null when nobody fought.</param>
public sealed record BattleOutcome(BaseStage Stage, BattleKind Kind, StageResult Result, QuestManager Quests, float? Seconds)
{
    /// <summary>Reports the battle, and takes the player to the screen that shows what it has earned.</summary>
    public void Show(GameHost game)
    {
        game.LastBattle = new BattleReport(game, this);
        game.SceneChanger.LoadSceneReplacement(Kind.IsArena ? "PVPResult" : "PlayResult");
    }
}
