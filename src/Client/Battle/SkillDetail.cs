/*
 * Builds the window about one skill of one fighter, and the texts in it. Open stacks rows of
 * pictures and words and hands the finished panel to the screen, so the numbers are those of the
 * moment it was opened. Numbers and Describe both take their damage range from Damage, which keeps
 * the two in agreement. The static methods work from the skill and fighter they are given and need
 * no window.
 */
using System.Text.RegularExpressions;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>Everything about one skill of a fighter, in a window.</summary>
public sealed partial class SkillDetail(GameHost game, Character fighter, SkillCore.Skill skill)
{
    const int Width = 860;

    /// <summary>
    /// Group 1 is the word without brackets, which Describe tries as a buff type. A word that is no
    /// type, or whose kind has no picture, stays as it was, brackets included.
    /// </summary>
    [GeneratedRegex(@"\[(\w+)\]")]
    private static partial Regex BuffWords { get; }

    /// <summary>
    /// The lookahead keeps the words behind the range: in "10-14 AOE DMG" only "10-14" is replaced.
    /// </summary>
    [GeneratedRegex(@"\d+-\d+(?= (AOE )?DMG)")]
    private static partial Regex DamageWords { get; }

    /// <summary>"[Bled]" becomes the picture of the buff and its name, a link to what it means, and the damage that of this fighter.</summary>
    public static string Describe(SkillCore.Skill skill, Character fighter) => BuffWords.Replace(DamageWords.Replace(skill.description, Damage(skill, fighter)), match =>
        Enum.TryParse<Buff.BuffType>(match.Groups[1].Value, out var type) && BuffKind.Of(type).Glyph is { } glyph
            ? $"<link={type}><sprite={glyph}><color=yellow>{FighterBody.Words(match.Groups[1].Value)}</color></link>" : match.Value);

    /// <summary>Damage, accuracy and chance of a critical hit; a cast has none. What an item has raised stands out.</summary>
    public static string Numbers(SkillCore.Skill skill, Character fighter)
    {
        // An ultimate grows in its own way, and no item reaches it.
        var bare = skill.skillType == SkillCore.SkillType.Ultimate ? skill : SkillCore.GetSkill(skill.ID)?.AtLevel(skill.level) ?? skill;
        // A negative maximum means there is no blow to put in numbers, so the side it is used on
        // decides the words.
        if (bare.maxDamage < 0)
            return skill.useOnSide switch
            {
                SkillCore.SideName.Enemy => "Weakens enemies",
                SkillCore.SideName.Self => "For this fighter",
                _ => "For the team",
            };
        // The sums notice a rise at either end: 10-16 against a bare 10-14 is 26 over 24, so it is
        // marked. Buffs change the range shown, but not its colour.
        return $"DMG {Mark(Damage(skill, fighter), skill.minDamage + skill.maxDamage > bare.minDamage + bare.maxDamage)}   ACC {Mark(skill.accuracy, skill.accuracy > bare.accuracy)}"
            + (skill.criticalChance == 0 ? "" : $"   CRI {Mark(skill.criticalChance + "%", skill.criticalChance > bare.criticalChance)}");

        static string Mark(object value, bool isRaised) => $"<color={(isRaised ? "good" : "white")}>{value}</color>";
    }

    /// <summary>How much of a limited skill is spent.</summary>
    public static string Uses(SkillCore.Skill skill, Character fighter) =>
        skill.limit == -1 ? "" : $"   <color=bad>Limit : {fighter.skillUseCount.GetValueOrDefault(skill.ID)}/{skill.limit}</color>";

    /// <summary>What a blow of this fighter deals now, before the target has its say.</summary>
    public static string Damage(SkillCore.Skill skill, Character fighter)
    {
        // The first match wins and factors don't multiply: with AttackUp and AttackDown together,
        // the factor is 1.5.
        var change = fighter.IsHasBuff(Buff.BuffType.AttackUpEx) ? 1.75f : fighter.IsHasBuff(Buff.BuffType.AttackUp) ? 1.5f : fighter.IsHasBuff(Buff.BuffType.AttackDown) ? .5f : 1;
        var (low, high) = skill.skillProcess.GetBlow(fighter);
        return $"{With(low)}-{With(high)}";

        int With(int blow)
        {
            // The fraction is dropped before the bonus is worked out, and the bonus is rounded on
            // its own. A blow of 15 at 1.5 gives 22; an extra of 0.1 adds 2, which makes 24.
            var dealt = (int)(change * blow);
            return dealt + (int)MathF.Round(skill.extraDamage * dealt);
        }
    }

    public void Open()
    {
        var ui = game.Ui;
        var title = new VerticalStackPanel { Spacing = 8 }.Middle().With(ui.Text($"{skill.name}   <size=26>LV. {skill.level}", TextStyles.Title), ui.Text(Numbers(skill, fighter), TextStyles.Body));
        var places = new PlaceStrip(ui);
        places.Show(skill);
        var rows = new VerticalStackPanel { Spacing = 18 }.With(
            new HorizontalStackPanel { Spacing = 24 }.With(ui.IconImage("skill/" + skill.ID, 130), title), places,
            ui.Text(Describe(skill, fighter), TextStyles.Body with { Glyphs = ui.BuffGlyphs }, wraps: Width));

        // Null without an inner fighter or a matching artifact; then its row is left out and it
        // adds no buffs below.
        var artifact = fighter.fighter?.GetArtifactAtSkill(skill.ID);
        if (artifact is not null) rows.Widgets.Add(ui.Text("<color=good>" + artifact.description, TextStyles.Body, wraps: Width));

        var limits = new List<string>();
        // A limit of -1 means none. A skill not used yet has no count and reads as 0, so all its
        // uses are left.
        if (skill.limit != -1) limits.Add($"Limit : {skill.limit - fighter.skillUseCount.GetValueOrDefault(skill.ID)} of {skill.limit} left in this wave");
        if (skill.magnitue4 > 0) limits.Add($"SP use : {skill.magnitue4 / SkillButton.SpiritStep}");
        if (limits.Count > 0) rows.Widgets.Add(ui.Text($"<color=bad>{string.Join("<space=50>", limits)}", TextStyles.Body));
        // Distinct explains a buff once, even if both skill and artifact bring it. Kinds without a
        // full text get no row.
        foreach (var type in skill.Icons.Select(icon => icon.Type).Concat(artifact?.effect?.Buffs ?? []).Distinct())
            if (BuffKind.Of(type) is { FullText.Length: > 0 } kind)
                rows.Widgets.Add(ui.Text($"<sprite={kind.Glyph ?? 0}> {kind.FullText.Trim()}", TextStyles.Small with { Glyphs = ui.BuffGlyphs }, wraps: Width));
        rows.Widgets.Add(ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Quiet, 240, 68).Centered());
        game.Screen.Open(ui.Panel(ui.Frames.Window, 40).With(rows));
    }
}
