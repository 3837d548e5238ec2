using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>Knows in which order most of a team can strike, and which change of places leads there.</summary>
public static class RowOrder
{
    /// <summary>The worth of a turn in which a fighter can strike, or only use another free skill.</summary>
    const int Strike = 3, Help = 1;

    /// <summary>For how many rounds a better order is expected to last.</summary>
    const int Rounds = 3;

    /// <summary>The team-mate with whom a fighter should change places, so that more of the team can strike, at once or after another change. Null if no change helps.</summary>
    /// <param name="mates">The team-mates with whom the fighter can change places.</param>
    public static Character? FindSwap(Character fighter, IEnumerable<Character> mates) => FindSwap(RowOf(fighter), fighter, mates);

    /// <summary>The team-mate after whose change of places most of the team can strike, even if that is no better than now. If possible, one where no coming blow does more harm.</summary>
    public static Character? FindLikeliest(Character fighter, IEnumerable<Character> mates) =>
        mates.MaxBy(mate => (!Advice.IsTrap(fighter, mate), CountStrikers(Swap(RowOf(fighter), fighter, mate))));

    static List<Character> RowOf(Character fighter) => [.. fighter.player.fighterList.OrderBy(static one => one.positionInTeam)];

    static List<Character> Swap(List<Character> row, Character one, Character other) => row.ConvertAll(there => there == one ? other : there == other ? one : there);

    static int CountStrikers(List<Character> row) => row.Where((one, place) => WorthAt(one, place) == Strike).Count();

    static Character? FindSwap(List<Character> row, Character fighter, IEnumerable<Character> mates)
    {
        var worth = row.ToDictionary(static one => one, one => row.Select((_, place) => WorthAt(one, place)).ToList());
        var now = Rate(row);
        return mates.Select(mate => (Mate: mate, Then: Rate(Swap(row, fighter, mate))))
            .Where(change => change.Then.Strikers >= now.Strikers && change.Then.Promise > now.Promise && !Loses(change.Mate))
            .OrderByDescending(static change => change.Then).FirstOrDefault().Mate;

        // One blow for another is no gain for the turn that a change costs.
        bool Loses(Character mate) => worth[mate][row.IndexOf(mate)] == Strike && worth[mate][row.IndexOf(fighter)] != Strike;

        (int Strikers, int Promise) Rate(List<Character> order) => (order.Where((one, place) => worth[one][place] == Strike).Count(), Promise(order, 0));

        // The most that these can be worth from this place on, less a turn for each change on the way there.
        int Promise(List<Character> order, int place) => order.Count == 0 ? 0
            : order.Select((one, steps) => Rounds * worth[one][place] - steps + Promise([.. order.Where(other => other != one)], place + 1)).Max();
    }

    /// <summary>At least as many of the team can strike after a change of places.</summary>
    public static bool KeepsStrikers(Character fighter, Character mate)
    {
        return Strikes(fighter, mate) + Strikes(mate, fighter) >= Strikes(fighter, fighter) + Strikes(mate, mate);

        static int Strikes(Character one, Character there) => Advice.FindFree(one, there.positionInTeam) is null ? 0 : 1;
    }

    /// <summary>
    /// A team-mate who has already struck in this round takes the place of a fighter who couldn't strike from there for two turns. So the team loses no blow by it.
    /// The first streets recommend only changes that bring more.
    /// </summary>
    public static bool CanRelieve(Character mate, Character fighter) =>
        !fighter.Core.IsLesson && !FirstStreets.Include(fighter.Core) && HasWaited(fighter) && !fighter.Core.fighterAttackQueueList.Contains(mate)
        && Advice.FindFree(fighter, fighter.positionInTeam) is null && Advice.FindFree(fighter, mate.positionInTeam) is not null;

    static bool HasWaited(Character fighter) => fighter.previousUsedSkill is { } last ? !last.DealsDamage : fighter.Core.round > 1;

    static int WorthAt(Character fighter, int place) => Advice.FindFree(fighter, place) is not null ? Strike
        : fighter.GetFreeSkills(place).Exists(static skill => !ChangesPlaces(skill)) ? Help : 0;

    /// <summary>The skill only lets its user change places with a team-mate.</summary>
    public static bool ChangesPlaces(SkillCore.Skill skill) => skill.useOnSide == SkillCore.SideName.AllyNotSelf && skill.Lists(Buff.BuffType.Swap);
}
