using Dorvane.Rules.Battle;

namespace Dorvane.Client.Guidance;

/// <summary>The window in which the player chooses what a fighter's next levels bring.</summary>
/// <param name="ready">The fighter as it steps into its next battle.</param>
sealed class GrowthQuestion(GameHost game, Character ready)
{
    public const int Width = 760;

    public required string Title { get; init; }

    /// <summary>The skills from which the player chooses one. Empty if there is no such choice.</summary>
    public IReadOnlyList<SkillTraining> Skills { get; init; } = [];

    /// <summary>Other choices, below the skills.</summary>
    public IReadOnlyList<Widget> More { get; init; } = [];

    /// <summary>The first line on the button.</summary>
    public string Price { get; init; } = "";

    /// <summary><see cref="Screen.DearWindow"/></summary>
    public bool IsDear { get; init; }

    /// <summary>The text on the button that closes the window without an answer. Escape does the same.</summary>
    public required string Later { get; init; }

    /// <summary>Called when the player closes the window without an answer.</summary>
    public Action Left { get; init; } = static () => { };

    /// <param name="train">Called with the chosen skill, or null if there was none to choose.</param>
    public void Open(Action<SkillTraining?> train)
    {
        var (ui, then, chosen) = (game.Ui, Left, Skills.Count > 0 ? Skills[0] : null);
        var words = ui.Text("", TextStyles.Button with { Glyphs = ui.IconGlyphs }, TextAlign.Center);
        var list = new TrainingList(game, ready, Skills, Width);
        list.Clicked = Mark;
        var button = ui.Button(words, () =>
        {
            then = () => train(chosen);
            game.Screen.CloseTop();
        }, ButtonRole.Primary).Sized(Width, 96);
        button.Id = "TRAIN THE SKILL";
        Mark(chosen);
        var window = ui.Window(Title, Width, [.. chosen is null ? More : [list, .. More], button, ui.Button(Later, () => game.Screen.CloseTop(), ButtonRole.Quiet, 380, 64).Centered()]);
        // With three levels, the usual gaps leave no room for the title.
        if (More.Count > 2) ((VerticalStackPanel)window.Widgets[0]).Spacing = 14;
        if (IsDear) game.Screen.DearWindow = window;
        game.Screen.Open(window, closesOutside: false, onClosed: () => then());

        void Mark(SkillTraining? choice)
        {
            chosen = choice;
            var call = choice is null ? "TRAIN" : $"TRAIN <sprite=skill/{choice.Skill.ID}>{choice.Skill.name.ToUpperInvariant()}";
            words.Text = Price.Length > 0 ? $"<size=24>{Price}</size>\n{call}" : call;
            if (choice is not null) list.Choose(choice);
        }
    }
}
