using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Workshop.Older;

/// <summary>Shows a skill with its values from the tables, independent of any fighter. Clicking the same skill again closes it.</summary>
sealed class SkillDetailsPanel : Panel
{
    public const int Wide = 460;

    readonly Ui _ui;
    readonly VerticalStackPanel _rows = new() { Spacing = 22, Width = Wide };
    SkillCore.Skill? _skill;

    public SkillDetailsPanel(Ui ui)
    {
        _ui = ui;
        Widgets.Add(_rows);
    }

    public void OnSkillClick(SkillCore.Skill skill)
    {
        _rows.Widgets.Clear();
        _skill = skill == _skill ? null : skill;
        if (_skill is null) return;
        var places = new PlaceStrip(_ui);
        places.Show(skill);
        // Skills without an attack have none of these numbers.
        var blow = skill.DealsDamage ? $"ACC {skill.accuracy}   DMG {skill.minDamage}-{skill.maxDamage}   CRIT {skill.criticalChance}%" : "CAST";
        _rows.With(
            new HorizontalStackPanel { Spacing = 18 }.With(_ui.IconImage("skill/" + skill.ID, 100), _ui.Text(skill.name, TextStyles.Subtitle, wraps: Wide - 118).Middle()),
            _ui.Text(blow, TextStyles.Body), places,
            _ui.Text(SkillWords.ShowBuffs(skill.description), TextStyles.Body with { Glyphs = _ui.BuffGlyphs }, wraps: Wide));
    }
}
