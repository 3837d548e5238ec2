/*
 * Collects what a new test fighter needs and hands it to the caller. The part picker reports
 * changes of class and part, and these clear or redraw the figure in the middle. AddFighter checks
 * the input, combines it with the picker's recruit and closes the window only if the create
 * callback succeeds. Open can be called repeatedly: the picker, number fields and skill names are
 * made once and keep their contents.
 */
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Myra.Graphics2D;
using static Dorvane.Art.Figures.CharacterCore;

namespace Dorvane.Client.Workshop.Sandbox;

/// <summary>The window for creating a test fighter from a class, its parts, four stats and up to four skills.</summary>
sealed class FighterForm
{
    const int Side = 520, FigureHigh = 520, RowHigh = 60, Gap = 36, MostDigits = 6;

    static readonly string[] Stats = ["HP", "SP", "Speed", "Power"];

    readonly GameHost _game;
    /// <summary>
    /// The caller's own array, not a copy. ChooseSkill writes into it, which is how the choice
    /// reaches the next form. An empty id stands for no skill.
    /// </summary>
    readonly string[] _skills;
    readonly Func<Character.CharacterData, bool> _create;
    readonly PartPicker _parts;
    readonly Panel _figure;
    readonly TextField[] _stats;
    readonly TextView[] _skillNames;

    /// <param name="skills">The ids of the chosen skills, which are kept for the next fighter.</param>
    /// <param name="create">Saves the new fighter. Returns false if that fails.</param>
    public FighterForm(GameHost game, string[] skills, Func<Character.CharacterData, bool> create)
    {
        (_game, _skills, _create) = (game, skills, create);
        var ui = game.Ui;
        _parts = new(game, Side);
        _figure = ui.Panel(ui.Frames.Inset, 0).Sized(FigureHigh - 60, FigureHigh);
        // Six digits at most, so the largest number, 999999, fits an int.
        _stats = [.. Stats.Select(name => ui.Field("", 150, char.IsAsciiDigit, MostDigits))];
        _skillNames = [.. skills.Select(id => ui.Text(NameOf(id), TextStyles.Small with { Color = Palette.Paper }).Middle())];
        // Parts of the previous class would no longer match, so the figure goes until a part is
        // chosen.
        _parts.ClassChanged += _figure.Widgets.Clear;
        _parts.PartChosen += ShowFigure;
    }

    public void Open()
    {
        var ui = _game.Ui;
        var numbers = new VerticalStackPanel { Spacing = 8, Width = Side };
        foreach (var (name, field) in Stats.Zip(_stats))
        {
            field.Id = name;
            numbers.Widgets.Add(new Panel { Width = Side }.With(ui.Text(name, TextStyles.Body).Middle(), field.FromRight()));
        }
        numbers.Widgets.Add(ui.Text("Skills", TextStyles.Body));
        foreach (var (index, name) in _skillNames.Index())
        {
            var row = ui.Tile(name, () => ChooseSkill(index), Side, RowHigh);
            (row.Id, row.Padding) = ($"Skill {index + 1}", new Thickness(20, 6));
            numbers.Widgets.Add(row);
        }
        // Two columns of 520, the figure's 460 and two gaps of 36 make 1572.
        _game.Screen.Open(ui.Window("NEW FIGHTER", 2 * Side + _figure.Width!.Value + 2 * Gap,
            new HorizontalStackPanel { Spacing = Gap }.With(_parts, _figure, numbers),
            ui.Button("CREATE", AddFighter, ButtonRole.Primary, 360, 92).Centered()), closesOutside: false);
    }

    void ShowFigure()
    {
        // Without a look there is nothing to draw, and the panel is left as it is.
        if (_parts.Look is not { } look) return;
        _figure.Widgets.Clear();
        _figure.Widgets.Add(new FighterView(_game, look, FigureHigh - 40).Centered().FromBottom(10));
    }

    void AddFighter()
    {
        // An empty field becomes -1, which fails each of the checks below. 120, 80, 0 and an empty
        // field give 120, 80, 0, -1 and are refused because of the last one.
        var numbers = _stats.Select(static field => int.TryParse(field.Text, out var number) ? number : -1).ToArray();
        // HP and SP must be above zero, while speed and power may be zero.
        if (_parts.Look is null || numbers is not [> 0, > 0, >= 0, >= 0])
        {
            _game.Popups.ShowWarnError("A fighter needs all its parts, some HP and SP, speed and power.");
            return;
        }
        var fighter = _parts.Recruit with
        {
            ID = $"{_parts.Class}{Random.Shared.Next(999)}",
            fighterName = $"{_parts.Class}{Random.Shared.Next(999)}",
            HP = numbers[0],
            SP = numbers[1],
            maxSP = numbers[1],
            Speed = numbers[2],
            Power = numbers[3],
            skillList = [.. _skills.Where(static id => id.Length > 0)],
        };
        // If saving fails, the window stays open with all its input.
        if (_create(fighter)) _game.Screen.CloseTop();
    }

    void ChooseSkill(int index)
    {
        var ui = _game.Ui;
        var grid = new CellGrid<SkillCore.Skill, PickCell>(_game, 900 + Scroller.BarRoom, 9 * (RowHigh + CellGrid.Gap), () => new(ui, 900, RowHigh),
            (cell, skill) => cell.Show(ui.IconImage("skill/" + skill.ID, 44), NameOf(skill.ID), () => Choose(skill)), empty: $"There are no skills for {_parts.Class}.");
        // Filtered when the list opens, by the class chosen at that moment.
        grid.Show([.. _game.Content.Skills.Where(skill => skill.characterType == _parts.Class)]);
        _game.Screen.Open(ui.Window($"SKILL {index + 1}", grid.Width!.Value, grid));

        void Choose(SkillCore.Skill skill)
        {
            // Closes the skill list, which lies on top, and leaves the form below it open.
            _game.Screen.CloseTop();
            _skills[index] = skill.ID;
            _skillNames[index].Text = NameOf(skill.ID);
        }
    }

    /// <summary>
    /// An id without a skill, such as that of an unused slot, reads as "none".
    /// </summary>
    string NameOf(string id) => _game.Content.GetSkill(id) is { } skill ? $"{skill.ID}:{skill.name}" : "<color=quiet>none";
}
