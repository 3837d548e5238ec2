using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Guidance;

/// <summary>The skills that a skill point can train, each with what it would change. Holding the button on one shows its details.</summary>
sealed class TrainingList : VerticalStackPanel
{
    readonly List<(SkillRow Row, SkillTraining Training)> _rows = [];

    /// <param name="ready">The fighter as it steps into its next battle.</param>
    public TrainingList(GameHost game, Character ready, IEnumerable<SkillTraining> choices, int width)
    {
        Spacing = 10;
        // An explanation that fits several skills is shown only once.
        var told = new HashSet<string>();
        var isSure = Challenge.Of(game)?.Battle.GetStage(game)?.hasGullibleEnemies == true;
        foreach (var choice in choices)
        {
            var row = new SkillRow(game, ready, choice.Skill, width, () => (Clicked ?? Describe)(choice), choice, isChoice: true,
                Explain(choice) is var about && told.Add(about) ? about : "");
            _rows.Add((row, choice));
            Widgets.Add(game.Ui.Held(row, () => Describe(choice)));
        }

        string Explain(SkillTraining choice)
        {
            // The enemies of the next fight can't resist, so the trained chance wouldn't match what the player sees there.
            var neverFails = isSure && choice.Skill.BringsDebuff && choice.Gain.Contains(" chance", StringComparison.Ordinal);
            return neverFails ? "In the first streets, it never fails." : SkillWords.ExplainGain(choice.Skill, choice.Trained);
        }

        void Describe(SkillTraining choice) => new SkillDetail(game, ready, choice.Skill).Open();
    }

    /// <summary>Called with the skill that is clicked. Without a handler, its details are shown.</summary>
    public Action<SkillTraining>? Clicked { get; set; }

    /// <summary>Highlights the skill that the player has chosen.</summary>
    public void Choose(SkillTraining chosen)
    {
        foreach (var (row, training) in _rows) row.Choose(training == chosen);
    }
}
