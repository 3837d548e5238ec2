using Dorvane.Rules.Records;

namespace Dorvane.Rules.Battle;

/// <summary>Score, quest counters and result of one side of a battle.</summary>
public sealed class Tally(ScoreManager score, QuestManager quests)
{
    public ScoreManager Score { get; } = score;
    public QuestManager Quests { get; } = quests;

    /// <summary>Complete as soon as the battle has ended.</summary>
    public StageResult Result { get; private init; } = new();

    internal Tally Copy() => new(Score.Copy(), Quests.Copy()) { Result = Result.Copy() };
}
