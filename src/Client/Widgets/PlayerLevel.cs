using Dorvane.Rules.Records;

namespace Dorvane.Client.Widgets;

/// <summary>A player's level, and the experience earned and needed for the next one.</summary>
public readonly record struct PlayerLevel(int Level, int Earned, int Needed)
{
    /// <summary>Explains the level to players.</summary>
    public const string About = "Every victory raises your own level. New levels earn you gifts on the quest board. Fighters level up separately, in the gym.";

    /// <summary>At the highest level, no more experience is needed.</summary>
    public static PlayerLevel Of(UserStatus? status) => status is null ? default
        : new(status.level, status.current_exp - status.base_exp, status.level >= UserStatus.HighestLevel ? 0 : status.next_level_exp - status.base_exp);
}
