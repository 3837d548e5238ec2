/*
 * Offers two skill trainings on equally wide cards, side by side, each with a picture, a name and
 * what the training would change. The constructor picks the pair from the choices it gets, and a
 * click hands the training of that card to the callback.
 */
using Dorvane.Client.Guidance;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

/// <summary>Two skills to train, on large cards that say what changes.</summary>
sealed class SkillCards : HorizontalStackPanel
{
    public const int High = 340;
    const int Gap = 16, Picture = 104, Edge = 14;

    /// <summary>
    /// The list must hold at least two trainings: the first is read without a check, and so is the
    /// second if no other kind of skill is found.
    /// </summary>
    public SkillCards(GameHost game, List<SkillTraining> choices, int width, Action<SkillTraining> clicked)
    {
        Spacing = Gap;
        // If possible, one strikes and the other does something else.
        var other = choices.Find(choice => choice.Skill.maxDamage > 0 != choices[0].Skill.maxDamage > 0) ?? choices[1];
        Buttons = [MakeCard(choices[0]), MakeCard(other)];
        this.With([.. Buttons]);

        Button MakeCard(SkillTraining choice)
        {
            // Half of what the gap leaves: a width of 816 gives cards of 400, with 372 for text
            // between the edges.
            var (ui, wide) = (game.Ui, (width - Gap) / 2);
            var words = new VerticalStackPanel { Spacing = 8 }.With(
                ui.IconImage("skill/" + choice.Skill.ID, Picture).Centered(),
                ui.Text(choice.Skill.name, TextStyles.Subtitle with { Color = Palette.Gold }, TextAlign.Center, wide - 2 * Edge).Centered(),
                ui.Text(Tell(game, choice), TextStyles.Body with { Glyphs = ui.BuffGlyphs }, TextAlign.Center, wide - 2 * Edge).Centered());
            var card = ui.Tile(words, () => clicked(choice), wide, High);
            (card.Id, card.Padding) = (choice.Skill.name, new Thickness(Edge));
            return card;
        }
    }

    public Button[] Buttons { get; }

    /// <summary>Each part of what it gains has a line of its own.</summary>
    static string Tell(GameHost game, SkillTraining choice)
    {
        // Three spaces separate the gains, so only those become line breaks and single spaces
        // within a gain stay.
        var gain = choice.Gain.Replace("   ", "\n");
        // For a skill without damage the gain is all there is to tell. For others, TrimEnd removes
        // the blank lines that would be left at the end if FewerBlows has nothing to tell.
        return choice.Skill.maxDamage <= 0 ? gain : $"{gain}\n\n{FewerBlows.Tell(game, choice.Least.Before, choice.Least.Now)}".TrimEnd();
    }
}
