namespace Dorvane.Rules.Battle;

/// <summary>What quests and reports want to know of a battle. Each side has its own, which counts what that side does.</summary>
public sealed class QuestManager
{
    public string stage_id = "";
    public int stage_index;

    /// <summary>The stage was skipped: there was no battle to count anything in.</summary>
    public bool is_skipStage;

    public int move_count, heal_amount, supermove_count, skip_turn_count;

    /// <summary>The rounds of the wave that took longest.</summary>
    public int max_round_use;

    /// <summary>The elements of the fighters that brought each boss down, one for every time.</summary>
    public readonly Dictionary<string, List<string>> defeat_boss = [];
}
