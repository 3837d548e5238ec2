using Dorvane.Rules.Records;

namespace Dorvane.Client.Widgets;

/// <summary>The animal and the title of a player's milestone.</summary>
public sealed class MilestoneBadge : HorizontalStackPanel
{
    const int Step = 5;

    static readonly string[] Animals = ["mantis", "scopian", "monkey", "crane", "viper", "tiger", "dragon", "phenix"];

    public MilestoneBadge(GameHost game, Milestone milestone, int size)
    {
        Spacing = size / 6;
        this.With(Picture(game, milestone, size).Middle(), game.Ui.Text(milestone.milestone_name, TextStyles.Subtitle).Middle());
    }

    /// <summary>The animal alone.</summary>
    public static Widget Picture(GameHost game, Milestone milestone, int size) => game.Ui.IconImage("milestone/" + AnimalOf(milestone.milestone_id), size);

    /// <summary>Whether this is the last animal.</summary>
    public static bool IsLast(int milestone_id) => AnimalOf(milestone_id) == Animals[^1];

    /// <summary>The animal changes every five milestones, up to the phoenix.</summary>
    static string AnimalOf(int milestone_id) => Animals[Math.Clamp((milestone_id - 1) / Step, 0, Animals.Length - 1)];
}
