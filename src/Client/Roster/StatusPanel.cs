/*
 * Fills a panel with a fighter's stats, body parts, traits and skills, from top to bottom. Show
 * computes the battle-ready character once and hands it to the helpers, which each build one row
 * or grid from it, while the body parts come from the fighter's record. Nothing is kept between
 * calls, so Show has to be called again when the fighter or the team has changed. MainStats
 * depends on no panel and can be used by other screens.
 */
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

/// <summary>The stats, body parts and skills of a fighter.</summary>
/// <param name="openSkill">Opens the details of a skill.</param>
/// <param name="openMixer">Opens the skill set for automatic play.</param>
sealed class StatusPanel(GameHost game, int width, Action<Character, SkillCore.Skill> openSkill, Action openMixer) : Panel
{
    const int Gap = 12, RowGap = 6, HeadHigh = 54, TeamWide = 500, StatsHigh = 76, TraitsHigh = 54;

    /// <summary>
    /// Can be called repeatedly. It returns the panel itself, so that a caller can create and fill
    /// it in one expression.
    /// </summary>
    public StatusPanel Show(Fighter fighter)
    {
        var ui = game.Ui;
        var ready = ReadyFighter.Of(game, fighter);
        var rows = new VerticalStackPanel { Spacing = RowGap }.With(MainStats(ui, ready, width, StatsHigh), OtherStats(ready), BodyParts(BodyPart.Of(fighter, game.Content)));
        // Two signs fill the row: at a width of 812 each gets 400. Without traits the row is left
        // out, so it takes no space.
        if (ready.traits.Count > 0) rows.Widgets.Add(new HorizontalStackPanel { Spacing = Gap, Height = TraitsHigh }.With([.. ready.traits.Select(trait => TraitSign.Make(ui, trait, (width - Gap) / 2).Middle())]));

        // Without a skill point the trainings aren't computed. With points that no training could
        // use to any effect, the list is empty too, and the heading then doesn't ask the player to
        // spend them.
        var choices = fighter.skill_point > 0 ? SkillTraining.Of(game, fighter, ready).FindAll(static choice => choice.Helps) : [];
        var points = choices.Count > 0 ? $"<color=good>{Phrases.Count(fighter.skill_point, "SKILL POINT", "SKILL POINTS")} TO SPEND" : "";
        var mixer = ui.Button("SKILL SET", openMixer, ButtonRole.Quiet, 200, HeadHigh).FromRight();
        mixer.Tooltip = "How this fighter acts on AUTO.";
        // The offset of 224 is the 200 of the button plus a space of 24.
        var team = ui.Text(DescribeTeam(fighter, ready), TextStyles.Small, TextAlign.Right, TeamWide).FromRight(224).Middle();
        team.Tooltip = FighterWords.ElementBonus;
        rows.Widgets.Add(new Panel { Height = HeadHigh }.With(ui.Text($"SKILLS   <size=26>{points}", TextStyles.Subtitle).Middle(),
            team, mixer));

        var list = new VerticalStackPanel { Spacing = 4 };
        // Keeps the order of the fighter's own skills. A skill that the ready character lacks
        // becomes null here.
        var skills = (fighter.skills ?? []).Select(own => ready.skillList.Find(skill => skill.ID == own.skill_code));
        // OfType drops the nulls, both from skills that weren't found and from a missing ultimate
        // skill.
        foreach (var skill in skills.Concat(ready.cardSkillList).Append(ready.ultimateSkill).OfType<SkillCore.Skill>())
            list.Widgets.Add(new SkillRow(game, ready, skill, width, () => openSkill(ready, skill), choices.Find(choice => choice.Skill == skill)));
        rows.Widgets.Add(list);
        // Without this, a second call would lay the new rows over the old ones.
        Widgets.Clear();
        return this.With(rows);
    }

    /// <summary>What the team's element bonuses add to the stats. Those for which a line has no room are left out.</summary>
    string DescribeTeam(Fighter fighter, Character inTeam)
    {
        // The same fighter with an empty team. The difference between the two characters is what
        // the team adds.
        var alone = ReadyFighter.Of(game, fighter, []);
        var bonuses = MasterElementData.GetElementBonusDescription(inTeam.teamElements);
        if (bonuses.Count == 0) return "Hover over a stat to see what it does.";
        var told = "";
        foreach (var stat in FighterStat.All)
        {
            var gain = stat.Ready(inTeam) - stat.Ready(alone);
            if (gain == 0) continue;
            var next = $"{stat.ShortName} <color=good>+{gain:0}{(stat.IsShare ? "%" : "")}</color>";
            var longer = told.Length == 0 ? next : $"{told}, {next}";
            // A stat that would make the line too wide is skipped, but the loop goes on, so a
            // shorter one further down can still fit.
            if (new TextLayout(longer, TextStyles.Small).Size.X <= TeamWide) told = longer;
        }
        return $"Your team has {string.Join(" and ", bonuses.Select(static bonus => bonus.bonusName))}</color>:\n{told}";
    }

