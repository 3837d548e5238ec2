using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>How many of a fighter's skills work from each place of its team, and how many hit each place of the other team, or help one of its own. The colours and sides are those of a <see cref="PlaceStrip"/>.</summary>
public sealed class PositionCounts : HorizontalStackPanel
{
    const int Wide = 46, High = 18, Gap = 4;

    readonly GameHost _game;
    readonly Panel[] _own, _other;

    public PositionCounts(GameHost game)
    {
        (_game, Spacing) = (game, 34);
        (_own, _other) = (AddRow("SKILLS WORK FROM", backFirst: true), AddRow("AND REACH", backFirst: false));
    }

    /// <param name="only">The ids of the skills to count. All are counted if it is empty.</param>
    public void RenderSkillPosition(Fighter? fighter, params IReadOnlyCollection<string> only)
    {
        var skills = (fighter?.skills ?? []).Where(skill => only.Count == 0 || only.Contains(skill.skill_code))
            .Select(skill => _game.Content.GetSkill(skill.skill_code)?.AtLevel(skill.skill_level)).OfType<SkillCore.Skill>().ToList();
        var most = fighter?.skills?.Count ?? 0;
        for (var place = 0; place < Team.Size; place++)
        {
            // The front of the own team is on the right.
            var mate = Team.Size - 1 - place;
            Show(_own[place], most, (skills.Count(skill => skill.IsPositionCanUseSkill(place)), Palette.Gold, $"work from place {place + 1} of your team"));
            Show(_other[place], most,
                (skills.Count(skill => skill.useOnSide == SkillCore.SideName.Enemy && skill.IsSkillTargetable(place) > 0), Palette.Pink, $"hit place {place + 1} of the other team"),
                (skills.Count(skill => skill.useOnSide is SkillCore.SideName.Ally or SkillCore.SideName.AllyNotSelf && skill.IsSkillTargetable(mate) > 0), Palette.Green, $"help place {mate + 1} of your team"));
        }
    }

    /// <summary>Shows the counts as a stack of bars, because a number could be mistaken for that of a place.</summary>
    void Show(Panel cell, int most, params (int Count, Color Color, string What)[] kinds)
    {
        cell.Widgets.Clear();
        (cell.Height, cell.Tooltip) = (most * (High + Gap), string.Join('\n', kinds.Select(kind => $"{kind.Count} of {most} skills {kind.What}")));
        var bars = kinds.SelectMany(kind => Enumerable.Repeat(_game.Ui.Frames.Bar(kind.Color), kind.Count)).ToList();
        for (var i = 0; i < most; i++)
            cell.Widgets.Add(new Panel { Background = bars.ElementAtOrDefault(i) ?? _game.Ui.Frames.Groove }.Sized(Wide, High).FromBottom(i * (High + Gap)));
    }

    // Both teams stand as in battle: the front lines face each other in the middle.
    Panel[] AddRow(string title, bool backFirst)
    {
        var cells = new Panel[Team.Size];
        var row = new HorizontalStackPanel { Spacing = 6 };
        for (var i = 0; i < Team.Size; i++)
        {
            var cell = new Panel { Width = Wide };
            row.Widgets.Add(cell);
            cells[backFirst ? Team.Size - 1 - i : i] = cell;
        }
        Widgets.Add(new VerticalStackPanel { Spacing = 6 }.With(_game.Ui.Text(title, TextStyles.Small), row));
        return cells;
    }
}
