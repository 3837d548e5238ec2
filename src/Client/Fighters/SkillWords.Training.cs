using System.Text.RegularExpressions;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Fighters;

// What training changes in a skill.
public static partial class SkillWords
{
    /// <summary>"Apply x1 [Blinded] for 90% chance", as trained skills say it.</summary>
    [GeneratedRegex(@"(?:[Aa]pply )?(x\d+ \[\w+\]) for (\d+)% chance")]
    private static partial Regex ChanceWords { get; }

    /// <summary>The improvements of a trained skill, with the old and new values: "DMG 12-19 › 15-24", "Apply x1 › x3 Res Up to allies." Empty if there are none.</summary>
    public static string Compare(SkillCore.Skill skill, Character fighter, SkillCore.Skill trained, Character then)
    {
        var gains = new List<string>();
        // One more enemy is the greatest gain.
        if (trained is { useOnSide: SkillCore.SideName.Enemy, IsArea: true } && CountHit(trained) > CountHit(skill))
            gains.Add($"HITS {CountHit(skill)} › <color=good>{CountHit(trained)} ENEMIES</color>");
        // The rest of the text hardly changes, so this names the new targets first.
        if (skill.useOnSide == SkillCore.SideName.Self && trained.useOnSide == SkillCore.SideName.Ally) gains.Add($"<color=good>{TellNewTargets(trained)}:</color>");
        if (skill.DealsDamage) Add("DMG", Damage(skill, fighter), Damage(trained, then));
        var ((heal, _), (more, mate)) = (Heal(skill, fighter), Heal(trained, then));
        if (heal != more) Add($"HEALS {FighterWords.NameOf(mate).ToUpperInvariant()}", $"{heal}", $"{more} HP");
        Add("ACC", $"{skill.accuracy}", $"{trained.accuracy}");
        Add("CRI", $"{GetCritical(skill, fighter)}%", $"{GetCritical(trained, then)}%");
        // Uses the same damage in both texts, because its change is already listed, and the same order of words.
        var before = DamageWords.Replace(skill.description, Damage(trained, then));
        var now = DamageWords.Replace(ChanceWords.Replace(List(trained.description), "$2% chance to apply $1"), Damage(trained, then));
        // The numbers already say more than "20% of Fighter's Attack".
        if (heal != more && skill.ListedIcons.Select(static icon => icon.Type).SequenceEqual(trained.ListedIcons.Select(static icon => icon.Type))) return string.Join("   ", gains);
        // A new text that only omits an effect which still happens is not a change.
        var isShorter = before.StartsWith(now, StringComparison.OrdinalIgnoreCase) && skill.ListedIcons.SequenceEqual(trained.ListedIcons);
        if (!isShorter) gains.Add(ShowBuffs(CompareTexts(before, now)));
        if (gains.Count > 0) return string.Join("   ", gains);
        return skill.positionSkillTarget == trained.positionSkillTarget && skill.positionCanUseSkill == trained.positionCanUseSkill ? "" : "<color=good>Reaches more places</color>";

        static int CountHit(SkillCore.Skill skill) => skill.IsArea ? skill.positionSkillTarget.Count(static place => place == 'c') : 1;

        void Add(string name, string before, string now)
        {
            if (before != now) gains.Add($"{name} {before} › <color=good>{now}</color>");
        }
    }

    /// <summary>Whether the player would notice the training in the next fight. A heal has to restore clearly more HP.</summary>
    public static bool IsFelt(SkillCore.Skill skill, Character fighter, SkillCore.Skill trained, Character then)
    {
        var (heal, more) = (Heal(skill, fighter).Heal, Heal(trained, then).Heal);
        return heal == more || Widgets.Gain.IsMore(heal, more) || skill.DealsDamage || !skill.ListedIcons.SequenceEqual(trained.ListedIcons);
    }

    /// <summary>Explains bleeding and poison if a trained skill brings more of them, because "x2 Bleed" alone says nothing about the HP that they take.</summary>
    public static string ExplainGain(SkillCore.Skill skill, SkillCore.Skill trained)
    {
        var reachesMore = skill.positionSkillTarget != trained.positionSkillTarget;
        var news = reachesMore ? trained.ComingIcons : trained.ComingIcons.Except(skill.ComingIcons);
        return string.Join('\n', news.Where(static icon => icon.Type is Buff.BuffType.Bled or Buff.BuffType.Poisoned)
            .Select(static icon => Brighten(BuffKind.Of(icon.Type).FullText.Trim())).Distinct());
    }

    /// <summary>The new text from its first changed sentence on, in which the changed part is green: "Apply x1 › x3 Res Up to allies."</summary>
    static string CompareTexts(string before, string now)
    {
        string[] old = before.Split(' ', StringSplitOptions.RemoveEmptyEntries), next = now.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var (start, end, shortest) = (0, 0, Math.Min(old.Length, next.Length));
        while (start < shortest && old[start] == next[start]) start++;
        while (end < shortest - start && old[^(end + 1)] == next[^(end + 1)]) end++;
        string[] gone = old[start..^end], come = next[start..^end];
        // A single number says more beside the old one.
        var former = gone.Length == 1 && come.Length == 1 ? $"{gone[0]} › " : "";
        var first = Array.FindLastIndex(next[..start], static word => word.EndsWith('.')) + 1;
        return string.Join(' ', [.. next[first..start], $"{former}<color=good>{string.Join(' ', come)}</color>", .. next[^end..]]);
    }
}
