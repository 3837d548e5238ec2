using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Myra.Graphics2D;

namespace Dorvane.Client.Guidance;

/// <summary>A skill or card of a fighter in a list, with its level, its numbers, and a marker if a skill point can be spent on it.</summary>
sealed class SkillRow : Panel
{
    public const int High = 68;

    const int TextLeft = 80, ChoiceDown = 4, TextTop = 30, Edge = 14, SignWidth = 90, ChoiceTop = 7;

    readonly Ui _ui;
    readonly Button _tile;

    /// <param name="skill">The fighter's own copy, with its level.</param>
    /// <param name="training">What a skill point would change, if one can be spent here and isn't wasted.</param>
    /// <param name="isChoice">Whether to show that change in place of the skill's numbers.</param>
    /// <param name="about">Explains that change.</param>
    public SkillRow(GameHost game, Character fighter, SkillCore.Skill skill, int width, Action press, SkillTraining? training = null,
        bool isChoice = false, string about = "")
    {
        var ui = _ui = game.Ui;
        var places = PlaceStrip.Small(ui);
        places.Show(isChoice && training is not null ? training.Trained : skill);
        places.Tooltip = PlaceStrip.Legend;
        var text = isChoice && training is not null ? training.Gain + (about.Length > 0 ? $"\n<color=quiet>{about}" : "") : SkillWords.Numbers(skill, fighter) + SkillWords.Price(skill);
        var style = TextStyles.Small with { Glyphs = ui.BuffGlyphs };
        // The selected row has a thick edge, which needs room.
        var down = isChoice ? ChoiceDown : 0;
        var numbers = ui.Text(text, style, wraps: isChoice ? width - TextLeft - 2 * Edge : null).At(TextLeft, TextTop + down);
        // While choosing, a tooltip would cover the rows that the player compares.
        if (!isChoice) numbers.Tooltip = SkillWords.Legend;
        // The change can take several lines. The places are above it.
        var high = isChoice ? Math.Max(High, TextTop + numbers.Measure(Canvas.Bounds.Size).Y + Edge) : High;
        var right = training is null || isChoice ? 8 : SignWidth;
        // Three effects need the whole line.
        if (isChoice || TextLeft + new TextLayout(text, style).Size.X > width - 2 * Edge - right - places.Measure(Canvas.Bounds.Size).X) places.At(0, ChoiceTop).FromRight(right);
        else places.FromRight(right).Middle();
        (Width, Height) = (width, high);
        var content = new Panel().With(
            ui.IconImage("skill/" + skill.ID, 62).Middle(),
            ui.Text($"{skill.name}  <size=24>{KindOf(skill, fighter)}",
                TextStyles.Subtitle with { Size = 29 }).At(TextLeft, down),
            numbers,
            places);
        if (training is not null && !isChoice)
        {
            var marker = GrowthSign.Make(ui).Centered();
            marker.TransformOrigin = new(.5f, .5f);
            game.Clock.Start(marker, Breathe(marker));
            content.Widgets.Add(new Panel { Width = SignWidth }.FromRight(-Edge).Middle().With(marker));
        }
        _tile = ui.Tile(content, press, width, high);
        (_tile.Padding, _tile.Id) = (new Thickness(Edge, 3), "Skill " + skill.name);
        Widgets.Add(_tile);
    }

    static string KindOf(SkillCore.Skill skill, Character fighter)
    {
        if (SkillWords.IsCard(skill)) return "<color=quiet>CARD";
        if (!SkillCore.IsUltimate(skill.ID)) return $"<color=yellow>Lv.{skill.level}";
        var from = fighter.Core.settings.UltimateLevel;
        return fighter.level < from ? $"<color=quiet>ULTIMATE from level {from}" : "<color=gold>ULTIMATE";
    }

    public void Choose(bool isChosen) => _ui.Choose(_tile, isChosen);

    static IEnumerator<float> Breathe(Widget marker)
    {
        for (var time = 0f; marker.Desktop is not null || time < 1; time += 1 / 30f)
        {
            marker.Scale = new(1 + .12f * MathF.Sin(time * 6));
            yield return 1 / 30f;
        }
    }
}
