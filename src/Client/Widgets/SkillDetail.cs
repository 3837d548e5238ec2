/*
 * Opens one of two windows, depending on whether OnUpgrade is set. Without it, a single
 * description is shown with a button to close it. With it, the current skill stands beside the
 * result of Trained, and a button spends the point through the callback. Both go through Describe,
 * which colours improvements only when it is given the level before.
 */
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Widgets;

/// <summary>A window with all details of a fighter's skill. If the skill can be trained, its next level is shown beside it.</summary>
public sealed class SkillDetail(GameHost game, Character fighter, SkillCore.Skill skill)
{
    const int Width = 860, HalfWidth = 720;

    /// <summary>Spends a skill point. Without it, the skill can't be trained here.</summary>
    public Action? OnUpgrade { get; init; }

    public void Open()
    {
        var ui = game.Ui;
        if (OnUpgrade is null)
        {
            game.Screen.Open(ui.Panel(ui.Frames.Window, 40).With(Describe(skill, null, Width).With(Close(ButtonRole.Primary))));
            return;
        }
        // Without a fighter record there are no points, which leaves the button disabled.
        var points = fighter.fighter?.skill_point ?? 0;
        var upgrade = ui.Button("UPGRADE", () =>
        {
            // The window has to close first: CloseTop takes whatever is on top, which could be
            // something that OnUpgrade has just opened.
            game.Screen.CloseTop();
            OnUpgrade();
        }, ButtonRole.Primary, 300, 84);
        upgrade.Enabled = points > 0;
        var price = ui.Text(points > 0 ? "<color=good>Takes 1 skill point" : "<color=bad>Needs a skill point: levels 3 and 5 bring one", TextStyles.Body).Middle();
        game.Screen.Open(ui.Panel(ui.Frames.Window, 40).With(new VerticalStackPanel { Spacing = 26 }.With(
            new HorizontalStackPanel { Spacing = 24 }.With(
                ui.Panel(ui.Frames.Inset, 26).With(Describe(skill, null, HalfWidth)), ui.Panel(ui.Frames.Card, 26).With(Describe(Trained(), skill, HalfWidth))),
            new HorizontalStackPanel { Spacing = 24 }.FromRight().With(price, upgrade, Close()))));
    }

    Button Close(ButtonRole role = ButtonRole.Quiet) => game.Ui.Button("CLOSE", () => game.Screen.CloseTop(), role, 240, 84).Centered();

    /// <summary>The next level of the skill, with the same bonuses from items.</summary>
    SkillCore.Skill Trained()
    {
        // The bonus is the difference between the skill as it is and the plain skill of the same
        // level. With 13 damage now, 10 plain and 12 plain at the next level, the preview shows 12
        // + 3 = 15. Only the four values below carry a bonus over; everything else is that of the
        // plain next level.
        var (bare, next) = (game.Content.GetSkill(skill.ID)!.AtLevel(skill.level), game.Content.GetSkill(skill.ID)!.AtLevel(skill.level + 1));
        next.minDamage += skill.minDamage - bare.minDamage;
        next.maxDamage += skill.maxDamage - bare.maxDamage;
        next.accuracy += skill.accuracy - bare.accuracy;
        next.criticalChance += skill.criticalChance - bare.criticalChance;
        return next;
    }

    /// <param name="shown">The skill at the level to describe.</param>
    /// <param name="before">The previous level. Improvements over it are coloured.</param>
    /// <param name="width">The width of the text.</param>
    VerticalStackPanel Describe(SkillCore.Skill shown, SkillCore.Skill? before, int width)
    {
        var ui = game.Ui;
        var title = new VerticalStackPanel { Spacing = 8 }.Middle().With(ui.Text($"{shown.name}   <size=26>{(before is null ? "" : "<color=good>")}LV. {shown.level}", TextStyles.Title));
        // The legend for gear is added only if the sums contain a "(+" that it can explain.
        if (SkillWords.Sums(shown, fighter, before) is { Length: > 0 } sums) title.Widgets.Add(ui.Text(sums + (sums.Contains("(+", StringComparison.Ordinal) ? "     <size=24><color=good>(+): gear" : ""), TextStyles.Body));
        var places = new PlaceStrip(ui);
        places.Show(shown);
        // If training changes the wording, the whole description turns green, not just the words
        // that differ. Upper and lower case don't count as a change.
        var isNew = before is not null && !shown.description.Equals(before.description, StringComparison.OrdinalIgnoreCase);
        var words = ui.Text((isNew ? "<color=good>" : "") + SkillWords.Describe(shown, fighter), TextStyles.Body with { Glyphs = ui.BuffGlyphs }, wraps: width);
        words.ExplainLink = link => BuffKind.Find(link) is { } kind ? SkillWords.Explain(kind, fighter) : "";
        var rows = new VerticalStackPanel { Spacing = 18 }.With(new HorizontalStackPanel { Spacing = 24 }.With(ui.IconImage("skill/" + shown.ID, 130), title), places, words);

        // The artifact is mentioned only if its effect changes this skill; one that is merely worn
        // for it adds no line.
        var artifact = fighter.fighter?.GetArtifactAtSkill(shown.ID, game.Content) is { } worn && worn.effect?.Changes(shown) == true ? worn : null;
        if (artifact is not null) rows.Widgets.Add(ui.Text($"<color=good>{artifact.name}:</color> {ItemWindow.NameSkill(artifact.description, shown)}", TextStyles.Body, wraps: width));

        var limits = new List<string>();
        var used = fighter.skillUseCount.GetValueOrDefault(shown.ID);
        // A limit of -1 means none. With a limit of 3 and one use, the text says "2 of 3 left".
        if (shown.limit != -1) limits.Add(used == 0 ? $"Limit : {shown.limit} in each wave" : $"Limit : {shown.limit - used} of {shown.limit} left in this wave");
        if (shown.magnitue4 > 0) limits.Add($"SP use : {shown.magnitue4 / FighterWords.SpiritStep}");
        if (limits.Count > 0)
        {
            var text = ui.Text($"<color=bad>{string.Join("<space=50>", limits)}", TextStyles.Body);
            text.Tooltip = SkillWords.Legend;
            rows.Widgets.Add(text);
        }
        if (shown is { hitCount: > 1, DealsDamage: true })
            rows.Widgets.Add(ui.Text($"<color=white>{shown.hitCount} HITS</color> together deal this damage{(shown.IsArea ? " to each enemy" : "")}.", TextStyles.Small, wraps: width));
        // The buffs of the skill and of its artifact are merged before Distinct, so one that both
        // bring is explained once. Kinds without a full text are left out.
        foreach (var type in SkillWords.EffectsOf(shown).Select(static kind => kind.Type).Concat(artifact?.effect?.Buffs ?? []).Distinct())
            if (BuffKind.Of(type) is { FullText.Length: > 0 } kind)
                rows.Widgets.Add(ui.Text(SkillWords.ExplainSign(kind, fighter), TextStyles.Small with { Glyphs = ui.BuffGlyphs }, wraps: width));
        return rows;
    }
}
