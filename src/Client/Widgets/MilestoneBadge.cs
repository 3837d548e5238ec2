using Dorvane.Rules.Records;

namespace Dorvane.Client.Widgets;

/// <summary>The animal that stands for how far a player has come, and the title that goes with it.</summary>
public sealed class MilestoneBadge : HorizontalStackPanel
{
    const int Step = 5;

    static readonly string[] Animals = ["mantis", "scopian", "monkey", "crane", "viper", "tiger", "dragon", "phenix"];

    public MilestoneBadge(GameHost game, Milestone milestone, int size)
    {
        Spacing = size / 6;
        this.With(game.Ui.IconImage("milestone/" + AnimalOf(milestone.milestone_id), size).Middle(), game.Ui.Text(milestone.milestone_name, TextStyles.Subtitle).Middle());
    }

    /// <summary>No title follows this one.</summary>
    public static bool IsLast(int milestone_id) => AnimalOf(milestone_id) == Animals[^1];

    /// <summary>A new one with every fifth milestone, up to the phoenix.</summary>
    static string AnimalOf(int milestone_id) => Animals[Math.Clamp((milestone_id - 1) / Step, 0, Animals.Length - 1)];
}