    /// <summary>The three main stats, side by side.</summary>
    public static HorizontalStackPanel MainStats(Ui ui, Character ready, int width, int high = 106)
    {
        var row = new HorizontalStackPanel { Spacing = Gap };
        foreach (var stat in FighterStat.All.Take(FighterStat.Main))
        {
            var texts = new VerticalStackPanel().Middle()
                .With(ui.Text(stat.Name.ToUpperInvariant(), TextStyles.Small), ui.Text(stat.Describe(ready), TextStyles.Number with { Size = high * 2 / 5 }));
            // The divisor and the two gaps assume three tiles, so they have to change together
            // with FighterStat.Main.
            var tile = ui.Panel(ui.Frames.Inset, 0).Sized((width - 2 * Gap) / 3, high)
                .With(new HorizontalStackPanel { Spacing = 16 }.At(12, 0).Middle().With(ui.IconImage(stat.Icon, high * 2 / 3).Middle(), texts));
            tile.Tooltip = stat.Text;
            row.Widgets.Add(tile);
        }
        return row;
    }

    Grid OtherStats(Character ready)
    {
        const int columns = 4;
        var ui = game.Ui;
        var grid = new Grid { ColumnSpacing = Gap, RowSpacing = 6 };
        // The index counts from 0 after the main stats are skipped, so the grid fills from its top
        // left: index 5 goes to column 1 of row 1.
        foreach (var (index, stat) in FighterStat.All.Skip(FighterStat.Main).Index())
        {
            var entry = new HorizontalStackPanel { Spacing = 10, Width = (width - (columns - 1) * Gap) / columns, Tooltip = $"{stat.Name}: {stat.Text}" }
                .With(ui.IconImage(stat.Icon, 40).Middle(),
                    ui.Text($"<size=24><color=quiet>{stat.ShortName}</color></size> {stat.Describe(ready)}", TextStyles.Body with { Face = FontFace.Title }).Middle());
            Grid.SetColumn(entry, index % columns);
            Grid.SetRow(entry, index / columns);
            grid.Widgets.Add(entry);
        }
        return grid;
    }

    /// <summary>The fighter's body parts with their elements. A missing part shows its number.</summary>
    HorizontalStackPanel BodyParts(BodyPart[] parts)
    {
        const int high = 64, edge = 10, space = 8, iconWide = 48;
        var ui = game.Ui;
        var row = new HorizontalStackPanel { Spacing = Gap };
        // Four tiles with three gaps fill the width. At 1236 each is 300 wide, which leaves 224
        // for the name beside the icon.
        var (wide, style) = ((width - 3 * Gap) / 4, TextStyles.Small);
        var room = wide - 2 * edge - iconWide - space;
        foreach (var part in parts)
        {
            var icon = new Panel().Sized(iconWide, 40).Middle().With(ui.IconImage(part.Icon, 38));
            // An Id of 0 marks a missing part, which gets no element sign.
            if (part.Id != 0) icon.Widgets.Add(ui.IconImage("element/" + part.Element, 22).FromRight().FromBottom());
            // A long name has two lines.
            var isLong = new TextLayout(part.Name, style).Size.X > room;
            // A missing part names who can have it on a second line of its own.
            var name = part.Id == 0 ? $"<size=24>{part.Name}\n{part.Wearers} only" : part.Name;
            var words = isLong ? ui.Text(name, style with { Size = 24 }, wraps: room) : ui.Text(name, style);
            var about = part.Move is null ? BodyPart.Origin : $"Brings <color=yellow>{part.Move.name}</color>. {BodyPart.Origin}";
            var tile = ui.Tile(new HorizontalStackPanel { Spacing = space }.Middle().With(icon, words.Middle()),
                () => new ItemWindow(game, part.Icon, part.Name, about) { Kind = part.Stats }.Open(), wide, high);
            (tile.Padding, tile.Enabled, tile.Tooltip) = (new Thickness(edge, 0), part.Id != 0, part.About);
            if (part.Id == 0) icon.Opacity = .35f;
            row.Widgets.Add(tile);
        }
        return row;
    }
}
