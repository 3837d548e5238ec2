using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>From which places of its team each of a fighter's skills works, and which places of the other team it hits, or of its own team it helps. The colours and sides are those of a <see cref="PlaceStrip"/>.</summary>
public sealed class PositionCounts : HorizontalStackPanel
{
    const int Wide = 42, High = 26, Gap = 4;

    static readonly TextStyle Number = new(FontFace.Title, 21, Palette.Ink);

    readonly GameHost _game;
    readonly Panel _signs = new Panel { Width = High }.FromBottom();
    readonly Panel[] _own, _other;

    public PositionCounts(GameHost game)
    {
        (_game, Spacing) = (game, 20);
        Widgets.Add(_signs);
        (_own, _other) = (AddRow("SKILLS WORK FROM", backFirst: true), AddRow("AND REACH", backFirst: false));
    }

    /// <param name="only">The ids of the skills to show. All are shown if it is empty.</param>
    public void RenderSkillPosition(Fighter? fighter, params IReadOnlyCollection<string> only)
    {
        var skills = (fighter?.skills ?? []).ConvertAll(skill =>
        {
            var isShown = only.Count == 0 || only.Contains(skill.skill_code);
            return isShown ? _game.Content.GetSkill(skill.skill_code)?.AtLevel(skill.skill_level) : null;
        });
        _signs.Widgets.Clear();
        _signs.Height = skills.Count * (High + Gap);
        foreach (var (row, skill) in skills.Index())
            if (skill is not null) _signs.Widgets.Add(_game.Ui.IconImage("skill/" + skill.ID, High).At(0, row * (High + Gap)));
        for (var place = 0; place < Team.Size; place++)
        {
            // The front of the own team is on the right.
            var mate = Team.Size - 1 - place;
            Show(_own[place], skills.ConvertAll(skill => skill?.IsPositionCanUseSkill(place) == true ? (Palette.Gold, place) : default),
                (Palette.Gold, $"work from place {place + 1} of your team"));
            Show(_other[place], skills.ConvertAll(skill => skill?.useOnSide switch
            {
                SkillCore.SideName.Enemy when skill.IsSkillTargetable(place) > 0 => (Palette.Pink, place),
                SkillCore.SideName.Ally or SkillCore.SideName.AllyNotSelf when skill.IsSkillTargetable(mate) > 0 => (Palette.Green, mate),
                _ => default,
            }), (Palette.Pink, $"hit place {place + 1} of the other team"), (Palette.Green, $"help place {mate + 1} of your team"));
        }
    }

    /// <summary>Shows a bar for each skill, in their order, with the number of the place that it is about.</summary>
    void Show(Panel cell, List<(Color Color, int Place)> bars, params (Color Color, string What)[] kinds)
    {
        cell.Widgets.Clear();
        (cell.Height, cell.Tooltip) = (bars.Count * (High + Gap), string.Join('\n', kinds.Select(kind => $"{bars.Count(bar => bar.Color == kind.Color)} of {bars.Count} skills {kind.What}")));
        foreach (var (row, (color, place)) in bars.Index())
        {
            var bar = new Panel { Background = color == default ? _game.Ui.Frames.Groove : _game.Ui.Frames.Bar(color) }.Sized(Wide, High).At(0, row * (High + Gap));
            if (color != default) bar.Widgets.Add(_game.Ui.Text($"{place + 1}", Number).Centered().Middle());
            cell.Widgets.Add(bar);
        }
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
