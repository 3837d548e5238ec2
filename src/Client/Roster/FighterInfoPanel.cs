using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

/// <summary>The details of a fighter, beside a list: who it is, from which places its skills work, and buttons for what can be done with it.</summary>
/// <param name="steps">The actions, each with a button.</param>
sealed class FighterInfoPanel(GameHost game, int width, Action close, params FighterInfoPanel.Step[] steps) : Panel
{
    public sealed record Step(string Name, Action<Fighter> Do, ButtonRole Role = ButtonRole.Normal);

    /// <summary>Opens the details of a skill. Without it, clicks on skills choose of which of them the places are shown.</summary>
    public Action<SkillCore.Skill>? OnSkill { get; init; }

    /// <summary>The ids of the skills whose places are shown. All are if it is empty.</summary>
    readonly List<string> _selected = [];

    /// <param name="hasSteps">Whether the buttons are shown.</param>
    public void Show(Fighter fighter, bool hasSteps = true)
    {
        _selected.Clear();
        var ui = game.Ui;
        var who = new VerticalStackPanel { Spacing = 2 }.Middle().With(
            ui.Text($"{FighterWords.NameOf(fighter)} <size=26>#{fighter.fighter_id}", TextStyles.Title with { Size = 38 }),
            ui.Text(Rarities.Describe(fighter), TextStyles.Small),
            ui.Text($"{fighter.class_name}   <color=yellow>LV.{fighter.level}</color><size=24>/{fighter.max_level}", TextStyles.Body));
        var kind = fighter.generation_id switch { < 1 => "Mercenary", 1 => "Genesis[1]   Type : NFT", var later => $"Generation {later}   Type : NFT" };
        // Mercenaries train any number.
        var coaching = fighter.max_coaching_count is > 0 and var most ? $"   Coaching <color=yellow>{fighter.coaching_count}</color>/{most}" : "";

        var counts = new PositionCounts(game);
        counts.RenderSkillPosition(fighter);
        var skills = new VerticalStackPanel { Spacing = 6 };
        foreach (var skill in (fighter.skills ?? []).Select(one => game.Content.GetSkill(one.skill_code)).OfType<SkillCore.Skill>())
            skills.Widgets.Add(Skill(skill, () => counts.RenderSkillPosition(fighter, _selected)));

        const int gap = 14;
        var buttons = new HorizontalStackPanel { Spacing = gap, Visible = hasSteps }.FromBottom();
        foreach (var step in steps) buttons.Widgets.Add(ui.Button(step.Name, () => step.Do(fighter), step.Role, (width + gap) / steps.Length - gap, 76));
        Widgets.Clear();
        this.With(
            new VerticalStackPanel { Spacing = 14 }.With(
                new HorizontalStackPanel { Spacing = 18 }.With(ui.Panel(ui.Frames.Inset, 6).With(new FaceView(game, FighterLooks.Of(fighter), 108)), who),
                ui.Text(kind + coaching, TextStyles.Small), Stats(fighter), skills, counts),
            ui.IconButton("ui/close", "Close details", close, width: 56).At(0, 0).FromRight(),
            buttons);
    }

    Grid Stats(Fighter fighter)
    {
        var grid = new Grid { ColumnSpacing = 12 };
        foreach (var (index, (_, icon, own, gained)) in FighterWords.NumbersOf(fighter, ReadyFighter.Of(game, fighter)).Index())
        {
            var stat = new HorizontalStackPanel { Spacing = 6, Width = (width - 3 * 12) / 4 }.With(
                game.Ui.IconImage(icon, 38).Middle(),
                game.Ui.Text(gained > 0 ? $"{own} <size=24><color=good>+{gained}" : $"{own}", TextStyles.Number with { Size = 27 }).Middle());
            Grid.SetColumn(stat, index);
            grid.Widgets.Add(stat);
        }
        return grid;
    }

    /// <summary>The tile of a skill. Without <see cref="OnSkill"/> it is a switch.</summary>
    Button Skill(SkillCore.Skill skill, Action changed)
    {
        var ui = game.Ui;
        Button tile = null!;
        tile = ui.Tile(new Panel().With(
            new HorizontalStackPanel { Spacing = 14 }.Middle().With(ui.IconImage("skill/" + skill.ID, 52), ui.Text(skill.name, TextStyles.Body).Middle()), ui.Text(SkillWords.Spirit(skill), TextStyles.Small).FromRight(10).Middle()),
            OnSkill is null ? ToggleValueChange : () => OnSkill(skill), width, 66);
        tile.Padding = new Thickness(6);
        return tile;

        void ToggleValueChange()
        {
            if (!_selected.Remove(skill.ID)) _selected.Add(skill.ID);
            ui.Choose(tile, _selected.Contains(skill.ID));
            changed();
        }
    }
}
