using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>Arranges line-ups so that the skills trained by the player can be used: each skill only works from certain places.</summary>
static class TrainedSkills
{
    /// <summary>All orders of a full team. The first one leaves it as it is.</summary>
    static readonly int[][] Orders = [.. from a in Places from b in Places from c in Places from d in Places
                                         where a != b && a != c && a != d && b != c && b != d && c != d select new[] { a, b, c, d }];

    static IEnumerable<int> Places => Enumerable.Range(0, Team.Size);

    static IEnumerable<SkillCore.Skill> Of(GameContent content, Fighter? fighter) => (fighter?.skills ?? []).Where(static skill => skill.skill_level > 1)
        .Select(skill => content.GetSkill(skill.skill_code)?.AtLevel(skill.skill_level)).OfType<SkillCore.Skill>();

    /// <summary>Puts the fighters where their classes do well and their trained skills work, with as few changes as possible.</summary>
    public static Fighter?[] Arrange(GameHost game, Fighter?[] lineUp) => Arrange(game.Content, lineUp);

    /// <summary>The same for callers without a running game.</summary>
    public static Fighter?[] Arrange(GameContent content, Fighter?[] lineUp)
    {
        // For each fighter and place, whether its class does badly there, and how many of its trained skills don't work.
        var bad = Array.ConvertAll(lineUp, fighter =>
        {
            var skills = Of(content, fighter).ToList();
            return Places.Select(place => (IsMisplaced: fighter?.IsMisplacedAt(place) == true, Idle: skills.Count(skill => !skill.IsPositionCanUseSkill(place)))).ToArray();
        });
        var best = Orders.MinBy(order => (
            Places.Count(place => bad[order[place]][place].IsMisplaced),
            Places.Sum(place => bad[order[place]][place].Idle),
            Places.Count(place => order[place] != place)))!;
        return Array.ConvertAll(best, from => lineUp[from]);
    }

    /// <summary>What the team loses by a change: "Vesper can't use Joint Stealer there.", for a trained skill that would no longer work, or the team combination. Empty if it loses nothing.</summary>
    public static string TellLoss(GameHost game, Fighter?[] lineUp, Fighter?[] before)
    {
        foreach (var (place, fighter) in lineUp.Index())
        {
            if (fighter is null) continue;
            var old = Array.FindIndex(before, member => member?.fighter_id == fighter.fighter_id);
            if (old < 0) continue;
            var lost = Of(game.Content, fighter).FirstOrDefault(skill => skill.IsPositionCanUseSkill(old) && !skill.IsPositionCanUseSkill(place));
            if (lost is not null) return $"{TextMarkup.Plain(fighter.name)} can't use <color=bad>{lost.name}</color> there.";
        }
        return ReadyFighter.CanCombine(game, before) && !ReadyFighter.CanCombine(game, lineUp) ? "Nobody could call a <color=bad>team combination</color> then." : "";
    }
}
