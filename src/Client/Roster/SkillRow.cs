using Dorvane.Rules.Battle;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

/// <summary>A skill or card of a fighter in a list: what it is, how well it is trained, and whether a skill point could go there.</summary>
sealed class SkillRow : Panel
{
    public const int High = 84;

    const int TextLeft = 80, TextTop = 34, Edge = 14;

    readonly Ui _ui;
    readonly Button _tile;
    readonly bool _takesPoint;

    /// <param name="game">The running game.</param>
    /// <param name="fighter">Whose skill it is.</param>
    /// <param name="skill">The fighter's own copy.</param>
    /// <param name="width">Of the row.</param>
    /// <param name="press">Tells more about the skill.</param>
    /// <param name="gain">What training would change, in place of the skill's numbers and places.</param>
    public SkillRow(GameHost game, Character fighter, SkillCore.Skill skill, int width, Action press, string gain = "")
    {
        var ui = _ui = game.Ui;
        var places = new PlaceStrip(ui).FromRight(84).Middle();
        places.Show(skill);
        places.Visible = gain.Length == 0;
        places.Tooltip = "Yellow: where the fighter has to stand. Pink: whom it hits. Green: whom it helps.";
        var numbers = ui.Text(gain.Length > 0 ? gain : SkillDetail.Numbers(skill, fighter) + SkillDetail.Price(skill), TextStyles.Small with { Glyphs = ui.BuffGlyphs },
            wraps: gain.Length > 0 ? width - TextLeft - 90 : null).At(TextLeft, TextTop);
        numbers.Tooltip = SkillDetail.Legend;
        // What changes can take more than a line to tell.
        var high = gain.Length > 0 ? Math.Max(High, TextTop + numbers.Measure(Canvas.Bounds.Size).Y + Edge) : High;
        (Width, Height) = (width, high);
        var content = new Panel().With(
            ui.IconImage("skill/" + skill.ID, 62).Middle(),
            ui.Text($"{skill.name}  <size=24>{(SkillDetail.IsCard(skill) ? "<color=quiet>CARD" : $"<color=yellow>Lv.{skill.level}")}",
                TextStyles.Subtitle with { Size = 29 }).At(TextLeft, 0),
            numbers,
            places);
        _takesPoint = fighter.fighter?.skill_point >= 1 && SkillDetail.IsTrainable(skill);
        if (_takesPoint)
        {
            // It grows and shrinks, so that it is noticed.
            var marker = GrowthSign.Make(ui).FromRight(12).Middle();
            marker.TransformOrigin = new(.5f, .5f);
            game.Clock.Start(marker, Breathe(marker));
            content.Widgets.Add(marker);
        }
        _tile = ui.Tile(content, press, width, high);
        (_tile.Padding, _tile.Id) = (new Thickness(Edge, 8), "Skill " + skill.name);
        Widgets.Add(_tile);
    }

    /// <summary>Stands out when a skill point can go there.</summary>
    public void Call()
    {
        if (_takesPoint) _ui.Choose(_tile, true);
    }

    static IEnumerator<float> Breathe(Widget marker)
    {
        for (var time = 0f; marker.Desktop is not null || time < 1; time += 1 / 30f)
        {
            marker.Scale = new(1 + .12f * MathF.Sin(time * 6));
            yield return 1 / 30f;
        }
    }
}
