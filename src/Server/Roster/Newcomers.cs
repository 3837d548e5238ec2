namespace Dorvane.Server.Roster;

/// <summary>Chooses who joins a player where nothing else decides it: somebody with whom the team gets better at once.</summary>
static class Newcomers
{
    /// <summary>The classes that bring a team the most power, the best first; see docs/balance.md.</summary>
    static readonly Fighter.Class[] Strongest = [Fighter.Class.Acrobat, Fighter.Class.Destroyer, Fighter.Class.Brawler];

    /// <summary>Recruits somebody of the class that the team lacks, with an element that it lacks, so that it can have the bonus for four different elements.</summary>
    public static int RecruitMissing(this GameRequest request, Fighter.Rarity rarity)
    {
        var team = request.GetTeam();
        return request.Recruit(FindMissingClass(request, team), rarity, others: [.. team.Select(static member => member.element)]);
    }

    /// <inheritdoc cref="FindMissingClass(GameRequest, List{Fighter})"/>
    public static Fighter.Class FindMissingClass(this GameRequest request) => FindMissingClass(request, request.GetTeam());

    /// <summary>
    /// The best of the strongest classes of which neither the team nor the player's rare fighters have anybody.
    /// Once there are such fighters, it is the class of the team's least rare member: somebody rarer surely does more in that place.
    /// </summary>
    static Fighter.Class FindMissingClass(GameRequest request, List<Fighter> team)
    {
        var known = request.Query<int>("SELECT class_id FROM fighter WHERE user_id = @UserId AND rarity_id >= @Rare", new { request.UserId, Fighter.Rarity.Rare }).Concat(team.Select(static member => member.class_id)).ToHashSet();
        return Strongest.Where(kind => !known.Contains((int)kind)).Append((Fighter.Class?)team.MinBy(static member => member.rarity_id)?.class_id ?? Strongest[0]).First();
    }
}
