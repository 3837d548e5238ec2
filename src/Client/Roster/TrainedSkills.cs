using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Whether the skills that the player has trained work from the places of a line-up.</summary>
static class TrainedSkills
{
    /// <summary>All orders in which a full team can stand.</summary>
    static readonly int[][] All = [.. from a in Places from b in Places from c in Places from d in Places
                                         where a != b && a != c && a != d && b != c && b != d && c != d select new[] { a, b, c, d }];

    /// <summary>The number of orders that are worth comparing in fights.</summary>
    const int MostOrders = 6;

    static IEnumerable<int> Places => Enumerable.Range(0, Team.Size);

    static IEnumerable<SkillCore.Skill> Of(GameHost game, Fighter? fighter) => (fighter?.skills ?? []).Where(static skill => skill.skill_level > 1)
        .Select(skill => game.Content.GetSkill(skill.skill_code)?.AtLevel(skill.skill_level)).OfType<SkillCore.Skill>();

    /// <summary>The orders of these fighters in which the most trained skills work, and those in which one more doesn't, with the number that don't. Those that move the fewest come first.
    /// Nobody comes to a place where its class does badly, if there is another way.</summary>
    /// <param name="newcomer">Somebody new, whom the player doesn't know yet. It only has to stand where its class fights well.</param>
    public static List<(Fighter?[] LineUp, int Idle)> Orders(GameHost game, Fighter?[] lineUp, Fighter newcomer)
    {
        // How many trained skills of each fighter don't work from each place.
        var idle = Array.ConvertAll(lineUp, fighter => (fighter == newcomer ? [] : Of(game, fighter).ToList()) is var skills ? Places.Select(place => skills.Count(skill => !skill.IsPositionCanUseSkill(place))).ToArray() : []);
        var (who, good) = (Array.IndexOf(lineUp, newcomer), newcomer.GetClassPosition());
        var suitable = All.Where(order => good[Array.IndexOf(order, who)] == 'o').GroupBy(order => Places.Count(place => lineUp[order[place]]?.IsMisplacedAt(place) == true))
            .MinBy(static same => same.Key)!.ToLookup(order => Places.Sum(place => idle[order[place]][place]));
        var fewest = suitable.Min(static same => same.Key);
        int[] numbers = [fewest, fewest + 1];
        return [.. numbers.SelectMany(number => suitable[number].OrderBy(static order => Places.Count(place => order[place] != place)).Take(MostOrders)
            .Select(order => (Array.ConvertAll(order, from => lineUp[from]), number)))];
    }

    /// <summary>"Vesper can't use Joint Stealer there.", for a trained skill that works now and wouldn't in the new line-up. Empty if there is none.</summary>
    public static string TellLoss(GameHost game, Fighter?[] lineUp, Fighter?[] before)
    {
        foreach (var (place, fighter) in lineUp.Index())
            if (Array.FindIndex(before, member => member?.fighter_id == fighter?.fighter_id) is >= 0 and var old && fighter is not null
                && Of(game, fighter).FirstOrDefault(skill => skill.IsPositionCanUseSkill(old) && !skill.IsPositionCanUseSkill(place)) is { } lost)
                return $"{TextMarkup.Plain(fighter.name)} can't use <color=bad>{lost.name}</color> there.";
        return "";
    }
}
