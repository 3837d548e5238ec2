using Dorvane.Rules.Records;

namespace Dorvane.Rules.Battle;

/// <summary>What a battle has come to for one of its sides.</summary>
public sealed class Tally(ScoreManager score, QuestManager quests)
{
    public ScoreManager Score { get; } = score;
    public QuestManager Quests { get; } = quests;

    /// <summary>Complete as soon as the battle has ended.</summary>
    public StageResult Result { get; } = new();
}
