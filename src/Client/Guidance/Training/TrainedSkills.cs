using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>Whether the skills that the player has trained work from the places of a line-up.</summary>
static class TrainedSkills
{
    /// <summary>All orders in which a full team can stand. The first one moves nobody.</summary>
    static readonly int[][] Orders = [.. from a in Places from b in Places from c in Places from d in Places
                                         where a != b && a != c && a != d && b != c && b != d && c != d select new[] { a, b, c, d }];

    static IEnumerable<int> Places => Enumerable.Range(0, Team.Size);

    static IEnumerable<SkillCore.Skill> Of(GameContent content, Fighter? fighter) => (fighter?.skills ?? []).Where(static skill => skill.skill_level > 1)
        .Select(skill => content.GetSkill(skill.skill_code)?.AtLevel(skill.skill_level)).OfType<SkillCore.Skill>();

    /// <summary>Lets these fighters stand where their classes do well and their trained skills work. Nobody changes places without a reason.</summary>
    public static Fighter?[] Arrange(GameHost game, Fighter?[] lineUp) => Arrange(game.Content, lineUp);

    /// <summary>The same for callers without a running game.</summary>
    public static Fighter?[] Arrange(GameContent content, Fighter?[] lineUp)
    {
        // How badly each of them does in each place.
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

    /// <summary>What a change takes from the player: "Vesper can't use Joint Stealer there.", for a trained skill that works now and wouldn't in the new line-up, or the team combination. Empty if that is nothing.</summary>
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
