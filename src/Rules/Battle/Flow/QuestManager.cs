namespace Dorvane.Rules.Battle;

/// <summary>Counts what quests and reports need to know about a battle, separately for each side.</summary>
public sealed class QuestManager
{
    public string stage_id = "";
    public int stage_index;

    /// <summary>The stage was skipped, so there was no battle to count anything in.</summary>
    public bool is_skipStage;

    public int move_count, heal_amount, supermove_count, skip_turn_count;

    /// <summary>The number of rounds in the longest wave.</summary>
    public int max_round_use;

    /// <summary>For each boss, the elements of the fighters that have defeated it.</summary>
    public Dictionary<string, List<string>> defeat_boss = [];

    internal QuestManager Copy()
    {
        var copy = (QuestManager)MemberwiseClone();
        copy.defeat_boss = defeat_boss.ToDictionary(static boss => boss.Key, static boss => boss.Value.ToList());
        return copy;
    }
}
