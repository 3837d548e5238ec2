using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>How many of a fighter's skills work from each place of its team, and how many reach each place of the other.</summary>
public sealed class PositionCounts : HorizontalStackPanel
{
    const int Cell = 50;

    readonly GameHost _game;
    readonly (Panel Cell, TextView Number)[] _own, _other;

    public PositionCounts(GameHost game)
    {
        (_game, Spacing) = (game, 34);
        (_own, _other) = (AddRow("SKILLS WORK FROM", backFirst: true), AddRow("AND REACH", backFirst: false));
    }

    /// <param name="fighter">Whose skills are counted.</param>
    /// <param name="only">The ids of those that count; all do when there are none.</param>
    public void RenderSkillPosition(Fighter? fighter, params IReadOnlyCollection<string> only)
    {
        var skills = (fighter?.skills ?? []).Where(skill => only.Count == 0 || only.Contains(skill.skill_code))
            .Select(skill => _game.Content.GetSkill(skill.skill_code)).OfType<SkillCore.Skill>().ToList();
        for (var place = 0; place < Team.Size; place++)
        {
            Show(_own[place], skills.Count(skill => skill.IsPositionCanUseSkill(place)), Palette.Gold);
            Show(_other[place], skills.Count(skill => skill.IsSkillTargetable(place) > 0), Palette.Pink);
        }
    }

    void Show((Panel Cell, TextView Number) cell, int count, Color color)
    {
        cell.Cell.Background = count > 0 ? _game.Ui.Frames.Bar(color) : _game.Ui.Frames.Groove;
        cell.Number.Text = count > 0 ? count.ToString() : "";
    }

    // Both teams stand as in battle: the front lines face each other in the middle.
    (Panel, TextView)[] AddRow(string title, bool backFirst)
    {
        var cells = new (Panel, TextView)[Team.Size];
        var row = new HorizontalStackPanel { Spacing = 6 };
        for (var i = 0; i < Team.Size; i++)
        {
            var number = _game.Ui.Text("", TextStyles.Number with { Size = 28 }).Centered().Middle();
            var cell = new Panel().Sized(Cell, Cell).With(number);
            row.Widgets.Add(cell);
            cells[backFirst ? Team.Size - 1 - i : i] = (cell, number);
        }
        Widgets.Add(new VerticalStackPanel { Spacing = 6 }.With(_game.Ui.Text(title, TextStyles.Small), row));
        return cells;
    }
}
